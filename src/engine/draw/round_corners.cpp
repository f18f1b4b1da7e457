/*
 * Takes a character's outline apart into contours of cubic curves, cuts back both sides of each
 * corner that is sharp enough, and builds a new outline with the gaps bridged by a curve or a
 * straight bevel. FreeType's decomposition feeds a reader, whose contours go to a writer that
 * collects points, tags and contour ends for all of them in the layout FreeType wants. Lengths and
 * cuts are in the outline's units throughout. Only when the new outline has been allocated does it
 * take the place of the caller's.
 */
#include "engine/draw/round_corners.h"

#include "engine/math/vector.h"
#include <algorithm>
#include <cmath>
#include <vector>

namespace {

constexpr Vec2 between(Vec2 a, Vec2 b, float part)
{
    return a + (b - a) * part;
}

// A piece of a contour: its ends, and the points to which it leaves the one and from which it reaches the
// other.
struct Curve {
    Vec2 from, leaving, reaching, to;
    bool isLine = false; // written as one: a curve takes its outline four times as long

    static Curve line(Vec2 from, Vec2 to)
    {
        return {from, between(from, to, 1 / 3.f), between(from, to, 2 / 3.f), to, true};
    }
    float length() const // near enough
    {
        // The chord is shorter than the curve and the way over its control points is longer, so
        // their mean lies between. For a straight line both are the same.
        const float way =
            (leaving - from).length() + (reaching - leaving).length() + (to - reaching).length();
        return ((to - from).length() + way) / 2;
    }
    // A control point may lie on the curve's start and then gives no direction; the chord stands
    // in for it.
    Vec2 firstWay() const { return leaving == from ? to - from : leaving - from; }
    Curve reversed() const { return {to, reaching, leaving, from, isLine}; }
    Curve after(float part) const
    {
        // De Casteljau's construction: the points found on the way are the control points of what
        // remains behind `part`.
        const Vec2 a = between(from, leaving, part), b = between(leaving, reaching, part),
                   c = between(reaching, to, part);
        const Vec2 ab = between(a, b, part), bc = between(b, c, part);
        return {between(ab, bc, part), bc, c, to, isLine};
    }
    // Without so much of its length at its ends.
    Curve shortened(float atStart, float atEnd) const
    {
        // Length is taken as if it grew evenly along the curve. Of 100 units with cuts of 20 and
        // 40, the first takes 0.2 of the whole and the second 40 / 80 = 0.5 of the rest.
        const float whole = length();
        const Curve rest = after(atStart / whole);
        return rest.reversed().after(std::min(atEnd / (whole - atStart), 1.f)).reversed();
    }
};

using Contour = std::vector<Curve>;

struct Reader {
    std::vector<Contour> contours;
    Vec2 at;

    static Vec2 point(const FT_Vector *point) { return {float(point->x), float(point->y)}; }
    int add(const Curve &curve)
    {
        // A curve without length has no direction to measure a corner by, and would be divided by
        // its length later.
        if (curve.length() > 0)
            contours.back().push_back(curve);
        at = curve.to;
        return 0;
    }
};

std::vector<Contour> contoursOf(FT_Outline &outline)
{
    Reader reader;
    FT_Outline_Funcs functions{};
    // Zero from each of these functions tells FreeType to go on.
    functions.move_to = [](const FT_Vector *to, void *user) {
        auto &reader = *static_cast<Reader *>(user);
        reader.contours.emplace_back();
        reader.at = Reader::point(to);
        return 0;
    };
    functions.line_to = [](const FT_Vector *to, void *user) {
        auto &reader = *static_cast<Reader *>(user);
        return reader.add(Curve::line(reader.at, Reader::point(to)));
    };
    functions.conic_to = [](const FT_Vector *past, const FT_Vector *to, void *user) {
        auto &reader = *static_cast<Reader *>(user);
        const Vec2 middle = Reader::point(past), end = Reader::point(to);
        // The same curve written as a cubic: with ends at 0 and 60 and the middle at 30, its
        // control points are 20 and 40.
        return reader.add(
            {reader.at, between(reader.at, middle, 2 / 3.f), between(end, middle, 2 / 3.f), end});
    };
    functions.cubic_to = [](const FT_Vector *leaving, const FT_Vector *reaching, const FT_Vector *to,
                            void *user) {
        auto &reader = *static_cast<Reader *>(user);
        return reader.add({reader.at, Reader::point(leaving), Reader::point(reaching), Reader::point(to)});
    };
    FT_Outline_Decompose(&outline, &functions, &reader);
    std::erase_if(reader.contours, [](const Contour &contour) { return contour.empty(); });
    return std::move(reader.contours);
}

// How much a corner takes of both its sides. A stroke's end, which has two of them, becomes a half circle.
struct CornerCuts {
    float outer, inner;
    bool areBevels;
};

float cut(const Curve &before, const Curve &behind, const CornerCuts &corners, bool inkIsLeft)
{
    constexpr float Corner = 0.4f; // what turns less, in radians, is a bend
    // Reversing the curve makes its last direction its first, which then points backwards; hence
    // the -1.
    const Vec2 in = before.reversed().firstWay() * -1, out = behind.firstWay();
    // The signed angle between both directions, positive to the left. With the ink on the left, a
    // left turn is an outer corner.
    const float left = std::atan2(in.x * out.y - in.y * out.x, in.x * out.x + in.y * out.y);
    const float turn = inkIsLeft ? left : -left;
    const float wanted = turn > Corner ? corners.outer : turn < -Corner ? corners.inner : 0;
    // Half a side at most, so that the cuts at both its ends can't overlap. At an em of 1000 an
    // outer corner wants 60, but a stroke's end 80 wide gives 40 to each of its two corners.
    return std::min({wanted, before.length() / 2, behind.length() / 2});
}

struct Writer {
    std::vector<FT_Vector> points;
    std::vector<char> tags;
    std::vector<short> ends;

    void add(Vec2 point, char tag)
    {
        points.push_back({std::lround(point.x), std::lround(point.y)});
        tags.push_back(tag);
    }
    void add(const Contour &contour, const CornerCuts &corners, bool inkIsLeft)
    {
        const size_t count = contour.size();
        std::vector<float> cuts; // at the start of each curve
        // The contour is closed, so the curve before the first is the last.
        for (size_t i = 0; i < count; ++i)
            cuts.push_back(cut(contour[(i + count - 1) % count], contour[i], corners, inkIsLeft));
        for (size_t i = 0; i < count; ++i) {
            const size_t next = (i + 1) % count;
            const Curve curve = contour[i].shortened(cuts[i], cuts[next]);
            add(curve.from, FT_CURVE_TAG_ON);
            if (!curve.isLine) {
                add(curve.leaving, FT_CURVE_TAG_CUBIC);
                add(curve.reaching, FT_CURVE_TAG_CUBIC);
            }
            add(curve.to, FT_CURVE_TAG_ON);
            // The old corner becomes the control point of a curve to the next start; behind the
            // last curve that is the contour's first point. A bevel needs no point, as two
            // neighbours on the outline are joined by a line.
            if (cuts[next] > 0 && !corners.areBevels)
                add(contour[next].from, FT_CURVE_TAG_CONIC);
        }
        // The index of the contour's last point, counted through all contours.
        ends.push_back(short(points.size() - 1));
    }
};

}

void roundCorners(FT_Library library, FT_Outline &outline, float em, bool isForStroker)
{
    const CornerCuts corners =
        isForStroker ? CornerCuts{0.036f * em, 0, true} : CornerCuts{0.06f * em, 0.02f * em, false};
    // Holes run the other way round than outer contours, so the ink is on the same side of both
    // and one answer serves them all.
    const bool inkIsLeft = FT_Outline_Get_Orientation(&outline) == FT_ORIENTATION_FILL_LEFT;
    Writer writer;
    for (const Contour &contour : contoursOf(outline))
        writer.add(contour, corners, inkIsLeft);
    FT_Outline rounded;
    // On failure the caller's outline stays as it was.
    if (FT_Outline_New(library, FT_UInt(writer.points.size()), FT_Int(writer.ends.size()), &rounded))
        return;
    std::ranges::copy(writer.points, rounded.points);
    std::ranges::copy(writer.tags, rounded.tags);
    std::ranges::copy(writer.ends, rounded.contours);
    // Now `rounded` holds the former outline, and that is what gets released.
    std::swap(outline, rounded);
    FT_Outline_Done(library, &rounded);
}
