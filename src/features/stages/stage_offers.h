#pragma once
#include "inventory/goods_info.h"

// What stage select offers now and then beside its stages.
struct StageOffers {
    static bool drawRedBag();                   // whether one hangs there in this visit
    static std::vector<GoodsInfo> openRedBag(); // grants one of its fillings

    // Whether the gift with the hero Xendrel is offered now; that is counted, up to three times a day.
    static bool drawXendrelGift(bool isSoldHere);
    static void ClearData(); // a new day
};
