#include "stand_in/publisher/calendar.h"
#include "engine/core/time.h"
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
    constexpr int pages = 3;
    Json list = Json::array();
    for (int id = 1; id <= pages; ++id)
        list.push_back({{"image", ""},
                        {"id", toText(id)},
                        {"type", 1},
                        {"small_type", 1},
                        {"content", translate("news_" + toText(id))},
                        {"url", ""},
                        {"reward", ""},
                        {"site", ""}});
    return textOf({{"status", 1}, {"data", list}});
}

std::string Servers::webPage(const std::string &address)
{
    constexpr std::string_view before = "&id=";
    const size_t id = address.find(before) + before.size();
    return translate("news_" + address.substr(id, address.find('&', id) - id) + "_page");
}

} // namespace stand_in
