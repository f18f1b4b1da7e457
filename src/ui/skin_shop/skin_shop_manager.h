#pragma once
#include "ui/shop/summon_show.h"
#include "windows/base_panel.h"

// The tailor's: whole skins, a draw of fragments, a month card and the day's fragments, each a page of its
// own. Opened by the main menu.
class SkinShopManager final : public BasePanel<SkinShopManager> {
public:
    static constexpr int fragmentsPage = 3;

    Ref<Tabs> selectBox;
    Ref<SummonShow> summonShow;
    FIELDS(selectBox, summonShow)

    void _Awake() override;
    void _OnEnable() override { BtnOfSelectGift(0); }
    void _OnDisable() override;
    void BtnOfSelectGift(int giftId);
    OPERATIONS(BtnOfSelectGift)
};

// A skin in 3D, with its names.
class SkinPreview final : public Component {
public:
    Ref<ModelStand> stand;
    Ref<Text> heroName, skinName;
    FIELDS(stand, heroName, skinName)

    void show(int skin);
};
