/*
 * Defines the union's tables, which all use the default reading time, and turns an offer of the
 * union shop into a save text and back.
 */
#include "data/tables/rows/union.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/saved_numbers.h"
#include <fmt/format.h>

Table<const GroupPrefixsData> DataManager::GropPrefixs("GroupPrefix");
Table<const GroupMsgData> DataManager::GroupMsgs("GroupMsg");
Table<const GroupRedPacketData> DataManager::GroupRedPackets("GroupRedPacket");
Table<const GroupTaskData> DataManager::GroupTask("GroupTask");
Table<const GrouptaskRewardData> DataManager::GroupTaskReward("GrouptaskReward");
Table<const GroupShop> DataManager::UnionGroupShopData("GroupShop");

std::string GroupShop::ToString() const
{
    return fmt::format("{}_{}_{}_{}_{}_{}_{}", id, type, itemid, number, limit, cost_type, cost);
}

// "4_1_20" gives id 4, type 1, itemid 20 and 0 for the rest. The order has to match ToString and
// the struct, as the values are assigned by position.
GroupShop GroupShop::Parse(const std::string &text)
{
    const auto [id, type, itemid, number, limit, cost_type, cost] = savedNumbers<7>(text);
    return {id, type, itemid, number, limit, cost_type, cost};
}
