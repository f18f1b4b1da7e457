/*
 * Paints one command at a time into the part of a picture that an area allows. paint() cuts the
 * area to the command's bounds and picks a painter by kind: boxes and pictures measure their cover
 * with Coverage, polygons sum up their edges in EdgeSums, triangles test pixels against three
 * Edges, and text uses the stored coverage of its glyphs. The painters go row by row in groups of
 * Lanes pixels. Apart from opaque pictures that are copied or scaled, they blend with what the
 * target already holds, so commands must come in the order in which they stack.
 */
#include "engine/draw/raster.h"

#include "engine/draw/glyphs.h"
#include "engine/draw/lanes.h"
#include "engine/draw/picture.h"
#include "engine/draw/pixels.h"
#include <algorithm>
#include <cstring>

namespace {

// Widens what lies between two colours into a fine pattern: dark gradients would show as bands otherwise.
struct Ramp {
    Pixels top, bottom;
    bool isPlain;

    explicit Ramp(const PaintCommand &command)
        : top(Pixels{} + toPixel(command.top)), bottom(Pixels{} + toPixel(command.bottom)),
          isPlain(command.top == command.bottom)
    {
    }
    Pixels at(Floats height, int x, int y) const // 0 at the bottom, 1 at the top
    {
        // The thresholds take the place of a fixed rounding. A channel that lies 64/256 above a
        // whole value is raised to the next one where the threshold is at least 192, and stays
        // below elsewhere.
        return isPlain ? top : mix(bottom, top, toInts(held(height, 0, 1) * 256), thresholds(x, y));
    }
};

struct Vec2s {
    Floats x, y;
};

// Where a map leads the pixels of a row from x on.
Vec2s mapped(const Affine &map, float x, float y)
{
    // Lane adds 0, 1, 2 and so on, so one call gives the places of a whole group of pixels.
    const Floats xs = toFloats(Lane) + x;
    return {xs * map.xx + (map.xy * y + map.dx), xs * map.yx + (map.yy * y + map.dy)};
}

// How much of each pixel a rounded box covers, from 0 to 256.
class Coverage {
public:
    // The half pixel is built into the map, so whole x and y stand for the middles of pixels.
    // `straight` reaches from the middle of the box to the centres of its corner circles.
    explicit Coverage(const PaintCommand &box)
        : kind(box.kind), toLocal(box.toLocal * Affine{1, 0, 0, 1, 0.5f, 0.5f}),
          straight(box.half - Vec2{box.radius, box.radius}), radius(box.radius), pixels(box.pixels),
          reach(box.reach * box.pixels)
    {
    }

    Vec2s local(int x, int y) const { return mapped(toLocal, float(x), float(y)); }

    // An edge is one pixel soft: a pixel whose middle lies right on it gets half, 128. A ring also
    // fades out `reach` pixels further in; with a reach of 2, distance -1 is full, -2 half and -3
    // empty. A soft box fades from full at -reach to nothing at +reach.
    Ints at(Vec2s local) const
    {
        const Floats distance = outside(local);
        Floats part = held(0.5f - distance, 0, 1);
        if (kind == PaintCommand::Kind::Ring)
            part *= held(distance + (0.5f + reach), 0, 1);
        else if (kind == PaintCommand::Kind::Soft)
            part = eased(held(0.5f - distance * (0.5f / reach), 0, 1));
        return toInts(part * 256 + 0.5f);
    }

    // Whether an area lies so deep inside that a ring leaves it free, and all else covers it.
    bool surrounds(const PixelBox &area) const
    {
        // Bit 0 of the lane picks left or right, bit 1 top or bottom, so the first four lanes are
        // the four corner pixels. A rounded box is convex: when these lie inside, so does what is
        // between them.
        const Floats x = toFloats((Lane & 1) * (area.right - 1 - area.left) + area.left);
        const Floats y = toFloats((Lane >> 1 & 1) * (area.bottom - 1 - area.top) + area.top);
        const Vec2s corners{x * toLocal.xx + y * toLocal.xy + toLocal.dx,
                            x * toLocal.yx + y * toLocal.yy + toLocal.dy};
        // At this depth at() comes to 256 for a box and a soft one, and to 0 for a ring. The 0.499
        // instead of 0.5 leaves room for rounding errors, which are too small to change those
        // results.
        return !any(outside(corners) > -reach - 0.499f);
    }

    // The pixels of a row of an upright box that are covered alike, from the first up to the last: those that
    // lie as deep, and those between its corners.
    std::pair<int, int> alike(int y) const
    {
        // The corner radius less the depth from which on cover no longer changes. With radius 8,
        // reach 0 and one pixel per unit it is 7.5. It turns negative when the corners are rounder
        // than that depth allows.
        const float rim = radius - (reach + 0.5f) / pixels;
        const float height = std::abs(toLocal.yy * float(y) + toLocal.dy) - straight.y;
        // Above or below the middle of the box a row is nearest to the top or bottom edge up to
        // this x, and so equally far from it. This holds even where the row isn't deep enough
        // inside.
        float beyond = std::min(height, 0.f);
        // Deep enough is what lies within the smaller circle around the corner's centre. With a
        // rim of 7.5, a row 6 beyond that centre reaches sqrt(56.25 - 36) = 4.5 further than the
        // straight part.
        if (height <= rim)
            beyond = std::max(beyond, rim > 0 && height > 0 ? std::sqrt(rim * rim - height * height) : rim);
        const float half = straight.x + beyond;
        // Turning a float into an int that can't hold it is undefined, so far away places are
        // limited first. Rounding up at both ends gives a first pixel that counts and an end that
        // doesn't.
        const auto edge = [](float at) { return int(std::ceil(clamp(at, -1e6f, 1e6f))); };
        const float middle = -toLocal.dx / toLocal.xx, across = half / std::abs(toLocal.xx);
        return {edge(middle - across), edge(middle + across)};
    }

private:
    // Beyond both straight parts the distance is that to the corner's centre, else the one to the
    // nearer edge. A point 3 and 4 beyond the centre of a corner with radius 8 gives 5 - 8 = -3:
    // inside by 3. Roots are taken just for groups that touch a corner.
    Floats outside(Vec2s local) const // in pixels; negative inside
    {
        const Floats x = absolute(local.x) - straight.x, y = absolute(local.y) - straight.y;
        const Floats beyondEdges = larger(x, y);
        const Ints atCorner = (x > 0) & (y > 0);
        return ((any(atCorner) ? (atCorner ? root(x * x + y * y) : beyondEdges) : beyondEdges) - radius) *
               pixels;
    }

    PaintCommand::Kind kind;
    Affine toLocal;
    Vec2 straight; // half of the box without its corners
    float radius, pixels, reach;
};

// Splits each row in three: the two ends are reckoned pixel by pixel, and the middle, where cover
// is the same throughout, is painted with one colour reckoned once.
[[gnu::flatten]] void paintBox(Picture &target, const PixelBox &area, const PaintCommand &box)
{
    const Ramp ramp(box);
    const Coverage coverage(box);
    const bool isUpright = box.toLocal.upright();
    const float toHeight = 0.5f / box.half.y;
    for (int y = area.top; y < area.bottom; ++y) {
        const auto color = [&](int x) { return ramp.at(coverage.local(x, y).y * toHeight + 0.5f, x, y); };
        const auto paintEdge = [&](int from, int to) {
            changeRow(target.row(y), from, to, [&](int x, Pixels below) {
                const Ints part = coverage.at(coverage.local(x, y));
                return any(part > 0) ? over(below, scaled(color(x), part)) : below;
            });
        };
        // A turned box has no such middle. The empty pair, once clamped, makes the two edge parts
        // meet, and together they paint the whole row.
        const auto [first, end] = isUpright ? coverage.alike(y) : std::pair<int, int>();
        const int from = std::clamp(first, area.left, area.right), to = std::clamp(end, from, area.right);
        paintEdge(area.left, from);
        // One colour does for the run because in an upright box the height doesn't change along a
        // row. A ring's free inside has part 0 and is skipped here altogether.
        if (const Ints part = coverage.at(coverage.local(from, y)); from < to && part[0] > 0)
            changeRow(target.row(y), from, to,
                      [all = scaled(color(from), part)](int, Pixels below) { return over(below, all); });
        paintEdge(to, area.right);
    }
}

// A place along one axis of a picture, counted from the middle of its first pixel: the two pixels around it,
// and how much of the second it takes.
struct Between {
    Ints first, second, part;

    // Places are kept in 256ths: 3.25 becomes 832, which is pixel 3 with 64 parts of pixel 4.
    // Whatever lies outside is held at the border, and the last pixel is its own neighbour, so no
    // index leaves the picture.
    static Between of(Floats at, int size)
    {
        const Ints fixed = toInts(held(at, 0, float(size - 1)) * 256);
        const Ints first = fixed >> 8;
        return {first, first < size - 1 ? first + 1 : first, fixed & 255};
    }
};

// Two groups of a row, from `start` on: far quicker to pick from than to gather pixel by pixel.
class Stretch {
public:
    static constexpr int Length = 2 * Lanes;

    Stretch(const Picture &picture, int start, int y) : start(start)
    {
        const uint32_t *from = picture.row(y) + start;
        // What is left of the row limits both loads, so that nothing is read past its end. The
        // caller has to make sure that the places asked for lie less than Length after `start`.
        const int rest = picture.width() - start;
        left = loadFirst(from, std::min(rest, Lanes));
        if (rest > Lanes)
            right = loadFirst(from + Lanes, std::min(rest - Lanes, Lanes));
    }
    Pixels at(const Between &x) const
    {
        return mix(pick(left, right, x.first - start), pick(left, right, x.second - start), x.part);
    }

private:
    int start;
    Pixels left, right{};
};

// Mixes the four pixels around each place, first along the rows and then between them. The picture
// must have at least one pixel.
Pixels sample(const Picture &picture, Vec2s at)
{
    const Between x = Between::of(at.x, picture.width()), y = Between::of(at.y, picture.height());
    const int start = x.first[0];
    // One stretch serves the group when it stays in one row and runs on from its first pixel.
    // Turned, mirrored or strongly shrunk pictures fail this and are gathered pixel by pixel.
    const bool isScattered =
        any((y.first != y.first[0]) | (x.first < start) | (x.second >= start + Stretch::Length));
    const auto inRows = [&](Ints rows) {
        if (!isScattered)
            return Stretch(picture, start, rows[0]).at(x);
        const Ints offsets = rows * picture.width();
        return mix(gather(picture.row(0), offsets + x.first), gather(picture.row(0), offsets + x.second),
                   x.part);
    };
    return mix(inRows(y.first), inRows(y.second), y.part);
}

// A large picture lies in no cache. Asked for together, its rows come sooner than one by one.
void prefetch(const Picture &picture, const PixelBox &area)
{
    for (int y = area.top; y < area.bottom; ++y)
        for (int x = area.left; x < area.right; x += 16)
            __builtin_prefetch(picture.row(y) + x, 0, 2);
}

// The pixels are already multiplied by their own alpha, so colours take the tint's channel times
// its alpha, and alpha takes the tint's alpha alone. Red 200 under a tint of red 128 and alpha 128
// becomes 200 * 128 * 128 / 65025, about 50. The small addend keeps whole results from being cut
// to one less.
Pixels tinted(Pixels pixels, Color tint)
{
    const auto part = [&](int shift, int by) {
        const float factor = float(by * tint.a) / (255 * 255);
        return Pixels(toInts(toFloats(Ints(pixels >> shift & 255)) * factor + 1e-3f)) << shift;
    };
    return part(24, 255) | part(16, tint.r) | part(8, tint.g) | part(0, tint.b);
}

// The weights add up to 256, so white stays 255. Since no colour exceeds the alpha, the grey
// doesn't either, and the pixel stays valid for over().
Pixels greyed(Pixels pixels)
{
    const Pixels light = ((pixels >> 16 & 255) * 77 + (pixels >> 8 & 255) * 150 + (pixels & 255) * 29) >> 8;
    return (pixels & 0xFF000000) | light * 0x010101;
}

// Whether the direction from the middle lies in the part of the turn that is shown, with a soft edge.
class Sweep {
public:
    // `end` is the direction in which the sweep stops, beginning at the top. `way` has the sign of
    // the sweep: a negative one mirrors x, so at() needs to know one sense of turning. The pixels
    // in it make the soft edge one pixel wide at every scale.
    explicit Sweep(const PaintCommand &command)
        : amount(std::abs(command.sweep)), way(std::copysign(command.pixels, command.sweep)),
          end(std::sin(amount * 2 * Pi), std::cos(amount * 2 * Pi))
    {
    }
    bool isWhole() const { return amount >= 1; }

    // By the two half planes that begin at its start and at its end.
    Floats at(Vec2s local) const
    {
        const Floats x = local.x * way, y = local.y * std::abs(way);
        const Floats afterStart = held(x + 0.5f, 0, 1), beforeEnd = held(y * end.x - x * end.y + 0.5f, 0, 1);
        // Up to half a turn a pixel must be in both half planes, beyond that one of them is
        // enough. A quarter has the upper right where both meet; three quarters have the right
        // half and the lower half together.
        return amount <= 0.5f ? larger(afterStart + beforeEnd - 1, Floats{})
                              : smaller(afterStart + beforeEnd, every(1.f));
    }

private:
    float amount, way;
    Vec2 end;
};

// The way from a pixel of the target to the place in the picture that it shows.
Affine toSource(const PaintCommand &command)
{
    const Picture &source = *command.picture;
    const Rect &part = command.part;
    const float perX = part.w * float(source.width()) / (2 * command.half.x);
    const float perY = part.h * float(source.height()) / (2 * command.half.y);
    const Affine fromLocal{perX,
                           0,
                           0,
                           -perY,
                           part.x * float(source.width()) + command.half.x * perX - 0.5f,
                           (1 - part.y - part.h) * float(source.height()) + command.half.y * perY - 0.5f};
    return fromLocal * command.toLocal * Affine{1, 0, 0, 1, 0.5f, 0.5f};
}

// Drawn in its own size, a picture's pixels are copied, not mixed.
bool isExact(const Affine &toSource)
{
    return toSource.upright() && std::abs(toSource.xx - 1) < 1e-4f && std::abs(toSource.yy - 1) < 1e-4f;
}

[[gnu::flatten]] void copyPicture(Picture &target, const PixelBox &area, const PaintCommand &command,
                                  const Affine &toSource)
{
    const Picture &source = *command.picture;
    const int shift = int(std::lround(toSource.dx)), down = int(std::lround(toSource.dy));
    // Columns that the source doesn't have are left unpainted: with a shift of -10 painting starts
    // at 10. Rows are held at the border instead.
    const int from = std::max(area.left, -shift), to = std::min(area.right, source.width() - shift);
    for (int y = area.top; y < area.bottom && from < to; ++y) {
        const uint32_t *pixels = source.row(std::clamp(y + down, 0, source.height() - 1));
        if (command.isOpaque)
            std::copy(pixels + from + shift, pixels + to + shift, target.row(y) + from);
        else
            changeRow(target.row(y), from, to, [&](int x, Pixels below) {
                return over(below, loadFirst(pixels + x + shift, std::min(Lanes, to - x)));
            });
    }
}

// So that what a group of pixels shows lies in one stretch.
bool isScaled(const Affine &toSource)
{
    // Below 2, the pixels of a group fit the two groups of a Stretch. With 8 lanes, 7 steps lead
    // less than 14 on, so the first pixel is at most 14 after the start and its neighbour 15.
    return toSource.upright() && toSource.xx > 0 && toSource.xx < 2 && toSource.yy > 0;
}

// Down the picture the way from one row to the next goes by quarters: each is the mean of four, some of them
// the first of the two and some the second. That is far quicker than to mix them by exact parts.
[[gnu::flatten]] void scalePicture(Picture &target, const PixelBox &area, const PaintCommand &command,
                                   const Affine &toSource)
{
    // The area may be no wider than TileWidth, for the arrays below have no more room.
    constexpr int Groups = TileWidth / Lanes;
    const Picture &source = *command.picture;
    const int width = source.width(), last = source.height() - 1;
    const int groups = (area.right - area.left + Lanes - 1) / Lanes;
    const Vec2 from = toSource({float(area.left), float(area.top)}),
               to = toSource({float(area.right), float(area.bottom)});
    prefetch(source,
             PixelBox{int(from.x), int(from.y), int(to.x) + 16, int(to.y) + 2}.cut({0, 0, width, last + 1}));
    prefetch(target, area);
    // The picture is upright, so its columns fall alike in each row and are reckoned once for the
    // whole area.
    Between columns[Groups];
    for (int i = 0; i < groups; ++i)
        columns[i] = Between::of(mapped(toSource, float(area.left + i * Lanes), 0).x, width);
    Pixels rows[2][Groups], *upper = rows[0], *lower = rows[1];
    const auto scale = [&](int y, Pixels *row) {
        for (int i = 0; i < groups; ++i)
            row[i] = Stretch(source, columns[i].first[0], y).at(columns[i]);
    };
    // -2 is neither a row nor the one before row 0, so the first round scales both rows afresh.
    for (int y = area.top, known = -2; y < area.bottom; ++y) {
        // Place 5.3 becomes 21 quarters: row 5 and one quarter. Of the four below, three then take
        // the upper row and one the lower.
        const int quarters = int(clamp(toSource.yy * float(y) + toSource.dy, 0, float(last)) * 4 + 0.5f),
                  row = quarters / 4;
        if (row != known) {
            // Going on by one row, the former lower row is now the upper, and just one new row has
            // to be scaled. After a larger step both are.
            row == known + 1 ? std::swap(upper, lower) : scale(row, upper);
            scale(std::min(row + 1, last), lower);
            known = row;
        }
        const auto rowOf = [&](int one) { return (quarters % 4 + one) / 4 ? lower : upper; };
        const Pixels *const four[] = {rowOf(0), rowOf(1), rowOf(2), rowOf(3)};
        const auto pixels = [&](int x) {
            const size_t i = size_t(x - area.left) / Lanes;
            return average(average(four[0][i], four[1][i]), average(four[2][i], four[3][i]));
        };
        if (command.isOpaque)
            fillRow(target.row(y), area.left, area.right, pixels);
        else
            changeRow(target.row(y), area.left, area.right,
                      [&](int x, Pixels below) { return over(below, pixels(x)); });
    }
}

// The pixels of an upright box, whose edges lie between them. Its bounds may reach one further.
PixelBox squareOf(const PaintCommand &box)
{
    const Affine toPixels = box.toLocal.inverse();
    const Vec2 half{std::abs(box.half.x * toPixels.xx), std::abs(box.half.y * toPixels.yy)};
    // Rounds to the nearest line between pixels, so a pixel belongs to the box when its middle
    // does: an edge at 3.4 keeps pixel 3, one at 3.6 starts with pixel 4.
    const auto whole = [](float at) { return int(std::floor(clamp(at, -1e6f, 1e6f) + 0.5f)); };
    return {whole(toPixels.dx - half.x), whole(toPixels.dy - half.y), whole(toPixels.dx + half.x),
            whole(toPixels.dy + half.y)};
}

// Tries the quick ways first and otherwise samples each pixel, then applies grey, tint and cover
// in that order.
[[gnu::flatten]] void paintPicture(Picture &target, const PixelBox &area, const PaintCommand &command)
{
    const Coverage coverage(command);
    const Sweep sweep(command);
    Affine place = toSource(command);
    const bool isPlain = command.top == Color{} && !command.grey;
    // Copying and scaling know neither tint, grey, sweep nor partial cover. They are open to a
    // plain, whole picture that is either square and upright, or covers this area completely.
    if (isPlain && sweep.isWhole()) {
        const bool isSquare = command.radius == 0 && command.toLocal.upright();
        if (isSquare || coverage.surrounds(area)) {
            const PixelBox inner = area.cut(squareOf(command));
            if (isExact(place))
                return copyPicture(target, inner, command, place);
            if (isScaled(place))
                return scalePicture(target, inner, command, place);
        }
    }
    // Still drawn in its own size, but with round corners, a tint or a sweep. Whole offsets put
    // the samples on the pixels themselves, so it looks as sharp as a copy.
    if (isExact(place))
        place.dx = std::round(place.dx), place.dy = std::round(place.dy);
    for (int y = area.top; y < area.bottom; ++y)
        changeRow(target.row(y), area.left, area.right, [&](int x, Pixels below) {
            const Vec2s local = coverage.local(x, y);
            Ints covered = coverage.at(local);
            if (!sweep.isWhole())
                covered = toInts(toFloats(covered) * sweep.at(local));
            // Saves the sampling, by far the dearest step, where nothing of the group would show.
            if (!any(covered > 0))
                return below;
            Pixels pixels = sample(*command.picture, mapped(place, float(x), float(y)));
            if (command.grey)
                pixels = greyed(pixels);
            if (!isPlain)
                pixels = tinted(pixels, command.top);
            return over(below, scaled(pixels, covered));
        });
}

// Collects how much of each pixel lies to the right of the polygon's edges; summed up along a row this gives
// the part of each pixel that the polygon covers.
class EdgeSums {
public:
    // Two more columns than the polygon touches: addInRow() hands the rest of an edge to the pixel
    // after it, which must still be in the row.
    EdgeSums(float left, float right, int top, int bottom)
        : left_(int(std::floor(left))), top_(top), width_(int(std::ceil(right)) - left_ + 2),
          height_(bottom - top), sums_(size_t(width_) * height_)
    {
    }

    void add(Vec2 from, Vec2 to)
    {
        // A level edge changes no cover along a row, and its slope would divide by zero.
        if (from.y == to.y)
            return;
        // Edges that go down add and those that go up subtract. In a closed polygon they cancel
        // out to the right of it, so the sum returns to 0.
        const float direction = from.y < to.y ? 1.0f : -1.0f;
        if (from.y > to.y)
            std::swap(from, to);
        const float slope = (to.x - from.x) / (to.y - from.y);
        const int first = std::max(int(std::floor(from.y)), top_);
        const int last = std::min(int(std::ceil(to.y)), top_ + height_);
        for (int y = first; y < last; ++y) {
            const float upper = std::max(float(y), from.y), lower = std::min(float(y + 1), to.y);
            const float x0 = from.x + (upper - from.y) * slope - float(left_);
            const float x1 = from.x + (lower - from.y) * slope - float(left_);
            addInRow(&sums_[size_t(y - top_) * width_], std::min(x0, x1), std::max(x0, x1),
                     (lower - upper) * direction);
        }
    }

    // Moved back by left_, so that it is indexed with the target's own x. Valid indices run from
    // left() up to the width of the sums.
    const float *row(int y) const { return &sums_[size_t(y - top_) * width_] - left_; }
    int left() const { return left_; }

private:
    // An edge that crosses this row between x0 and x1 and is `height` tall there.
    void addInRow(float *row, float x0, float x1, float height) const
    {
        float before = 0; // the part of the height that was given away up to here
        const int last = std::min(int(x1), width_ - 2);
        for (int x = std::max(int(x0), 0); x <= last; ++x) {
            const float from = std::max(x0, float(x)), to = std::min(x1, float(x + 1));
            const float share = x1 > x0 ? (to - from) / (x1 - x0) * height : height;
            // The part of this pixel to the right of the edge. An upright edge at 2.25 through a
            // whole row puts 0.75 into pixel 2 and hands 0.25 to pixel 3, so the sum is 0.75 there
            // and 1 from then on.
            const float inPixel = share * (float(x + 1) - (from + to) / 2);
            row[x] += inPixel + before;
            before = share - inPixel;
        }
        row[last + 1] += before;
    }

    int left_, top_, width_, height_;
    std::vector<float> sums_;
};

void paintPolygon(Picture &target, const PixelBox &area, const PaintCommand &command,
                  std::span<const Vec2> corners)
{
    const auto [left, right] = std::ranges::minmax(corners, {}, &Vec2::x);
    const auto [top, bottom] = std::ranges::minmax(corners, {}, &Vec2::y);
    EdgeSums sums(left.x, right.x, area.top, area.bottom);
    for (size_t i = 0; i < corners.size(); ++i)
        sums.add(corners[i], corners[(i + 1) % corners.size()]);

    const Ramp ramp(command);
    for (int y = area.top; y < area.bottom; ++y) {
        const float *change = sums.row(y);
        const Floats height = every((bottom.y - float(y) - 0.5f) / std::max(bottom.y - top.y, 1.0f));
        float covered = 0;
        // The sum must begin at the polygon's left end, even when the area starts further right:
        // the edges passed by decide whether its first pixel is inside.
        for (int x = sums.left(); x < area.left; ++x)
            covered += change[x];
        changeRow(target.row(y), area.left, area.right, [&](int x, Pixels below) {
            float parts[Lanes] = {};
            // `covered` runs on from group to group, which relies on their being visited once
            // each, from left to right.
            for (int i = 0; i < std::min(Lanes, area.right - x); ++i)
                parts[i] = covered += change[x + i];
            // Corners may go round either way, and one of them gives negative sums, hence the
            // absolute value. Where the outline winds twice the sum passes 1 and is held.
            const Ints part = toInts(held(absolute(load<Floats>(parts)), 0, 1) * 256 + 0.5f);
            return over(below, scaled(ramp.at(height, x, y), part));
        });
    }
}

// Twice the area of the triangle that the point forms with the edge; positive on the edge's inner side.
float side(Vec2 from, Vec2 to, Vec2 p)
{
    return (to.x - from.x) * (p.y - from.y) - (to.y - from.y) * (p.x - from.x);
}

// One side of a triangle, which lies to its inner side.
struct Edge {
    Vec2 from, to;

    // Leaves of a row what is inside, or a little more.
    void cut(float middle, float &first, float &end) const
    {
        // A level edge has rise 0; the place is then of no use, and neither branch takes it. The
        // one pixel of slack is made up for by isInside(), which decides exactly.
        const float rise = to.y - from.y, at = from.x + (to.x - from.x) * (middle - from.y) / rise;
        if (rise > 0)
            end = std::min(end, at + 1);
        else if (rise < 0)
            first = std::max(first, at - 1);
    }
    // As `side`, for the pixels from `x` on. Reckoned from the same end for both triangles that share the
    // edge, or a pixel might belong to none.
    Floats sides(int x, float middle) const
    {
        const bool isUp = to.y < from.y;
        const Vec2 low = isUp ? to : from, high = isUp ? from : to;
        const Floats side =
            (high.x - low.x) * (middle - low.y) - (high.y - low.y) * (toFloats(Lane + x) + (0.5f - low.x));
        return isUp ? -side : side;
    }
    // A pixel on the very edge belongs to one of the two triangles that share it.
    Ints isInside(Floats side) const
    {
        // Two neighbours, both turned the same way round, run along their common edge in opposite
        // directions. The rule is true for exactly one of the two, so the pixel is painted neither
        // twice nor left out.
        const bool ownsEdge = to.y < from.y || (to.y == from.y && to.x > from.x);
        return ownsEdge ? side >= 0 : side > 0;
    }
};

// What the corners a, b, c give to some pixels, each by its share.
struct Blend {
    const PaintVertex &a, &b, &c;
    Floats ofA, ofB, ofC;
    float all;

    // Each share is twice the area opposite its corner, and inside the triangle they add up to
    // `all`. On corner a itself the shares are `all`, 0 and 0, which gives a's value.
    Floats operator()(auto of) const { return (ofA * of(a) + ofB * of(b) + ofC * of(c)) * (1 / all); }
};

Pixels colorOf(const Blend &blend, const Picture *texture)
{
    // Without a texture each channel counts as 255, which leaves the corner colours as they are.
    Pixels texels = ~Pixels{};
    if (texture)
        texels = sample(*texture,
                        {blend([](auto &v) { return v.part.x; }) * float(texture->width()) - 0.5f,
                         (1 - blend([](auto &v) { return v.part.y; })) * float(texture->height()) - 0.5f});
    const Floats alpha = blend([](auto &v) { return float(v.color.a); });
    const auto channel = [&](int shift, Floats value) {
        const Floats share = toFloats(Ints(texels >> shift & 255)) * (1.f / 255);
        // Rounding may lift a colour a little above its alpha; over() would then carry into the
        // next channel, so alpha is the limit.
        return Pixels(toInts(smaller(value, alpha) * share + 0.5f)) << shift;
    };
    // Corner colours aren't multiplied by their alpha yet. They are blended first and multiplied
    // after, by the blended alpha.
    const auto colored = [&](int shift, auto of) { return channel(shift, blend(of) * alpha * (1.f / 255)); };
    return channel(24, alpha) | colored(16, [](auto &v) { return float(v.color.r); }) |
           colored(8, [](auto &v) { return float(v.color.g); }) |
           colored(0, [](auto &v) { return float(v.color.b); });
}

[[gnu::flatten]] void paintTriangle(Picture &target, const PixelBox &area, PaintVertex a, PaintVertex b,
                                    PaintVertex c, const Picture *texture)
{
    float size = side(a.position, b.position, c.position);
    // Without an area there is nothing to paint, and the blend would divide by it.
    if (size == 0)
        return;
    // Edge takes the inner side to be the positive one. Swapping two corners turns the triangle
    // round without changing its shape.
    if (size < 0) {
        std::swap(b, c);
        size = -size;
    }
    const auto [left, right] = std::minmax({a.position.x, b.position.x, c.position.x});
    const auto [top, bottom] = std::minmax({a.position.y, b.position.y, c.position.y});
    const PixelBox box = area.cut({int(left), int(top), int(right) + 1, int(bottom) + 1});
    const Edge pastA{b.position, c.position}, pastB{c.position, a.position}, pastC{a.position, b.position};
    for (int y = box.top; y < box.bottom; ++y) {
        const float middle = float(y) + 0.5f;
        float first = float(box.left), end = float(box.right);
        for (const Edge &edge : {pastA, pastB, pastC})
            edge.cut(middle, first, end);
        if (!(first < end))
            continue;
        changeRow(target.row(y), int(first), int(end), [&](int x, Pixels below) {
            const Floats ofA = pastA.sides(x, middle), ofB = pastB.sides(x, middle),
                         ofC = pastC.sides(x, middle);
            const Ints inside = pastA.isInside(ofA) & pastB.isInside(ofB) & pastC.isInside(ofC);
            if (!any(inside))
                return below;
            return inside ? over(below, colorOf({a, b, c, ofA, ofB, ofC, size}, texture)) : below;
        });
    }
}

[[gnu::flatten]] void paintGlyph(Picture &target, const PixelBox &area, const PlacedGlyph &placed,
                                 const PaintCommand &text)
{
    const Glyph &glyph = *placed.glyph;
    const PixelBox box = area.cut({placed.x, placed.y, placed.x + glyph.width, placed.y + glyph.height});
    if (box.empty())
        return;
    const Pixels head = Pixels{} + toPixel(placed.color), foot = Pixels{} + toPixel(text.bottom);
    Pixels color = head;
    const float line = float(placed.y - glyph.top);
    for (int y = box.top; y < box.bottom; ++y) {
        if (text.bottom.a > 0) {
            // From the base line up: with a reach of 20 a capital is 15 pixels tall, so the row 15
            // above the line has the full head colour and the line itself the foot. Parts below
            // the line stay at the foot colour.
            const float height = (line - float(y)) / (0.75f * text.reach); // a capital has 1
            color = mix(foot, head, Ints{} + int(clamp(height, 0, 1) * 256));
        }
        const uint8_t *coverage = &glyph.coverage[size_t(y - placed.y) * glyph.width];
        changeRow(target.row(y), box.left, box.right, [&](int x, Pixels below) {
            const Ints part = loadFirst(coverage + (x - placed.x), std::min(Lanes, box.right - x));
            // Stretches 0 to 255 onto the 0 to 256 that scaled() expects: 127 stays, 128 becomes
            // 129 and 255 becomes 256, so full cover loses nothing.
            return over(below, scaled(color, part + (part >> 7)));
        });
    }
}

}

PixelBox PixelBox::with(const PixelBox &other) const
{
    // Lets a union start from an empty box, whose edges would otherwise be drawn into it.
    if (empty())
        return other;
    return {std::min(left, other.left), std::min(top, other.top), std::max(right, other.right),
            std::max(bottom, other.bottom)};
}

// The inner map is applied first, so its offset goes through the outer one as well.
Affine Affine::operator*(const Affine &inner) const
{
    const Vec2 moved = (*this)({inner.dx, inner.dy});
    return {xx * inner.xx + xy * inner.yx,
            xx * inner.xy + xy * inner.yy,
            yx * inner.xx + yy * inner.yx,
            yx * inner.xy + yy * inner.yy,
            moved.x,
            moved.y};
}

// Undoes the turn first and then the offset as seen through it: for p * 2 + 6 that is p * 0.5 - 3.
// A map that flattens everything has size 0 and can't be inverted.
Affine Affine::inverse() const
{
    const float size = xx * yy - xy * yx;
    const Affine turned{yy / size, -xy / size, -yx / size, xx / size, 0, 0};
    const Vec2 back = turned({dx, dy});
    return {turned.xx, turned.xy, turned.yx, turned.yy, -back.x, -back.y};
}

// Says yes just when the command is opaque all over the area, its soft edges included. The cheap
// tests on colours and bounds come before the one that maps the corners.
bool hides(const PaintCommand &command, const PixelBox &area)
{
    const PixelBox &bounds = command.bounds;
    const bool isSolid =
        command.kind == PaintCommand::Kind::Box || (command.isOpaque && std::abs(command.sweep) >= 1);
    if (!isSolid || command.top.a < 255 || command.bottom.a < 255 || bounds.left > area.left ||
        bounds.top > area.top || bounds.right < area.right || bounds.bottom < area.bottom)
        return false;
    return Coverage(command).surrounds(area);
}

void paint(Picture &target, const PixelBox &area, const PaintCommand &command, const PaintLists &lists)
{
    const PixelBox part = area.cut(command.bounds);
    if (part.empty())
        return;
    switch (command.kind) {
    case PaintCommand::Kind::Box:
    case PaintCommand::Kind::Ring:
    case PaintCommand::Kind::Soft:
        return paintBox(target, part, command);
    case PaintCommand::Kind::Picture:
        return paintPicture(target, part, command);
    case PaintCommand::Kind::Polygon:
        return paintPolygon(target, part, command,
                            std::span(lists.points).subspan(command.first, command.count));
    case PaintCommand::Kind::Triangles:
        // Corners left over after the last full three are ignored: a count of 7 paints two
        // triangles.
        for (uint32_t i = command.first; i + 2 < command.first + command.count; i += 3)
            paintTriangle(target, part, lists.vertices[i], lists.vertices[i + 1], lists.vertices[i + 2],
                          command.picture);
        return;
    case PaintCommand::Kind::Text:
        for (uint32_t i = 0; i < command.count; ++i)
            paintGlyph(target, part, lists.glyphs[command.first + i], command);
        return;
    }
}
