/*
 * Checks the charge lists, tells the log what it finds, and writes them out as JSON. checkGroup
 * examines one list and returns its indexes, which compare then holds against another list, either
 * the one before or the scene's own. Findings change nothing and stop nothing; the export does not
 * check first.
 */
#include "sdk/overseas/charge_check.h"
#include "engine/core/log.h"
#include "engine/store/files.h"
#include "engine/store/places.h"
#include "sdk/common/lenient_json.h"
#include <algorithm>
#include <cmath>
#include <fmt/format.h>
#include <nlohmann/json.hpp>

using Indexes = std::vector<int>;

static std::string checkPrice(float price)
{
    // The sign is tested first because 0 and -200 also leave a remainder of 0 and would pass the
    // test below. Of positive prices 300 passes, while 250 leaves 50 and is reported. An empty
    // answer means there is nothing to tell.
    if (price <= 0)
        return " 个计费配置的计费价格不正确";
    return std::fmod(price, 100.0f) == 0 ? "" : " 个计费配置的计费价格不正确, 必须是100的正数倍";
}

// The indexes of the group, duplicates too; none when it is empty.
static Indexes checkGroup(const RVChargeConfigGroup &group)
{
    if (group.items.empty())
        Log::error(group.desc + " 还没有配置计费点信息");

    Indexes seen;
    for (const RV_ChargeItem &item : group.items) {
        // The place in the message is counted from 1 by what has been seen so far, so each item
        // must be added at the end of its round and not before.
        const auto tell = [&](const std::string &finding) {
            if (!finding.empty())
                Log::error(group.desc + " 第 " + std::to_string(seen.size() + 1) + finding);
        };
        // An index below 1 is reported as wrong and not as a duplicate too, but it still joins the
        // list for later comparison.
        if (item.chargeIndex < 1)
            tell(" 个计费配置的计费点ID不正确");
        else if (std::ranges::count(seen, item.chargeIndex))
            tell(" 个计费配置的计费点ID和之前的存在重复");
        tell(checkPrice(item.chargeAmount));
        if (item.chargeName.empty())
            tell(" 个计费配置的计费点名称为空字符串, 该字符串支付界面会进行展示");
        if (item.chargeDesc.empty())
            tell(" 个计费配置的计费点描述不正确, 该字符串支付界面会进行展示");
        seen.push_back(item.chargeIndex);
    }
    return seen;
}

// Takes the second list by value because matches are struck out of it one at a time, which makes
// duplicates count: wanted 1, 2, 2 against 1, 2, 3 reports one 2 missing and 3 as surplus.
static void compare(const std::string &name, const Indexes &wanted, Indexes there,
                    const char *missing = " 缺少计费点ID> {} 的配置")
{
    for (int index : wanted) {
        const auto found = std::ranges::find(there, index);
        if (found == there.end())
            Log::error(name + fmt::format(fmt::runtime(missing), index));
        else
            there.erase(found);
    }
    for (int index : there)
        Log::error(name + " 多出计费点ID> " + std::to_string(index) + " 的配置");
}

void validCharges(const std::vector<RVChargeConfigGroup> &groups)
{
    Indexes before;
    for (const RVChargeConfigGroup &group : groups) {
        const Indexes indexes = checkGroup(group);
        // Nothing can be compared with an empty list.
        if (!before.empty() && !indexes.empty())
            compare(group.desc, before, indexes);
        // An empty list is remembered as well, so the list after it isn't compared with anything.
        before = indexes;
    }
}

void compareToKLDPayConfig(const std::vector<RVChargeConfigGroup> &groups)
{
    const KLDPayConfig *config = KLDPayConfig::getInstance();
    if (!config)
        return Log::error("请保持和KLDPayConfig在同一个场景中");
    if (config->RVPayItems.empty())
        return Log::info("KLDPayConfig上没有检测到计费配置");
    Indexes shared;
    for (const PayItem &item : config->RVPayItems)
        shared.push_back(item.chargeId);
    // checkGroup runs again here, so each list's own faults are logged too. An empty list is
    // compared all the same and has every shared charge reported as missing.
    for (const RVChargeConfigGroup &group : groups)
        compare(group.desc, shared, checkGroup(group), " 缺少计费点ID： {}");
}

void exportCharges(const std::vector<RVChargeConfigGroup> &groups)
{
    Json lists = Json::array();
    for (const RVChargeConfigGroup &group : groups) {
        Json items = Json::array();
        // Neither the country code nor the monthly flag is written; a list is known by its
        // description alone. Empty lists are kept, with no items.
        for (const RV_ChargeItem &item : group.items)
            items.push_back({{"chargeIndex", item.chargeIndex},
                             {"chargeAmount", asWritten(item.chargeAmount)},
                             {"chargeName", item.chargeName},
                             {"chargeDesc", item.chargeDesc}});
        lists.push_back({{"desc", group.desc}, {"items", items}});
    }
    replaceFile(Places::privateFolder() + "/oppo_charge.json", textOf(lists));
}
