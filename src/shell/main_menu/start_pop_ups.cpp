#include "shell/main_menu/start_pop_ups.h"
#include "framework/core/state.h"
#include "inventory/heroes/roster.h"
#include "inventory/window_pages.h"
#include "shell/main_menu/menu_gates.h"
#include "shell/main_menu/menu_rows.h"
#include "windows/ui_manager_base.h"

template<PanelName window> static constexpr StartPopUps::Entry offer(
    int above, bool (*isDue)() = [] { return true; })
{
    return {window, above, isDue, [] { StartPopUp<window>::toNext = true; }};
}

template<int hero> static bool lacksHero()
{
    return !HeroRoster::Instance().IsOwnRole(hero);
}

// They join as the story goes on, so that a new player meets one or two.
static constexpr StartPopUps::Entry startOffers[] = {
    offer<PanelName::Orinth_Window>(opensAbove::airport,
                                    [] { return MenuRows::holds(MenuFact::FestivalRuns); }),
    offer<PanelName::Brakkon_Window>(opensAbove::popUps),
    offer<PanelName::Velmir2_Window>(opensAbove::airport,
                                     [] { return MenuRows::holds(MenuFact::HeroEventRuns); }),
    offer<PanelName::SubscribeGiftBanner_Window>(opensAbove::arena),
    offer<PanelName::ActivityPellan_Window>(opensAbove::unions, lacksHero<5050>),
    offer<PanelName::ActivityForlan_Window>(opensAbove::unions, lacksHero<5040>),
    offer<PanelName::ActivityKavro_Window>(opensAbove::unions, lacksHero<5025>),
    offer<PanelName::DravikSelvoGift_Window>(opensAbove::unions,
                                             [] { return MenuRows::holds(MenuFact::HeroPacksLeft); }),
    {PanelName::WelfareCenter_Window, opensAbove::popUps,
     [] { return !MenuRows::holds(MenuFact::RebateRuns); }, [] { WelfareCenterPage::nextGiftId = 1; }},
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
    while (!showActivitiesActions.empty()) {
        const Entry &next = showActivitiesActions.front();
        showActivitiesActions = showActivitiesActions.subspan(1);
        if (MenuGates::isBuilt(next.window) && MenuGates::progress() > next.above && next.isDue()) {
            next.prepare();
            return UIManagerBase::Instances->OpenPanel(next.window);
        }
    }
}
