#include "engine/core/log.h"
#include "engine/core/object.h"
#include "engine/core/time.h"
#include "engine/draw/picture.h"
#include "engine/steps/steps.h"
#include "engine/store/places.h"
#include "engine/store/preferences.h"
#include "engine/text/dates.h"
#include "engine/ui/canvas.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

namespace {
// Sells one thing a day.
struct Stall : Component {
    Ref<Text> left;
    std::vector<int> prices{5, 7};

    void shown() override
    {
        const std::string today = DateTime::fromUnix(Clock::seconds()).shortText();
        left->set(preferences().getString("bought") == today ? "sold out" : "one left");
    }
    void Buy()
    {
        preferences().setString("bought", DateTime::fromUnix(Clock::seconds()).shortText());
        preferences().save();
        shown();
    }
    void Break() { std::abort(); }

    FIELDS(left, prices)
    OPERATIONS(Buy, Break)
};
} // namespace

static void openStall()
{
    Object &canvas = Object::make("Canvas");
    canvas.add<Canvas>();
    Object &stall = Object::make("Stall", &canvas);
    stall.setActive(false);
    stall.add<Stall>().left = Object::make("Left", &stall).add<Text>();
    Object::make("BuyButton", &Object::make("Row", &stall)).add<Button>().clicked.listen([&stall] {
        stall.get<Stall>()->Buy();
    });
    stall.setActive(true);
}

// What the log says of playing these steps; nothing when all went well.
static std::string play(const std::string &steps)
{
    const std::string file = Places::dataFolder() + "/game.steps";
    std::ofstream(file) << steps;
    testing::internal::CaptureStderr();
    const bool done = playSteps(file, openStall);
    const std::string said = testing::internal::GetCapturedStderr();
    EXPECT_EQ(done, said.empty()) << said;
    return said;
}

TEST(Steps, playAcrossRunsAndDays)
{
    EXPECT_EQ(play(R"(
        clock "01/05/2024 23:00:00"
        expect Stall.left "one left"     # a comment
        press Stall/BuyButton
        expect Stall.left "sold out"
        wait 10
        restart
        saved bought 01/05/2024
        expect Stall/Left contains sold
        expect Stall.prices.1 7
        clock "01/06/2024 00:00:01"
        restart
        expect Stall.left "one left"
        call Stall Buy
        hidden Elsewhere)"),
              "");
}

TEST(Steps, writePictures)
{
    const std::string file = Places::dataFolder() + "/stall.png";
    EXPECT_EQ(play("picture " + file + " 720 1280"), "");
    EXPECT_EQ(Picture::load(file)->height(), 1280);
}

TEST(Steps, failureNamesLineAndWhatWasFound)
{
    using testing::HasSubstr;
    const struct {
        const char *steps, *said;
    } cases[] = {
        {"frames 1\nexpect Stall.left three",
         "game.steps:2: expect Stall.left three\n    found \"one left\""},
        {"press Stall/Sell", "no Sell is shown among Left Row BuyButton"},
        {"call Stall Sell", "no operation Sell"},
        {"expect Stall.prices.2 1", "there is no 2"},
        {"frames 1\ncall Stall Break", "game.steps:2: call Stall Break\n    the game crashed"},
        {"\njump", "game.steps:2: no step begins with jump"},
        {"press", "this step is written: press BUTTON"},
    };
    for (const auto &[steps, said] : cases)
        EXPECT_THAT(play(steps), HasSubstr(said));
}
