#include "stand_in/publisher/calendar.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/text/numbers.h"
#include "sdk/common/service_dates.h"
#include "stand_in/publisher/servers.h"
#include <nlohmann/json.hpp>

namespace stand_in {

std::string serverTime()
{
    return serviceTime(DateTime::fromUnix(Clock::seconds()));
}

std::string serverDay()
{
    return serviceDay(DateTime::fromUnix(Clock::seconds()));
}

// It holds no "/" but its own.
static std::string period(DateTime begin, DateTime end)
{
    const auto written = [](DateTime time) {
        return toText(time.year()) + "-" + toText(time.month()) + "-" + toText(time.day()) +
               time.text().substr(10);
    };
    return written(begin) + "/" + written(end);
}

void addEventPeriods(Json &parameters, DateTime now)
{
    static constexpr const char *festivals[] = {"WinterFestival",     "SpringFestival", "MayFestival",
                                                "DragonBoatFestival", "SummerFestival", "FireworksFestival"};
    constexpr int fortnight = 14, count = int(std::size(festivals));
    const DateTime firstMonday(1970, 1, 5);
    const int turn = std::max(0, (now - firstMonday).days()) / fortnight;

    // The coming ones too, for a game that runs over the change. A period is open between its ends: so it begins
    // a second early, or none would run at the midnight between two.
    const auto monday = [&](int each) { return firstMonday.addDays(each * fortnight); };
    for (int each = turn; each < turn + count; ++each)
        parameters[festivals[each % count]] = period(monday(each).addSeconds(-1), monday(each + 1));
    parameters["Xendrel"] = period(monday(turn).addDays(-1), monday(turn + 2)); // its window tells both days
    parameters["PushAfterDays"] = 1;
}

std::string Servers::activities(const JavaArguments &)
{
    static constexpr std::pair<const char *, const char *> titles[] = {
        {"The Harbour Gazette", "港湾小报"},
        {"Lantern painting contest", "彩绘灯笼大赛"},
        {"Ask the keeper", "守灯人答疑"}};
    Json list = Json::array();
    for (const auto &[english, chinese] : titles)
        list.push_back({{"image", ""},
                        {"id", toText(list.size() + 1)},
                        {"type", 1},
                        {"small_type", 1},
                        {"content", Device::language() == "zh" ? chinese : english},
                        {"url", ""},
                        {"reward", ""},
                        {"site", ""}});
    return textOf({{"status", 1}, {"data", list}});
}

} // namespace stand_in
