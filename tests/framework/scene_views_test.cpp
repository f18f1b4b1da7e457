/*
 * Tests components that adapt a scene to the screen's proportions, the language and the chosen
 * backdrop, and a loading view that ends by itself. The screen size and the language are global,
 * so the tests set them directly and the fixture restores them afterwards. Components that read
 * them when they are switched on have to be switched off and on again after a change.
 */
#include "engine/device/device.h"
#include "framework/battle/game_manager.h"
#include "framework/core/state.h"
#include "framework/spare/adaptation.h"
#include "framework/spare/scene_3d.h"
#include "framework/widgets/scene_3d.h"
#include "support/pass.h"
#include <gtest/gtest.h>

namespace {

class SceneViews : public testing::Test {
protected:
    Object &object = Object::make("Part");
    ~SceneViews() override
    {
        object.destroyNow();
        setScreen(1280, 720);
        HubState::languageType = {};
    }
    static void setScreen(int width, int height) { Device::width = width, Device::height = height; }
};

} // namespace

TEST_F(SceneViews, longScreensMoveAndScale)
{
    auto &control = object.add<ResolutionControl>();
    control.newPos = {10, 0, 0}, control.newScale = {2, 2, 2}, control.NextnewScale = {3, 3, 3};
    control.changePos = true;
    const struct {
        int width;
        float x, scale;
    } cases[] = {{1980, 0, 1}, {1990, 10, 2}, {2299, 10, 2}, {2300, 0, 3}};
    for (const auto &each : cases) {
        setScreen(each.width, 1000);
        // The placement is reset first so that each case starts from the same state, and enabling
        // the component then applies the change.
        object.setLocal({});
        control.setEnabled(false);
        control.setEnabled(true);
        EXPECT_EQ(object.localPosition().x, each.x) << each.width;
        EXPECT_EQ(object.localScale().x, each.scale) << each.width;
    }
}

TEST_F(SceneViews, panelsTakeTheProportionsOfTheScreen)
{
    const struct {
        int width, height;
        // The measure is 1280 / 720 = 1.778. The wide screens keep x and scale y by 1.778 over
        // their own ratio: 2000 by 1000 gives 1.778 / 2 = 0.889. The upright one keeps y and gets
        // x = 0.5625 / 1.778 = 0.316.
        float x, y;
    } cases[] = {{1280, 720, 1, 1}, {2000, 1000, 1, 0.889f}, {800, 600, 1, 1.333f}, {720, 1280, 0.316f, 1}};
    for (const auto &each : cases) {
        setScreen(each.width, each.height);
        Object &panel = Object::make("Panel", &object);
        panel.setActive(false);
        // The field is set while the panel is inactive, because the scale is taken on activation.
        panel.add<SetPanelScale>().canUpdateScale = true;
        panel.setActive(true);
        EXPECT_NEAR(panel.localScale().x, each.x, 0.001f);
        EXPECT_NEAR(panel.localScale().y, each.y, 0.001f);
    }
}

TEST_F(SceneViews, someLanguagesHaveAnArrangementOfTheirOwn)
{
    auto &adapts = object.add<SpecialUIAdapte>();
    std::string chosen;
    adapts.setSpecialUI.listen([&] { chosen += "special "; });
    adapts.setNormalUI.listen([&] { chosen += "normal "; });
    // Until the language switch is turned on, a refresh must call neither event. After that the
    // default language, which is not in the list, gives normal, and a listed one gives special.
    adapts.OnRefreshUI();
    EXPECT_EQ(chosen, "");
    adapts.isChangeUIByLanguage = true;
    adapts.lTypes = {LanguageType::泰语, LanguageType::韩语};
    adapts.OnRefreshUI();
    HubState::languageType = LanguageType::韩语;
    adapts.OnRefreshUI();
    EXPECT_EQ(chosen, "normal special ");
}

TEST_F(SceneViews, oneBackdropAtATime)
{
    auto &views = object.add<Scene3DManager>();
    EXPECT_EQ(Scene3DManager::Instance, &views);
    views.Main3D = Object::make("Main", &object);
    views.Team3D = Object::make("Team", &object);
    views.Home3D = Object::make("Home", &object);
    views.Spark3D = Object::make("Spark", &object); // there is no stage selection here
    const auto shown = [&] {
        std::string all;
        for (const Object *child : object.children())
            all += child->isActive() ? child->name() + " " : "";
        return all;
    };
    views.CloseAll();
    EXPECT_EQ(shown(), "");
    // Each step starts from what the last one left, so a backdrop that was not closed would appear
    // beside the new one. Some operations only close: after OpenHome3D, OpenToll3D and EndSpark3D
    // nothing is active, even though a home object is set.
    const std::pair<const char *, const char *> steps[] = {
        {"OpenTeam3D", "Team "}, {"OpenMain3D", "Main "}, {"OpenHome3D", ""},         {"OpenMain3D", "Main "},
        {"OpenToll3D", ""},      {"OpenTeam3D", "Team "}, {"StartSpark3D", "Spark "}, {"EndSpark3D", ""},
    };
    for (const auto &[operation, expected] : steps) {
        views.call(operation);
        EXPECT_EQ(shown(), expected) << operation;
    }
}

TEST_F(SceneViews, loadingEndsInAPause)
{
    object.add<Loading>();
    // The two passes stop at 3.9 and 4.1 seconds, on either side of the moment when the view
    // closes and the game is left paused.
    pass(3.9f);
    EXPECT_TRUE(object.isActive());
    pass(0.2f);
    EXPECT_FALSE(object.isActive());
    EXPECT_EQ(GameManager::Instance().gamestate, GameState::Pause);
}
