// A crowd at the size and from the height of a real fight, and a roster's portraits.
#include "bench.h"

#include "engine/core/loop.h"
#include "engine/core/resources.h"
#include "engine/draw/picture.h"
#include "engine/world/animator.h"
#include "engine/world/camera.h"
#include "engine/world/effects.h"
#include "engine/world/figure.h"
#include "engine/world/layers.h"
#include "engine/world/portrait.h"
#include "engine/world/world_picture.h"

static void addField()
{
    Object &eye = Object::make("Camera");
    eye.setWorld({{0, 52, -52}, Quat::euler({45, 0, 0})});
    eye.add<Camera>().fieldOfView = 40;
    Object::make("Daylight").add<Daylight>().fog = 500;
    Object &ground = Object::make("Ground");
    ground.layer = Layer::Scene;
    ground.setPosition({0, -0.5f, 0});
    Solid &floor = ground.add<Solid>();
    floor.size = {300, 1, 300}, floor.material.color = Color::hex(0x9AA878);
}

// 3 heroes, a boss, 29 enemies and 100 projectiles, all in view at 1920 x 1080.
static void crowd()
{
    constexpr const char *heroes[] = {"Pim", "Oona", "Brannoc", "Grumble"};
    constexpr const char *foes[] = {"Moth",  "InkCrab", "Sailor",      "Hound",
                                    "Clerk", "Wisp",    "PaperKnight", "Imp"};
    addField();
    std::vector<Animator *> fighters;
    for (int i = 0; i < 33; ++i) {
        Object &fighter = *Resources::make(std::string("figures/") + (i < 4 ? heroes[i] : foes[i % 8]));
        fighter.setWorld({{float(i % 7) * 10 - 30, 0, float(i / 7) * 11 - 22},
                          Quat::euler({0, 130 + float(i * 37 % 100), 0}),
                          Vec3::One * (i == 3 ? 2 : 1)});
        fighter.get<Figure>()->isFoe = i >= 3;
        fighters.push_back(fighter.get<Animator>());
    }
    for (int i = 0; i < 100; ++i) {
        Object &projectile = Object::make("Projectile");
        projectile.setPosition({float(i % 10) * 7 - 32, 4, float(i / 10) * 5 - 22});
        projectile.add<Glow>().radius = 0.6f;
    }
    Picture picture(1920, 1080);
    size_t frame = 0;
    report("figures_crowd_1080", medianFrame([&] {
               ++frame;
               fighters[frame % fighters.size()]->play("Attack" + std::to_string(frame % 3));
               Loop::frame(1.f / 60);
               drawWorld(picture);
           }),
           "ms");
    for (Animator *fighter : fighters)
        fighter->object().setActive(false);
    report("figures_field_alone_1080", medianFrame([&] {
               picture.touch(); // or it would be left as it is
               drawWorld(picture);
           }),
           "ms");
}
static const Workload crowdWorkload("crowd", crowd);

// Every hero in a cell of 100 units on a screen of 1920 x 1080, for the first time.
static void roster()
{
    std::vector<Portrait> portraits;
    report("figures_roster_read", milliseconds([&] {
               for (const std::string &name : Resources::in("figures"))
                   if (name.find('5') == name.npos) // not a skin
                       portraits.push_back(Portrait::named("hero_" + name));
           }),
           "ms");
    std::erase_if(portraits, [](const Portrait &each) { return !each.figure || each.figure->isFoe; });
    report("figures_roster_paint", milliseconds([&] {
               for (const Portrait &portrait : portraits)
                   portrait.picture(150);
           }),
           "ms");
}
static const Workload rosterWorkload("roster", roster);
