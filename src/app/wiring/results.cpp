#include "app/wiring/wiring.h"
#include "combat/core/actors/role_info.h"
#include "combat/core/scene/player_manager.h"
#include "combat/ports/hub_port.h"
#include "features/pvp/duel.h"
#include "features/pvp/multi_pvp_manager.h"
#include "features/stages/story.h"
#include "inventory/heroes/line_up.h"
#include "ui/battle/story/dialogue_system.h"
#include "ui/heroes/improve_power_manager.h"

static void tellEndOfStage()
{
    DialogueSystem::PlayDialougue(DialogueSystem::AfterFight); // the show of the result waits
}

static std::map<int, float> healthOfTeam()
{
    std::map<int, float> health;
    for (const auto &[hero, fighter] : PlayerManager::fighters())
        health[hero] = fighter->curHp;
    return health;
}

// All that a fight changes is booked, and saved, in the frame in which it is decided. The heroes who cheer and
// the windows that follow only show it.
static void settleFight(bool isWon)
{
    if (GameManager::Instance().isLoading) // the player has left already
        return;
    if (HubState::gameType == GameType::PVP)
        ArenaDuel::finish(isWon);
    else if (HubState::gameType == GameType::MultiPvp)
        MultiPVPManager::finishFight(isWon, healthOfTeam());
}

static const Wiring resultsWiring(WiredFeature::Battle, [] {
    HubPort::decided.listen(settleFight);
    Story::goesOn.listen(tellEndOfStage);
    LineUp::powerRose.listen(ImprovePowerManager::OnShow);
});
