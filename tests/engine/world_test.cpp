/*
 * Builds small scenes by hand and checks what touches, moves, plays and is painted in them.
 * Objects come from make, box or a resource, time passes only through Loop::frame, and the results
 * are read from positions, pixels or the words that components leave in one shared text. That
 * text, the scene and Time::scale outlive a single test, so the fixture clears them around each.
 * Picture tests either draw a WorldPicture directly or go through a Stage and its Screen, and then
 * look at the pixels or at the area that changed.
 */
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/resources.h"
#include "engine/core/scene.h"
#include "engine/core/template_reader.h"
#include "engine/core/time.h"
#include "engine/draw/picture.h"
#include "engine/stage/stage.h"
#include "engine/ui/ambience.h"
#include "engine/ui/canvas.h"
#include "engine/world/animator.h"
#include "engine/world/camera.h"
#include "engine/world/cut_stone.h"
#include "engine/world/effects.h"
#include "engine/world/figure.h"
#include "engine/world/navigation.h"
#include "engine/world/physics.h"
#include "engine/world/renderer.h"
#include "engine/world/sight.h"
#include "engine/world/spline.h"
#include "engine/world/world_picture.h"
#include <gtest/gtest.h>

namespace {

// Calls leave their words here in the order they happen, each ending in a space, so one comparison
// checks who was told, how often and in what order.
std::string heard;

// Writes down what it is told. Animation events reach Strike by its name, through OPERATIONS.
struct Witness : Component, TriggerListener {
    std::function<void()> onEnter;

    void triggerEntered(Collider &other) override
    {
        heard += name() + "+" + other.name() + " ";
        // Runs after the words are written, so a hook that hides an object cannot lose the record
        // of its own call.
        if (onEnter)
            onEnter();
    }
    void triggerLeft(Collider &other) override { heard += name() + "-" + other.name() + " "; }
    void Strike(int force) { heard += "strike" + std::to_string(force) + " "; }
    OPERATIONS(Strike)
};

class World : public testing::Test {
protected:
    World() { heard.clear(); }
    ~World() override
    {
        // The loop ends only because destroyNow takes the child out at once; child 0 is then the
        // next one.
        while (Scene::top().childCount())
            Scene::top().child(0)->destroyNow();
        Loop::frame(0);
        // Some tests stop time, and the scale is global: left at 0, it would freeze the next test.
        Time::scale = 1;
    }
    template<class T> static T &make(const char *name, Vec3 at)
    {
        Object &object = Object::make(name);
        object.setPosition(at);
        return object.add<T>();
    }
    // The size is the full length of each edge: a ground at height -0.5 with size 1 has its top at
    // 0. A Shape, by contrast, holds half lengths.
    static BoxCollider &box(const char *name, Vec3 at, Vec3 size, int layer = 0)
    {
        BoxCollider &made = make<BoxCollider>(name, at);
        made.size = size;
        made.object().layer = layer;
        return made;
    }
    // Takes the words and leaves none, so each check sees only what came since the one before.
    static std::string said() { return std::exchange(heard, {}); }
};

TEST_F(World, TriggersTellWhoCameAndWhoLeft)
{
    auto &bullet = make<SphereCollider>("bullet", {});
    bullet.isTrigger = true;
    auto &witness = bullet.object().add<Witness>();
    // At 0.9 apart the two default shapes touch, at 1.1 they do not.
    CapsuleCollider &hero = make<CapsuleCollider>("hero", {0.9f, 0, 0});
    hero.object().add<Witness>();
    Loop::frame(0.1f);
    // One trigger in the pair is enough for both sides to be told.
    EXPECT_EQ(said(), "bullet+hero hero+bullet ");
    Loop::frame(0.1f);
    EXPECT_EQ(said(), "");
    hero.object().setPosition({1.1f, 0, 0});
    Loop::frame(0.1f);
    EXPECT_EQ(said(), "bullet-hero hero-bullet ");

    // Who is hidden leaves without a word and enters anew; the first told may hide the second.
    hero.object().setPosition({});
    // The bullet hears first and hides itself, so the hero is not told of a bullet that is already
    // gone.
    witness.onEnter = [&] { bullet.object().setActive(false); };
    Loop::frame(0.1f);
    bullet.object().setActive(true);
    // While time stands still nobody is told of the bullet's return: the words checked below are
    // still those of the frame before.
    Time::scale = 0;
    Loop::frame(0.1f);
    EXPECT_EQ(said(), "bullet+hero ");
    Time::scale = 1;
    Loop::frame(0.1f);
    // The bullet was switched on last and now hears last. Its hook hides it again, but by then
    // both have been told.
    EXPECT_EQ(said(), "hero+bullet bullet+hero ");
}

TEST_F(World, TriggersFollowTheirShapes)
{
    // A shape is a centre, half lengths, a turn and a radius around it all: without lengths it is
    // a sphere, with one length a capsule, without a radius a box. The spheres at 1.5, 1.5 are
    // 2.12 apart and reach 2. The box's corner at 1, 1 is 0.57 from a sphere of 0.5. A cube turned
    // by 45 degrees reaches 1.41 sideways, so beside a straight one it touches at 2.3 but not at
    // 2.5.
    const struct {
        Shape a, b;
        bool overlap;
    } cases[] = {
        {{{0, 0, 0}, {}, {}, 1}, {{1.9f, 0, 0}, {}, {}, 1}, true},
        {{{0, 0, 0}, {}, {}, 1}, {{1.5f, 1.5f, 0}, {}, {}, 1}, false},           // near only on each axis
        {{{0, 0, 0}, {0, 1, 0}, {}, 0.5f}, {{0, 1.9f, 0}, {}, {}, 0.5f}, true},  // a capsule's end
        {{{0, 0, 0}, {1, 1, 1}, {}, 0}, {{1.4f, 0, 1.4f}, {}, {}, 0.5f}, false}, // a box's corner
        {{{0, 0, 0}, {1, 1, 1}, Quat::euler({0, 45, 0}), 0}, {{1.8f, 0, 0}, {}, {}, 0.5f}, true}, // turned
        {{{0, 0, 0}, {5, 0.1f, 5}, {}, 0}, {{0, 3, 0}, {0.1f, 5, 0.1f}, {}, 0}, true}, // two boxes, crossed
        {{{0, 0, 0}, {1, 1, 1}, {}, 0}, {{2.3f, 0, 0}, {1, 1, 1}, Quat::euler({0, 45, 0}), 0}, true},
        {{{0, 0, 0}, {1, 1, 1}, {}, 0}, {{2.5f, 0, 0}, {1, 1, 1}, Quat::euler({0, 45, 0}), 0}, false},
    };
    for (const auto &[a, b, expected] : cases) {
        EXPECT_EQ(overlap(a, b), expected) << &a - &cases[0].a;
        // Asked both ways, since the answer must not depend on which shape comes first.
        EXPECT_EQ(overlap(b, a), expected);
    }
}

TEST_F(World, EachOfACrowdMeetsItsNeighbours)
{
    constexpr int Crowd = 50;
    for (int i = 0; i < Crowd; ++i) {
        // 7 and 50 share no factor, so the places 0 to 49 are each taken once but out of order: 0,
        // 7, 14 and so on. Neighbours are 0.9 apart and touch; the next but one, at 1.8, is out of
        // reach.
        SphereCollider &one = make<SphereCollider>("one", {float(i * 7 % Crowd) * 0.9f, 0, 0});
        one.isTrigger = true;
        one.object().add<Witness>();
    }
    Loop::frame(0.1f);
    const std::string all = said();
    // 50 in a row make 49 touching pairs, and each pair is told twice: 98.
    EXPECT_EQ(std::ranges::count(all, '+'), 2 * (Crowd - 1));
}

TEST_F(World, LayersCanPassThroughEachOther)
{
    make<SphereCollider>("a", {}).isTrigger = true;
    SphereCollider &b = make<SphereCollider>("b", {});
    b.object().add<Witness>();
    // Holds for the pair of layers, not for an object: b passes through a once it lies in the
    // second layer.
    Physics::separate(0, Layer::Glow);
    b.object().layer = Layer::Glow;
    Loop::frame(0.1f);
    EXPECT_EQ(said(), "");
    // This takes the separation back. The two have lain in one place all along, yet b is told now
    // as if a had just come.
    Physics::separate(0, Layer::Glow, false);
    Loop::frame(0.1f);
    EXPECT_EQ(said(), "b+a ");

    // Whoever is beaten is in nobody's way.
    CharacterController &hero = make<CharacterController>("hero", {0, 0, -2});
    hero.object().layer = Layer::Player;
    for (const int layer : {Layer::Enemy, Layer::Passing}) {
        b.object().layer = layer;
        // Each round starts afresh in front of b. The full step leads from -2 to 2, so ending
        // beyond 1.9 means that nothing stopped the hero; a, a trigger in the same place, does not
        // hinder either.
        hero.object().setPosition({0, 0, -2});
        hero.move({0, 0, 4});
        EXPECT_EQ(hero.object().position().z > 1.9f, layer == Layer::Passing);
    }
}

TEST_F(World, RaysFindTheNearestOfTheirLayers)
{
    box("ground", {0, -0.5f, 0}, {100, 1, 100}, 12);
    CapsuleCollider &enemy = make<CapsuleCollider>("enemy", {0, 1, 5});
    enemy.object().layer = 9;
    const Ray ahead{{0, 1, 0}, {0, 0, 1}};
    // The mask has one bit per layer. The ray runs level at height 1, above the ground's top, and
    // meets the enemy half a unit before its middle at 5.
    const RayHit hit = Physics::cast(ahead, 100, 1 << 9 | 1 << 12);
    EXPECT_EQ(hit.collider, &enemy);
    EXPECT_NEAR(hit.point.z, 4.5f, 1e-3f);
    // -1 asks all layers, but a length of 4 ends before the enemy's near side at 4.5.
    EXPECT_FALSE(Physics::cast(ahead, 4, -1));
    EXPECT_FALSE(Physics::cast(ahead, 100, 1 << 12));
    EXPECT_NEAR(Physics::cast({{0, 2, 0}, {0, -1, 0}}).point.y, 0, 1e-4f);
    // From so far away the last steps are shorter than a number can tell.
    EXPECT_NEAR(enters({0, 1, -5000}, Vec3::Forward, 1e6f, {{0, 1, 5}, {0, 0.5f, 0}, {}, 0.7f}), 5004.3f,
                0.01f);
}

TEST_F(World, AControllerSlidesAlongWalls)
{
    box("wall", {0, 0, 2}, {20, 4, 1});
    // Stands across the way, but a trigger does not stop a walker.
    box("gate", {4, 0, 0}, {1, 4, 20}).isTrigger = true;
    CharacterController &walker = make<CharacterController>("walker", {});
    for (int i = 0; i < 10; ++i) {
        Loop::frame(0.1f);
        walker.move({0.5f, 0, 0.5f});
    }
    // Ten steps of 0.5 along the wall lose nothing: x is 5. The wall begins at 1.5 and the
    // walker's half width keeps it at 1. The speed is the way really made, 0.5 in 0.1 seconds, not
    // the way asked for.
    EXPECT_NEAR(walker.object().position().x, 5, 1e-3f);
    EXPECT_NEAR(walker.object().position().z, 1, 1e-3f);
    EXPECT_NEAR(walker.velocity().x, 5, 1e-2f);
    walker.move({0, 0, 50}); // too fast to jump through
    EXPECT_LT(walker.object().position().z, 1.01f);
    // The move above still lies before the first of these frames; the second passes without any,
    // and the speed is gone.
    Loop::frame(0.1f);
    Loop::frame(0.1f);
    EXPECT_EQ(walker.velocity(), Vec3());
}

TEST_F(World, CamerasLeadToTheScreenAndBack)
{
    Camera &camera = make<Camera>("camera", {0, 10, -10});
    EXPECT_FALSE(Camera::main());
    camera.isMain = true;
    EXPECT_EQ(Camera::main(), &camera);
    // From 10 up and 10 back, a tilt of 45 degrees looks straight at the origin, which must appear
    // in the middle of the screen. The third number is the depth, here the root of 200.
    camera.object().setRotation(Quat::euler({45, 0, 0}));
    const Vec3 middle = camera.toScreen({});
    EXPECT_NEAR(middle.x, 640, 0.01f);
    EXPECT_NEAR(middle.y, 360, 0.01f);
    EXPECT_NEAR(middle.z, std::sqrt(200.f), 1e-3f);
    for (const float height : {0.f, 12.f}) {
        camera.flatHeight = height;
        // The right half of the screen spans 640 to 1280, with its middle at 960; a point right of
        // the view's middle lies beyond that.
        camera.viewport = {0.5f, 0, 0.5f, 1};
        const Vec3 point{3, 1, 2}, seen = camera.toScreen(point);
        EXPECT_GT(seen.x, 960);
        // The depth in the third number is what lets a place on the screen lead back to one single
        // point.
        EXPECT_LT(distance(camera.toWorld(seen), point), 1e-3f);
        const Ray ray = camera.ray(Vec2(seen));
        // With a direction of length one, this is the distance of the point from the ray.
        EXPECT_LT(cross(ray.direction, point - ray.origin).length(), 1e-3f);
    }
}

AnimationState state(const char *name, float length, bool loop = false)
{
    AnimationState made;
    made.name = name, made.length = length, made.loop = loop;
    return made;
}

TEST_F(World, AnAnimationRunsPastItsEnd)
{
    Animator &animator = make<Animator>("hero", {});
    animator.object().add<Witness>();
    animator.states = {state("Idle", 1, true), state("Attack0", 0.5f), state("SkillPre1", 1),
                       state("Skill1", 2)};
    animator.states[1].events = {{0, "Strike", "1"}, {0.5f, "Strike", "2"}};
    // The states were filled in after the component was added; switching the object off and on
    // makes the Animator begin with them, at the first.
    animator.object().setActive(false), animator.object().setActive(true);
    EXPECT_TRUE(animator.current().is("Idle"));
    animator.play("Attack0");
    EXPECT_TRUE(animator.current().is("Attack0")); // at once
    for (int i = 0; i < 3; ++i)
        Loop::frame(0.5f);
    // Time is counted in lengths of the state, not in seconds: 1.5 seconds of a state lasting 0.5
    // make 3.
    EXPECT_EQ(animator.current().time, 3);
    // The events at the very start and the very end both fire, and only once, however far the
    // state runs on.
    EXPECT_EQ(said(), "strike1 strike2 ");
    animator.speed = 0;
    Loop::frame(1);
    EXPECT_EQ(animator.current().time, 3);
    animator.speed = 2;
    animator.states[3].events = {{0, "Strike", "3"}};
    animator.play("SkillPre1");
    // At speed 2 this second is worth two. SkillPre1 uses one, and the other carries over into
    // Skill1, firing its event at 0 on the way; one of Skill1's two seconds is the 0.5 below.
    Loop::frame(1);
    EXPECT_EQ(said(), "strike3 ");
    EXPECT_TRUE(animator.current().is("Skill1")); // half way, by the second that was left over
    EXPECT_EQ(animator.current().time, 0.5f);
    Log::Capture log;
    // An unknown name is logged and leaves the running state as it is.
    animator.play("Dance");
    EXPECT_TRUE(animator.current().is("Skill1"));
    EXPECT_EQ(log.text, "Animator of hero has no state Dance\n");
    Time::scale = 0;
    Loop::frame(1);
    EXPECT_EQ(animator.current().time, 0.5f);
    animator.unscaled = true;
    // Unscaled, the Animator moves though Time::scale is 0. Its own speed still counts: 0.5
    // seconds become 1, half of the state's length, and 0.5 becomes 1.
    Loop::frame(0.5f);
    EXPECT_EQ(animator.current().time, 1);
    animator.object().setActive(false), animator.object().setActive(true);
    EXPECT_TRUE(animator.current().is("Idle"));
}

TEST_F(World, AnEventMayBeginAnotherState)
{
    Animator &animator = make<Animator>("hero", {});
    struct Dancer : Component {
        void Again() { get<Animator>()->play("Spin"), heard += "again "; }
        OPERATIONS(Again)
    };
    animator.object().add<Dancer>();
    animator.states = {state("Spin", 1, true)};
    animator.states[0].events = {{0.5f, "Again", ""}, {0.6f, "Again", ""}};
    animator.play("Spin");
    Loop::frame(0.7f); // the second event belongs to a state that is over
    EXPECT_EQ(said(), "again ");
    // The 0.2 seconds left after the event are not carried over: the state begun by the event
    // stands at 0 until the next frame.
    EXPECT_EQ(animator.current().time, 0);
    // Without the Dancer nobody could answer Again, so the events go too.
    animator.object().getOrAdd<Dancer>().destroyNow();
    animator.states[0].events.clear();
    Loop::frame(3.5f);
    // A loop counts its rounds on and does not fall back to 0.
    EXPECT_EQ(animator.current().time, 3.5f);
}

TEST_F(World, TemplatesDescribeFightersInWords)
{
    Log::Capture log;
    const Object *pattern = readTemplate("ox", R"(<object name="Ox">
    <Figure build="Broad" style="Heavy" weapon="hammer" cloth="#8C4A35"><material color="#FF0000" glow="0.5"/></Figure>
    <Animator>
        <states name="Idle" loop="true"/>
        <states name="Attack0" length="0.8">
            <events time="0.3" call="Strike" argument="2"/>
            <tracks part="Arm" moves="pitch" curve="0:0 0.8:90"/>
        </states>
    </Animator>
    <object name="Arm"/></object>)");
    // An empty log shows that the reader found nothing to complain of in the text.
    EXPECT_EQ(log.text, "");
    // What plays is the copy; the Witness is added to it because the event calls Strike by name,
    // with the text 2 turned into a number.
    Object &ox = pattern->copy();
    ox.add<Witness>();
    EXPECT_EQ(ox.get<Figure>()->style, Style::Heavy);
    EXPECT_EQ(ox.get<Figure>()->material.glow, 0.5f);
    ox.get<Animator>()->play("Attack0");
    // 0.4 seconds are past the event at 0.3 and half way along the arm's curve, from 0 at the
    // start to 90 at 0.8: a pitch of 45.
    Loop::frame(0.4f);
    EXPECT_EQ(said(), "strike2 ");
    EXPECT_NEAR(ox.find("Arm")->localRotation().euler().x, 45, 1e-2f);
}

TEST_F(World, AStateMovesParts)
{
    Animator &animator = make<Animator>("door", {});
    Object &wing = Object::make("wing", &animator.object());
    animator.states = {state("Open", 2)};
    // Curves run in seconds. After one second the yaw is half way to 90, while x has reached its
    // end and stays at 3.
    animator.states[0].tracks = {{wing, "yaw", Curve::line(0, 0, 2, 90)},
                                 {wing, "x", Curve::line(0, 0, 1, 3)}};
    animator.play("Open");
    Loop::frame(1);
    EXPECT_NEAR(wing.localRotation().euler().y, 45, 1e-3f);
    // One long step beyond the end still leaves the parts at the last values of their curves.
    Loop::frame(5);
    EXPECT_NEAR(wing.localRotation().euler().y, 90, 1e-3f);
    EXPECT_EQ(wing.localPosition(), Vec3(3, 0, 0));
}

TEST_F(World, CurvesAreOneUntilTheyAreSet)
{
    Curve curve;
    EXPECT_EQ(curve.at(7), 1);
    ASSERT_TRUE(parseField("0:2 1:4 3:0", curve));
    // Straight lines join the points, and outside them the nearest end holds: 2 before the start,
    // 3 half way between 2 and 4, 0 after the last.
    for (const auto &[time, value] : {std::pair(-1.f, 2.f), {0.5f, 3.f}, {1.f, 4.f}, {2.f, 2.f}, {9.f, 0.f}})
        EXPECT_NEAR(curve.at(time), value, 1e-5f) << time;
    std::string text;
    formatField(curve, text);
    Curve again;
    ASSERT_TRUE(parseField(text, again));
    EXPECT_EQ(again.at(0.3f), curve.at(0.3f));
    // Times must rise; a list that steps back is refused.
    EXPECT_FALSE(parseField("1:0 0:1", curve));
}

TEST_F(World, WaysLeadAroundWalls)
{
    std::vector<Vec3> corners;
    EXPECT_EQ(Navigation::path({}, {5, 0, 5}, corners), PathKind::Complete); // no ground: all is open
    box("ground", {0, -0.5f, 0}, {40, 1, 40}, 12);
    // Leaves a way round: the ground reaches 20 to each side, the wall only 15.
    box("wall", {0, 1, 0}, {1, 4, 30}, 11);
    ASSERT_EQ(Navigation::path({-10, 0, 0}, {10, 0, 0}, corners), PathKind::Complete);
    EXPECT_GT(corners.size(), 2u);
    // The first corner is the start, so the second is the first bend, and it must lie beyond the
    // wall's end.
    EXPECT_GT(std::abs(corners[1].z), 15);
    // A goal off the ground still gives a way, to the rim nearest it. A start off the ground, as
    // in the next question, gives none.
    EXPECT_EQ(Navigation::path({-10, 0, 0}, {10, 0, 60}, corners), PathKind::Partial); // up to the edge
    EXPECT_GT(corners.back().z, 18);
    EXPECT_EQ(Navigation::path({10, 0, 60}, {-10, 0, 0}, corners), PathKind::None);
    // As long as the ground is wide, the fence cuts it in two, so the way ends on the side where
    // it began.
    box("fence", {0, 1, 0}, {1, 4, 40}, 11);
    ASSERT_EQ(Navigation::path({-10, 0, 0}, {10, 0, 0}, corners), PathKind::Partial);
    EXPECT_LT(corners.back().x, 0);
}

TEST_F(World, WhoStandsBesideTheGroundSlidesAlongTheNearest)
{
    box("slanting", {0, -0.5f, 0}, {20, 1, 20}, 12).object().setRotation(Quat::euler({0, 45, 0}));
    box("ledge", {12, -0.5f, 12}, {4, 1, 4}, 12); // in the slanting one's corner
    // The turned ground ends where x and z add up to about 14, far from this point, although an
    // upright square drawn around it would cover the place. The ledge starts at x 10 and is the
    // true neighbour; the answer lies about half a unit within its rim.
    EXPECT_LT(distance(Navigation::slide({10, 0, 12}, {10, 0, 12.2f}), {10.5f, 0, 12.2f}), 0.4f);
}

TEST_F(World, AnAgentWalksAndTurnsItsObject)
{
    box("ground", {0, -0.5f, 0}, {40, 1, 40}, 12);
    box("wall", {0, 1, 0}, {1, 4, 20}, 11);
    make<NavigationObstacle>("barrel", {-5, 0, 6}).radius = 1;
    auto &agent = make<NavigationAgent>("enemy", {-8, 0, 0});
    agent.speed = 8;
    ASSERT_EQ(agent.setDestination({8, 0, 0}), PathKind::Complete);
    float nearest = 100;
    int frames = 0;
    // The count of frames ends the loop even if the agent never arrives.
    for (; agent.isWalking() && frames < 600; ++frames) {
        Loop::frame(1 / 60.f);
        nearest = std::min(nearest, distance(agent.object().position(), {-5, 0, 6}));
    }
    // 300 frames are five seconds. The way around the wall is about 26 long, a little over three
    // seconds at speed 8, so there is time for a detour but not for getting stuck.
    EXPECT_LT(frames, 300);
    // The barrel's radius is 1; the rest is room for the agent's own body.
    EXPECT_GT(nearest, 1.4f);
    EXPECT_LT(distance(agent.object().position(), {8, 0, 0}), 0.3f);
    EXPECT_GT(agent.object().forward().x, 0.5f);
}

TEST_F(World, TwoAgentsOnEitherSideOfACornerDoNotHoldEachOtherOffIt)
{
    box("ground", {0, -0.5f, 0}, {40, 1, 40}, 12);
    box("wall", {0, 1, 0}, {6, 4, 20}, 11);
    // Both lie at z 2, which makes the way around the wall's end at z 10 the shorter one.
    const Vec3 start{-8, 0, 2}, goal{8, 0, 2};
    std::vector<Vec3> corners;
    Navigation::path(start, goal, corners);
    std::vector<NavigationAgent *> both;
    for (const float side : {-1.f, 1.f}) {
        auto &agent = *both.emplace_back(&make<NavigationAgent>("enemy", start));
        agent.speed = 8, agent.radius = 1;
        agent.setDestination(goal);
        // The destination is set before the agent is moved, so both hold a way from the same
        // start. They then stand 2 apart, as much as their two radii, with the bend they both want
        // between them.
        agent.object().setPosition(corners.at(1) + Vec3{side, 0, 0});
    }
    for (int frame = 0; frame < 300; ++frame)
        Loop::frame(1 / 60.f);
    for (const NavigationAgent *agent : both)
        EXPECT_LT(distance(agent->object().position(), goal), 3);
}

TEST_F(World, ASplineLeadsThroughItsNodes)
{
    Spline &way = make<Spline>("way", {1, 0, 0});
    // The nodes are children, taken in order, and their places count from the spline's own object:
    // each lies one further along x than written here.
    for (const Vec3 at : {Vec3(0, 0, 0), Vec3(0, 0, 4), Vec3(4, 0, 4)})
        Object::make("node", &way.object()).setLocalPosition(at);
    EXPECT_LT(distance(way.at(0).position, {1, 0, 0}), 1e-4f);
    EXPECT_LT(distance(way.at(0.5f).position, {1, 0, 4}), 1e-4f);
    // Past the end the last node holds.
    EXPECT_LT(distance(way.at(2).position, {5, 0, 4}), 1e-4f);
    EXPECT_GT((way.at(0.1f).rotation * Vec3::Forward).z, 0.9f);
    way.closed = true;
    // Closed, the way returns from the last node to the first, so its end is its beginning.
    EXPECT_LT(distance(way.at(1).position, {1, 0, 0}), 1e-4f);
}

TEST_F(World, PicturesFollowTheCamera)
{
    WorldPicture world(64, 64);
    const auto middle = [&] { return world.picture().row(32)[32]; };
    Camera &camera = make<Camera>("camera", {0, 0, -5});
    camera.clear = Camera::PlainColor;
    camera.background = Color::hex(0x123456);
    Solid &wall = make<Solid>("wall", {});
    wall.material.color = Color::hex(0xFF0000);
    wall.object().layer = Layer::Enemy;
    EXPECT_FALSE(world.draw().empty());
    // A pixel holds opacity, red, green and blue from the highest byte down, so red is 16 bits up
    // and blue lies lowest.
    EXPECT_GT(middle() >> 16 & 255, 100u);
    EXPECT_EQ(middle() & 255, 0u);
    // draw returns the area that changed, empty when nothing did.
    EXPECT_TRUE(world.draw().empty()); // it is there already
    camera.mask &= ~(1 << Layer::named("Enemy"));
    EXPECT_FALSE(world.draw().empty());
    EXPECT_EQ(middle(), 0xFF123456);
    // With the mask open again, only its place can hide the wall.
    camera.mask = -1;
    wall.object().setPosition({0, 0, -9}); // behind the camera
    world.draw();
    EXPECT_EQ(middle(), 0xFF123456);
}

TEST_F(World, ACalmCameraKeepsItsPictureWhileItStandsStill)
{
    WorldPicture world(64, 64);
    Camera &camera = make<Camera>("camera", {0, 0, -5});
    camera.isMain = true, camera.calm = 0.25f;
    Solid &wall = make<Solid>("wall", {});
    // The wall grows each time, so an empty answer means that the camera kept its old picture, not
    // that there was nothing new.
    const auto changesAfter = [&](float seconds) {
        wall.size.x += 0.5f;
        Loop::frame(seconds);
        return !world.draw().empty();
    };
    EXPECT_TRUE(changesAfter(0));
    // Half of the 0.25 seconds is too soon; the second half completes them. A moved camera,
    // further down, does not wait.
    EXPECT_FALSE(changesAfter(0.125f));
    EXPECT_TRUE(changesAfter(0.125f));
    camera.object().setPosition({0, 0, -6});
    EXPECT_TRUE(changesAfter(0.125f));
}

TEST_F(World, ACalmPlaceStandsStillWhileThePlayerIsAway)
{
    Camera &camera = make<Camera>("camera", {0, 0, -5});
    camera.isMain = true, camera.calm = 0.05f;
    Solid &wall = make<Solid>("wall", {});
    wall.object().add<Living>();
    Screen screen(64, 64);
    Stage stage(screen);
    const auto isSeenToMove = [&] {
        wall.size.x += 0.25f;
        // Longer than the camera's calm of 0.05, so calm alone cannot explain a picture that
        // stands still.
        Loop::frame(0.1f);
        stage.frame();
        return !screen.painter().changed().empty();
    };
    EXPECT_TRUE(isSeenToMove());
    EXPECT_TRUE(isSeenToMove());
    // A minute without input is what makes the player count as away; the one pointer movement
    // below ends it.
    for (int second = 0; second < 60; ++second)
        Loop::frame(1);
    EXPECT_FALSE(isSeenToMove());
    screen.push({.kind = InputEvent::Kind::PointerMove});
    EXPECT_TRUE(isSeenToMove());
}

TEST_F(World, PaintingOnlyWhatMovesGivesTheSamePicture)
{
    Camera &camera = make<Camera>("camera", {0, 9, -14});
    camera.isMain = true, camera.object().setRotation(Quat::euler({30, 0, 0}));
    Solid &ground = make<Solid>("ground", {0, -0.5f, 0});
    ground.size = {40, 1, 40}, ground.object().layer = Layer::Scene;
    make<Solid>("wall", {-4, 0.5f, 2}).size = {6, 3, 1};
    make<Solid>("dome", {-3, 1, -1}).form = Solid::Dome;
    Solid &crate = make<Solid>("crate", {-6, 3, 0});
    crate.object().add<Living>();
    Resources::make("figures/Pim")->get<Figure>()->height = 3;
    make<Particles>("sparks", {5, 1, 0});
    GroundMark &mark = make<GroundMark>("mark", {4, 0, -4});
    mark.isRing = true;

    // The larger screen shows a smaller world, scaled up. A calm camera keeps what stands still.
    for (const auto &[height, calm] : {std::pair{361, 0.f}, {1300, 0.f}, {361, 0.05f}}) {
        camera.calm = calm;
        Screen screen(height * 16 / 9, height);
        Stage stage(screen);
        for (int frame = 0; frame < 4; ++frame) {
            // Over four frames the crate goes from -6 to -3, ending above the dome, and the ring
            // shrinks from 2 to 1.25: both uncover places that must be painted again.
            crate.object().setPosition({float(frame) - 6, 3, 0});
            mark.radius = 2 - float(frame) / 4;
            Loop::frame(0.1f);
            stage.frame();
        }
        // Without this the comparison would prove little: the last frame must have left part of
        // the screen alone.
        EXPECT_LT(screen.painter().changed().bottom, height);
        // A new screen has nothing to keep, so it is painted whole and serves as the measure for
        // each pixel.
        Screen fresh(height * 16 / 9, height);
        Stage whole(fresh);
        whole.draw();
        fresh.show();
        EXPECT_TRUE(std::equal(fresh.picture().row(0), fresh.picture().row(height), screen.picture().row(0)))
            << height << " " << calm;
    }
}

TEST_F(World, AJewelHasNoGapBetweenItsFacets)
{
    for (const int sides : {3, 4, 5, 6, 8}) {
        Sight sight;
        addJewel(sight, {Sight::Lump::Cone, {}, Vec3::Right * 2, Vec3::Up, Vec3::Forward, 0.6f, {}}, sides);
        // In a closed body the outward normals, each weighted by its facet's area, cancel out. A
        // missing or reversed facet leaves a remainder.
        Vec3 open; // what all its sides face together
        for (const Sight::Face &face : sight.faces) {
            float area = 0;
            // The face is cut into triangles from its first corner. The cross product gives twice
            // each area, which does not matter for a sum that should be zero.
            for (size_t i = 2; i < face.corners.size(); ++i)
                area +=
                    cross(face.corners[i - 1] - face.corners[0], face.corners[i] - face.corners[0]).length();
            open += face.normal * area;
        }
        EXPECT_LT(open.length(), 1e-3f) << sides;
    }
}

TEST_F(World, ABeaconShinesThroughWhatHidesItButNotThroughItself)
{
    WorldPicture world(64, 64);
    make<Camera>("camera", {0, 4, -30});
    Solid &wall = make<Solid>("wall", {});
    wall.size = {40, 40, 1};
    Figure &figure = *Resources::make("figures/Pim")->get<Figure>();
    const auto looks = [&](bool isBeacon) {
        figure.isBeacon = isBeacon;
        world.draw();
        return std::vector(world.picture().row(0), world.picture().row(64));
    };
    // The camera stands at z -30 and the figure at 0. A wall at -10 hides the figure, and only
    // then does being a beacon change the picture; at 10 the wall is behind it.
    for (const auto &[wallAt, isSeen] : {std::pair{-10.f, true}, {10.f, false}}) {
        wall.object().setPosition({0, 0, wallAt});
        EXPECT_EQ(looks(false) != looks(true), isSeen) << wallAt;
    }
}

TEST_F(World, AWarningIsSeenBelowTheLightsOnItsGround)
{
    make<Camera>("camera", {0, 20, 0}).object().setRotation(Quat::euler({90, 0, 0}));
    Solid &ground = make<Solid>("ground", {0, -0.5f, 0});
    ground.size = {40, 1, 40}, ground.object().layer = Layer::Scene;
    GroundMark &warning = make<GroundMark>("warning", {});
    warning.radius = 6, warning.sortingOrder = 1, warning.material.color = Color::hex(0xFF2010);
    WorldPicture world(64, 64);
    const auto blueInTheMiddle = [&](float height) {
        Glow &light = make<Glow>("light", {0, height, 0});
        light.radius = 2, light.material.color = Color::hex(0x2040FF);
        world.draw();
        // The light goes before the next one is made, so each height is measured with one light
        // alone; the picture already drawn is not touched.
        light.object().destroyNow();
        return world.picture().row(32)[32] & 0xFF;
    };
    EXPECT_GT(blueInTheMiddle(3), 150) << "a shot above it stays bright";
    // Just above the ground the red warning covers the light and little blue is left.
    EXPECT_LT(blueInTheMiddle(0.2f), 130);
}

TEST_F(World, IsNotDrawnBehindAFullWindow)
{
    make<Camera>("camera", {0, 0, -5});
    Solid &wall = make<Solid>("wall", {});
    Object &window = make<Canvas>("window", {}).object();
    window.add<Backdrop>();
    CanvasGroup &fade = window.add<CanvasGroup>();
    Screen screen;
    Stage stage(screen);
    const auto changesWithTheWall = [&] {
        // The first frame takes up whatever changed before, such as the window's alpha, so that
        // the second can show only the wall's growth.
        stage.frame();
        wall.size.x += 1;
        stage.frame();
        return !screen.painter().changed().empty();
    };
    // The full window hides the world, so its changes reach no pixel; at 0.9 it lets them through.
    EXPECT_FALSE(changesWithTheWall());
    fade.setAlpha(0.9f);
    EXPECT_TRUE(changesWithTheWall());
}

TEST_F(World, AStillKeepsItsPose)
{
    Figure &figure = *Resources::make("figures/Pim")->get<Figure>();
    Animator &animator = *figure.get<Animator>();
    animator.play("Attack0", 0.4f);
    // Collects what a renderer would show, without painting it, so that two poses can be compared
    // as values.
    const auto looks = [](const Renderer &renderer) {
        Sight sight;
        renderer.show(sight, {});
        return sight;
    };
    const Sight then = looks(figure);
    Object &ghost = figure.still();
    animator.play("Run");
    // No frame has to pass: play changes the figure's pose at once. The check after this one
    // proves that it did, else the equality here would say nothing about the still.
    EXPECT_EQ(looks(*ghost.get<Figure>()), then);
    EXPECT_FALSE(looks(figure) == then);
}

} // namespace
