#pragma once
#include "inventory/goods_info.h"
#include "inventory/output_type.h"
#include <functional>
#include <map>
#include <memory>
#include <optional>

struct EquipmentData;

// The one way by which every reward reaches the player: by its item id, to whoever keeps that kind of goods.
// Nothing here shows anything. The hub inherits it.
struct Grants {
    // Of a hero `Num` is the level; a skin and a gift box come once, whatever it is.
    static void AddAllData(ItemId ID, int Num = 1, OUTPUTTYPE type = OUTPUTTYPE::不发送, int Quality = 1,
                           bool checkEqu = true);
    static void AddAllData(const std::vector<GoodsInfo> &list); // all at quality 1

    // What stands for goods that the player has already: the fragments of a hero, the price of a skin.
    static GoodsInfo insteadOfOwned(const GoodsInfo &goods);
    static std::vector<GoodsInfo> asTheyCome(std::vector<GoodsInfo> goods); // the same for each of them
    static GoodsInfo give(const GoodsInfo &goods, OUTPUTTYPE type, bool checkEqu = true); // these; and tells

    // Features that keep goods of their own enter them here, by id. They come after what the id gives anyway:
    // the diamonds of a month card.
    static std::map<int, std::function<void(int Num)>> owners;
    static bool canGive(int id); // many products are only a name, and bring nothing here

    // Stores heroes, items, equipment, zecters, cards, runes or gifts that are made already, and tells what
    // the player got. `OtherNum` counts items; of all others it is only shown.
    template<class T> static std::vector<GoodsInfo>
    GetGoodsInfoList(const std::vector<std::shared_ptr<T>> &Other, const std::vector<int> &OtherNum = {});
    // What a hero of this quality turns into when the player has it already.
    static constexpr int RoleDebrisOfQuality[] = {0, 10, 30, 70, 150, 310, 630};

    // An owned hero gives a record of its fragments, which the caller grants.
    static std::optional<GoodsInfo> UnLockHero(int HeroID, int skinStar = 1); // spare
    static void SetPlayData(int ExpData, bool send = true); // the player's experience, and its levels
    static void CheckEqu(const std::shared_ptr<EquipmentData> &newEqu); // tells of a piece worth wearing

    static void SaveActivityHeadImage(int index);
    static bool HaveActivityHeadImage(int index);
};
