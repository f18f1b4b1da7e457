/*
 * Loads the price list from an XML resource into two maps, items and charges, that live as long as
 * the program, and answers price questions from them. An item keeps its offers as one packed
 * string, which is split, read and sorted anew for each query, so offers are handed out as copies,
 * while GetCharge and GetPayConfig point into the maps. Reading an offer looks up its charge for
 * the real-money price, so the charges must be loaded before offers are queried. Rewards stay
 * packed inside the offer until they are asked for or given.
 */
#include "sdk/pay/pay_config.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/device/device.h"
#include "engine/text/delimited.h"
#include "engine/text/ordered_map.h"
#include "sdk/common/config_file.h"
#include "sdk/common/l_log.h"
#include "sdk/common/player_utils.h"
#include "sdk/common/sdk_host.h"
#include "sdk/common/server_params.h"
#include "sdk/common/voza_inf.h"
#include "sdk/items/items.h"
#include "sdk/pay/voza_manager.h"
#include <algorithm>
#include <fmt/format.h>
#include <pugixml.hpp>
#include <tuple>

static OrderedMap<int, LPayConfigItem> configs;
static OrderedMap<int, LChargeItem> charges;

// --- Reading the file

template<class Row> static Row rowOf(const pugi::xml_node &node)
{
    Row row;
    LTool::readFields(node, &row, row.fields());
    return row;
}

bool LPaymentConfigManager::read(const std::string &xml)
{
    pugi::xml_document document;
    // An empty node stands both for text that does not open as XML and for a root of another name,
    // so one test covers the two.
    const auto root =
        LTool::OpenSerializedInfoByContent(xml, document) ? document.child("LPayConfigs") : pugi::xml_node();
    if (!root)
        return false;

    for (const auto &node : root.child("items").children("LPayConfigItem")) {
        const auto item = rowOf<LPayConfigItem>(node);
        // Only the packed text is stored, which is why items can be read before the charges they
        // refer to. A later item with the same id replaces the earlier one.
        configs[item.itemId] = item;
    }
    for (const auto &node : root.child("charges").children("LChargeItem")) {
        auto charge = rowOf<LChargeItem>(node);
        // A readable moneyStr wins over the money field read just before; otherwise that field's
        // value stays.
        if (const auto price = toFloat(node.child("moneyStr").text().get()))
            charge.money = *price;
        charges[charge.cId] = charge;
    }
    return true;
}

void LPaymentConfigManager::Initialize()
{
    // Names go from the most particular to the common one. On an iPhone with channel "Abc" and
    // symbol "xyz" they are payConfig-vios, payConfig-vabc, payConfig-vxyz and payConfig, all
    // under data/.
    const std::string common = std::string("data/") + CFG_NAME;
    std::vector<std::string> names;
    if (Device::platform == Device::IPhone)
        names.push_back(common + "-vios");
    std::string channel = LChannelID::Current();
    std::ranges::transform(channel, channel.begin(),
                           [](unsigned char letter) { return std::tolower(letter); });
    if (!channel.empty())
        names.push_back(common + "-v" + channel);
    // Unlike the channel, the symbol is appended as written, without lowering its case.
    if (const auto manager = VOZAManager::Instance())
        names.push_back(common + "-v" + manager->scriptDefineSymbol);
    names.push_back(common);

    for (const std::string &name : names) {
        const auto text = Resources::has(name) ? Resources::text(name) : std::nullopt;
        if (!text || text->empty())
            continue;
        if (!read(*text))
            Log::error(name + " 解析出错");
        // The first text that is not empty ends the search, even when it could not be read: no
        // later name is tried after a parse error.
        return;
    }
    Log::error("加载" + common + " 失败，请确认配置文件是否存在");
}

// --- Looking up

const LChargeItem *LPaymentConfigManager::GetCharge(int chargeId)
{
    const LChargeItem *charge = charges.find(chargeId);
    // Reading an offer that has a charge comes through here too, so price queries add to this log.
    LLog::e("GetCharge>>" + toText(chargeId) +
            (charge ? " flag = True money = " + toText(charge->money) : " flag = False item null"));
    return charge;
}

const LPayConfigItem *LPaymentConfigManager::GetPayConfig(int itemId)
{
    return configs.find(itemId);
}

static std::optional<LPayItem> choose(const LPayConfigItem &config, int count, DealPayReason reason,
                                      bool forceMath)
{
    std::optional<LPayItem> largest;
    // parseContent sorts by count within a kind, so the first match is the smallest, and the last
    // offer passed over is the largest. With packs of 10, 50 and 100, a count of 30 gives 50; 200
    // gives 100 for a currency and nothing for other items; 30 with forceMath gives nothing.
    for (const LPayItem &offer : config.parseContent()) {
        if (offer.isBuy != int(reason))
            continue;
        if (forceMath ? offer.count == count : offer.count >= count)
            return offer;
        largest = offer;
    }
    return Constants::isMoney(config.itemId) && !forceMath ? largest : std::nullopt;
}

// For the log: "kind 1, 1000 for 10(8) gold, 0 diamonds, charge 3".
static std::string described(const LPayItem &offer)
{
    const std::string less = offer.priceInLess ? "(" + toText(offer.priceInLess) + ")" : "";
    return fmt::format("kind {}, {} for {}{} gold, {}{} diamonds, charge {}", offer.isBuy, offer.count,
                       offer.priceInCoin, offer.priceInCoin ? less : "", offer.priceInDiamond,
                       offer.priceInDiamond ? less : "", offer.chargeId);
}

std::optional<LPayItem> LPaymentConfigManager::GetPayConfigItem(int itemId, int count, DealPayReason reason,
                                                                bool forceMath)
{
    const LPayConfigItem *config = GetPayConfig(itemId);
    const auto offer = config ? choose(*config, count, reason, forceMath) : std::nullopt;
    if (offer)
        LLog::d("GetPayConfigItem " + described(*offer));
    return offer;
}

std::optional<LPayItem> LPaymentConfigManager::GetPayConfigItemByChargeId(int chargeId)
{
    // Parses the offers of one item after another until one matches, so the first in map order
    // wins when two share a charge. Offers that cost no money have an id below 1 and would match
    // such an argument.
    for (const auto &[itemId, config] : configs)
        for (const LPayItem &offer : config.parseContent())
            if (offer.chargeId == chargeId)
                return offer;
    return std::nullopt;
}

// --- Offers: "kind_count_gold_diamonds_materials__less_charge_rewards_id", joined by "|"

static std::vector<LPayMaterial> materialsIn(const std::string &text)
{
    std::vector<LPayMaterial> materials;
    // "5*2#7*1" means two of item 5 and one of item 7. A part without a star is skipped, but one
    // that is not a number throws and ends the reading of the whole offer.
    for (const std::string &part : split(text, "#")) {
        const auto pair = split(part, "*");
        if (pair.size() >= 2)
            materials.push_back({toInt(pair[0]).value(), toInt(pair[1]).value()});
    }
    return materials;
}

// A bad field ends the reading: what came before it stays.
static void fill(LPayItem &offer, const std::vector<std::string> &fields)
{
    // at() throws for a missing field and value() for one that is not a number; parseContent
    // catches both.
    const auto number = [&](size_t at) { return toInt(fields.at(at)).value(); };
    offer.isBuy = number(0);
    offer.count = number(1);
    offer.priceInCoin = number(2);
    offer.priceInDiamond = number(3);
    offer.priceInFragments = materialsIn(fields.at(4));
    // Field 5, blank in the format, is skipped: "1_1000_10_0___8_3_" gives kind 1, count 1000, 10
    // gold, 8 in brackets and charge 3.
    offer.priceInLess = number(6);
    offer.chargeId = number(7);
    if (offer.chargeId >= 1) {
        const LChargeItem *charge = LPaymentConfigManager::GetCharge(offer.chargeId);
        // The throw leaves the price at -1 and the rewards and id unread, though chargeId is
        // already set.
        if (!charge)
            throw std::out_of_range("no such charge");
        offer.priceInRMB = charge->money;
    }
    offer.giveReward = fields.at(8);
    if (fields.size() > 9)
        offer.id = toInt(fields[9]).value_or(offer.id);
}

std::vector<LPayItem> LPayConfigItem::parseContent() const
{
    std::vector<LPayItem> offers;
    for (const std::string &part : split(content, "|")) {
        try {
            // The offer joins the list before it is filled, so one that fails halfway is still
            // returned, with defaults in the fields not reached.
            fill(offers.emplace_back(), split(part, "_"));
        } catch (const std::exception &) {
            Log::error("payConfig, item " + std::to_string(itemId) + ": " + part);
        }
    }
    // Being stable, the sort keeps offers of equal kind and count in the order of the text, so the
    // one written first is chosen.
    std::ranges::stable_sort(offers, {},
                             [](const LPayItem &offer) { return std::tuple(offer.isBuy, offer.count); });
    return offers;
}

// --- Rewards

std::optional<LPayRewardInfo> LPayRewardInfo::Parse(const std::string &data)
{
    const auto fields = split(data, "$");
    // All five fields are needed whatever the type: "3$0$0$sound$1" stores "1" under "sound", and
    // its two zeros must still be numbers.
    if (fields.size() < 5)
        return std::nullopt;
    const auto type = toInt(fields[0]), itemId = toInt(fields[1]), count = toInt(fields[2]);
    if (!type || !itemId || !count)
        return std::nullopt;
    return LPayRewardInfo{*type, *itemId, *count, fields[3], fields[4]};
}

std::vector<LPayRewardInfo> LPayItem::GetRewards() const
{
    std::vector<LPayRewardInfo> rewards;
    for (const std::string &part : split(giveReward, "*")) {
        // An empty giveReward therefore yields no rewards and no error.
        if (part.empty())
            continue;
        if (const auto reward = LPayRewardInfo::Parse(part))
            rewards.push_back(*reward);
        else
            Log::error("payConfig, reward: " + part);
    }
    return rewards;
}

void LPayItem::GiveReward() const
{
    VOZAInf *game = SdkHost::game();
    for (const LPayRewardInfo &reward : GetRewards()) {
        // A type outside the three is passed over silently. For items and upgrades the item
        // manager is changed first, then the game is told, if there is one.
        switch (reward.type) {
        case LPayRewardInfo::AddItems:
            LItemManager::Instance().AddItem(reward.itemId, reward.count);
            if (game)
                game->ChangeItemCount(reward.itemId, reward.count, true);
            break;
        case LPayRewardInfo::UpgradeItem:
            LItemManager::Instance().UpgradeItem(reward.itemId, reward.count);
            if (game)
                game->UpgradeItem(reward.itemId, reward.count, true);
            break;
        case LPayRewardInfo::StorePreference:
            LPlayerUtils::Save(reward.key, reward.value);
            break;
        }
    }
}
