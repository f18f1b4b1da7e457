#include "shell/main_menu/start_pop_ups.h"
#include "economy/videos/offer_peace.h"
#include "framework/core/state.h"
#include "inventory/heroes/roster.h"
#include "inventory/window_pages.h"
#include "shell/main_menu/menu_gates.h"
#include "shell/main_menu/menu_rows.h"
#include "windows/ui_manager_base.h"

template<PanelName window> static constexpr StartPopUps::Entry offer(bool (*isDue)() = [] { return true; })
{
    return {window, isDue, [] { StartPopUp<window>::toNext = true; }};
}

template<int hero> static bool lacksHero()
{
    return !HeroRoster::Instance().IsOwnRole(hero);
}

static constexpr StartPopUps::Entry startOffers[] = {
    offer<PanelName::Orinth_Window>([] { return MenuRows::holds(MenuFact::FestivalRuns); }),
    offer<PanelName::Brakkon_Window>(),
    offer<PanelName::Velmir2_Window>([] { return MenuRows::holds(MenuFact::HeroEventRuns); }),
    offer<PanelName::SubscribeGiftBanner_Window>(),
    offer<PanelName::ActivityPellan_Window>(lacksHero<5050>),
    offer<PanelName::ActivityForlan_Window>(lacksHero<5040>),
    offer<PanelName::ActivityKavro_Window>(lacksHero<5025>),
    offer<PanelName::DravikSelvoGift_Window>([] { return MenuRows::holds(MenuFact::HeroPacksLeft); }),
    {PanelName::WelfareCenter_Window, [] { return !MenuRows::holds(MenuFact::RebateRuns); },
     [] { WelfareCenterPage::nextGiftId = 1; }},
};

void StartPopUps::OpenFirstActivity()
{
    if (!yetOpenActivity && !TutorialState::TutorialPlaying && MenuGates::progress() > opensAbove::popUps) {
        yetOpenActivity = haveCome = true;
        showActivitiesActions = startOffers;
    }
    OpenNextActivityWindow();
}

void StartPopUps::OpenNextActivityWindow()
{
    while (!showActivitiesActions.empty() && !OfferPeace::holds()) {
        const Entry &next = showActivitiesActions.front();
        showActivitiesActions = showActivitiesActions.subspan(1);
        if (MenuGates::isBuilt(next.window) && next.isDue()) {
            next.prepare();
            OfferPeace::begin();
            return UIManagerBase::Instances->OpenPanel(next.window);
        }
    }
}
