// What the chat server says. Those that carry lines or game logic do their work while they are read.
#pragma once
#include "net/wire/message.h"

namespace WYGame {
struct LoginResponse : RAZid::Response {};

// A message code, and blocks for the client's modules.
struct LiteResponse : RAZid::Response {
    void Deserialize(RAZid::DataStream &reader) override;

private:
    void readUiBlock(RAZid::DataStream &reader) const;
    void readConnectResult(RAZid::DataStream &reader) const;
    void handle(uint32_t code) const;
};

struct ChatResponse : RAZid::Response {
    void Deserialize(RAZid::DataStream &reader) override;
};

// A union's last lines.
struct WorldChatCacheMessageResponse : RAZid::Response {
    void Deserialize(RAZid::DataStream &reader) override;
};

// The gateway's only word: where the game server is.
struct ServerRedirResponse : RAZid::Response {
    int mRedirPort = 0;
    std::string mRedirHost;
    void Deserialize(RAZid::DataStream &reader) override;
};

struct ServerInfoResponse : RAZid::Response {
    int mModId = 0, mInstanceId = 0;
    void Deserialize(RAZid::DataStream &reader) override;
};

// Of these the client keeps nothing.
struct ChatBroardcastResponse : RAZid::Response {};
struct ServerTimeResponse : RAZid::Response { // a time of 8 bytes, without a header
    void Deserialize(RAZid::DataStream &reader) override;
};
} // namespace WYGame
