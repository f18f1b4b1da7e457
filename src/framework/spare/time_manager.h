// Texts of the device's own clock, and spans written as "hours.minutes.seconds". What must
// not be fooled by a changed device clock asks TimeDataManager.
#pragma once

#include <string>
#include <string_view>

enum class CurrentTime { Year = 0, Month, Day, Hour, Minute, Second, Millisecond, Date, Time };

class TimeManager {
public:
    // Two digits of the asked part; hours are those of a 12-hour clock.
    static std::string getCurrentTime(CurrentTime ct);
    static int getTodayOfYear();

    // "1.02.05" is 3725, "2.05" is 125.
    static int ConvertToSceond(std::string_view time);
    // 3725 is "01.02.05".
    static std::string ConvertToString(int seconds);
    static int getDifftime(std::string_view startTime, std::string_view endTime);
};
