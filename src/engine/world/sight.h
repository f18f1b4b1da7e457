#pragma once
#include "engine/world/lens.h"
#include <functional>
#include <memory>
#include <span>
#include <vector>

class Picture;
struct KeptPicture;
struct Material;
struct PixelBox;

// From where a sight is seen, and in which light.
struct Viewpoint {
    Place eye;
    Vec2 halfSize; // of what it sees one unit ahead
    float nearest = 0.3f;
    int left = 0, top = 0, width = 0, height = 0; // its part of the picture
    bool hasSky = true, keepsPicture = false;
    Color background;
    Lens lens;

    Vec3 toSun;
    Color sun, shade, zenith, horizon;
    float fog = 90;        // at this distance little is left to see
    bool isStudio = false; // with two softer lamps, from below and from behind

    friend bool operator==(const Viewpoint &, const Viewpoint &) = default;
};

// What one camera sees, as plain shapes. Round things are made of balls and tapered limbs, straight ones of
// faces, lights of soft streaks. Limbs, faces and streaks are in the camera's own space (x right, y up, z
// ahead), what lies on the ground in the world's.
struct Sight : Viewpoint {
    // What a surface is made of, for a close look.
    enum class Stuff : uint8_t {
        Plain,
        Skin,
        Hair,
        Cloth,
        Folds,
        Wood,
        Flame,
        Blush,
        Iris,
        Metal, // the next five are those of things
        Glass,
        Boards,
        Leather,
        Paper, // and the hides:
        Fur,
        Feathers,
        Scales,
        Shell,
        Stone
    };
    enum class Weave : uint8_t { None, Stripes, Hoops, Dots, Checks, Diamonds };
    struct Surface {
        Color color;            // its alpha tells how much of it is there
        float glow = 0;         // 1: shines in its colour, whatever the light
        float shine = 0;        // of metal
        Color edge{0, 0, 0, 0}; // a light along its outline, in place of the sun's
        float snow = 0;         // 1: all that looks upwards is white
        bool isBeacon = false;  // what hides it lets its silhouette through
        Stuff stuff = Stuff::Plain;
        Weave weave = Weave::None;
        uint8_t threads = 8; // of the weave, around it: 4, 8 or 16
        Color other{};  // of a weave or a seam, of hair, metal and glass in the light, of skin around a blush
        Vec2 squares{}; // of its hide: so many around it, and along it; below 0 when its root is its foot
        friend bool operator==(const Surface &, const Surface &) = default;
    };
    struct Limb { // from ball to ball; a ball alone has the same one twice
        Vec3 a, b;
        float radiusA, radiusB;
        Surface surface;
        friend bool operator==(const Limb &, const Limb &) = default;
    };
    struct Lump { // a form that is stretched along three axes of its own
        enum Form { Ball, Dome, Cone, Bell, Box };
        Form form = Ball;
        Vec3 center, x, y, z; // the axes lead from its middle to its sides
        float top = 0;        // how wide a cone or bell is there, in parts of its foot
        Surface surface;
        friend bool operator==(const Lump &, const Lump &) = default;
    };
    enum class Pattern { Plain, Slabs, Bricks, Waves, Turf };
    struct Face { // flat and convex
        std::vector<Vec3> corners;
        Vec3 normal;    // in the world, as are the directions of its pattern
        Vec3 right, up; // of glass, `up` is the way in which light leaves it
        float foot = 0; // how far up its lower edge is
        Pattern pattern = Pattern::Plain;
        Vec2 tiling{1, 1}, offset; // of its pattern
        bool isGround = false;     // shadows fall on it
        Surface surface;
        friend bool operator==(const Face &, const Face &) = default;
    };
    struct Streak {
        Vec3 a, b;
        float widthA, widthB;
        Color colorA, colorB;
        bool isLink = false; // of a longer light: its ends are cut straight, or each joint would show
        friend bool operator==(const Streak &, const Streak &) = default;
    };
    struct Mark { // a disc, or a ring that is filled from its middle outwards
        // Ground that is so much higher or lower than a level one doesn't show it.
        static constexpr float LevelWithin = 0.15f;
        Vec3 center;
        float radius, filled;
        bool isRing;
        Color color;
        Vec3 normal = Vec3::Up; // of what it lies on
        Vec3 ahead = Vec3::Forward;
        float angle = 180;    // of a sector, to either side of `ahead`
        float breadth = 0;    // of a lane, to either side of `ahead`
        bool isLevel = false; // not on what rises from the ground or lies lower, such as grass beyond a fence
        float passed = 0;     // of a lane: how much of it somebody has behind him, where it has paled
        friend bool operator==(const Mark &, const Mark &) = default;
    };
    struct Shadow { // of a limb from a to b, or of a straight thing with corners
        Vec2 a, b;
        float radiusA = 0, radiusB = 0;
        std::vector<Vec2> corners;
        friend bool operator==(const Shadow &, const Shadow &) = default;
    };

    std::shared_ptr<const KeptPicture> kept; // what has been painted already: all shapes stand before it
    std::vector<Limb> limbs;
    std::vector<Lump> lumps;
    std::vector<Face> faces;
    std::vector<Streak> streaks;
    std::vector<Mark> marks;
    std::vector<Shadow> shadows;

    // Whether some of a ball, in the camera's space, may be in the picture.
    bool maySee(Vec3 center, float radius) const
    {
        const float depth = center.z + radius;
        return depth > nearest && std::abs(center.x) - radius < depth * halfSize.x &&
               std::abs(center.y) - radius < depth * halfSize.y;
    }

    friend bool operator==(const Sight &, const Sight &) = default;
};

// Under the snow and frost of a material, if its shader knows them.
Sight::Surface inWeather(Sight::Surface surface, const Material &material);

// These two work on parts of a picture, with several threads; what they paint depends on neither. Its width
// and the left edges of the parts are multiples of 16.
void paintSight(const Sight &sight, Picture &picture, std::span<const PixelBox> parts);

// For more samples than a picture has pixels: some rows after the other are painted before nothing, handed
// out with their depths, and forgotten. Memory that is new takes longer to get than to fill.
struct SightRows {
    int top, end;
    const uint32_t *pixels;
    const float *depths;
};
void paintRows(const Sight &sight, int width, int height, const std::function<void(const SightRows &)> &take);

// Rounds off the steps of slanted edges, for which it looks so far around a pixel.
inline constexpr int EdgeReach = 10;
void smoothEdges(const Picture &rough, Picture &smooth, std::span<const PixelBox> parts);
