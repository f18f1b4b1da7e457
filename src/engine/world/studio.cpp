#include "engine/world/studio.h"
#include "engine/draw/lanes.h"
#include "engine/draw/painter.h"
#include "engine/draw/parallel.h"
#include "engine/draw/picture.h"
#include "engine/world/lump_shape.h"
#include <algorithm>

static constexpr float FoldsReach = 0.07f; // of a sitter's height

Sight studio(int width, int height, Vec2 half, float distance)
{
    Sight sight;
    sight.width = width, sight.height = height;
    sight.halfSize = half / distance;
    sight.nearest = distance / 2;
    sight.keepsPicture = sight.isStudio = true;
    sight.toSun = normalized({-0.5f, 0.6f, -0.7f}); // over the viewer's shoulder
    // Kinder to faces than the open sky.
    sight.sun = Color::hex(0xFFFCF6), sight.shade = Color::hex(0xA890C0);
    sight.fog = 1e6f;
    return sight;
}

static Rect with(const Rect &area, Vec3 center, Vec2 reach)
{
    const float left = std::min(area.x, center.x - reach.x), low = std::min(area.y, center.y - reach.y);
    return {left, low, std::max(area.right(), center.x + reach.x) - left,
            std::max(area.top(), center.y + reach.y) - low};
}

Rect outlineOf(const Sight &sight)
{
    constexpr float far = 1e9f;
    Rect outline{far, far, -2 * far, -2 * far};
    for (const Sight::Limb &limb : sight.limbs)
        for (const auto &[ball, radius] : {std::pair(limb.a, limb.radiusA), {limb.b, limb.radiusB}})
            outline = with(outline, ball, {radius, radius});
    for (const Sight::Lump &lump : sight.lumps)
        outline = with(outline, lump.center, {reachOf(lump, Vec3::Right), reachOf(lump, Vec3::Up)});
    return outline;
}

// Chins, brims and fringes shade what is close behind them, most of all on the side away from the sun. Such
// shades are soft: they are found on a coarse grid.
namespace {
class Folds {
public:
    Folds(const float *depths, int width, int height, float reach, float perPixel);
    void shade(Picture &picture, const float *depths) const;

private:
    void find();
    void spread();

    int cell, columns, rows; // of so many pixels each way
    float reach;             // in cells
    float deep;              // as far as that is, ahead
    std::vector<float> depths, dark;
};
} // namespace

static constexpr int Margin = 9; // cells around the grid, and a group at its right: nobody looks beyond it

Folds::Folds(const float *fine, int width, int height, float reach, float perPixel)
    : cell(std::clamp(int(reach / 6), 1, 8)), columns((width + cell - 1) / cell + 2 * Margin + Lanes),
      rows((height + cell - 1) / cell + 2 * Margin), reach(reach / float(cell)), deep(reach * perPixel),
      depths(size_t(columns * rows), 1e30f), dark(depths.size())
{
    for (int y = 0; y < height; y += cell)
        for (int x = 0; x < width; x += cell)
            depths[size_t((y / cell + Margin) * columns + x / cell + Margin)] = fine[y * width + x];
    find();
    spread();
}

void Folds::find()
{
    std::vector<std::pair<int, float>> looks; // to another cell, and what it counts
    for (int y = -Margin; y <= Margin; ++y)
        for (int x = -Margin + (y & 1); x <= Margin; x += 2) { // every other one is enough
            const Vec2 from = Vec2{float(x), float(y)} / reach - Vec2{-0.25f, -0.35f};
            if (const float near = 1 - from.length() / 0.75f; near > 0)
                looks.emplace_back(y * columns + x, near);
        }
    float all = 0;
    for (const auto &[to, counts] : looks)
        all += counts;
    for (int y = Margin; y < rows - Margin; ++y)
        for (int x = Margin; x < columns - Margin - Lanes; x += Lanes) {
            const float *here = &depths[size_t(y * columns + x)];
            const Floats depth = load<Floats>(here);
            if (!any(depth < 1e29f))
                continue;
            Floats shade{};
            for (const auto &[to, counts] : looks) {
                const Floats before = (depth - load<Floats>(here + to)) * (1 / deep);
                // A surface that falls away as much on the other side is a slope, which casts no shade.
                const Floats behind = larger((load<Floats>(here - to) - depth) * (1 / deep), Floats{});
                shade += held((before - behind) * 2 - 0.1f, 0, 1) * held(3 - before, 0, 1) * counts;
            }
            store(&dark[size_t(y * columns + x)], shade * (1 / all));
        }
}

// The pixels of an outline also ask the cells beyond it. Then all are a little like their neighbours.
void Folds::spread()
{
    const auto change = [&](auto value) {
        const std::vector<float> before = dark;
        for (int y = 1; y < rows - 1; ++y)
            for (int x = 1; x + Lanes < columns; x += Lanes) {
                const size_t at = size_t(y * columns + x);
                const auto cell = [&](int dx, int dy) {
                    return load<Floats>(&before[at] + dy * columns + dx);
                };
                store(&dark[at], value(at, cell));
            }
    };
    change([&](size_t at, const auto &cell) {
        const Floats most =
            larger(larger(larger(cell(-1, -1), cell(0, -1)), larger(cell(1, -1), cell(-1, 0))),
                   larger(larger(cell(1, 0), cell(-1, 1)), larger(cell(0, 1), cell(1, 1))));
        return load<Floats>(&depths[at]) < 1e29f ? cell(0, 0) : most;
    });
    change([](size_t, const auto &cell) {
        return cell(0, 0) * 0.4f + (cell(-1, 0) + cell(1, 0) + cell(0, -1) + cell(0, 1)) * 0.15f;
    });
}

// A pixel takes the shades of the cells that lie as far away as it does: what casts one has a sharp edge.
void Folds::shade(Picture &picture, const float *fine) const
{
    constexpr Vec3 left{0.30f, 0.16f, 0.34f}; // of red, green and blue where it is darkest
    eachBand(picture.width(), picture.height(), [&](int top, int bottom) {
        for (int y = top; y < bottom; ++y) {
            const float high = (float(y) + 0.5f) / float(cell) - 0.5f + Margin;
            const int row = int(high);
            changeRow(picture.row(y), 0, picture.width(), [&](int x, Pixels pixels) {
                const Floats depth = load<Floats>(fine + y * picture.width() + x);
                if (!any(depth < 1e29f))
                    return pixels;
                const Floats along = (toFloats(Lane + x) + 0.5f) * (1 / float(cell)) + (Margin - 0.5f);
                const Ints at = toInts(along);
                const Floats right = along - toFloats(at), lower = every(high - float(row));
                Floats sum{}, weights{};
                const auto ask = [&](int cells, Floats near) {
                    const Floats away = absolute(Floats(gather(&depths[size_t(cells)], at)) - depth);
                    const Floats weight = near * held(2 - away * (3 / deep), 0.001f, 1);
                    sum += Floats(gather(&dark[size_t(cells)], at)) * weight, weights += weight;
                };
                ask(row * columns, (1 - right) * (1 - lower)), ask(row * columns + 1, right * (1 - lower));
                ask((row + 1) * columns, (1 - right) * lower), ask((row + 1) * columns + 1, right * lower);
                const Floats shade = sum / larger(weights, every(1e-6f));
                if (!any(shade > 0))
                    return pixels;
                const Vec3s rgb = toRgb(pixels), shaded{rgb.x * left.x, rgb.y * left.y, rgb.z * left.z};
                return (toPixels(mixed(rgb, shaded, shade)) & 0xFFFFFF) | (pixels & 0xFF000000);
            });
        }
    });
}

static void fade(Picture &picture, const float *depths, const Haze &haze)
{
    const int width = picture.width();
    eachBand(width, picture.height(), [&](int top, int bottom) {
        for (int y = top; y < bottom; ++y)
            changeRow(picture.row(y), 0, width, [&](int x, Pixels pixels) {
                const Floats depth = load<Floats>(depths + y * width + x);
                const Floats left = held((haze.to - depth) * (1 / (haze.to - haze.from)), 0, 1);
                return depth < 1e9f ? mix(Pixels{}, pixels, toInts(left * (2 - left) * 256)) : pixels;
            });
    });
}

// Four samples make a pixel, which is as far away as the nearest of them.
static void addSamples(const SightRows &rows, Picture &picture, float *depths)
{
    const int width = picture.width();
    for (int y = rows.top / 2; y < rows.end / 2; ++y)
        for (int x = 0; x < width; x += Lanes) {
            const auto merged = [&](const auto *samples, auto merge) {
                const auto pairs = [&](const auto *row) {
                    const Pixels first = load<Pixels>(row), second = load<Pixels>(row + Lanes);
                    return merge(pick(first, second, Lane * 2), pick(first, second, Lane * 2 + 1));
                };
                const auto *upper = samples + (2 * y - rows.top) * 2 * width + 2 * x;
                return merge(pairs(upper), pairs(upper + 2 * width));
            };
            const auto nearest = [](Pixels a, Pixels b) { return Pixels(smaller(Floats(a), Floats(b))); };
            uint32_t *pixels = picture.row(y) + x;
            store(pixels, over(load<Pixels>(pixels), merged(rows.pixels, average)));
            store(depths + y * width + x, merged(rows.depths, nearest));
        }
}

void paintInStudio(Sight &sight, float sitter, Picture &picture, const Haze &haze)
{
    const int width = picture.width(), height = picture.height();
    const float perPixel = sight.halfSize.y * 2 / float(sight.height) * sight.nearest * 2;
    static std::vector<float> &depths = *new std::vector<float>;
    depths.resize(size_t(width * height));
    sight.left *= 2, sight.top *= 2, sight.width *= 2, sight.height *= 2;
    sight.streaks.clear();
    paintRows(sight, 2 * width, 2 * height,
              [&](const SightRows &rows) { addSamples(rows, picture, depths.data()); });

    const float reach = sitter * FoldsReach;
    Folds(depths.data(), width, height, reach / perPixel, perPixel).shade(picture, depths.data());
    if (haze.from < 1e9f)
        fade(picture, depths.data(), haze);
    picture.touch();
}

void paintStain(Picture &picture, const PixelBox &box, float dark)
{
    const Vec2 half{float(box.right - box.left) / 2, float(box.bottom - box.top) / 2};
    const PixelBox part = box.cut({0, 0, picture.width(), picture.height()});
    for (int y = part.top; y < part.bottom; ++y)
        for (int x = part.left; x < part.right; ++x) {
            const float across = (float(x - box.left) + 0.5f) / half.x - 1,
                        along = (float(y - box.top) + 0.5f) / half.y - 1;
            const float inside = std::max(1 - across * across - along * along, 0.f);
            uint32_t &pixel = picture.row(y)[x];
            const float light = 1 - float(pixel >> 24) / 255;
            pixel = uint32_t(255 * (1 - light * (1 - dark * inside * inside)) + 0.5f) << 24;
        }
}
