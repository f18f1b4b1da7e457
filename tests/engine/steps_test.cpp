#include "engine/core/log.h"
#include "engine/core/object.h"
#include "engine/core/time.h"
#include "engine/draw/picture.h"
#include "engine/steps/steps.h"
#include "engine/store/places.h"
#include "engine/store/preferences.h"
#include "engine/text/dates.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "engine/world/camera.h"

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
    void Slip() { object().find("Shelf")->destroy(); }
    void Shut() { Object::make("Shutter", &object()).add<Image>().rect().setSize({200, 200}); }
    void Leave() { object().setPosition({2000, 0, 0}); }
    void Restock() { invoke("Buy", 30); }

    FIELDS(left, prices)
    OPERATIONS(Buy, Break, Slip, Shut, Leave, Restock)
};
} // namespace

static void openStall()
{
    Object &canvas = Object::make("Canvas");
    canvas.add<Canvas>();
    Object &stall = Object::make("Stall", &canvas);
    stall.setActive(false);
    stall.add<Stall>().left = Object::make("Left", &stall).add<Text>();
    auto &buy = Object::make("BuyButton", &Object::make("Row", &stall)).add<Button>();
    buy.rect().setSize({100, 50});
    buy.clicked.listen([&stall] { stall.get<Stall>()->Buy(); });
    stall.setActive(true);
    Object::make("Eye").add<Camera>().isMain = true;
    Object::make("Boat").setPosition({3, 0, 10});
    Object::make("Buoy").setPosition({0, 0, 10}); // behind the button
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

TEST(Steps, reachAButtonInAllWaysAndWaitAsLongAsTold)
{
    for (const std::string steps : {"press Stall/BuyButton[0]", "tap BuyButton", "tap 640,360 1",
                                    "drag BuyButton +20,0", "key Down\nkey Enter"})
        EXPECT_EQ(play("save bought never\n" + steps + "\nexpect Stall.left contains sold"), "");
    EXPECT_EQ(play("save bought never\ncall Stall Restock\nwithin 31 expect Stall.left contains sold"), "");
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
         "game.steps:2: expect Stall.left three\n        found \"one left\""},
        {"press Stall/Sell", "no Sell is shown among Left Row BuyButton"},
        {"call Stall Sell", "no operation Sell"},
        {"expect Stall.prices.2 1", "there is no 2"},
        {"frames 1\ncall Stall Break", "game.steps:2: call Stall Break\n        the game crashed"},
        {"call Stall Slip\nframes 1",
         "game.steps:1: call Stall Slip\n        Stall of Canvas/Stall: a reference"},
        {"call Stall Slip\nmistake none\nmistake other",
         "game.steps:3: mistake other\n        no such mistake"},
        {"call Stall Shut\npress BuyButton", "it is covered by Canvas/Stall/Shutter"},
        {"tap Boat\ntap Buoy", "game.steps:2: tap Buoy\n        it is covered by Canvas/Stall/Row/BuyButton"},
        {"call Stall Leave\npress BuyButton", "it lies off the screen"},
        {"call Stall Restock\nexpect Stall.left contains sold", "found \"one left\""},
        {"\njump", "game.steps:2: no step begins with jump"},
        {"press", "this step is written: press BUTTON"},
    };
    for (const auto &[steps, said] : cases)
        EXPECT_THAT(play(steps), HasSubstr(said));
}
