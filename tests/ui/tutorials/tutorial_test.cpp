/*
 * Plays short lessons, written as XML in the tests, over a single button and counts the presses
 * that reach it. A lesson goes from begin() to the tutorial player, and time then passes in small
 * frames while taps go to whatever lies at a place on the screen. The tests read the player's
 * step, the global TutorialPlaying and the count of cups.
 */
#include "engine/core/template_reader.h"
#include "engine/core/time.h"
#include "engine/ui/event_system.h"
#include "engine/ui/selectable.h"
#include "inventory/items_manager.h"
#include "shell/hub_run.h"
#include "ui/tutorials/tutorial_step_analy.h"
#include <gtest/gtest.h>

namespace tutorial_test {

struct Tutorials : testing::Test, HubRun {
    Ref<Object> tea;
    int cups = 0;

    void SetUp() override
    {
        tea = readTemplate("tea", R"(<button name="Tea"/>)")->copy(Scene::find("NormalRoot"));
        tea->get<Button>()->clicked.listen([this] { ++cups; });
    }
    static TutorialStepAnaly &player() { return TutorialStepAnaly::Instance(); }
    static void begin(const std::string &steps)
    {
        // Gives each lesson a template name of its own: lesson1, lesson2 and so on.
        static int count = 0;
        const std::string file = "<object><TutorialSystem>" + steps + "</TutorialSystem></object>";
        player().BeginTutorial(
            *readTemplate("lesson" + std::to_string(++count), file)->get<TutorialSystem>());
        wait(0.2f);
    }
    // Time is rounded up to whole frames of 0.05 seconds.
    static void wait(float seconds)
    {
        for (; seconds > 0; seconds -= 0.05f)
            pass(0.05f);
    }
    static void tap(Vec2 place)
    {
        EventSystem::click(*EventSystem::objectAt(place));
        wait(0.2f);
    }
    static constexpr Vec2 onTea{0, 0}, aside{500, 200};
    static constexpr const char *pressTea = R"(<TutorialStep ButtonPath="NormalRoot/Tea" isClick="true"/>)";
};

TEST_F(Tutorials, OnlyTheControlThatIsPointedAtTakesAPress)
{
    // The two dialogues make up step 0 and take the first two taps, though these land on the
    // button. The tap aside and the long wait then leave step 1 as it is.
    begin(std::string(R"(<TutorialStep><Dialogue/><Dialogue/></TutorialStep>)") + pressTea + pressTea);
    tap(onTea);
    tap(onTea);
    tap(aside);
    wait(20);
    EXPECT_EQ(player().CurrentStepID, 1);
    EXPECT_EQ(cups, 0);

    tap(onTea);
    EXPECT_EQ(cups, 1);
    // The press that ends the lesson must reach the button's listeners after the tutorial has let
    // go.
    tea->get<Button>()->clicked.listen([] { EXPECT_FALSE(TutorialState::TutorialPlaying); });
    tap(onTea);
    EXPECT_EQ(cups, 2);
}

TEST_F(Tutorials, NoStepHoldsTheGameWhileNothingCanBePressed)
{
    // Each pair has a step and the seconds after which it gives up. No object is called "Coffee",
    // so that step has nothing to point at.
    const std::pair<const char *, float> steps[] = {
        {R"(ButtonPath="Coffee" isClick="true")", 3},
        {R"(ButtonPath="Tea")", 6},
        {R"(ButtonPath="Tea" Clip="Swipe" isClick="true")", 5},
        {R"(ButtonPath="Tea" Clip="Swipe" notShowFinger="true")", 11},
        {R"(ButtonPath="Tea" OpenObject="Tea" isClick="true")", 3},
    };
    // The steps have to run out even while the game's time stands still.
    Time::scale = 0;
    for (const auto &[step, seconds] : steps) {
        begin("<TutorialStep " + std::string(step) + "/>");
        // Since begin() has already passed 0.2 seconds, a limit of 3 is looked at after about 2.6
        // and again after about 3.6.
        wait(seconds - 0.6f);
        EXPECT_TRUE(TutorialState::TutorialPlaying) << step;
        wait(1);
        EXPECT_FALSE(TutorialState::TutorialPlaying) << step;
        EXPECT_FALSE(player().Mask->isShown());
    }
}

TEST_F(Tutorials, AControlThatGoesOrFailsIsPassedOver)
{
    // The exception must not keep the lesson from going on to step 1.
    tea->get<Button>()->clicked.listen([] { throw std::runtime_error("cold"); });
    begin(std::string(pressTea) + pressTea);
    tap(onTea);
    EXPECT_EQ(player().CurrentStepID, 1);
    tea->destroy();
    wait(4);
    EXPECT_FALSE(TutorialState::TutorialPlaying);
}

TEST_F(Tutorials, TheTimeOfASkippedStepEndsWithIt)
{
    begin(std::string(R"(<TutorialStep ButtonPath="Tea"/>)") + pressTea);
    tap(aside);
    // Longer than the 6 seconds after which such a step gives up by itself. If its time still ran,
    // it would end step 1 too.
    wait(10);
    EXPECT_EQ(player().CurrentStepID, 1);
}

TEST_F(Tutorials, OneThatIsRefusedGivesNothing)
{
    const std::string withGold = std::string(R"(<TutorialMaterial ItemID="1" ItemNum="500"/>)") + pressTea;
    const auto before = ItemsManager::Instances().GetItems(1);
    begin(withGold);
    // The first lesson is still playing, so this one is refused and its 500 are not given.
    begin(withGold);
    EXPECT_EQ(ItemsManager::Instances().GetItems(1), before + 500);
}

} // namespace tutorial_test
