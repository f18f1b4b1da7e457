#include "combat/props/triggers.h"
#include "combat/core/actors/player.h"
#include "combat/core/actors/role_info.h"
#include "combat/core/rules/fight.h"
#include "combat/core/scene/level_manager.h"
#include "combat/core/scene/player_manager.h"
#include "combat/ports/battle_hud.h"
#include "combat/ports/hub_port.h"
#include "data/tables/rows/heroes.h"
#include "framework/core/m_debug.h"
#include "inventory/heroes/roster.h"

COMPONENT(TransTrg)

// The HUD stays for the next scene, where the hero arrives in the plain form.
static void leaveForms(Player &hero)
{
    if (hero.roleInfo->isTrans)
        hero.showPlainButtons();
    if (hero.isRobot && !PlayerManager::Instance->IsTest)
        hero.RobotRest();
    hud().ClearBuff();
}

void TransTrg::triggerEntered(Collider &other)
{
    Player *hero = other.object().tag == "Player" ? other.get<Player>() : nullptr;
    if (!hero || hero->isDead || combat::gameState() == GameState::Loading)
        return;
    if (PlayerManager::curPlayer != hero)
        return hero->object().setActive(false);

    PlayerManager::willShow = false;
    if (hero->roleInfo->haveSerialModel) {
        PlayerManager::curModel = hero->roleInfo->curModel;
        MDebug::Log(std::to_string(PlayerManager::curModel) + "jump scve");
    }
    for (const Ref<Player> &each : PlayerManager::Instance->roleList)
        PlayerManager::CurModels[each->roleInfo->RoleID] = each->roleInfo->curModel;
    combat::setGameState(GameState::Loading);
    GameManager::Instance().isLoading = true;
    HubPort::wentOn(LevelManger::Instance->jumpScene);

    leaveForms(*hero);
    for (const Ref<Player> &each : PlayerManager::Instance->roleList)
        if (const auto owned = HeroRoster::Instance().FindRoleInRolelist(each->roleInfo->RoleID))
            owned->CurrentHP = each->roleInfo->curHp;
}
