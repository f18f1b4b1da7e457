/*
 * Moves messages between objects and bytes. Outgoing ones fill in their header and go to a
 * connector as their data; incoming bytes gather in a holder, which cuts off whole frames and
 * decodes each through a table keyed by protocol and message id. Decoders read from the first
 * header byte, so the id is looked up ahead and the reader set back.
 */
#include "net/wire/message.h"
#include "engine/core/log.h"

namespace RAZid {
Bytes Message::Serialize() const
{
    DataStream writer(true);
    if (mData)
        mData->Serialize(writer);
    return writer.ToByteArray();
}

Message &Message::Deserialize(std::string_view body)
{
    DataStream reader(body, true);
    const uint8_t protocol = reader.ReadByte();
    uint32_t id = 0;
    if (protocol == 1 || protocol == 2) {
        // In protocol 1 the id lies behind 1 + 4 + 4 + 8 + 4 = 21 bytes, as Request::Serialize
        // writes them. A body too short for this throws a StreamError.
        reader.Seek(protocol == 1 ? 21 : 38);
        id = reader.ReadUInt32();
    }
    reader.Seek(0);
    mData = ProtoManager::TryDeserialize(protocol, id, reader);
    return *this;
}

void Message::Deserialize(uint8_t protocol, uint32_t messageId, DataStream &reader)
{
    // Reads from where the reader stands. Handlers hear of the message only when a decoder was
    // found.
    if ((mData = ProtoManager::TryDeserialize(protocol, messageId, reader)))
        MessageDispatcher::Dispatch(*this);
}

std::shared_ptr<IMessageData> ProtoManager::TryDeserialize(uint8_t protocol, uint32_t messageId,
                                                           DataStream &stream)
{
    // Protocol 2 with id 0x01000005 would give the key 0x03000005, which belongs to protocol 3
    // with id 5.
    const auto maker = mProtocolMapping.find(GenKey(protocol, messageId));
    if (maker == mProtocolMapping.end() || messageId >> 24) // such an id would pass for another protocol
        return nullptr;
    const auto data = maker->second();
    data->Deserialize(stream);
    return data;
}

Message SendOutBehaviour::CreateMessage()
{
    SetProtocol();
    SetServerInstance();
    SetMessageId();
    // This shared_ptr points at the request but owns nothing, so dropping the message never
    // deletes the request.
    return Message(std::shared_ptr<IMessageData>(std::shared_ptr<void>(), &content()));
}

void SendOutBehaviour::Send(ISocketConnector &connector)
{
    connector.SendNetMessage(*CreateMessage().GetMessageData());
}

Request::Request(uint32_t serverInstance, uint32_t messageId)
{
    mProtocol = 1;
    mDestServerInstance = serverInstance;
    mMessageId = messageId;
}

void Request::Serialize(DataStream &writer) const
{
    writer.WriteByte(mProtocol);
    writer.WriteUInt32(mDestServerInstance);
    writer.WriteUInt32(mSrcServerInstance);
    writer.WriteUInt64(mSeq);
    writer.WriteUInt32(mFlag);
    writer.WriteUInt32(mMessageId);
    writer.WriteUInt64(mReserved_1);
    writer.WriteUInt32(mReserved_2);
    writer.WriteUInt32(mReserved_3);
}

RequestStless::RequestStless(uint32_t modId, uint32_t messageId) : mModId(modId), mMessageId(messageId)
{
    mProtocol = 3;
}

void RequestStless::Serialize(DataStream &writer) const
{
    writer.WriteByte(mProtocol);
    writer.WriteUInt32(mModId);
    writer.WriteUInt32(mMessageId);
    // Nine bytes stand before these, which makes the header 25 long.
    writer.WriteRaw(Bytes(16, 0)); // reserved
}

void Response::Deserialize(DataStream &reader)
{
    // Reading on would throw at the end of a one-byte body; the other fields keep their values.
    if ((mProtocol = reader.ReadByte()) == redirect)
        return;
    mDestServerInstance = reader.ReadUInt32();
    mSrcServerInstance = reader.ReadUInt32();
    mSeq = reader.ReadUInt64();
    mFlag = reader.ReadUInt32();
    mMessageId = reader.ReadUInt32();
    mReserved_1 = reader.ReadUInt64();
    mReserved_2 = reader.ReadUInt32();
    mReserved_3 = reader.ReadUInt32();
    mResult = reader.ReadByte();
}

Bytes framed(std::string_view body)
{
    DataStream frame(true);
    // The length counts the body alone, without its own 4 bytes.
    frame.WriteUInt32(uint32_t(body.size()));
    frame.WriteRaw(body);
    return frame.ToByteArray();
}

bool DataHolder::isBroken() const
{
    // The count is tested first because length() throws on fewer than 4 bytes. Zero and negative
    // lengths are broken too.
    return Count() >= 4 && (length() < 1 || length() > int32_t(Outside::message));
}

bool DataHolder::hasFrame() const
{
    // A length of 10 needs 14 bytes in the cache. The broken check comes before the cast, which
    // would make a negative length huge.
    return Count() >= 4 && !isBroken() && Count() - 4 >= size_t(length());
}

std::optional<Bytes> DataHolder::popFrame()
{
    if (!hasFrame())
        return {};
    Bytes body = mRecvDataCache.substr(4, size_t(length()));
    mRecvDataCache.erase(0, 4 + body.size());
    return body;
}

std::optional<Message> DataHolder::PopMessage()
{
    // The frame leaves the cache before it is decoded, so an unreadable one can't block those
    // behind it.
    if (const auto body = popFrame())
        try {
            isWaitTold = false;
            return Message().Deserialize(*body);
        } catch (const StreamError &error) {
            Log::warning(std::string("[DataHolder Pop] message dropped: ") + error.what());
            return Message();
        }
    // Nothing is removed here, so a broken length stays in front until Reset. The empty result
    // means no frame, unlike a message without content.
    if (isBroken())
        Log::error("[DataHolder Pop] wrong package length");
    else if (Count() >= 4 && !std::exchange(isWaitTold, true))
        Log::warning("[DataHolder Pop] package splitted, waiting for complete data");
    else if (Count() > 0 && Count() < 4)
        Log::error("[DataHolder Pop] cannot read package length");
    return {};
}
} // namespace RAZid
