#include "ui/heroes/fragment_ways.h"
#include "features/daily/medal/medal_data_manager.h"
#include "framework/notice/notices.h"
#include "inventory/window_pages.h"
#include "shell/main_menu/menu_rows.h"
#include "windows/ui_manager_base.h"

static void leadTo(PanelName window)
{
    UIManagerBase &windows = *UIManagerBase::Instances;
    if (!isPopUp(window)) // which would come up below it
        windows.HidePanel(PanelName::HerosAdvance_Window);
    windows.OpenPanel(window);
}

void FragmentWays::goToShop(int page)
{
    ShopPage::GetInShopIndex = page;
    leadTo(PanelName::WShopPanel);
}

void FragmentWays::goToFestival(int page)
{
    if (!MenuRows::holds(MenuFact::FestivalRuns))
        return toast("vmpr_65");
    FestivalCenterPage::DefaltIndex = page;
    leadTo(PanelName::FestivalCenter_Window);
}

void FragmentWays::GoToMonthCard()
{
    GiftCenterPage::nextGiftId = 10;
    leadTo(PanelName::GiftCenter_Window);
}

void FragmentWays::GoToMedal()
{
    WelfareCenterPage::nextGiftId = MedalDataManager::MedalActivityTypeIndex() < 1 ? 7 : 6;
    leadTo(PanelName::WelfareCenter_Window);
}

void FragmentWays::GoToSubScribe()
{
    leadTo(PanelName::SubscribeGift_Window);
}

void FragmentWays::GoToTrevaneActivityGetWay()
{
    toast("hero_no_festival");
}

void FragmentWays::GoToSevenvenDay()
{
    MenuRows::holds(MenuFact::SevenDaysRun) ? leadTo(PanelName::SevenDayPanel) : toast("vmpr_65");
}
