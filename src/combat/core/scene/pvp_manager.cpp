/*
 * Brings a fight between players from loading to its countdown, by a check each frame. Once
 * loading is over, the stored opponents are placed as enemies of the boss type, one time, guarded
 * by isInit. In the Show state it then waits until opponents and heroes all stand idle, puts aside
 * or automates those the player does not control, and opens the countdown. If nobody could be
 * placed, the fight is won as soon as it runs.
 */
#include "combat/core/scene/pvp_manager.h"

#include "combat/core/actors/enemy.h"
#include "combat/core/actors/player.h"
#include "combat/core/actors/role_info.h"
#include "combat/core/rules/fight.h"
#include "combat/core/scene/level_manager.h"
#include "combat/core/scene/placing.h"
#include "combat/core/scene/player_manager.h"
#include "combat/ports/battle_hud.h"
#include "data/stages/fight_setup.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/log.h"
#include "framework/core/m_debug.h"
#include "inventory/heroes/rows.h"

#include <algorithm>

COMPONENT(PvPManager)

void PvPManager::frame()
{
    if (!isInit && combat::gameState() == GameState::Loading && !GameManager::Instance().isLoading) {
        isInit = true;
        placeOpponents();
    } else if (combat::gameState() == GameState::Show && allStandReady()) {
        // The test for an empty list below also asks for isInit, because the list is empty before
        // the placing too.
        startFight();
    } else if (isInit && roleList.empty() && combat::isRunning()) {
        LevelManger::Instance->GameWin(); // nobody came
    }
}

void PvPManager::placeOpponents()
{
    // A slot without data, row or template is skipped, so an index in roleList need not be the
    // slot. With slots 0 and 2 filled, roleList[1] gets MutilPVPid 2.
    for (int slot = 0; slot < int(PvpState::EnemyData.size()); ++slot) {
        const auto &stored = PvpState::EnemyData[slot].roleData;
        const auto row = stored ? HeroRows::FindRoleNotClone(stored->RoleID) : nullptr;
        const Ref<Object> pattern = row ? actorTemplate(row->RoleModel) : nullptr;
        if (!pattern)
            continue;
        MDebug::Log(row->RoleModel);
        const bool hasPoint = slot < int(points.size()) && points[slot];
        if (!hasPoint)
            Log::error("the scene " + Scene::name() + " has too few points for opponents");
        // Without a point of its own the opponent appears at the manager's place, so the fight can
        // still go on.
        const Object &point = hasPoint ? *points[slot] : object();

        RoleInfo &info = placeActor(*pattern, point.position(), point.rotation());
        info.roleType = EnumRoleType::Boss;
        info.RoleID = row->RoleID;
        info.Init();
        roleList.push_back(info.get<Enemy>());
        roleList.back()->MutilPVPid = slot;
    }
    PvpRole = roleList.empty() ? nullptr : roleList.front();
    id = 0;
}

bool PvPManager::allStandReady() const
{
    const auto opponentIsReady = [](const Ref<Enemy> &enemy) {
        return enemy->object().isActive() && enemy->state == EnemyStateType::Idle;
    };
    const auto heroIsReady = [](const Ref<Player> &hero) {
        return hero->object().isActive() && hero->stateType == PlayerStateType::Idle;
    };
    // An empty list counts as ready, so when no opponent was placed the heroes alone decide.
    return std::ranges::all_of(roleList, opponentIsReady) &&
           std::ranges::all_of(PlayerManager::Instance->roleList, heroIsReady);
}

// One against one, the others wait out of sight; in a team fight they fight by themselves.
void PvPManager::startFight()
{
    const LevelType type = LevelManger::Instance->levelType;
    for (const Ref<Player> &hero : PlayerManager::Instance->roleList) {
        // The controlled hero is left as it is: visible and under the player's hand.
        if (hero == PlayerManager::curPlayer)
            continue;
        if (type == LevelType::PVP)
            hero->object().setActive(false);
        else
            hero->automatic = true;
    }
    // PvpRole stays on the field; in a team fight nobody on this side is hidden.
    for (const Ref<Enemy> &opponent : roleList)
        if (type != LevelType::MultiPvP && opponent != PvpRole)
            opponent->object().setActive(false);

    if (type == LevelType::PVP)
        hud().OpenPVPCountDown();
    else
        hud().OpenMultiPVPCountDown();
}
