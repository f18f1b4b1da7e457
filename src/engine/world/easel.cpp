/*
 * Repaints only what changed in a picture since the last call. The new sights are compared with
 * the kept ones, and the places of shapes that came, went or changed are gathered as cells of a
 * grid. Those cells are painted into a rough picture that lives on between calls, and then
 * smoothed into the final one. The rough one stays unsmoothed, so that later calls can smooth next
 * to old parts without doing it twice.
 */
#include "engine/world/easel.h"
#include "engine/draw/lanes.h"
#include "engine/world/ground.h"
#include "engine/world/projection.h"
#include <algorithm>

namespace {

// The cells of a picture that some boxes reach.
class Patches {
public:
    // Cells are counted from pixel 0, so `whole` has to start at 0, 0. The members depend on their
    // order of declaration: `columns` needs `cell`, and `cells` needs both.
    Patches(const PixelBox &whole, int cell)
        : whole(whole), cell(cell), columns(cellsUpTo(whole.right)),
          cells(size_t(columns * cellsUpTo(whole.bottom)))
    {
    }

    bool isEmpty() const { return reached == 0; }
    bool isWhole() const { return reached == cells.size(); }
    void add(PixelBox box)
    {
        box = box.cut(whole);
        for (int row = box.top / cell, end = box.empty() ? 0 : cellsUpTo(box.bottom); row < end; ++row)
            for (int column = box.left / cell; column * cell < box.right; ++column)
                reached += !std::exchange(cells[size_t(row * columns + column)], true);
    }

    // Neighbours in a row are one part.
    std::vector<PixelBox> parts() const
    {
        std::vector<PixelBox> all;
        for (size_t i = 0; i < cells.size(); ++i) {
            if (!cells[i])
                continue;
            const int left = int(i) % columns * cell, top = int(i) / columns * cell;
            // Cells at the right and lower ends may stick out: at a width of 100, the last one of
            // 16 is cut to 96 up to 100.
            const PixelBox box = whole.cut({left, top, left + cell, top + cell});
            // At left 0 the cell before is the last one of the row above, which is no neighbour.
            if (left > 0 && cells[i - 1])
                all.back().right = box.right;
            else
                all.push_back(box);
        }
        return all;
    }

private:
    int cellsUpTo(int pixel) const { return (pixel + cell - 1) / cell; }

    PixelBox whole;
    int cell, columns;
    std::vector<char> cells;
    size_t reached = 0;
};

// Parts of the same width that lie on top of each other are one, up to so many rows: what smooths them looks
// around each.
std::vector<PixelBox> joined(const std::vector<PixelBox> &parts)
{
    constexpr int MostRows = 96;
    std::vector<PixelBox> all;
    // Only the latest part is compared, so rows that hold several parts stay apart.
    for (const PixelBox &part : parts)
        if (!all.empty() && all.back().bottom == part.top && all.back().left == part.left &&
            all.back().right == part.right && part.bottom - all.back().top <= MostRows)
            all.back().bottom = part.bottom;
        else
            all.push_back(part);
    return all;
}

// Where a shadow may be seen: it falls on every ground below and above its place.
class ShadowProjection {
public:
    explicit ShadowProjection(const Projection &view) : view(view)
    {
        for (const Sight::Face &face : view.sight.faces)
            if (face.isGround)
                grounds.push_back(groundOf(face));
    }

    PixelBox around(const Sight::Shadow &shadow) const
    {
        // The area lies flat in the world: its x is the world's x, its y the world's z.
        const Rect area = ShadowMap::reachOf(shadow, view.sight);
        float lowest = 1e9f, highest = -1e9f;
        for (const Ground &ground : grounds)
            if (ground.left < area.right() && ground.right > area.x && ground.near < area.top() &&
                ground.far > area.y)
                lowest = std::min(lowest, ground.lowest), highest = std::max(highest, ground.highest);
        // No ground was met, so the shadow is not seen and damages nothing.
        if (lowest > highest)
            return {};
        std::vector<Vec2> corners;
        for (const float x : {area.x, area.right()})
            for (const float z : {area.y, area.top()})
                for (const float y : {lowest, highest}) {
                    const Vec3 corner = view.seen({x, y, z});
                    // A corner too near or behind the viewer has no usable pixel, so the whole
                    // view is taken.
                    if (corner.z < view.sight.nearest)
                        return view.whole();
                    corners.push_back(view.toPixel(corner));
                }
        return view.around(corners).grown(ShadowMap::PixelsApart, 0);
    }

private:
    struct Ground { // a box around it, in the world
        float left = 1e9f, right = -1e9f, near = 1e9f, far = -1e9f, lowest = 1e9f, highest = -1e9f;
    };
    Ground groundOf(const Sight::Face &face) const
    {
        Ground ground;
        for (const Vec3 corner : face.corners) {
            // Corners of faces are in the viewer's space; the eye takes them to the world, where
            // the shadow's area is.
            const Vec3 at = view.sight.eye(corner);
            ground.left = std::min(ground.left, at.x), ground.right = std::max(ground.right, at.x);
            ground.near = std::min(ground.near, at.z), ground.far = std::max(ground.far, at.z);
            ground.lowest = std::min(ground.lowest, at.y), ground.highest = std::max(ground.highest, at.y);
        }
        return ground;
    }

    const Projection &view;
    std::vector<Ground> grounds;
};

// Shapes keep their order from frame to frame. In lists of the same length they are taken to keep their
// places.
template<class Shape> void compareShapes(const std::vector<Shape> &before, const std::vector<Shape> &now,
                                         const auto &view, Patches &damage)
{
    // All before this one is settled: matched, or its old place marked.
    auto unmatched = before.begin();
    const auto dropUpTo = [&](auto end) {
        for (; unmatched != end; ++unmatched)
            damage.add(view.around(*unmatched));
    };
    for (const Shape &shape : now) {
        if (damage.isWhole())
            return;
        // In lists of equal length each shape is compared with its counterpart alone, and each
        // round moves on by one, so this never passes the end. Otherwise the rest is searched:
        // from A B C to A C, C is found behind B, and only B's place is damaged.
        const auto end = before.size() == now.size() ? unmatched + 1 : before.end();
        if (const auto same = std::find(unmatched, end, shape); same != end) {
            dropUpTo(same);
            ++unmatched;
        } else {
            // Something that moved damages two places: the new one here, the old one when it is
            // dropped.
            damage.add(view.around(shape));
            if (before.size() == now.size())
                dropUpTo(end);
        }
    }
    dropUpTo(before.end());
}

void compareSights(const Sight &before, const Sight &now, Patches &damage)
{
    const Projection view(now);
    // Once the viewpoint differs, old and new pixels cannot be compared shape by shape. The old
    // view is marked too, as it may have covered another part of the picture.
    if (static_cast<const Viewpoint &>(before) != static_cast<const Viewpoint &>(now)) {
        damage.add(Projection(before).whole());
        return damage.add(view.whole());
    }
    if (before.kept != now.kept)
        return damage.add(view.whole());
    compareShapes(before.faces, now.faces, view, damage);
    compareShapes(before.lumps, now.lumps, view, damage);
    compareShapes(before.limbs, now.limbs, view, damage);
    compareShapes(before.marks, now.marks, view, damage);
    compareShapes(before.streaks, now.streaks, view, damage);
    compareShapes(before.shadows, now.shadows, ShadowProjection(view), damage);
}

bool showsNothing(const Sight &sight)
{
    const bool hasNoShapes =
        sight.limbs.empty() && sight.lumps.empty() && sight.faces.empty() && sight.streaks.empty();
    // Without shapes a sight must still be painted, unless it keeps the picture beneath it. Marks
    // and shadows alone do not count.
    return sight.width <= 0 || sight.height <= 0 || (sight.keepsPicture && hasNoShapes);
}

} // namespace

std::vector<PixelBox> Easel::paint(std::vector<Sight> sights, Picture &picture)
{
    const PixelBox whole{0, 0, picture.width(), picture.height()};
    Patches damage(whole, 16);
    // Another version means that someone else has changed the picture since. Marking everything
    // when the number of sights differs also keeps the loop below from reaching past the end of
    // `last`.
    if (painted != picture.version() || sights.size() != last.size())
        damage.add(whole);
    for (size_t i = 0; i < sights.size() && !damage.isWhole(); ++i)
        compareSights(last[i], sights[i], damage);
    last = std::move(sights);
    // Left before the lenses are asked, so a still picture costs no painting even with one.
    if (damage.isEmpty())
        return {};
    // A lens takes each pixel from all over the picture.
    if (!std::ranges::all_of(last, &Lens::isClear, &Sight::lens))
        damage.add(whole);
    const std::vector<PixelBox> parts = damage.parts();

    // Rounded up to full lanes: if there were 8, a width of 1283 would become 1288.
    const int width = (picture.width() + Lanes - 1) / Lanes * Lanes;
    if (rough.width() != width || rough.height() != picture.height())
        rough = Picture(width, picture.height());
    // The first sight covers old pixels by itself only if it is large enough and does not keep
    // what is there. Otherwise the damaged parts are blanked, or the last frame would show
    // through.
    if (last.empty() || last[0].keepsPicture || last[0].width < picture.width() ||
        last[0].height < picture.height())
        for (const PixelBox &part : parts)
            for (int y = part.top; y < part.bottom; ++y)
                std::fill(rough.row(y) + part.left, rough.row(y) + part.right, blank);
    for (const Sight &sight : last) {
        if (!showsNothing(sight))
            paintSight(sight, rough, parts);
        // Applied before the next sight is painted, so a lens bends its own sight and those below,
        // but not the ones above.
        sight.lens.apply(rough, sight.left, sight.top, sight.width, sight.height);
    }
    Patches around(whole, 32);
    for (const PixelBox &part : parts)
        around.add(part.grown(EdgeReach, EdgeReach));
    const std::vector<PixelBox> changed = joined(around.parts());
    smoothEdges(rough, picture, changed);
    picture.touch();
    // Taken after the touch, or the next call would mistake this change for a foreign one and
    // repaint everything.
    painted = picture.version();
    return changed;
}
