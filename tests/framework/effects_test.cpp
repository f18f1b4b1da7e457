#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "framework/battle/game_manager.h"
#include "framework/effects/at_hero.h"
#include "framework/effects/combine.h"
#include "framework/effects/decals.h"
#include "framework/effects/motion.h"
#include "framework/effects/particles.h"
#include "framework/effects/screen_effects.h"
#include "support/pass.h"
#include <gtest/gtest.h>

class Player : public Component {};

namespace {

class Effects : public testing::Test {
protected:
    Object &object = Object::make("Effect");
    ~Effects() override
    {
        object.destroyNow();
        Time::scale = 1;
    }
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
    sheet.x = 2, sheet.y = 2, sheet.t = 0.1f;
    object.setActive(true);
    std::string seen;
    for (int i = 0; i < 5; ++i) {
        pass(0.1f);
        for (const char *value : {"_MainTex_OffsetX", "_MainTex_OffsetY", "_MainTex_ScaleX"})
            formatField(renderer.material.get(value), seen += " ");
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
    snow.snowList = {{"plain", "snowy", {roof}}};
    snow.setSnow = true;
    snow.snowLevel = 0.5f;
    pass(0.05f);
    EXPECT_EQ(roof.material.shader, "snowy");
    EXPECT_EQ(roof.material.get("_SnowHeight"), 0.5f);
    roof.material.set("_SnowHeight", 3); // nothing has changed, so nothing is set
    snow.setSnow = false;
    pass(0.05f);
    EXPECT_EQ(roof.material.shader, "plain");
    EXPECT_EQ(roof.material.get("_SnowHeight"), 3);
}

TEST_F(Effects, blurComesAndGoes)
{
    auto &blur = object.add<GaosiCamera>();
    blur.start(blur.RoutineAnimSetBlurSize(0, 2, 0.2f));
    EXPECT_EQ(blur.BlurSize, 0);
    pass(0.1f);
    EXPECT_NEAR(blur.BlurSize, 1, 0.01f);
    pass(0.2f);
    EXPECT_EQ(blur.BlurSize, 2);
    blur.start(blur.RoutineAnimSetBlurSize(0, 3, 0));
    EXPECT_EQ(blur.BlurSize, 3);
}

TEST_F(Effects, splashesLieOnTheFloorAndTheOldestGoes)
{
    auto &painter = object.add<DecalPainter>();
    painter.PaintDecalPrefabs = {Object::make("Splash", &object)};
    painter.PaintDecalPrefabs[0]->add<Solid>();
    painter.DecalsParent = Object::make("Splashes", &object);
    painter.PoolSize = 3;
    painter.Paint({0, 1, 0}, {255, 0, 0}, 5, 1); // nothing is near: it gives up
    EXPECT_EQ(painter.DecalsParent->childCount(), 0);

    makeFloor();
    painter.Paint({0, 0.5f, 0}, {255, 0, 0}, 2, 1);
    painter.Paint({0, 0.5f, 0}, {0, 0, 255}, 2, 1);
    pass(0.05f);
    ASSERT_EQ(painter.DecalsParent->childCount(), 3);
    for (const Object *decal : painter.DecalsParent->children()) {
        EXPECT_NEAR(decal->position().y, 0, 0.01f);
        EXPECT_LT(distance(decal->forward(), {0, -1, 0}), 0.01f); // its back is up
    }
    EXPECT_EQ(painter.DecalsParent->child(0)->get<Solid>()->material.color, (Color{255, 0, 0}));
    EXPECT_EQ(painter.DecalsParent->child(2)->get<Solid>()->material.color, (Color{0, 0, 255}));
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
    object.setActive(true);
    EXPECT_FALSE(wall.isActive());
    EXPECT_TRUE(torch.isActive());
}

TEST_F(Effects, pointsGetTheirTemplatesOneAFrame)
{
    auto &maker = object.add<SpineCreat>();
    for (const char *name : {"First", "Second"}) {
        Object &point = Object::make(name, &object);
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
    EXPECT_EQ(line.points, (std::vector<Vec3>{{0, 2, 0}, {3, 2, 0}}));
    EXPECT_EQ(line.material.get("_MainTex_ScaleX"), 1.5f);
    for (const float back : {90, 180, 270}) {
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
    Device::tiltX = 0;
    pass(3);
    EXPECT_NEAR(object.position().z, -1, 0.11f);
}

TEST_F(Effects, othersFollowOrOpposeIt)
{
    auto &switches = hidden<SetTrueOrNot>();
    Object &with = Object::make("With"), &without = Object::make("Without");
    switches.sthToTrueOrNot = {{with, true}, {{}, true}, {without, false}};
    object.setActive(true);
    EXPECT_TRUE(with.isActive() && !without.isActive());
    object.setActive(false);
    EXPECT_TRUE(!with.isActive() && without.isActive());
    with.destroyNow();
    without.destroyNow();
}
