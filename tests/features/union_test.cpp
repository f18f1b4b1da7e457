/*
 * Runs the union features against a service that works out each reply at once but keeps it until a
 * test hands it over, so that answers can come late, twice, damaged or not at all. The fixture
 * installs that service, loads the tables and grants diamonds, and most tests then compare the
 * diamond balance before and after. Requests collect in held, while kept is the service's own
 * record, which tests read or alter directly. Some requests leave only when a loop frame runs, so
 * the helpers run one before they look into held.
 */
#include "data/clock/time_data_manager.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/union.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/time.h"
#include "engine/web/http.h"
#include "features/daily/achievements/achievement_data_manager.h"
#include "features/union/benefits.h"
#include "features/union/union_seeder.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "inventory/pay.h"
#include "stand_in/union/unions.h"
#include "support/game_tables.h"
#include "support/publisher.h"
#include "support/window_screen.h"
#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

namespace union_test {

// The unions, whose answers wait until the test delivers them.
struct HeldService final : LAllianceInf {
    // Passed to every answer call, so it carries what the service remembers from one request to
    // the next.
    Json kept = Json::object();
    std::vector<std::pair<Callback, std::string>> held;

    void request(Text operation, const Arguments &arguments, Callback callback) override
    {
        // The answer is worked out on arrival, so kept may already have changed while the player
        // knows nothing. Dropping the pair from held therefore plays an action that was booked but
        // whose answer was lost.
        held.emplace_back(callback, stand_in::Unions::answer(kept, operation, arguments));
    }
};

struct Union : testing::Test {
    Publisher publisher;
    WindowScreen screen;
    // The constructor hands ownership to mAllianceAPI. This pointer only gives the tests access to
    // held and kept and must not be deleted here.
    HeldService *service = new HeldService;

    Union()
    {
        readGameTables();
        // Game time is held apart from Clock and starts equal to it here. Tests that move one of
        // them leave the other where it was.
        TimeDataManager::setNowTime(DateTime::fromUnix(Clock::seconds()));
        LAllianceAPI::mAllianceAPI.reset(service);
        ItemsManager::Instances().AddItems(Currencies::Diamond, 10'000);
    }
    static int diamonds() { return ItemsManager::Instances().GetItems(Currencies::Diamond); }
    void deliver()
    {
        do {
            // The list is emptied before the callbacks run, because a callback may send a new
            // request, which would otherwise grow the vector during the loop. Such requests are
            // answered in the next round, until a frame brings no more.
            for (const auto &[callback, reply] : std::exchange(service->held, {}))
                callback(reply);
            Loop::frame(0); // what waits for its note goes out
        } while (!service->held.empty());
    }
    // Asks, and gives what waits for its answer then.
    std::pair<LAllianceInf::Callback, std::string> asked(const std::function<void()> &ask)
    {
        ask();
        Loop::frame(0);
        // Takes the first reply and drops any others, also those left from earlier requests. If
        // nothing was sent, at(0) throws and the test fails.
        return std::exchange(service->held, {}).at(0);
    }
    void join(int id)
    {
        // The id is assigned before the request is built, so the player counts as a member of this
        // union even while the answer is out.
        UnionManager::ApplyJoinUnion(UnionMembership::MyUnionID = id, 99'999, unions::logReply);
        deliver();
    }

    // Nothing moves while the answer is out, or for a bad one; the true one counts once.
    void expectSettledOnce(const std::function<void()> &ask, int gain)
    {
        const int before = diamonds();
        // The first request stays open through all the bad answers below. Its own reply is used
        // only at the end.
        const auto [late, truth] = asked(ask);
        // In turn: nothing, no JSON, a list instead of an object, no status, a status without
        // data, a status of the wrong type, a refusal, and the true reply cut in half.
        for (const std::string &bad :
             {std::string(), std::string("<html>"), std::string("[1]"), std::string("{}"),
              std::string(R"({"status":1})"), std::string(R"({"status":"yes","data":[]})"),
              std::string(R"({"status":4001,"msg":"No","data":[]})"), truth.substr(0, truth.size() / 2)}) {
            // Each bad text answers a fresh request, so this also shows that a bad answer does not
            // block the next attempt.
            asked(ask).first(bad);
            EXPECT_EQ(diamonds(), before) << bad;
        }
        late(truth);
        // The repeated answer must change nothing: with a gain of -2000, a balance of 10,000 goes
        // to 8,000 and stays there.
        late(truth);
        EXPECT_EQ(diamonds(), before + gain);
    }
};

TEST_F(Union, foundingIsPaidOnceAndOnlyWhenConfirmed)
{
    expectSettledOnce([] { UnionFounding::found("Wicks", "hz_01", [](bool) {}); }, -2000);
}

TEST_F(Union, aFoundingWithoutItsAnswerIsPaidWhenTheUnionShows)
{
    const auto [late, truth] = asked([] { UnionFounding::found("Wicks", "hz_01", [](bool) {}); });
    UnionInof founded = UnionJsonSingle::Parse(truth).info;
    // Only a union owned by the player can be recognized as the one founded.
    founded.ownerId = unions::ownUid();
    // One diamond short of the price of 2000, so recognizing the union takes nothing yet and the
    // debt stays open.
    ItemsManager::Instances().SetItems(Currencies::Diamond, 1999); // spent meanwhile
    UnionFounding::recognize(founded);
    EXPECT_EQ(diamonds(), 1999);
    ItemsManager::Instances().SetItems(Currencies::Diamond, 5000);
    // The first visit takes 2000 of the 5000. The second visit and the late answer find the
    // founding settled, which leaves 3000.
    for (int visit = 0; visit < 2; ++visit)
        UnionFounding::recognize(founded);
    late(truth);
    EXPECT_EQ(diamonds(), 3000);
}

TEST_F(Union, aRefusedFounderPaysNothingForTheUnionOfOthers)
{
    const int before = diamonds();
    // The reply to this founding is still held and reaches its callback in the deliver of the join
    // below.
    UnionFounding::found("Lamplighters", "hz_01", [](bool) {});
    join(1001);
    UnionMembership::RefreshUnionUI();
    deliver();
    // Now the player owns a union without having founded it. Ownership alone must not be taken for
    // an unpaid founding.
    UnionMembership::unionInfo.value().ownerId = unions::ownUid(); // handed over
    UnionFounding::recognize(*UnionMembership::unionInfo);
    EXPECT_EQ(diamonds(), before);
}

TEST_F(Union, theGiftIsPaidOnceAndOnlyWhenConfirmed)
{
    join(1001);
    const GroupShop gift = UnionShop::giftShop();
    const int before = diamonds();
    // Buying takes two requests: the first fetches figures, and handing those over sends the
    // purchase itself, whose reply is kept back as truth.
    const auto [told, figures] = asked(UnionShop::buyGift);
    const auto [late, truth] = asked([&] { told(figures); });
    // A second press while the purchase is open must not lead to a second payment, even when all
    // that it sends is answered.
    UnionShop::buyGift(); // is under way
    deliver();
    EXPECT_EQ(diamonds(), before);
    // The same answer twice must cost once and lower the limit by one, not by two.
    for (int answers = 0; answers < 2; ++answers)
        late(truth);
    EXPECT_EQ(diamonds(), before - gift.cost);
    EXPECT_EQ(UnionShop::giftShop().limit, gift.limit - 1);
    EXPECT_TRUE(UnionTasks::isClaimable(UnionTasks::Purchase));
}

TEST_F(Union, aGiftWhoseAnswerWasLostIsNotAskedForAgain)
{
    join(1001);
    const int before = diamonds(), cost = UnionShop::giftShop().cost;
    const auto [told, figures] = asked(UnionShop::buyGift);
    // The service has booked the purchase by now, although its reply is thrown away.
    asked([&] { told(figures); }); // the answer is lost
    Loop::frame(31);
    UnionShop::buyGift();
    deliver();
    EXPECT_EQ(diamonds(), before - cost);
    // The second try settles the payment from what the service had already booked: one price is
    // paid, and the service counts one purchase, not two.
    EXPECT_EQ(service->kept["unions"][0]["discount_info"][0]["times"], 1);
}

TEST_F(Union, tasksAskForDeedsOfTheDay)
{
    // Checked first, because the task kinds have to match the rows of the table in number.
    ASSERT_EQ(UnionTasks::kinds().size(), DataManager::GroupTask.size());
    AchievementDataManager::ClearData();
    // Two arena deeds are too few, and the one counted below completes the task. Each count is
    // followed by noteDeeds before the claim is tested.
    AchievementDataManager::countDeed(Deed::Arena, 2);
    UnionTasks::noteDeeds();
    EXPECT_FALSE(UnionTasks::isClaimable(UnionTasks::Arena));
    AchievementDataManager::countDeed(Deed::Arena);
    UnionTasks::noteDeeds();
    EXPECT_TRUE(UnionTasks::isClaimable(UnionTasks::Arena));
    EXPECT_FALSE(UnionTasks::isClaimable(UnionTasks::Story));
}

TEST_F(Union, whatIsGivenArrivesOnceWhateverIsAnswered)
{
    join(1001);
    const auto given = [this] {
        // The player joined last and so is the last member. The value is read from the service's
        // record, not from what the game believes.
        return service->kept["unions"][0]["members"].back()["contribution"].get<int>();
    };
    UnionTasks::noteDeeds();
    UnionTasks::claim(UnionTasks::Visit);
    const int contribution = DataManager::GroupTask[0]->contribution;
    for (int unanswered = 0; unanswered < 3; ++unanswered) { // first the figures, then the gift itself
        Loop::frame(31);
        // Only the middle round gets its replies. What they set off is sent in the frames below
        // and then loses its own answer, so the service may have booked a gift that the game still
        // thinks is open.
        if (unanswered == 1)
            for (const auto &[callback, reply] : std::exchange(service->held, {}))
                callback(reply);
        for (int frame = 0; frame < 5; ++frame) // one posted action each
            Loop::frame(0);
        service->held.clear();
        UnionTasks::settleGifts();
    }
    // More visits than needed, each answered several requests deep, so that a gift sent twice
    // would show as a doubled contribution.
    for (int visit = 0; visit < 4; ++visit) {
        Loop::frame(31);
        UnionTasks::settleGifts();
        for (int part = 0; part < 4; ++part)
            deliver();
    }
    EXPECT_EQ(given(), contribution);
}

TEST_F(Union, aNewGiftComesOnceEachMonday)
{
    const DateTime monday(2024, 1, 8, 10);
    // Pairs of days after Monday and gifts expected: one on day 0, none later that day or on
    // Tuesday once it is bought, and one again on days 7 and 14.
    for (const auto &[day, left] : {std::pair(0, 1), {0, 0}, {1, 0}, {7, 1}, {14, 1}}) {
        TimeDataManager::setNowTime(monday.addDays(day));
        UnionShop::beginVisit();
        EXPECT_EQ(UnionShop::giftShop().limit, left) << day;
        if (left > 0)
            UnionShop::RecordyetBuyNum(UnionShop::giftShop());
    }
}

TEST_F(Union, aGiftOrderedOnSundayLeavesMondaysToBeHad)
{
    join(1001);
    // An hour before midnight on Sunday. The order goes out in the old week, and its answer comes
    // at one o'clock on Monday.
    TimeDataManager::setNowTime(DateTime(2024, 1, 7, 23));
    const int before = diamonds(), cost = UnionShop::giftShop().cost;
    const auto [told, figures] = asked(UnionShop::buyGift);
    const auto [late, truth] = asked([&] { told(figures); });
    TimeDataManager::setNowTime(DateTime(2024, 1, 8, 1));
    UnionShop::beginVisit();
    late(truth);
    EXPECT_EQ(diamonds(), before - cost);
    // The late answer costs its diamonds but must not use up the gift of the new week.
    EXPECT_EQ(UnionShop::giftShop().limit, 1);
}

TEST_F(Union, theSharesOfTwoUnionsAreNotTakenForOne)
{
    join(1001);
    std::set<std::string> times;
    for (const Json &each : service->kept["unions"])
        times.insert(each["packets"].at(0)["time"]);
    // A set drops duplicates, so equal sizes mean that the first packets of all unions differ in
    // time and can be told apart by it.
    EXPECT_EQ(times.size(), service->kept["unions"].size());
}

TEST_F(Union, noPacketOutlivesItsCountdown)
{
    join(1001);
    for (Json &each : service->kept["unions"])
        each["packets"].at(0)["remainNum"] = 0;
    for (int day = 0; day < 7; ++day) {
        // The callback is null, so the reply is taken straight out of held. It must not stay
        // there, since deliver would call it.
        UnionManager::GetRedPack(1001, nullptr);
        for (const PackInfo &packet : RedPackJson::Parse(std::exchange(service->held, {}).at(0).second).packs)
            EXPECT_GT(UnionRedPackets::endOf(packet), DateTime::fromUnix(Clock::seconds())) << day;
        // Seven days are tried one after another, and on each the packets on offer must still have
        // time left.
        Clock::set(Clock::seconds() + 24 * 3600);
    }
}

TEST_F(Union, aShareWaitsAsLongAsItsCountdown)
{
    join(1001);
    UnionManager::GetRedPack(1001, nullptr);
    const PackInfo packet = RedPackJson::Parse(std::exchange(service->held, {}).at(0).second).packs.at(0);
    const int before = diamonds();
    // One minute before the countdown ends, the share must still be granted.
    Clock::set(UnionRedPackets::endOf(packet).toUnix() - 60);
    UnionRedPackets::grab(packet, [](const auto &) {});
    deliver();
    EXPECT_EQ(diamonds(), before + packet.diamond);
}

TEST_F(Union, aShareComesOnceAndOnlyWhenConfirmed)
{
    join(1001);
    UnionManager::GetRedPack(1001, nullptr);
    const PackInfo packet = RedPackJson::Parse(std::exchange(service->held, {}).at(0).second).packs.at(0);
    expectSettledOnce([&] { UnionRedPackets::grab(packet, [](const auto &) {}); }, packet.diamond);
}

TEST_F(Union, aShareWhoseAnswerWasLostComesWithTheNextTry)
{
    join(1001);
    UnionManager::GetRedPack(1001, nullptr);
    const PackInfo packet = RedPackJson::Parse(std::exchange(service->held, {}).at(0).second).packs.at(0);
    const int before = diamonds();
    UnionRedPackets::grab(packet, [](const auto &) {});
    // The service has handled the grab, but its answer is gone. The first press below brings the
    // diamonds, and the second adds nothing.
    service->held.clear();
    for (int press = 0; press < 2; ++press) {
        UnionRedPackets::grab(packet, [](const auto &) {});
        deliver();
        EXPECT_EQ(diamonds(), before + packet.diamond);
    }
}

TEST_F(Union, nobodyWaitsForADateThatWasWrong)
{
    const int64_t today = Clock::seconds();
    // The clock runs a year ahead while the player joins, gives, applies and leaves, so the dates
    // stored meanwhile lie far in the future.
    Clock::set(today + 365 * TimeSpan::day);
    join(1003);
    UnionManager::UpdateUnionData(1003, UnionAssetType::contribution, 500, unions::logReply);
    UnionManager::ApplyUnionPost(1003, unions::logReply);
    UnionManager::ExitUnionInfo(1003, unions::ownUid(), unions::logReply);
    join(1002); // too soon
    // The clock is right again, one day on. Waiting times counted from the future dates would
    // block this join for about a year.
    Clock::set(today + TimeSpan::day);
    join(1002); // has to be granted
    const std::string tomorrow = DateTime::fromUnix(Clock::seconds()).addDays(1).text();
    // Flattening gives one entry for each value at any depth, so no stored date escapes the check.
    // The latest one allowed is a day after the corrected clock, which is two days after today.
    const Json kept = service->kept.flatten();
    for (const auto &[place, value] : kept.items()) {
        const auto stamp = DateTime::parse(value.is_string() ? value.get<std::string>() : "");
        EXPECT_LE(stamp, DateTime::parse(tomorrow)) << place;
    }
    EXPECT_EQ(service->kept["request"]["id"], 1002);
}

TEST_F(Union, aLateAnswerAboutAnotherUnionIsDropped)
{
    join(1001);
    UnionMembership::RefreshUnionUI();
    // The player changes unions while the answers about 1001 are out. They must not fill in the
    // data of 1002.
    UnionMembership::MyUnionID = 1002;
    deliver();
    EXPECT_FALSE(UnionMembership::unionInfo);
    EXPECT_TRUE(UnionMembership::MembersList.empty());
}

TEST_F(Union, outsideTextsLoseTheirTagsAndTheirLength)
{
    // The name has 1009 characters, 9 of them a tag. What comes back must keep part of the plain
    // text, without the tag and in under 40 bytes.
    UnionManager::CreatUnion("<size=99>" + std::string(1000, 'a'), "hz_01", nullptr);
    const std::string name = UnionJsonSingle::Parse(service->held.at(0).second).info.name;
    EXPECT_THAT(name, testing::AllOf(testing::EndsWith("aaa"), testing::Not(testing::HasSubstr("<"))));
    EXPECT_LT(name.size(), 40u);
    // A packet whose time is not a date is left out of the list, although it holds diamonds.
    EXPECT_TRUE(UnionRedPackets::newestFirst(
                    {{.uid = "1", .name = "", .icon = "", .redPackName = "", .time = "a=b;c", .diamond = 5}})
                    .empty());
    const std::string uid =
        "2f1c7a9e-5b3d-4c1e-9a77-0d4b8e6f1a25"; // longer than a name, and asked about again
    const auto members =
        UnionMembersJson::Parse(
            R"({"status":1,"data":[{"uid":")" + uid +
            R"(","leave_time":"","exit_time":"","contribution":0,"week_contribution":0,"crystal":0,"fighting":0,
            "allianceId":1,"post":1,"role_name":"","enter_time":""}]})")
            .members;
    // An id has to come through whole: if it were cut like a name, later requests would ask for
    // someone else.
    EXPECT_EQ(members.at(0).uid, uid);
}

TEST_F(Union, anEliteMayApplyWhereThePresidentStaysAway)
{
    join(1003);
    for (const int contribution : {0, 500}) {
        UnionManager::UpdateUnionData(1003, UnionAssetType::contribution, contribution, unions::logReply);
        UnionManager::GetUnionMembers(1003, nullptr);
        UnionManager::ApplyUnionPost(1003, nullptr);
        const auto replies = std::exchange(service->held, {});
        // No frame runs in between, so replies stand in call order: 0 is the contribution, 1 the
        // members, 2 the application. The president is away in both rounds, so only the
        // contribution decides.
        const auto members = UnionMembersJson::Parse(replies.at(1).second).members;
        EXPECT_TRUE(UnionMembership::isChairmLeftSevenDays(members.at(0)));
        EXPECT_EQ(URLbackInfo::Parse(replies.at(2).second).isGood(), contribution > 0);
    }
}

TEST_F(Union, onlyADeveloperSeedsUnions)
{
    std::vector<std::string> asked;
    // Takes the place of the network and notes each address asked for.
    Http::standIn = [&](const std::string &address, const Http::Form &) {
        asked.push_back(address);
        return Http::Answer{};
    };
    const Log::Capture log;
    // Logging has to be on, or the check that the key stays out of the log would prove nothing.
    MDebug::AllowLog = true;
    UnionSeeder &seeder = Object::make("Seeder").add<UnionSeeder>();
    seeder.address = "https://unions.test", seeder.singing = "s3cret";
    for (const bool isDeveloper : {false, true}) {
        HubState::AllowTestButton = isDeveloper;
        seeder.CreatUnion("a&b", "hz_01", "7", unions::logReply);
        Loop::frame(0.1f);
    }
    // Exactly one address is expected, so the round without developer rights sent nothing. The
    // ampersand in the name is escaped, as it would otherwise begin a new parameter.
    EXPECT_THAT(asked, testing::ElementsAre(testing::StartsWith(
                           "https://unions.test/astalliance/createAlliance?unlock=1&singing=s3cret&app_id=307"
                           "&versionCode=30&name=a%26b&icon=hz_01&fighting=")));
    EXPECT_THAT(log.text, testing::AllOf(testing::HasSubstr("createAlliance"),
                                         testing::Not(testing::HasSubstr("s3cret"))));
}
} // namespace union_test
