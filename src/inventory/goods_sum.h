#pragma once
#include "inventory/goods_info.h"

// Goods of the same kind and quality together, in the order in which they first come. For what a fight gave;
// what comes from outside goes through daily::summed, which caps the sum.
std::vector<GoodsInfo> summed(const std::vector<GoodsInfo> &goods);
