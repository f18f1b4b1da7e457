#include "ui/daily/welfare_center_window.h"
#include "data/clock/time_data_manager.h"
#include "engine/core/resources.h"
#include "features/daily/medal/medal_data_manager.h"
#include "features/daily/welfare/sign_in.h"
#include "ui/daily/jumps.h"
#include "ui/kit/kit.h"

WINDOW(WelfareCenterWindow, WelfareCenter_Window)

static constexpr int welfareTabs = int(WELFARE_ENUM::星穹夺宝) + 1;

static bool isMedalTab(WELFARE_ENUM tab)
{
    return tab == WELFARE_ENUM::星辉勋章活动 || tab == WELFARE_ENUM::选择星辉勋章;
}

WELFARE_ENUM WelfareCenterWindow::medalTab()
{
    return MedalDataManager::MedalActivityTypeIndex() > 0 ? WELFARE_ENUM::星辉勋章活动
                                                          : WELFARE_ENUM::选择星辉勋章;
}

void WelfareCenterWindow::_OnEnable()
{
    GetActivityTime();
    whileShown(onChange, [this] { SetRedPoint(); });
    whileShown(MedalDataManager::changed, [this] {
        if (isMedalTab(lastGiftId) && lastGiftId != medalTab())
            SelectGift(medalTab());
        SetRedPoint();
    });
    const int wanted = std::exchange(nextGiftId, int(WELFARE_ENUM::无));
    SelectGift(wanted == int(WELFARE_ENUM::无) ? lastGiftId : WELFARE_ENUM(wanted));
}

bool WelfareCenterWindow::hasPage(WELFARE_ENUM tab) const
{
    const std::vector<std::string> &giftPanelName = giftButton->pages->templates;
    return size_t(tab) < giftPanelName.size() && Resources::has(giftPanelName[size_t(tab)]);
}

bool WelfareCenterWindow::CheckButtonActive(WELFARE_ENUM tab) const
{
    if (!hasPage(tab))
        return false;
    if (tab == WELFARE_ENUM::维洛活动)
        return TimeDataManager::IsInTimeInterval(TimeDataManager::NowTime(), velloraBeginTime,
                                                 velloraEndTime);
    if (tab == WELFARE_ENUM::奎纳德活动)
        return TimeDataManager::IsInTimeInterval(TimeDataManager::NowTime(), quenadraBeginTime,
                                                 quenadraEndTime);
    if (isMedalTab(tab))
        return tab == medalTab() && MedalDataManager::MedalActivityInTime;
    return tab != WELFARE_ENUM::七日签到 || tab == lastGiftId || WeekSignIn::HaveRemainSignInAward();
}

void WelfareCenterWindow::OnShowGiftButton()
{
    for (int tab = 0; tab < welfareTabs; ++tab)
        giftButton->setOffered(tab, CheckButtonActive(WELFARE_ENUM(tab)));
}

// Also a tab that is not offered. A season may have begun or ended since the caller looked.
void WelfareCenterWindow::SelectGift(WELFARE_ENUM tab)
{
    lastGiftId = isMedalTab(tab) ? medalTab() : hasPage(tab) ? tab : WELFARE_ENUM::每月签到;
    OnShowGiftButton();
    giftButton->choose(int(lastGiftId));
}

void WelfareCenterWindow::SetRedPoint()
{
    for (int tab = 0; tab < welfareTabs; ++tab)
        giftButton->setDot(tab, hasDot(WELFARE_ENUM(tab)));
}

void WelfareCenterWindow::ToQuenadra()
{
    daily::jump(*this, PanelName::QuenadraLevelChoosePanel);
}

void WelfareCenterWindow::ToVellroa()
{
    daily::jump(*this, PanelName::VelloraLevelChoosePanel);
}
