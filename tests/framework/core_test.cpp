/*
 * Checks the basic helpers: single components made on demand, three ways of writing to the log,
 * and the event center. The log tests capture what is written and compare it as a whole. The event
 * tests let listeners append to one text, so that the order and number of calls can be read from
 * it. Switches, clock and listeners are global, so these tests put them back or clear them at the
 * end.
 */
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "framework/core/event_center.h"
#include "framework/core/log_writer.h"
#include "framework/core/m_debug.h"
#include "framework/core/single_mono.h"
#include "framework/core/wy_log.h"

#include <gtest/gtest.h>

namespace {
struct Purse : SingleMono<Purse> {
    // Runs while the first Instance call is still at work. Asking again from here must give this
    // same object and not start a second one.
    void created() override { foundItself = &Instance() == this; }
    bool foundItself = false;
};
// A type of its own, because each type has its own single instance and this test needs one not yet
// made.
struct Bank : SingleMono<Bank> {};
} // namespace

TEST(SingleMono, isMadeOnFirstUseAndFindsItselfMeanwhile)
{
    Purse &purse = Purse::Instance();
    EXPECT_TRUE(purse.foundItself);
    EXPECT_EQ(&Purse::Instance(), &purse);
    EXPECT_EQ(Scene::findAll<Purse>().size(), 1u);
    EXPECT_TRUE(purse.name().starts_with("(singleton) ")) << purse.name();
    EXPECT_TRUE(purse.object().isBelow(Scene::keptTop()));
}

TEST(SingleMono, takesTheOneOfTheSceneAndLooksAgainWhenItIsGone)
{
    Object &placed = Object::make("Bank of the scene");
    // Placed before the first Instance call, which then finds it and makes none of its own.
    Bank &bank = placed.add<Bank>();
    EXPECT_EQ(&Bank::Instance(), &bank);
    EXPECT_TRUE(placed.isBelow(Scene::top()));
    // The remembered instance is gone now, so the next call must notice this, look again and make
    // a new one.
    placed.destroyNow();
    EXPECT_TRUE(Bank::Instance().name().starts_with("(singleton) "));
}

TEST(MDebug, writesValuesLineByLineUnderItsSwitch)
{
    const Log::Capture log;
    MDebug::Log("dropped");
    MDebug::AllowLog = MDebug::AllowLogError = true;
    // Each value gets its own line, and the line breaks at the end of the last text are reduced to
    // one.
    MDebug::Log("a", nullptr, 3, true, 1.5f, "b\n\n");
    // A lone null counts as a call without values and writes a fixed marker. Log and LogError use
    // slightly different markers, so both are checked.
    MDebug::Log(nullptr);
    MDebug::LogError(nullptr);
    MDebug::LogError(MDebugType::Normal, Object::make("Crane"), "is stuck");
    MDebug::AllowLog = MDebug::AllowLogError = false;
    EXPECT_EQ(log.text, "a\nNull\n3\nTrue\n1.5\nb\n没有参数, 仅做标记！\n没有参数,仅做标记!\n"
                        "Crane: is stuck\n");
}

TEST(WyLog, writesOnlyTagsThatAreOn)
{
    const Log::Capture log;
    // One day and one second after the start of 1970, which gives the fixed time in the expected
    // text.
    Clock::set(86401);
    WyLog::Info("chat", "x");
    WyLog::Info("net", "in");
    // With one argument, the text is the message and the tag is empty, and it is written.
    WyLog::Info("x");
    Clock::release();
    EXPECT_EQ(log.text, "[net][01/02/1970 00:00:01] in\n[][01/02/1970 00:00:01] x\n");
}

TEST(LogWriter, mapsSingleLevelsOnly)
{
    std::vector<Log::Level> written;
    const Log::Capture log([&](Log::Level level, std::string_view) { written.push_back(level); });
    LogWriter writer;
    writer.WriteLog("off", E_LogLevel::DEBUG, false);
    // Eight levels go in and six come out: 0 is no level and 3 combines 1 and 2, so both are
    // dropped. Of the rest, 1 and 2 become Info, 4 a warning and the others errors.
    for (const int level : {0, 1, 2, 3, 4, 8, 16, 32})
        writer.WriteLog("on", E_LogLevel(level), true);
    EXPECT_EQ(written, (std::vector{Log::Info, Log::Info, Log::Warning, Log::Error, Log::Error, Log::Error}));
}

namespace {
struct Listener {
    std::string heard;
    void plain() { heard += "."; }
    void number(int value) { heard += std::to_string(value); }
    void text(std::string value) { heard += value; }
    void twice(int a, std::string b) { heard += std::to_string(a) + b; }
};
} // namespace

TEST(EventCenter, deliversInOrderToEqualSignatures)
{
    Listener one;
    EventCenter::AddListener("a", CallBack(&one, &Listener::number));
    // The second listener of the same key, called after the first, so 5 is heard as 5(5).
    EventCenter::AddListener(
        "a", CallBack<int>([&](int value) { one.heard += "(" + std::to_string(value) + ")"; }));
    EventCenter::AddListener("b", CallBack(&one, &Listener::text));
    EventCenter::AddListener("c", CallBack(&one, &Listener::twice));
    EventCenter::Broadcast("a", 5);
    // A plain literal reaches a listener that takes a std::string, so the two count as the same
    // signature.
    EventCenter::Broadcast("b", "text");
    EventCenter::Broadcast("c", 1, std::string("x"));
    EventCenter::Broadcast("nobody listens");
    EXPECT_EQ(one.heard, "5(5)text1x");

    // The key is bound to listeners with one int. Calling or adding with another signature throws
    // and leaves the list as it was, which the next broadcast shows.
    EXPECT_THROW(EventCenter::Broadcast("a"), std::logic_error);
    EXPECT_THROW(EventCenter::AddListener("a", CallBack(&one, &Listener::plain)), std::logic_error);
    EventCenter::Broadcast("a", 7);
    EXPECT_EQ(one.heard, "5(5)text1x7(7)");
    // The listeners refer to a local object, so they must be gone before the test returns.
    EventCenter::ClearAllEvents();
    EXPECT_FALSE(EventCenter::HasEventKey("a"));
}

TEST(EventCenter, removesOneRegistrationOfTheSameFunctionAndReceiver)
{
    Listener one, other;
    const CallBack plain(&one, &Listener::plain);
    EventCenter::AddListener("key", plain);
    // The same listener may be added twice and is then called twice.
    EventCenter::AddListener("key", plain);
    // The function is the same but the receiver is not, so nothing is removed and nothing is
    // thrown.
    EventCenter::RemoveListener("key", CallBack(&other, &Listener::plain));
    EventCenter::Broadcast("key");
    EXPECT_EQ(one.heard, "..");
    // A newly built callback equals the stored one when function and receiver match. One of the
    // two entries goes, and a single call is left.
    EventCenter::RemoveListener("key", CallBack(&one, &Listener::plain));
    EventCenter::Broadcast("key");
    EXPECT_EQ(one.heard, "...");
    // Removing the last listener removes the key as well, so a further removal finds no key and
    // throws.
    EventCenter::RemoveListener("key", plain);
    EXPECT_FALSE(EventCenter::HasEventKey("key"));
    EXPECT_THROW(EventCenter::RemoveListener("key", plain), std::logic_error);
}
