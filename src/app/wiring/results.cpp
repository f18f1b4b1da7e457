#include "app/wiring/wiring.h"
#include "engine/core/time.h"
#include "features/results/level_modes.h"
#include "ui/battle/story/dialogue_system.h"
#include "ui/heroes/improve_power_manager.h"

static void tellEndOfStage()
{
    Time::scale = 0; // the show of the result waits
    DialogueSystem::PlayDialougue(DialogueSystem::AfterFight, [] { Time::scale = 1; });
}

static const Wiring resultsWiring(WiredFeature::Battle, [] {
    FightEvents::storyGoesOn.listen(tellEndOfStage);
    LineUp::powerRose.listen(ImprovePowerManager::OnShow);
});
