#include "engine/core/draws.h"
#include "engine/core/event.h"
#include "engine/core/log_entry.h"
#include "engine/core/loop.h"
#include "engine/core/messages.h"
#include "engine/core/resources.h"
#include "engine/core/scene.h"
#include "engine/core/template_reader.h"
#include "engine/core/time.h"
#include <gtest/gtest.h>

namespace {

std::string heard; // what the components of a test did, in order

struct Asked {
    Ref<Object> target;
    std::string operation;
    FIELDS(target, operation)
};

struct Speaker : Component {
    std::string says = "a";
    Ref<Object> near;
    Ref<Speaker> friendly;
    std::vector<Ref<Object>> all;
    std::vector<int> numbers;
    std::vector<Asked> asks;
    std::array<Asked, 2> two;
    std::array<Ref<Object>, 2> pair;
    std::vector<std::shared_ptr<Asked>> shared;
    std::shared_ptr<Asked> one;
    std::function<void()> onShown, onHidden, onFrame;

    void created() override { heard += says + "+ "; }
    void shown() override
    {
        heard += says + "> ";
        if (onShown)
            onShown();
        heard += says + ". ";
    }
    void hidden() override
    {
        heard += says + "< ";
        if (onHidden)
            onHidden();
    }
    void firstFrame() override { heard += says + "1 "; }
    void frame() override
    {
        heard += says + "f ";
        if (onFrame)
            onFrame();
    }
    void destroyed() override { heard += says + "- "; }

    void Say(std::string text) { heard += says + ":" + text + " "; }
    void Count(int number) { heard += says + "#" + std::to_string(number) + " "; }
    void Poke(Object *object) { heard += says + "@" + object->name() + " "; }
    void Wave() { heard += says + "~ "; }

    FIELDS(says, near, friendly, all, numbers, asks, two, pair, shared, one)
    OPERATIONS(Say, Count, Poke, Wave)
};
COMPONENT(Speaker)

struct Early : Component {
    static constexpr int order = -1;
    void created() override { heard += "early "; }
    void firstFrame() override { heard += "early1 "; }
};
COMPONENT(Early)

class Core : public testing::Test {
protected:
    Core() { heard.clear(); }
    ~Core() override
    {
        while (Scene::top().childCount())
            Scene::top().child(0)->destroyNow();
        Loop::frame(0);
        Time::scale = 1;
    }
    Speaker &speaker(const char *says = "a", Object *parent = nullptr)
    {
        Object &object = Object::make(says, parent);
        object.setActive(false);
        Speaker &made = object.add<Speaker>();
        made.says = says;
        return made;
    }
    static std::string said() { return std::exchange(heard, {}); }
};

TEST_F(Core, HooksRunInsideTheCallAndInOrder)
{
    Speaker &one = speaker("a"), &two = speaker("b", &one.object());
    two.object().setActive(true);
    EXPECT_EQ(said(), ""); // its parent is not active
    one.object().setActive(true);
    EXPECT_EQ(said(), "a+ a> a. b+ b> b. ");
    Loop::frame(0.1f);
    EXPECT_EQ(said(), "a1 b1 af bf ");
    two.setEnabled(false);
    one.object().setActive(false);
    one.object().setActive(true);
    EXPECT_EQ(said(), "b< a< a> a. ");
    one.object().destroyNow();
    EXPECT_EQ(said(), "a< a- b- ");
}

TEST_F(Core, AnObjectMaySwitchItselfOffInItsOwnHook)
{
    Speaker &one = speaker("a"), &two = speaker("b", &one.object());
    two.object().setActive(true);
    one.onShown = [&] { one.object().setActive(false); };
    one.object().setActive(true);
    EXPECT_EQ(said(), "a+ a> a< a. "); // the step goes on, the child never wakes
    one.onShown = nullptr;
    one.onHidden = [&] { one.object().destroyNow(); };
    one.object().setActive(true);
    one.object().setActive(false);
    EXPECT_EQ(said(), "a> a. b+ b> b. a< a- b< b- ");
}

TEST_F(Core, WhatIsBeingDestroyedMayDestroyItselfToo)
{
    Speaker &one = speaker("a"), &two = speaker("b", &one.object()), &three = speaker("c");
    for (Speaker *each : {&one, &two, &three})
        each->object().setActive(true);
    said();
    one.onHidden = [&] { one.object().destroyNow(); };
    two.onHidden = [&] { two.object().destroyNow(); };
    one.object().destroyNow();
    EXPECT_EQ(said(), "a< a- b< b- ");
    three.onHidden = [&] { three.destroyNow(); };
    three.destroyNow();
    EXPECT_EQ(said(), "c< c- ");
    EXPECT_FALSE(three.object().get<Speaker>());
    Loop::frame(0); // frees each once
}

TEST_F(Core, WhatWasDestroyedHearsNothingMore)
{
    struct Ender : Component {
        void Wave() { object().destroyNow(); }
        OPERATIONS(Wave)
    };
    Object &object = Object::make("a");
    object.add<Ender>();
    object.add<Speaker>();
    object.send("Wave");
    EXPECT_EQ(heard, "a+ a> a. a< a- ");
}

TEST_F(Core, WhoIsShownFindsTheChildrenThatComeWithIt)
{
    Speaker &one = speaker("a"), &two = speaker("b", &one.object()), &three = speaker("c", &one.object());
    two.object().setActive(true);
    size_t found = 0;
    one.onShown = [&] { found = one.object().getAllBelow<Speaker>().size(); };
    one.object().setActive(true);
    EXPECT_EQ(found, 2u);
    EXPECT_FALSE(three.object().isShown());
}

TEST_F(Core, ReferencesToWhatWasDestroyedReadAsNone)
{
    Speaker &one = speaker();
    const Ref<Speaker> held = one;
    const Ref<Object> object = one.object();
    one.object().destroy();
    EXPECT_TRUE(held); // until the frame's end
    Loop::frame(0.1f);
    EXPECT_FALSE(held);
    EXPECT_FALSE(object);
    speaker(); // may take the same place in memory
    EXPECT_FALSE(held);
    EXPECT_THROW(held->Wave(), std::logic_error);
    EXPECT_THROW(Scene::top().find("nobody")->name(), std::logic_error);
}

TEST_F(Core, AnErrorEndsTheHookAndNotTheFrame)
{
    Speaker &one = speaker("a"), &two = speaker("b");
    one.onFrame = [] { Ref<Object>()->name(); };
    one.object().setActive(true), two.object().setActive(true);
    said();
    Log::Capture log;
    Loop::frame(0.1f);
    EXPECT_EQ(said(), "a1 b1 af bf ");
    EXPECT_EQ(log.text, "Speaker of a: a reference to a Object that is none was used\n");
}

TEST(LogEntry, NoTextPassesForAnEntryOfItsOwn)
{
    EXPECT_EQ(logEntry(Log::Error, "a\nerror: b\x1B[2J\xC2\x9B"), "error: a\n    error: b?[2J?\n");
    EXPECT_EQ(logEntry(Log::SdkError, "none"), "sdk error: none\n");
    EXPECT_LT(logEntry(Log::Info, std::string(1 << 20, 'x')).size(), 20000u);
    LogFold fold;
    std::string written;
    for (const char *entry : {"a\n", "a\n", "a\n", "b\n"})
        written += fold.next(entry);
    EXPECT_EQ(written, "a\n    (2 times more)\nb\n");
}

TEST_F(Core, OperationsTakeWhatFits)
{
    Speaker &one = speaker();
    EXPECT_TRUE(one.call("Say", "hi"));
    EXPECT_TRUE(one.call("Count", "5"));
    EXPECT_TRUE(one.call("Count", 5));
    EXPECT_TRUE(one.call("Poke", Ref(one.object())));
    EXPECT_TRUE(one.call("Wave", "an argument that nobody wants"));
    EXPECT_EQ(said(), "a:hi a#5 a#5 a@a a~ ");
    Log::Capture log;
    EXPECT_FALSE(one.call("Count", "five"));
    EXPECT_FALSE(one.call("Jump"));
    EXPECT_EQ(said(), "");
    EXPECT_EQ(log.text,
              "Speaker of a: the argument does not fit Count\nSpeaker of a has no operation Jump\n");
}

TEST_F(Core, MessagesArriveWithTheNextFrame)
{
    speaker().object().setActive(true);
    said();
    Messages::send("a", "Say", "1");
    Messages::send("nobody", "Say", "2");
    EXPECT_EQ(said(), "");
    Loop::frame(0.1f);
    EXPECT_EQ(said(), "a:1 a1 af ");
}

TEST_F(Core, ATemplateMayListWhatRefersToOthers)
{
    Log::Capture log;
    const Object *pattern = readTemplate("shop", R"(<object name="Shop"><Speaker pair="A, B, A">
    <asks target="A" operation="Wave"/><asks target="B" operation="Wave"/><asks target="A" operation="Dance"/>
    <two target="B" operation="Wave"/></Speaker>
    <object name="A"><Speaker/></object><object name="B"><Speaker/></object></object>)");
    EXPECT_EQ(log.text, "a template has gaps:\n    shop:1: no room for A\n"
                        "    shop:2: Shop/A has no operation Dance\n");
    Object &copy = pattern->copy();
    const Speaker &made = *copy.get<Speaker>();
    ASSERT_EQ(made.asks.size(), 3u);
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(made.asks[size_t(i)].target, copy.child(i % 2));
    EXPECT_EQ(made.two[0].target, copy.child(1));
}

TEST_F(Core, ATemplateMayReferToOthers)
{
    Log::Capture log;
    const Object *pattern = readTemplate(
        "bow", R"(<object name="Bow"><Speaker near="@scenes/parts/wall" all=".,@parts/None"/></object>)");
    EXPECT_EQ(log.text, "no template parts/None\na template has gaps:\n    bow:1: no object @parts/None\n");
    // The template itself, not a copy.
    EXPECT_EQ(pattern->copy().get<Speaker>()->near, Resources::pattern("scenes/parts/wall"));
}

TEST_F(Core, EachCopyHasItsOwnSharedRecords)
{
    Log::Capture log;
    const Object *pattern = readTemplate("bow", R"(<object name="Bow"><Speaker>
    <shared target="String" operation="Wave"/><shared operation="Say"/><one target="." operation="Say"/></Speaker>
    <object name="String"><Speaker/></object></object>)");
    EXPECT_EQ(log.text, "");
    const Object &first = pattern->copy();
    const Speaker &one = *first.get<Speaker>(), &two = *first.copy().get<Speaker>();
    ASSERT_EQ(two.shared.size(), 2u);
    EXPECT_EQ(one.shared[0]->target, first.child(0));
    EXPECT_EQ(two.shared[0]->target, two.object().child(0));
    EXPECT_EQ(two.one->target, &two.object());
    one.shared[1]->operation = "Wave";
    EXPECT_EQ(two.shared[1]->operation, "Say");
    EXPECT_FALSE(speaker().one);
}

TEST_F(Core, ATemplateIsWiredAndItsCopiesAreSeparate)
{
    Log::Capture log;
    const Object *pattern = readTemplate("shop", R"(<object name="Shop" position="1,2" layer="top">
    <Speaker says="x" near="In/Side" friendly="In" all="In, In/Side" numbers="1,2" volume="7"/>
    <object name="In"><Speaker near="/In/Side" friendly="Gone"/><Singer/>
        <object name="Side" active="false"/>
    </object></object>)");
    EXPECT_EQ(
        log.text,
        "a template has gaps:\n    shop:1: \"top\" is no layer\n    shop:2: Speaker has no field volume\n"
        "    shop:3: no component Singer\n    shop:3: no object Gone\n");
    EXPECT_EQ(said(), "");
    Object &copy = pattern->copy();
    EXPECT_EQ(said(), "x+ x> x. a+ a> a. ");
    Speaker &made = *copy.get<Speaker>();
    EXPECT_EQ(copy.name(), "Shop");
    EXPECT_EQ(copy.localPosition(), Vec3(1, 2));
    EXPECT_EQ(made.near, copy.find("In/Side"));
    EXPECT_EQ(made.all[1], copy.find("In/Side"));
    EXPECT_EQ(made.friendly->near, copy.find("In/Side"));
    EXPECT_EQ(made.numbers, std::vector({1, 2}));
}

Routine countDown(Speaker &speaker, int from)
{
    for (; from > 0; --from) {
        speaker.Count(from);
        co_await seconds(1);
    }
}
Routine launch(Speaker &speaker)
{
    co_await countDown(speaker, 2);
    speaker.Say("go");
    speaker.object().setActive(false);
    speaker.Say("gone");
    co_await nextFrame();
    speaker.Say("never");
}

TEST_F(Core, ARoutineWaitsAndEndsWithItsObject)
{
    Speaker &one = speaker();
    one.object().setActive(true);
    Loop::frame(0);
    said();
    const RunningRoutine run = one.start(launch(one));
    EXPECT_EQ(said(), "a#2 "); // at once up to the first wait
    Time::scale = 0;
    Loop::frame(5);
    EXPECT_EQ(said(), "af ");
    Time::scale = 1;
    Loop::frame(1);
    Loop::frame(1);
    EXPECT_EQ(said(), "af a#1 af a:go a< a:gone ");
    EXPECT_FALSE(run);
    one.object().setActive(true);
    Loop::frame(1);
    EXPECT_EQ(said(), "a> a. af ");
    one.destroyNow();
    EXPECT_FALSE(one.start(launch(one))); // its step may go on, but nothing new begins

    Speaker &two = speaker("b");
    two.object().setActive(true);
    const RunningRoutine old = two.start(countDown(two, 9));
    two.onHidden = [&] { two.object().setActive(true); };
    two.object().setActive(false);
    EXPECT_TRUE(two.isShown());
    EXPECT_FALSE(old); // though its object came back at once
}

TEST_F(Core, AnErrorInWhatARoutineWaitsForEndsIt)
{
    Speaker &one = speaker();
    one.object().setActive(true);
    const RunningRoutine run =
        one.start([]() -> Routine { co_await until([] { return Ref<Object>()->isShown(); }); }());
    Log::Capture log;
    Loop::frame(1);
    Loop::frame(1);
    EXPECT_FALSE(run);
    EXPECT_EQ(log.text, "Speaker of a: a reference to a Object that is none was used\n");
}

TEST_F(Core, NamedTimersRunOnWhileHidden)
{
    Speaker &one = speaker();
    one.invokeEvery("Wave", 1, 2);
    one.invoke("Count", 1); // needs a number: a line in the log
    Log::Capture log;
    for (int i = 0; i < 5; ++i)
        Loop::frame(1);
    EXPECT_EQ(said(), "a~ a~ a~ ");
    one.cancelInvoke("Wave");
    Loop::frame(5);
    EXPECT_EQ(said(), "");
    EXPECT_EQ(log.text, "Speaker of a: the argument does not fit Count\n");
}

TEST_F(Core, AnEventWalksASnapshot)
{
    Event<int> event;
    Speaker &one = speaker("a"), &two = speaker("b");
    event.listen(one, [&](int n) {
        one.Count(n);
        event.forget(two);
        event.listen(one, [&](int) { one.Say("late"); });
    });
    event.listen(two, [&](int n) { two.Count(n); });
    event(1);
    EXPECT_EQ(said(), "a#1 "); // the second left, the third came too late
    one.object().destroyNow();
    event(2);
    EXPECT_EQ(said(), "");

    Log::Capture log;
    event.listen([](int) { Ref<Speaker>()->Wave(); });
    event.listen([&](int n) { two.Count(n); });
    event(3);
    EXPECT_EQ(said(), "b#3 "); // the error of one is none of the next one's
    EXPECT_TRUE(log.text.starts_with("a listener failed: a reference to a "));
    EXPECT_TRUE(
        log.text.ends_with("::Speaker that is none was used\n")); // compilers spell its namespace apart
}

TEST_F(Core, ASceneOpensInTheOrderOfItsClasses)
{
    const std::string folder = testing::TempDir() + "core_test";
    ASSERT_EQ(std::system(("mkdir -p " + folder + "/scenes").c_str()), 0);
    std::FILE *file = std::fopen((folder + "/scenes/two.xml").c_str(), "w");
    std::fputs(
        "<scene><object name='A'><Speaker near='/B'/></object><object name='B'><Early/></object></scene>",
        file);
    std::fclose(file);
    const std::string before = std::exchange(Resources::folder, folder);
    speaker("k").object().keepAcrossScenes();
    speaker("o").object().setActive(true);
    said();
    const auto loading = Scene::load("two");
    Loop::frame(0);
    EXPECT_GT(loading->progress, 0);
    EXPECT_FALSE(loading->done);
    EXPECT_EQ(said(), "o1 of ");
    while (!loading->done)
        Loop::frame(0);
    const std::string all = said();
    EXPECT_TRUE(all.ends_with("of o< o- early a+ a> a. early1 a1 af ")) << all;
    EXPECT_EQ(Scene::name(), "two");
    EXPECT_EQ(Scene::find<Speaker>()->near, Scene::find("B"));
    EXPECT_TRUE(Scene::keptTop().find("k"));
    Scene::keptTop().find("k")->destroyNow();
    Resources::folder = before;
}

TEST_F(Core, DrawsCanBeScripted)
{
    Draws::script({7, 99, 0.5f});
    EXPECT_EQ(Draws::below(0, 10), 7);
    EXPECT_EQ(Draws::upTo(1, 6), 6); // held within what is asked for
    EXPECT_EQ(Draws::between(0, 1), 0.5f);
    Draws::seed(1);
    int low = 9, high = 0;
    for (int i = 0; i < 1000; ++i) {
        const int drawn = Draws::below(2, 6);
        low = std::min(low, drawn), high = std::max(high, drawn);
    }
    EXPECT_EQ(low, 2);
    EXPECT_EQ(high, 5);
}

TEST_F(Core, APlaceInTheWorldFollowsItsParent)
{
    Object &ship = Object::make("ship"), &gun = Object::make("gun", &ship);
    gun.setLocalPosition({0, 0, 2});
    ship.setLocal({{10, 0, 0}, Quat::euler({0, 90, 0}), {2, 2, 2}});
    EXPECT_LT(distance(gun.position(), {14, 0, 0}), 1e-5f); // yaw +90 turns +z to +x
    const Vec3 before = gun.position();
    gun.setParent(nullptr, true);
    EXPECT_LT(distance(gun.position(), before), 1e-5f);
    EXPECT_LT(distance(gun.forward(), Vec3::Right), 1e-5f);
}

} // namespace

struct TeaOrder {
    int cups = 3;
    std::string name = "black";
    FIELDS(cups, name)
};

TEST(Records, AFailingTestShowsTheirFields)
{
    EXPECT_EQ(testing::PrintToString(TeaOrder()), "{cups=3, name=black}");
}
