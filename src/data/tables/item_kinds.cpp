/*
 * Turns a bare goods id into its icon or its display name. An id goes first through a short list
 * of things without a row, then through the id ranges, where a small function per kind asks the
 * right table, and last through the product names generated from all_items.inc. Each step answers
 * with an optional, so that a row with an empty icon is still told apart from an id that nothing
 * has.
 */
#include "data/tables/item_kinds.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/items.h"
#include "data/tables/rows/shops.h"
#include "framework/core/m_debug.h"
#include "framework/text/text.h"
#include <algorithm>
#include <string_view>

// Currencies are no rows of a table, nor is what comes as a reward without being goods.
struct Rowless {
    int id;
    const char *icon, *nameKey;
};
static constexpr Rowless rowless[] = {
    {1, "diamond", "rvo_138"},
    {2, "gold", "rvo_139"},
    {3, "体力", "rvo_218"},
    {21, "荣誉币", "rvo_137"},
    {30, "playerExp", "gerenjingyan"},
    {90001, "", "offers_diamond_card"},
    {90002, "", "offers_fragment_card"},
    {90008, "", "offers_ranveil"},
    {90034, "", "offers_tamsivar"},
    {90035, "avatar_Lantern", "offers_portrait"},
    {90036, "avatar_Fireworks", "offers_portrait"},
    {90037, "", "offers_members"},
    {90038, "", "skin_card"},
    {90042, "", "forlan_final"},
    {100025, "", "code_no_cards"},
    {100050, "home_Fuel", "home_fuel"},
    {100051, "", "offers_luck_points"},
};

using Answer = std::optional<std::string>; // none when the table has no such row

// Takes the icon as a data member and the name as a member function, so one template serves row
// types whose columns are named differently. An empty row pointer becomes no answer, while a found
// row with an empty icon gives an empty string.
template<class Row> static Answer show(const std::shared_ptr<const Row> &row, std::string Row::*icon,
                                       std::string (Row::*name)() const, ItemType type)
{
    if (!row)
        return {};
    return type == ItemType::Icon ? (*row).*icon : ((*row).*name)();
}

static Answer item(int id, ItemType type)
{
    return show(DataManager::Items.find(id), &ItemData::ItemIcon, &ItemData::LItemName, type);
}
static Answer rune(int id, ItemType type)
{
    return show(DataManager::Runes.find(&RunesData::ID, id), &RunesData::Icon, &RunesData::LName, type);
}
static Answer card(int id, ItemType type)
{
    return show(DataManager::Cards.find(&CardData::id, id), &CardData::icon, &CardData::Lname, type);
}
static Answer giftKind(int id, ItemType type)
{
    return show(DataManager::GiftBags.find(id), &GiftData::Icon, &GiftData::LName, type);
}
static Answer heroKind(int id, ItemType type)
{
    return show(DataManager::Roles.find(id), &HeroData::RoleIcon, &HeroData::LRoleName, type);
}
static Answer equipment(int id, ItemType type)
{
    return show(DataManager::Equipments.find(&EquipmentData::ID, id), &EquipmentData::Icon,
                &EquipmentData::LName, type);
}
static Answer zecter(int id, ItemType type)
{
    return show(DataManager::Zecters.find(&ZectersData::ID, id), &ZectersData::Icon, &ZectersData::LName,
                type);
}
static Answer powerGem(int id, ItemType type)
{
    return show(DataManager::PowGems.find(id), &PowerGemData::NameIcon, &PowerGemData::LName, type);
}

static Answer box(int id, ItemType type)
{
    const auto row = DataManager::giftBoxData.find(&GiftBoxData::ID, id);
    return !row ? Answer() : type == ItemType::Name ? row->LInfo() : "";
}

struct Kind {
    int first, last;
    Answer (*answer)(int id, ItemType type);
};
// The ranges are inclusive and do not overlap. Two kinds own two ranges each: item has 4 to 600
// and 2001 to 2999, heroKind has 5001 to 5999 and 15201 to 15500.
static constexpr Kind kinds[] = {
    {4, 600, item},         {1001, 1999, rune},       {2001, 2999, item},       {3001, 3999, card},
    {4001, 4999, giftKind}, {5001, 5999, heroKind},   {6001, 6499, equipment},  {6501, 6599, zecter},
    {7001, 7024, box},      {15001, 15200, powerGem}, {15201, 15500, heroKind},
};

struct Named {
    int id;
    std::string_view name;
};
static constexpr Named allItems[] = {
#define ITEM(name, id) {id, #name},
#include "data/tables/all_items.inc"
#undef ITEM
};

// Other products and counted actions are in no table: they have this name, and no icon.
static Answer product(int id, ItemType type)
{
    const auto *found = std::ranges::find(allItems, id, &Named::id);
    if (found == std::end(allItems))
        return {};
    return type == ItemType::Name ? std::string(found->name) : "";
}

static Answer lookUp(int id, ItemType type)
{
    // This must come before the ranges: 21 and 30 lie within 4 to 600 and would otherwise be
    // looked for in Items.
    if (const auto *found = std::ranges::find(rowless, id, &Rowless::id); found != std::end(rowless))
        return type == ItemType::Icon ? found->icon : text(found->nameKey);
    // The range that holds the id decides. An id such as 1500 without a row in Runes gets no
    // answer and does not go on to product.
    for (const Kind &kind : kinds)
        if (id >= kind.first && id <= kind.last)
            return kind.answer(id, type);
    return product(id, type);
}

std::string EnumOfItems::GetItemsType(int ItemsID, ItemType type)
{
    if (ItemsID >= 2001 && ItemsID <= 2999)
        MDebug::Log(ItemsID);
    return lookUp(ItemsID, type).value_or("");
}

bool EnumOfItems::exists(int id)
{
    // Either type would tell, but the icon spares looking up the text of a name. Id 90001 has an
    // empty icon and still exists.
    return lookUp(id, ItemType::Icon).has_value();
}
