#include "engine/world/navigation.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "engine/world/physics.h"
#include "engine/world/shown_list.h"
#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/DetourNavMeshQuery.h>
#include <recastnavigation/Recast.h>

COMPONENT(NavigationAgent)
COMPONENT(NavigationObstacle)

// --- The mesh

namespace {

constexpr float CellHeight = 0.1f;

// Large walkers have large grounds, and need no fine mesh.
float cellSize()
{
    return Navigation::agentRadius / 2.4f;
}

struct Triangles {
    std::vector<float> points;
    std::vector<int> corners;
    std::vector<unsigned char> areas; // one a triangle

    void add(const Shape &box, bool isGround);
    friend bool operator==(const Triangles &, const Triangles &) = default;
};

struct Mesh {
    bool isOpen = true;  // there is no ground, so one can walk everywhere
    uint32_t solids = 0; // Physics::solids when it was made
    float agentRadius = 0;
    Triangles madeOf;
    std::unique_ptr<dtNavMesh, void (*)(dtNavMesh *)> mesh{nullptr, dtFreeNavMesh};
    std::unique_ptr<dtNavMeshQuery, void (*)(dtNavMeshQuery *)> query{nullptr, dtFreeNavMeshQuery};
};
Mesh current;

void Triangles::add(const Shape &box, bool isGround)
{
    // Corner i lies at +x for bit 1, +y for bit 2, +z for bit 4. The sides as seen from outside.
    static constexpr int sides[6][4] = {{2, 6, 7, 3}, {0, 1, 5, 4}, {0, 4, 6, 2},
                                        {1, 3, 7, 5}, {0, 2, 3, 1}, {4, 5, 7, 6}};
    const int first = int(points.size() / 3);
    for (int i = 0; i < 8; ++i) {
        const Vec3 corner{i & 1 ? box.half.x : -box.half.x, i & 2 ? box.half.y : -box.half.y,
                          i & 4 ? box.half.z : -box.half.z};
        const Vec3 point = box.center + box.turn * corner;
        points.insert(points.end(), {point.x, point.y, point.z});
    }
    for (const auto &side : sides)
        for (const auto &[a, b, c] : {std::array{0, 1, 2}, std::array{0, 2, 3}}) {
            corners.insert(corners.end(), {first + side[a], first + side[b], first + side[c]});
            areas.push_back(isGround ? RC_WALKABLE_AREA : RC_NULL_AREA);
        }
}

rcConfig settingsFor(const Triangles &triangles)
{
    rcConfig config{};
    config.cs = cellSize(), config.ch = CellHeight;
    config.walkableSlopeAngle = Navigation::steepest;
    config.walkableHeight = int(std::ceil(Navigation::agentHeight / CellHeight));
    config.walkableClimb = int(Navigation::highestStep / CellHeight);
    config.walkableRadius = int(std::ceil(Navigation::agentRadius / cellSize()));
    config.maxEdgeLen = int(12 / cellSize());
    config.maxSimplificationError = 1.3f;
    config.minRegionArea = 8 * 8;
    config.mergeRegionArea = 20 * 20;
    config.maxVertsPerPoly = 6;
    config.detailSampleDist = 6 * cellSize();
    config.detailSampleMaxError = CellHeight;
    rcCalcBounds(triangles.points.data(), int(triangles.points.size() / 3), config.bmin, config.bmax);
    rcCalcGridSize(config.bmin, config.bmax, config.cs, &config.width, &config.height);
    return config;
}

template<class T> using Held = std::unique_ptr<T, void (*)(T *)>;

struct Polygons {
    Held<rcPolyMesh> flat{rcAllocPolyMesh(), rcFreePolyMesh};
    Held<rcPolyMeshDetail> detail{rcAllocPolyMeshDetail(), rcFreePolyMeshDetail};
};

// Fills the space with cells, keeps those with room for an agent, and draws polygons around them.
bool findPolygons(const Triangles &triangles, const rcConfig &config, Polygons &polygons)
{
    rcContext context(false);
    const Held<rcHeightfield> cells{rcAllocHeightfield(), rcFreeHeightField};
    const Held<rcCompactHeightfield> open{rcAllocCompactHeightfield(), rcFreeCompactHeightfield};
    const Held<rcContourSet> contours{rcAllocContourSet(), rcFreeContourSet};
    const int count = int(triangles.areas.size());
    auto areas = triangles.areas;
    rcClearUnwalkableTriangles(&context, config.walkableSlopeAngle, triangles.points.data(),
                               int(triangles.points.size() / 3), triangles.corners.data(), count,
                               areas.data());
    if (!rcCreateHeightfield(&context, *cells, config.width, config.height, config.bmin, config.bmax,
                             config.cs, config.ch) ||
        !rcRasterizeTriangles(&context, triangles.points.data(), int(triangles.points.size() / 3),
                              triangles.corners.data(), areas.data(), count, *cells, config.walkableClimb))
        return false;
    rcFilterLedgeSpans(&context, config.walkableHeight, config.walkableClimb, *cells);
    rcFilterWalkableLowHeightSpans(&context, config.walkableHeight, *cells);
    return rcBuildCompactHeightfield(&context, config.walkableHeight, config.walkableClimb, *cells, *open) &&
           rcErodeWalkableArea(&context, config.walkableRadius, *open) &&
           rcBuildDistanceField(&context, *open) &&
           rcBuildRegions(&context, *open, 0, config.minRegionArea, config.mergeRegionArea) &&
           rcBuildContours(&context, *open, config.maxSimplificationError, config.maxEdgeLen, *contours) &&
           rcBuildPolyMesh(&context, *contours, config.maxVertsPerPoly, *polygons.flat) &&
           rcBuildPolyMeshDetail(&context, *polygons.flat, *open, config.detailSampleDist,
                                 config.detailSampleMaxError, *polygons.detail);
}

bool makeMesh(const rcConfig &config, const Polygons &polygons)
{
    rcPolyMesh &flat = *polygons.flat;
    const rcPolyMeshDetail &detail = *polygons.detail;
    std::fill_n(flat.flags, flat.npolys, uint16_t(1));
    dtNavMeshCreateParams made{};
    made.verts = flat.verts, made.vertCount = flat.nverts;
    made.polys = flat.polys, made.polyCount = flat.npolys, made.nvp = flat.nvp;
    made.polyAreas = flat.areas, made.polyFlags = flat.flags;
    made.detailMeshes = detail.meshes;
    made.detailVerts = detail.verts, made.detailVertsCount = detail.nverts;
    made.detailTris = detail.tris, made.detailTriCount = detail.ntris;
    made.walkableHeight = Navigation::agentHeight, made.walkableRadius = Navigation::agentRadius;
    made.walkableClimb = Navigation::highestStep;
    std::copy_n(flat.bmin, 3, made.bmin);
    std::copy_n(flat.bmax, 3, made.bmax);
    made.cs = config.cs, made.ch = config.ch;
    made.buildBvTree = true;

    unsigned char *data = nullptr;
    int size = 0;
    if (!dtCreateNavMeshData(&made, &data, &size))
        return false;
    current.mesh.reset(dtAllocNavMesh());
    current.query.reset(dtAllocNavMeshQuery());
    return dtStatusSucceed(current.mesh->init(data, size, DT_TILE_FREE_DATA)) &&
           dtStatusSucceed(current.query->init(current.mesh.get(), 2048));
}

Triangles trianglesOfScene()
{
    Triangles triangles;
    for (const BoxCollider *box : Scene::findAll<BoxCollider>()) {
        const int layer = 1 << box->object().layer;
        if (!box->isTrigger && box->isShown() && layer & (Navigation::ground | Navigation::walls))
            triangles.add(box->shape(), layer & Navigation::ground);
    }
    return triangles;
}

// Between two scenes there is no ground. Who fights again in the same place finds the mesh as it was.
const Mesh &currentMesh()
{
    if (current.solids == Physics::solids)
        return current;
    Triangles triangles = trianglesOfScene();
    current.solids = Physics::solids;
    current.isOpen = std::ranges::count(triangles.areas, RC_WALKABLE_AREA) == 0;
    if (current.isOpen || (triangles == current.madeOf && current.agentRadius == Navigation::agentRadius))
        return current;
    current.query.reset();
    const rcConfig config = settingsFor(triangles);
    Polygons polygons;
    if (!findPolygons(triangles, config, polygons) || !makeMesh(config, polygons)) {
        Log::warning("nobody can walk in scene " + Scene::name());
        current.query.reset();
    }
    current.madeOf = std::move(triangles);
    current.agentRadius = Navigation::agentRadius;
    return current;
}

const dtQueryFilter everywhere;

// The nearest one; the point is moved onto it.
dtPolyRef polygonAt(const dtNavMeshQuery &query, Vec3 &point, float reach = 2)
{
    const float around[3] = {reach, 2 * reach, reach};
    dtPolyRef found = 0;
    query.findNearestPoly(&point.x, around, &everywhere, &found, &point.x);
    return found;
}

} // namespace

PathKind Navigation::path(Vec3 from, Vec3 to, std::vector<Vec3> &corners)
{
    const Mesh &mesh = currentMesh();
    corners.clear();
    if (mesh.isOpen) {
        corners = {from, to};
        return PathKind::Complete;
    }
    if (!mesh.query)
        return PathKind::None;
    const Vec3 wanted = to;
    const dtPolyRef start = polygonAt(*mesh.query, from);
    dtPolyRef goal = polygonAt(*mesh.query, to);
    if (!goal) // outside: towards the nearest edge
        goal = polygonAt(*mesh.query, to, 200);
    if (!start || !goal)
        return PathKind::None;

    constexpr int Most = 256;
    dtPolyRef way[Most];
    int count = 0;
    mesh.query->findPath(start, goal, &from.x, &to.x, &everywhere, way, &count, Most);
    if (!count)
        return PathKind::None;
    const bool arrives = way[count - 1] == goal;
    if (!arrives)
        mesh.query->closestPointOnPoly(way[count - 1], &to.x, &to.x, nullptr);
    float points[Most * 3];
    int found = 0;
    mesh.query->findStraightPath(&from.x, &to.x, way, count, points, nullptr, nullptr, &found, Most);
    for (int i = 0; i < found; ++i)
        corners.emplace_back(points[i * 3], points[i * 3 + 1], points[i * 3 + 2]);
    const Vec3 missed{wanted.x - to.x, 0, wanted.z - to.z};
    return arrives && missed.length() <= agentRadius + cellSize() ? PathKind::Complete : PathKind::Partial;
}

Vec3 Navigation::slide(Vec3 from, Vec3 to)
{
    const Mesh &mesh = currentMesh();
    if (mesh.isOpen || !mesh.query)
        return to;
    constexpr float near = 0.1f; // who walks stands on one, and few are so near
    const Vec3 beside = from;
    dtPolyRef start = polygonAt(*mesh.query, from, near);
    // A polygon is found by the box around it, so the first one may lie far away.
    if (!start || (from - beside).squared() > 4 * near * near)
        start = polygonAt(*mesh.query, from = beside);
    if (!start)
        return to;
    dtPolyRef crossed[16];
    int count = 0;
    Vec3 end = to;
    mesh.query->moveAlongSurface(start, &from.x, &to.x, &everywhere, &end.x, crossed, &count, 16);
    if (count)
        mesh.query->getPolyHeight(crossed[count - 1], &end.x, &end.y);
    return end;
}

Vec3 Navigation::nearest(Vec3 point)
{
    const Mesh &mesh = currentMesh();
    if (!mesh.isOpen && mesh.query)
        polygonAt(*mesh.query, point);
    return point;
}

// --- Who walks on it

static ShownList<NavigationAgent> agents;
static ShownList<NavigationObstacle> obstacles;

void NavigationObstacle::shown()
{
    obstacles.join(*this);
}
void NavigationObstacle::hidden()
{
    obstacles.leave(*this);
}
void NavigationAgent::shown()
{
    agents.join(*this);
}
void NavigationAgent::hidden()
{
    agents.leave(*this);
    stop();
}

PathKind NavigationAgent::setDestination(Vec3 point)
{
    goal = point;
    next = 1;
    return Navigation::path(object().position(), point, corners);
}

void NavigationAgent::stop()
{
    corners.clear();
    next = 0;
    pace = {};
}

float NavigationAgent::remaining() const
{
    float all = 0;
    Vec3 from = object().position();
    for (size_t i = next; i < corners.size(); ++i)
        all += distance(from, corners[i]), from = corners[i];
    return all;
}

static Vec3 level(Vec3 v)
{
    return {v.x, 0, v.z};
}

// Turns aside, the shorter way, for obstacles that are near and ahead.
Vec3 NavigationAgent::aroundObstacles(Vec3 direction) const
{
    obstacles.each([&, here = object().position()](const NavigationObstacle &obstacle) {
        const Vec3 there = obstacle.object().position(), to = level(there - here);
        const float room = radius + obstacle.radius, near = room + 0.5f;
        if (to.squared() > near * near || dot(to, direction) <= 0 || &obstacle.object() == &object() ||
            level(there - goal).length() < room)
            return;
        const Vec3 aside = normalized(cross(Vec3::Up, to));
        direction = dot(aside, direction) >= 0 ? aside : -aside;
    });
    return direction;
}

// Out of the others' way: agents that run to the same place stand around it.
Vec3 NavigationAgent::apartFromOthers(Vec3 here) const
{
    agents.each([&](const NavigationAgent &other) {
        const Vec3 away = level(here - other.object().position());
        const float room = radius + other.radius;
        if (away.squared() < room * room && &other != this)
            here += normalized(away) * ((room - away.length()) / 2);
    });
    return here;
}

void NavigationAgent::walk(float seconds)
{
    if (!isWalking() || remaining() <= stoppingDistance) {
        pace = {};
        return;
    }
    const Vec3 here = object().position();
    const Vec3 direction = aroundObstacles(normalized(level(corners[next] - here)));
    const Vec3 change = direction * speed - pace;
    const float most = acceleration * seconds;
    pace += change.length() > most ? normalized(change) * most : change;

    Vec3 step = pace * seconds;
    if (step.length() >= level(corners[next] - here).length()) {
        step = corners[next] - here;
        ++next;
    }
    const Vec3 apart = apartFromOthers(here + step);
    object().setPosition(Navigation::slide(here, apart));
    // An agent that was pushed aside near a corner looks for a new way. It would turn back to the corner
    // otherwise, and two agents could keep each other from it for ever.
    const bool isShoved = (apart - (here + step)).squared() > 0;
    if (isShoved && next + 1 < corners.size() && level(corners[next] - here).length() < 2 * radius)
        setDestination(goal);
    if (pace.length() > 1e-3f) {
        const Quat now = object().rotation(), wanted = Quat::look(level(pace));
        const float angle = angleBetween(now, wanted);
        object().setRotation(angle > 0 ? slerp(now, wanted, std::min(1.f, angularSpeed * seconds / angle))
                                       : now);
    }
}

void stepAgents()
{
    if (Time::delta > 0)
        agents.each([](NavigationAgent &agent) { agent.walk(Time::delta); });
}
static const Loop::Turn agentsTurn(Loop::Physics, stepAgents);
