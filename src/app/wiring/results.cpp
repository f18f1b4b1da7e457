#include "app/wiring/wiring.h"
#include "features/results/level_modes.h"
#include "ui/battle/story/dialogue_system.h"
#include "ui/heroes/improve_power_manager.h"

static void tellEndOfStage()
{
    DialogueSystem::PlayDialougue(DialogueSystem::AfterFight); // the show of the result waits
}

static const Wiring resultsWiring(WiredFeature::Battle, [] {
    FightEvents::storyGoesOn.listen(tellEndOfStage);
    LineUp::powerRose.listen(ImprovePowerManager::OnShow);
});
