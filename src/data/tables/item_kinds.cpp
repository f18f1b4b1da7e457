#include "data/tables/item_kinds.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/items.h"
#include "data/tables/rows/shops.h"
#include "framework/core/m_debug.h"
#include "framework/text/text.h"
#include <algorithm>
#include <string_view>

// Currencies are no rows of a table.
struct Currency {
    int id;
    const char *icon, *nameKey;
};
static constexpr Currency currencies[] = {
    {1, "diamond", "rvo_138"},
    {2, "gold", "rvo_139"},
    {3, "体力", "rvo_218"},
    {21, "荣誉币", "rvo_137"},
    {30, "playerExp", "gerenjingyan"},
};

using Answer = std::optional<std::string>; // none when the table has no such row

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

struct Kind {
    int first, last;
    Answer (*answer)(int id, ItemType type);
};
static constexpr Kind kinds[] = {
    {4, 600, item},           {1001, 1999, rune},       {2001, 2999, item},      {3001, 3999, card},
    {4001, 4999, giftKind},   {5001, 5999, heroKind},   {6001, 6499, equipment}, {6501, 6599, zecter},
    {15001, 15200, powerGem}, {15201, 15500, heroKind},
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

// Gift boxes, products and counted actions are in no table: they have this name, and no icon.
static Answer product(int id, ItemType type)
{
    const auto *found = std::ranges::find(allItems, id, &Named::id);
    if (found == std::end(allItems))
        return {};
    return type == ItemType::Name ? std::string(found->name) : "";
}

static Answer lookUp(int id, ItemType type)
{
    const auto *currency = std::ranges::find(currencies, id, &Currency::id);
    if (currency != std::end(currencies))
        return type == ItemType::Icon ? currency->icon : text(currency->nameKey);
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
    return lookUp(id, ItemType::Icon).has_value();
}
