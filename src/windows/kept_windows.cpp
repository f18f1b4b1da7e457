#include "windows/kept_windows.h"
#include "engine/core/loop.h"
#include "engine/core/resources.h"
#include "framework/battle/game_manager.h"
#include "framework/core/state.h"
#include "windows/ui_manager_base.h"

static std::vector<PanelName> openedWindows; // the latest last

static void dropOldWindows()
{
    constexpr std::ptrdiff_t kept = 10;
    const Ref<UIManagerBase> windows = UIManagerBase::Instances;
    if (!windows || std::ssize(openedWindows) <= kept || HubState::isInGame ||
        GameManager::Instance().isLoading)
        return;
    const auto isDropped = [&](PanelName name) {
        const Object *window = windows->find(name);
        if (window && (window->isActive() || std::ranges::count(windows->UIPanel, name) > 0))
            return false;
        windows->DestroyPanel(name);
        return true;
    };
    const auto latest = openedWindows.end() - kept;
    openedWindows.erase(std::remove_if(openedWindows.begin(), latest, isDropped), latest);
}

// Only here is it sure that no place or fight still wants a template.
static void unloadAtMainMenu()
{
    const Ref<UIManagerBase> windows = UIManagerBase::Instances;
    const Object *menu = windows ? windows->find(PanelName::MainPanel) : nullptr;
    if (menu && menu->isActive() && !GameManager::Instance().isLoading)
        Resources::unloadUnused();
}

void keepLatestWindows(PanelName opening)
{
    Loop::post(dropOldWindows); // when whoever leads there has finished
    if (opening == PanelName::MainPanel)
        return Loop::post(unloadAtMainMenu);
    if (opening == PanelName::Chat_Window)
        return; // it outlasts even scenes
    std::erase(openedWindows, opening);
    openedWindows.push_back(opening);
}
