#pragma once
#include <cstdint>
#include <map>
#include <string>

struct ChatMsgData;

// The profile of somebody to talk to in private.
struct FriendInfo {
    using User = std::map<std::string, std::string>;

    std::string id, name;
    int sex = 0, face = 0, vip = 0, level = 0, faceType = 0;
    std::string faceName;
    int status = 0, shopstatus = 0;
    bool canSteal = false;
    uint32_t cid = 0, eid = 0;
    bool online = false, isNpc = false;
    std::string city;
    int charm = 0;
    std::string birthday, sign, constellation, suit, partSuit, skillStr;

    static FriendInfo FromChatMsgData(const ChatMsgData &cmd); // spare
    static FriendInfo GetNPCInfo();                            // spare: the friend that everybody has
    void Load(const User &user);
    uint64_t Uid() const; // 0 when `id` is no number
    // Spare.
    int CompareTo(const FriendInfo &other) const { return (level > other.level) - (level < other.level); }
};
