#include "stand_in/publisher/calendar.h"
#include "engine/core/messages.h"
#include "engine/core/time.h"
#include "engine/draw/painter.h"
#include "engine/draw/picture.h"
#include "engine/text/numbers.h"
#include "engine/ui/icon.h"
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

// Festivals take turns, each for a fortnight from a Monday on.
static constexpr int fortnight = 14;

// Those of the season: one for every second turn, so that none follows itself.
static const char *festivalOf(DateTime lastDay, int turn)
{
    const int month = lastDay.month();
    if (turn % 2 == 0)
        return month <= 2 || month >= 11 ? "WinterFestival" : month <= 6 ? "MayFestival" : "SummerFestival";
    return month == 1 || month >= 9 ? "FireworksFestival"
           : month <= 4             ? "SpringFestival"
                                    : "DragonBoatFestival";
}

static DateTime firstMonday()
{
    return {1970, 1, 5};
}

void addEventPeriods(Json &parameters, DateTime now, std::int64_t daysKnown)
{
    constexpr int festivalsAfterDays = 3, heroEventAfterDays = 5;
    // A period is never shortened: with another one its record would begin anew.
    const auto waits = [&](DateTime begin, int days) {
        return daysKnown < days && begin < now.addDays(days - int(daysKnown));
    };

    const int turn = std::max(0, (now - firstMonday()).days()) / fortnight;

    // The coming ones too, for a game that runs over the change. A period is open between its ends: so it
    // begins a second early, or none would run at the midnight between two.
    const auto monday = [&](int each) { return firstMonday().addDays(each * fortnight); };
    constexpr int turnsOfYear = 27;
    for (int each = turn; each < turn + turnsOfYear; ++each)
        if (const char *festival = festivalOf(monday(each + 1).addDays(-1), each);
            !parameters.contains(festival) && !waits(monday(each), festivalsAfterDays))
            parameters[festival] = period(monday(each).addSeconds(-1), monday(each + 1));

    // In winter the loading pages celebrate, too.
    parameters["LoadingKey"] =
        int(festivalOf(monday(turn + 1).addDays(-1), turn) == std::string_view("WinterFestival"));

    // The hero event runs for four weeks and rests for two. Its window tells both days.
    const int heroEvent = turn - (turn + 2) % 3;
    if (!waits(monday(heroEvent), heroEventAfterDays))
        parameters["Xendrel"] = period(monday(heroEvent).addDays(-1), monday(heroEvent + 2));
}

// --- News

namespace {
// It comes up by itself on its day of each festival, from 0, in the windows that `site` names:
// "window_2_stage from which".
struct News {
    int day;
    const char *site, *picture;
    unsigned low, high; // colours of its banner
};
}

static constexpr News news[] = {
    {5, "6_2_24", "newspaper", 0x1F6FC4, 0x8ED2FF}, // the gazette, at the airport
    {0, "1_2_28", "fireworks", 0x5A2FA0, 0xF09AE0}, // the festivals, at the menu
    {2, "2_2_28,4_2_28,5_2_28", "candle", 0xB8601A,
     0xFFD678}, // the keeper, at the stages, the tower and the guard
};
static constexpr std::string_view banners = "https://news.lantern-isles.invalid/";

std::string Servers::activities(const JavaArguments &)
{
    toldNewsOn = serverDay();
    const int today = (DateTime::fromUnix(Clock::seconds()) - firstMonday()).days() % fortnight;
    Json list = Json::array();
    for (int id = 1; id <= int(std::size(news)); ++id)
        list.push_back({{"image", std::string(banners) + toText(id)},
                        {"id", toText(id)},
                        {"type", 1},
                        {"small_type", 1},
                        {"content", translate("news_" + toText(id))},
                        {"url", ""},
                        {"reward", ""},
                        {"site", hasNews && news[id - 1].day == today ? news[id - 1].site : ""}});
    return textOf({{"status", 1}, {"data", list}});
}

// For a game that is left open over midnight: it asks only once.
void Servers::tellNewsOfTheDay()
{
    if (toldNewsOn.empty() || toldNewsOn == serverDay())
        return;
    Messages::send("SDKManager", "OnGotActivityPageData", activities({}));
    Messages::send("SDKManager", "onGotPackageListData", packages({})); // an event may have begun anew
}

std::shared_ptr<const Picture> Servers::banner(const std::string &address)
{
    const int id = address.starts_with(banners) ? toInt(address.substr(banners.size())).value_or(0) : 0;
    if (id < 1 || id > int(std::size(news)))
        return nullptr;
    constexpr float width = 520, height = 316;
    const News &shown = news[id - 1];
    const auto picture = std::make_shared<Picture>(int(width), int(height));
    Painter painter(*picture);
    painter.box({0, 0, width, height},
                {.radius = 20, .fill = {Color::hex(shown.high), Color::hex(shown.low)}, .rim = {}});
    paintIcon(painter, {(width - 250) / 2, 62, 250, 250}, shown.picture);
    painter.finish();
    return picture;
}

std::string Servers::webPage(const std::string &address)
{
    constexpr std::string_view before = "&id=";
    const size_t id = address.find(before) + before.size();
    return translate("news_" + address.substr(id, address.find('&', id) - id) + "_page");
}

} // namespace stand_in
