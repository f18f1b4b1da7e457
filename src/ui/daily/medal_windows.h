// The pop-ups that the page of the medal pass opens.
#pragma once
#include "features/daily/medal/medal_data_manager.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

class MedalTaskItem final : public Component {
public:
    Ref<Text> taskDetail, taskExpText, btnText;
    Ref<Button> gotoBtn;
    Ref<Image> picture;
    Ref<ProgressBar> progress;
    Ref<Object> done;
    FIELDS(taskDetail, taskExpText, btnText, gotoBtn, picture, progress, done)

    void UpdateInfo(const MedalTask &task);
};

// This week's tasks.
class GetExpPanel final : public BasePanel<GetExpPanel>, public MedalDataManager {
public:
    Ref<CellList> medalTaskScroll;
    Ref<ProgressBar> tip;
    FIELDS(medalTaskScroll, tip)

    void _OnEnable() override;
    void BtnTask(int index);
    OPERATIONS(BtnTask)

private:
    void UpdateInfos();
};

// Sells the two paid tracks, and the step from the first to the second.
class UpgradeMedalPanel final : public BasePanel<UpgradeMedalPanel>, public MedalDataManager {
public:
    Ref<CellList> normalBonusFream, advancedBonusFream;
    Ref<Object> advanceMedalBtn, superAdvanceMedalBtn, purchasedBtn1, purchasedBtn2;
    Ref<Text> advanceMedalPriceText, superAdvanceMedalPriceText;
    FIELDS(normalBonusFream, advancedBonusFream, advanceMedalBtn, superAdvanceMedalBtn, purchasedBtn1,
           purchasedBtn2, advanceMedalPriceText, superAdvanceMedalPriceText)

    void _OnEnable() override;
    void BtnAdvance();
    void BtnSuperAdvance();
    OPERATIONS(BtnAdvance, BtnSuperAdvance)

private:
    void UpdateInfos();
    static constexpr int normalPayItem = 95005;
    static int superPayItem() { return season().normalAdvance ? 95007 : 95006; }
};

// Sells experience, which no weekly limit holds back.
class MedalShop_Window final : public BasePanel<MedalShop_Window> {
public:
    struct Offer {
        Ref<Text> Title, amount, Buy;
        FIELDS(Title, amount, Buy)
    };
    std::vector<Offer> offers;
    FIELDS(offers)

    void _OnEnable() override;
    void BuyMedalUp(int type);
    OPERATIONS(BuyMedalUp)
};

// Goods of a track, and how much of them was claimed.
class BonusShowItem final : public Component {
public:
    Ref<ItemCell> goods;
    Ref<Text> itemNameText;
    Ref<ProgressBar> receivedProgressSlider;
    FIELDS(goods, itemNameText, receivedProgressSlider)

    void UpdateInfo(const MedalRewardData &line);
};

// All that the season gives, track by track.
class ReviewBonusPanel final : public BasePanel<ReviewBonusPanel>, public MedalDataManager {
public:
    Ref<Tabs> tracks;
    Ref<CellList> content;
    Ref<Object> upgradeMedalBtn;
    Ref<ModelStand> wearer; // of the season's skin
    Ref<Image> medalIcon;   // of the track
    FIELDS(tracks, content, upgradeMedalBtn, wearer, medalIcon)

    void _OnEnable() override;
    void UpdateInfos();
    OPERATIONS(UpdateInfos)
};

// Goods with their name.
class ReviewShowItem final : public Component {
public:
    Ref<ItemCell> itemIcon;
    Ref<ModelStand> figure; // a skin stands there in person
    Ref<Text> itemNameText, itemNumText;
    FIELDS(itemIcon, figure, itemNameText, itemNumText)

    void UpdateInfo(const GoodsInfo &goods);
};

// The best that a season holds. It has no PanelName: whoever wants it makes "daily/MedalBonusShow_Window".
class MedalBonusShow_Window final : public Component {
public:
    Ref<CellList> bonusContent;
    FIELDS(bonusContent)

    void shown() override;
    void Close() { object().setActive(false); }
    OPERATIONS(Close)
};
