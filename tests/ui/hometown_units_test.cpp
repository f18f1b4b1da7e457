#include "engine/core/resources.h"
#include "engine/core/template_reader.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "support/pass.h"
#include "support/window_screen.h"
#include "ui/hometown/building_windows.h"
#include "ui/kit/kit.h"
#include "ui/spare/hometown_units.h"
#include <gtest/gtest.h>

struct HometownUnits : testing::Test, WindowScreen {};

TEST_F(HometownUnits, AButtonKnowsItsTwoLooks)
{
    Object &button =
        readTemplate(
            "candy",
            R"(<object name="Candy" size="90"><Image sprite="panel"/><Button/><ButtonCandy disable="well"/></object>)")
            ->copy(Scene::find("NormalRoot"));
    ButtonCandy &candy = *button.get<ButtonCandy>();
    for (const bool on : {false, true}) {
        candy.SetEnable(on);
        EXPECT_EQ(button.get<Button>()->answers(), on);
        EXPECT_EQ(button.get<Image>()->sprite(), Sprite(on ? "panel" : "well"));
    }
}

TEST_F(HometownUnits, OneOfAGroupIsChosen)
{
    Object &group = readTemplate("group", R"(<object name="Group"><UnitParent/>
        <object name="A"><ChildUnit selectedBg="Mark"/><Button/><image name="Mark" sprite="chosen" active="false"/></object>
        <object name="B"><ChildUnit selectedBg="Mark"/><Button/><image name="Mark" sprite="chosen" active="false"/></object></object>)")
                        ->copy(Scene::find("NormalRoot"));
    ChildUnit &a = *group.find("A")->get<ChildUnit>(), &b = *group.find("B")->get<ChildUnit>();
    const auto chosen = [&] { return std::pair(a.IsOn(), b.IsOn()); };
    for (ChildUnit *child : {&a, &b})
        child->SetListener();
    for (const auto &[pressed, then] :
         {std::pair(&a, std::pair(true, false)), {&a, {true, false}}, {&b, {false, true}}}) {
        pressed->selfBtn->click();
        EXPECT_EQ(chosen(), then);
        EXPECT_EQ(a.selectedBg->object().isActive(), then.first);
    }
    a.SetIsOn(true);
    a.Changed(true);
    pass(0.1);
    EXPECT_EQ(chosen(), std::pair(true, false));
}

TEST_F(HometownUnits, AFrameForAnUpgradeHasItsWords)
{
    const Ref<Object> frame = Resources::make("hometown/HomeUpGrade_Window", &*Scene::find("NormalRoot"));
    EXPECT_EQ(frame->get<HomeUpGrade_Window>()->topText->text(), text("home_2"));
    EXPECT_EQ(frame->get<HomeUpGrade_Window>()->needMaterialText->text(), text("home_3"));
}
