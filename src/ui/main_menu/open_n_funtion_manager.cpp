#include "ui/main_menu/open_n_funtion_manager.h"
#include "data/save/m_player_prefs.h"
#include "framework/core/state.h"
#include "shell/main_menu/menu_gates.h"
#include "ui/kit/kit.h"
#include "ui/main_menu/main_panel_manager.h"
#include "ui/main_menu/town.h"

WINDOW(OpenNFuntionManager, OpenNewFunctions_Window)

namespace {
struct NewFeature {
    int stage; // that opens it
    const char *key;
};
} // namespace

// In the order of the sprites.
static constexpr NewFeature newFeatures[] = {
    {opensAbove::prison, "menu_prison"},   {opensAbove::arena, "menu_arena"},
    {opensAbove::science, "menu_science"}, {opensAbove::tower, "menu_tower"},
    {opensAbove::guard, "menu_guard"},     {opensAbove::airport, "menu_airport"},
    {opensAbove::unions, "menu_union"},
};

static int lastStageWon()
{
    return MenuGates::progress() - 1;
}

static const NewFeature *newestFeature()
{
    const auto found = std::ranges::find(newFeatures, lastStageWon(), &NewFeature::stage);
    return found == std::end(newFeatures) ? nullptr : found;
}

bool OpenNFuntionManager::isDue()
{
    return newestFeature() && MPlayerPrefs::GetInt("YetShow") != lastStageWon() &&
           !TutorialState::TutorialPlaying;
}

void OpenNFuntionManager::_OnEnable()
{
    if (const NewFeature *opened = newestFeature()) {
        FuntionImage->setSprite(FuntionsSprite.at(size_t(opened - newFeatures)));
        site->show(int(opened - newFeatures));
        feature->set(text(opened->key));
        about->set(text(opened->key + std::string("_about")));
    }
    MPlayerPrefs::SetInt("YetShow", lastStageWon());
}

void OpenNFuntionManager::_OnDisable()
{
    if (const Ref<MainPanelManager> menu = MainPanelManager::Instance())
        menu->town->OpenNewFunction(lastStageWon(), FuntionImage->object());
}
