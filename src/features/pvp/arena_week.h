#pragma once
#include "engine/text/dates.h"
#include <string>

// The calendar of both arenas, by the trusted clock. A season is a week from Monday; its last hour belongs to
// the settlement.
struct ArenaWeek {
    static bool isWeekend();
    static DateTime trioRun(); // the first day of that of three against three: today, or Saturday
    static bool isSettling();  // nobody can fight then
    static bool CheckTime();   // the same, and then the player is told
    static std::string timeLeftText(int lastHour); // until that hour of Sunday ends

    // Whether the player's account can ask for a fight now. If not, the player is told why.
    static bool isOpenToAccount();
};

namespace pvp {
inline constexpr int RANK_ERROR_CODE = 10008, versionErrorCode = 10004, candidatesErrorCode = 10005,
                     rivalErrorCode = 10006;

// The words for an answer that cannot be used.
std::string accountFailure(const char *whatKey = "pvp_66", int code = RANK_ERROR_CODE);
std::string serviceFailure(int code);
} // namespace pvp
