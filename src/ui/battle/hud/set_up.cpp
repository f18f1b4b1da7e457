// How the HUD begins, and what differs by game type.
#include "combat/core/rules/fight.h"
#include "combat/core/scene/player_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/stages/fight_setup.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/core/time.h"
#include "engine/tween/tween.h"
#include "features/stages/stage_trials.h"
#include "features/stages/story.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skins.h"
#include "shell/hub/ui_game_manager.h"
#include "ui/battle/hud/fighting_panel_manager.h"
#include "ui/battle/story/dialogue_system.h"
#include "ui/kit/kit.h"
#include "windows/ui_manager_base.h"

WINDOW(FightingPanelManager, FightPanel)

struct FightingPanelManager::Layout {
    enum Piece { Caption = 1, Pause = 2, Auto = 4, Controls = 8, All = 15 };

    GameType type;
    int pieces;
    void (FightingPanelManager::*begin)();
};

const FightingPanelManager::Layout &FightingPanelManager::layoutOf(GameType type)
{
    using Hud = FightingPanelManager;
    using enum Layout::Piece;
    static constexpr Layout layouts[] = {
        {GameType::Normal, All, &Hud::beginStage}, // and every type without a row
        {GameType::Tutorial, Caption, &Hud::beginTutorial},
        {GameType::SkillShow, Caption | Pause | Auto, &Hud::beginSkillShow},
        {GameType::Guard, Pause | Auto | Controls, &Hud::beginGuard},
        {GameType::PVP, 0, &Hud::beginDuel},
        {GameType::MultiPvp, 0, &Hud::beginTeamFight},
    };
    const auto found = std::ranges::find(layouts, type, &Layout::type);
    return found == std::end(layouts) ? layouts[0] : *found;
}

void FightingPanelManager::_Awake()
{
    source = [self = Ref<FightingPanelManager>(this)]() -> BattleHud & { return self ? *self : silent(); };
    VipTowerSys::OnVipUpgradeEvent.listen(*this, [this] { UpdateAutoFightTip(); });
    UpdateAutoFightTip();

    PlayerManager::isAutomod = false;
    PlayerManager::coins = 0;
    GetItemInGame.clear();
    GameTime = float(Time::sinceStart);
    ReviveNum = 0;
    takeLineUp();

    const Layout &layout = layoutOf(HubState::gameType);
    Caption->setActive(layout.pieces & Layout::Caption);
    BtnSetting->setActive(layout.pieces & Layout::Pause);
    BtnAutoFight->setActive(layout.pieces & Layout::Auto);
    offersControls = layout.pieces & Layout::Controls;
    BtnOfChangeControl(offersControls && PlayerManager::isClickMove);
    (this->*layout.begin)();
}

void FightingPanelManager::frame()
{
    if (canAutoAttack && PlayerManager::Instance && PlayerManager::curPlayer)
        InitAutoAttack();
    if (combat::isRunning() && std::exchange(offersTrial, false))
        offerTrial();
    followKeys();
    UpdateGold(PlayerManager::coins);
}

void FightingPanelManager::_OnDisable()
{
    closeMask();
    if (HubState::gameType == GameType::Tutorial)
        UIGameManager::SendDeathLog(1, 0);
}

void FightingPanelManager::fadeControls()
{
    for (const Ref<Object> &each : controls)
        Tween::fadeTo(each->getOrAdd<CanvasGroup>(), 0, 0.15f).realTime();
    for (const Ref<Object> &each : {FightUI, BuffParent})
        Tween::fadeTo(each->getOrAdd<CanvasGroup>(), 0, 0.3f).delay(0.4f).realTime();
}

void FightingPanelManager::openHud()
{
    if (!isShown())
        UIManagerBase::Instances->OpenPanel(PanelName::FightPanel);
}

// --- What all fights show

void FightingPanelManager::takeLineUp()
{
    FightRole = HeroRoster::Instance().fightRoleList;
    std::erase(FightRole, nullptr);
    if (FightRole.size() < 2)
        SwapTip->setActive(false); // a lent hero comes alone
    SetSceneInfo();
}

static std::string stageCaption()
{
    const auto map = MapDataManager::getMapData(HubState::CurrentLevel);
    if (!map)
        return "";
    constexpr std::string_view sparkTrial = "火花试炼";
    std::string chapter = map->MapChapter;
    if (const size_t at = chapter.find(sparkTrial); at != std::string::npos)
        chapter.replace(at, sparkTrial.size(), text("rv_pellan_3"));
    return chapter + " " + map->LMapName();
}

void FightingPanelManager::SetSceneInfo()
{
    SceneName->set(stageCaption());
    for (size_t i = 0; i < HeroInfo.size(); ++i) {
        HeroInfoBox[i]->setActive(i < FightRole.size());
        if (i >= FightRole.size())
            continue;
        const HeroData &hero = *FightRole[i];
        const auto form = hasForms(hero) ? HeroSkins::FindSkinInfo(hero.RoleID) : nullptr;
        HeroInfo[i].show(hero, form ? *form : hero);
    }
    SwitchSkillIcon(0);
    swapSkillTip->setActive(HubState::isTry && HubState::CurrentLevel == 4);
}

// --- The game types

void FightingPanelManager::beginStage()
{
    canAutoAttack = true;
    if (FightRole.size() > 1 && !MPlayerPrefs::HasKey(heroesSwapped)) {
        constexpr float toRead = 12;
        OpenSwapTip();
        DelayAction(toRead, [this] { SwapTip->setActive(false); });
    }
    if (!std::exchange(IsNormalModel, false))
        return;
    offersTrial = true;
    SkinTrialState::PlayEndFunction = [self = Ref<FightingPanelManager>(this)] {
        if (!self)
            return;
        self->takeLineUp();
        self->canAutoAttack = true;
        self->OpenSilenceMask(false);
    };
    if (!Story::isElite() && Story::stars(HubState::CurrentLevel) == 0)
        DialogueSystem::PlayDialougue(DialogueSystem::BeforeFight);
}

void FightingPanelManager::offerTrial()
{
    if (const PanelName offer = StageTrials::offer(); offer != PanelName::Null)
        ShowPanel(offer);
}

void FightingPanelManager::beginSkillShow()
{
    Caption->setActive(false); // there is no stage
    TestMode->setActive(true);
    TestMode->find("Row/Who")->get<Text>()->set(FightRole.at(0)->LRoleName());
}

void FightingPanelManager::beginGuard()
{
    GuardUI->setActive(true);
    UpdateGuardGold(0);
    UpdateGuardTimeCD(1200);
}

void FightingPanelManager::showOpponents()
{
    for (size_t i = 0; i < PVPEnemyInfo.size(); ++i) {
        const auto &hero = PvpState::EnemyData.at(i).roleData;
        PVPUI->child(int(i))->setActive(hero != nullptr);
        if (hero)
            PVPEnemyInfo[i].show(*hero, *hero);
    }
}

void FightingPanelManager::beginDuel()
{
    showOpponents();
    OpenHeroCDMask(1, 30);
    OpenHeroCDMask(2, 30);
    AddBuffShow(duelBuff, noCountdown, 1);
}

void FightingPanelManager::OpenPVPCountDown()
{
    countdown.set(true);
    PVPUI->setActive(true);
    oldCoutdonw->setActive(true);
}

void FightingPanelManager::EndPVPCountDown()
{
    GameManager::Instance().gamestate = GameState::GameRun;
    BtnAutoFight->setActive(true);
    countdown.set(false);
}

void FightingPanelManager::beginTeamFight()
{
    showOpponents();
    FightUI->setActive(false);
    BuffParent->setActive(false);
    MultiPVPUI->setActive(true);
    vs->setActive(true);
}

void FightingPanelManager::OpenMultiPVPCountDown()
{
    vs->setActive(false);
    MultiPvpTime->setActive(true);
}

void FightingPanelManager::EndMultiPVPCountDown()
{
    MultiPVPUI->setActive(false);
    for (const Ref<Object> &piece : {FightUI, BuffParent, PVPUI})
        piece->setActive(true);
    EndPVPCountDown();
}
