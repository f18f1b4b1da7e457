/*
 * Runs the first scene as one routine: it waits for the tables, sets the language, then builds the
 * next scene while the bar follows its progress. The routine goes on once a frame, so what it
 * calls must not block. Tables that fail to load end it with a message, and no scene follows. The
 * step word at the end changes the next scene's name, which counts only until that load begins.
 */
#include "shell/start/start_loading.h"
#include "data/tables/data_manager.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/device/device.h"
#include "engine/steps/steps.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "framework/core/state.h"
#include "sdk/common/l_log.h"
#include "shell/language.h"

COMPONENT(StartLoading)

void StartLoading::shown()
{
    LLog::SetPrintLogTypes(PrintLogLevel::NONE);
    start(load());
}

Routine StartLoading::load()
{
    showProgress(0);
    co_await seconds(0.5f);
    // A failed read has to end the wait as well, or damaged files would leave the bar at 0% for
    // good.
    co_await until([] { return DataManager::LoadOver || !DataManager::LoadFailure.empty(); });
    if (!DataManager::LoadOver) { // nothing can be played without its tables, which hold all texts, too
        LoadProgress->set("The game's files are damaged. Please install it again.\n"
                          "游戏文件已损坏，请重新安装。\n" +
                          withoutMarkup(DataManager::LoadFailure));
        co_return;
    }
    InitLanguage(IsDefaultEngLish);
    LoginState::isAwaited = SceneName == "login";
    const auto next = Scene::load(SceneName);
    while (!next->done) {
        if (next->progress >= 0.1f)
            startSdk();
        showProgress(next->progress);
        co_await nextFrame();
    }
}

void StartLoading::showProgress(float part)
{
    SliderImage->setFillAmount(part);
    // Cut, not rounded: 0.999 shows as 99%.
    LoadProgress->set(std::to_string(int(part * 100)) + "%");
}

void StartLoading::startSdk()
{
    if (!SDKObject || SDKObject->isActive() || !(Device::isAndroid() || Device::platform == Device::IPhone))
        return;
    Log::warning("StartLoading Init SDK");
    SDKObject->setActive(true);
}

// For steps files that play a build with the login scene.
static const StepWord nextSceneWord(
    "next-scene", "NAME",
    [](const StepWords &given) {
        StartLoading *loader = Scene::find<StartLoading>();
        if (!loader)
            throw StepFailed("the first scene is not open");
        loader->SceneName = given[0];
    },
    StepWord::Check);
