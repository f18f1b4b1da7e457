#include "app/wiring/server_save.h"
#include "app/wiring/wiring.h"
#include "features/pvp/duel.h"
#include "features/pvp/multi_pvp_manager.h"
#include "features/pvp/rankings.h"
#include "features/pvp/trio_run.h"
#include "shell/main_menu/menu_rows.h"
#include "ui/main_menu/main_panel_manager.h"

static const Wiring pvpWiring(WiredFeature::Pvp, [] {
    MenuRows::facts[MenuFact::RankingsDot] = RankWorship::isLeft;
    RankWorship::worshipped.listen(MainPanelManager::UpdateRedPoint);
    Wiring::everyDay[DailyReset::ArenaTries] = PVPDataManager::ClearTodayPVPTimes;
    Wiring::everyDay[DailyReset::ArenaPurchases] = ChallengeShop::ClearData;
    Wiring::everyDay[DailyReset::Rankings] = RankWorship::ClearData;
    Wiring::everyDay[DailyReset::TeamArena] = TrioRun::ClearData;
    Wiring::oldSaves[OldSave::TeamArena] = TrioRun::ReadOldData;
    ServerSaveManager::teamArenaLineUp = MultiPVPManager::GetPlayRoleList;
});
