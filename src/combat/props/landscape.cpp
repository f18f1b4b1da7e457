#include "combat/props/landscape.h"

#include "combat/core/actors/enemy.h"
#include "combat/core/actors/player.h"
#include "combat/core/rules/fight.h"
#include "combat/core/scene/area_manager.h"
#include "combat/core/scene/level_manager.h"
#include "combat/core/scene/player_manager.h"
#include "engine/core/scene.h"
#include "engine/tween/tween.h"
#include "engine/world/collider.h"
#include "engine/world/layers.h"
#include "engine/world/navigation.h"
#include "engine/world/prop.h"

#include <algorithm>

COMPONENT(WalkablePlot)
COMPONENT(Landscape)

static constexpr float bridgeWidth = 20, vergeWidth = 9, fenceLength = 5;

static float yawOf(Vec3 way)
{
    return std::atan2(way.x, way.z) / Radians;
}

// --- Plots

bool WalkablePlot::holds(Vec3 point, float margin) const
{
    const Vec3 own = object().world().inverse(point);
    const float x = std::abs(own.x) / (size.x / 2 + margin), z = std::abs(own.z) / (size.y / 2 + margin);
    return isRound ? x * x + z * z < 1 : x < 1 && z < 1;
}

std::vector<Vec3> WalkablePlot::corners() const
{
    const int count = isRound ? 20 : 4;
    const float reach = isRound ? 0.5f : std::sqrt(0.5f);
    std::vector<Vec3> all;
    for (int i = 0; i < count; ++i) {
        const float angle = 2 * Pi * (float(i) + 0.5f) / float(count);
        all.push_back(
            object().world()({std::sin(angle) * size.x * reach, 0, std::cos(angle) * size.y * reach}));
    }
    return all;
}

bool Landscape::isWalkable(Vec3 point, float margin) const
{
    return std::ranges::any_of(plots, [&](const WalkablePlot *plot) { return plot->holds(point, margin); });
}

// --- The whole

void Landscape::created()
{
    usualAgentRadius = std::exchange(Navigation::agentRadius, 2);
    const std::vector<AreaManager *> areas = Scene::findAll<AreaManager>();
    std::seed_seq name(Scene::name().begin(), Scene::name().end());
    dice.seed(name);
    land = Object::make("Land", &object());
    land->setActive(false); // until its parts have their sizes

    for (WalkablePlot *plot : Scene::findAll<WalkablePlot>()) {
        plots.push_back(plot);
        pave(*plot);
    }
    for (size_t i = 1; i < areas.size(); ++i)
        link(*areas[i - 1], *areas[i]);
    for (const AreaManager *area : areas)
        furnish(area->object());
    const std::vector<Edge> edges = outline();
    for (const Edge &edge : edges) {
        wallOff(edge);
        plant(edge);
    }
    addBedrock(edges);

    const Vec3 end = areas.empty() ? Vec3() : areas.back()->object().position();
    for (const Ref<Object> &thing : finale)
        thing->setPosition(end);
    for (const float side : {-120.f, -45.f, 60.f, 135.f}) // for the cameras that look at the horizon
        put(afar, end + Vec3(side, seaLevel, roll(170, 260)), 180, 3);
    if (lastEntrance.plot)
        makeBars();
    land->setActive(true);
}

void Landscape::destroyed()
{
    Navigation::agentRadius = usualAgentRadius;
}

// --- Ground

void Landscape::pave(const WalkablePlot &plot)
{
    const Place &place = plot.object().world();
    slab(place, plot.size - Vec2{5, 5}, plot.isRound, 0, -0.1f, floor);
    slab(place, plot.size + Vec2{1, 1}, plot.isRound, -0.04f, -0.5f, border);
    island(place, plot.size + Vec2{2, 2} * vergeWidth, plot.isRound);
}

void Landscape::island(Place place, Vec2 size, bool isRound)
{
    slab(place, size, isRound, -0.3f, -1.3f, verge);
    slab(place, size - Vec2{1.5f, 1.5f}, isRound, -1.2f, seaLevel, cliff);
    slab(place, size + Vec2{3, 3}, isRound, seaLevel + 0.1f, seaLevel, foam);
}

// Where a bridge that begins in the middle of an area has left all ground.
Vec3 Landscape::shoreOf(Vec3 middle, Vec3 way) const
{
    const Vec3 side = Quat::look(way) * Vec3(bridgeWidth / 2, 0, 0);
    Vec3 shore = middle;
    while (distance(middle, shore) < way.length() / 2 &&
           (isWalkable(shore + side) || isWalkable(shore - side) || isWalkable(shore)))
        shore += normalized(way);
    return shore;
}

// A bridge from middle to middle, with a gate where it leaves the first area.
void Landscape::link(AreaManager &from, const AreaManager &to)
{
    const Vec3 start = from.object().position(), end = to.object().position(), way = end - start;
    const Quat heading = Quat::look(way);
    const Vec3 side = heading * Vec3(bridgeWidth / 2, 0, 0);
    const Vec3 door = shoreOf(start, way), entrance = shoreOf(end, -way);
    from.AreaDoor = gate->copy(land.get());
    from.AreaDoor->setWorld({door, heading});
    for (const Vec3 post : {door + side * 1.12f, door - side * 1.12f})
        put(lamps, post, yawOf(way));

    WalkablePlot &plot = part("Bridge", Layer::Scene, {start + way / 2, heading}).add<WalkablePlot>();
    plot.size = {bridgeWidth, way.length()};
    plots.push_back(&plot);
    lastEntrance = {entrance + side, entrance - side, &plot};
    slab(plot.object().world(), plot.size + Vec2{3, 0}, false, -0.05f, -1.6f, bridge);
    slab(plot.object().world(), {bridgeWidth, 5}, false, -1.5f, seaLevel, cliff);
}

// On a bridge nobody can step aside, so a boss's fight stays in its yard: the fence closes behind the heroes.
void Landscape::makeBars()
{
    const Ref<Object> all = std::exchange(land, Object::make("Bars", land.get()));
    bars = land;
    bars->setActive(false);
    wallOff(lastEntrance);
    plant(lastEntrance);
    land = all;
}

// All heroes are in the last yard, and a boss is there.
bool Landscape::isBossMet() const
{
    const LevelManger &level = *LevelManger::Instance;
    const Object &yard = level.areas.back()->object();
    const auto isBoss = [](const Ref<Enemy> &enemy) { return enemy && enemy->isBoss() && !enemy->isDead; };
    const auto isOutside = [&](const Ref<Player> &hero) {
        constexpr float clearOfBars = -4;
        return hero && hero->isShown() && std::ranges::none_of(plots, [&](const WalkablePlot *plot) {
                   return plot->object().isBelow(yard) && plot->holds(hero->position(), clearOfBars);
               });
    };
    return level.curArea == level.areas.back() && std::ranges::any_of(level.LevelEnemys, isBoss) &&
           std::ranges::none_of(PlayerManager::Instance->roleList, isOutside);
}

void Landscape::closeBehindHeroes()
{
    // What is left of the bridge belongs to the yard, and whoever is squeezed out comes back there.
    const Object &yard = LevelManger::Instance->areas.back()->object();
    WalkablePlot &bridge = *lastEntrance.plot;
    const Vec3 entrance = (lastEntrance.from + lastEntrance.to) / 2, middle = yard.position();
    bridge.object().setPosition((entrance + middle) / 2);
    bridge.size.y = distance(entrance, middle);
    std::erase_if(plots,
                  [&](const WalkablePlot *plot) { return plot != &bridge && !plot->object().isBelow(yard); });

    constexpr float depth = 4;
    bars->setActive(true);
    Tween::run(*this, 0.35f, [this](float part) { bars->setLocalPosition(Vec3::Up * depth * (part - 1)); });
}

void Landscape::furnish(const Object &area)
{
    const Place middle{area.position(), {}};
    slab(middle, {25, 25}, true, 0.03f, 0, border);
    slab(middle, {21.5f, 21.5f}, true, 0.05f, 0, floor);
    for (const float turn : {0.f, 45.f}) // two squares make a star of eight points
        slab({middle.position, Quat::euler({0, turn, 0})}, {14, 14}, false, 0.07f, 0, inlay);
    slab(middle, {9, 9}, true, 0.09f, 0, floor);
    slab(middle, {6, 6}, true, 0.11f, 0, border);
    for (int i = 0; i < 16; ++i)
        if (const Vec3 foot = area.position() + Vec3{roll(-38, 38), 0, roll(-30, 30)};
            isWalkable(foot, -2) && distance(foot, area.position()) > 15) {
            // Here and there the ground shows through.
            if (const float wide = roll(4, 9); i % 4 == 0)
                slab({foot, Quat::euler({0, roll(0, 360), 0})}, {wide, wide * 0.6f}, true, 0.02f, 0, verge);
            scatter(litter, foot);
        }

    if (const Object *spots = area.find("Obstacles"))
        for (const Object *spot : spots->children()) {
            scatter(obstacles, spot->position());
            part("Obstacle", Layer::OnlyWall, {spot->position(), {}}).add<BoxCollider>().size = {4.5f, 40,
                                                                                                 4.5f};
        }
    if (const Object *spots = hazard ? area.find("Hazards") : nullptr)
        for (Object *spot : spots->children())
            hazard->copy(spot);
}

// One box under everything: the walls decide where one can walk.
void Landscape::addBedrock(const std::vector<Edge> &edges)
{
    Vec3 least, most;
    for (const Edge &edge : edges) {
        least = {std::min(least.x, edge.from.x), 0, std::min(least.z, edge.from.z)};
        most = {std::max(most.x, edge.from.x), 0, std::max(most.z, edge.from.z)};
    }
    Object &bedrock = part("Bedrock", Layer::Scene, {(least + most) / 2 - Vec3::Up, {}});
    bedrock.add<BoxCollider>().size = most - least + Vec3(8, 2, 8);
}

void Landscape::frame()
{
    if (!combat::isRunning() || !PlayerManager::Instance || !LevelManger::Instance)
        return;
    if (bars && !bars->isActive() && isBossMet())
        closeBehindHeroes();
    const auto keepHero = [this](const Ref<Player> &hero) {
        if (hero && hero->isShown())
            keepOnLand(hero->object());
    };
    const PlayerManager &roster = *PlayerManager::Instance;
    std::ranges::for_each(roster.roleList, keepHero);
    std::ranges::for_each(roster.clones, keepHero);
    keepHero(roster.curRadomRole);
    for (const Ref<Enemy> &enemy : LevelManger::Instance->LevelEnemys)
        if (enemy)
            keepOnLand(enemy->object());
}

// A blow can squeeze somebody through the seam of two walls. From behind them no fight would ever end.
void Landscape::keepOnLand(Object &fighter) const
{
    constexpr float clearOfWalls = -2.5f;
    const Vec3 lost = fighter.position();
    if (plots.empty() || isWalkable(lost))
        return;
    const auto shoreOf = [&](const WalkablePlot *plot) {
        const Vec3 middle{plot->object().position().x, lost.y, plot->object().position().z};
        const float way = distance(lost, middle);
        for (float gone = 0; gone < way; gone += 0.5f)
            if (const Vec3 point = lerp(lost, middle, gone / way); plot->holds(point, clearOfWalls))
                return point;
        return middle;
    };
    fighter.setPosition(shoreOf(std::ranges::min(
        plots, {}, [&](const WalkablePlot *plot) { return distance(lost, shoreOf(plot)); })));
}

// --- The rim

// The sides of all plots, without what lies inside another one.
std::vector<Landscape::Edge> Landscape::outline() const
{
    std::vector<Edge> edges;
    for (WalkablePlot *plot : plots) {
        const std::vector<Vec3> corners = plot->corners();
        for (size_t i = 0; i < corners.size(); ++i) {
            const Vec3 from = corners[i], to = corners[(i + 1) % corners.size()];
            const int steps = int(distance(from, to) * 2);
            const auto at = [&](float step) { return lerp(from, to, step / float(steps)); };
            const auto isOuter = [&](int step) {
                return std::ranges::none_of(plots, [&](const WalkablePlot *other) {
                    return other != plot && other->holds(at(float(step) + 0.5f));
                });
            };
            for (int first = 0, end = 0; first < steps; first = ++end) {
                while (end < steps && isOuter(end))
                    ++end;
                if (end > first)
                    edges.push_back({at(float(first)), at(float(end)), plot});
            }
        }
    }
    return edges;
}

void Landscape::wallOff(const Edge &edge)
{
    constexpr float thickness = 3, height = 60; // above every leap
    const Place place{(edge.from + edge.to) / 2 + edge.outwards() * (thickness / 2),
                      Quat::look(edge.outwards())};
    part("Wall", Layer::OnlyWall, place).add<BoxCollider>().size = {edge.length() + 0.5f, height, thickness};
}

void Landscape::plant(const Edge &edge)
{
    const Vec3 out = edge.outwards();
    const int count = int(std::round(edge.length() / fenceLength));
    for (int i = 0; i < count; ++i, ++fences) {
        const Vec3 at = lerp(edge.from, edge.to, (float(i) + 0.5f) / float(count));
        put(fence, at + out * 0.7f, yawOf(out));
        if (isBridge(*edge.plot))
            continue;
        const Vec3 near = at + out * roll(3.5f, 6.5f), far = at + out * 11, atSea = at + out * roll(17, 34);
        if (fences % 3 == 0 && !isWalkable(far, 8) && !hidesTheWay(far)) {
            widenShore(far);
            const float yaw = 180 + roll(-35, 35); // its front to the viewer
            put(tall, far, yaw, roll(0.9f, 1.2f));
        } else if (fences % 8 == 1 && !isWalkable(near, 2) && !hidesTheWay(near)) {
            put(lamps, at + out * 2.5f, yawOf(out));
        } else if (roll(0, 1) < 0.75f && !isWalkable(near, 3)) {
            scatter(low, near);
        }
        if (roll(0, 1) < 0.3f && !isWalkable(atSea, 16))
            scatter(afloat, atSea + Vec3::Up * seaLevel);
    }
}

void Landscape::widenShore(Vec3 middle)
{
    const float size = roll(17, 24);
    island({middle, {}}, {size, size}, true);
}

// The camera looks along +z, and down by some 30 degrees.
bool Landscape::hidesTheWay(Vec3 foot) const
{
    return std::ranges::any_of(std::array{8.f, 16.f, 26.f},
                               [&](float behind) { return isWalkable(foot + Vec3::Forward * behind, 2); });
}

// --- Making things

Object &Landscape::part(const char *name, int layer, Place place)
{
    Object &made = Object::make(name, land.get());
    made.layer = layer;
    made.setWorld(place);
    return made;
}

void Landscape::slab(Place place, Vec2 size, bool isRound, float top, float bottom, const Material &material)
{
    place.position.y = (top + bottom) / 2;
    Solid &solid = part("Slab", Layer::Scene, place).add<Solid>();
    solid.form = isRound ? Solid::Pillar : Solid::Box;
    solid.size = {size.x, top - bottom, size.y};
    solid.material = material;
}

void Landscape::put(const Outfit &choice, Vec3 foot, float yaw, float size)
{
    if (choice.worn.empty())
        return;
    Prop &prop =
        part("Prop", Layer::OnlyWall, {foot, Quat::euler({0, yaw, 0}), Vec3::One * size}).add<Prop>();
    prop.pieces.worn = {choice.worn[dice() % choice.worn.size()]};
    prop.material.glow = 0.12f;
}

void Landscape::scatter(const Outfit &choice, Vec3 foot)
{
    const float yaw = roll(0, 360);
    put(choice, foot, yaw, roll(0.85f, 1.2f));
}

float Landscape::roll(float least, float most)
{
    return lerp(least, most, float(dice() % 1000) / 1000);
}
