/*
 * Splits each reward text into its numbers and derives the reward's type from them; for type 3 the
 * item id chooses which levels open.
 */
#include "sdk/overseas/sdk_callback.h"
#include "engine/text/delimited.h"
#include "engine/text/numbers.h"
#include <nlohmann/json.hpp>

static GRewardType typeOf(const GRewardItem &item)
{
    if (item.typeId == 1)
        return GRewardType::添加物品;
    if (item.typeId == 2)
        return GRewardType::升级物品;
    if (item.typeId != 3)
        return GRewardType::类型未知;
    switch (item.itemId) { // which levels
    case 1:
        return GRewardType::解锁到指定关卡;
    case 0:
        return GRewardType::解锁后面关卡;
    case -1:
        return GRewardType::开启全关卡;
    default:
        return GRewardType::添加物品;
    }
}

std::vector<GRewardItem> readRewards(const Json &entries)
{
    std::vector<GRewardItem> rewards;
    for (const Json &entry : entries) {
        const std::vector<std::string> parts = split(textOf(entry), "_");
        // A part that is absent counts like one that is no number: "1_5" gives count -1.
        const auto number = [&](size_t i) { return i < parts.size() ? toInt(parts[i]).value_or(-1) : -1; };
        // The struct starts with itemId and the text with the type, hence the order 1, 2, 0.
        // typeOf() needs these fields filled.
        GRewardItem &reward = rewards.emplace_back(GRewardItem{number(1), number(2), number(0)});
        reward.type = typeOf(reward);
    }
    return rewards;
}
