#include "ui/daily/sign_in_pages.h"
#include "data/clock/time_data_manager.h"
#include "economy/videos/video_play_manager.h"
#include "engine/store/preferences.h"
#include "engine/ui/layout.h"
#include "features/daily/welfare/welfare.h"
#include "framework/core/m_debug.h"
#include "inventory/goods_look.h"
#include "inventory/heroes/roster.h"
#include "shell/main_menu/menu_gates.h"
#include "ui/heroes/get_hero_args.h"
#include "ui/kit/kit.h"
#include "windows/page_jumps.h"
#include "windows/ui_manager_base.h"

COMPONENT(SignInItem)
COMPONENT(SignInSevenDay)
COMPONENT(SignInTwentyOneDay)
WINDOW(SignInAwardManager, SignInAward_Window)
WINDOW(SignInSevenDayManager, SignInSevenDay_Window)

void SignInItem::show(int index, const GoodsInfo &reward, int claimed, bool isOpen)
{
    title->set(text("sign_in_day", index + 1));
    goods->show(reward.Type, reward.Num);
    goods->setTicked(index < claimed);
    goods->setChosen(isOpen && index == claimed);
    glow->setActive(isOpen && index == claimed);
    get<Image>()->setSprite(isOpen && index == claimed ? "accent" : "plate");
}

static std::string claimCaption(bool isOpen)
{
    return text(isOpen ? "qy_welfare_14" : "qy_welfare_15");
}

// --- Seven days

static void showSignInWeek(CellList &cells, Text &headline, int claimed, bool isOpen)
{
    cells.fill<SignInItem>(WeekSignIn::days, [=](SignInItem &cell, int day) {
        const size_t row = size_t(day);
        const GoodsInfo listed(WeekSignIn::rewardName[row], WeekSignIn::RewardNum[row]),
            reward = day < claimed ? listed : WeekSignIn::rewardOf(day);
        const bool tellsCount = day == WeekSignIn::goldDay; // by its caption
        cell.show(day, {reward.Type, tellsCount ? 0 : reward.Num}, claimed, isOpen);
        cell.info->set(tellsCount ? text("mzu_92") : GoodsLook::of(reward.Type).name);
    });
    Object &finest = cells.cell<Object>(WeekSignIn::days - 1);
    finest.getOrAdd<LayoutElement>().preferred.x = 296; // two places
    if (claimed < WeekSignIn::days - 1) {
        finest.get<Image>()->setSprite("field");
        finest.get<SignInItem>()->glow->setActive(true);
    }
    const bool isHeroHere = HeroRoster::Instance().IsOwnRole(WeekSignIn::rewardName[WeekSignIn::heroDay]);
    headline.set(text(isHeroHere ? "sign_in_seven" : "sign_in_juniper"));
}

static void presentSignInHero()
{
    GetHeroArgs::role =
        HeroRoster::Instance().FindRoleInRolelist(WeekSignIn::rewardName[WeekSignIn::heroDay]);
    UIManagerBase::Instances->leaveFor(PanelName::GetHero);
}

void SignInSevenDay::shown()
{
    Welfare::onChange.listen(*this, [this] { refresh(); });
    refresh();
    SendPageJumpManager::SendPageJump("每日签到");
}

void SignInSevenDay::hidden()
{
    Welfare::onChange.forget(*this);
}

void SignInSevenDay::refresh()
{
    const bool isOpen = CheckCanGetAward();
    showSignInWeek(*DayInfo, *headline, claimedDays(), isOpen);
    GetButton->setInteractable(isOpen);
    btnGetTxt->set(claimCaption(isOpen));
    redDot->setActive(isOpen);
}

void SignInSevenDay::BtnGet()
{
    if (claim())
        presentSignInHero();
}

// --- The month

void SignInTwentyOneDay::shown()
{
    if (Welfare::GetMonthLastMonth() != TimeDataManager::NowTime().month())
        MDebug::LogError("lastMonth != TimeDataManager.Instance().NowTime.Month");
    Welfare::onChange.listen(*this, [this] { refresh(); });
    refresh();
    SendPageJumpManager::SendPageJump("每月签到");
}

void SignInTwentyOneDay::hidden()
{
    Welfare::onChange.forget(*this);
}

void SignInTwentyOneDay::refresh()
{
    const bool isOpen = CheakCanGetAward(), isFull = gotNum() == MaxDay;
    signItemList->fill<SignInItem>(MaxDay, [=](SignInItem &cell, int day) {
        const daily::Goods goods = goodsOfDay(day);
        cell.show(day, goods.empty() ? GoodsInfo() : goods.front(), gotNum(), isOpen);
        cell.title->setColor(day % 7 == 6 && day >= gotNum() ? Theme::Gold : Theme::Text); // the finest ahead
    });
    const int large = std::max(0, isOpen ? gotNum() : gotNum() - 1); // today's, also once it is claimed
    const daily::Goods gift = goodsOfDay(large);
    todayTitle->set(text("sign_in_day", large + 1));
    if (!gift.empty())
        today->show(gift.front().Type, gift.front().Num);
    for (const Ref<Button> &button : {GetButton, DoubleButton}) {
        button->setInteractable(isOpen);
        button->object().setActive(!isFull);
    }
    btnText->set(claimCaption(isOpen));
    btnDoubleText->set(text(isOpen ? "special_ad_14" : "qy_welfare_15"));
    WatchAdBtn->setActive(isOpen);
    redDot->setActive(isOpen);
    signMax->setActive(isFull);
}

void SignInTwentyOneDay::BtnOfWatchAd()
{
    if (CheakCanGetAward())
        VideoPlayManager::PlayVideo(VideoPosEnum::每月签到广告, claimAfterVideo);
}

void SignInTwentyOneDay::GetDouble()
{
    if (isVipDouble())
        claim();
    else if (MenuGates::isBuilt(PanelName::VipPrivilegeShow_Window))
        UIManagerBase::Instances->OpenPanel(PanelName::VipPrivilegeShow_Window);
    else
        toast("menu_closed");
}

// --- The window

void SignInAwardManager::_OnEnable()
{
    whileShown(Welfare::onChange, [this] { SetRedPoint(); });
    tabs->setOffered(1, WeekSignIn::HaveRemainSignInAward());
    BtnOfSwapPanel(0);
}

void SignInAwardManager::SetRedPoint()
{
    tabs->setDot(0, MonthSignIn::CheakCanGetAward());
    tabs->setDot(1, WeekSignIn::CheckCanGetAward());
}

void SignInAwardManager::BtnOfSwapPanel(int id)
{
    tabs->choose(id);
}

// --- The older window

int SignInSevenDayManager::claimedDays()
{
    return std::clamp(preferences().getInt(WeekSignIn::SaveSignInKey, -1), -1, WeekSignIn::days - 1) + 1;
}

bool SignInSevenDayManager::isOpen()
{
    return claimedDays() < WeekSignIn::days && preferences().getString(WeekSignIn::SaveSignInGetDateKey) !=
                                                   TimeDataManager::NowTime().shortText();
}

void SignInSevenDayManager::_OnEnable()
{
    showSignInWeek(*DayInfo, *headline, claimedDays(), isOpen());
    GetButton->setActive(isOpen());
}

void SignInSevenDayManager::BtnGet()
{
    if (!isOpen())
        return;
    const int day = claimedDays();
    preferences().setInt(WeekSignIn::SaveSignInKey, day);
    preferences().setString(WeekSignIn::SaveSignInGetDateKey, TimeDataManager::NowTime().shortText());
    preferences().save();
    WeekSignIn::SetAward(day) ? presentSignInHero() : _OnEnable();
}
