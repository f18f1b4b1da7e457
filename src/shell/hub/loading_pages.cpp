/*
 * Covers the screen while scenes load and does the work behind that cover. OnShow puts up the page
 * and shortly afterwards runs its action, which starts the enter or exit routine of the components
 * beside it. Those routines open the scene with loadScene, move the bar, hide the page and then
 * open the windows. Hiding clears moving and isLoading, so that the next way can begin.
 * SceneLoadingManager works apart from this: its load starts as soon as its veil is shown.
 */
#include "shell/hub/loading_pages.h"
#include "combat/core/input/joystick.h"
#include "combat/core/scene/player_manager.h"
#include "data/stages/fight_setup.h"
#include "engine/core/draws.h"
#include "engine/core/log.h"
#include "engine/core/memory.h"
#include "engine/core/resources.h"
#include "engine/core/time.h"
#include "engine/stage/crossing.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "framework/battle/game_manager.h"
#include "framework/battle/resource_pool.h"
#include "framework/core/state.h"
#include "framework/text/text.h"
#include "framework/widgets/audio_manager.h"
#include "inventory/heroes/roster.h"
#include "inventory/stages/fight_state.h"
#include "shell/hub/scene_changes.h"
#include "shell/hub/services.h"
#include "windows/ui_manager_base.h"

COMPONENT(LoadingManager)
COMPONENT(LoadingTip)
COMPONENT(EnterLoadingManager)
COMPONENT(ExitLoadingManager)
COMPONENT(SceneLoadingManager)

Routine loadScene(std::string name, std::function<void(float)> onProgress)
{
    // The load starts once, in the loop's head, and is then polled each frame. Since done is
    // tested first, the finished state is not reported: the way back fills its bar itself with
    // show(1).
    for (const auto loading = Scene::load(name); !loading->done; co_await nextFrame())
        if (onProgress)
            onProgress(loading->progress);
    keepMemoryReady();
}

// A window that fails must not leave the player in front of the loading page.
static void openOnTheWay(PanelName window, bool Open = true)
{
    try {
        UIManagerBase::Instances->OpenPanel(window, Open);
    } catch (const std::exception &error) {
        Log::error(error.what());
    }
}

static void showTopBar(bool isShown)
{
    if (HubState::ConsumeAndSetting)
        HubState::ConsumeAndSetting->setActive(isShown);
}

// --- The page

void LoadingManager::OnShow(std::function<void()> action)
{
    GameManager::Instance().isLoading = true;
    // Has to be read before the action is moved from below. A mask has no action and leaves this
    // false, so a real way can still start over it.
    moving = bool(action);
    if (!isShown()) { // a mask that becomes a way keeps its picture
        const bool isFestive = HubServices::LoadingParams() == 1;
        SliderImage->object().setActive(!isFestive);
        ChristmasSlider->object().setActive(isFestive);
        showBackdrop(isFestive);
        Crossing::begin();
    }
    showProgress(0);
    object().setActive(true);
    AudioManager::Instance().StopBGM();
    if (action)
        start(runWhenSeen(std::move(action)));
}

void LoadingManager::showBackdrop(bool isFestive)
{
    const int first = HeroRoster::Instance().IsOwnRole(5008) ? 1 : 0; // picture 0 advertises this hero
    const int random = isFestive ? Draws::upTo(4, 5) : Draws::upTo(first, 3);
    Resources::make("loading/LoadingBG" + std::to_string(random), BG.get());
}

// The action is taken by value, so the routine's frame keeps it alive during the wait, which gives
// the page time to be drawn before the heavy work.
Routine LoadingManager::runWhenSeen(std::function<void()> onEnableAction)
{
    co_await unscaledSeconds(0.1f);
    onEnableAction();
}

void LoadingManager::showProgress(float part)
{
    SliderImage->setFillAmount(part);
    ChristmasSlider->setFillAmount(part);
    LoadProgress->set(std::to_string(std::min(int(part * 100), 100)) + "%");
}

void LoadingManager::hidden()
{
    Crossing::begin();
    if (Object *backdrop = BG ? BG->child(0) : nullptr)
        backdrop->destroyNow();
    moving = GameManager::Instance().isLoading = false;
}

void LoadingTip::created()
{
    // Shared by all tips, so the turn goes on from one page to the next: three keys give 0, 1, 2,
    // 0. The list needs at least one key, since its size divides the turn.
    static size_t turn = 0;
    get<Text>()->set(text(keys.at(turn++ % keys.size())));
}

// --- Into a fight

void EnterLoadingManager::enter(const std::string &scene, bool recordPanel)
{
    if (!scene.empty())
        SceneName = scene;
    if (recordPanel)
        UIManagerBase::Instances->RecordUIPanel();
    UIManagerBase::Instances->DestroyPanel();
    showTopBar(false);
    if (HubState::isInGame) // the pool outlives scenes, and so would the enemies of the last fight
        ResourcePool::Instance().restPool();
    SceneChanges::ClearPrePanel();
    PlayerManager::RoleID = 0;
    start(load());
}

static void beginFight(GameType type)
{
    AudioManager &audio = AudioManager::Instance();
    if (type == GameType::UI)
        return audio.PlayMainBGM();
    if (type == GameType::Other)
        return;
    openOnTheWay(PanelName::FightPanel);
    const bool isShow = type == GameType::Tutorial || type == GameType::SkillShow;
    // Tutorials and skill shows have the first sound to themselves as a fixed choice; other fights
    // draw an index, which may be 0 as well.
    audio.PlayBGM(audio.Sounds.at(isShow ? 0 : size_t(Draws::below(0, 6))));
}

Routine EnterLoadingManager::load()
{
    LoadingManager &page = *get<LoadingManager>();
    co_await unscaledSeconds(0.1f);
    ResourcePool::Instance().init();
    ResourcePool::Instance().RoleInit();
    openOnTheWay(PanelName::FightPanel, false);
    co_await unscaledSeconds(0.5f);

    const auto firstThird = [&page](float part) { page.showProgress(part / 3); };
    co_await loadScene(SceneName, firstThird);
    // Loading filled the bar to a third; the rest grows by frames, not by work. With 0.1 it shows
    // 33%, 43% and so on to 93%, seven frames in all. The step must be above 0, or the loop would
    // not end.
    for (float part = 1.f / 3; part < 1; part += progress) { // the scene settles meanwhile
        page.showProgress(part);
        co_await nextFrame();
    }
    // A routine ends with the object that started it, so nothing after this line may wait.
    object().setActive(false);
    PlayerManager::ClearData();
    beginFight(HubState::gameType);
}

// --- Back to the menu

void ExitLoadingManager::leave(PanelName JumpPanelName, DoSthExitComplete sth)
{
    HubState::isTry = HeroTrialState::IsTryHero = SkinTrialState::IsTryRole_Ads = false;
    if (HubState::isInGame)
        ResourcePool::Instance().restPool();
    // A fight can be left while it is paused, and the menu would otherwise inherit the stopped
    // time.
    Time::scale = 1;
    start(load(JumpPanelName, std::move(sth)));
}

static PanelName whereThePlayerWas()
{
    const auto &history = UIManagerBase::Instances->UIPanel;
    return history.empty() ? PanelName::MainPanel : history.back();
}

// A pop-up needs a window below it, and a window that is closed to the player leaves the main menu.
static void reopenMenu(PanelName target)
{
    const UIManagerBase &windows = *UIManagerBase::Instances;
    if (isPopUp(target)) {
        // Searched from the latest window backwards: with a history of main menu, heroes and a
        // pop-up, the heroes open first and the pop-up above them.
        const auto below = std::find_if_not(windows.UIPanel.rbegin(), windows.UIPanel.rend(), isPopUp);
        openOnTheWay(below == windows.UIPanel.rend() ? PanelName::MainPanel : *below);
    }
    openOnTheWay(target);
    if (!windows.JudgeHaveNormalPanel())
        openOnTheWay(PanelName::MainPanel);
}

Routine ExitLoadingManager::load(PanelName JumpPanelName, DoSthExitComplete sth)
{
    LoadingManager &page = *get<LoadingManager>();
    // The bar starts at 5% instead of empty. At the end the part is 1.05, which showProgress caps
    // at 100% in the text.
    const auto show = [&page](float part) { page.showProgress(part + 0.05f); };
    show(0);
    co_await unscaledSeconds(0.1f);
    co_await loadScene("0-0", show);
    show(1);
    UIManagerBase::Instances->DestroyPanel();
    UIManagerBase::Instances->ResetUIPanel();
    // Clearing comes first, since the other order would throw away what was just read ahead.
    SceneChanges::ClearPrePanel();
    SceneChanges::LoadPrePanel();
    co_await unscaledSeconds(1);

    // The page goes before the windows and the action come, because a way they ask for would be
    // dropped while moving is still true.
    object().setActive(false);
    AudioManager::Instance().PlayMainBGM();
    HubState::gameType = GameType::Normal;
    ResultState::levelType = RewardMode::Story;
    HudState::DisorderlyRole = nullptr;
    showTopBar(true);
    reopenMenu(JumpPanelName == PanelName::Null ? whereThePlayerWas() : JumpPanelName);
    if (sth)
        sth();
}

// --- Within a stage

std::string SceneLoadingManager::SceneName;

Routine SceneLoadingManager::load()
{
    if (JoyStick *stick = Scene::find<JoyStick>(); stick && !PlayerManager::isClickMove)
        stick->OnPointerUp(); // or the hero would run on
    co_await loadScene(SceneName);
    GameManager::Instance().isLoading = false;
    object().setActive(false);
}
