#include "ui/hometown/home_info_panel.h"
#include "data/save/m_player_prefs.h"
#include "economy/videos/special_ad_data_manager.h"
#include "engine/ui/canvas.h"
#include "engine/world/camera.h"
#include "features/hometown/hometown_data_manager.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "framework/notice/tips_window.h"
#include "sdk/overseas/tvxsdk.h"
#include "shell/hub/loading_pages.h"
#include "shell/hub/ui_game_manager.h"
#include "ui/hometown/island.h"
#include "ui/kit/kit.h"
#include "windows/ui_manager_base.h"

COMPONENT(HomeUIUnit)
WINDOW(HomeInfoPanel, HomeDisplayPanel)

using hometown::home;

void HomeUIUnit::show(HomeBuildingType type)
{
    homeType = type;
    const AdvanceTask *task = home().HaveAdvanceTaskWithReturn(type);
    const HomeBuildingData &building = home().GetHomeBuildingData(type);
    const bool isLocked = home().isLocked(type);
    buildName->set(building.langueageName());
    buildLv->set(isLocked ? text("home_opens", building.tarLv)
                 : task   ? task->I18N_taskType() + "..."
                          : text("home_34") + " " + toText(building.level));
    locked->setActive(isLocked);
    plate->setSprite(isLocked ? "plate" : "accent");
    showIcon->setActive(home().GetIconState(type));
    static constexpr const char *made[] = {"flame", "gem", "orb", "gift", "gift", "gift"};
    goods->setSprite(made[int(type) - 1]);
    wanted->setActive(type == HomeBuildingType::指挥塔 && !task && !HomeDisplayManager::isNear && leadsOn());
    process->object().setActive(task);
    if (task)
        process->showPart(task->part());
    MoveWithCamera();
}

// As long as a building is closed, the tower is what has to grow.
bool HomeUIUnit::leadsOn()
{
    for (int type = 1; type <= hometown::buildingCount; ++type)
        if (home().isLocked(HomeBuildingType(type)))
            return true;
    return false;
}

void HomeUIUnit::MoveWithCamera()
{
    const Ref<HomeDisplayManager> island = HomeDisplayManager::Instance;
    if (!island)
        return;
    const Vec2 seen = island->mainCam->toViewport(
        island->homeModels.at(size_t(homeType) - 1)->object().position() + Vec3{0, 3, 0});
    const Vec2 screen = Canvas::screenSize();
    object().setLocalPosition({(seen.x - 0.5f) * screen.x, (seen.y - 0.5f) * screen.y, 0});
}

void HomeInfoPanel::_OnEnable()
{
    constexpr int advertPosition = 15;
    Refresh();
    whileShown(HometownDataManager::delayTimer, [this] { showLabels(); });
    whileShown(HometownDataManager::refreshInterface, [this] { Refresh(); });
    SceneChanges::SetCover_MainMask(false);
    if (MPlayerPrefs::GetInt("firstHK", 0) == 0)
        MPlayerPrefs::SetInt("firstHK", 1);
    else
        TVXSDK::ShowAdAndVideo(advertPosition, [](auto...) {});
    if (SpecialAdDataManager::ADLevel() > 0)
        SpecialAdDataManager::ShowUniverPush();
}

void HomeInfoPanel::Refresh()
{
    if (home().homeTeach()) {
        home().StartHomeTeach();
        HubServices::tutorialWanted("teach_hangkong");
    }
    if (TutorialState::TutorialPlaying)
        MDebug::Log("设置教学点！"); // the labels serve as such
    home().catchUp();
    showLabels();
    start(UnlockTips());
}

void HomeInfoPanel::showLabels()
{
    labels->fill<HomeUIUnit>(size_t(hometown::buildingCount),
                             [](HomeUIUnit &label, int index) { label.show(HomeBuildingType(index + 1)); });
    fuel->set(home().TotalFuel());
}

Routine HomeInfoPanel::UnlockTips()
{
    while (!home().GetBuildUnlockTips().empty()) {
        const HomeBuildingType opened = *home().GetBuildUnlockTips().begin();
        home().SetBuildTips(opened, false);
        TipsWindow::Instance().CreatTips(home().GetHomeBuildingData(opened).langueageName() +
                                         text("home_43") + "！");
        co_await seconds(2);
    }
}

void HomeInfoPanel::Visit(int index)
{
    const auto type = HomeBuildingType(index + 1);
    if (TutorialState::TutorialPlaying)
        MDebug::Log("教学点进入" + home().GetHomeBuildingData(type).langueageName());
    HomeDisplayManager::Instance->CameraNear(type);
}

static Routine OpenMainScene()
{
    UIManagerBase::IsInCoroutine = true;
    SceneChanges::SetCover_MainMask(true);
    co_await loadScene("0-0");
    UIManagerBase::IsInCoroutine = false;
    UIManagerBase::Instances->HidePanel(PanelName::HomeDisplayPanel);
    UIManagerBase::Instances->DeletePanel(PanelName::HomeDisplayPanel);
    UIManagerBase::Instances->OpenPanel(PanelName::MainPanel);
    SceneChanges::SetCover_MainMask(false);
}

void HomeInfoPanel::BtnOfBackToMain()
{
    if (!UIManagerBase::IsInCoroutine)
        UIGameManager::Instance().start(OpenMainScene());
}

void HomeInfoPanel::BtnOfTestForClearDatas()
{
    if (HubState::AllowTestButton)
        home().startOver();
}
