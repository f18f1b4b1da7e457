#include "sdk/overseas/sdk_callback.h"
#include "engine/text/delimited.h"
#include "engine/text/numbers.h"
#include <nlohmann/json.hpp>

static GRewardType typeOf(const GRewardItem &item)
{
    switch (item.typeId) {
    case 1:
        return GRewardType::添加物品;
    case 2:
        return GRewardType::升级物品;
    case 3: // the id tells which levels: 1 up to one, 0 some more, -1 all
        return item.itemId >= -1 && item.itemId <= 1 ? GRewardType(3 - item.itemId) : GRewardType::添加物品;
    default:
        return GRewardType::类型未知;
    }
}

std::vector<GRewardItem> readRewards(const Json &entries)
{
    std::vector<GRewardItem> rewards;
    for (const Json &entry : entries) {
        const std::vector<std::string> parts = split(textOf(entry), "_");
        const auto number = [&](size_t i) { return i < parts.size() ? toInt(parts[i]).value_or(-1) : -1; };
        GRewardItem &reward = rewards.emplace_back(GRewardItem{number(1), number(2), number(0)});
        reward.type = typeOf(reward);
    }
    return rewards;
}
