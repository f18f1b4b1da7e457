#pragma once
#include "features/union/replies.h"
#include "sdk/alliance/l_alliance.h"
#include <utility>

enum class UnionAssetType { money, crystal, contribution, fighting };
enum class UnionModifyType { need_approve, fighting, icon, name, notice, prefix, discount };

// The client of the union service. It keeps nothing, and never asks twice.
struct UnionManager {
    using Text = LAllianceInf::Text;
    using Action = LAllianceInf::Callback;

    enum {
        STATE_CREAT_FAIL = 4001,
        STATE_CREAT_ALREADLY,
        STATE_CREAT_NAME_REPT,
        STATE_CREAT_UNION_NON,
        STATE_JOIN_UNION_ALREADY,
        STATE_EXIT_UNION_FAIL
    };
    enum PostChange { Dismiss = -1, HandOver, Appoint };
    static constexpr const char *GET_UNION_ALL = "all", *GET_UNION_NAME = "name", *GET_UNION_ID = "id";

    // Finding, founding, joining and leaving
    static void GetUnionID(Action action) { api().queryUserAllianceId(action); }
    static void GetUnionInfo(Text type, Text arg, Action action);
    static void CreatUnion(Text UnionName, Text icon, Action action);
    static void ApplyJoinUnion(int id, int fightPower, Action action);
    static void ExitUnionInfo(int id, Text tagetId, Action action)
    {
        api().leaveAlliance(id, tagetId, action);
    }

    // The hall
    static void EnterUnion(int id, Action action) { api().uploadEnterGameStatus(id, action); }
    static void ExitUnion(int id, Action action) { api().uploadExitGameStaus(id, action); }
    static void GetModelInfo(int id, Action action) { api().getAllianceOnlineInfo(id, action); }

    // Members and their posts
    static void GetUnionMembers(int id, Action action) { api().getAllianceUsers(id, action); }
    static void GetUnionApplyInfo(int id, Action action) { api().getIntentJoinAllianceDatas(id, action); }
    static void AgreeUnionApply(int id, Text joinId, int joinfight, Action action)
    {
        api().accessJoinAlliance(id, joinId, joinfight, action);
    }
    static void RefuseUnionApply(int id, Text joinId, Action action)
    {
        api().refuseJoinAlliance(id, joinId, action);
    }
    static void ChangeUnionPost(int id, Text targetID, int type, Action action)
    {
        api().changeAlliancePosition(id, type, targetID, action);
    }
    static void ApplyUnionPost(int id, Action action) { api().intentAlliancePresident(id, action); }
    static void GetApplyPerInfo(int id, Action action) { api().getIntentAlliancePresidentInfo(id, action); }

    // The union itself
    static void UpLevelUnion(int id, int level, Action action) { api().upgradeAlliance(id, level, action); }
    static void UpdateUnionData(int id, UnionAssetType assetType, int num, Action action);
    static void ModifyUnionInfo(int id, UnionModifyType type, Text value, Action action);
    static void ModifyUnionInfo(int id, UnionModifyType type, int index, Text value, Action action);
    static void GetRedPack(int id, Action action) { api().queryAllianceRedPackInfo(id, action); }
    static void ClickRedPack(int id, Text targetId, Text time, Action action)
    {
        api().uploadOpenAllianceRedPack(id, targetId, time, action);
    }

    // News, messages and the chat
    static void GetDynamicInfo(int id, Action action) { api().getAllianceDynamicInfo(id, action); }
    static void GetSystemInfo(int id, Action action) { api().getAllianceSystemMessages(id, action); }
    static void AddSystemInfo(int id, int type, Text name1, Text name2, Action action);
    static void AddWorldMsg(int id, int type, Text nickname, Text msg, Action action);
    static void GetServerID(Text, Action action) { api().queryChatServerId(action); }
    static void GetChatInfo(Text targetUID, Action action) { api().queryRoleInfo(targetUID, action); }
    static void AddLike(Text targetUID, Action action) { api().uploadLikeSomeoneEvent(targetUID, action); }

private:
    static LAllianceInf &api() { return LAllianceAPI::Instance(); }
};

namespace unions {
// An action that hands the first answer to `heard`, read as a Model. A second one is dropped.
template<class Model, class Heard> UnionManager::Action as(Heard heard)
{
    return [heard, isOpen = std::make_shared<bool>(true)](const std::string &reply) {
        if (std::exchange(*isOpen, false))
            heard(Model::Parse(reply));
    };
}

void logReply(const std::string &reply);
UnionManager::Action logged(const char *prefix, UnionManager::Action action = nullptr);
} // namespace unions
