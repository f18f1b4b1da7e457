/*
 * Runs effect components for a few simulated frames and checks what they did, first through their
 * fields and the objects they switch or create, then through rendered pixels. The plain fixture
 * owns one root object; tests attach components to it or hang further objects below it, advance
 * time with pass, and read the result. Tests that need fields set before a component wakes add it
 * to an inactive root and activate that afterwards. The drawing fixture adds a camera and a
 * half-covered view, so an effect shows up as a change in one row of pixels.
 */
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/draw/picture.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/world/camera.h"
#include "engine/world/world_picture.h"
#include "framework/battle/game_manager.h"
#include "framework/effects/at_hero.h"
#include "framework/effects/motion.h"
#include "framework/effects/particles.h"
#include "framework/spare/combine.h"
#include "framework/spare/decals.h"
#include "framework/spare/motion.h"
#include "framework/spare/particles.h"
#include "framework/spare/screen_effects.h"
#include "support/pass.h"
#include <gtest/gtest.h>

// An empty component is enough to serve as FightState::curPlayer, because the test that uses it
// only turns the object it sits on.
class Player : public Component {};

namespace {

class Effects : public testing::Test {
protected:
    Object &object = Object::make("Effect");
    ~Effects() override
    {
        // Objects and Time::scale outlive a fixture, so both are put back here; otherwise a test
        // that ends in a pause would leave the next one with the clock stopped.
        object.destroyNow();
        Time::scale = 1;
    }
    // Deactivates the root before adding the component, so that its fields can be filled in before
    // it first becomes active. The caller has to activate the object itself.
    template<class T> T &hidden()
    {
        object.setActive(false);
        return object.add<T>();
    }
    // A wide floor below y = 0.
    void makeFloor()
    {
        auto &floor = Object::make("Floor", &object).add<BoxCollider>();
        floor.size = {100, 2, 100};
        floor.center = {0, -1, 0};
    }
    static InputEvent tap(InputEvent::Kind kind, Vec2 at) { return {.kind = kind, .position = at}; }
};

} // namespace

TEST_F(Effects, particlesWaitOnce)
{
    auto &delay = hidden<Delay>();
    auto &sparks = Object::make("Sparks", &object).add<Particles>();
    // With a rate of 0 the burst is the only source, so the count is exactly 0 or 5. The delay of
    // 0.3 falls between the checks at 0.2 and 0.4, and the second round shows that reactivation
    // starts the wait afresh with the old sparks gone.
    sparks.burst = 5, sparks.rate = 0;
    delay.delayTime = 0.3f;
    for (int i = 0; i < 2; ++i) {
        object.setActive(true);
        pass(0.2f);
        EXPECT_EQ(sparks.sparks.size(), 0u);
        pass(0.2f);
        EXPECT_EQ(sparks.sparks.size(), 5u);
        object.setActive(false);
    }
}

TEST_F(Effects, particlesGoOnInAPause)
{
    auto &sparks = object.add<Particles>();
    object.add<ParticleIgnoreTimeScale>();
    // The life of 100 outlasts the test, so no spark dies while they are counted. Ten per second
    // for one second must add about 10 at scale 0 as well as at scale 1; the second round shows
    // that normal time is not counted twice.
    sparks.rate = 10, sparks.life = 100;
    for (const float scale : {0.f, 1.f}) {
        Time::scale = scale;
        const size_t before = sparks.sparks.size();
        pass(1);
        EXPECT_NEAR(double(sparks.sparks.size() - before), 10, 1) << scale;
    }
}

TEST_F(Effects, aSheetPlaysFromItsTopRow)
{
    auto &renderer = hidden<Solid>();
    auto &sheet = object.add<weaponanima>();
    // A sheet of 2 by 2 cells makes the tiling 1 / 2 = 0.5. Offsets count from the bottom, so the
    // top row has y = 0.5 and is played first, left to right, then the row at y = 0. After the
    // four cells the fifth step sets the tiling to 0.
    sheet.x = 2, sheet.y = 2, sheet.t = 0.1f;
    object.setActive(true);
    std::string seen;
    for (int i = 0; i < 5; ++i) {
        pass(0.1f);
        // Appending the space returns seen itself, so formatField writes the number right behind
        // it. Each step thus leaves three numbers and a comma.
        for (const float value :
             {renderer.material.offset.x, renderer.material.offset.y, renderer.material.tiling.x})
            formatField(value, seen += " ");
        seen += ",";
    }
    EXPECT_EQ(seen, " 0 0.5 0.5, 0.5 0.5 0.5, 0 0 0.5, 0.5 0 0.5, 0 0 0,");
}

TEST_F(Effects, anAnimationShowsItsEffectsOneAFrame)
{
    auto &animator = object.add<Animator>();
    auto &effect = object.add<AnimaEffect>();
    Object &flash = Object::make("Flash", &object), &smoke = Object::make("Smoke", &object);
    flash.setActive(false);
    smoke.setActive(false);
    effect.animator = animator;
    // Both times, 0.5 and 0.6, lie below the 0.7 handed to play, yet the two effects must not come
    // up together: the first pass shows only the flash, the second adds the smoke.
    effect.cureffects = {{0.5f, {flash}}, {0.6f, {smoke}}};
    animator.play("Hit", 0.7f);
    pass(0.05f);
    EXPECT_TRUE(flash.isActive() && !smoke.isActive());
    pass(0.05f);
    EXPECT_TRUE(smoke.isActive());
}

TEST_F(Effects, snowFallsOnAllItsSurfaces)
{
    auto &roof = object.add<Solid>();
    auto &snow = object.add<SnowManager>();
    // An entry holds the shader without snow, the shader with snow and the renderers that switch
    // between them.
    snow.snowList = {{"plain", "snowy", {roof}}};
    snow.setSnow = true;
    snow.snowLevel = 0.5f;
    pass(0.05f);
    EXPECT_EQ(roof.material.shader, "snowy");
    EXPECT_EQ(roof.material.get("_SnowHeight"), 0.5f);
    roof.material.set("_SnowHeight", 3); // nothing has changed, so nothing is set
    // Switching the snow off swaps the shader but leaves the material's values alone, so the 3
    // written by hand is still there.
    snow.setSnow = false;
    pass(0.05f);
    EXPECT_EQ(roof.material.shader, "plain");
    EXPECT_EQ(roof.material.get("_SnowHeight"), 3);
}

TEST_F(Effects, blurComesAndGoes)
{
    auto &blur = object.add<GaosiCamera>();
    // The arguments are start, end and duration. The start value is in place before a frame has
    // passed, half of the 0.2 seconds gives about 1, and the end is hit exactly, with no overshoot
    // when the pass runs longer.
    blur.start(blur.RoutineAnimSetBlurSize(0, 2, 0.2f));
    EXPECT_EQ(blur.BlurSize, 0);
    pass(0.1f);
    EXPECT_NEAR(blur.BlurSize, 1, 0.01f);
    pass(0.2f);
    EXPECT_EQ(blur.BlurSize, 2);
    // With a duration of 0 the end value must be there at once, without waiting for a frame.
    blur.start(blur.RoutineAnimSetBlurSize(0, 3, 0));
    EXPECT_EQ(blur.BlurSize, 3);
}

// A black wall that fills the left half of a white picture.
class DrawnEffects : public Effects {
protected:
    Solid &wall = Object::make("Wall", &object).add<Solid>();
    WorldPicture world{128, 64};

    DrawnEffects()
    {
        auto &camera = object.add<Camera>();
        camera.clear = Camera::PlainColor, camera.background = {255, 255, 255};
        // The wall is 20 wide around x = -10, so its right edge lies at x = 0, which is column 64
        // of 128. Its front is at z = 5 - 0.05 = 4.95.
        wall.object().setPosition({-10, 0, 5});
        wall.size = {20, 20, 0.1f};
        wall.material.color = {0, 0, 0};
    }
    // Runs a short pass, so that changed fields take effect, draws the world anew and returns the
    // green channel of one pixel in the middle row. Green alone tells the black wall (0) from the
    // white background (255).
    int greenAt(int x)
    {
        pass(0.05f);
        world.draw();
        return world.picture().row(32)[x] >> 8 & 255;
    }
};

TEST_F(DrawnEffects, theRadialBlurSmearsTowardsItsMiddle)
{
    auto &blur = object.add<RadialBlurEffects>();
    // The expected values fit a blur whose middle is at column 0: at intensity 0.5 column 85 is
    // smeared over the way to about 42, which the edge at 64 cuts in half. Column 50 moves further
    // into the wall and stays black.
    blur.Intensity = 0.5f, blur.OffsetX = 0;
    EXPECT_NEAR(greenAt(85), 128, 20); // half of its way lies on the wall
    EXPECT_LT(greenAt(50), 5);
    // Now the middle lies to the right: column 85 only meets white, while the way from column 50
    // crosses the edge and becomes brighter.
    RadialBlurEffects::ChangeValue2 = 1;
    EXPECT_EQ(greenAt(85), 255);
    EXPECT_GT(greenAt(50), 100);
    blur.setEnabled(false);
    EXPECT_LT(greenAt(50), 5);
}

TEST_F(DrawnEffects, theSoftBlurReachesBothSidesOfAnEdge)
{
    auto &blur = object.add<GaosiCamera>();
    blur.BlurSize = 8;
    // Columns 62 and 65 lie close to the edge at 64 on either side, so one must brighten and the
    // other darken, while column 120 is too far away to change.
    EXPECT_GT(greenAt(62), 25);
    EXPECT_LT(greenAt(65), 230);
    EXPECT_EQ(greenAt(120), 255);
    blur.BlurSize = 0;
    EXPECT_EQ(greenAt(66), 255);
}

TEST_F(DrawnEffects, snowLiesOnTopAndFrostEverywhere)
{
    auto &snow = object.add<SnowManager>();
    snow.snowList = {{"plain", "plain snow", {wall}}};
    snow.snowLevel = 1, snow.setSnow = true;
    // The wall stands upright, so even full snow leaves the side facing the camera black. Frost
    // does not depend on the direction of the surface and brightens it.
    EXPECT_LT(greenAt(30), 5);
    snow.frostLevel = 1;
    EXPECT_GT(greenAt(30), 60);
    snow.frostLevel = 0;

    wall.size = {20, 0.1f, 20};
    wall.object().layer = Layer::Scene; // a ground on which nothing throws a shadow
    object.setRotation(Quat::euler({90, 0, 0}));
    // The wall is a child of the turned object and would turn with it, so its world placement is
    // set after the rotation: a level slab 3 below a camera that looks down.
    wall.object().setWorld({{0, -3, 0}, {}, Vec3::One});
    EXPECT_GT(greenAt(30), 180);
    snow.setSnow = false;
    EXPECT_LT(greenAt(30), 5);
}

TEST_F(DrawnEffects, aTextureMovesAndKeepsItsTiling)
{
    wall.material.color = {255, 255, 255};
    wall.material.tiling = {2, 2};
    const auto row = [&] {
        // greenAt is called only to draw a fresh picture; its result is dropped by the comma. The
        // 60 pixels, all on the wall, are copied because the next drawing changes the picture they
        // are read from.
        return greenAt(0), std::vector(world.picture().row(30), world.picture().row(30) + 60);
    };
    const auto still = row();
    wall.object().add<ChangeMaterialOffest>().x = 1;
    EXPECT_NE(row(), still);
    EXPECT_EQ(wall.material.tiling, (Vec2{2, 2}));
}

TEST_F(DrawnEffects, aDecalShowsItsSharedMaterialOnAWall)
{
    auto &decal = Object::make("Splash", &object).add<Decal>();
    // The decal sits on the wall's front face, centred on its right edge, so one half has a
    // surface to lie on and the other has none.
    decal.object().setPosition({0, 0, 4.95f});
    decal.radius = 2;
    decal.sharedMaterial = std::make_shared<Material>();
    decal.sharedMaterial->color = {0, 200, 0};
    EXPECT_EQ(greenAt(58), 200);
    EXPECT_EQ(greenAt(70), 255); // the wall has ended
}

TEST_F(Effects, splashesLieOnTheFloorAndTheOldestGoes)
{
    auto &painter = object.add<DecalPainter>();
    painter.PaintDecalPrefabs = {Object::make("Splash", &object)};
    painter.PaintDecalPrefabs[0]->add<Decal>();
    painter.DecalsParent = Object::make("Splashes", &object);
    painter.PoolSize = 3;
    painter.Paint({0, 1, 0}, {255, 0, 0}, 5, 1); // nothing is near: it gives up
    EXPECT_EQ(painter.DecalsParent->childCount(), 0);

    makeFloor();
    // Two calls for two splashes each make four, one more than the pool of 3 holds. The oldest red
    // one goes, which leaves red, blue, blue in the order of the children.
    painter.Paint({0, 0.5f, 0}, {255, 0, 0}, 2, 1);
    painter.Paint({0, 0.5f, 0}, {0, 0, 255}, 2, 1);
    pass(0.05f);
    ASSERT_EQ(painter.DecalsParent->childCount(), 3);
    for (const Object *decal : painter.DecalsParent->children()) {
        EXPECT_NEAR(decal->position().y, 0, 0.01f);
        EXPECT_LT(distance(decal->forward(), {0, -1, 0}), 0.01f); // its back is up
    }
    const auto materialOf = [&](int place) {
        return painter.DecalsParent->child(place)->get<Decal>()->sharedMaterial;
    };
    EXPECT_EQ(materialOf(0)->color, (Color{255, 0, 0}));
    EXPECT_EQ(materialOf(2)->color, (Color{0, 0, 255}));
    // The splashes of one call share a single material instead of having a copy each.
    EXPECT_EQ(materialOf(1), materialOf(2));
}

TEST_F(Effects, partsAreDrawnAsOne)
{
    auto &combine = hidden<CombineMesh>();
    combine.isSame = true;
    for (const char *name : {"Head", "Body"}) {
        auto &part = Object::make(name, &object).add<Solid>();
        part.material.name = name;
    }
    for (int i = 0; i < 2; ++i) {
        object.setActive(true);
        // The renderer is looked up again in each round, and two parts in the second round show
        // that reactivation does not collect them twice. The originals stay hidden, or they would
        // be drawn in addition to the combined one.
        const auto &parts = object.get<CombinedRenderer>()->parts;
        ASSERT_EQ(parts.size(), 2u);
        EXPECT_EQ(parts[1]->material.name, "Head");
        EXPECT_FALSE(parts[1]->isShown());
        object.setActive(false);
    }
}

TEST_F(Effects, aCombinedSceneKeepsItsFlames)
{
    object.setActive(false);
    Object &wall = Object::make("Wall", &object), &torch = Object::make("Torch", &object);
    wall.add<Solid>();
    torch.add<Particles>();
    object.add<SceneCombine>();
    // Combining happens on activation, so everything has to be in place by now. The solid is
    // switched off as an object, but the torch has particles and must stay on.
    object.setActive(true);
    EXPECT_FALSE(wall.isActive());
    EXPECT_TRUE(torch.isActive());
}

TEST_F(Effects, pointsGetTheirTemplatesOneAFrame)
{
    auto &maker = object.add<SpineCreat>();
    for (const char *name : {"First", "Second"}) {
        Object &point = Object::make(name, &object);
        // The points are scaled by 2 so that a copy which simply inherited its parent's scale
        // would come out too large.
        point.setLocalScale({2, 2, 2});
        maker.points.emplace_back(point);
        maker.templates.emplace_back(Object::makePattern("Flower"));
    }
    pass(0.05f);
    ASSERT_EQ(maker.points[0]->childCount(), 1);
    EXPECT_EQ(maker.points[1]->childCount(), 0);
    EXPECT_EQ(maker.points[0]->child(0)->world().scale, Vec3::One); // the template's own size
    pass(0.05f);
    EXPECT_EQ(maker.points[1]->childCount(), 1);
}

TEST_F(Effects, someTurnWithTheHero)
{
    Object &effect = Object::make("Effect", &object);
    auto &mirror = effect.add<ParticleMirror>();
    effect.add<ParticleScaling>();
    auto &line = effect.add<LineRenderer>();
    effect.add<Line>().distance = 2;
    mirror.origanlPt = {3, 0, 0}, mirror.leftPt = {-3, 0, 0}, mirror.leftAngle = {0, 90, 0};
    // Turns the hero if there is one, then switches the effect off and on so that it takes its
    // side anew, and returns the x at which it ends up.
    const auto stands = [&](float heroLooksTo) {
        if (FightState::curPlayer)
            object.find("Hero")->setRotation(Quat::euler({0, heroLooksTo, 0}));
        effect.setActive(false);
        effect.setActive(true);
        pass(0.05f);
        return effect.localPosition().x;
    };
    EXPECT_EQ(stands(0), 0); // no fight
    EXPECT_TRUE(line.points.empty());

    FightState::curPlayer = Object::make("Hero", &object).add<Player>();
    EXPECT_EQ(stands(89), 3);
    EXPECT_EQ(effect.localScale(), Vec3::One);
    // The line runs from the hero at x = 0 to the effect at x = 3, raised by 2. Its length of 3
    // over the distance of 2 gives a tiling of 1.5.
    EXPECT_EQ(line.points, (std::vector<Vec3>{{0, 2, 0}, {3, 2, 0}}));
    EXPECT_EQ(line.material.tiling.x, 1.5f);
    for (const float back : {90, 180, 270}) {
        // Facing 0 in between puts the effect back on its original side, so each -3 comes from the
        // turn under test and not from the one before. The switch happens between 89 and 90
        // degrees, and 270 still counts as turned.
        EXPECT_EQ(stands(0), 3);
        EXPECT_EQ(stands(back), -3) << back;
        EXPECT_EQ(effect.localScale().x, -1);
        EXPECT_NEAR(effect.localRotation().euler().y, 90, 0.01f);
    }
}

TEST_F(Effects, aTapLetsItSomersaultUntilItLands)
{
    makeFloor();
    Object &toy = Object::make("Toy", &object);
    toy.setPosition({0, 1, 0});
    toy.add<SphereCollider>().radius = 0.5f;
    auto &flip = toy.add<Flip>();
    flip.upforce = {0, 5}, flip.force = 200;
    // Lets the toy drop from 1 and settle with its centre one radius, 0.5, above the floor. A
    // height above 1 later on can then only come from the tap.
    pass(1);
    EXPECT_NEAR(toy.position().y, 0.5f, 0.01f);
    EventSystem::handle(tap(InputEvent::Kind::PointerDown, {}));
    pass(0.3f);
    EventSystem::handle(tap(InputEvent::Kind::PointerUp, {}));
    EXPECT_GT(toy.position().y, 1);
    EXPECT_EQ(flip.rb->spin, 200);
    pass(2);
    EXPECT_EQ(flip.rb->spin, 0);
    EXPECT_NEAR(toy.position().y, 0.5f, 0.01f);
}

TEST_F(Effects, aTiltSlidesItToItsLimit)
{
    auto &slides = object.add<GravityControll>();
    slides.maxX = 1, slides.maxY = 1, slides.SpeedMax = 2;
    pass(0.5f);
    EXPECT_EQ(object.position(), Vec3());
    Device::tiltX = 0.3f;
    pass(0.5f); // it has not tilted back, so the way holds
    pass(2);
    EXPECT_NEAR(object.position().z, 1, 0.11f);
    // The reading is 0 again, as it was at the start when nothing moved. That it now slides to the
    // opposite limit shows that the change of the tilt decides, not its value.
    Device::tiltX = 0;
    pass(3);
    EXPECT_NEAR(object.position().z, -1, 0.11f);
}

TEST_F(Effects, othersFollowOrOpposeIt)
{
    auto &switches = hidden<SetTrueOrNot>();
    Object &with = Object::make("With"), &without = Object::make("Without");
    // An entry marked true follows the object's state and one marked false takes the opposite. The
    // middle entry has no object and must be passed over without stopping the ones behind it.
    switches.sthToTrueOrNot = {{with, true}, {{}, true}, {without, false}};
    object.setActive(true);
    EXPECT_TRUE(with.isActive() && !without.isActive());
    object.setActive(false);
    EXPECT_TRUE(!with.isActive() && without.isActive());
    // These two were made without a parent, so the fixture's destructor does not reach them.
    with.destroyNow();
    without.destroyNow();
}
