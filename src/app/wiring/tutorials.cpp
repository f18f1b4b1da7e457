#include "app/wiring/wiring.h"
#include "shell/main_menu/menu_rows.h"
#include "ui/main_menu/main_panel_manager.h"
#include "ui/tutorials/tutorial_step_analy.h"

static std::string buildingOfStep()
{
    const Tutorial *step = TutorialStepAnaly::GetCurrentTutorial();
    return step && !step->needBoxCollider ? step->NameIn3D : "";
}

static const Wiring tutorialWiring(WiredFeature::Battle, [] {
    MenuRows::tutorialBuilding = buildingOfStep;
    TutorialStepAnaly::playingChanged.listen(MainPanelManager::OpenAllTrigger);
});
