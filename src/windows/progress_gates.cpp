#include "windows/progress_gates.h"
#include "data/clock/time_data_manager.h"
#include "data/save/profile.h"
#include "framework/core/state.h"
#include "framework/notice/notices.h"
#include "sdk/common/sdk_host.h"
#include <algorithm>

const ProgressGate *ProgressGate::of(PanelName window, Way from)
{
    using enum PanelName;
    static constexpr ProgressGate gates[] = {
        {WPrisonPanel, opensAbove::prison},
        {ScienceTechnologyPanel, opensAbove::science},
        {PvpSelectPanel, opensAbove::arena},
        {PVPMainPanel, opensAbove::arena, FromMenu},
        {WPyrelleTowerPanel, opensAbove::tower},
        {SparkSelectPanel, opensAbove::tower, FromOtherWindows},
        {WPolicePanel, opensAbove::guard},
        {BossSelectPanel, opensAbove::guard},
        {WorldBossReadyPanel, opensAbove::guard, FromOtherWindows},
        {AirportPanel, opensAbove::airport},
    };
    const auto gate = std::ranges::find_if(gates, [&](const ProgressGate &each) {
        return each.window == window && (each.asked == FromAnywhere || each.asked == from);
    });
    return gate == std::end(gates) ? nullptr : gate;
}

bool ProgressGate::isOpen() const
{
    return PlayerDataManager::Instance().Player.Scene > above;
}

bool isLineUpFull()
{
    return std::ranges::all_of(HubState::ToPlayRoleID, [](int hero) { return hero >= 0; });
}

bool mayChooseArena()
{
    if (!SdkHost::isOnline() || !TimeDataManager::isServerTime) {
        toast("kqe_271");
        return false;
    }
    if (!isLineUpFull())
        confirm("kqe_272");
    return isLineUpFull();
}
