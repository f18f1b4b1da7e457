/*
 * Lets three heroes and fifteen foes fight in the arena scene and boils the run down to one
 * number, which has to come out the same a second time. Loop::frame drives Fighter::frame, which
 * picks a foe, sends the navigation agent and plays states. The attack state's event calls Strike,
 * which either hits the target or throws a Bolt whose trigger calls takeHit. Random draws go
 * through Draws, which fight() seeds before it loads the scene, so each run starts from the same
 * point.
 */
#include "engine/core/draws.h"
#include "engine/core/loop.h"
#include "engine/core/resources.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "engine/draw/painter.h"
#include "engine/draw/picture.h"
#include "engine/world/animator.h"
#include "engine/world/effects.h"
#include "engine/world/figure.h"
#include "engine/world/navigation.h"
#include "engine/world/physics.h"
#include "engine/world/world_picture.h"
#include <gtest/gtest.h>

// A fight of bare engine objects, without any rules of the game: everyone runs to the nearest foe and
// strikes, or throws something from afar. With FIGHT_PICTURE=FILE in the environment the last frame becomes a
// PNG.

namespace {

// Health of 0 or less means dead. The dead stay in the scene and go into the sum, but frame() does
// nothing for them and nobody chooses them as a target.
class Fighter final : public Component {
public:
    bool isHero = false, throws = false;
    int health = 5;

    void frame() override;
    void Strike();
    void takeHit();
    bool isAlive() const { return health > 0; }
    OPERATIONS(Strike)

private:
    void act(const char *state)
    {
        // frame() asks for the same state again and again; playing it each time would start the
        // motion over and keep it at its beginning.
        if (!get<Animator>()->current().is(state))
            get<Animator>()->play(state);
    }
    // Kept between frames because Strike() comes from an animation event and not from frame(). It
    // is chosen anew in each frame of a living fighter, even in the middle of a blow, so the blow
    // goes to whoever is nearest when it lands.
    Ref<Fighter> target;
};

// Flies ahead until it meets a foe of who threw it.
class Bolt final : public Component, public TriggerListener {
public:
    bool ofHero = false;
    // Without this a bolt that meets nobody would fly on for ever.
    void firstFrame() override { object().destroyAfter(2); }
    void frame() override
    {
        object().setPosition(object().position() + object().forward() * (12 * Time::delta));
    }
    void triggerEntered(Collider &other) override
    {
        // Walls and the like have no Fighter. Bolts also pass through their own side, the thrower
        // included, and through the dead.
        auto hit = other.get<Fighter>();
        if (!hit || hit->isHero == ofHero || !hit->isAlive())
            return;
        hit->takeHit();
        // Gone with the first hit, so one bolt hurts one foe.
        object().destroy();
    }
};

void addSparks(Vec3 at, Color color)
{
    Object &object = Object::make("Sparks");
    object.setPosition(at);
    object.destroyAfter(1);
    auto &sparks = object.add<Particles>();
    sparks.material.color = color;
    sparks.burst = 14, sparks.rate = 0, sparks.speed = 5, sparks.gravity = 9;
    sparks.play();
}

void addBolt(const Fighter &from)
{
    Object &object = Object::make("Bolt");
    // Starts at height 1 and one unit ahead of the thrower. It takes over his rotation, along
    // which Bolt::frame() flies.
    object.setLocal(
        {from.object().position() + Vec3(0, 1, 0) + from.object().forward(), from.object().rotation()});
    object.add<Bolt>().ofHero = from.isHero;
    auto &ball = object.add<SphereCollider>();
    ball.isTrigger = true, ball.radius = 0.2f;
    const Color color = from.isHero ? Color::hex(0x6FD3FF) : Color::hex(0xFF9A4D);
    object.add<Glow>().material.color = color;
    object.get<Glow>()->radius = 0.16f;
    object.add<Trail>().material.color = color;
    object.get<Trail>()->width = 0.12f;
}

void Fighter::frame()
{
    if (!isAlive())
        return;
    const Vec3 here = object().position();
    float nearest = 1e9f;
    target = nullptr;
    // A tie goes to the one found first, as nearer means strictly nearer. The search also runs
    // while a blow is under way, which keeps the target fresh for Strike().
    for (Fighter *other : Scene::findAll<Fighter>())
        if (other->isHero != isHero && other->isAlive() &&
            distance(here, other->object().position()) < nearest)
            target = other, nearest = distance(here, other->object().position());
    auto &agent = *get<NavigationAgent>();
    if (!target) {
        agent.stop();
        return act("Win");
    }
    const auto &now = get<Animator>()->current();
    // A blow or a hurt that has begun is played to its end. The agent gets no new order meanwhile,
    // so a fighter hurt on the run keeps his last destination.
    if ((now.is("Attack0") || now.is("NormalHurt")) && now.time < 1)
        return;
    // Throwers stop at 7 and the others at 1.6. Strike() reaches 2.2, so a foe who has moved off
    // to 2.0 by the time the blow lands is still hit, and one at 2.3 is missed.
    if (nearest > (throws ? 7 : 1.6f)) {
        agent.setDestination(target->object().position());
        return act("Run");
    }
    agent.stop();
    object().setRotation(Quat::look(target->object().position() - here));
    // Played directly and not through act(), because the next blow has to start over although the
    // state is already Attack0.
    get<Animator>()->play("Attack0");
}

void Fighter::Strike()
{
    if (throws)
        addBolt(*this);
    else if (target && distance(target->object().position(), object().position()) < 2.2f)
        target->takeHit();
}

void Fighter::takeHit()
{
    addSparks(object().position() + Vec3(0, 1.1f, 0), isHero ? Color::hex(0xFF6A4D) : Color::hex(0xFFE08A));
    // A foe loses 1 with each hit and falls at the fifth. What a hero loses is drawn from the
    // seeded Draws and so is the same in each run.
    health -= isHero ? Draws::below(0, 2) : 1;
    get<Animator>()->play(isAlive() ? "NormalHurt" : "Dead");
    if (!isAlive()) {
        // Otherwise the dead would go on to their last destination and stand in the way of others.
        get<NavigationAgent>()->stop();
        get<CharacterController>()->setEnabled(false);
    }
}

Fighter &addFighter(const std::string &name, Vec3 at, bool isHero)
{
    Object &object = *Resources::make("figures/" + name);
    object.setPosition(at);
    object.setRotation(Quat::euler({0, isHero ? 0.f : 180.f, 0}));
    auto &figure = *object.get<Figure>();
    figure.height = 1.8f;
    auto &animator = *object.get<Animator>();
    const auto state = [&](const char *name, float length, bool loop) {
        animator.states.emplace_back();
        animator.states.back().name = name, animator.states.back().length = length,
        animator.states.back().loop = loop;
    };
    state("Idle", 1, true), state("Run", 1, true), state("Win", 1, true), state("Dead", 1, false);
    state("NormalHurt", 0.4f, false), state("Attack0", 0.8f, false);
    // Belongs to Attack0, which was added last; another state put in after it would take the event
    // away. Strike is named as text and is listed under OPERATIONS in Fighter.
    animator.states.back().events = {{0.35f, "Strike", ""}};
    object.add<CharacterController>().center = {0, 1, 0};
    auto &agent = object.add<NavigationAgent>();
    agent.speed = isHero ? 6 : 3.5f;
    auto &fighter = object.add<Fighter>();
    fighter.isHero = isHero, fighter.throws = name == "Oona" || name == "Wisp";
    // The test counts the hurt by comparing with these same two numbers.
    fighter.health = isHero ? 40 : 5;

    if (isHero) {
        Object &ring = Object::make("Ring", &object);
        ring.setLocalPosition({0, 0.05f, 0});
        auto &mark = ring.add<GroundMark>();
        mark.isRing = true, mark.radius = 0.75f, mark.material.color = Color::hex(0x6FD3FF, 200);
    }
    Object &label = Object::make("Name", &object);
    label.setLocalPosition({0, figure.height + 0.45f, 0});
    auto &text = label.add<WorldText>();
    text.text = name;
    text.material.color = isHero ? Color::hex(0x9FE3FF) : Color::hex(0xFFB49A);
    return fighter;
}

void addFighters(int enemies)
{
    constexpr const char *heroes[] = {"Pim", "Oona", "Brannoc"},
                         *foes[] = {"InkCrab", "Hound", "Wisp", "Moth"};
    for (int i = 0; i < 3; ++i) {
        addFighter(heroes[i], Scene::find("HeroPlaces/" + std::to_string(i))->position(), true);
    }
    for (int i = 0; i < enemies; ++i) {
        // Five places and four kinds, so kinds and places pair up differently from row to row.
        // Fifteen foes make three rows, at -3, -1.7 and -0.4 from their places.
        const Vec3 place = Scene::find("EnemyPlaces/" + std::to_string(i % 5))->position();
        addFighter(foes[i % 4], place + Vec3(Draws::between(-1, 1), 0, 1.3f * float(i / 5) - 3), false);
    }
}

// Everything that happened, as one number: places, states and pixels.
uint64_t fight(int frames, const char *picturePath = nullptr)
{
    // Both have to be set before the scene loads, or the second fight would go on from where the
    // first left them.
    Draws::seed(7);
    Time::game = 0;
    const auto loading = Scene::load("arena");
    // Loading is done in the course of frames; a step of 0 lets it proceed without any time
    // passing.
    while (!loading->done)
        Loop::frame(0);
    addFighters(15);
    uint64_t sum = 0;
    // Multiplying after each value makes the order count, and the shift brings the high bits down
    // into the low ones. A single different bit anywhere changes the result.
    const auto take = [&](uint64_t bits) { sum = (sum ^ bits) * 0x9E3779B97F4A7C15ull, sum ^= sum >> 29; };
    WorldPicture world(320, 180);
    const Picture &picture = world.picture();
    for (int i = 0; i < frames; ++i) {
        Loop::frame(1 / 60.f);
        for (const Fighter *fighter : Scene::findAll<Fighter>()) {
            const Vec3 at = fighter->object().position();
            // The bits of the floats are taken and not rounded values, so even the smallest drift
            // is noticed.
            take(std::bit_cast<uint32_t>(at.x)), take(std::bit_cast<uint32_t>(at.z)),
                take(uint64_t(fighter->health));
        }
        // Painting is slow, so every thirtieth frame has to do: ten pictures in 300 frames, the
        // first at frame 0.
        if (i % 30)
            continue;
        world.draw();
        for (int y = 0; y < picture.height(); ++y)
            for (int x = 0; x < picture.width(); ++x)
                take(picture.row(y)[x]);
    }
    // Comes after the last take(), so the number is the same with or without a file.
    if (picturePath) {
        WorldPicture large(1280, 720);
        large.draw();
        large.picture().save(picturePath);
    }
    return sum;
}

} // namespace

TEST(Fight, IsTheSameEachTime)
{
    const uint64_t first = fight(300, std::getenv("FIGHT_PICTURE"));
    int hurt = 0;
    // Has to be counted before the second fight() loads the scene again. Without some hurt, two
    // equal numbers might just mean that nobody ever met.
    for (const Fighter *fighter : Scene::findAll<Fighter>())
        hurt += fighter->health < (fighter->isHero ? 40 : 5);
    EXPECT_GT(hurt, 3);
    EXPECT_EQ(fight(300), first);
    // Each one destroyed leaves the list at once, so the first child is a new one each time until
    // none is left.
    while (Scene::top().childCount())
        Scene::top().child(0)->destroyNow();
    Loop::frame(0);
}
