#pragma once
#include "engine/core/event.h"
#include "features/union/union_manager.h"
#include <optional>

namespace unions {
using Done = std::function<void()>;
using Members = std::vector<UnionMemberInfo>;

inline constexpr int iconCount = 10;
inline std::string iconName(int index)
{
    return "hz_0" + std::to_string(index);
}

std::string ownUid();
} // namespace unions

// The player's union as the service told it last, and the rules about members. All windows of the union
// inherit it.
struct UnionMembership {
    static constexpr const char *UNIONID = "unionID", *UNIONNAME = "unionname";

    static inline int MyUnionID = 0;
    static inline std::optional<UnionInof> unionInfo;
    static inline unions::Members MembersList;
    static inline std::vector<std::string> PrefixList = {"Lv1", "Lv2", "Lv3", "Lv4", "Lv5"};
    static inline std::vector<EventInfo> eventInfoList;
    static inline Event<> changed;

    static void enter(); // the union whose id is stored
    static void RefreshUnionUI();
    static void fetchMessages();

    static std::optional<UnionMemberInfo> own() { return FindUnionMemberByID(unions::ownUid(), MembersList); }
    static bool isOfficer();
    static bool mayApplyForPresidency();
    static std::string titleOf(const UnionMemberInfo &member);

    static std::string getUnionPositionByID(int post);
    static int GetMyLevelByContribution(int contribution);
    static std::string GetPrefixByLevel(int level, const std::vector<std::string> &titles); // or the nearest
    static bool isOnline(const std::string &enterTime, const std::string &exitTime);
    // Empty after a month.
    static std::string GetOnLineStatus(const std::string &enterTime, const std::string &exitTime);
    static bool isChairmLeftSevenDays(const UnionMemberInfo &president);
    static std::optional<UnionMemberInfo> FindUnionMemberByID(const std::string &uid,
                                                              const unions::Members &list);
    static unions::Members FindUnionMemberByPos(int post, unions::Members list);
    static unions::Members inListOrder(unions::Members list);
    static bool IsIconContain(const std::string &icon);
    static void LevelTest(); // spare
};

// A founding is paid when the service shows that it took place: by its answer or, where that was lost, by the
// union's record. Who has spent the diamonds in the meantime pays when they are there again.
struct UnionFounding {
    static constexpr int BuildUnionPrice = 2000;

    static std::string refusalOf(const std::string &name); // empty when it may be founded
    static void found(const std::string &name, const std::string &icon, std::function<void(bool)> done);
    static void recognize(const UnionInof &own);
};

// Unions to choose from, twenty at a time.
struct UnionSearch {
    static constexpr size_t twenty = 20;
    std::vector<UnionInof> AllUnion, twentyUnionList;

    bool GetTwentyUnion(bool withoutFull); // of those not yet drawn; false when too few are left
};
