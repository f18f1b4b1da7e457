/*
 * Runs the page where heroes are summoned, and its altars. An altar sets up its prices, hero and
 * video when shown, while frame() keeps the free summon and the video's wait up to date. The page
 * turns a tap into a summon and hands the results to SummonShow, or opens the stone shortage
 * window through a callback. Videos give a stone through watch().
 */
#include "ui/shop/all_chect_manager.h"
#include "data/clock/periods.h"
#include "data/save/tutorial_record.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/shops.h"
#include "economy/videos/special_ad_data_manager.h"
#include "economy/videos/video_play_manager.h"
#include "engine/tween/tween.h"
#include "engine/world/pose.h"
#include "framework/core/m_debug.h"
#include "framework/text/times.h"
#include "inventory/gifts/gift_data_manager.h"
#include "inventory/grants/gains.h"
#include "shell/hub/displays.h"
#include "shell/hub/services.h"
#include "ui/kit/kit.h"
#include "ui/shop/shop_args.h"
#include "ui/shop/summon_show.h"
#include "ui/shop/w_shop_manager.h"
#include "windows/ui_manager_base.h"

COMPONENT(SummonAltar)
COMPONENT(AllChectManager)

// --- An altar

void SummonAltar::shown()
{
    const Summons::Price price = Summons::priceOf(single + 1);
    stones->showOwned(price.stone);
    ten->show(price.stone, price.count);
    video->setActive(SpecialAdDataManager::ADLevel() > 1);

    // Each day another of its rare heroes stands on it.
    const std::vector<int> rare = GiftDataManager::GetPreviewGoods(single + 1);
    // Adding single shifts the turn, so altars with equal lists differ on the same day. On day 40
    // with single at 1 and five rare heroes, 41 % 5 picks the one at index 1.
    const size_t turn = size_t(TimeDataManager::NowTime().dayOfYear() + single);
    const auto hero = rare.empty() ? nullptr : DataManager::Roles.find(rare[turn % rare.size()]);
    stand->show(hero ? HubDisplays::GetRoleModel(hero->RoleModel) : nullptr);
    stand->feel(Mood::Happy);

    ReSetChectBox();
    // Forgets the last state, so that the frame() below fills the button, hint and countdown anew.
    wasFree.reset();
    frame();
}

// The clock changes all of this.
void SummonAltar::frame()
{
    const bool isDaily = single == Summons::One, isFree = Summons::isFree(single);
    // Runs when the free state flips, and also right after a reset, because an empty optional
    // equals neither true nor false.
    if (std::exchange(wasFree, isFree) != isFree) {
        if (isFree)
            one->showWords(text(HubServices::isSpecialChannel() ? "rvo_146" : "rvo_147"));
        else
            one->show(Summons::priceOf(single).stone, 1);
        hintPoint->setActive(isFree);
        freeColdDown->setVisible(!isFree && Summons::areFreeOnesOpen());
        freeColdDown->runUntil(isDaily ? periods::nextDay() : periods::nextWeek());
    }

    const StoneVideo &offer = isDaily ? StoneVideo::light : StoneVideo::shining;
    const int wait = offer.secondsToWait();
    videoText->set(wait > 0 ? timeText(wait) : toText(offer.watched()) + "/" + toText(offer.needed));
}

void SummonAltar::ClickChect()
{
    closedFace->setActive(false);
    openFace->setActive(true);
    // A second tap during the turn would otherwise leave two tweens working on one scale.
    Tween::kill(*chest);
    chest->setLocalScale({0, 1, 1});
    Tween::scaleTo(*chest, {1, 1, 1}, 0.5f);
}

void SummonAltar::ReSetChectBox()
{
    closedFace->setActive(true);
    openFace->setActive(false);
}

// --- The page

void AllChectManager::RefreshUI()
{
    remainTimesText->set(text("rvo_145") + toText(remainTimes()));
    lesson->setActive(HaveSuperFree() && HaveFreeCall());
}

void AllChectManager::BtnOfMeridianCall(int typeId)
{
    const Ref<SummonShow> show = WShopManager::Instance()->summonShow;
    // Leaves before summon() is reached, so a tap during the show draws nothing.
    if (show->isShown())
        return;
    const Price price = priceOf(typeId);
    // The callback holds its own copy of the price. An empty result means there is nothing to
    // play.
    std::vector<SummonResult> all =
        summon(typeId, [=] { StoneShortageArgs::open(price.stone, price.count); });
    if (!all.empty())
        show->play(price.stone, std::move(all));
}

void AllChectManager::BtnOfPreview(int id)
{
    // These arguments are static and the window reads them in its _OnEnable, so they are set
    // before OpenPanel.
    PreviewArgs::OnShow(GiftDataManager::GetPreviewGoods(id), DataManager::GiftBags.at(id)->GoodLv_1.at(0));
    PreviewArgs::OnShowJ(id);
    UIManagerBase::Instances->OpenPanel(PanelName::Preview_Window);
}

void AllChectManager::watch(const StoneVideo &video)
{
    if (video.secondsToWait() > 0)
        return toast("summon_video_rests");
    // The video is captured by reference and has to outlive the callback. The two that are passed
    // here are static members of StoneVideo.
    VideoPlayManager::PlayVideo(VideoPosEnum{video.position}, [&video] {
        if (video.countVideo())
            GainedGoods::SetGetWindowUI(video.stone, 1, 1);
    });
}

void AllChectManager::RecordTeach20()
{
    if (TutorialRecord::GetTutorial("Teach20") == 1 && TutorialState::TutorialPlaying)
        TutorialRecord::SetTutorial("Teach20", 2);
}

void AllChectManager::BtnOfTeach()
{
    MDebug::LogError("开始教程");
    if (HaveSuperFree() && HaveFreeCall())
        HubServices::tutorialWanted(teach);
}
