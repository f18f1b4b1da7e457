// A stage only says where its areas lie. Its place makes islands of them, with bridges, walls and things that
// stand about: the same each time, and others for a scene of another name.
#pragma once
#include "engine/core/object.h"
#include "engine/world/renderer.h"
#include "engine/world/wardrobe.h"

#include <random>

class AreaManager;

// A piece of ground on which one can walk, around its object. Those that overlap make one.
class WalkablePlot final : public Component {
public:
    Vec2 size{60, 50};
    bool isRound = false;

    bool holds(Vec3 point, float margin = 0) const; // the margin makes it larger
    std::vector<Vec3> corners() const;              // clockwise from above
    FIELDS(size, isRound)
};

class Landscape final : public Component {
public:
    Material floor, border, bridge; // where one walks
    Material inlay;                 // of the star in each yard's middle
    Material verge, cliff, foam;    // around that, and down to the sea
    float seaLevel = -4;
    // For each purpose the pieces from which one is drawn.
    Outfit fence, lamps; // along the walls; a length of fence is 5 along x
    Outfit low, tall;    // on the verge; the tall ones only where they hide nobody
    Outfit litter, afloat, afar;
    Outfit obstacles;   // at the children of an area's "Obstacles"
    Ref<Object> hazard; // and of its "Hazards"
    Ref<Object> gate;
    std::vector<Ref<Object>> finale; // moved into the last area

    bool isWalkable(Vec3 point, float margin = 0) const;

    void created() override;
    void frame() override;
    void destroyed() override;
    FIELDS(floor, border, bridge, inlay, verge, cliff, foam, seaLevel, fence, lamps, low, tall, litter,
           afloat, afar, obstacles, hazard, gate, finale)

private:
    struct Edge { // a straight stretch of the outline of all plots
        Vec3 from, to;
        WalkablePlot *plot;

        Vec3 outwards() const { return normalized(cross(to - from, Vec3::Up)); }
        float length() const { return distance(from, to); }
    };

    void link(AreaManager &from, const AreaManager &to);
    Vec3 shoreOf(Vec3 middle, Vec3 way) const;
    void makeBars();
    bool isBossMet() const;
    void closeBehindHeroes();
    void pave(const WalkablePlot &plot);
    void furnish(const Object &area);
    std::vector<Edge> outline() const;
    void wallOff(const Edge &edge);
    void plant(const Edge &edge);
    void widenShore(Vec3 middle);
    void addBedrock(const std::vector<Edge> &edges);

    void keepOnLand(Object &fighter) const;

    static bool isBridge(const WalkablePlot &plot) { return plot.name() == "Bridge"; }
    bool hidesTheWay(Vec3 foot) const;
    Object &part(const char *name, int layer, Place place);
    void slab(Place place, Vec2 size, bool isRound, float top, float bottom, const Material &material);
    void island(Place place, Vec2 size, bool isRound);
    void put(const Outfit &choice, Vec3 foot, float yaw, float size = 1);
    void scatter(const Outfit &choice, Vec3 foot); // turned and sized by chance
    float roll(float least, float most);

    Ref<Object> land;
    std::vector<WalkablePlot *> plots;
    Edge lastEntrance{};   // across the bridge to the last area
    Ref<Object> bars;      // there
    std::minstd_rand dice; // its own: the fight's draws do not depend on the scenery
    int fences = 0;        // so far
    float usualAgentRadius = 0;
};
