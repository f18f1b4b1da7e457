#include "inventory/shop_data_manager.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/shops.h"
#include "inventory/odds.h"

COMPONENT(ShopDataManager)

using Good = ShopDataManager::Good;
using Goods = ShopDataManager::Goods;

Goods ShopDataManager::getShopListWithShopID(int shopId)
{
    Goods goods;
    for (const Good &row : DataManager::ShopSellDatas)
        if (row->ShopID == shopId)
            goods.push_back(row);
    return goods;
}

Goods ShopDataManager::getShopList(int shopId)
{
    Goods goods;
    for (const Good &row : getShopListWithShopID(shopId))
        if (!isInShopList(goods, row->Order))
            goods.push_back(row);
    return goods;
}

bool ShopDataManager::isInShopList(const Goods &goods, int order)
{
    return std::ranges::find(goods, order, &ShopData::Order) != goods.end();
}

Good ShopDataManager::getShopData(int goodsId)
{
    return DataManager::ShopSellDatas.find(&ShopData::GoodsID, goodsId);
}

Good ShopDataManager::RefreshShopData(int shopId, int order)
{
    Goods offers = getShopListWithShopID(shopId);
    std::erase_if(offers, [=](const Good &row) { return row->Order != order; });
    const int draw = Draws::below(0, 100);
    const int place =
        offers.size() == 1 ? 0 : placeInShares(draw, offers, [](const Good &row) { return row->AppearOdds; });
    return place < 0 ? std::make_shared<ShopData>() : offers[size_t(place)];
}

ShopSellThings ShopDataManager::getSellGoods(int id)
{
    static constexpr struct {
        int first, last;
        ThingType type;
    } kinds[] = {
        {3001, 3999, ThingType::Card},
        {4001, 4999, ThingType::Gift},
        {6001, 6499, ThingType::Equipment},
        {6501, 6999, ThingType::Zecter},
    };
    for (const auto &[first, last, type] : kinds)
        if (id >= first && id <= last)
            return {type, id};
    return {ThingType::Item, id};
}

void ShopDataManager::SortShopThingList(Goods &goods)
{
    std::ranges::stable_sort(goods, {}, &ShopData::ID);
}
