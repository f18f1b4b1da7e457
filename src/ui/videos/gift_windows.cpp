#include "ui/videos/gift_windows.h"
#include "economy/videos/special_ad_data_manager.h"
#include "ui/kit/kit.h"

COMPONENT(AdRewardInfo)
COMPONENT(GiftSteps)
WINDOW(SHeroAidADGiftManager, SHeroAidADGift_Window)
WINDOW(AstralonMeridianAdGiftManager, AstralonMeridianAdGift_Window)
WINDOW(EquipmentBoostAdGiftManager, EquipmentBoostAdGift_Window)

void AdRewardInfo::show(const GiftStep &step)
{
    goods->show(step.goods.Type, step.goods.Num);
    goods->setChosen(step.isReached && !step.isClaimed);
    goods->setTicked(step.isClaimed);
    IndexTxt->set(text("video_need", step.need));
    IndexTxt->object().setActive(!step.isReached);
    claim->object().setActive(step.isReached);
    claim->show(step.isReached, step.isClaimed);
}

void GiftSteps::show(const std::vector<GiftStep> &steps, int watched, bool canWatch)
{
    RewardInfos->fill<AdRewardInfo>(steps, [](AdRewardInfo &cell, const GiftStep &step) { cell.show(step); });
    const int all = steps.empty() ? 1 : steps.back().need;
    Progress->show(std::min(watched, all), all);
    WatchAdObj->setActive(canWatch);
}

void AstralonMeridianAdGiftManager::_OnEnable()
{
    bonus->showGoods(MeridianBoost::bonus());
    GiftStepsWindow::_OnEnable();
}

void EquipmentBoostAdGiftManager::_OnEnable()
{
    ++SpecialAdDataManager::record().PushAdsWindowEquip;
    SpecialAdDataManager::SaveData();
    GiftStepsWindow::_OnEnable();
}
