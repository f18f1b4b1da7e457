#include "windows/kept_windows.h"
#include "engine/core/loop.h"
#include "engine/core/resources.h"
#include "framework/battle/game_manager.h"
#include "framework/core/state.h"
#include "windows/ui_manager_base.h"

static std::vector<PanelName> openedWindows; // the latest first

static int countObjects(const Object &top)
{
    int all = 1;
    for (const Object *child : top.children())
        all += countObjects(*child);
    return all;
}

// By their size and not their number, or the memory would grow with all that the player owns.
static void dropOldWindows(int room)
{
    const Ref<UIManagerBase> windows = UIManagerBase::Instances;
    if (!windows || HubState::isInGame || GameManager::Instance().isLoading)
        return;
    int closed = 0;
    for (const PanelName name : std::exchange(openedWindows, {})) {
        const Object *window = windows->find(name);
        if (!window)
            continue;
        const bool isOpen = window->isActive() || std::ranges::count(windows->UIPanel, name) > 0;
        if (isOpen || (closed += countObjects(*window)) <= room)
            openedWindows.push_back(name);
        else
            windows->DestroyPanel(name);
    }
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
    constexpr int room = 2000;                // objects; a few windows have over 1,000, most a few hundred
    Loop::post([] { dropOldWindows(room); }); // when whoever leads there has finished
    if (opening == PanelName::MainPanel)
        return Loop::post(unloadAtMainMenu);
    std::erase(openedWindows, opening);
    openedWindows.insert(openedWindows.begin(), opening);
}

void dropClosedWindows()
{
    dropOldWindows(0);
}
