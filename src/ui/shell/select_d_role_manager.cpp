#include "ui/shell/select_d_role_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/tables/rows/heroes.h"
#include "economy/purchases/pay_manager.h"
#include "engine/ui/event_system.h"
#include "engine/ui/key_steering.h"
#include "engine/world/animator.h"
#include "framework/widgets/entrance.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/rows.h"
#include "shell/hub/displays.h"
#include "shell/hub/scene_changes.h"
#include "ui/heroes/get_hero_args.h"
#include "ui/kit/kit.h"
#include "windows/ui_manager_base.h"

COMPONENT(CandidateCard)
WINDOW(SelectDRoleManager, SelectDefaultRole)

void CandidateCard::show(const HeroData &hero)
{
    stand->show(HubDisplays::GetRoleModel(hero.RoleModel));
    heroName->set(hero.LRoleName());
    epithet->set(hero.LBackIcon());
    sign->setSprite(HubDisplays::Tags[hero.AttackType]);
}

void CandidateCard::setChosen(bool isChosen)
{
    SelectPanel->setActive(isChosen);
    if (const Ref<Object> figure = stand->model())
        figure->get<Animator>()->play(isChosen ? "Win" : "Idle");
}

void CandidateCard::pointer(Pointer::Kind, const Pointer &)
{
    if (EventSystem::showsFocus())
        get<Button>()->click();
}

void SelectDRoleManager::_Awake()
{
    SceneChanges::SetCover_MainMask(false);
    GetHeroArgs::OnShow(PanelName::MainPanel);
    RanveilsGiftButton->setActive(MPlayerPrefs::GetInt("Restore_Transcation") != 1);
}

void SelectDRoleManager::_OnEnable()
{
    Roles->fill<CandidateCard>(candidates, [](CandidateCard &card, int id, int i) {
        card.show(*HeroRows::FindRoleNotClone(id));
        AnimatedEntrance::play(card.object(), 0.8f, 0.3f * float(i + 1)); // past the taps of the fight before
    });
    price->showWords(PayManager::priceOf(company));
    BtnOfSelectRole(beSelectRoleID);
    offer(false);
}

void SelectDRoleManager::offer(bool isChosen)
{
    offerChosen(*Take, *Ask, isChosen);
    Roles->cell<Object>(0).getOrAdd<DefaultButton>().setEnabled(!isChosen);
}

void SelectDRoleManager::BtnOfSelectRole(int id)
{
    if (size_t(id) >= std::size(candidates))
        return;
    if (!Take->isActive()) // who looks at another hero keeps it: the down key leads there
        offer(true);
    beSelectRoleID = id;
    for (int i = 0; i < Roles->count(); ++i)
        Roles->cell<CandidateCard>(i).setChosen(i == id);
    const auto hero = HeroRows::FindRoleNotClone(candidates[id]);
    SkillDescrib->set(hero->LDescribe());
    sureCaption->set(text("first_hero_take", hero->LRoleName()));
}

void SelectDRoleManager::BtnOfSureSelect()
{
    present(choose(candidates[beSelectRoleID]));
}

void SelectDRoleManager::BtnOfSelectAll()
{
    PayManager::DealBuy(company, 1, false,
                        answer([] { takeCompany(); }, [this] { present(LineUp::ToPlayRole[0]); }));
}

void SelectDRoleManager::present(const std::shared_ptr<HeroData> &leader)
{
    UIManagerBase &windows = *UIManagerBase::Instances;
    GetHeroArgs::role = leader;
    windows.UIPanel.push_back(PanelName::MainPanel);
    ShowPanel(PanelName::GetHero);
    windows.DestroyPanel(CurrentPanelName); // the choice is made once
}
