#pragma once
#include "inventory/goods_info.h"
#include <functional>

// What the window of gains, GetGoodsWindowManager, shows next. It inherits this.
struct GainedGoodsState {
    static std::vector<GoodsInfo> GoodsList;
    static std::function<void()> OnClose; // once, when it hides. The window takes it as it shows the goods

    static void OnShow(std::vector<GoodsInfo> goodsList, std::function<void()> onClose = nullptr);
};

// Shows the player goods that were granted. The hub inherits it.
struct GainedGoods {
    static void SetGetWindowUI(std::vector<GoodsInfo> goodsInfo, std::function<void()> onClose = nullptr);
    // Without qualities, all have 0.
    static void SetGetWindowUI(const std::vector<int> &Items, const std::vector<int> &Num,
                               const std::vector<int> &Quality = {}, std::function<void()> onClose = nullptr);
    static void SetGetWindowUI(ItemId ItemsId, int Num, int Quality = 0,
                               std::function<void()> onClose = nullptr);
};
