/*
 * Works out the icon, name, frame colour and stars of goods from the id alone, with the granted
 * quality as a hint for kinds that come in several. The kind follows from the range the id lies in
 * or from the first table that knows it.
 */
#include "inventory/goods_look.h"
#include "data/tables/data_manager.h"
#include "data/tables/item_kinds.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/items.h"
#include "engine/text/amounts.h"
#include "framework/text/text.h"
#include <algorithm>

static int frameQualityOf(int id)
{
    static constexpr std::pair<int, int> currencies[] = {{1, 4}, {2, 3}, {3, 2}, {21, 4}, {30, 2}};
    for (const auto &[currency, quality] : currencies)
        if (currency == id)
            return quality;
    if (const auto item = DataManager::Items.find(id)) {
        constexpr int skinFragment = 7;
        // The comparison adds 1 for a skin fragment: one of Quality 3 gets frame 4.
        return item->Quality + (item->ItemType == skinFragment); // in the frame of its skin
    }
    if (const auto rune = DataManager::Runes.find(&RunesData::ID, id))
        return rune->Quality;
    if (const auto piece = DataManager::Equipments.find(&EquipmentData::ID, id))
        return piece->Quality;
    if (const auto hero = DataManager::Roles.find(id))
        return hero->Rarity + 1;
    if (const auto gem = DataManager::PowGems.find(id))
        return gem->Rarity + 1;
    return 4; // gifts and boxes
}

GoodsLook GoodsLook::of(int id, int granted)
{
    // The names of zecters begin with green, and so do their frames.
    const bool isHero = id > 5000 && id <= 5100, isZecter = id > 6500 && id <= 7000;
    const bool growsByStars = (id > 3000 && id <= 4000) || isZecter; // cards, too
    // A zecter granted at 2 shows 2 stars in frame 3, a card granted at 2 has frame 2. The clamp
    // lifts a card granted at 0 to frame 1 and holds a zecter granted at 6 to frame 6.
    return {EnumOfItems::GetItemsType(id, ItemType::Icon), EnumOfItems::GetItemsType(id, ItemType::Name),
            std::clamp(growsByStars ? granted + isZecter : frameQualityOf(id), 1, 6),
            isHero || growsByStars ? granted : 0};
}

std::string GoodsLook::named(int id, int64_t count)
{
    std::string name = of(id).name;
    if (const auto skin = id > 5100 ? DataManager::Roles.find(id) : nullptr)
        name = text("skin_of_hero", name, skin->LBackIcon());
    return count > 1 ? name + " ×" + amountText(count) : name;
}
