// What the daily systems have in common.
#pragma once
#include "data/clock/periods.h"
#include "inventory/goods_info.h"
#include "inventory/output_type.h"

namespace daily {

using Goods = std::vector<GoodsInfo>;

constexpr int playerExp = 30; // the item that stands for it among rewards

// How far the player has come with a task.
struct Goal {
    int current = 0, target = 0;
    bool isMet() const { return current >= target; }
    bool operator==(const Goal &) const = default;
};

using periods::isToday;

Goods goodsOf(const std::vector<int> &ids, const std::vector<int> &counts, int factor = 1);
Goods summed(const Goods &goods); // each item once, in the order of first appearance
int addCapped(int a, int b);

// Grants the goods, and gives what came: other goods for a hero or a skin that was there already.
Goods grant(const Goods &goods, OUTPUTTYPE source);

// Grants the goods and shows them. Nothing happens without any.
void handOver(const Goods &goods, OUTPUTTYPE source);

}
