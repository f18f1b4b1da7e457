/*
 * Looks up the name and icon of goods by their id, and parses reward texts into goods of quality
 * 1.
 */
#include "inventory/goods_info.h"
#include "data/tables/item_kinds.h"
#include "engine/text/delimited.h"

std::string GoodsInfo::TypeName() const
{
    return EnumOfItems::GetItemsType(Type, ItemType::Name);
}

std::string GoodsInfo::IconName() const
{
    return EnumOfItems::GetItemsType(Type, ItemType::Icon);
}

std::vector<GoodsInfo> GoodsInfo::ParseRewards(const std::vector<std::string> &info, char linkChar)
{
    std::vector<GoodsInfo> rewards;
    for (const std::string &text : info) {
        const auto parts = split(text, {&linkChar, 1});
        // With ':' as the link, "1:100" gives 100 of item 1. An unreadable count becomes 0, but
        // the entry stays.
        if (const int id = parts.size() < 2 ? 0 : toInt(parts[0]).value_or(0))
            rewards.emplace_back(id, toInt(parts[1]).value_or(0), 1);
    }
    return rewards;
}
