#include "shell/main_menu/start_pop_ups.h"
#include "framework/core/state.h"
#include "inventory/heroes/roster.h"
#include "inventory/window_pages.h"
#include "shell/main_menu/menu_gates.h"
#include "shell/main_menu/menu_rows.h"
#include "windows/ui_manager_base.h"

static bool always()
{
    return true;
}

template<MenuFact fact, bool wanted = true> static bool holds()
{
    return MenuRows::holds(fact) == wanted;
}

template<int hero> static bool lacksHero()
{
    return !HeroRoster::Instance().IsOwnRole(hero);
}

template<PanelName window> static StartPopUps::Entry offer(bool (*isDue)())
{
    return {window, isDue, [] { StartPopUp<window>::toNext = true; }};
}

// In this order. Any window may have a row: {parsePanelName("Tea_Window"), always}. After one that passes on
// the next comes at once, else when the player is back at the main menu.
static std::span<const StartPopUps::Entry> startOffers()
{
    static const StartPopUps::Entry offers[] = {
        offer<PanelName::Orinth_Window>(holds<MenuFact::FestivalRuns>),
        offer<PanelName::Brakkon_Window>(always),
        offer<PanelName::Velmir2_Window>(holds<MenuFact::HeroEventRuns>),
        offer<PanelName::SubscribeGiftBanner_Window>(always),
        offer<PanelName::ActivityPellan_Window>(lacksHero<5050>),
        offer<PanelName::ActivityForlan_Window>(lacksHero<5040>),
        offer<PanelName::ActivityKavro_Window>(lacksHero<5025>),
        offer<PanelName::DravikSelvoGift_Window>(holds<MenuFact::HeroPacksLeft>),
        {PanelName::WelfareCenter_Window, holds<MenuFact::RebateRuns, false>,
         [] { WelfareCenterPage::nextGiftId = 1; }},
    };
    return offers;
}

void StartPopUps::OpenFirstActivity()
{
    if (!yetOpenActivity && !TutorialState::TutorialPlaying && MenuGates::progress() > opensAbove::popUps) {
        yetOpenActivity = haveCome = true;
        showActivitiesActions = startOffers();
    }
    OpenNextActivityWindow();
}

void StartPopUps::OpenNextActivityWindow()
{
    if (TutorialState::TutorialPlaying) // it would cover the lesson; the next return to town goes on
        return;
    while (!showActivitiesActions.empty()) {
        const Entry &next = showActivitiesActions.front();
        showActivitiesActions = showActivitiesActions.subspan(1);
        if (MenuGates::isBuilt(next.window) && next.isDue()) {
            next.prepare();
            UIManagerBase::Instances->greetWith(next.window);
            return;
        }
    }
}
