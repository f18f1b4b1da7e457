/*
 * Answers what a charge index is called and costs in the store this build is for. KLDPayConfig
 * holds the scene's own list and the store type; an RV_ChargeConfigBase in the scene holds a
 * store's separate lists, by country where it has them. GetPayItem and listed look at the separate
 * lists first and turn to the scene's list if the store table allows it. The components keep
 * themselves across scenes when created, and at that point the group names are reset and payConfig
 * may be read.
 */
#include "sdk/overseas/charge_config.h"
#include "engine/core/log.h"
#include "engine/core/object.h"
#include "engine/core/resources.h"
#include "engine/core/scene.h"
#include "engine/device/device.h"
#include "engine/text/numbers.h"
#include "sdk/common/config_file.h"
#include "sdk/common/l_log.h"
#include "sdk/common/sdk_host.h"
#include "sdk/overseas/charge_check.h"
#include "sdk/overseas/user.h"
#include <algorithm>
#include <pugixml.hpp>

COMPONENT(RV_MIChargeConfig)
COMPONENT(RV_HUAWEIChargeConfig)
COMPONENT(RV_SAMSUNGChargeConfig)
COMPONENT(RV_VIVOChargeConfig)
COMPONENT(RV_OppoChargeConfig)
COMPONENT(KLDPayConfig)

static constexpr struct Store {
    // The number of an EnumChargeType is the index of its row, so a new store must be put in the
    // place its number gives.
    const char *code;
    bool sharesSceneList; // for want of a list of its own
    bool listsProducts;   // before they are bought
} stores[] = {
    {"rv", true, true},      {"mi", true, true},       {"oppo", false, false},
    {"huawei", false, true}, {"samsung", false, true}, {"vivo", false, false},
};
static constexpr Store unknownStore{"", true, true};

static const Store &storeOf(EnumChargeType type)
{
    // A negative number becomes a huge size_t, so it ends up with the unknown store like one past
    // the end.
    return size_t(type) < std::size(stores) ? stores[size_t(type)] : unknownStore;
}

// --- Stores with products of their own

// In the order in which they are checked and exported.
static constexpr struct {
    // Stores with one list for everybody have an empty country here. resetNames builds the groups
    // from these rows, so a country missing here has no group.
    EnumChargeType store;
    const char *name, *country;
} lists[] = {
    {EnumChargeType::MI, "小米", ""},         {EnumChargeType::HUAWEI, "华为", ""},
    {EnumChargeType::SAMSUNG, "三星", ""},    {EnumChargeType::VIVO, "VIVO", ""},
    {EnumChargeType::OPPO, "印度", "IN"},     {EnumChargeType::OPPO, "印度尼西亚", "ID"},
    {EnumChargeType::OPPO, "台湾", "TW"},     {EnumChargeType::OPPO, "越南", "VN"},
    {EnumChargeType::OPPO, "泰国", "TH"},     {EnumChargeType::OPPO, "菲律宾", "PH"},
    {EnumChargeType::OPPO, "马来西亚", "MY"},
};

const RV_ChargeItem *RVChargeConfigGroup::findByChargeIndex(int index) const
{
    // The first match counts. The pointer leads into items and lasts only as long as that vector
    // isn't changed.
    const auto found = std::ranges::find(items, index, &RV_ChargeItem::chargeIndex);
    return found == items.end() ? nullptr : &*found;
}

const RV_ChargeConfigBase *RV_ChargeConfigBase::of(EnumChargeType store)
{
    if (store == EnumChargeType::GooglePlay)
        return nullptr; // the usual case, asked for each price in a shop
    for (const RV_ChargeConfigBase *config : Scene::findAll<RV_ChargeConfigBase>())
        if (config->store() == store)
            return config;
    return nullptr;
}

void RV_ChargeConfigBase::created()
{
    object().keepAcrossScenes();
    resetNames();
    Log::info(className());
}

void RV_ChargeConfigBase::resetNames()
{
    // The groups are rebuilt from the table, keeping the items of those whose code matches. If an
    // OPPO configuration holds TW and XX, the result has all seven OPPO countries, TW with its
    // items, XX gone and the others empty.
    std::vector<RVChargeConfigGroup> named;
    for (const auto &list : lists) {
        if (list.store != store())
            continue;
        const auto there = std::ranges::find(groups, list.country, &RVChargeConfigGroup::code);
        named.push_back({list.name, list.country, {}});
        if (there != groups.end())
            named.back().items = std::move(there->items);
    }
    groups = std::move(named);
}

bool RV_ChargeConfigBase::isValidCountry(std::string code) const
{
    // The code is a copy, so it can be changed in place, and "tw" finds TW. The letter is taken as
    // unsigned char because toupper isn't defined for negative values.
    std::ranges::transform(code, code.begin(), [](unsigned char letter) { return std::toupper(letter); });
    return std::ranges::find(groups, code, &RVChargeConfigGroup::code) != groups.end();
}

// The first group whose code fits decides. If the country has a list that lacks the index, the
// answer is null and Taiwan's list isn't tried.
const RV_ChargeItem *RV_ChargeConfigBase::findByChargeIndex(const std::string &country, int index) const
{
    // Countries without a list buy as Taiwan does; a store without countries has one list for all.
    for (const std::string &code : {country, std::string("TW"), std::string()})
        for (const RVChargeConfigGroup &group : groups)
            if (group.code == code)
                return group.findByChargeIndex(index);
    return nullptr;
}

void RV_OppoChargeConfig::created()
{
    RV_ChargeConfigBase::created();
    // The base must run first, since its reset gives the groups the names and order that the check
    // reports by.
    if (isInEditor())
        validCharges(groups);
}

void RV_OppoChargeConfig::validToRV()
{
    compareToKLDPayConfig(groups);
}

void RV_OppoChargeConfig::saveToLocal()
{
    exportCharges(groups);
}

// --- The configuration of this build

KLDPayConfig *KLDPayConfig::getInstance()
{
    // Kept between calls and searched for again while it is empty, so a call made before the scene
    // has a configuration doesn't settle the answer as null.
    static Ref<KLDPayConfig> there;
    if (!there)
        there = Scene::find<KLDPayConfig>();
    return there.get();
}

void KLDPayConfig::created()
{
    object().keepAcrossScenes();
    // Without a prefix payConfig isn't read, and the list stays as the scene has it.
    if (!productPrefix.empty())
        listCharges();
    for (const PayItem &item : RVPayItems)
        LLog::d("++" + toText(item.chargeId) + " , " + item.rvName + ", " + item.iosName + " , " +
                toText(item.rvPrice));
}

void KLDPayConfig::listCharges()
{
    pugi::xml_document config;
    // A missing or unreadable payConfig adds nothing; otherwise its charges are appended to those
    // already in the list.
    if (!LTool::OpenSerializedInfoByContent(Resources::text("data/payConfig").value_or(""), config))
        return;
    for (const pugi::xml_node charge : config.child("LPayConfigs").child("charges").children("LChargeItem")) {
        PayItem item;
        item.chargeId = charge.child("cId").text().as_int();
        item.isMonthly = charge.child("isMonthly").text().as_bool();
        item.displayName = charge.child_value("desc");
        item.rvPrice = charge.child("money").text().as_float();
        const pugi::xml_node product = charge.child("product");
        // A product element wins over the made-up name, even when it is empty, and an empty name
        // then drops the charge below. Without the element, prefix "pay_" and charge 12 give
        // "pay_12".
        item.rvName = product ? product.text().get() : productPrefix + toText(item.chargeId);
        if (!item.rvName.empty())
            RVPayItems.push_back(std::move(item));
    }
}

RV_ChargeItem KLDPayConfig::fromScene(const PayItem &item) const
{
    RV_ChargeItem charge;
    charge.chargeIndex = item.chargeId;
    charge.chargeAmount = item.rvPrice;
    charge.chargeName = item.rvName;
    charge.chargeDesc = SdkHost::translate(item.displayName);
    charge.isMonth = item.isMonthly;
    // Name and price are replaced together so that they belong to the same store. MI is tested
    // before the device, and an iPhone keeps the general pair unless the item has an iOS name.
    if (mChargeType == EnumChargeType::MI) {
        charge.chargeAmount = item.miPrice;
        charge.chargeName = item.miName;
    } else if (Device::platform == Device::IPhone && !item.iosName.empty()) {
        charge.chargeAmount = item.iosPrice;
        charge.chargeName = item.iosName;
    }
    return charge;
}

std::optional<RV_ChargeItem> KLDPayConfig::GetPayItem(int index)
{
    const KLDPayConfig *config = getInstance();
    if (!config)
        return std::nullopt;

    std::optional<RV_ChargeItem> item;
    if (const RV_ChargeConfigBase *own = RV_ChargeConfigBase::of(config->mChargeType))
        if (const RV_ChargeItem *found = own->findByChargeIndex(User::getCountry(), index))
            item = *found;
    // Reached when the store has no lists of its own or they lack the index. For OPPO, Huawei,
    // Samsung and VIVO the search ends without a result, as they don't share the scene's list.
    if (!item && storeOf(config->mChargeType).sharesSceneList)
        for (const PayItem &shared : config->RVPayItems)
            if (shared.chargeId == index && (!shared.rvName.empty() || !shared.iosName.empty()))
                item = config->fromScene(shared); // the last one counts
    // The store is stamped on the copy here; items from listed() don't get this.
    if (item)
        item->mType = config->mChargeType;
    return item;
}

int KLDPayConfig::GetChargeIndexByProductId(const std::string &productId) const
{
    // Looks at the general name only, so an MI or iOS name that differs isn't found. -1 means
    // none.
    const auto found = std::ranges::find(RVPayItems, productId, &PayItem::rvName);
    return found == RVPayItems.end() ? -1 : found->chargeId;
}

bool KLDPayConfig::HasChargeConfig(int index) const
{
    // Asks about the scene's list alone; a charge that exists just in a store's own lists gives
    // false.
    return std::ranges::find(RVPayItems, index, &PayItem::chargeId) != RVPayItems.end();
}

void KLDPayConfig::AddDynamicCharge(int index, bool isMonthly, const std::string &productId)
{
    Log::info("添加动态计费点-" + std::to_string(index));
    // Added at the end, so in GetPayItem it takes precedence over an earlier entry with the same
    // index. No price is set here. The product id serves as both the general and the MI name,
    // since fromScene chooses between them.
    PayItem &item = RVPayItems.emplace_back();
    item.chargeId = index;
    item.isMonthly = isMonthly;
    item.rvName = item.miName = productId;
}

bool KLDPayConfig::canDoCharge() const
{
    // OPPO alone depends on the country. It needs a configuration with a list for that country,
    // although findByChargeIndex would serve others from Taiwan's.
    if (mChargeType != EnumChargeType::OPPO)
        return true;
    const RV_ChargeConfigBase *own = RV_ChargeConfigBase::of(mChargeType);
    return own && own->isValidCountry(User::getCountry());
}

std::vector<RV_ChargeItem> KLDPayConfig::listed() const
{
    std::vector<RV_ChargeItem> items;
    if (!storeOf(mChargeType).listsProducts)
        return items;
    // A store's configuration hides the scene's list even if its groups are empty. The groups of
    // all countries are joined, so an index or name may appear several times in what
    // getAllChargeIds and getAllCharges return.
    if (const RV_ChargeConfigBase *own = RV_ChargeConfigBase::of(mChargeType)) {
        for (const RVChargeConfigGroup &group : own->groups)
            items.insert(items.end(), group.items.begin(), group.items.end());
    } else if (storeOf(mChargeType).sharesSceneList) {
        items.reserve(RVPayItems.size());
        for (const PayItem &item : RVPayItems)
            items.push_back(fromScene(item));
    }
    return items;
}

std::vector<int> KLDPayConfig::getAllChargeIds() const
{
    std::vector<int> ids;
    for (const RV_ChargeItem &item : listed())
        ids.push_back(item.chargeIndex);
    return ids;
}

std::vector<std::string> KLDPayConfig::getAllCharges(bool isMonth) const
{
    std::vector<std::string> names;
    // Monthly charges and the others are never mixed: the flag picks one kind, and a caller who
    // needs both must ask twice.
    for (const RV_ChargeItem &item : listed())
        if (item.isMonth == isMonth)
            names.push_back(item.chargeName);
    return names;
}

const char *KLDPayConfig::storeCode() const
{
    // Points to a literal in the table, so the caller has nothing to free; an unknown store gives
    // an empty code, not null.
    return storeOf(mChargeType).code;
}
