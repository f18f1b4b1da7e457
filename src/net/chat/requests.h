// What the client says to the chat server.
#pragma once
#include "net/chat/chat_msg.h"
#include "net/chat/protocol.h"

#include <variant>

namespace WYGame {
// A code and its values, each written as its letter of the format says: b, h, i, l and u are whole numbers of
// 8, 16, 32, 64 and 64 bits, f is a float, s and w are texts with a count of 8 and of 16 bits.
struct ModuleMessage {
    using Value = std::variant<int64_t, float, std::string>;
    using Values = std::vector<Value>;

    uint32_t ModuleMsgID;
    std::string format;
    Values values;

    void Append(char letter, Value value); // spare
    void write(RAZid::DataStream &writer) const;
};

struct FmRequest : RAZid::RequestStless, ModuleMessage {
    explicit FmRequest(uint32_t msgID, std::string letters = "", Values given = {})
        : RequestStless(sModId, NetProtocols::GAME_NETLOGIC_REQ), ModuleMessage{msgID, letters, given}
    {
    }
    void Serialize(RAZid::DataStream &writer) const override;
    using SendOutBehaviour::Send;
    static void Send(uint32_t msgID, std::string letters = "", Values given = {});
    // Spare.
    static void SendWithReconnect(); // an older entrance, which only tells the log of a missing network
};

// A line for the world or the union.
struct FmChatRequest : FmRequest {
    ChatMsg content;
    FmChatRequest(ChatMsg cm, uint32_t pt) : FmRequest(pt), content(std::move(cm)) {}
    void Serialize(RAZid::DataStream &writer) const override;
};

struct LoginRequest : RAZid::Request {
    uint64_t mUserId, mChannelId;
    std::string mToken;
    LoginRequest(uint64_t id, std::string token, uint64_t channel)
        : Request(0xFFFF, NetProtocols::LOGIN_GAME_REQ), mUserId(id), mChannelId(channel), mToken(token)
    {
    }
    void Serialize(RAZid::DataStream &writer) const override;
};

struct FmLoginRequest : RAZid::RequestStless {
    uint64_t mUserId;
    std::string mToken;
    FmLoginRequest(uint64_t id, std::string token)
        : RequestStless(sModId, NetProtocols::LOGIN_GAME_REQ), mUserId(id), mToken(token)
    {
    }
    void Serialize(RAZid::DataStream &writer) const override;
};

constexpr uint32_t chatModule = 256;

// A private line.
struct ChatRequest : RAZid::RequestStless {
    ChatMsg content;
    explicit ChatRequest(ChatMsg cm) : RequestStless(chatModule, NetProtocols::CHAT_REQUEST), content(cm) {}
    void Serialize(RAZid::DataStream &writer) const override;
};

struct ChatBroardcastRequest : RAZid::RequestStless {
    std::string groupId;
    ChatMsg content;
    ChatBroardcastRequest(std::string group, ChatMsg cm)
        : RequestStless(chatModule, NetProtocols::CHAT_BROARDCAST_REQUEST), groupId(group), content(cm)
    {
    }
    void Serialize(RAZid::DataStream &writer) const override;
};
} // namespace WYGame
