#include "features/union/union_manager.h"
#include "data/save/profile.h"
#include "engine/text/delimited.h"
#include "framework/core/m_debug.h"
#include "inventory/heroes/line_up.h"
#include "sdk/common/lenient_json.h"
#include <nlohmann/json.hpp>

static constexpr const char *assetNames[] = {"money", "crystal", "contribution", "fighting"};
static constexpr const char *settingNames[] = {"need_approve", "fighting", "icon",    "name",
                                               "notice",       "prefix",   "discount"};

void unions::logReply(const std::string &reply)
{
    MDebug::Log(reply);
}

UnionManager::Action unions::logged(const char *prefix, UnionManager::Action action)
{
    return [prefix, action](const std::string &reply) {
        MDebug::Log(prefix + reply);
        if (action)
            action(reply);
    };
}

void UnionManager::GetUnionInfo(Text type, Text arg, Action action)
{
    if (type == GET_UNION_ID)
        api().queryAllianceById(toInt(arg).value_or(0), action);
    else if (type == GET_UNION_ALL)
        api().getAllAlliance(action);
    else if (type == GET_UNION_NAME)
        api().queryAllianceByName(arg, action);
}

void UnionManager::CreatUnion(Text UnionName, Text icon, Action action)
{
    api().createAlliance(UnionName, icon, LineUp::GetMaxTotalPower(), action);
}

void UnionManager::ApplyJoinUnion(int id, int fightPower, Action action)
{
    api().intentJoinAlliance(id, PlayerDataManager::Instance().Player.Level, fightPower, action);
}

void UnionManager::UpdateUnionData(int id, UnionAssetType assetType, int num, Action action)
{
    api().updateAllianceInfo(id, assetNames[int(assetType)], num, action);
}

void UnionManager::ModifyUnionInfo(int id, UnionModifyType type, Text value, Action action)
{
    api().modifyAllianceInfo(id, settingNames[int(type)], textOf({{"value", value}}), action);
}

void UnionManager::ModifyUnionInfo(int id, UnionModifyType type, int index, Text value, Action action)
{
    api().modifyAllianceInfo(id, settingNames[int(type)], textOf({{"value", value}, {"index", index}}),
                             action);
}

void UnionManager::AddSystemInfo(int id, int type, Text name1, Text name2, Action action)
{
    api().addAllianceSystemMessage(id, toText(type) + '-' + plain(name1, "-") + '-' + plain(name2, "-"), "",
                                   action);
}

void UnionManager::AddWorldMsg(int, int, Text nickname, Text msg, Action action)
{
    api().addAllianceSystemMessage(0, "1001_" + plain(nickname, "_") + '_' + msg, "", action);
}
