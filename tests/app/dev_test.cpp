/*
 * Checks the developers' aids: the frame counter, the console, the test buttons, the editor marks,
 * the field printer, the JSON and XML readers and the tool that writes the constants. Each test
 * gets a fresh screen with a canvas, destroyed at once afterwards. Components do their work in
 * Loop::frame, so a test adds one, runs a frame and then looks at the result.
 */
#include "app/dev/collection_of_enum.h"
#include "app/dev/editor_attributes.h"
#include "app/dev/overlays.h"
#include "app/dev/table_tools.h"
#include "app/dev/test_components.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/time.h"
#include "engine/store/files.h"
#include "engine/ui/canvas.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "framework/core/state.h"
#include "framework/spare/buttons.h"
#include "framework/widgets/buttons.h"
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

namespace {

class Developers : public testing::Test {
protected:
    Object &screen = Object::make("Screen");

    Developers() { screen.add<Canvas>(); }
    ~Developers() override { screen.destroyNow(); }
};

} // namespace

TEST_F(Developers, framesAreCountedOnceASecond)
{
    auto &counter = screen.add<DebugScreen>();
    const auto label = screen.child(0)->get<Text>();
    // The values stand at the edges: 51 is green, 50 is already yellow and 40 is already red.
    for (const auto &[fps, color] :
         {std::pair(51, Color{0, 255, 0}), {50, {255, 255, 0}}, {40, {255, 0, 0}}}) {
        DebugScreen::mLastFps = fps;
        counter.DrawFps();
        EXPECT_EQ(label->text(), "fps: " + std::to_string(fps));
        EXPECT_EQ(label->color(), color);
    }
    Clock::set(1000);
    counter.mLastFrameTime = 0;
    // 21 frames of 0.05 make 1.05 seconds, just enough to pass the second after which the rate is
    // taken; 1 / 0.05 gives the 20.
    for (int i = 0; i < 21; ++i)
        Loop::frame(0.05f);
    Clock::release();
    EXPECT_NEAR(double(DebugScreen::mLastFps), 20, 1);
}

TEST_F(Developers, theConsoleOpensWithEachLine)
{
    screen.add<UIDebug>();
    UIDebug::Debug("a");
    UIDebug::Debug("b");
    Loop::frame(0.02f);
    const Object &box = *screen.find("Box");
    EXPECT_EQ(box.get<RectTransform>()->size(), Vec2(384, 108)); // three lines, the first is empty
    screen.find("Close")->get<Button>()->click();
    Loop::frame(0.02f);
    EXPECT_FALSE(box.isActive());
    // A new line opens the closed box again, and the lines from before the closing are still in
    // it.
    UIDebug::Debug("c");
    Loop::frame(0.02f);
    EXPECT_TRUE(box.isActive());
    EXPECT_EQ(box.child(0)->get<Text>()->text(), "\na\nb\nc");
}

TEST_F(Developers, testButtonsHideFromPlayers)
{
    Object &button = Object::make("Test", &screen);
    button.add<TestButton>();
    EXPECT_FALSE(button.isActive());
    HubState::AllowTestButton = true;
    button.setActive(true);
    EXPECT_TRUE(button.isActive());
    // The switch is static and would stay on for the tests that follow.
    HubState::AllowTestButton = false;
}

TEST_F(Developers, marksKeepWhatTheyWereMadeWith)
{
    // The names are split at the comma, one for each flag. flagofShow tells which form of the mark
    // was made, and for the enum form also that its last argument was false.
    const HideSth two(std::string("a,b"), std::vector<bool>{true, false}), other("mode", 3, false);
    EXPECT_EQ(two.names, (std::vector<std::string>{"a", "b"}));
    EXPECT_EQ(two.flagofShow, "bools");
    EXPECT_EQ(other.flagofShow, "enum_Not");
}

TEST_F(Developers, aRecordTellsItsFields)
{
    const Log::Capture log;
    screen.add<TestClassToString>();
    Loop::frame(0.02f);
    EXPECT_EQ(log.text, "UP_index\nindex\nUP_list\nUP_listclass\n");
}

TEST_F(Developers, tablesInOtherForms)
{
    // Numbers turn into strings at each depth, the text "null" stays a text, and of the two ids
    // the later one, 8, wins.
    const auto row = AnalyJson::JsonToDic(R"({"id":7,"name":"null","id":8,"parts":[{"a":1},{"a":"x"}]})");
    EXPECT_EQ(row.dump(), R"({"id":"7","name":"null","parts":[{"a":"1"},{"a":"x"}]})");
    EXPECT_EQ(AnalyJson::JsonToDictionary("equip", "Name")["武器"]["addAttack"], "24");
    EXPECT_THROW(AnalyJson::ReadJson("missing"), std::runtime_error);

    XMLNode root =
        XMLParser::Parse("<?xml version='1.0'?><a n='1'>x<b/><!-- no --><b>y</b><![CDATA[<z>]]></a>");
    const XMLNode a = std::get<XMLNodeList>(root["a"]).Pop();
    EXPECT_EQ(std::get<std::string>(a.at("@n")), "1");
    // The text before the first child and the CDATA after the last are joined, while the comment
    // adds nothing.
    EXPECT_EQ(std::get<std::string>(a.at("_text")), "x<z>");
    EXPECT_EQ(std::get<XMLNodeList>(a.at("b")).size(), 2u);

    // An attribute without a value counts as true, and neither the wrong closing tag nor the
    // missing one stops the parser.
    const XMLNode lax = std::get<XMLNodeList>(XMLParser::Parse("<a><b on/></c>x").at("a")).front();
    EXPECT_TRUE(std::get<bool>(std::get<XMLNodeList>(lax.at("b")).front().at("@on")));
}

TEST_F(Developers, theConstantsAreThoseOfTheTables)
{
    EXPECT_STREQ(AttributeOfequip::addHP, "addHP");
    // Read before the path is turned to the temporary folder, so that the tool's output is
    // compared with the real file without writing over it.
    const std::string written = *readFile(CreatEnum::source);
    CreatEnum::source = testing::TempDir() + "collection_of_enum.h";
    auto &tool = screen.add<CreatEnum>();
    tool.Creat = true;
    Loop::frame(0.02f);
    EXPECT_FALSE(tool.Creat);
    EXPECT_EQ(*readFile(CreatEnum::source), written);
}
