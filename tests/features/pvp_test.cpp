#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/draws.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/store/files.h"
#include "engine/store/places.h"
#include "engine/store/preferences.h"
#include "features/pvp/arena_week.h"
#include "features/pvp/duel.h"
#include "features/pvp/multi_pvp_manager.h"
#include "features/pvp/pc_tester.h"
#include "features/pvp/pvp_virtual_data_send.h"
#include "features/pvp/trio_run.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "inventory/heroes/role_data_manager.h"
#include "sdk/spare/rank_data.h"
#include "stand_in/islanders/islanders.h"
#include "stand_in/pvp/league.h"
#include "support/game_tables.h"
#include "support/local_server.h"
#include "support/publisher.h"
#include "support/window_screen.h"
#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

namespace pvp_test {
using Service = PVPDataManager;
using Trios = MultiPVPManager;

struct Pvp : testing::Test {
    Publisher publisher;
    WindowScreen screen;

    Pvp()
    {
        readGameTables();
        TimeDataManager::setNowTime(DateTime(2024, 1, 3, 10));
    }
    static std::string replyTo(const std::function<void(Service::Answer)> &ask)
    {
        std::string reply;
        ask([&](const std::string &text) { reply = text; });
        Loop::frame(0.1f);
        Loop::frame(0.1f);
        return reply;
    }
    static MyInfo standing()
    {
        return ServerJsonArray::Parse(replyTo([](auto heard) { Service::getPvpRank(1, heard); }))
            .value()
            .myInfo;
    }
};

TEST_F(Pvp, pointsFollowTheDistanceToTheOpponent)
{
    for (const auto &[lead, win, loss] : {std::array{0, 22, -22}, {200, 36, -7}, {-1000, 5, -26}}) {
        EXPECT_EQ(Service::CalculatePVPScore(true, 1000, 1000 + lead), win);
        EXPECT_EQ(Service::CalculatePVPScore(false, 1000, 1000 + lead), loss);
    }
}

TEST_F(Pvp, everyFightCountsOnceWhateverBecomesOfItsReport)
{
    const struct {
        const char *device; // none: the game is killed in the fight
        bool isWin;
    } cases[] = {{"never addPvpScoreT", true},
                 {"refuse addPvpScoreT", true},
                 {"twice addPvpScoreT", true},
                 {"fail addPvpScoreT", true},
                 {nullptr, false}};
    int wins = 0, fights = 0;
    for (const auto &[device, isWin] : cases) {
        const auto rival = RivalTeam::Parse(
            replyTo([&](auto heard) { Service::GetPvpUserData(toText(200001 + 3 * fights), heard); }), "2");
        Service::beginDuel(rival.value().score, standing());
        if (device) {
            publisher.android.script(device);
            Service::reportDuel(isWin, [](const ScoreReply &) {});
            Loop::frame(0.1f);
        }
        wins += isWin, ++fights;
        publisher.android.script("normal addPvpScoreT");
        Loop::frame(31); // an answer is awaited for half a minute
        Service::CheckNotUpload();
        for (int i = 0; i < 20; ++i) // one request leaves in a frame
            Loop::frame(0.1f);
        EXPECT_EQ(standing().total, fights);
        EXPECT_EQ(standing().wins, wins);
        EXPECT_EQ(Service::GetNotUpload(), "");
    }
}

// What the letters of a week's end bring, when the game is opened at these dates, too, after each day.
static std::map<std::string, int> payWith(const std::vector<DateTime> &otherDates)
{
    static int weeks = 0;
    stand_in::Servers servers(Places::dataFolder() + "/week" + toText(++weeks) + ".json");
    const auto ask = [&](auto answer, JavaArguments arguments = {}) {
        return ParseToJson((stand_in::League(servers).*answer)(arguments));
    };
    using stand_in::League;
    for (int day = 3; day <= 8; ++day) { // of January 2024, whose 6th is a Saturday
        Clock::set(DateTime(2024, 1, day, 20).toUnix());
        for (int fight = 0; fight < 3 && day < 8; ++fight) {
            const Json rival = ask(&League::duelTeam, {std::string("200030")});
            ask(&League::duelEnded, {std::string("1"), textOf(rival["data"]["score"])});
            ask(&League::trioTeam);
            ask(&League::trioEnded, {std::string("1")});
        }
        for (const DateTime date : otherDates) {
            Clock::set(date.toUnix());
            ask(&League::heartbeat);
        }
    }
    Clock::set(DateTime(2024, 1, 8, 21).toUnix());
    std::map<std::string, int> goods;
    const Json news = ask(&League::heartbeat);
    for (const Json &letter : news["data"]["mail"]) {
        const Json value = ParseToJson(textOf(letter["value"]));
        for (const Json &each : optArray(value, "data")) {
            const auto parts = split(textOf(each), "_");
            goods[parts.at(1)] += toInt(parts.at(2)).value();
        }
    }
    Clock::release();
    return goods;
}

TEST_F(Pvp, noDateThatWasWrongChangesWhatAWeekBrings)
{
    const auto pay = payWith({});
    EXPECT_GT(pay.at("21"), 0); // honour comes from the weekend alone
    const DateTime nextMonday(2024, 1, 8, 5), nextWeek(2024, 1, 17), nextMonth(2024, 2, 3),
        lastYear(2023, 1, 5);
    for (const auto &dates : std::vector<std::vector<DateTime>>{
             {nextMonday}, {nextWeek}, {nextMonth, nextWeek}, {lastYear}, {nextMonday, lastYear, nextMonth}})
        EXPECT_EQ(payWith(dates), pay) << dates.front().text();
}

TEST_F(Pvp, theLeagueOfAnOlderVersionGoesOn)
{
    const std::string file = Places::dataFolder() + "/older.json";
    ASSERT_TRUE(
        replaceFile(file, R"({"league":{"day":"01/03/2024","grade":1,"pay":{},"run":{"wins":3,"total":4},
        "duels":{"score":40,"wins":2,"total":2,"streak":2},"weekend":{},"lastWeekend":{"wins":9,"total":9},
        "last":{"score":5,"grade":0,"rank":7},"seasons":{},"runs":{}}})"));
    Clock::set(DateTime(2024, 1, 3, 12).toUnix());
    stand_in::Servers servers(file);
    const MyInfo duels = ServerJsonArray::Parse(stand_in::League(servers).ladder({})).value().myInfo,
                 trios = ServerJsonArray::Parse(stand_in::League(servers).lastWeekend({})).value().myInfo;
    Clock::release();
    EXPECT_THAT((std::array{duels.score, duels.wins, duels.level, duels.lastRank, trios.wins, trios.total}),
                testing::ElementsAre(40, 2, 1, 7, 3, 4));
}

TEST_F(Pvp, anotherOpponentIsNeverTheSameAndOneIsKeptUntilTheFight)
{
    const std::string reply = replyTo(Service::GetPvpUserList);
    OpponentChoice first, later;
    Draws::script({1});
    ASSERT_TRUE(first.takeCandidates(reply));
    EXPECT_EQ(first.NeedGold(), 500);
    Draws::script({0});
    ASSERT_TRUE(later.takeCandidates(reply));
    EXPECT_EQ(later.opponent()->uid, first.opponent()->uid);
    EXPECT_FALSE(later.takeCandidates(R"({"status":1,"data":{"list":[],"my_info":{}}})"));

    Service::SaveGold(0);
    const std::string before = first.opponent()->uid;
    Draws::script({1});
    ASSERT_TRUE(first.changeOpponent());
    EXPECT_NE(first.opponent()->uid, before);
}

TEST_F(Pvp, aReplyWithoutATeamCostsNothing)
{
    for (const char *reply :
         {"", "[]", R"({"status":1})",
          R"({"data":{"2":{"ids":[5001],"tids":[5001],"lvs":[1],"sts":[1]},"role_data":{}}})"})
        EXPECT_FALSE(ArenaDuel::begin(reply, {})) << reply;
    EXPECT_EQ(Service::ReadChallengeNum(), 10);
}

TEST_F(Pvp, everyIslanderCanBeFoughtAndTheyReachFarApart)
{
    for (const stand_in::Islander &islander : stand_in::Islander::all()) {
        const auto rival =
            RivalTeam::Parse(replyTo([&](auto heard) { Service::GetPvpUserData(islander.uid, heard); }), "2");
        ASSERT_TRUE(rival) << islander.name;
        ASSERT_TRUE(Service::takeOpponents(*rival));
        for (const PVPEnemyData &slot : Service::EnemyData)
            EXPECT_EQ(slot.roleData->equipments[3] != nullptr, islander.gear > 0) << islander.name;
    }
    EXPECT_GT(stand_in::Islander::all().back().power(), 5 * stand_in::Islander::all().front().power());
}

TEST_F(Pvp, onlySundayKeepsTheWoundsOfTheDayBefore)
{
    const struct {
        int from, to; // of the month; the 6th is a Saturday
        bool keeps;
    } cases[] = {{3, 3, true}, {3, 4, false}, {6, 7, true}, {7, 8, false}, {5, 7, false}, {6, 14, false}};
    for (const auto &[from, to, keeps] : cases) {
        TimeDataManager::setNowTime(DateTime(2024, 1, from));
        Trios::ClearData();
        const auto inSkin = RoleDataManager::CreateRole(5101, 3, 40);
        Trios::beginFight({inSkin});
        Trios::finishFight(false, {{5001, 1234.9f}});
        TimeDataManager::setNowTime(DateTime(2024, 1, to));
        Trios::ClearData();
        const MultiHeroData state = Trios::GetMultiHeros({inSkin})[0];
        EXPECT_EQ(state.HP == 1234, keeps) << from << " to " << to;
        EXPECT_EQ(state.wearCount < 5, keeps) << from << " to " << to;
    }
}

TEST_F(Pvp, chestsOpenWithWinsAndOnlyOnce)
{
    preferences().setInt("MultiBox0", 1);
    preferences().setInt("MultiBox2", 1);
    TrioRun::ReadOldData();
    EXPECT_EQ(MPlayerPrefs::GetString("mgad"), "1_0_1_0");

    TrioRun::MyRankData.wins = 9;
    EXPECT_THAT((std::vector{TrioRun::claim(0), TrioRun::claim(1), TrioRun::claim(1), TrioRun::claim(3)}),
                testing::ElementsAre(false, true, false, false));
    TrioRun::ClearData();
    EXPECT_FALSE(TrioRun::claim(1)); // yesterday's wins
}

TEST_F(Pvp, theGameServerGetsItsFormAndEachCallerItsAnswer)
{
    setenv("no_proxy", "*", 1);
    const Log::Capture log;
    MDebug::AllowLog = true;
    LocalServer server("200", "/", R"({"status":"1"})");
    PCTester &client = Object::make("Client").add<PCTester>();
    client.apiHost = server.host;
    client.channelId = "7", client.appId = "8", client.uid = "9", client.singing = 7654321;

    int first = 0, second = 0;
    std::optional<bool> isStored;
    client.addPvpScore(true, 950, 10, 990, [&](const std::string &) { ++first; });
    client.addPvpScore(true, 950, 10, 990, [&](const std::string &) { ++second; });
    client.GameArchive("a&b", [&](bool success, const std::string &) { isStored = success; });
    PVPVirtualDataSend::Instance().SendPlayerData(); // not a developer
    for (; first + second < 2 || !isStored; usleep(1000))
        Loop::frame(0.01f);

    EXPECT_EQ(server.stopAndTellMethods(), "PPP");
    EXPECT_EQ(second, 1);
    EXPECT_TRUE(*isStored);
    EXPECT_THAT(server.requests,
                testing::AllOf(testing::HasSubstr("POST /astandroid/pvp1AddScore "),
                               testing::HasSubstr("data=a%26b"),
                               testing::HasSubstr(
                                   "channel_id=7&app_id=8&guid=9&version=1.0&unlock=1&singing=7654321"
                                   "&versionCode=10&is_win=1&rival_score=950&max_count=10&my_score=990")));
    EXPECT_THAT(log.text, testing::AllOf(testing::HasSubstr("pvp1AddScore"),
                                         testing::Not(testing::HasSubstr("7654321"))));
}

TEST_F(Pvp, seedingWritesFiftyPlayersWhoCanBeFought)
{
    std::map<std::string, std::string> dataByUid;
    Http::standIn = [&](const std::string &, const Http::Form &form) {
        dataByUid[form.at(2).second] = form.back().second;
        return Http::Answer{200, ""};
    };
    HubState::AllowTestButton = true;
    Object::make("Client").add<PCTester>();
    PVPVirtualDataSend::Instance().SendPlayer3V3Data();
    Loop::frame(0.1f);

    ASSERT_EQ(dataByUid.size(), 50u);
    EXPECT_EQ(dataByUid.begin()->first, "10010");
    const Json record = ParseToJson(dataByUid.at("10059"));
    const auto rival = RivalTeam::Parse(textOf({{"data", {{"3", record["3"]}, {"role_data", record}}}}), "3");
    EXPECT_EQ(rival.value().heroes[2]->Quality, 5);
}

TEST(RankBoard, hasThePlayerAndTheOthers)
{
    const auto board = LRankData::Parse(
        R"({"data":{"time":90,"count":2,"myrank":{"score":5,"rank":2},"rank":[{"uid":"4","nickname":"Ann","score":9,"rank":1}]}})");
    EXPECT_EQ(board.value().mSelf->nickName, "我");
    EXPECT_EQ(board->rankUsers.at(0).score, "9");
    EXPECT_FALSE(LRankData::Parse("{}"));
}
} // namespace pvp_test
