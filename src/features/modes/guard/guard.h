#pragma once
#include "features/modes/common/mode_team.h"
#include "inventory/goods_info.h"
#include "inventory/heroes/roster.h"

// Who may stand guard on a day of the week.
struct GuardDay {
    AttributeEnum attribute;
    int attributeId; // 0: everybody
    const char *name;

    static const GuardDay &of(int weekday); // Sunday is 0
    HeroRoster::Heroes CanCholicedHeroList() const;
};

// The guard: one boss after another against the clock. A fight takes an entry when it ends, and pays what was
// picked up, however it ends. The line-up window, WSetTeamManager, inherits this.
struct Guard {
    static constexpr const char *SAVE_POLICE_DATA = "police";
    static constexpr int level = 400, vipOfSecondEntry = 4;

    static inline int weekday = 0; // whose rule holds: set whenever the guard's window is shown
    static inline ModeTeam policeHeroDataList;

    static int GetRemainTimes();
    static int todayPolice(); // 1: a fight has ended today
    static void ReduceTimes();
    static void ClearData(); // a new day
    static void OnVIPUp();   // from now on, a VIP level that brings a second entry gives it today
    static bool CanShowRedpoint();

    static const char *whyNotStart();
    static void settle(const std::vector<GoodsInfo> &pickedUp, int bossmoney);
    static inline int paidGold = 0; // by the latest fight
};
