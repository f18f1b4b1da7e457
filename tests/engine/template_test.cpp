#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/core/template_reader.h"
#include "engine/draw/theme.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include <gtest/gtest.h>

namespace template_test {

struct Step {
    std::string name;
    int damage = 0;
    Ref<Text> label;
    FIELDS(name, damage, label)
};

struct Move {
    std::string name;
    int damage = 0;
    std::vector<int> hits;
    std::vector<Step> steps;
    FIELDS(name, damage, hits, steps)
};

struct Stall : Component {
    Ref<Text> price, Caption;
    Ref<Object> lamp;
    std::vector<Step> sides;
    std::vector<Move> moves;
    std::vector<int> chosen;

    void Choose(int number) { chosen.push_back(number); }
    FIELDS(price, Caption, lamp, sides, moves)
    OPERATIONS(Choose)
};
COMPONENT(Stall)

Object &made(const std::string &file)
{
    const Log::Capture log;
    Object &pattern = *readTemplate("test", file);
    EXPECT_EQ(log.text, "");
    Resources::layOut(pattern);
    return pattern.copy();
}

TEST(Templates, ThoseThatNobodyHoldsAreUnloaded)
{
    Resources::folder = "tests/engine/assets";
    const Ref<Object> copied = Resources::borrow("记录/灯笼").get(), copy = Resources::make("记录/灯笼");
    auto held = Resources::borrow("记录/灯笼");
    Resources::unloadUnused();
    EXPECT_TRUE(copied);
    held = nullptr;
    Resources::unloadUnused();
    EXPECT_TRUE(!copied && copy);

    const Ref<Object> kept = Resources::keep("记录/灯笼");
    Resources::unloadUnused();
    EXPECT_TRUE(kept);
}

TEST(Templates, PlaceWithoutSums)
{
    const Object &box = made(R"(<object size="400,200">
        <parts><object name="framed" size="10"><object name="In" dock="fill" margin="2"/></object></parts>
        <object name="Strip" dock="top" height="30" margin="10,20,5,0"/>
        <object name="Corner" dock="bottom-right" size="40" margin="8"/>
        <framed name="Larger" size="100,50"/>
        <object name="Line" dock="bottom" height="50" gap="10"><HorizontalLayout stretch="true"/>
            <object name="Fixed" size="80,20"/><object name="One" width="fill"/><object name="Two" width="fill 2"/>
            <object name="Over" dock="fill"/>
        </object></object>)");
    const std::pair<const char *, Rect> places[] = {
        {"Strip", {-190, 65, 370, 30}},      {"Corner", {152, -92, 40, 40}},
        {"Larger/In", {-48, -23, 96, 46}},   {"Line/Fixed", {-200, -70, 80, 20}},
        {"Line/One", {-110, -100, 100, 50}}, {"Line/Two", {0, -100, 200, 50}},
        {"Line/Over", {-200, -100, 400, 50}}};
    for (const auto &[path, place] : places)
        EXPECT_EQ(box.find(path)->get<RectTransform>()->onCanvas(), place) << path;
}

TEST(Templates, BindByNameAndCallWhatLiesAbove)
{
    const Object &shop = made(R"(<object><Stall/>
        <parts>
            <object name="key"><Button/><object name="Caption"><Text/></object><alias says="Caption.text"/></object>
            <object name="side"><object name="label"><Text/></object></object>
        </parts>
        <key name="price" says="12" Caption.color="gold" onClick="Choose 7; Choose 8"/>
        <key name="Cell" times="2" onClick="Choose"/>
        <object name="sides"><side/><side label.text="next"/></object></object>)");
    const Stall &stall = *shop.get<Stall>();
    EXPECT_EQ(stall.price->text(), "12");
    EXPECT_EQ(stall.price->color(), Theme::Gold);
    EXPECT_FALSE(stall.Caption); // the inside of a part
    ASSERT_EQ(stall.sides.size(), 2u);
    EXPECT_EQ(stall.sides[1].label->text(), "next");
    shop.find("price")->get<Button>()->click();
    shop.find("Cell1")->get<Button>()->click();
    EXPECT_EQ(stall.chosen, std::vector({7, 8, 1}));
}

TEST(Templates, RecordsInheritAndPathsMayBeChinese)
{
    Resources::folder = "tests/engine/assets";
    const Object &shop = made(R"(<object><Stall lamp="左/灯笼">
        <moves template="记录/斩" damage="4"><hits>3</hits><steps at="1" name="c"/></moves>
        <moves template="记录/斩" replace="steps" hits="9"><steps name="d"/></moves></Stall>
        <object name="左"><object template="记录/灯笼"/></object></object>)");
    const Stall &stall = *shop.get<Stall>();
    EXPECT_EQ(stall.lamp->name(), "灯笼");
    const Move &changed = stall.moves.at(0), &replaced = stall.moves.at(1);
    EXPECT_EQ(changed.name + std::to_string(changed.damage), "斩4");
    EXPECT_EQ(changed.hits, std::vector({1, 2, 3}));
    EXPECT_EQ(changed.steps.at(1).name + std::to_string(changed.steps.at(1).damage), "c5");
    EXPECT_EQ(replaced.hits, std::vector({9}));
    ASSERT_EQ(replaced.steps.size(), 1u);
    EXPECT_EQ(replaced.steps[0].name, "d");
}

}
