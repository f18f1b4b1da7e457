#include "app/wiring/server_save.h"
#include "app/wiring/wiring.h"
#include "features/pvp/duel.h"
#include "features/pvp/multi_pvp_manager.h"
#include "features/pvp/rankings.h"
#include "features/pvp/trio_run.h"
#include "sdk/common/open_requests.h"
#include "shell/main_menu/menu_rows.h"
#include "ui/main_menu/main_panel_manager.h"

static const Wiring pvpWiring(WiredFeature::Pvp, [] {
    MenuRows::facts[MenuFact::RankingsDot] = RankWorship::isLeft;
    RankWorship::worshipped.listen(MainPanelManager::UpdateRedPoint);
    Wiring::everyDay[DailyReset::TeamArena] = MultiPVPManager::beginDay;
    Wiring::oldSaves[OldSave::TeamArena] = TrioRun::ReadOldData;
    OpenRequests::due.listen(PVPDataManager::CheckNotUpload);
    OpenRequests::due.listen(MultiPVPManager::settleFights);
    ServerSaveManager::teamArenaLineUp = MultiPVPManager::GetPlayRoleList;
});
