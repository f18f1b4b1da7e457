#pragma once
#include "framework/core/single_mono.h"
#include "net/chat/private_talks.h"

#include <set>

// Something that happened in the player's union.
struct UnionNotice {
    std::string id, realmsg, time;
};

// Keeps what was said: the last lines of the world and of the union, and the private conversations.
class ChatManager final : public SingleMono<ChatManager>, public PrivateTalks {
public:
    static constexpr size_t MAX_WORLD_CHAT_COUNT = 100, MAX_FAMILY_CHAT_COUNT = 100;

    std::vector<ChatMsg> WorldMsgDatas, FamilyMsgDatas;
    std::vector<UnionNotice> eventInfoList;

    Event<> GetWorldMsgEvent; // the lines have changed

    // For the union's service: the chat wants `eventInfoList` filled; the player blew the horn.
    static inline Event<> noticesWanted, windowClosed;
    static inline Event<const std::string &, const std::string &> hornBlown; // nickname, text

    void AddWorldChat(const ChatMsg &cm, bool local, bool cacheMsg);
    void AddFamilyChat(const ChatMsg &cm, bool local, bool cacheMsg); // `local`: the last of its batch
    void AddEventInfo(const UnionNotice &notice);
    void takeNotices(std::vector<UnionNotice> notices); // they may come after the lines
    void restartFamilyChat();                           // with nothing but the notices
    void ClearChatData() { WorldMsgDatas.clear(); }     // spare

    // Spare: what the older fronts wrote with, and who else may want to hear of new lines.
    Event<bool> GetWorldMsgCall; // a line of the world or the union was stored; is it an old one?
    Event<> GetGroupIdCall;
    void SendWorld(const ChatMsg &cm); // spare: waits for the connection, and sends nothing when it fails
    const std::string &GroupId() const { return groupId; } // spare
    void setGroupId(std::string id);                       // spare

private:
    void placeNotices();

    std::set<std::string> EventMsgs; // the notices that are placed
    std::string groupId;
};
