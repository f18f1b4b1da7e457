#include "engine/draw/raster.h"

#include "engine/draw/glyphs.h"
#include "engine/draw/picture.h"
#include "engine/draw/pixels.h"
#include <algorithm>
#include <cstring>

namespace {

// Widens what lies between two colours into a fine pattern: dark gradients would show as bands otherwise.
constexpr uint8_t Thresholds[4][4] = {
    {8, 136, 40, 168}, {200, 72, 232, 104}, {56, 184, 24, 152}, {248, 120, 216, 88}};

struct Ramp {
    uint32_t top, bottom;

    explicit Ramp(const PaintCommand &command) : top(toPixel(command.top)), bottom(toPixel(command.bottom)) {}
    bool plain() const { return top == bottom; }
    uint32_t at(float height, int x, int y) const // 0 at the bottom, 1 at the top
    {
        return plain() ? top
                       : mix(bottom, top, uint32_t(clamp(height, 0, 1) * 256), Thresholds[y & 3][x & 3]);
    }
};

// How far outside the rounded box a point lies; negative inside.
float distanceTo(Vec2 half, float radius, Vec2 p)
{
    const float x = std::abs(p.x) - half.x + radius, y = std::abs(p.y) - half.y + radius;
    if (x <= 0 || y <= 0)
        return std::max(x, y) - radius;
    return std::sqrt(x * x + y * y) - radius;
}

// Half the width of the part of this row that lies at least `depth` inside the rounded box; negative when
// none does.
float halfSpan(const PaintCommand &box, float depth, float y)
{
    const Vec2 half{box.half.x - depth, box.half.y - depth};
    const float radius = std::max(box.radius - depth, 0.0f), above = std::abs(y) - half.y + radius;
    if (half.x <= 0 || above > radius + 1e-3f)
        return -1;
    return above <= 0 ? half.x : half.x - radius + std::sqrt(std::max(radius * radius - above * above, 0.0f));
}

// How much of a pixel is painted, from 0 to 256, by its distance from the box's edge.
class Coverage {
public:
    explicit Coverage(const PaintCommand &box) : box_(box), reach_(box.reach * box.pixels) {}

    uint32_t at(float distance) const
    {
        distance *= box_.pixels;
        float part = clamp(0.5f - distance, 0, 1);
        if (box_.kind == PaintCommand::Kind::Ring) {
            part *= clamp(0.5f + distance + reach_, 0, 1);
        } else if (box_.kind == PaintCommand::Kind::Soft) {
            const float t = clamp(0.5f - distance / (2 * reach_), 0, 1);
            part = t * t * (3 - 2 * t);
        }
        return uint32_t(part * 256 + 0.5f);
    }
    uint32_t operator()(Vec2 p) const { return at(distanceTo(box_.half, box_.radius, p)); }

    // From this depth on it changes no more.
    float evenDepth() const
    {
        const float pixel = 1 / box_.pixels;
        if (box_.kind == PaintCommand::Kind::Soft)
            return box_.reach;
        return box_.kind == PaintCommand::Kind::Ring ? box_.reach + pixel / 2 : pixel / 2;
    }

private:
    const PaintCommand &box_;
    float reach_;
};

// Pixels of a row that are covered alike. Only the rest of an upright box needs a look at each pixel.
struct EvenSpan {
    int from, to;
    uint32_t coverage;
};

EvenSpan evenSpan(const PaintCommand &box, const Coverage &coverage, float localY, const PixelBox &area)
{
    // Where the upper or lower edge is the nearest one, the distance to it is the same for all.
    const float depth = std::min(box.half.y - std::abs(localY), coverage.evenDepth());
    const float half = halfSpan(box, depth, localY) / std::abs(box.toLocal.xx);
    if (half < 0)
        return {area.right, area.right, 0};
    const float center = -box.toLocal.dx / box.toLocal.xx;
    const int from = std::clamp(int(std::ceil(center - half - 0.5f)), area.left, area.right);
    return {from, std::clamp(int(std::floor(center + half - 0.5f)) + 1, from, area.right),
            coverage.at(-depth)};
}

void fillSpan(uint32_t *row, const EvenSpan &span, const Ramp &ramp, float height, int y)
{
    if (span.coverage == 0)
        return;
    uint32_t colors[4];
    for (int x = 0; x < 4; ++x)
        colors[x] = scaled(ramp.at(height, x, y), span.coverage);
    if (alphaOf(ramp.top) == 255 && alphaOf(ramp.bottom) == 255 && span.coverage == 256) {
        const uint32_t four[4] = {colors[span.from & 3], colors[(span.from + 1) & 3],
                                  colors[(span.from + 2) & 3], colors[(span.from + 3) & 3]};
        int x = span.from;
        for (; x + 4 <= span.to; x += 4)
            std::memcpy(row + x, four, sizeof four);
        std::copy_n(four, span.to - x, row + x);
    } else {
        for (int x = span.from; x < span.to; ++x)
            row[x] = over(row[x], colors[x & 3]);
    }
}

void paintBox(Picture &target, const PixelBox &area, const PaintCommand &box)
{
    const Ramp ramp(box);
    const Coverage coverage(box);
    for (int y = area.top; y < area.bottom; ++y) {
        uint32_t *row = target.row(y);
        const auto paintEach = [&](int from, int to) {
            for (int x = from; x < to; ++x) {
                const Vec2 p = box.toLocal({float(x) + 0.5f, float(y) + 0.5f});
                if (const uint32_t part = coverage(p))
                    row[x] = over(row[x], scaled(ramp.at(0.5f + p.y / (2 * box.half.y), x, y), part));
            }
        };
        if (!box.toLocal.upright()) {
            paintEach(area.left, area.right);
            continue;
        }
        const float localY = box.toLocal({0, float(y) + 0.5f}).y;
        const EvenSpan even = evenSpan(box, coverage, localY, area);
        paintEach(area.left, even.from);
        fillSpan(row, even, ramp, 0.5f + localY / (2 * box.half.y), y);
        paintEach(even.to, area.right);
    }
}

// Colour between four pixels; positions count from the middle of the first one.
uint32_t sample(const Picture &picture, float x, float y)
{
    const int fixedX = int(clamp(x, 0, float(picture.width() - 1)) * 256);
    const int fixedY = int(clamp(y, 0, float(picture.height() - 1)) * 256);
    const int left = fixedX >> 8, right = std::min(left + 1, picture.width() - 1);
    const uint32_t *upper = picture.row(fixedY >> 8);
    const uint32_t *lower = picture.row(std::min((fixedY >> 8) + 1, picture.height() - 1));
    const uint32_t across = fixedX & 255, down = fixedY & 255;
    return mix(mix(upper[left], upper[right], across, 128), mix(lower[left], lower[right], across, 128), down,
               128);
}

uint32_t tinted(uint32_t pixel, Color tint)
{
    const uint32_t alpha = tint.a;
    const auto part = [&](int shift, uint32_t by) {
        return ((pixel >> shift & 255) * by * alpha / (255 * 255)) << shift;
    };
    return part(24, 255) | part(16, tint.r) | part(8, tint.g) | part(0, tint.b);
}

uint32_t greyed(uint32_t pixel)
{
    const uint32_t light = ((pixel >> 16 & 255) * 77 + (pixel >> 8 & 255) * 150 + (pixel & 255) * 29) >> 8;
    return (pixel & 0xFF000000) | light * 0x010101;
}

// Whether the direction from the middle lies in the part of the turn that is shown, with a soft edge.
float sweepCoverage(const PaintCommand &command, Vec2 p)
{
    const float amount = std::abs(command.sweep);
    if (amount >= 1)
        return 1;
    float turn = std::atan2(command.sweep < 0 ? -p.x : p.x, p.y) / (2 * Pi);
    turn = turn < 0 ? turn + 1 : turn;
    const float arc = 2 * Pi * std::max(p.length() * command.pixels, 0.5f); // pixels in a turn, out here
    return clamp((amount - turn) * arc + 0.5f, 0, 1) * clamp(turn * arc + 0.5f, 0, 1);
}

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

void copySpan(uint32_t *row, int from, int to, const Picture &source, const Affine &toSource, int y)
{
    const int shift = int(std::lround(toSource.dx));
    const uint32_t *pixels =
        source.row(std::clamp(int(std::lround(toSource.dy)) + y, 0, source.height() - 1));
    from = std::max(from, -shift);
    to = std::min(to, source.width() - shift);
    for (int x = from; x < to; ++x) {
        const uint32_t pixel = pixels[x + shift];
        row[x] = alphaOf(pixel) == 255 ? pixel : over(row[x], pixel); // most are; reading the row costs more
    }
}

void paintPicture(Picture &target, const PixelBox &area, const PaintCommand &command)
{
    const Picture &source = *command.picture;
    const Coverage coverage(command);
    const Affine place = toSource(command);
    const bool whole = command.sweep >= 1, plain = command.top == Color{} && !command.grey;
    const bool copied = isExact(place) && plain && whole;
    for (int y = area.top; y < area.bottom; ++y) {
        uint32_t *row = target.row(y);
        const auto paintEach = [&](int from, int to, bool isEven) {
            for (int x = from; x < to; ++x) {
                const Vec2 at = place({float(x), float(y)});
                const Vec2 local = command.toLocal({float(x) + 0.5f, float(y) + 0.5f});
                uint32_t covered = isEven ? 256 : coverage(local);
                if (!whole)
                    covered = uint32_t(float(covered) * sweepCoverage(command, local));
                if (!covered)
                    continue;
                uint32_t pixel = sample(source, at.x, at.y);
                if (command.grey)
                    pixel = greyed(pixel);
                if (!plain)
                    pixel = tinted(pixel, command.top);
                row[x] = over(row[x], covered == 256 ? pixel : scaled(pixel, covered));
            }
        };
        EvenSpan even{area.left, area.left, 0};
        if (command.toLocal.upright())
            even = evenSpan(command, coverage, command.toLocal({0, float(y) + 0.5f}).y, area);
        if (even.coverage != 256)
            even = {area.left, area.left, 0};
        paintEach(area.left, even.from, false);
        if (copied)
            copySpan(row, even.from, even.to, source, place, y);
        else
            paintEach(even.from, even.to, true);
        paintEach(even.to, area.right, false);
    }
}

// Collects how much of each pixel lies to the right of the polygon's edges; summed up along a row this gives
// the part of each pixel that the polygon covers.
class EdgeSums {
public:
    EdgeSums(float left, float right, int top, int bottom)
        : left_(int(std::floor(left))), top_(top), width_(int(std::ceil(right)) - left_ + 2),
          height_(bottom - top), sums_(size_t(width_) * height_)
    {
    }

    void add(Vec2 from, Vec2 to)
    {
        if (from.y == to.y)
            return;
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
        uint32_t *row = target.row(y);
        const float *change = sums.row(y);
        const float height = (bottom.y - float(y) - 0.5f) / std::max(bottom.y - top.y, 1.0f);
        float covered = 0;
        for (int x = sums.left(); x < area.right; ++x) {
            covered += change[x];
            const uint32_t part = uint32_t(std::min(std::abs(covered), 1.0f) * 256 + 0.5f);
            if (part && x >= area.left)
                row[x] = over(row[x], scaled(ramp.at(height, x, y), part));
        }
    }
}

// Twice the area of the triangle that the point forms with the edge; positive on the edge's inner side.
float side(Vec2 from, Vec2 to, Vec2 p)
{
    return (to.x - from.x) * (p.y - from.y) - (to.y - from.y) * (p.x - from.x);
}

// A pixel on the very edge belongs to one of the two triangles that share it.
bool isInside(float side, Vec2 from, Vec2 to)
{
    return side > 0 || (side == 0 && (to.y < from.y || (to.y == from.y && to.x > from.x)));
}

void paintTriangle(Picture &target, const PixelBox &area, PaintVertex a, PaintVertex b, PaintVertex c,
                   const Picture *texture)
{
    float size = side(a.position, b.position, c.position);
    if (size == 0)
        return;
    if (size < 0) {
        std::swap(b, c);
        size = -size;
    }
    const auto [left, right] = std::minmax({a.position.x, b.position.x, c.position.x});
    const auto [top, bottom] = std::minmax({a.position.y, b.position.y, c.position.y});
    const PixelBox box = area.cut({int(left), int(top), int(right) + 1, int(bottom) + 1});
    for (int y = box.top; y < box.bottom; ++y) {
        uint32_t *row = target.row(y);
        for (int x = box.left; x < box.right; ++x) {
            const Vec2 p{float(x) + 0.5f, float(y) + 0.5f};
            const float acrossA = side(b.position, c.position, p), acrossB = side(c.position, a.position, p);
            const float acrossC = side(a.position, b.position, p);
            if (!isInside(acrossA, b.position, c.position) || !isInside(acrossB, c.position, a.position) ||
                !isInside(acrossC, a.position, b.position))
                continue;
            const auto blend = [&](auto of) {
                return (of(a) * acrossA + of(b) * acrossB + of(c) * acrossC) / size;
            };
            const Color color{uint8_t(blend([](auto &v) { return v.color.r; }) + 0.5f),
                              uint8_t(blend([](auto &v) { return v.color.g; }) + 0.5f),
                              uint8_t(blend([](auto &v) { return v.color.b; }) + 0.5f),
                              uint8_t(blend([](auto &v) { return v.color.a; }) + 0.5f)};
            uint32_t pixel = toPixel(color);
            if (texture) {
                const Vec2 part = blend([](auto &v) { return v.part; });
                pixel = tinted(sample(*texture, part.x * float(texture->width()) - 0.5f,
                                      (1 - part.y) * float(texture->height()) - 0.5f),
                               color);
            }
            row[x] = over(row[x], pixel);
        }
    }
}

void paintGlyph(Picture &target, const PixelBox &area, const PlacedGlyph &placed)
{
    const Glyph &glyph = *placed.glyph;
    const PixelBox box = area.cut({placed.x, placed.y, placed.x + glyph.width, placed.y + glyph.height});
    const uint32_t color = toPixel(placed.color);
    for (int y = box.top; y < box.bottom; ++y) {
        uint32_t *row = target.row(y);
        const uint8_t *coverage = &glyph.coverage[size_t(y - placed.y) * glyph.width] - placed.x;
        for (int x = box.left; x < box.right; ++x)
            if (const uint32_t part = coverage[x])
                row[x] = over(row[x], scaled(color, part + (part >> 7)));
    }
}

}

PixelBox PixelBox::cut(const PixelBox &other) const
{
    return {std::max(left, other.left), std::max(top, other.top), std::min(right, other.right),
            std::min(bottom, other.bottom)};
}

PixelBox PixelBox::with(const PixelBox &other) const
{
    if (empty())
        return other;
    return {std::min(left, other.left), std::min(top, other.top), std::max(right, other.right),
            std::max(bottom, other.bottom)};
}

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

Affine Affine::inverse() const
{
    const float size = xx * yy - xy * yx;
    const Affine turned{yy / size, -xy / size, -yx / size, xx / size, 0, 0};
    const Vec2 back = turned({dx, dy});
    return {turned.xx, turned.xy, turned.yx, turned.yy, -back.x, -back.y};
}

bool hides(const PaintCommand &command, const PixelBox &area)
{
    const PixelBox &bounds = command.bounds;
    if (command.kind != PaintCommand::Kind::Box || command.top.a < 255 || command.bottom.a < 255 ||
        !command.toLocal.upright() || bounds.left > area.left || bounds.top > area.top ||
        bounds.right < area.right || bounds.bottom < area.bottom)
        return false;
    // Corners cut off less than a third of their radius.
    const float margin = command.radius / 3;
    const auto isInside = [&](int x, int y) {
        const Vec2 p = command.toLocal({float(x), float(y)});
        return std::abs(p.x) <= command.half.x - margin + 1e-3f &&
               std::abs(p.y) <= command.half.y - margin + 1e-3f;
    };
    return isInside(area.left, area.top) && isInside(area.right, area.bottom);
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
        for (uint32_t i = command.first; i + 2 < command.first + command.count; i += 3)
            paintTriangle(target, part, lists.vertices[i], lists.vertices[i + 1], lists.vertices[i + 2],
                          command.picture);
        return;
    case PaintCommand::Kind::Text:
        for (uint32_t i = 0; i < command.count; ++i)
            paintGlyph(target, part, lists.glyphs[command.first + i]);
        return;
    }
}
