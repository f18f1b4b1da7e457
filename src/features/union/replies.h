// What the union service says. Texts are safe to show: they hold no tags, and have a length that fits.
#pragma once
#include <string>
#include <vector>

namespace unions {
enum Post { President = 1, VicePresident, Elite, Ordinary };

// The name of a kind of red packet in the player's language; that of an unknown kind as it came.
std::string packetName(const std::string &kind);

struct Reply {
    using Text = const std::string &;
    static constexpr int Malformed = -1, NothingLeft = 4028, TakenBefore = 4029;

    int status = 0;
    std::string msg;

    bool isGood() const { return status == 1; }
    // Nobody answered, or with something else: nothing is known of what was asked for.
    bool saysNothing() const { return status == Malformed || (status == 0 && msg.empty()); }
    bool isGoodOrTold() const; // a refusal is toasted
};
} // namespace unions

struct DiscountInfo {
    std::string uid, name;
    int times = 0;
};

struct UnionInof {
    int id = 0, level = 0, current_count = 0, total_count = 0, need_approve = 0, fighting_limit = 0;
    std::string name, role_name, ownerId, create_time, update_time, icon, notice;

    // Not in lists of unions.
    int contribution = 0, money = 0, daily_money = 0, update_money = 0, update_contribution = 0, post = 0,
        discount = 0;
    std::string prefix;
    std::vector<std::string> Levelprefix;
    std::vector<DiscountInfo> Discountinfo;

    bool isFull() const { return current_count >= total_count; }
};

struct UnionMemberInfo {
    std::string uid, role_name, leave_time, exit_time, enter_time;
    int fighting = 0, allianceId = 0, post = 0, contribution = 0, week_contribution = 0, crystal = 0;

    const std::string &shownName() const { return role_name.empty() ? uid : role_name; }
};

struct ApplyInfo {
    std::string uid, name;
    int level = 0, fighting = 0;
};

// A line of the news.
struct Dynamicmsg {
    int kind = 0; // 1 to 9; 0: unknown
    std::string time, msg;
    std::string who; // it tells of, by name; empty: the president
    static std::string Parse(const std::string &message);
};

// A system message.
struct EventInfo {
    int type = 0;
    std::string id, message, realmsg, time;
    static std::string Parse(const std::string &message);
};

// A red packet: `number` shares of `diamond` each. Sender and time identify it.
struct PackInfo {
    std::string uid, name, icon, redPackName, time;
    int diamond = 0, number = 0, remainNum = 0;
};

struct PackRank {
    std::string uid, name;
    int count = 0;
};

struct UnionModelInfo {
    std::string uid, role_name;
    int role_id = 0;
};

struct UnionJsonAll : unions::Reply {
    std::vector<UnionInof> infos;
    static UnionJsonAll Parse(Text reply);
};

struct UnionJsonSingle : unions::Reply {
    UnionInof info;
    std::vector<UnionMemberInfo> members;
    std::string pre_exit_time;
    static UnionJsonSingle Parse(Text reply);
};

struct UnionIDinfo : unions::Reply {
    int id = 0;
    static UnionIDinfo Parse(Text reply);
};

struct URLbackInfo : unions::Reply {
    int data = 0; // 1: the reply holds an object
    static URLbackInfo Parse(Text reply);
};

struct UnionApplyInfoList : unions::Reply {
    std::vector<ApplyInfo> applyInfos;
    static UnionApplyInfoList Parse(Text reply);
};

struct UnionDynamicInfo : unions::Reply {
    std::vector<Dynamicmsg> applyInfos;
    static UnionDynamicInfo Parse(Text reply);
};

struct UnionMembersJson : unions::Reply {
    std::vector<UnionMemberInfo> members;
    static UnionMembersJson Parse(Text reply);
};

struct UnionerApply : unions::Reply {
    std::string uid, name, time; // who wants to be president
    int contribution = 0;
    static UnionerApply Parse(Text reply);
};

struct ChatInfo : unions::Reply {
    std::string allianceName, uid, name, icon;
    int vipLevel = 0, fight = 0, rank = 0, likeNum = 0;
    std::vector<int> tids, lvs, sts; // the line-up: heroes, levels, stars
    static ChatInfo Parse(Text reply);
};

struct LikeInfo : unions::Reply {
    int num = 0;
    static LikeInfo Parse(Text reply);
};

struct ServerIdJson : unions::Reply {
    int serverId = 0;
    static ServerIdJson Parse(Text reply);
};

struct RedPackJson : unions::Reply {
    std::vector<PackInfo> packs;
    std::vector<PackRank> ranks;
    static RedPackJson Parse(Text reply);
};

struct GetRedPackJson : unions::Reply {
    std::vector<PackRank> ranks;
    static GetRedPackJson Parse(Text reply);
};

struct EventInfoJson : unions::Reply {
    std::vector<EventInfo> SysInfos;
    static EventInfoJson Parse(Text reply);
};

struct UnionModelJson : unions::Reply {
    std::vector<UnionModelInfo> infos;
    static UnionModelJson Parse(Text reply);
};
