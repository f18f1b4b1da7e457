#pragma once
#include "engine/ui/widget.h"
#include "ui/kit/fwd.h"

struct GoodsInfo;
struct FightLoot;

// The root of a drop template, "UIPrefabs/Goods_...": shows what a fight gave, or could have given.
class SuccessGoodsInfo final : public Widget {
public:
    Ref<CellList> list;
    Ref<Image> frame; // this and its heading come with the goods
    Ref<Text> heading;
    bool fillsRoom = true; // a few goods are larger
    FIELDS(list, frame, heading, fillsRoom)

    void show(const FightLoot &loot, int betterPiece = 0); // than what its hero wears
    void SetGetPriceEffect();                              // the cells pop in, one after the other
    float springFrom(Vec3 chest); // or out of it in arcs; tells how many seconds that takes

private:
    Routine chime(int cells, float first); // as each lands
};

// Stands beside it for the chase, whose base reward is rolled on reels before the rest is shown.
class ChaseReels final : public Widget {
public:
    Ref<CellList> numScrolls;
    Ref<Image> type;
    Ref<Stars> multis; // the chase's level
    Ref<Text> multiText, tsetTxt1, tsetTxt2;
    Ref<Object> firstwin, GXHD, getThings;
    FIELDS(numScrolls, type, multis, multiText, tsetTxt1, tsetTxt2, firstwin, GXHD, getThings)

    Routine roll(GoodsInfo base);
    void TestButtonJ(); // spare
    OPERATIONS(TestButtonJ)

private:
    void ShowFinalValue(const std::string &finalValue);
};
