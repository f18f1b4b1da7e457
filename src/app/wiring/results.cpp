#include "app/wiring/wiring.h"
#include "combat/core/actors/player.h"
#include "combat/core/actors/role_info.h"
#include "combat/core/scene/player_manager.h"
#include "combat/ports/hub_port.h"
#include "features/modes/guard/guard.h"
#include "features/pvp/duel.h"
#include "features/pvp/multi_pvp_manager.h"
#include "features/results/outcome.h"
#include "features/stages/story.h"
#include "framework/core/state.h"
#include "inventory/heroes/power_news.h"
#include "inventory/stages/fight_state.h"
#include "shell/hub/ui_game_manager.h"
#include "shell/main_menu/menu_rows.h"
#include "ui/battle/story/dialogue_system.h"
#include "ui/heroes/improve_power_manager.h"
#include "windows/ui_manager_base.h"

static FightReport reportOfTeam()
{
    FightReport report{PlayerManager::coins, {}};
    for (const Ref<Player> &hero : PlayerManager::Instance->roleList)
        report.survived.push_back(hero && hero->roleInfo->curHp > 0);
    return report;
}

static std::map<int, float> healthOfTeam()
{
    std::map<int, float> health;
    for (const auto &[hero, fighter] : PlayerManager::fighters())
        health[hero] = fighter->curHp;
    return health;
}

// All that a fight changes is booked, and saved, in the frame in which it is decided. The heroes who cheer
// and the windows that follow only show it.
static void settleFight(bool isWon)
{
    if (GameManager::Instance().isLoading) // the player has left already
        return;
    switch (HubState::gameType) {
    case GameType::PVP:
        return ArenaDuel::finish(isWon);
    case GameType::MultiPvp:
        return MultiPVPManager::finishFight(isWon, healthOfTeam());
    case GameType::Guard:
        return Guard::settle(HudState::GetItemInGame, PlayerManager::Instance->bossmoney);
    case GameType::Normal:
    case GameType::渊魔兽挑战:
        if (isWon)
            LatestFight::victory = Victory::settle(reportOfTeam());
        else
            LatestFight::missed = settleDefeat();
        return;
    default: // lessons and shows count for nothing
        return;
    }
}

static const Wiring resultsWiring(WiredFeature::Battle, [] {
    HubPort::decided.listen(settleFight);
    PowerNews::waits.listen(ImprovePowerManager::tellWhenFree);
    PowerNews::powerRose.listen(ImprovePowerManager::OnShow);
});
