/*
 * Leads the player into the modes of the single heroes. The selection window shows one legend at a
 * time and offers either its menu or the pop-up that opens it, both looked up by the same index.
 * The offer windows sell a hero, or lead to the mode once the roster has him; a purchase ends in
 * welcome, which presents the new hero. Forlan's window looks at the player's level instead.
 */
#include "ui/legends/entry_windows.h"
#include "data/save/profile.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/skills.h"
#include "economy/offers/offers.h"
#include "framework/core/state.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/skills.h"
#include "ui/kit/kit.h"
#include "ui/legends/legend_views.h"
#include "ui/offers/offer_card.h"

WINDOW(LegendMissionSelect, LegendMissionSelect)
WINDOW(ActivityTamsivar, ActivityTamsivar_Window)
WINDOW(ActivityPellan_Window, ActivityPellan_Window)
WINDOW(ForlanActivityWindow, ActivityForlan_Window)

// --- The four

static constexpr struct {
    PanelName menu;
    void (*openPopUp)();
} waysToLegends[] = {
    {PanelName::KavRoMainPanel, StartPopUp<PanelName::ActivityKavro_Window>::openAlone},
    {PanelName::TamsivarMainPanel, ActivityTamsivar::openAlone},
    {PanelName::ForlanMainPanel, ForlanActivityWindow::openAlone},
    {PanelName::PellanMainPanel, ActivityPellan_Window::openAlone},
};
// The index into this table is also the index into Legends::heroes. The check covers the length
// alone, so the order of the rows has to be kept by hand.
static_assert(std::size(waysToLegends) == std::size(Legends::heroes));

void LegendMissionSelect::RefreshUI()
{
    const HeroData &hero = *DataManager::Roles.at(heroes[selected]);
    missionSelect->choose(selected);
    showOnStand(*stand, hero.RoleID);
    heroName->set(hero.LRoleName());
    heroTitle->set(hero.LBackIcon());
    heroStory->set(hero.LDescribe());
    unlockButton->setActive(!isOpen(selected));
    enterMissionButton->setActive(isOpen(selected));
}

void LegendMissionSelect::BtnOfSelectPanel(int id)
{
    // The index is used unchecked in two arrays, so a number out of range is drawn to the nearest
    // end.
    selected = std::clamp(id, 0, int(std::size(heroes)) - 1);
    RefreshUI();
}

void LegendMissionSelect::BtnOfLock()
{
    waysToLegends[selected].openPopUp();
}

void LegendMissionSelect::BtnOfEnterMission()
{
    ShowPanel(waysToLegends[selected].menu);
}

// --- Tamsivar and Pellan

const Offer &LegendOfferWindow::offer() const
{
    return Offers::of(payItem);
}

int LegendOfferWindow::hero() const
{
    // The hero is the first of the offer's goods; an offer with something else in front would show
    // and sell the wrong one.
    return offer().goods.front().Type;
}

void LegendOfferWindow::_OnEnable()
{
    const bool isOwn = HeroRoster::Instance().IsOwnRole(hero());
    card->showHeroes({hero()});
    const auto first = HeroSkills::getRoleSkills(*DataManager::Roles.at(hero())).front();
    skill->show({first->Icon, first->LName(), 1});
    skillWords->set(text("kavro_skill", first->LName(), first->LDescribe()));
    // Who owns the hero reads an invitation to the mode, without a price.
    card->Price->set(isOwn ? text(visit) : text(buy) + "  |  " + offer().price());
}

void LegendOfferWindow::BtnOfBuy()
{
    // The window stays open during the purchase, and welcome closes it when the receipt arrives.
    if (!HeroRoster::Instance().IsOwnRole(hero()))
        return sellOffer(offer(), answer([this](const OfferReceipt &) { welcome(); }));
    HidePanelSelf();
    ShowPanel(mode);
}

void LegendOfferWindow::BtnOfTestBuy()
{
    if (!HubState::AllowTestButton)
        return;
    // Hands over the goods without a payment, then goes the same way as a real purchase.
    Offers::deliver(offer());
    welcome();
}

void LegendOfferWindow::welcome()
{
    HidePanelSelf();
    presentHero(HeroRoster::Instance().FindRoleInRolelist(hero()), PanelName::TeamPanel);
}

void ActivityTamsivar::BtnOfExit()
{
    HidePanelSelf();
    if (!toNext)
        return;
    // Passes the chain of pop-ups on to the next window, which must know of it before it is shown.
    StartPopUp<PanelName::ActivityKavro_Window>::toNext = true;
    ShowPanel(PanelName::ActivityKavro_Window);
}

// --- Forlan

void ForlanActivityWindow::_OnEnable()
{
    lockShow->setActive(!Legends::isForlanInReach());
    way->show(PlayerDataManager::Instance().Player.Level, Legends::forlansLevel);
    // The opposite of lockShow, so exactly one of the two is seen.
    unlockShow->setActive(Legends::isForlanInReach());
}

void ForlanActivityWindow::BtnOfOpen(bool open)
{
    // The button itself says whether the mode is open; the level is not looked at again here.
    if (!open)
        return toast("forlan_later");
    HidePanelSelf();
    ShowPanel(PanelName::ForlanMainPanel);
}
