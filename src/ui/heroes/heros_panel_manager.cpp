/*
 * Runs the hero window: it holds the chosen hero in `role`, draws what is common to the tabs and
 * leaves the rest to the open tab. UpdateHerosPanelInfo is the one way to redraw, and the events
 * of items, skins, days and rewards lead to it. Opening, changing heroes and choosing a tab go
 * through the same steps, with the tab's select() before its refresh(). Windows that are opened
 * from here get their hero through static arguments, set before they are shown.
 */
#include "ui/heroes/heros_panel_manager.h"
#include "data/clock/time_data_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/ui/key_steering.h"
#include "features/daily/medal/medal_data_manager.h"
#include "framework/core/state.h"
#include "framework/text/my_extend_script.h"
#include "framework/widgets/audio_manager.h"
#include "inventory/gear/equipment_data_manager.h"
#include "inventory/gear/zecter_data_manager.h"
#include "inventory/gear_pages.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/hero_steps.h"
#include "inventory/heroes/power_news.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skill_data_manager.h"
#include "inventory/support_offer.h"
#include "inventory/window_pages.h"
#include "shell/hub/displays.h"
#include "ui/heroes/hero_views.h"
#include "ui/heroes/skill_args.h"
#include "ui/heroes/suit_panel.h"
#include "ui/kit/kit.h"

WINDOW(HerosPanelManager, HerosPanel)

HerosPanelManager &HeroTab::window()
{
    return *HerosPanelManager::Instance();
}

// --- Showing

void HerosPanelManager::_OnEnable()
{
    // Runs when a hero is chosen too, so the mark speaks only of the hero that is shown now.
    hasGrown = false;
    HeroRoster &heroes = HeroRoster::Instance();
    // Gathered once for each opening. Choosing a hero comes through here again and must keep the
    // order that BtnChangeRole steps through; _OnDisable empties the list. It holds base ids,
    // which stay the same when a hero changes its skin.
    if (heroIds.empty())
        for (const auto &hero : heroes.roleList)
            if (hero->isOwn)
                heroIds.push_back(baseIdOf(*hero));

    // The record that was handed over may be that of a skin which the hero has taken off since.
    role = role ? heroes.FindRoleInRolelist(*role) : nullptr;
    // An unowned hero gives way to the first owned one. If none is owned, the roster's first
    // stands in, so `role` is set from here on; an empty roster throws.
    if (!role || !role->isOwn)
        role = heroIds.empty() ? heroes.roleList.at(0) : heroes.FindRoleInRolelist(heroIds[0]);
    if (role->IsNewRole)
        heroes.SetHeroNew(*role, false);

    // The skins tab reads skinToWear while it is being selected, so it may be cleared only
    // afterwards.
    BtnOfSelectPanel(skinToWear ? Skins : Info);
    skinToWear = 0;
    UpdatePower();
    roster->reveal(MyExtendScript::IndexOf(heroIds, baseIdOf(*role)));
    for (Event<> *news : {&changed, &StrengthenSkinPage::closed, &ItemsManager::onAddItems,
                          &TimeDataManager::newDay}) // which brings new videos
        whileShown(*news, [this] { UpdateHerosPanelInfo(); });
    whileShown(LevelUpSkillArgs::raised, [this] { celebrate(); });
    // These are single slots and not events, so whileShown can't end them; _OnDisable empties them
    // by hand.
    MedalDataManager::ItemRewardAction = MedalDataManager::BonusDataFromAction = [] { changed(); };
    whileShown(PowerNews::powerShown, [this] { UpdatePower(); });
}

void HerosPanelManager::_OnDisable()
{
    heroIds.clear();
    MedalDataManager::ItemRewardAction = MedalDataManager::BonusDataFromAction = nullptr;
    SupportOffer::endVisit();
}

HeroTab &HerosPanelManager::page() const
{
    return *Ref<HeroTab>(tabs->pages->page(tab)->get<HeroTab>());
}

void HerosPanelManager::UpdateHerosPanelInfo()
{
    HeroSteps::followForm(*role);
    SetBaseInfo();
    UpdatePower(); // a video tells no rise, but the number has risen
    showRoster();
    // Comes after SetBaseInfo, which leaves the stand to the skins tab; that tab's refresh then
    // puts its chosen skin there.
    page().refresh();
    SetRedPoint();
}

void HerosPanelManager::SetBaseInfo()
{
    const auto showSlot = [](ItemCell &cell, const auto &piece, const char *sign) {
        piece ? cell.show(*piece) : cell.showEmpty(sign);
        cell.icon->setAlpha(piece ? 1 : 0.35f);
    };

    Name->set(role->LRoleName());
    Tag->setSprite(HubDisplays::Tags[role->AttackType]);
    Star->show(role->Quality, HeroSteps::mostStars);
    if (tab != Skins) // which shows the skin that the player looks at
        showFigure(*Model, *role);

    for (size_t slot = 0; slot < Equipmens.size(); ++slot)
        showSlot(*Equipmens[slot], role->equipments[slot], slotSigns[slot]);
    showSlot(*Zecter, role->zecter, "slot_zecter");
    ZecterName->set(text("zecter_slot"));
    // Only a worn piece brings its own colour, so the plain one is set first; otherwise the colour
    // of the previous hero's piece would stay.
    ZecterName->setColor(Theme::Text);
    if (role->zecter)
        HubDisplays::SetZecNameColor(*role->zecter, *ZecterName);
    Suit->RefreshShowSuit(role);
    // The same level bars the tab in BtnOfSelectPanel; the two must agree.
    tabs->tab(Ties).find("Lock")->setActive(role->Level < HeroSteps::firstTiesLevel);

    forSpecial->setVisible(HeroSteps::isSpecial(*role));
    forSpecial->show(baseIdOf(*role));
    specailName->set(role->LRoleName());
}

void HerosPanelManager::showRoster()
{
    roster->fill<ItemCell>(heroIds, [](ItemCell &cell, int id) {
        const auto hero = HeroRoster::Instance().FindRoleInRolelist(id);
        cell.show(hero);
        // Compares the records themselves, which works because `role` was taken from the roster as
        // well.
        cell.setChosen(hero == role);
    });
}

void HerosPanelManager::UpdatePower()
{
    rolePower->set(role->CurrentPower());
}

void HerosPanelManager::SetRedPoint()
{
    bool isNext = wasTooWeak, leadsToGear = false;
    for (size_t slot = 0; slot < Equipmens.size(); ++slot) {
        const bool hasBetter =
            EquipmentDataManager::Instance().HaveBetterPartEquip(int(slot) + 1, role->equipments[slot]);
        Equipmens[slot]->setDot(hasBetter);
        // The finger goes to the first slot only. With better pieces for slots 1 and 3 both get a
        // dot, but slot 1 gets the finger. The exchange runs only when there is a better piece, so
        // slots without one don't use it up.
        const bool isPointedAt = hasBetter && std::exchange(isNext, false);
        Equipmens[slot]->object().find("Finger")->setActive(isPointedAt);
        Equipmens[slot]->object().getOrAdd<DefaultButton>().setEnabled(isPointedAt);
        leadsToGear |= isPointedAt;
    }
    // The way back is pointed out on the first tab only, and not while a finger points to gear.
    setLeadsBack(object(), tab == Info && !leadsToGear);
    Zecter->setDot(ZecterDataManager::Instance().HaveBestZector(role->zecter));
}

void HerosPanelManager::celebrate()
{
    hasGrown = true;
    // Redraws first, so the figure that cheers is the current one.
    UpdateHerosPanelInfo();
    cheer(*Model);
    AudioManager::Instance().PlayButton("growth");
}

// --- Tabs and heroes

void HerosPanelManager::BtnOfSelectPanel(int ID)
{
    if (ID == Ties && role->Level < HeroSteps::firstTiesLevel) {
        // Puts the tab bar back on the open tab, so that it can't show one that was refused.
        tabs->choose(tab);
        return toast("kqe_48");
    }
    // Numbers outside the tabs land on the nearest end.
    tab = Tab(std::clamp<int>(ID, Info, Ties));
    tabs->choose(tab);
    // The tab picks the row to begin with before the update draws it.
    page().select();
    UpdateHerosPanelInfo();
}

void HerosPanelManager::BtnChangeRole(int num)
{
    const int count = int(heroIds.size());
    // Adding the count keeps the sum from going below 0 for steps back: of 5 heroes, one step back
    // from place 0 is (0 - 1 + 5) % 5 = 4.
    if (count > 1)
        BtnChooseRole((MyExtendScript::IndexOf(heroIds, baseIdOf(*role)) + num + count) % count);
}

void HerosPanelManager::BtnChooseRole(int place)
{
    role = HeroRoster::Instance().FindRoleInRolelist(heroIds.at(size_t(place)));
    // Goes through the whole opening again, so the new hero loses its "new" mark and begins on the
    // first tab.
    _OnEnable();
}

// --- The ways on

PanelName HerosPanelManager::CheckCondition(PanelName name)
{
    // A hero with all its stars can't advance, so the name becomes Null for that window; other
    // names pass unchanged.
    const bool isPointless = name == PanelName::HerosAdvance_Window && role->Quality >= HeroSteps::mostStars;
    return isPointless ? PanelName::Null : name;
}

void HerosPanelManager::BtnOfEquipment(int slot)
{
    EquipmentPage::role = role;
    EquipmentPage::SelectedInEquipBox = slot;
    ShowPanel(PanelName::EquipmentPanel);
}

void HerosPanelManager::BtnOfEquipBless()
{
    // A press on a rune hole has already left its slot in BlessPage, so only the hero is added
    // here.
    BlessPage::role = role;
    ShowPanel(PanelName::BlessPanel);
}

void HerosPanelManager::BtnOfSpecial()
{
    using enum PanelName;
    // Goes by the base id, so a hero in another skin still reaches the same window.
    switch (const int id = baseIdOf(*role)) {
    case 5025:
        if (role->Quality >= HeroSteps::mostStars)
            return ShowPanel(KavRoMainPanel);
        // Counts from 0 where Quality counts from 1: a hero of 3 stars passes 2.
        KavRoCompoundArgs::OnShow(role->Quality - 1);
        return ShowPanel(KavRoCompoundPanel);
    case 5036:
        return ShowPanel(TamsivarMainPanel);
    case 5050:
        return ShowPanel(PellanMainPanel);
    default:
        ForlanFuseArgs::OnShow(id);
        return ShowPanel(ForlanFusePanel);
    }
}

// --- For developers

void HerosPanelManager::BtnOfTestAdvance()
{
    // Each developer button asks the flag itself, so a press does nothing where tests aren't
    // allowed. Here full stars stop it too.
    if (!HubState::AllowTestButton || role->Quality >= HeroSteps::mostStars)
        return;
    HeroGrowth::QualityUp(*role);
    CompleteAdvanceArgs::OnShow(role, PanelName::HerosPanel);
    ShowPanel(PanelName::CompleteAdvance);
}

void HerosPanelManager::BtnOfTestMaxLevel()
{
    if (!HubState::AllowTestButton)
        return;
    HeroGrowth::TestToMaxLevel(*role);
    // Opens anew instead of only refreshing, which also returns to the first tab.
    _OnEnable();
}

void HerosPanelManager::BtnOfTestAddTiesMatrial()
{
    if (!HubState::AllowTestButton)
        return;
    Grants::AddAllData(2032, 1000);
    Grants::AddAllData(28, 10000);
}

void HerosPanelManager::BtnOfTestSkillUpgrade()
{
    if (!HubState::AllowTestButton)
        return;
    // Six raises for each shown slot, made directly and without the raise window, so the redraw
    // follows once by hand and nothing is celebrated.
    for (size_t slot = 0; slot < SkillSlot::shown; ++slot)
        for (int level = 0; level < 6; ++level)
            SkillDataManager::Instance().SkillLevelUp(*role, role->ownSkills[slot].get());
    UpdateHerosPanelInfo();
}

void HerosPanelManager::BtnOfAddRanveilDebris()
{
    if (HubState::AllowTestButton)
        for (const int item : {26, 2175, 2193})
            Grants::AddAllData(item, 100);
}
