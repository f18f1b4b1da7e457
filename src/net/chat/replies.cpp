/*
 * Reads the chat server's replies and passes their content on, lines to ChatManager and news of
 * the connection to SocketManager. Fields must be read in the order they were written, as each
 * read moves the stream on. A LiteResponse reads its code first, then its blocks, and acts on the
 * code last, so the effects of the blocks come before it. The redirect and the server information
 * are merely stored in the reply.
 */
#include "net/chat/replies.h"
#include "data/save/m_player_prefs.h"
#include "framework/core/m_debug.h"
#include "net/chat/chat_manager.h"
#include "net/chat/requests.h"
#include "net/chat/socket_manager.h"

using RAZid::DataStream;

namespace WYGame {
using namespace NetProtocols;

static ChatMsg readLine(DataStream &reader)
{
    ChatMsg line;
    line.Deserialize(reader);
    return line;
}

static void readUnionLines(DataStream &reader)
{
    // The count is a single byte, so a batch has at most 255 lines.
    std::vector<ChatMsg> lines(reader.ReadByte());
    const std::string unionName = readWords(reader);
    for (ChatMsg &line : lines) { // all first: half a batch would be neither sorted nor shown
        line.allyName = unionName;
        line.WorldDeserialize(reader);
    }
    // The flag is true for the last line alone. Addresses are compared because two lines may have
    // the same content. An empty batch never reaches back().
    for (const ChatMsg &line : lines)
        ChatManager::Instance().AddFamilyChat(line, &line == &lines.back(), false);
}

void LiteResponse::Deserialize(DataStream &reader)
{
    Response::Deserialize(reader);
    const uint32_t code = reader.ReadUInt32();
    // Blocks have no length, so nothing can be found behind that of an unknown module.
    for (int left = reader.ReadByte(); left > 0 && reader.ReadInt16() == DMC_UI; --left)
        readUiBlock(reader);
    // Clears the low half of the top byte before the code is compared: 0x13000005 becomes
    // 0x10000005.
    handle(code & 0xF0FFFFFF);
}

void LiteResponse::readUiBlock(DataStream &reader) const
{
    const uint16_t mode = reader.ReadUInt16();
    MDebug::Log("UI Data Modecode:" + std::to_string(mode));
    // Each case has to consume its block to the end, even when the content is unused, because the
    // next block begins where the reading stops.
    switch (mode) {
    case UI_TYPE_CHANGESCENE:
        return MDebug::Log(reader.ReadString16());
    case UI_TYPE_CHANNELINFO:
        for (int left = reader.ReadByte(); left > 0; --left) {
            // Read in a statement of its own, so that the byte is surely taken before the text
            // that follows it.
            const std::string level = std::to_string(reader.ReadByte());
            MDebug::Log(level + ":" + reader.ReadString16());
        }
        return;
    case UI_TYPE_CONNECT_SERVER:
        return readConnectResult(reader);
    case UI_TYPE_CHAT:
        MDebug::Log("AddWorldChat");
        return ChatManager::Instance().AddWorldChat(readLine(reader), true, false);
    case UI_TYPE_MESSAGE: // source, destination, type and content: the game has no use for it
        // Seek passes the 17 bytes of fixed size; the text must be read, since its length is part
        // of it.
        reader.Seek(8 + 8 + 1, DataStream::Current);
        reader.ReadString16();
        return;
    case UI_TYPE_VIEW_ALLY_CHAT:
        MDebug::Log("add famil chat");
        return readUnionLines(reader);
    }
}

void LiteResponse::readConnectResult(DataStream &reader) const
{
    MDebug::Log("UI_TYPE_CONNECT_SERVER");
    // After a failure no ids are read from the block. After a success the instance is only logged,
    // and the module id goes to SocketManager.
    if (mResult != 0)
        return MDebug::Log("UI_TYPE_CONNECT_SERVER 0");
    const int modId = reader.ReadInt32(), instance = reader.ReadInt32();
    MDebug::Log("modId: " + std::to_string(modId) + "  serverInstanceid:" + std::to_string(instance));
    SocketManager::Instance().takeModule(uint32_t(modId));
}

// Only the first case looks at `mResult`; the others act on the code whatever the result. Codes
// not listed need no action here.
void LiteResponse::handle(uint32_t code) const
{
    SocketManager &connection = SocketManager::Instance();
    switch (code) {
    case C_UI_CHEAT_PLAYER:
        if (mResult == 0) {
            MPlayerPrefs::SetInt("Had_Send_Msg_DbEmpty", 1);
            MDebug::Log("send..");
        }
        return;
    case C_UI_ALLY_DISSOLVE:
        // Asks for the union's information anew once it has been dissolved.
        return FmRequest::Send(C_UI_ALLY_INFORMATION_VIEW);
    case C_UI_ENTER_SERVER:
        MDebug::Log("C_UI_ENTER_SERVER");
        connection.EnterChatServer = true;
        return;
    case C_HEART_BEAT:
        MDebug::Log("C_HEART_BEAT");
        return connection.HeartBeatResp();
    case C_EXIT_SERVER:
        MDebug::Log("C_EXIT_SERVER");
        return connection.Disconnect();
    }
}

void ChatResponse::Deserialize(DataStream &reader)
{
    Response::Deserialize(reader);
    ChatManager::Instance().AddChat(readLine(reader));
}

void WorldChatCacheMessageResponse::Deserialize(DataStream &reader)
{
    Response::Deserialize(reader);
    // The body has the same form as the union block of a LiteResponse, so both share one reader.
    readUnionLines(reader);
}

void ServerTimeResponse::Deserialize(DataStream &reader)
{
    // With no header to read the protocol from, it is set by hand. The time is read just to move
    // past it.
    mProtocol = MESSAGE_PROTOCOL;
    reader.ReadInt64();
}

void ServerRedirResponse::Deserialize(DataStream &reader)
{
    Response::Deserialize(reader);
    // The port comes before the host here, the reverse of the order in which NetSocket takes them.
    mRedirPort = reader.ReadInt32();
    mRedirHost = reader.ReadString8();
}

void ServerInfoResponse::Deserialize(DataStream &reader)
{
    Response::Deserialize(reader);
    mModId = reader.ReadInt32();
    mInstanceId = reader.ReadInt32();
}
} // namespace WYGame
