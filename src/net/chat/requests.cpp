/*
 * Writes the client's messages to the wire: the header of the base class first, then the fields of
 * the message in a fixed order. Game requests add a code and a list of values, each written in the
 * width its format letter selects. The static Send builds such a request and passes it to
 * NetworkManager in one step.
 */
#include "net/chat/requests.h"
#include "engine/core/log.h"
#include "engine/device/device.h"
#include "framework/core/wy_log.h"
#include "net/chat/network_manager.h"

using RAZid::DataStream;

namespace WYGame {
// The kind of number held need not match the letter: a float of 3.7 under 'i' is written as 3. A
// text under a number's letter makes std::get throw.
template<class Number> static Number numberIn(const ModuleMessage::Value &value)
{
    const auto *whole = std::get_if<int64_t>(&value);
    return whole ? Number(*whole) : Number(std::get<float>(value));
}

static void writeValue(DataStream &writer, char letter, const ModuleMessage::Value &value)
{
    // Narrow letters keep the low bits, so 300 under 'b' is written as 44. A letter not listed
    // writes nothing.
    switch (letter) {
    case 'b':
        return writer.WriteByte(uint8_t(numberIn<int>(value)));
    case 'h':
        return writer.WriteInt16(numberIn<int16_t>(value));
    case 'i':
        return writer.WriteInt32(numberIn<int32_t>(value));
    // Signed and unsigned 64-bit numbers have the same eight bytes, so one case serves both.
    case 'l':
    case 'u':
        return writer.WriteInt64(numberIn<int64_t>(value));
    case 'f':
        return writer.WriteFloat(numberIn<float>(value));
    case 's':
        return writer.WriteString8(std::get<std::string>(value));
    case 'w':
        return writer.WriteString16(std::get<std::string>(value));
    }
}

// Letter and value are added together, which keeps the two lengths equal as write() requires.
void ModuleMessage::Append(char letter, Value value)
{
    format += letter;
    values.push_back(std::move(value));
}

void ModuleMessage::write(DataStream &writer) const
{
    writer.WriteUInt32(ModuleMsgID);
    // The code is already in the stream at this point, so after a mismatch it stands there without
    // values.
    if (values.size() != format.size())
        return Log::error("parm value's length not match with format length!!!");
    for (size_t i = 0; i < values.size(); ++i)
        writeValue(writer, format[i], values[i]);
}

void FmRequest::Send(uint32_t msgID, std::string letters, Values given)
{
    // The result of the send is dropped: without a connection the request is lost and the caller
    // is not told.
    NetworkManager::send(FmRequest(msgID, std::move(letters), std::move(given)));
}

void FmRequest::SendWithReconnect()
{
    if (!Device::isOnline())
        WyLog::Info("net", "连接服务器失败，请稍后重试");
}

void FmRequest::Serialize(DataStream &writer) const
{
    RequestStless::Serialize(writer);
    write(writer);
}

void FmChatRequest::Serialize(DataStream &writer) const
{
    FmRequest::Serialize(writer);
    // The line follows the code directly, as the constructor gives no format and no values.
    content.Serialize(writer);
}

void LoginRequest::Serialize(DataStream &writer) const
{
    Request::Serialize(writer);
    // The order on the wire is id, token, channel, although the struct declares the channel before
    // the token.
    writer.WriteUInt64(mUserId);
    writer.WriteString16(mToken);
    writer.WriteUInt64(mChannelId);
}

void FmLoginRequest::Serialize(DataStream &writer) const
{
    RequestStless::Serialize(writer);
    writer.WriteUInt64(mUserId);
    writer.WriteString16(mToken);
}

void ChatRequest::Serialize(DataStream &writer) const
{
    RequestStless::Serialize(writer);
    // The recipient, `cid` and `eid` go out ahead of the line; a broadcast has its group id in
    // that place.
    writer.WriteUInt64(content.dstUserId);
    writer.WriteUInt32(content.cid);
    writer.WriteUInt32(content.eid);
    content.Serialize(writer);
}

void ChatBroardcastRequest::Serialize(DataStream &writer) const
{
    RequestStless::Serialize(writer);
    writer.WriteString16(groupId);
    content.Serialize(writer);
}
} // namespace WYGame
