#include "engine/world/model_picture.h"
#include "engine/core/object.h"
#include "engine/world/figure.h"
#include "engine/world/layers.h"
#include "engine/world/projection.h"
#include "engine/world/studio.h"
#include <algorithm>

// --- What has to fit in

// Looking at the viewer and at rest, however they are turned and whatever they do: so the frame stays.
static Rect restingOutline(const Object &place)
{
    Sight sight;
    for (const Figure *figure : place.getAllBelow<Figure>()) {
        const Place at = figure->object().world().relativeTo(place.world());
        const Pose pose = figure->poseAt({});
        const float size = at.scale.y * figure->height / 100;
        figure->show(sight, {at.position, Quat::euler({0, 180, 0}), Vec3::One * size}, pose,
                     Skeleton(figure->build, pose, 0), Figure::Part::Whole);
    }
    return outlineOf(sight);
}

namespace {
struct Framing {
    float scale = 1, aside = 0;
};
} // namespace

// Who is too wide for his place first moves aside, and then is made smaller.
static Framing fitting(const Object &place, Vec2 room)
{
    const Rect all = restingOutline(place);
    const float scale = std::min({1.f, room.x / std::max(all.w, 1e-3f), room.y / std::max(all.top(), 1e-3f)});
    const float left = -room.x / 2 - all.x * scale, right = room.x / 2 - all.right() * scale;
    return {scale, clamp(0, std::min(left, right), std::max(left, right))};
}

// --- What they stand on

namespace {
struct Stain { // on the ground, seen at a slant
    Vec2 center, half;
    float dark;
};
} // namespace

static std::vector<Stain> stainsBelow(const Object &place, const Place &toEye)
{
    constexpr float Slant = 0.24f;
    std::vector<Stain> stains;
    for (const Figure *figure : place.getAllBelow<Figure>()) {
        if (figure->material.color.a < 128)
            continue;
        const Pose &pose = figure->seen().pose();
        const Skeleton skeleton(figure->build, pose, figure->seen().moment().seconds);
        Place root = figure->object().world();
        root.scale = Vec3::One * (root.scale.y * figure->height / 100);
        const float size = (toEye * root).scale.y, ground = toEye(root.position).y;
        const auto stain = [&](const Place &bone, float wide, float dark) {
            const Vec3 at = toEye(root(bone.position));
            const float near = 1 - clamp((at.y - ground) / (60 * size), 0, 0.8f);
            const Vec2 half{wide * size * (1.5f - near / 2), wide * size * Slant};
            stains.push_back({{at.x, ground}, half, dark * near * (1 - pose.gone)});
        };
        stain(skeleton.at(Bone::Hips), 17 + 13 * skeleton.at(Bone::Hips).scale.x, 0.5f);
        for (const bool isLeft : {false, true})
            stain(skeleton.at(Bone::Foot, isLeft), 13 * skeleton.at(Bone::Foot).scale.x, 0.55f);
    }
    return stains;
}

static PixelBox boxOf(const Stain &stain, const Projection &view, float depth)
{
    const Vec2 a = view.toPixel({stain.center.x - stain.half.x, stain.center.y + stain.half.y, depth});
    const Vec2 b = view.toPixel({stain.center.x + stain.half.x, stain.center.y - stain.half.y, depth});
    return {int(a.x), int(a.y), int(b.x) + 1, int(b.y) + 1};
}

// --- Where they stand on ground

static bool hasGround(const std::vector<Renderer *> &renderers)
{
    return std::ranges::any_of(renderers,
                               [](const Renderer *each) { return each->object().layer == Layer::Scene; });
}

// Shadows are told in the world's space, and the studio is its own.
static void bring(std::vector<Sight::Shadow> &shadows, const Place &toEye)
{
    const auto move = [&](Vec2 &at) {
        const Vec3 seen = toEye(Vec3{at.x, 0, at.y});
        at = {seen.x, seen.z};
    };
    for (Sight::Shadow &shadow : shadows) {
        move(shadow.a), move(shadow.b);
        std::ranges::for_each(shadow.corners, move);
        shadow.radiusA *= toEye.scale.x, shadow.radiusB *= toEye.scale.x;
    }
}

// Fades the ground towards the back, so that it is gone before its far edge would be seen.
static Haze hazeOver(const Sight &sight, float depth, float halfWidth)
{
    float end = 0;
    for (const Sight::Face &face : sight.faces)
        if (face.isGround) {
            std::vector<Vec3> corners = face.corners;
            std::ranges::sort(corners, std::greater(), &Vec3::z);
            const Vec3 a = corners[0], b = corners[1];
            const float slope = std::abs(a.x - b.x) > 1e-3f ? (a.z - b.z) / (a.x - b.x) : 0;
            const float half = halfWidth * a.z / depth;
            end = std::max(end, a.z - slope * a.x - std::abs(slope) * half);
        }
    return end > depth ? Haze{lerp(depth, end, 0.3f), end} : Haze{};
}

// --- The picture

static PixelBox boxAround(const Sight &sight, const Projection &view)
{
    PixelBox box;
    for (const Sight::Limb &limb : sight.limbs)
        box = box.with(view.around(limb));
    for (const Sight::Lump &lump : sight.lumps)
        box = box.with(view.around(lump));
    for (const Sight::Face &face : sight.faces)
        box = box.with(view.around(face));
    return box;
}

void ModelPicture::paint(const Object &place, float height, Vec2 frame)
{
    constexpr float Feet = 0.04f; // so high in the frame they stand
    const std::vector<Renderer *> renderers = place.getAllBelow<Renderer>();
    const bool isPlace = hasGround(renderers);
    // A figure alone is seen as if from afar, and ground from so near that it recedes.
    const float depth = height * (isPlace ? 3.f : 20.f), perPixel = height / frame.y;
    const Framing framing = fitting(place, {frame.x * perPixel, height * (1 - Feet)});
    const Place ground{{framing.aside, height * (Feet - 0.5f), depth}, {}, Vec3::One * framing.scale};
    const Place toEye = ground * Place().relativeTo(place.world());

    // Seen from straight ahead, with as much room around the frame as a swung weapon takes.
    const int beyond = int(frame.y / 2);
    const int width = int(frame.x) + 2 * beyond, tall = int(frame.y) + 2 * beyond;
    Sight sight = studio(width, tall, Vec2{float(width), float(tall)} * (perPixel / 2), depth);
    for (const Renderer *renderer : renderers)
        renderer->show(sight, toEye);
    isPlace ? bring(sight.shadows, toEye) : sight.shadows.clear();

    // Painted is only the part where something is. It grows in steps, or it would be another one in each
    // frame.
    constexpr int Step = 32;
    const Projection view(sight);
    const std::vector<Stain> stains = stainsBelow(place, toEye);
    PixelBox box = boxAround(sight, view);
    for (const Stain &stain : stains)
        box = box.with(boxOf(stain, view, depth));
    box = {box.left & -Step, box.top & -Step, (box.right + Step - 1) & -Step,
           (box.bottom + Step - 1) & -Step};
    corner_ = {float(box.left - beyond), frame.y + float(beyond - box.bottom)};

    picture_ = {}; // the next one takes its memory
    picture_ = Picture(box.right - box.left, box.bottom - box.top);
    sight.left = -box.left, sight.top = -box.top; // all that follows lies in this part
    for (const Stain &stain : stains)
        paintStain(picture_, boxOf(stain, view, depth), stain.dark);
    const Haze haze = isPlace ? hazeOver(sight, depth, frame.x * perPixel / 2) : Haze{};
    paintInStudio(sight, height * 0.75f * framing.scale, picture_, haze);
}
