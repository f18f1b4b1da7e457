/*
 * Finds an opponent's place in the arena line-up by hero id, passing over the places without a
 * hero.
 */
#include "data/stages/fight_setup.h"

#include "data/tables/rows/heroes.h"
#include "framework/core/m_debug.h"

int PvpState::GetPVPEnemyID(int roleId)
{
    for (int place = 0; place < int(EnemyData.size()); ++place)
        if (EnemyData[place].roleData && EnemyData[place].roleData->RoleID == roleId)
            return place;
    MDebug::LogError("PVPEnemyData中没有此ID", roleId);
    return 0;
}
