/*
 * Fills the head of a small window for one id: its picture or the hero it is for, its name, how
 * many are held, and a description or a look inside. The id may belong to the items, the gift bags
 * or the gems, so show() asks each table and copes with a lookup that finds nothing.
 */
#include "ui/shop/goods_head.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/gear.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/items.h"
#include "data/tables/rows/shops.h"
#include "engine/world/pose.h"
#include "inventory/gear/power_gem_data_manager.h"
#include "inventory/gifts/gift_data_manager.h"
#include "inventory/gifts/gift_odds.h"
#include "inventory/goods_look.h"
#include "shell/hub/displays.h"
#include "ui/kit/kit.h"
#include <algorithm>

COMPONENT(GoodsHead)

// Gift bags and gems lie in lists of their own, each for itself.
static int64_t heldOf(int id)
{
    if (DataManager::GiftBags.find(id))
        return std::ranges::count(GiftDataManager::Instance().GiftList(), id,
                                  [](const GiftDataManager::Gift &gift) { return gift->ID; });
    if (DataManager::PowGems.find(id))
        return std::ranges::count(PowerGemDataManager::Instance().skinPowerGemList, id,
                                  [](const PowerGemDataManager::Gem &gem) { return gem->ID; });
    return ItemsManager::Instances().GetItems(id);
}

void GoodsHead::show(int id, int64_t count)
{
    const auto item = DataManager::Items.find(id);
    const auto gift = DataManager::GiftBags.find(id);
    picture->show(id);
    // Anything that is not an item, or is shown alone, looks up hero 0 and relies on there being
    // none. The figure and the buyer exclude each other.
    const auto owner = DataManager::Roles.find(item && !isAlone ? item->ForRoleID : 0);
    figure->object().setActive(bool(owner));
    buyer->setActive(!owner);
    if (owner) {
        figure->show(HubDisplays::GetRoleModel(owner->RoleModel));
        figure->feel(Mood::Happy);
    }
    title->set(GoodsLook::named(id, count));
    held->set(text("bag_held") + " " + toText(heldOf(id)));
    std::vector<OddsTable::Prize> prizes =
        gift ? OddsTable::of(*gift).prizes : std::vector<OddsTable::Prize>();
    // Sorted before the cut below, or a rare prize late in the table could be lost. Being stable,
    // it keeps the table's order among prizes of one quality.
    std::ranges::stable_sort(prizes, std::greater(), [](const OddsTable::Prize &prize) {
        return GoodsLook::of(prize.id, prize.quality).quality;
    });
    constexpr size_t most = 6;
    // The smaller size wins, so nine prizes become six while four stay four and no blank ones are
    // added.
    prizes.resize(std::min(prizes.size(), most));
    inside->setActive(!prizes.empty());
    about->setVisible(prizes.empty()); // a look inside tells more
    contents->fill<ItemCell>(
        prizes, [](ItemCell &cell, const OddsTable::Prize &prize) { cell.show(prize.id, 0, prize.quality); });
    const bool isGem = bool(DataManager::PowGems.find(id));
    about->set(item ? item->LDescribe() : gift ? gift->LDescribe() : isGem ? text("gem_about") : "");
}
