/*
 * Plays both chat servers on the loopback device, with no thread of its own: all work happens
 * inside step(). The gateway sends its callers on to the game port, where a caller becomes a guest
 * who logs in, enters the world or opens a union's chat, and speaks. What is said to the world
 * goes to the guests in it and is not kept. What is said in a union is kept in memory and, if a
 * file was named, written there after each line and read back by the constructor.
 */
#include "stand_in/chat/chat_server.h"
#include "engine/store/files.h"
#include "engine/text/delimited.h"
#include "engine/text/encodings.h"
#include "net/chat/protocol.h"

#include <arpa/inet.h>
#include <unistd.h>

namespace stand_in {

using namespace NetProtocols;
using RAZid::Bytes, RAZid::DataStream;

namespace {
Bytes reply(uint32_t messageId, std::string_view fields = "")
{
    DataStream body(true);
    RAZid::Request(0, messageId).Serialize(body);
    body.WriteByte(0); // success
    body.WriteRaw(fields);
    return RAZid::framed(body.ToByteArray());
}

// After the code comes a flag byte: 1 when a mode and its block follow, 0 when the answer ends
// there. A block given without a mode is not sent.
Bytes logicReply(uint32_t code, std::optional<UiMode> mode = {}, const DataStream &block = DataStream(true))
{
    DataStream fields(true);
    fields.WriteUInt32(code);
    fields.WriteByte(mode ? 1 : 0);
    if (mode) {
        fields.WriteInt16(DMC_UI);
        fields.WriteUInt16(*mode);
        fields.WriteRaw(block.ToByteArray());
    }
    return reply(GAME_NETLOGIC_RESP, fields.ToByteArray());
}

// The count travels in one byte, so no more than 255 lines fit.
Bytes unionReply(const std::string &unionName, const std::deque<Bytes> &lines)
{
    DataStream block(true);
    block.WriteByte(uint8_t(lines.size()));
    block.WriteString16(unionName);
    for (const Bytes &line : lines)
        block.WriteRaw(line);
    return logicReply(C_UI_ALLY_CHAT, UI_TYPE_VIEW_ALLY_CHAT, block);
}

Bytes redirectTo(int port)
{
    DataStream body(true);
    body.WriteByte(RAZid::Response::redirect);
    body.WriteInt32(port);
    body.WriteString8("127.0.0.1");
    return RAZid::framed(body.ToByteArray());
}
} // namespace

// Should it not open, its port stays 0, and clients fail as with any dead server.
ChatServer::Door::Door() : handle(socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0))
{
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof place;
    auto *any = reinterpret_cast<sockaddr *>(&place);
    // The place asks for port 0, which lets the system choose; getsockname() then writes the
    // chosen port into the same place.
    if (bind(handle, any, size) == 0 && listen(handle, 16) == 0 && getsockname(handle, any, &size) == 0)
        port = ntohs(place.sin_port);
}

ChatServer::Door::~Door()
{
    close(handle);
}

int ChatServer::Door::accept() const
{
    return accept4(handle, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC);
}

ChatServer::ChatServer(std::string file) : file(std::move(file))
{
    if (!this->file.empty())
        readHistories();
}

// A line for each union: its number, its name and what was said, in a form without blanks.
void ChatServer::readHistories()
{
    for (const std::string &row : split(readFile(file).value_or(""), "\n")) {
        const auto pieces = split(row, " ");
        // Ids begin at 1: a number that cannot be read becomes 0, and its row is passed over.
        const int unionId = toInt(pieces[0]).value_or(0);
        if (unionId < 1 || pieces.size() < 2)
            continue;
        History &said = unions[unionId];
        said.unionName = fromBase64(pieces[1]).value_or("");
        for (size_t i = 2; i < pieces.size(); ++i)
            if (auto line = fromBase64(pieces[i]); line && !line->empty())
                said.lines.push_back(std::move(*line));
    }
}

void ChatServer::saveHistories() const
{
    std::string text;
    for (const auto &[unionId, said] : unions) {
        text += toText(unionId) + ' ' + toBase64(said.unionName);
        for (const Bytes &line : said.lines)
            text += ' ' + toBase64(line);
        text += '\n';
    }
    replaceFileSoon(file, text);
}

std::string ChatServer::address() const
{
    return "127.0.0.1:" + std::to_string(gateway.port);
}

bool ChatServer::hasListeners() const
{
    return std::ranges::any_of(guests, &Guest::isInWorld);
}

void ChatServer::step()
{
    // Each step takes at most one caller per door; others wait in the system's queue for a later
    // step.
    if (const int caller = gateway.accept(); caller >= 0)
        RAZid::NetSocket(caller).Send(redirectTo(game.port));
    if (const int caller = game.accept(); caller >= 0)
        guests.emplace_back(caller);
    for (Guest &guest : guests)
        serve(guest);
    // Guests leave the list only here, since serve() may disconnect one, or send to all of them,
    // while the loop above still walks it.
    guests.remove_if([](const Guest &guest) { return !guest.socket.Connected(); });
}

void ChatServer::serve(Guest &guest)
{
    guest.socket.advance();
    // What arrives may hold part of a frame or several: the rest stays in received until later
    // steps complete it.
    guest.received.PushData(guest.socket.Receive(4096));
    try {
        while (const auto body = guest.received.popFrame())
            hear(guest, DataStream(*body, true));
    } catch (const RAZid::StreamError &) {
        guest.socket.Disconnect();
    }
    if (guest.received.isBroken())
        guest.socket.Disconnect();
}

void ChatServer::hear(Guest &guest, DataStream request)
{
    // Counts the requests of all guests together: with 3, two are heard and the third closes its
    // guest's connection unanswered. The count is then 0, which turns this off.
    if (hangsUpIn > 0 && --hangsUpIn == 0)
        return guest.socket.Disconnect();
    const bool isRouted = request.ReadByte() == MESSAGE_PROTOCOL;
    // The message id lies at byte 21 of a routed request and at byte 5 of others. With its 4 bytes
    // and the 16 skipped after it, the fields begin at byte 41 or 25.
    request.Seek(isRouted ? 21 : 5);
    const uint32_t messageId = request.ReadUInt32();
    request.Seek(16, DataStream::Current);
    if (messageId == LOGIN_GAME_REQ) {
        guest.id = request.ReadUInt64();
        guest.socket.Send(reply(LOGIN_GAME_RESP));
    } else if (messageId == GAME_NETLOGIC_REQ && guest.id != 0) {
        hearLogic(guest, request);
    }
}

void ChatServer::hearLogic(Guest &guest, DataStream &request)
{
    const uint32_t code = request.ReadUInt32();
    if (code == C_CONNECT_SERVER) {
        DataStream block(true);
        block.WriteUInt32(module);
        block.WriteUInt32(SERVER_INSTANCE);
        guest.socket.Send(logicReply(code, UI_TYPE_CONNECT_SERVER, block));
    } else if (code == C_UI_ALLY_CHAT_OPEN) {
        request.ReadInt32(); // there is only one server
        guest.unionId = request.ReadInt32();
        // A union not met before gets an empty history here, so the answer has neither name nor
        // lines.
        const History &said = unions[guest.unionId];
        guest.socket.Send(unionReply(said.unionName, said.lines));
    } else if (code == C_UI_CHAT || code == C_UI_ALLY_CHAT) {
        ChatMsg line;
        line.Deserialize(request);
        // The speaker is whoever logged in on this connection, whatever id the line carried.
        line.srcUserId = guest.id;
        // Speakers get no answer of their own: they hear their line with the others, if they are
        // in the world or have that union open.
        code == C_UI_CHAT ? sayToWorld(line) : sayToUnion(guest.unionId, line);
    } else {
        if (code == C_UI_ENTER_SERVER || code == C_EXIT_SERVER) {
            guest.isInWorld = code == C_UI_ENTER_SERVER;
            guest.unionId = 0;
        }
        guest.socket.Send(logicReply(code));
    }
}

Bytes ChatServer::worldFrame(const ChatMsg &line)
{
    DataStream block(true);
    line.Serialize(block);
    return logicReply(C_UI_CHAT, UI_TYPE_CHAT, block);
}

void ChatServer::sendToWorld(std::string_view bytes)
{
    for (Guest &guest : guests)
        if (guest.isInWorld)
            guest.socket.Send(bytes);
}

void ChatServer::sayToUnion(int unionId, const ChatMsg &line)
{
    constexpr size_t kept = 50;
    // Guests without a union have 0 here; they must not come to share a history.
    if (unionId < 1)
        return;
    DataStream written(true);
    line.WorldSerialize(written);
    History &said = unions[unionId];
    said.unionName = line.allyName;
    said.lines.push_back(written.ToByteArray());
    if (said.lines.size() > kept)
        said.lines.pop_front();
    if (!file.empty())
        saveHistories();
    // Only the new line goes out, in the same form as a whole history.
    for (Guest &guest : guests)
        if (guest.unionId == unionId)
            guest.socket.Send(unionReply(line.allyName, {written.ToByteArray()}));
}

} // namespace stand_in
