#include "engine/draw/painter.h"

#include "engine/draw/font.h"
#include "engine/draw/glyphs.h"
#include "engine/draw/lanes.h"
#include "engine/draw/parallel.h"
#include "engine/draw/picture.h"
#include "engine/draw/raster.h"
#include <algorithm>
#include <bit>
#include <cstring>
#include <optional>
#include <type_traits>
#include <vector>

namespace {

// A piece of the target, and what a frame draws there.
struct Tile {
    PixelBox area;
    std::vector<uint32_t> commands = {}; // those that can be seen
    bool isCovered = false;              // by the first of them
    bool showsBackground = false;
    uint64_t sum = 0; // of its commands: equal to the last frame's, the tile is still right
    std::optional<uint64_t> before = {}; // none: it has to be painted anyway
    bool isBehind = false;               // the target is still on its way to what was noted

    bool isNew() const { return sum != before; }
};

// What a restore() brings back.
struct State {
    Affine toPixels;
    PixelBox clip;
    float opacity = 1;
};

// Many small pieces are hashed in a frame; eight bytes at a time is fast enough not to show up.
uint64_t hashBytes(const void *data, size_t size, uint64_t hash)
{
    const auto *bytes = static_cast<const uint8_t *>(data);
    for (; size > 0;) {
        uint64_t word = 0;
        const size_t part = std::min<size_t>(size, 8);
        std::memcpy(&word, bytes, part);
        hash = (hash ^ word) * 0x9E3779B97F4A7C15ull;
        hash ^= hash >> 32;
        bytes += part;
        size -= part;
    }
    return hash;
}

PixelBox around(std::span<const Vec2> points)
{
    const auto [left, right] = std::ranges::minmax(points, {}, &Vec2::x);
    const auto [top, bottom] = std::ranges::minmax(points, {}, &Vec2::y);
    const auto whole = [](float value) { return int(clamp(value, -1e6f, 1e6f)); };
    return {whole(std::floor(left.x)), whole(std::floor(top.y)), whole(std::ceil(right.x)),
            whole(std::ceil(bottom.y))};
}

PixelBox around(const Affine &toPixels, const Rect &area)
{
    const Vec2 corners[] = {toPixels({area.x, area.y}), toPixels({area.right(), area.y}),
                            toPixels({area.x, area.top()}), toPixels({area.right(), area.top()})};
    return around(corners);
}

Color faded(Color color, float opacity)
{
    color.a = uint8_t(float(color.a) * opacity + 0.5f);
    return color;
}

// Of a text: its letters' outline, their side, the light on them, or the letters themselves.
struct Layer {
    const Color *color = nullptr; // none: each letter's own
    float outline = 0, depth = 0, raised = 0;
};

// The pen's column is counted in quarters of a pixel.
GlyphKey keyOf(const TextCharacter &character, bool isBold, const Affine &place, int column,
               const Layer &layer, float scale)
{
    const float size = character.size * 64;
    GlyphKey key{character.code,
                 isBold,
                 uint8_t(column & 3),
                 uint16_t(layer.outline * scale * 16),
                 {int32_t(place.xx * size + 0.5f), int32_t(place.xy * size), int32_t(-place.yx * size),
                  int32_t(-place.yy * size + 0.5f)},
                 uint16_t(layer.depth * scale + 0.5f)};
    // The larger letters are, the fewer sizes and places between pixels they have: a number that grows would
    // need new ones in each frame.
    if (place.upright() && key.matrix[3] > 24) {
        const int step = int(std::bit_floor(uint32_t(key.matrix[3]) / 24));
        for (const int along : {0, 3})
            key.matrix[along] = (key.matrix[along] + step / 2) & -step;
        key.outline = uint16_t((key.outline + 2) & ~3);
        if (constexpr int Large = 24 * 64; key.matrix[3] > Large)
            key.shift &= 2;
    }
    return key;
}

}

struct Painter::Frame {
    struct Surface {
        PixelBox area;
        Ground ground;
    };

    Picture &target;
    State state;
    std::vector<State> saved;
    std::vector<PaintCommand> commands;
    PaintLists lists;
    std::vector<Surface> surfaces;
    std::vector<Tile> tiles;
    int columns = 0;
    const Picture *background = nullptr;
    State start;
    PixelBox changed;
    std::vector<PixelBox> changedParts;
    // While the target is on its way to what was noted, that stands here.
    std::unique_ptr<uint32_t[]> aheadPixels;
    Picture ahead;
    float part = 1; // of that way, which the next finish() goes

    explicit Frame(Picture &target) : target(target) {}

    float scale() const
    {
        const Affine &a = state.toPixels;
        return std::sqrt(std::abs(a.xx * a.yy - a.xy * a.yx));
    }

    PaintCommand command(PaintCommand::Kind kind, const PixelBox &bounds) const
    {
        PaintCommand command;
        std::memset(static_cast<void *>(&command), 0, sizeof command);
        command.kind = kind;
        command.bounds = bounds.cut(state.clip);
        return command;
    }

    // A rectangle that stands upright begins and ends with whole pixels, so that its edges are sharp.
    Rect sharp(const Rect &area) const
    {
        const Affine &a = state.toPixels;
        if (!a.upright() || a.xx == 0 || a.yy == 0)
            return area;
        const auto snap = [](float from, float length, float factor, float shift, float &start,
                             float &extent) {
            const float first = std::round(from * factor + shift);
            const float last = std::round((from + length) * factor + shift);
            start = (first - shift) / factor;
            extent = (last == first && length > 0 ? std::copysign(1.0f, factor) : last - first) / factor;
        };
        Rect result;
        snap(area.x, area.w, a.xx, a.dx, result.x, result.w);
        snap(area.y, area.h, a.yy, a.dy, result.y, result.h);
        return result;
    }

    // A command for all that has the form of a rounded box; none when nothing of it can be seen.
    bool addBox(PaintCommand::Kind kind, const Rect &area, float radius, float reach, const Gradient &fill,
                const auto &more)
    {
        const float size = scale();
        const bool isSeen = state.opacity > 0 && (fill.top.a > 0 || fill.bottom.a > 0);
        if (area.w <= 0 || area.h <= 0 || size <= 0 || !isSeen)
            return false;
        const float margin = (kind == PaintCommand::Kind::Soft ? reach : 0) + 0.5f / size;
        const Rect reached{area.x - margin, area.y - margin, area.w + 2 * margin, area.h + 2 * margin};
        PaintCommand made = command(kind, around(state.toPixels, reached));
        if (made.bounds.empty())
            return false;
        const Vec2 middle = area.center();
        made.toLocal = (state.toPixels * Affine{1, 0, 0, 1, middle.x, middle.y}).inverse();
        made.pixels = size;
        made.half = {area.w / 2, area.h / 2};
        made.radius = std::min(radius, std::min(made.half.x, made.half.y));
        made.reach = reach;
        made.top = faded(fill.top, state.opacity);
        made.bottom = faded(fill.bottom, state.opacity);
        more(made);
        add(made, made.picture && made.picture != background ? made.picture->version() : 0);
        return true;
    }
    bool addBox(PaintCommand::Kind kind, const Rect &area, float radius, float reach, const Gradient &fill)
    {
        return addBox(kind, area, radius, reach, fill, [](PaintCommand &) {});
    }

    // A layer is one command, so that no letter's outline lies over its neighbour.
    void addLetters(const TextLayout &text, const TextLook &look, Ground ground, const Layer &layer)
    {
        const float opacity = look.opacity * state.opacity, pixels = scale();
        const size_t first = lists.glyphs.size();
        PixelBox bounds{1 << 20, 1 << 20, -(1 << 20), -(1 << 20)};
        uint64_t hash = 0;
        for (const TextCharacter &character : text.characters()) {
            if (!character.drawn)
                continue;
            const Vec2 pen = state.toPixels(character.pen() + Vec2{0, layer.raised});
            const int column = int(std::floor(pen.x * 4 + 0.5f));
            auto shared = glyph(keyOf(character, text.bold(), state.toPixels, column, layer, pixels));
            const Glyph &drawn = *shared;
            PlacedGlyph placed{std::move(shared), (column >> 2) + drawn.left,
                               int(std::floor(pen.y + 0.5f)) + drawn.top,
                               faded(layer.color ? *layer.color : inkOn(ground, character.color), opacity)};
            bounds = {std::min(bounds.left, placed.x), std::min(bounds.top, placed.y),
                      std::max(bounds.right, placed.x + drawn.width),
                      std::max(bounds.bottom, placed.y + drawn.height)};
            const uint64_t values[] = {drawn.serial, uint64_t(uint32_t(placed.x)) << 32 | uint32_t(placed.y),
                                       uint64_t(std::bit_cast<uint32_t>(placed.color))};
            hash = hashBytes(values, sizeof values, hash);
            lists.glyphs.push_back(std::move(placed));
        }
        PaintCommand made = command(PaintCommand::Kind::Text, bounds);
        made.first = uint32_t(first);
        made.count = uint32_t(lists.glyphs.size() - first);
        if (!layer.color && look.relief.depth > 0) {
            made.bottom = faded(look.relief.foot, opacity);
            made.reach = text.fontSize() * pixels;
        }
        add(made, hash);
    }

    void add(const PaintCommand &command, uint64_t contents)
    {
        static_assert(std::is_trivially_copyable_v<PaintCommand>);
        if (command.bounds.empty())
            return;
        PaintCommand compared = command;
        compared.first = 0; // a position in the lists: it may differ while the points are the same
        const uint64_t hash = hashBytes(&compared, sizeof compared, contents + 1);
        eachTile(command.bounds, [&](Tile &tile) {
            if (hides(command, tile.area)) {
                tile.commands.clear();
                tile.sum = 0, tile.isCovered = true, tile.showsBackground = false;
            }
            tile.commands.push_back(uint32_t(commands.size()));
            tile.sum = (tile.sum ^ hash) * 0x9E3779B97F4A7C15ull + 1;
        });
        commands.push_back(command);
    }

    void eachTile(const PixelBox &box, const auto &run)
    {
        for (int row = box.top / TileHeight; row * TileHeight < box.bottom; ++row)
            for (int column = box.left / TileWidth; column * TileWidth < box.right; ++column)
                run(tiles[size_t(row * columns + column)]);
    }

    void paintTile(const Tile &tile, Picture &onto)
    {
        for (int y = tile.area.top; !tile.isCovered && y < tile.area.bottom; ++y)
            std::fill(onto.row(y) + tile.area.left, onto.row(y) + tile.area.right, 0);
        for (const uint32_t command : tile.commands)
            paint(onto, tile.area, commands[command], lists);
    }

    void renew(Tile &tile)
    {
        const bool arrives = part >= 1;
        if (tile.isNew())
            paintTile(tile, arrives ? target : ahead);
        if (!arrives || !tile.isNew())
            followUp(tile.area);
        tile.isBehind = !arrives;
    }

    void followUp(const PixelBox &area)
    {
        const Ints share = Ints{} + int(part * 256 + 0.5f);
        for (int y = area.top; y < area.bottom; ++y)
            changeRow(target.row(y), area.left, area.right, [&](int x, Pixels seen) {
                return mix(seen, loadFirst(ahead.row(y) + x, std::min(Lanes, area.right - x)), share);
            });
    }

    void addChanged(const PixelBox &area)
    {
        changed = changed.with(area);
        const bool goesOn = !changedParts.empty() && changedParts.back().right == area.left &&
                            changedParts.back().top == area.top;
        goesOn ? void(changedParts.back().right = area.right) : changedParts.push_back(area);
    }

    // Taken only while the target is on its way to what was noted, since it is as large as the target.
    void makeRoomAhead()
    {
        const int width = target.width(), height = target.height();
        if (part >= 1 || aheadPixels)
            return;
        aheadPixels = std::make_unique_for_overwrite<uint32_t[]>(size_t(width) * size_t(height));
        ahead = Picture(width, height, aheadPixels.get());
    }
};

Painter::Painter(Picture &target, float pixelsPerUnit) : frame_(std::make_unique<Frame>(target))
{
    resize(pixelsPerUnit);
}

Painter::~Painter() = default;

void Painter::resize(float pixelsPerUnit, Vec2 origin)
{
    Frame &frame = *frame_;
    frame.aheadPixels.reset();
    const int width = frame.target.width(), height = frame.target.height();
    frame.start.toPixels = {pixelsPerUnit, 0, 0, -pixelsPerUnit, origin.x, float(height) - origin.y};
    frame.start.clip = {0, 0, width, height};
    frame.state = frame.start;
    frame.columns = (width + TileWidth - 1) / TileWidth;
    frame.tiles.clear();
    for (int y = 0; y < height; y += TileHeight)
        for (int x = 0; x < width; x += TileWidth)
            frame.tiles.push_back({frame.start.clip.cut({x, y, x + TileWidth, y + TileHeight})});
}

float Painter::pixelsPerUnit() const
{
    return frame_->scale();
}

Rect Painter::visible() const
{
    const PixelBox &clip = frame_->state.clip;
    if (clip.empty() || frame_->scale() <= 0 || frame_->state.opacity <= 0)
        return {};
    const Affine toLocal = frame_->state.toPixels.inverse();
    const Vec2 corners[] = {
        toLocal({float(clip.left), float(clip.top)}), toLocal({float(clip.right), float(clip.top)}),
        toLocal({float(clip.left), float(clip.bottom)}), toLocal({float(clip.right), float(clip.bottom)})};
    const auto [left, right] = std::ranges::minmax(corners, {}, &Vec2::x);
    const auto [bottom, top] = std::ranges::minmax(corners, {}, &Vec2::y);
    return {left.x, bottom.y, right.x - left.x, top.y - bottom.y};
}

void Painter::save()
{
    frame_->saved.push_back(frame_->state);
}

void Painter::restore()
{
    frame_->state = frame_->saved.back();
    frame_->saved.pop_back();
}

void Painter::place(Vec2 position, float degrees, Vec2 scale)
{
    const float sine = degrees == 0 ? 0 : std::sin(degrees * Radians),
                cosine = degrees == 0 ? 1 : std::cos(degrees * Radians);
    frame_->state.toPixels =
        frame_->state.toPixels *
        Affine{cosine * scale.x, -sine * scale.y, sine * scale.x, cosine * scale.y, position.x, position.y};
}

void Painter::clip(const Rect &area)
{
    frame_->state.clip = frame_->state.clip.cut(around(frame_->state.toPixels, frame_->sharp(area)));
}

void Painter::fade(float opacity)
{
    frame_->state.opacity *= clamp(opacity, 0, 1);
}

void Painter::box(const Rect &area, const BoxLook &look)
{
    Rect sharp = frame_->sharp(area);
    const Shadow &shadow = look.shadow;
    const Rect behind{sharp.x + shadow.offset.x, sharp.y + shadow.offset.y, sharp.w, sharp.h};
    frame_->addBox(PaintCommand::Kind::Soft, behind, look.radius + shadow.blur / 2, shadow.blur,
                   shadow.color);
    if (constexpr float Lip = 5; frame_->addBox(PaintCommand::Kind::Box, sharp, look.radius, 0, look.lip))
        sharp = frame_->sharp({area.x, area.y + Lip, area.w, area.h - Lip});
    frame_->addBox(PaintCommand::Kind::Box, sharp, look.radius, 0, look.fill);
    frame_->addBox(PaintCommand::Kind::Box, {sharp.x + 3, sharp.center().y, sharp.w - 6, sharp.h / 2 - 3},
                   std::max(0.f, look.radius - 3), 0, {look.gloss, faded(look.gloss, 0.25f)});
    if (look.border > 0)
        frame_->addBox(PaintCommand::Kind::Ring, sharp, look.radius, look.border, look.rim);
    constexpr float Inside = 5;
    const Rect inner{sharp.x + Inside, sharp.y + Inside, sharp.w - 2 * Inside, sharp.h - 2 * Inside};
    frame_->addBox(PaintCommand::Kind::Ring, inner, look.radius - Inside, 1, look.inlay);
}

void Painter::picture(const Rect &area, const Picture &picture, const PictureLook &look)
{
    if (picture.width() == 0 || picture.height() == 0)
        return;
    using Fill = PictureLook::Fill;
    Rect shown = frame_->sharp(area), part = look.part;
    const float amount = clamp(look.amount, 0, 1);
    const bool across = look.fill == Fill::FromLeft || look.fill == Fill::FromRight;
    const bool upwards = look.fill == Fill::FromBottom || look.fill == Fill::FromTop;
    if (across || upwards) {
        float &length = across ? shown.w : shown.h, &partLength = across ? part.w : part.h;
        if (look.fill == Fill::FromRight || look.fill == Fill::FromTop) {
            (across ? shown.x : shown.y) += length * (1 - amount);
            (across ? part.x : part.y) += partLength * (1 - amount);
        }
        length *= amount;
        partLength *= amount;
    }
    const bool round = look.fill == Fill::Clockwise || look.fill == Fill::CounterClockwise;

    // A picture drawn far below its size is taken from a smaller copy, or its fine lines would flicker.
    const float perPixel = float(picture.width()) * part.w / std::max(shown.w * frame_->scale(), 1.0f);
    const int level = perPixel >= 2 ? int(std::log2(perPixel)) : 0;
    frame_->addBox(PaintCommand::Kind::Picture, shown, look.radius, 0, look.tint, [&](PaintCommand &command) {
        command.picture = &picture.reduced(level);
        command.part = part;
        command.grey = look.grey;
        command.isOpaque = look.isOpaque;
        command.sweep = round ? (look.fill == Fill::Clockwise ? amount : -amount) : 1;
    });
}

void Painter::background(const Picture &picture)
{
    frame_->background = &picture;
    this->picture(visible(), picture, {.isOpaque = true});
    for (Tile &tile : frame_->tiles)
        tile.showsBackground = true;
}

bool Painter::showsBackground() const
{
    return std::ranges::any_of(frame_->tiles, &Tile::showsBackground);
}

void Painter::renewBackground(const PixelBox &part)
{
    const PixelBox &all = frame_->start.clip;
    const int width = frame_->background->width(), height = frame_->background->height();
    const int spread = width == all.right ? 0 : 1; // scaled, a pixel shows in its neighbours' places too
    const PixelBox shown{(part.left - spread) * all.right / width, (part.top - spread) * all.bottom / height,
                         (part.right + spread) * all.right / width,
                         (part.bottom + spread) * all.bottom / height};
    frame_->eachTile(shown.cut(all), [](Tile &tile) {
        if (tile.showsBackground)
            tile.before.reset();
    });
}

void Painter::line(Vec2 from, Vec2 to, float width, Color color)
{
    const Vec2 way = to - from;
    save();
    place((from + to) / 2, std::atan2(way.y, way.x) / Radians);
    const float length = way.length() + width;
    frame_->addBox(PaintCommand::Kind::Box, {-length / 2, -width / 2, length, width}, width / 2, 0, color);
    restore();
}

void Painter::polygon(std::span<const Vec2> corners, const Gradient &fill)
{
    if (corners.size() < 3)
        return;
    std::vector<Vec2> &points = frame_->lists.points;
    const size_t first = points.size();
    for (const Vec2 corner : corners)
        points.push_back(frame_->state.toPixels(corner));
    const std::span own = std::span(points).subspan(first);
    PaintCommand command = frame_->command(PaintCommand::Kind::Polygon, around(own));
    command.first = uint32_t(first);
    command.count = uint32_t(corners.size());
    command.top = faded(fill.top, frame_->state.opacity);
    command.bottom = faded(fill.bottom, frame_->state.opacity);
    frame_->add(command, hashBytes(own.data(), own.size_bytes(), 0));
}

void Painter::triangles(std::span<const PaintVertex> corners, const Picture *texture)
{
    if (corners.size() < 3)
        return;
    std::vector<PaintVertex> &vertices = frame_->lists.vertices;
    const size_t first = vertices.size();
    std::vector<Vec2> positions;
    for (const PaintVertex &corner : corners) {
        positions.push_back(frame_->state.toPixels(corner.position));
        vertices.push_back({positions.back(), corner.part, faded(corner.color, frame_->state.opacity)});
    }
    PaintCommand command = frame_->command(PaintCommand::Kind::Triangles, around(positions));
    command.first = uint32_t(first);
    command.count = uint32_t(corners.size());
    command.picture = texture;
    const std::span own = std::span(vertices).subspan(first);
    frame_->add(command, hashBytes(own.data(), own.size_bytes(), texture ? texture->version() : 0));
}

void Painter::ground(const Rect &area, Ground ground)
{
    const PixelBox seen = around(frame_->state.toPixels, area).cut(frame_->state.clip);
    if (!seen.empty())
        frame_->surfaces.push_back({seen, ground});
}

Ground Painter::groundBelow(const Rect &area) const
{
    const PixelBox seen = around(frame_->state.toPixels, area).cut(frame_->state.clip);
    const Vec2 at = Vec2{float(seen.left + seen.right), float(seen.top + seen.bottom)} / 2;
    const auto holds = [at](const Frame::Surface &surface) {
        const PixelBox &area = surface.area;
        return at.x >= float(area.left) && at.x < float(area.right) && at.y >= float(area.top) &&
               at.y < float(area.bottom);
    };
    const auto found = std::ranges::find_if(frame_->surfaces.rbegin(), frame_->surfaces.rend(), holds);
    return found == frame_->surfaces.rend() ? Ground::Stage : found->ground;
}

static bool canBeSeen(const TextLayout &text, const TextLook &look, const State &state)
{
    const Affine &place = state.toPixels;
    const float stretched =
        std::max({std::abs(place.xx), std::abs(place.xy), std::abs(place.yx), std::abs(place.yy)});
    if (!(stretched * text.fontSize() < 4000)) // no letter is larger than any screen
        return false;
    const float margin = text.fontSize() / 4 + look.outlineWidth + look.relief.depth;
    const Rect &area = text.area();
    const Rect reached{area.x - margin, area.y - margin, area.w + 2 * margin, area.h + 2 * margin};
    return look.opacity * state.opacity > 0 && !around(place, reached).cut(state.clip).empty();
}

void Painter::text(const TextLayout &text, TextLook look)
{
    Frame &frame = *frame_;
    if (frame.scale() <= 0 || !canBeSeen(text, look, frame.state))
        return;
    const Ground ground = groundBelow(text.area());
    if (ground == Ground::Paper)
        look.outlineWidth = 0, look.relief = {};
    const Relief &relief = look.relief;
    if (look.outlineWidth > 0 && look.outline.a)
        frame.addLetters(text, look, ground, {&look.outline, look.outlineWidth, relief.depth});
    if (relief.depth > 0) {
        frame.addLetters(text, look, ground, {&relief.side, 0, relief.depth});
        frame.addLetters(text, look, ground, {&relief.light, 0, 0, relief.depth / 5});
    }
    frame.addLetters(text, look, ground, {});
    for (const TextCharacter &character : text.characters())
        if (character.struck) {
            const float width = character.size / 14, middle = character.pen().y + character.size * 0.3f;
            const Rect line{character.corners[3].x, middle - width / 2, character.advance, width};
            frame.addBox(PaintCommand::Kind::Box, line, 0, 0,
                         faded(inkOn(ground, character.color), look.opacity));
        }
}

void Painter::approach(float part)
{
    frame_->part = part;
}

PixelBox Painter::changed() const
{
    return frame_->changed;
}

std::span<const PixelBox> Painter::changedParts() const
{
    return frame_->changedParts;
}

bool Painter::finish()
{
    Frame &frame = *frame_;
    frame.changed = {};
    frame.changedParts.clear();
    if (frame.commands.empty() &&
        std::ranges::all_of(frame.tiles, [](const Tile &tile) { return tile.before.has_value(); })) {
        if (!frame.aheadPixels)
            return false;
        for (Tile &tile : frame.tiles)
            tile.sum = *tile.before;
    }
    frame.makeRoomAhead();
    std::vector<Tile *> changed;
    for (Tile &tile : frame.tiles)
        if (tile.isNew() || tile.isBehind) {
            changed.push_back(&tile);
            frame.addChanged(tile.area);
        }
    inParallel(changed.size(), changed.size() * TileWidth * TileHeight / QuickPixels,
               [&](size_t i) { frame.renew(*changed[i]); });
    if (!changed.empty())
        frame.target.touch();
    if (std::exchange(frame.part, 1) >= 1)
        frame.aheadPixels.reset();

    for (Tile &tile : frame.tiles) {
        tile.before = std::exchange(tile.sum, 0);
        tile.commands.clear();
        tile.isCovered = tile.showsBackground = false;
    }
    frame.background = nullptr;
    frame.commands.clear();
    frame.surfaces.clear();
    frame.lists.points.clear();
    frame.lists.vertices.clear();
    frame.lists.glyphs.clear();
    frame.saved.clear();
    frame.state = frame.start;
    return !changed.empty();
}
