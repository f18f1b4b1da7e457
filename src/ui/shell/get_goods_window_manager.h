#pragma once
#include "inventory/grants/gains.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// One of the goods, which flashes when it has landed.
class GoodsUI final : public Component {
public:
    Ref<Object> FlashEffect;
    FIELDS(FlashEffect)

    void flash();
    void hidden() override;
};

// Shows the player what was just granted, while game and fight stand still. Opened by SetGetWindowUI.
class GetGoodsWindowManager final : public BasePanel<GetGoodsWindowManager>, public GainedGoodsState {
public:
    Ref<CellList> GoodsUIList;
    Ref<Object> rays, hint;
    Ref<Object> Subject, Parcel; // beside the goods: a hero among them comes in person
    Ref<ModelStand> Newcomer;
    float ScaleDelayTime = 0.01f; // from one cell's landing to the next
    FIELDS(GoodsUIList, rays, hint, Subject, Parcel, Newcomer, ScaleDelayTime)

    void _OnEnable() override;
    void askedAgain() override { _OnEnable(); } // more comes while it is open
    void _OnDisable() override;
    void BtnOfClosePanel(); // once all have landed
    OPERATIONS(BtnOfClosePanel)

private:
    void fitCells(int count);
    Routine SetGetItemAnimation();
    void OnUIComplete(GoodsUI &cell);
    void allowClosing(bool isAllowed);

    std::vector<std::function<void()>> whenClosed; // of all that it has shown since it opened
    bool isCanClick = false;
    RunningRoutine landing;
};
