#pragma once
#include "data/save/profile.h"
#include "data/save/records.h"
#include "data/tables/data_manager.h"
#include "engine/core/log.h"
#include "engine/text/numbers.h"
#include "inventory/goods_entry.h"
#include "inventory/heroes/role_data_manager.h"
#include "inventory/stats.h"
#include "support/game_tables.h"
#include "support/new_run.h"

constexpr int pim = 5001;

// Each part is a run of the game on what the runs before it saved.
class GearTest : public testing::Test {
protected:
    static void SetUpTestSuite() { readGameTables(); }
    static void start(const std::function<void()> &part)
    {
        inNewRun([&] {
            const Log::Capture quiet;
            PlayerDataManager::Instance().Player.Level = 40;
            part();
        });
    }
    static std::shared_ptr<HeroData> hero()
    {
        RoleDataManager &roles = RoleDataManager::Instance();
        if (!roles.IsOwnRole(pim))
            roles.RoleActivation(pim, 30, 3);
        return roles.FindRoleInRolelist(pim);
    }
};

// All pieces of a list, as they are saved: with their levels and their attributes.
template<class Pieces> std::string textOf(const Pieces &pieces)
{
    std::string text;
    for (const GoodsSaveData &record : recordsOf(pieces))
        text += record.ToString() + ' ';
    return text;
}

inline std::string statsText(const FightAttribute &stats)
{
    std::string text;
    for (const auto stat : FightAttribute::all)
        text += toText(stats.*stat) + ' ';
    return text;
}
