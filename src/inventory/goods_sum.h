#pragma once
#include "inventory/goods_info.h"

// Goods of the same kind together, in the order in which they first come.
std::vector<GoodsInfo> summed(const std::vector<GoodsInfo> &goods);
