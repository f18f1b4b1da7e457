#pragma once
#include "data/stages/map_data_manager.h"
#include "framework/core/single_mono.h"
#include <memory>
#include <vector>

struct ShopData;

// What kind of thing an item id is.
struct ShopSellThings {
    ThingType Type = ThingType::Item;
    int ID = 0;
};

// Which goods the shops of the game offer. Their rows share the places on the shelves of a shop.
class ShopDataManager final : public SingleMono<ShopDataManager> {
public:
    using Good = std::shared_ptr<const ShopData>;
    using Goods = std::vector<Good>;

    static Goods getShopList(int shopId); // the first row for each place
    static bool isInShopList(const Goods &goods, int order);
    static Goods getShopListWithShopID(int shopId);
    static Good getShopData(int goodsId);
    // Chooses anew what lies in a place; an empty good when the odds leave it free.
    static Good RefreshShopData(int shopId, int order);
    static ShopSellThings getSellGoods(int id);  // spare
    static void SortShopThingList(Goods &goods); // spare
};
