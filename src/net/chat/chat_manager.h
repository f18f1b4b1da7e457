#pragma once
#include "framework/core/single_mono.h"
#include "net/chat/chat_msg.h"

#include <set>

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
    std::string format() const;
    static std::optional<ChatMsgData> parse(std::string_view text); // passes over damaged lines
};

// Something that happened in the player's union.
struct UnionNotice {
    std::string id, realmsg, time;
};

// Keeps what was said: the last lines of the world and of the union, and the private conversations.
class ChatManager final : public SingleMono<ChatManager> {
public:
    static constexpr size_t MAX_WORLD_CHAT_COUNT = 100, MAX_FAMILY_CHAT_COUNT = 100;
    enum { CHAT_TYPE_NORMAL, CHAT_TYPE_RED_PACKET };

    std::vector<ChatMsg> WorldMsgDatas, FamilyMsgDatas;
    std::map<uint64_t, ChatMsgData> ChatMsgDatas; // by partner
    std::vector<UnionNotice> eventInfoList;

    Event<bool> GetWorldMsgCall; // a line of the world or the union was stored; is it an old one?
    Event<> GetWorldMsgEvent, GetGroupIdCall;
    Event<const ChatMsgData &> AddMsgCall;

    // For the union's service: the chat wants `eventInfoList` filled; the player blew the horn.
    static inline Event<> noticesWanted, windowClosed;
    static inline Event<const std::string &, const std::string &> hornBlown; // nickname, text

    void AddWorldChat(const ChatMsg &cm, bool local, bool cacheMsg);
    void AddFamilyChat(const ChatMsg &cm, bool local, bool cacheMsg); // `local`: the last of its batch
    void AddEventInfo(const UnionNotice &notice);
    void takeNotices(std::vector<UnionNotice> notices); // they may come after the lines
    void restartFamilyChat(); // with nothing but the notices
    void ClearChatData() { WorldMsgDatas.clear(); }

    void AddChat(const ChatMsg &chat);
    ChatMsgData &CreateChatMsgData(const FriendInfo &fi); // or the one there is already
    ChatMsgData *GetMsgData(uint64_t uid);
    int UnReadNum() const;
    static void SaveChat(const ChatMsgData &cmd);
    static std::optional<ChatMsgData> LoadFromFile(uint64_t uid);
    void LoadAll();

    // These wait for the connection, and send nothing when it fails.
    void SendPrivateChat(const ChatMsg &cm);
    void SendWorld(const ChatMsg &cm);
    const std::string &GroupId() const { return groupId; }
    void setGroupId(std::string id);

private:
    void placeNotices();

    std::set<std::string> EventMsgs; // the notices that are placed
    std::string groupId;
};
