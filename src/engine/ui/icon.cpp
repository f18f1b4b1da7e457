#include "engine/ui/icon.h"

#include "engine/core/fields.h"
#include "engine/core/mistakes.h"
#include "engine/core/resources.h"
#include "engine/draw/emoji.h"
#include "engine/draw/font.h"
#include "engine/draw/picture_cache.h"
#include "engine/draw/theme.h"
#include "engine/text/utf8.h"
#include "engine/world/portrait.h"
#include "engine/world/still_life.h"
#include <array>
#include <deque>
#include <pugixml.hpp>

namespace {

struct Icon {
    std::string sign;           // a thing of assets/signs, a face or an emoji
    std::string on;             // what it stands on: "tile", "disc", "card", or another sign
    std::string badge;          // another icon, small, at the lower right; or a few letters on a plate there
    std::string print;          // a few letters, across its middle
    std::optional<Color> color; // of the ground, or else of the sign's main tint
    float turn = 0;
};

using IconRows = std::map<std::string, Icon, std::less<>>;

void readIcons(const std::string &path, IconRows &rows)
{
    std::string text = Resources::text(path).value_or("");
    pugi::xml_document file; // lies in the text
    if (!file.load_buffer_inplace(text.data(), text.size()))
        return Mistakes::report(path + " is no XML");
    for (const pugi::xml_node row : file.first_child().children("icon")) {
        const auto said = [row](const char *name) { return std::string(row.attribute(name).value()); };
        Icon icon{said("sign"),  said("on"), said("badge"),
                  said("print"), {},         row.attribute("turn").as_float()};
        if (row.attribute("color") && !parseField(said("color"), icon.color.emplace()))
            Mistakes::report(path + ": " + said("color") + " is no colour");
        const bool hasGround = icon.on == "tile" || icon.on == "disc" || icon.on == "card";
        if (icon.on != "" && !hasGround && !hasStillLife(icon.on))
            Mistakes::report(path + ": nothing stands on " + std::exchange(icon.on, "tile"));
        if (!rows.emplace(said("name"), std::move(icon)).second)
            Mistakes::report(path + ": " + said("name") + " is there already");
    }
}

const IconRows &iconRows()
{
    static const IconRows rows = [] {
        IconRows read;
        for (const std::string &file : Resources::in("icons"))
            readIcons("icons/" + file + ".xml", read);
        return read;
    }();
    return rows;
}

std::optional<char32_t> emojiNamed(std::string_view name)
{
    const std::u32string characters = toCodePoints(name);
    const bool isOne = characters.size() == 1 || (characters.size() == 2 && characters[1] == U'\uFE0F');
    return isOne && characters[0] >= 0x2000 && hasEmoji(characters[0]) ? std::optional(characters[0])
                                                                       : std::nullopt;
}

std::optional<Icon> iconNamed(std::string_view name)
{
    Icon icon;
    icon.sign = name;
    if (const auto row = iconRows().find(name); row != iconRows().end())
        icon = row->second;
    const bool isFace = !Portrait::named(icon.sign).figure.empty();
    const bool isBare = icon.sign.empty() && icon.on == "tile";
    return isBare || isFace || hasStillLife(icon.sign) || emojiNamed(icon.sign) ? std::optional(icon)
                                                                                : std::nullopt;
}

// Draws between 0,0 and 100,100. Where an icon is large, what others stand on is a thing and no sign.
class IconArtist {
public:
    // What it paints with is kept until the painter has finished. Only cards are higher than wide.
    IconArtist(Painter &painter, bool isLarge, std::deque<Picture> &kept, float height = 100)
        : painter(painter), isLarge(isLarge), kept(kept), height(height)
    {
    }

    void draw(const Icon &icon)
    {
        const Color color = icon.color.value_or(Theme::Gold);
        if (icon.on.empty()) {
            sign(icon.sign, icon.turn, {50, 50}, 100, icon.color, isLarge);
        } else if (icon.on == "tile" || icon.on == "disc") {
            ground(color, icon.on == "tile" ? 16 : 48);
            sign(icon.sign, icon.turn, {50, 50}, icon.on == "tile" ? 78 : 68);
        } else if (icon.on == "card") {
            const Vec2 middle{50, height * 0.56f};
            stage(color, middle);
            sign(icon.sign, icon.turn, middle, 84, {}, isLarge);
        } else if (icon.on == "stone") {
            sign(icon.on, 0, {50, 50}, 100, color, isLarge);
            carving(icon, color);
        } else {
            sign(icon.on, 0, {50, 50}, 100, color, isLarge);
            sign(icon.sign, icon.turn, {50, icon.on == "bag" ? 35.f : 50.f}, icon.on == "bag" ? 46 : 54, {},
                 isLarge);
        }
        if (!icon.badge.empty())
            badge(icon.badge);
        if (!icon.print.empty())
            print(icon.print);
    }

private:
    void placed(Vec2 middle, float side, float turn, const std::function<void()> &paint)
    {
        painter.save();
        painter.place(middle, turn, {side / 100, side / 100});
        painter.place({-50, -50});
        paint();
        painter.restore();
    }

    void ground(Color color, float radius)
    {
        const Color light = Theme::mix(color, Theme::Text, 0.5f),
                    dark = Theme::mix(color, Theme::Night, 0.4f);
        painter.box({2, 2, 96, 96}, {radius, {color, dark}, 3, {light, dark}});
        painter.box({16, 20, 68, 68}, {34, {light.withAlpha(0.5f), color.withAlpha(0)}});
    }

    // The picture of a card: light breaks from behind the thing, and the floor is dark enough for stars.
    void stage(Color color, Vec2 middle)
    {
        constexpr int rays = 9;
        constexpr float reach = 200;
        const Color light = Theme::mix(color, Theme::Text, 0.6f),
                    dark = Theme::mix(color, Theme::Night, 0.72f);
        painter.box({0, 0, 100, height}, {0, {Theme::mix(color, Theme::Text, 0.12f), dark}});
        for (int i = 0; i < rays; ++i) {
            const auto edge = [&](float turn) {
                const float angle = 2 * Pi * (float(i) + turn) / rays;
                return middle + Vec2{std::sin(angle), std::cos(angle)} * reach;
            };
            painter.polygon(std::array{middle, edge(-0.25f), edge(0.25f)}, light.withAlpha(0.13f));
        }
        painter.box({50, middle.y, 0, 0}, {1000, Color{0, 0, 0, 0}, 0, {}, {light.withAlpha(0.75f), 46, {}}});
        painter.box({0, 0, 100, height * 0.34f}, {0, {dark.withAlpha(0.3f), dark}});
    }

    void sign(std::string_view name, float turn, Vec2 middle, float side, std::optional<Color> main = {},
              bool asThing = false)
    {
        if (name.empty())
            return; // a bare tile
        const auto emoji = emojiNamed(name);
        placed(middle, side, emoji ? turn : 0, [&] {
            if (emoji)
                return edged(kept.emplace_back(emojiPicture(*emoji)));
            const int pixels = int(std::ceil(100 * painter.pixelsPerUnit()));
            if (const Portrait face = Portrait::named(name); !face.figure.empty())
                return painter.picture({0, 0, 100, 100}, kept.emplace_back(face.picture(pixels)));
            const StillLife thing{name, main, turn};
            painter.picture({0, 0, 100, 100},
                            kept.emplace_back(asThing ? thing.asThing(pixels) : thing.asSign(pixels)));
        });
    }

    void carving(const Icon &icon, Color stone)
    {
        const Color light = Theme::mix(stone, Theme::Text, 0.75f);
        if (isLarge)
            painter.box({32, 32, 36, 36}, {18, Color{0, 0, 0, 0}, 0, {}, {light.withAlpha(0.9f), 22, {}}});
        placed({50, 50}, 54, 0, [&] {
            const int pixels = int(std::ceil(100 * painter.pixelsPerUnit()));
            painter.picture({0, 0, 100, 100},
                            kept.emplace_back(StillLife{icon.sign, {}, icon.turn}.asCarving(pixels, stone)));
        });
    }

    // With the dark edge that the signs have.
    void edged(const Picture &picture)
    {
        for (int i = 0; i < 8; ++i) {
            const float angle = Pi / 4 * float(i);
            painter.picture({2.5f * std::cos(angle), 2.5f * std::sin(angle), 100, 100}, picture, {IconInk});
        }
        painter.picture({0, 0, 100, 100}, picture);
    }

    void badge(const std::string &name)
    {
        if (const auto icon = iconNamed(name)) // another icon
            return placed(isLarge ? Vec2{78, 31} : Vec2{77, 23}, isLarge ? 42 : 48, 0,
                          [&] { IconArtist(painter, isLarge, kept).draw(*icon); });
        TextStyle style = lettersOf(isLarge ? 22 : 38);
        const float high = style.size * 1.16f,
                    wide = std::max(high, preferredSize(name, style).x + high * 0.4f);
        const Rect plate{(isLarge ? 88 : 98) - wide, isLarge ? 9.f : 3.f, wide, high};
        painter.box(plate, {high / 2, {Color::hex(0x3E6CC8), Color::hex(0x24448E)}, 3, IconInk});
        painter.text(TextLayout(name, plate, style), {1, IconInk, 2});
    }

    void print(const std::string &letters)
    {
        const float share = isLarge ? 0.72f : 1; // smaller, so that it leaves the thing below to be seen
        const TextStyle style = lettersOf((toCodePoints(letters).size() > 2 ? 36 : 44) * share);
        painter.text(TextLayout(letters, {0, 0, 100, 100}, style), {1, IconInk, 5});
    }

    static TextStyle lettersOf(float size)
    {
        TextStyle style;
        style.size = size;
        style.bold = true;
        style.wrap = false;
        style.color = Theme::Text;
        style.align = TextAlign::MiddleCenter;
        return style;
    }

    Painter &painter;
    const bool isLarge;
    std::deque<Picture> &kept;
    const float height;
};

bool isCard(std::string_view name)
{
    const auto row = iconRows().find(name);
    return row != iconRows().end() && row->second.on == "card";
}

Picture drawIcon(const Icon &icon, int pixels, int high, bool isLarge)
{
    if (icon.on.empty() && icon.badge.empty() && icon.print.empty() && hasStillLife(icon.sign)) {
        const StillLife thing{icon.sign, icon.color, icon.turn};
        return isLarge ? thing.asThing(pixels) : thing.asSign(pixels);
    }
    Picture picture(pixels, high);
    Painter painter(picture, float(pixels) / 100);
    std::deque<Picture> kept;
    IconArtist(painter, isLarge, kept, 100 * float(high) / float(pixels)).draw(icon);
    painter.finish();
    return picture;
}

Picture drawIcon(std::string_view name, int pixels, int high, bool isLarge)
{
    std::optional<Icon> icon = iconNamed(name);
    if (!icon) {
        Mistakes::report("no sprite is named " + std::string(name));
        icon.emplace().sign = "question";
    }
    return drawIcon(*icon, pixels, high, isLarge);
}

// What touches the ground: its lowest pixels, in parts of the picture.
Rect footOf(const Picture &picture)
{
    constexpr uint32_t Solid = 160;
    const int wide = picture.width(), high = picture.height(), step = std::max(wide / 128, 1);
    int low = -1, left = wide, right = 0;
    for (int y = high - 1; y >= 0 && (low < 0 || low - y < high / 14); --y)
        for (int x = 0; x < wide; x += step)
            if (picture.row(y)[x] >> 24 > Solid) {
                low = std::max(low, y);
                left = std::min(left, x), right = std::max(right, x + step);
            }
    if (low < 0)
        return {0.5f, 0, 0, 0};
    return {float(left) / float(wide), 1 - float(low + 1) / float(high), float(right - left) / float(wide),
            0};
}

// A badge hangs on its thing, and does not carry it.
const Rect &footOf(std::string_view name, const Picture &picture)
{
    static std::map<std::string, Rect, std::less<>> known;
    if (const auto found = known.find(name); found != known.end())
        return found->second;
    Icon icon = iconNamed(name).value_or(Icon{});
    const bool isAlone = std::exchange(icon.badge, "").empty();
    return known.emplace(name, footOf(isAlone ? picture : drawIcon(icon, 96, 96, true))).first->second;
}

// Darkest in its middle, and gone at its edge.
void paintContact(Painter &painter, Vec2 middle, float wide, float alpha)
{
    constexpr int Corners = 24;
    constexpr float Flat = 0.3f;
    constexpr std::pair<float, float> rings[] = {{0, 0.7f}, {0.55f, 0.55f}, {0.8f, 0.2f}, {1, 0}}; // how dark
    const auto at = [&](int corner, std::pair<float, float> ring) {
        const float angle = 2 * Pi * float(corner) / Corners, reach = ring.first * wide / 2;
        return PaintVertex{middle + Vec2{std::cos(angle), std::sin(angle) * Flat} * reach,
                           {},
                           Theme::Night.withAlpha(ring.second * alpha)};
    };
    std::vector<PaintVertex> corners;
    for (size_t i = 0; i + 1 < std::size(rings); ++i)
        for (int corner = 0; corner < Corners; ++corner) {
            const PaintVertex in = at(corner, rings[i]), out = at(corner, rings[i + 1]),
                              nextIn = at(corner + 1, rings[i]), nextOut = at(corner + 1, rings[i + 1]);
            corners.insert(corners.end(), {in, out, nextOut, nextOut, nextIn, in});
        }
    painter.triangles(corners);
}

// Tiles and cards don't stand anywhere, and some things fly.
bool isStanding(std::string_view name)
{
    const std::optional<Icon> icon = iconNamed(name);
    const std::string thing = !icon ? "" : icon->on.empty() ? icon->sign : icon->on;
    return hasStillLife(thing) && !StillLife{thing, {}}.isAloft();
}

}

bool hasIcon(std::string_view name)
{
    return iconNamed(name).has_value();
}

// Beside equals a thing looks as they do, also where a number takes the foot of its cell.
bool isLargeIcon(const Rect &area)
{
    return std::min(area.w, area.h * 4 / 3) >= 96;
}

void paintIcon(Painter &painter, const Rect &area, std::string_view name, const PictureLook &look,
               const IconGround &ground)
{
    static PictureCache<std::tuple<std::string, int, bool>> drawn(32);
    const float side = std::min(area.w, area.h);
    const Vec2 size = isCard(name) ? Vec2{area.w, area.h} : Vec2{side, side};
    // In steps, so that an icon that grows or pulses is not drawn anew for every frame.
    const int pixels = std::clamp(int(std::ceil(size.x * painter.pixelsPerUnit() / 16)) * 16, 16, 512),
              percentHigh = int(std::round(100 * size.y / size.x));
    const bool isLarge = isLargeIcon(area);
    const Picture &picture = drawn.get({std::string(name), percentHigh, isLarge}, pixels, [&] {
        return drawIcon(name, pixels, pixels * percentHigh / 100, isLarge);
    });
    PictureLook shown = look;
    if (isCard(name))
        shown.radius = 9; // as the inner corners of its frame
    Rect place{area.center().x - size.x / 2, area.center().y - size.y / 2, size.x, size.y};
    if (isLarge && (ground.height || (ground.isThere && isStanding(name)))) {
        constexpr float Most = 0.14f; // so far to the side a thing goes to stand in the middle
        const Rect &foot = footOf(name, picture);
        const float wide = std::max(foot.w, 0.12f) * place.w, deep = foot.w * place.h * 0.1f;
        if (ground.height) {
            place.x += clamp(0.5f - foot.center().x, -Most, Most) * place.w;
            place.y = *ground.height - foot.y * place.h - deep; // the foot's middle, not its front
        }
        paintContact(painter, {place.x + foot.center().x * place.w, place.y + foot.y * place.h + deep},
                     wide * 1.25f, float(look.tint.a) / 255);
    }
    painter.picture(place, picture, shown);
}
