/*
 * Scripts the random draw and checks which goods a shop place then offers, reads the whole list of
 * one shop, and checks how the number of a thing decides its kind.
 */
#include "data/tables/data_manager.h"
#include "data/tables/rows/shops.h"
#include "engine/core/draws.h"
#include "inventory/shop_data_manager.h"
#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(Shops, chooseWhatLiesInAPlace)
{
    DataManager::ShopSellDatas.read();
    // The shares add up: draws 0 to 33 take the first goods, 34 to 66 the second, and 67, which is
    // 34 + 33, begins the third. An unknown place still gives an object, with goods 0.
    const struct {
        int order;
        float draw;
        int goods;
    } cases[] = {
        {4, 0, 15001},  {4, 33, 15001}, {4, 34, 15002},
        {4, 66, 15002}, {4, 67, 15003}, {4, 99, 15003}, // 34, 33 and 33 percent
        {5, 99, 9},                                     // alone
        {77, 0, 0},                                     // no such place
    };
    for (const auto &[order, draw, goods] : cases) {
        Draws::script({draw});
        EXPECT_EQ(ShopDataManager::RefreshShopData(1, order)->GoodsID, goods) << order << ": " << draw;
    }

    std::vector<int> first;
    for (const auto &good : ShopDataManager::getShopList(1))
        first.push_back(good->GoodsID);
    // The fourth and fifth entries are goods that places 4 and 5 can offer.
    EXPECT_THAT(first, ElementsAre(18, 200, 4004, 15001, 9, 22));
}

TEST(Shops, tellThingsByTheirIds)
{
    // The neighbours 6499, 6500 and 6501 fall into three different kinds.
    const std::pair<int, ThingType> cases[] = {
        {1500, ThingType::Item},      {3001, ThingType::Card}, {4001, ThingType::Gift},
        {6499, ThingType::Equipment}, {6500, ThingType::Item}, {6501, ThingType::Zecter},
    };
    for (const auto &[id, type] : cases)
        EXPECT_EQ(ShopDataManager::getSellGoods(id).Type, type) << id;
}
