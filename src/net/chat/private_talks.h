#pragma once
#include "engine/core/event.h"
#include "net/chat/chat_msg.h"

#include <map>

struct FriendInfo;

struct ChatMsgContent {
    uint64_t srcUserId = 0;
    int type = 0;
    std::string time, content;
    int redPacketOpen = 0;
};

// A private conversation, which is kept in a file of its own.
struct ChatMsgData {
    uint64_t otherId = 0;
    std::string name, icon;
    int level = 0, unreadNum = 0, face = 0, vip = 0;
    std::vector<ChatMsgContent> msgs;

    void ZeroUnReadNum() { unreadNum = 0; }
    std::string MakeChatDataStr() const;
    static std::optional<ChatMsgData> parse(std::string_view text); // passes over damaged lines
};

// The private conversations. What the server sends of them is kept; the rest is spare, since no window shows
// or writes any today.
struct PrivateTalks {
    enum { CHAT_TYPE_NORMAL, CHAT_TYPE_RED_PACKET };

    std::map<uint64_t, ChatMsgData> ChatMsgDatas; // by partner
    Event<const ChatMsgData &> AddMsgCall;

    void AddChat(const ChatMsg &chat);
    ChatMsgData &CreateChatMsgData(const FriendInfo &fi); // spare: or the one there is already
    ChatMsgData *GetMsgData(uint64_t uid);
    int UnReadNum() const; // spare
    static void SaveChat(const ChatMsgData &cmd);
    static std::optional<ChatMsgData> LoadFromFile(uint64_t uid);
    void LoadAll(); // spare
    // Waits for the connection, and sends nothing when it fails.
    static void SendPrivateChat(const ChatMsg &cm);                                      // spare
    static void SendPrivate(bool /*online*/, const ChatMsg &cm) { SendPrivateChat(cm); } // spare
};
