#include "engine/core/loop.h"
#include "engine/core/object.h"
#include "engine/core/time.h"
#include "engine/tween/tween.h"
#include <gtest/gtest.h>

namespace {

class Tweens : public testing::Test {
protected:
    Tweens() : object(Object::make("Moved")) {}
    ~Tweens() override
    {
        Time::scale = 1;
        if (ref)
            object.destroyNow();
        Loop::frame(0.1f);
    }
    std::string run(int frames, float seconds = 0.25f)
    {
        std::string seen;
        for (int i = 0; i < frames; ++i) {
            Loop::frame(seconds);
            formatField(object.localPosition().x, seen);
            seen += ' ';
        }
        return seen;
    }
    Object &object;
    Ref<Object> ref = object;
};

TEST_F(Tweens, RunTheirWay)
{
    const struct {
        const char *what;
        std::function<void(Tween &)> set;
        const char *seen;
    } cases[] = {
        {"plain", [](Tween &) {}, "7 12 15 16 16 16 "}, // OutQuad
        {"straight", [](Tween &t) { t.ease(Ease::Linear); }, "4 8 12 16 16 16 "},
        {"by a curve", [](Tween &t) { t.ease(Curve::line(0, 1, 1, 0)); }, "12 8 4 0 0 0 "},
        {"later", [](Tween &t) { t.ease(Ease::Linear).delay(0.5f); }, "0 0 4 8 12 16 "},
        {"again", [](Tween &t) { t.ease(Ease::Linear).loops(-1); }, "4 8 12 16 4 8 "},
        {"to and fro", [](Tween &t) { t.ease(Ease::Linear).loops(2, LoopType::Yoyo); }, "4 8 12 16 12 8 "},
        {"adding", [](Tween &t) { t.ease(Ease::Linear).loops(-1, LoopType::Incremental); },
         "4 8 12 16 20 24 "},
    };
    for (const auto &each : cases) {
        object.setLocalPosition({});
        Tween tween = Tween::moveToX(object, 16, 1);
        each.set(tween);
        EXPECT_EQ(run(6), each.seen) << each.what;
        tween.kill();
    }
}

TEST_F(Tweens, TellOfPassesAndOfTheirEnd)
{
    std::string heard;
    const auto start = [&] {
        return Tween::moveToX(object, 1, 0.5f).loops(2).onPass([&] { heard += "pass "; }).onEnd([&] {
            heard += "end ";
        });
    };
    start();
    run(5);
    EXPECT_EQ(std::exchange(heard, {}), "pass pass end ");
    start();
    run(3);
    Tween::kill(object);
    run(3);
    EXPECT_EQ(std::exchange(heard, {}), "pass ");
    start().complete();
    EXPECT_EQ(std::exchange(heard, {}), "end ");
    Tween tween = start();
    tween.onUpdate([&] { tween.complete(); });
    run(3);
    EXPECT_EQ(std::exchange(heard, {}), "end ");
    start();
    object.setActive(false); // they run on while hidden
    run(2);
    EXPECT_EQ(std::exchange(heard, {}), "pass ");
    object.destroyNow(); // and end silently with their target
    Loop::frame(1);
    Loop::frame(1);
    EXPECT_EQ(heard, "");
}

TEST_F(Tweens, StandStillWithGameTimeUnlessTheyAreReal)
{
    Time::scale = 0;
    Tween::moveToX(object, 1, 1);
    Tween::moveToY(object, 1, 1).realTime();
    Loop::frame(2);
    EXPECT_EQ(object.localPosition(), Vec3(0, 1));
}

TEST_F(Tweens, TurnAsAsked)
{
    const struct {
        RotateMode mode;
        float from, to, half; // degrees about z
    } cases[] = {
        {RotateMode::Fast, 350, 10, 0},
        {RotateMode::FastBeyond360, 0, 730, 5},
        {RotateMode::LocalAxisAdd, 90, 180, 180},
        {RotateMode::WorldAxisAdd, 90, -180, 0},
    };
    for (const auto &each : cases) {
        object.setLocalRotation(Quat::euler({0, 0, each.from}));
        Tween tween = Tween::rotateTo(object, {0, 0, each.to}, 1, each.mode).ease(Ease::Linear);
        Loop::frame(0.5f);
        EXPECT_NEAR(angleBetween(object.localRotation(), Quat::euler({0, 0, each.half})), 0, 0.1f)
            << int(each.mode);
        tween.kill();
    }
}

} // namespace
