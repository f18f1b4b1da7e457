/*
 * Draws the steps of a video gift and adds what two of its windows do on opening, before the
 * shared GiftStepsWindow takes over.
 */
#include "ui/videos/gift_windows.h"
#include "economy/videos/special_ad_data_manager.h"
#include "engine/ui/gold_button.h"
#include "ui/daily/task_row.h"
#include "ui/kit/kit.h"
#include "ui/kit/road.h"

COMPONENT(GiftSteps)
WINDOW(SHeroAidADGiftManager, SHeroAidADGift_Window)
WINDOW(AstralonMeridianAdGiftManager, AstralonMeridianAdGift_Window)
WINDOW(EquipmentBoostAdGiftManager, EquipmentBoostAdGift_Window)

void GiftSteps::show(const std::vector<GiftStep> &steps, int watched, bool canWatch, bool hasVideo)
{
    RewardInfos->fill<Milestone>(steps, [](Milestone &cell, const GiftStep &step) {
        cell.show(text("video_need", step.need), step.goods.Type, step.goods.Num,
                  claimState(step.isReached, step.isClaimed));
        cell.Collect->get<GoldButton>()->means = GoldButton::Free;
    });
    RewardInfos->get<Road>()->reach(partOfSteps(steps, &GiftStep::need, watched));
    // The last step's need counts as the total, so the steps must be in rising order. Without
    // steps it is 1.
    const int all = steps.empty() ? 1 : steps.back().need;
    // Videos beyond the last step are not shown: 7 watched of 5 reads 5/5.
    Progress->set(toText(std::min(watched, all)) + "/" + toText(all));
    WatchAdObj->setActive(canWatch);
    setReady(*WatchAdObj, hasVideo);
    setLeadsBack(object(), true); // once there is nothing to watch or to collect
}

void AstralonMeridianAdGiftManager::_OnEnable()
{
    bonus->showGoods(MeridianBoost::bonus());
    // Still needed, as it draws the steps and listens for the new day.
    GiftStepsWindow::_OnEnable();
}

void EquipmentBoostAdGiftManager::_OnEnable()
{
    ++SpecialAdDataManager::record().PushAdsWindowEquip;
    // Saved at once, so that this showing counts even if the game ends now.
    SpecialAdDataManager::SaveData();
    GiftStepsWindow::_OnEnable();
}
