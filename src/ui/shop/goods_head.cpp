#include "ui/shop/goods_head.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/items.h"
#include "data/tables/rows/shops.h"
#include "inventory/goods_look.h"
#include "ui/kit/kit.h"

COMPONENT(GoodsHead)

void GoodsHead::show(int id, int64_t count)
{
    const auto item = DataManager::Items.find(id);
    const auto gift = DataManager::GiftBags.find(id);
    picture->show(id, count > 1 ? count : 0);
    title->set(GoodsLook::of(id).name);
    held->set(text("bag_held") + " " + toText(ItemsManager::Instances().GetItems(id)));
    const bool isGem = bool(DataManager::PowGems.find(id));
    about->set(item ? item->LDescribe() : gift ? gift->LDescribe() : isGem ? text("gem_about") : "");
}
