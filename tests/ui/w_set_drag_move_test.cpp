/*
 * Drags a hero's icon by sending pointer events to it and checks under which place it ends, and
 * that the list of fighters follows. The drags build on each other, so their order matters.
 */
#include "engine/core/template_reader.h"
#include "engine/ui/event_system.h"
#include "inventory/heroes/role_data_manager.h"
#include "support/game_tables.h"
#include "support/pass.h"
#include "support/window_screen.h"
#include <gtest/gtest.h>

TEST(WSetDragMove, anIconGoesBackOrIntoAFreePlaceOrSwapsWithAnother)
{
    readGameTables();
    const WindowScreen screen;
    Object &window = readTemplate("guard", R"(<object name="WSetTeamPanel">
        <object name="A" position="-200,0"><image name="Hero_1" size="80"><WSetDragMove/></image></object>
        <object name="B"><image name="Hero_2" size="80" blocksPointer="true" tag="UHeroBg"/></object>
        <image name="Free" size="80" position="200,0" blocksPointer="true" tag="UHero"/>
        <object name="InitCanvas"/></object>)")
                         ->copy(Scene::find("NormalRoot"));
    pass(0.1f);
    auto &fighters = RoleDataManager::Instance().fightRoleList;
    // Place A stands for the first entry and B for the second, which alone is filled.
    fighters = {nullptr, RoleDataManager::FindRole(5001)};
    Object &icon = *window.find("A/Hero_1");
    // Returns the name of the icon's parent after the drop. While carried, the icon hangs under
    // InitCanvas.
    const auto carryTo = [&](Vec2 goal) {
        EventSystem::send(icon, Pointer::Down);
        EXPECT_EQ(icon.parent()->name(), "InitCanvas");
        Pointer pointer;
        pointer.position = goal;
        EventSystem::send(icon, Pointer::Drag, pointer);
        EventSystem::send(icon, Pointer::Up, pointer);
        return icon.parent()->name();
    };

    // Nothing lies at this point, so the icon returns.
    EXPECT_EQ(carryTo({0, 300}), "A");
    // Hero_2 goes to A in exchange, and the two entries of fightRoleList change places with them.
    EXPECT_EQ(carryTo({0, 0}), "B");
    EXPECT_TRUE(window.find("A/Hero_2"));
    EXPECT_TRUE(fighters[0] && !fighters[1]);
    EXPECT_EQ(carryTo({200, 0}), "Free");
}
