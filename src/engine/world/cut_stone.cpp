/*
 * Builds flat-sided stones and glints out of faces, which it appends to a sight. A stone is a
 * stack of rings around its upright axis: neighbouring rings are joined by sides, and a lid closes
 * a ring. Corners stay in the viewer's space, in which the lump is given, while normals are turned
 * into the world by the eye's rotation.
 */
#include "engine/world/cut_stone.h"
#include <optional>

namespace {
class CutStone {
public:
    CutStone(Sight &sight, const Sight::Lump &stone, int sides) : sight(sight), stone(stone), sides(sides) {}

    void cut() const;
    void facet() const;

private:
    struct Ring {
        float y, out;
        bool isTurned = false; // by half a side
    };
    Vec3 corner(int i, const Ring &ring) const
    {
        // Rings that are not turned start half a side on, so that with 4 sides the flats, not the
        // corners, face along x and z. Corner number `sides` falls on corner 0 again, which lets
        // callers use i + 1 freely.
        const float angle = 2 * Pi * (float(i) + (ring.isTurned ? 0 : 0.5f)) / float(sides);
        return stone.center + stone.x * (std::sin(angle) * ring.out) +
               stone.z * (std::cos(angle) * ring.out) + stone.y * ring.y;
    }
    void add(std::vector<Vec3> corners, std::optional<Vec3> shines = {}) const;
    void around(const Ring &low, const Ring &high) const;
    void lid(const Ring &ring) const;

    Sight &sight;
    const Sight::Lump &stone;
    const int sides;
};
} // namespace

void CutStone::add(std::vector<Vec3> corners, std::optional<Vec3> shines) const
{
    // Needs three corners or more, the first three not in one line.
    Vec3 middle, normal = normalized(cross(corners[1] - corners[0], corners[2] - corners[1]));
    for (const Vec3 each : corners)
        middle += each / float(corners.size());
    // The order of the corners does not matter to callers: the normal is flipped to point away
    // from the stone's centre.
    if (dot(normal, middle - stone.center) < 0)
        normal = -normal;
    Sight::Face face;
    face.corners = std::move(corners);
    face.normal = sight.eye.rotation * normal;
    face.up = Vec3::Up, face.right = Vec3::Right, face.foot = -1e9f;
    // Glass gets the direction of its shine in place of the upright one: its own normal, unless
    // another is given.
    if (stone.surface.stuff == Sight::Stuff::Glass)
        face.up = shines ? sight.eye.rotation * *shines : face.normal;
    face.surface = stone.surface;
    sight.faces.push_back(std::move(face));
}

void CutStone::lid(const Ring &ring) const
{
    std::vector<Vec3> corners;
    for (int i = 0; i < sides; ++i)
        corners.push_back(corner(i, ring));
    add(corners);
}

void CutStone::around(const Ring &low, const Ring &high) const
{
    for (int i = 0; i < sides; ++i) {
        // A turned corner i + 1 lies between the corners i and i + 1 of a ring that is not turned.
        // The other way round, it is corner i that lies between them.
        const int next = high.isTurned ? i + 1 : i; // the one between two of the lower ring
        if (low.isTurned == high.isTurned && high.out > 0) {
            add({corner(i, low), corner(i + 1, low), corner(i + 1, high), corner(i, high)});
            continue;
        }
        add({corner(i, low), corner(i + 1, low), corner(next, high)});
        // A ring of width 0 is a point, where this second triangle would have no area.
        if (high.out > 0)
            add({corner(i + 1, low), corner(next, high), corner(next + 1, high)});
    }
}

void CutStone::cut() const
{
    around({-1, 1}, {1, stone.top});
    lid({-1, 1});
    // With 4 sides and a top of 0.5 this makes 6 faces; with a top of 0 it is a pyramid of 5.
    if (stone.top > 0)
        lid({1, stone.top});
}

// Through the table one sees the lower sides, which shine towards the other end.
void CutStone::facet() const
{
    // With more than 5 sides the crown and the keel are turned, which breaks the slopes into
    // triangles. Fewer sides keep plain four-cornered steps.
    const bool isRound = sides > 5;
    const float table = stone.top > 0 ? stone.top : 0.56f;
    const Ring girdle{0.3f, 1}, belt{0.16f, 1}, crown{0.78f, (1 + table) * 0.5f, isRound}, top{1, table};
    const Ring keel{-0.3f, 0.64f, isRound};
    around(belt, keel), around(keel, {-1, 0});
    around(belt, girdle), around(girdle, crown), around(crown, top);
    const Vec3 up = normalized(stone.y), middle = stone.center + stone.y;
    for (int i = 0; i < sides; ++i) {
        const Vec3 from = corner(i, top), to = corner(i + 1, top), half = (from + to) / 2;
        // Each side of the table is halved, and the halves shine about 56 and 30 degrees off the
        // upright, so that neighbours differ in brightness.
        for (const auto &[a, b, lean] : {std::tuple(from, half, 0.9f), {half, to, 0.35f}}) {
            const Vec3 out = normalized((a + b) / 2 - middle);
            add({middle, a, b}, normalized(up * 0.6f - out * lean));
        }
    }
}

void addCutStone(Sight &sight, const Sight::Lump &stone, int sides)
{
    CutStone(sight, stone, sides).cut();
}

void addJewel(Sight &sight, const Sight::Lump &stone, int sides)
{
    CutStone(sight, stone, sides).facet();
}

// Two narrow rhombs that cross.
void addGlint(Sight &sight, const Sight::Lump &light)
{
    const float size = light.y.length();
    for (const auto &[wide, high] : {std::pair(0.11f, 1.f), {0.8f, 0.11f}}) {
        const Vec3 aside = Vec3::Right * (size * wide), up = Vec3::Up * (size * high);
        Sight::Face face;
        face.corners = {light.center - aside, light.center + up, light.center + aside, light.center - up};
        face.normal = sight.eye.rotation * -Vec3::Forward;
        face.up = Vec3::Up, face.right = Vec3::Right, face.foot = -1e9f;
        face.surface = {light.surface.color, 1};
        sight.faces.push_back(std::move(face));
    }
}
