#include "ui/cover/cover_manager.h"
#include "engine/core/scene.h"
#include "engine/ui/text.h"
#include "framework/notice/tips_window.h"
#include "framework/text/language_manager.h"
#include "sdk/domestic/l_qorvane.h"
#include "sdk/pay/voza_manager.h"
#include "shell/hub/loading_pages.h"
#include "windows/ui_manager_base.h"

WINDOW(CoverManager, Cover)

void CoverManager::_Awake()
{
    Scene::load("start");
}

void CoverManager::_OnEnable()
{
    const Ref<LQorvane> sdk = LQorvane::Instance();
    uid->set(sdk ? "UID:" + sdk->UID() : "");
}

static Routine enterMenu()
{
    co_await loadScene("0-0");
    UIManagerBase::Instances->OpenPanel(PanelName::MainPanel);
}

void CoverManager::BtnStart()
{
    start(enterMenu());
}

void CoverManager::OpenExitSure()
{
    TipsWindow &tips = TipsWindow::Instance();
    if (TipsWindow::isHaveWindow)
        return tips.BtnSure(false);
    tips.CreatPopWindow(
        LanguageManager::GetText("Rv_exit1"), [] { VOZAManager::Instance()->sdkInstance->ExitGame(); }, {},
        true);
}
