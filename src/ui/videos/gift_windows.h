// The windows in which videos unlock one reward after another.
#pragma once
#include "data/clock/time_data_manager.h"
#include "economy/videos/video_gifts.h"
#include "economy/videos/video_offers.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// The rewards along their road, how many videos that takes, and the button that goes on.
class GiftSteps final : public Component {
public:
    Ref<CellList> RewardInfos;
    Ref<Text> Progress;
    Ref<Object> WatchAdObj;
    FIELDS(RewardInfos, Progress, WatchAdObj)

    void show(const std::vector<GiftStep> &steps, int watched, bool canWatch, bool hasVideo);
};

template<class T, class Gift> class GiftStepsWindow : public BasePanel<T> {
public:
    void _OnEnable() override
    {
        this->whileShown(TimeDataManager::newDay, [this] { refresh(); });
        refresh();
    }

    void BtnOfWatchAd()
    {
        if (Gift::canWatch())
            VideoOffer::at(Gift::position).sell(this->answer([this] {
                refresh();
                this->DelayAction(0, [this] { refresh(); }); // by then the device has counted the video
            }));
    }
    void BtnGetReward(int id)
    {
        Gift::claim(id);
        refresh();
    }

protected:
    void refresh()
    {
        this->object().template get<GiftSteps>()->show(Gift::steps(), Gift::watched(), Gift::canWatch(),
                                                       VideoOffer::at(Gift::position).hasVideo());
    }
};

// Opened by the main menu, or unasked.
class SHeroAidADGiftManager final : public GiftStepsWindow<SHeroAidADGiftManager, HeroAid> {
public:
    OPERATIONS(BtnOfWatchAd, BtnGetReward)
};

// Opened by the main menu and the window of a hero's fragments, or unasked.
class AstralonMeridianAdGiftManager final
    : public GiftStepsWindow<AstralonMeridianAdGiftManager, MeridianBoost> {
public:
    Ref<CellList> bonus;
    FIELDS(bonus)

    void _OnEnable() override;
    OPERATIONS(BtnOfWatchAd, BtnGetReward)
};

// Opened by the equipment window, the first three times unasked.
class EquipmentBoostAdGiftManager final
    : public GiftStepsWindow<EquipmentBoostAdGiftManager, EquipmentBoost> {
public:
    void _OnEnable() override;
    OPERATIONS(BtnOfWatchAd, BtnGetReward)
};
