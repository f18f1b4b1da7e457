/*
 * Takes the player between menu, fights and cover, one way at a time. Entering and leaving pass a
 * closure to the loading page, which runs it once the page is up; the closure updates HubState and
 * starts the enter or exit component. The page's isMoving is the shared lock, tested before a way
 * changes any state. Special levels overwrite CurrentLevel, and saveCurrentLevel holds the story's
 * level until ExitLevel puts it back. A change within a stage uses the separate veil instead.
 */
#include "shell/hub/scene_changes.h"
#include "combat/core/scene/level_manager.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "engine/core/resources.h"
#include "framework/battle/game_manager.h"
#include "framework/battle/resource_pool.h"
#include "framework/widgets/audio_manager.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/stages/fight_state.h"
#include "shell/hub/loading_pages.h"
#include "shell/hub/ui_game_manager.h"
#include "windows/ui_manager_base.h"

static LoadingManager &loadingPage()
{
    return *UIGameManager::Instance().LoadingPanel->get<LoadingManager>();
}

// Callers test isMoving first: OnShow does not, and would start a second action beside the running
// one.
static void behindLoadingPage(SceneChanges::Action move)
{
    GameManager::Instance().gamestate = GameState::Loading;
    loadingPage().OnShow(std::move(move));
}

// The story's level comes back afterwards. The first special level notes it, since others may follow.
static void replaceLevel(int level)
{
    // -1 means that nothing is noted. From story level 12 into special level 300 and on into 301,
    // the note stays 12, and ExitLevel returns to 12.
    if (SceneChanges::saveCurrentLevel == -1)
        SceneChanges::saveCurrentLevel = HubState::CurrentLevel;
    HubState::CurrentLevel = level;
}

// --- Into a fight

void SceneChanges::EnterLevel(const std::string &LevelName, GameType type, bool recordPanel)
{
    constexpr int tutorialLevel = 300;
    if (loadingPage().isMoving())
        return;
    // Captured by copy, the name included, because the action runs after this function has
    // returned and the caller's string may be gone.
    behindLoadingPage([=] {
        HubState::gameType = type;
        loadingPage().get<EnterLoadingManager>()->enter(LevelName, recordPanel);
        // Set after enter, which reads the old value to learn whether an earlier fight has left
        // anything in the pool.
        HubState::isInGame = true;
        if (type == GameType::Tutorial)
            replaceLevel(tutorialLevel);
    });
    UIManagerBase::Instances->HidePanel(PanelName::PVPReadyFightPanel);
}

void SceneChanges::EnterChallengeTowerLevel(int Level, const Heroes &roleList, GameType type)
{
    const auto map = MapDataManager::getMapData(Level);
    if (!map)
        throw std::runtime_error("no map " + std::to_string(Level));
    // EnterLevel tests this too, but by then the line-up and the level would already be replaced
    // for a way that is dropped.
    if (loadingPage().isMoving())
        return;
    if (!roleList.empty())
        HeroRoster::Instance().fightRoleList = roleList;
    replaceLevel(Level);
    EnterLevel(map->Scene1, type);
}

void SceneChanges::EnterSpecialLevel(int Level, const Heroes &roleList, GameType type)
{
    Heroes owned;
    // Empty places stay in the list as null, so each hero keeps the position: A, none, B remains
    // three long. An empty list stays empty, which keeps the last fighters.
    for (const auto &hero : roleList)
        owned.push_back(hero ? HeroRoster::Instance().FindRoleInRolelist(*hero) : nullptr);
    EnterChallengeTowerLevel(Level, owned, type);
}

void SceneChanges::EnterSkillShow(const HeroData &hero, int)
{
    if (loadingPage().isMoving())
        return;
    HeroRoster::Instance().fightRoleList = {HeroRows::CreateRole(hero.RoleID, 6, 60)};
    replaceLevel(0);
    EnterLevel("SkillShow", GameType::SkillShow);
}

void SceneChanges::EnterSceondScene(const std::string &LevelName)
{
    for (const auto &target : ResourcePool::Instance()._Targets)
        for (const Ref<Object> &copy : target.SpawnObjs)
            if (copy)
                copy->setActive(false);
    // Has to stand before the veil is activated, since its shown starts the load that reads this
    // name.
    SceneLoadingManager::SceneName = LevelName;
    UIGameManager::Instance().SceneLoadingPanel->setActive(true);
}

// --- Its end

static void openResultWindow(bool isWin)
{
    using enum PanelName;
    // A type without a row, such as Tutorial or SkillShow, opens no window at its end. Each type
    // may stand here once, as the loop below does not stop at the first match.
    static constexpr struct {
        GameType type;
        PanelName won, lost;
    } results[] = {
        {GameType::Normal, SuccessPanel, NormalFailPanel},
        {GameType::PVP, PVPEndPanel, PVPEndPanel},
        {GameType::MultiPvp, PVPEndPanel, PVPEndPanel},
        {GameType::Guard, PoliceSuccessPanel, PoliceSuccessPanel},
        {GameType::渊魔兽挑战, SuccessPanel, NormalFailPanel},
    };
    if (loadingPage().isMoving()) // the player has left already
        return;
    for (const auto &[type, won, lost] : results)
        if (type == HubState::gameType) {
            // The arena has one window for both outcomes, so the result is handed over before it
            // opens.
            if (won == PVPEndPanel)
                ArenaResultState::isWin = isWin;
            UIManagerBase::Instances->OpenPanel(isWin ? won : lost);
        }
}

void SceneChanges::OpenSuccessPanel(int)
{
    if (LevelManger::Instance)
        LevelManger::Instance->isOpen = true;
    if (HubState::gameType == GameType::Normal)
        HubServices::showSkinDiscount = false;
    openResultWindow(true);
}

void SceneChanges::OpenFailPanel(int)
{
    openResultWindow(false);
}

void SceneChanges::ExitLevel(bool ToMianPanel, Action sth, PanelName JumpToPanel)
{
    if (loadingPage().isMoving())
        return;
    behindLoadingPage([=] {
        // Restores the level and frees the note in one step, so that the next special level can
        // note its own.
        if (saveCurrentLevel != -1)
            HubState::CurrentLevel = std::exchange(saveCurrentLevel, -1);
        auto &exit = *loadingPage().get<ExitLoadingManager>();
        // A tutorial has a fixed way out: the caller's target and action are ignored.
        if (HubState::gameType == GameType::Tutorial)
            exit.leave(PanelName::SelectDefaultRole, nullptr);
        else
            exit.leave(ToMianPanel ? PanelName::MainPanel : JumpToPanel, sth);
        // Cleared last, because leave still needs it to decide whether the pool has to be emptied.
        HubState::isInGame = false;
    });
}

// --- The cover

Routine SceneChanges::ToCover(Action action)
{
    if (UIManagerBase::Instances->GetCurrentOpenPanel() != PanelName::Cover)
        SetCover_MainMask(true);
    AudioManager::Instance().StopBGM();
    if (UIGameManager::Instance().isVIPVersion)
        co_await nextFrame();
    else
        co_await loadScene("start");
    SetCover_MainMask(false);
    if (action)
        action();
    else
        UIManagerBase::Instances->OpenPanel(PanelName::Cover);
}

void SceneChanges::SetCover_MainMask(bool active)
{
    // During a way the page belongs to that way. Hiding it here would clear moving and end the
    // routine that is loading.
    if (loadingPage().isMoving())
        return;
    if (active)
        loadingPage().OnShow(nullptr);
    else
        loadingPage().object().setActive(false);
}

// --- What is read ahead

static auto &templatesReadAhead = *new std::vector<std::shared_ptr<const Object>>;

// The largest window is read ahead, so that it opens at once.
void SceneChanges::LoadPrePanel()
{
    static constexpr PanelName prePanel[] = {PanelName::HerosPanel};
    for (const PanelName window : prePanel)
        if (const std::string path = "windows/" + std::string(toText(window));
            !HubState::isLowDevice && Resources::has(path))
            templatesReadAhead.push_back(Resources::borrow(path));
}

// With the templates of the windows go those of the scenes and the fighters.
void SceneChanges::ClearPrePanel()
{
    // Released before the unloading, since a template that is still held here counts as used.
    templatesReadAhead.clear();
    Resources::unloadUnused();
}
