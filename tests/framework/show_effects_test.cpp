/*
 * Runs show effects and a few spare animation components through simulated time, then checks where
 * the object stands and which end calls were heard. Where fields must be set first, a component is
 * added while its object is inactive; activating the object starts it and pass() moves time on.
 * Listeners append words to one shared string, so one comparison checks both which ends were told
 * and in what order.
 */
#include "engine/core/template_reader.h"
#include "engine/core/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "framework/spare/animation_starts.h"
#include "framework/widgets/do_sth.h"
#include "framework/widgets/show_effects.h"
#include "support/pass.h"
#include <gtest/gtest.h>

namespace {

class ShowEffects : public testing::Test {
protected:
    Object &object = Object::make("Card");
    std::string told;

    // Time::scale is static and would carry over into the next test, so it is put back. The object
    // goes while told still exists, because members outlive the destructor's body.
    ~ShowEffects() override
    {
        object.destroyNow();
        Time::scale = 1;
    }
    // Leaves the object inactive, so that the effect does not begin with its default fields. The
    // caller sets them and then calls setActive(true).
    template<class T> T &hidden()
    {
        object.setActive(false);
        return object.add<T>();
    }
    // Keeps only the pointer, so the text must outlive the listener, as a literal does.
    std::function<void()> tell(const char *text)
    {
        return [this, text] { told += text; };
    }
};

struct Curtain : Component {
    void Drop() { ++drops; }
    int drops = 0;
    OPERATIONS(Drop)
};
COMPONENT(Curtain)

} // namespace

TEST_F(ShowEffects, partsRunSideBySideAndTellTheirEndOnce)
{
    auto &image = object.add<Image>();
    image.setColor({255, 0, 0, 255});
    auto &show = hidden<DoSth>();
    show.doScale = show.doMove = show.doFade = show.doAlpha = show.doRotate = true;
    show.startScale = {2, 2, 2}, show.endScale = Vec3::One, show.Slife = 0.2f;
    // With its delay the move runs from 0.2 to 0.6, so at 0.4 it is half done and x is 50 of 100.
    show.endPos = {100, 0, 0}, show.Mlife = 0.4f, show.MoveDelay = 0.2f, show.MoveEaseType = Ease::Linear;
    show.endFade = 1, show.Flife = 0.1f;
    show.startAlpha = 1, show.endAlpha = 0.5f, show.ALife = 0.1f;
    show.EndRotate = {0, 0, 90}, show.Rlife = 0.2f;
    show.ScaleCompleteFuntion.listen(tell("scale "));
    show.FadeCompleteFuntion.listen(tell("fade "));

    object.setActive(true);
    EXPECT_EQ(object.localScale(), Vec3(2, 2, 2));
    EXPECT_EQ(image.color(), (Color{255, 255, 255, 0})); // the tint is gone
    show.MoveCompleteFuntion.listen(tell("move "));      // while it is under way
    pass(0.4f);
    EXPECT_EQ(told, "fade scale ");
    EXPECT_NEAR(object.localPosition().x, 50, 0.1f);
    EXPECT_NEAR(object.localRotation().euler().z, 90, 0.1f);
    EXPECT_NEAR(object.get<CanvasGroup>()->alpha(), 0.5f, 0.01f);
    pass(0.2f);
    EXPECT_EQ(told, "fade scale move ");

    object.setActive(false);
    object.setActive(true);
    EXPECT_EQ(object.localPosition(), Vec3());
    // This outlasts the 0.6 of the whole show, yet told stays as it was: the listeners were
    // dropped after the first end.
    pass(1);
    EXPECT_EQ(told, "fade scale move ");
}

TEST_F(ShowEffects, aStoppedPartTellsNothingAndKeepsItsListeners)
{
    auto &show = hidden<DoSth>();
    show.doScale = true, show.endScale = Vec3::One, show.Slife = 0.2f;
    show.ScaleCompleteFuntion.listen(tell("end "));
    object.setActive(true);
    pass(0.1f);
    show.setEnabled(false);
    pass(0.5f);
    EXPECT_EQ(told, "");
    EXPECT_LT(object.localScale().x, 1);
    // The stop told nobody, so the listener is still waiting, and 0.2 is enough for a whole run
    // from the start.
    show.setEnabled(true);
    pass(0.2f);
    EXPECT_EQ(told, "end ");

    show.ScaleLoop = true, show.ScaleLoopTimes = -1; // its end never comes
    show.ScaleCompleteFuntion.listen(tell("never "));
    show.setEnabled(false);
    show.setEnabled(true);
    pass(2);
    EXPECT_EQ(told, "end ");
}

TEST_F(ShowEffects, realTimeGoesOnWhileTheGameStandsStill)
{
    auto &show = hidden<DoSth>();
    show.doScale = show.IgnoreTime = true, show.endScale = Vec3::One, show.Slife = 0.1f;
    auto &real = Object::make("Real", &object).add<autoDestroy>(),
         &game = Object::make("Game", &object).add<autoDestroy>();
    real.t = game.t = 0.3f;
    real.unTimescale = true;
    Time::scale = 0;
    object.setActive(true);
    pass(0.5f);
    EXPECT_EQ(object.localScale(), Vec3::One);
    EXPECT_FALSE(real.object().isActive());
    EXPECT_TRUE(game.object().isActive());
    Time::scale = 1;
    // The 0.5 spent at scale 0 did not count for this one, so its 0.3 has to pass now.
    pass(0.4f);
    EXPECT_FALSE(game.object().isActive());
}

// A window that is opened again needs the calls of its template again.
TEST_F(ShowEffects, theTemplatesCallsStayWhileListenersGo)
{
    const Object *pattern = readTemplate("test", R"(
        <object name="Door">
            <Curtain/>
            <DoSth doScale="true" Slife="0.05" endScale="1,1,1">
                <ScaleCompleteFuntion> <calls target="." operation="Drop"/> </ScaleCompleteFuntion>
            </DoSth>
        </object>)");
    Object &door = pattern->copy(&object);
    // The loop number is also the expected count: one more drop for each opening, made by the call
    // written in the template.
    for (int drops = 1; drops <= 2; ++drops) {
        pass(0.2f);
        EXPECT_EQ(door.get<Curtain>()->drops, drops);
        door.setActive(false);
        door.setActive(true);
    }
}

TEST_F(ShowEffects, turnsBackWhenItIsHidden)
{
    object.setLocalRotation(Quat::euler({0, 0, 30}));
    auto &turn = hidden<MyRotate>();
    // 390 is the same direction as 30 but a full turn away, so the angle must be counted up as a
    // number: halfway is 210.
    turn.RotateV3 = {0, 0, 390};
    object.setActive(true);
    pass(0.5f);
    EXPECT_NEAR(object.localRotation().euler().z, 210, 1);
    object.setActive(false);
    EXPECT_NEAR(object.localRotation().euler().z, 30, 0.1f);
}

TEST_F(ShowEffects, animatorsBelowStartAnew)
{
    auto &animator = Object::make("Flag", &object).add<Animator>();
    animator.states = {{"Wave", 1, true, "", {}, {}}};
    animator.play("Wave");
    pass(0.5f);
    // Shows that the state had really advanced; otherwise the small time checked below would prove
    // no restart.
    EXPECT_GT(animator.current().time, 0.4f);
    object.add<AnimationDelay>();
    pass(0.05f);
    EXPECT_LT(animator.current().time, 0.1f);
}
