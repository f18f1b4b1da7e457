#pragma once
#include "inventory/item_id.h"
#include <string>
#include <vector>

// Some goods of one kind, as rewards are shown and granted.
struct GoodsInfo {
    int Type = 0;    // the item id
    int Quality = 0; // the frame of gear, the stars of heroes and zecters
    int Num = 0;

    GoodsInfo() = default;
    GoodsInfo(ItemId Type, int Num, int Quality = 0) : Type(Type), Quality(Quality), Num(Num) {}
    bool operator==(const GoodsInfo &) const = default;

    std::string TypeName() const;
    std::string IconName() const;
    // Of texts such as "1:100". Those that name no item are left out.
    static std::vector<GoodsInfo> ParseRewards(const std::vector<std::string> &info, char linkChar);
};
