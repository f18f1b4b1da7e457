#include "app/wiring/wiring.h"
#include "features/stages/story.h"
#include "inventory/heroes/line_up.h"
#include "ui/battle/story/dialogue_system.h"
#include "ui/heroes/improve_power_manager.h"

static void tellEndOfStage()
{
    DialogueSystem::PlayDialougue(DialogueSystem::AfterFight); // the show of the result waits
}

static const Wiring resultsWiring(WiredFeature::Battle, [] {
    Story::goesOn.listen(tellEndOfStage);
    LineUp::powerRose.listen(ImprovePowerManager::OnShow);
});
