// What a frame carries: one message, which begins with one of three headers.
#pragma once
#include "engine/core/event.h"
#include "engine/core/outside.h"
#include "net/wire/data_stream.h"

#include <map>
#include <optional>

namespace RAZid {
struct IData {
    virtual ~IData() = default;
    virtual void Serialize(DataStream &) const {}
    virtual void Deserialize(DataStream &) {}
};

struct IMessageData : IData {
    uint8_t mProtocol = 0;
    uint8_t Protocol() const { return mProtocol; }
};

class Message {
public:
    Message() = default;
    explicit Message(std::shared_ptr<IMessageData> data) : mData(std::move(data)) {}

    uint8_t GetProtocol() const { return mData ? mData->Protocol() : 0; }
    const IMessageData *GetMessageData() const { return mData.get(); } // none when no decoder knew it
    Bytes Serialize() const;
    Message &Deserialize(std::string_view body);
    void Deserialize(uint8_t protocol, uint32_t messageId, DataStream &reader); // and dispatches it

private:
    std::shared_ptr<IMessageData> mData;
};

struct MessageDispatcher {
    using MessageHandler = Event<const Message &>::Handler;
    static void RegisterHandler(const Referable &owner, MessageHandler handler)
    {
        mHandler.listen(owner, handler);
    }
    static void UnregisterHandler(const Referable &owner) { mHandler.forget(owner); }
    static void Dispatch(const Message &message) { mHandler(message); }

private:
    static inline Event<const Message &> mHandler;
};

// Which class reads which message.
struct ProtoManager {
    template<class T> static void AddProtocol(uint8_t protocol, uint32_t messageId)
    {
        mProtocolMapping[GenKey(protocol, messageId)] = []() -> std::shared_ptr<IMessageData> {
            return std::make_shared<T>();
        };
    }
    static std::shared_ptr<IMessageData> TryDeserialize(uint8_t protocol, uint32_t messageId,
                                                        DataStream &stream);
    static int32_t GenKey(uint8_t protocol, uint32_t messageId)
    {
        return int32_t(messageId | uint32_t(protocol) << 24);
    }

private:
    static inline std::map<int32_t, std::shared_ptr<IMessageData> (*)()> mProtocolMapping;
};

// The 41 bytes with which routed requests and all replies begin.
struct RoutedHeader : IMessageData {
    uint32_t mDestServerInstance = 0, mSrcServerInstance = 0;
    uint64_t mSeq = 0;
    uint32_t mFlag = 0, mMessageId = 0;
    uint64_t mReserved_1 = 0;
    uint32_t mReserved_2 = 0, mReserved_3 = 0;
};

struct ISocketConnector {
    virtual ~ISocketConnector() = default;
    virtual bool SendNetMessage(const IMessageData &message) = 0;
};

// A request's header is filled when it is made. Who learns only later where it goes does the rest in these
// steps.
class SendOutBehaviour {
public:
    virtual ~SendOutBehaviour() = default;
    virtual void SetProtocol() {}
    virtual void SetServerInstance() {}
    virtual void SetMessageId() {}
    Message CreateMessage(); // holds the request itself, and no longer than that lives
    void Send(ISocketConnector &connector);

protected:
    virtual IMessageData &content() = 0;
};

struct Request : RoutedHeader, SendOutBehaviour {
    Request(uint32_t serverInstance, uint32_t messageId);
    void Serialize(DataStream &writer) const override;

protected:
    IMessageData &content() override { return *this; }
};

// Addressed to a module, with a header of 25 bytes.
struct RequestStless : IMessageData, SendOutBehaviour {
    static constexpr uint32_t firstModId = 0x3100;
    static inline uint32_t sModId = firstModId; // of the game logic
    static inline bool isChangeId = false;      // the server has assigned another one
    uint32_t mModId, mMessageId;

    RequestStless(uint32_t modId, uint32_t messageId);
    void Serialize(DataStream &writer) const override;

protected:
    IMessageData &content() override { return *this; }
};

struct Response : RoutedHeader {
    static constexpr uint8_t redirect = 255; // a protocol whose header is this one byte
    uint8_t mResult = 0;                     // 0: success
    void Deserialize(DataStream &reader) override;
};

Bytes framed(std::string_view body); // behind its length

// Collects what a socket has received, and cuts it into frames.
class DataHolder {
public:
    void PushData(std::string_view data) { mRecvDataCache += data; }
    void Reset() { mRecvDataCache.clear(); }
    size_t Count() const { return mRecvDataCache.size(); }
    size_t Capacity() const { return mRecvDataCache.capacity(); }

    bool hasFrame() const;
    bool isBroken() const; // the length can't be right, so no later frame will be found
    std::optional<Bytes> popFrame();
    std::optional<Message> PopMessage(); // without content when it can't be read

private:
    int32_t length() const { return DataStream(mRecvDataCache, 0, 4, true).ReadInt32(); }
    Bytes mRecvDataCache;
    bool isWaitTold = false; // the log hears once of a frame that comes in pieces
};
} // namespace RAZid
