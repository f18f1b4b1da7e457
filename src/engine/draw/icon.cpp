/*
 * Turns a name into a square picture. The name is split into words, and the words choose the
 * shape, the colours and the letters; what they leave open comes from a hash of the name, so the
 * same name looks the same in every run. drawShape paints in a square of 100 by 100 units, taking
 * shapes from outlines written as text, and draw puts the result with rounded corners into a
 * second picture, where small letters may be added. iconPicture keeps each finished picture by
 * name and size, and paintIcon asks it for the size that the screen needs.
 */
#include "engine/draw/icon.h"

#include "engine/draw/font.h"
#include "engine/draw/icon_shapes.h"
#include "engine/draw/picture.h"
#include "engine/draw/theme.h"
#include <algorithm>
#include <array>
#include <charconv>
#include <map>
#include <string>
#include <vector>

namespace {

constexpr Color IconWhite = Color::hex(0xFFFFFF), IconBlack = Color::hex(0x000000),
                InkColor = Color::hex(0x1A1426);

// "hero/Aria_5103", "chestGold" -> hero, aria, 5103 and chest, gold.
std::vector<std::string> wordsOf(std::string_view name)
{
    // Starts as Other, so the first letter or digit opens a word and words.back() has something to
    // add to.
    enum Kind { Other, Lower, Upper, Digit } before = Other;
    std::vector<std::string> words;
    for (const char c : name) {
        const Kind kind = c >= 'a' && c <= 'z'   ? Lower
                          : c >= 'A' && c <= 'Z' ? Upper
                          : c >= '0' && c <= '9' ? Digit
                                                 : Other;
        // A small letter goes on after a capital, which keeps "Aria" whole, while a capital after
        // a small letter starts a new word. Several capitals in a row stay together with what
        // follows: "HPBar" is the one word "hpbar".
        const bool goesOn = kind == before || (kind == Lower && before == Upper);
        if (kind != Other && !goesOn)
            words.emplace_back();
        if (kind != Other)
            words.back() += kind == Upper ? char(c + 32) : c;
        before = kind;
    }
    return words;
}

// Random to look at, but the same in every run.
class Choice {
public:
    // FNV-1a over the bytes of the text. Unlike std::hash, whose values may differ between
    // libraries, it ties the look of an icon to its name alone.
    explicit Choice(std::string_view text)
    {
        for (const char c : text)
            state_ = (state_ ^ uint8_t(c)) * 16777619u;
    }
    // Every call moves the state on, so a result depends on how many calls came before it. A call
    // put between two others changes all later choices for every name. `count` must not be 0.
    size_t below(size_t count)
    {
        state_ = (state_ ^ state_ >> 15) * 0x2C1B3C6Du;
        state_ ^= state_ >> 12;
        return state_ % count;
    }
    template<size_t Count> Color from(const Color (&colors)[Count]) { return colors[below(Count)]; }

private:
    uint32_t state_ = 2166136261u;
};

struct ColorWord {
    std::string_view word;
    Color color;
};
// The order here is free, as each word is looked up by itself. A word must be in small letters to
// be found, since wordsOf makes them so.
constexpr ColorWord ColorWords[] = {
    {"amber", Color::hex(0xF0A13A)},
    {"black", Color::hex(0x4A4658)},
    {"blue", Color::hex(0x3F8FEA)},
    {"brass", Color::hex(0xC9A24B)},
    {"dawn", Color::hex(0xF08FA0)},
    {"driftwood", Color::hex(0xA98A6A)},
    {"ember", Color::hex(0xE8633A)},
    {"frost", Color::hex(0x7CCBEA)},
    {"gold", Color::hex(0xEDBB4C)},
    {"green", Color::hex(0x4DB868)},
    {"iron", Color::hex(0x7F8CA0)},
    {"oak", Color::hex(0xA8743F)},
    {"purple", Color::hex(0x9A62E0)},
    {"red", Color::hex(0xE04848)},
    {"scarlet", Color::hex(0xE03C50)},
    {"silver", Color::hex(0xB8C4D6)},
    {"tin", Color::hex(0x93A3AD)},
    {"white", Color::hex(0xE6E9F2)},
    {"yellow", Color::hex(0xF2CF4A)},
    {"diamond", Color::hex(0x62C8F0)},
    // Things that have a colour of their own.
    {"bag", Color::hex(0xB07A45)},
    {"check", Color::hex(0x5CC878)},
    {"close", Color::hex(0xDCE2F0)},
    {"coin", Color::hex(0xF0BE55)},
    {"drop", Color::hex(0x45A5EC)},
    {"fire", Color::hex(0xF0692E)},
    {"flame", Color::hex(0xF0692E)},
    {"heart", Color::hex(0xE8485C)},
    {"minus", Color::hex(0xDCE2F0)},
    {"mouth", Color::hex(0xE8607A)},
    {"pause", Color::hex(0xDCE2F0)},
    {"play", Color::hex(0xDCE2F0)},
    {"plus", Color::hex(0xDCE2F0)},
    {"snow", Color::hex(0x86D2F2)},
    {"thunder", Color::hex(0x5B6FD6)},
    {"water", Color::hex(0x45A5EC)},
};
// Choice takes an entry by the hash modulo the length, so adding or moving one gives names without
// a colour word other colours.
constexpr Color MainColors[] = {Color::hex(0xD9534F), Color::hex(0xE07B39), Color::hex(0xD9A334),
                                Color::hex(0x86B545), Color::hex(0x3FA56B), Color::hex(0x35A39B),
                                Color::hex(0x3F8FCB), Color::hex(0x4F6BD6), Color::hex(0x7B5BD0),
                                Color::hex(0xA851BF), Color::hex(0xCF4F8D), Color::hex(0x8A7563)};
constexpr Color SkinColors[] = {Color::hex(0xF6D3B3), Color::hex(0xEBBD94), Color::hex(0xD39D70),
                                Color::hex(0xA87047), Color::hex(0x7B4E33)};
constexpr Color HairColors[] = {Color::hex(0x3A2A2A), Color::hex(0x6B4128), Color::hex(0xB5652B),
                                Color::hex(0xE0B252), Color::hex(0xD8DCE6), Color::hex(0x8C3B3B),
                                Color::hex(0x4B5A8C), Color::hex(0x2F6B62)};

// The colours of one icon, by Tone.
using Palette = std::array<Color, 9>;

// The hash of the whole name gives the main colour unless a word names one; of several such words
// the last wins, so "red_gold" is gold. The entries have to stand in the order of Tone, whose
// values index them.
Palette paletteOf(std::string_view name, const std::vector<std::string> &words)
{
    Choice choice(name);
    Color main = choice.from(MainColors);
    for (const std::string &word : words)
        if (const auto *found = std::ranges::find(ColorWords, word, &ColorWord::word);
            found != std::end(ColorWords))
            main = found->color;
    return {main,
            Theme::mix(main, IconWhite, 0.45f),
            Theme::mix(main, IconBlack, 0.35f),
            Color::hex(0xB9C6DA),
            Color::hex(0xF0BE55),
            Color::hex(0x9A6B43),
            Color::hex(0xF5ECD8),
            InkColor,
            Color::hex(0xFFFFFF, 90)};
}

// --- Outlines

using Outline = std::vector<std::vector<Vec2>>; // closed lines, the holes among them run the other way round

// Reads outlines written as letters with numbers behind them: M starts a line at a point, L adds a
// corner, Q a curve with its bend and its end, and any other letter a circle with its middle and
// radius, where O marks a hole. L and Q add to the latest line, so an M or a circle has to come
// before them. The lines are moved out at the end, so a reader serves for one reading, and the
// text must outlive it.
class OutlineReader {
public:
    explicit OutlineReader(std::string_view text) : rest_(text) {}

    Outline read()
    {
        while (!rest_.empty()) {
            const char command = rest_.front();
            rest_.remove_prefix(1);
            readCommand(command);
        }
        return std::move(lines_);
    }

private:
    void readCommand(char command)
    {
        if (command == ' ')
            return;
        // Each command starts with a point, so it is read before they part.
        const Vec2 first = point();
        if (command == 'M') {
            lines_.push_back({first});
        } else if (command == 'L') {
            lines_.back().push_back(first);
        } else if (command == 'Q') {
            addCurve(first, point());
        } else {
            addCircle(first, number(), command == 'O' ? -1.0f : 1.0f);
        }
    }

    // A quadratic Bézier curve in 12 straight pieces. From 0,0 with the bend at 50,100 to 100,0,
    // the sixth step has t = 0.5 and gives 50,50. Counting starts at 1 because the starting point
    // is on the line already, and `from` is a copy because push_back may move the points.
    void addCurve(Vec2 bend, Vec2 to)
    {
        constexpr int Steps = 12;
        std::vector<Vec2> &line = lines_.back();
        const Vec2 from = line.back();
        for (int i = 1; i <= Steps; ++i) {
            const float t = float(i) / Steps, rest = 1 - t;
            line.push_back(from * (rest * rest) + bend * (2 * rest * t) + to * (t * t));
        }
    }

    void addCircle(Vec2 middle, float radius, float direction)
    {
        constexpr int Steps = 40;
        lines_.emplace_back();
        // The last step stops short of the first point, since whoever draws a line closes it.
        for (int i = 0; i < Steps; ++i) {
            const float angle = direction * 2 * Pi * float(i) / Steps;
            lines_.back().push_back(middle + Vec2{std::cos(angle), std::sin(angle)} * radius);
        }
    }

    float number()
    {
        // When only spaces are left, find_first_not_of gives npos, and the minimum keeps the cut
        // within the text.
        rest_.remove_prefix(std::min(rest_.find_first_not_of(' '), rest_.size()));
        float value = 0;
        // Stops at the first character that isn't part of the number, so a command may follow
        // without a space. Where no number stands, nothing is consumed and the value is 0.
        const char *end = std::from_chars(rest_.data(), rest_.data() + rest_.size(), value).ptr;
        rest_.remove_prefix(size_t(end - rest_.data()));
        return value;
    }
    Vec2 point()
    {
        // Read in a statement of its own, so that x is taken from the text before y.
        const float x = number();
        return {x, number()};
    }

    std::string_view rest_;
    Outline lines_;
};

// --- Drawing

constexpr Rect Whole{0, 0, 100, 100};
// In units of the 100 wide square. The tile and the final rounding in draw share it, so that their
// corners agree.
constexpr float CornerRadius = 13;

// Paints named shapes in the colours of one palette. It keeps references only, so the painter and
// the palette must outlive it.
class IconArtist {
public:
    IconArtist(Painter &painter, const Palette &palette) : painter_(painter), palette_(palette) {}

    // All shapes get one dark edge around them together.
    void draw(const std::vector<std::string_view> &shapes, float edge = 7)
    {
        // The edges of all shapes come before the first fill. Taken shape by shape, the edge of a
        // later one would run across the fill of an earlier one.
        for (const std::string_view shape : shapes)
            for (const IconPiece &piece : iconShape(shape))
                if (piece.tone != Tone::Shine)
                    drawEdge(OutlineReader(piece.outline).read(), edge);
        for (const std::string_view shape : shapes)
            for (const IconPiece &piece : iconShape(shape))
                fill(piece);
    }

private:
    void drawEdge(const Outline &outline, float width)
    {
        for (const std::vector<Vec2> &line : outline)
            for (size_t i = 0; i < line.size(); ++i)
                painter_.line(line[i], line[(i + 1) % line.size()], width, InkColor);
    }

    void fill(const IconPiece &piece)
    {
        // One polygon holds all lines: the way from one to the next is gone back at the end, and encloses
        // nothing.
        const Outline outline = OutlineReader(piece.outline).read();
        std::vector<Vec2> corners;
        for (const std::vector<Vec2> &line : outline) {
            corners.insert(corners.end(), line.begin(), line.end());
            corners.push_back(line.front());
        }
        // With lines A, B and C the corners run A, a0, B, b0, C, c0 and then c0, b0, a0, so the
        // ways between a0, b0 and c0 are each taken once in both directions.
        for (size_t i = outline.size(); i-- > 0;)
            corners.push_back(outline[i].front());
        const Color color = palette_[size_t(piece.tone)];
        const bool flat = piece.tone == Tone::Shine || piece.tone == Tone::Ink;
        painter_.polygon(corners, flat ? Gradient(color)
                                       : Gradient(Theme::mix(color, IconWhite, 0.18f),
                                                  Theme::mix(color, IconBlack, 0.16f)));
    }

    Painter &painter_;
    const Palette &palette_;
};

// The word must not be empty, which wordsOf ensures. Digits stay as they are, and the braces make
// a string of one character.
std::string capital(const std::string &word)
{
    const char first = word.front();
    return {first >= 'a' && first <= 'z' ? char(first - 32) : first};
}

// Of the words from `first` on: "AB" for two words, "Ab" for one.
std::string initialsOf(const std::vector<std::string> &words, size_t first)
{
    // From the second word on, hero, aria, 5103 gives "A5", and chest, gold gives "Go". Words
    // after those two don't count, and a single letter stands alone, as substr may start at the
    // very end.
    if (words.size() <= first)
        return {};
    if (words.size() > first + 1)
        return capital(words[first]) + capital(words[first + 1]);
    return capital(words[first]) + words[first].substr(1, 1);
}

void drawInitials(Painter &painter, const std::string &text, TextAlign align, float size)
{
    TextStyle style;
    style.size = size;
    style.bold = true;
    style.color = Theme::Text;
    style.align = align;
    style.wrap = false;
    TextLook look;
    look.outline = InkColor;
    look.outlineWidth = size / 8;
    painter.text(TextLayout(text, {5, 2, 90, 96}, style), look);
}

// The tile that portraits, skills and cards stand on.
void drawTile(Painter &painter, Color upper, Color lower)
{
    painter.box(Whole, {CornerRadius, {upper, lower}});
    // A glow: the radius is half of the side, which makes the box a circle, and it fades out
    // downwards.
    painter.box({14, 22, 72, 72},
                {36, {Theme::mix(upper, IconWhite, 0.3f).withAlpha(0.45f), upper.withAlpha(0)}});
}

void drawHero(Painter &painter, const std::vector<std::string> &words, Palette palette)
{
    // A hero keeps the face in every dress: the name alone chooses it, the rest of the words the clothes.
    Choice choice(words[1]);
    using enum Tone;
    // The order of these choices, and of those for the shapes below, belongs to the face: swapping
    // two gives heroes another look.
    const Color hair = choice.from(HairColors), skin = choice.from(SkinColors),
                behind = choice.from(MainColors);
    // The palette is a copy, so tones can be given to hair and skin here. Main and the others that
    // aren't replaced still come from the whole name and colour the clothes.
    palette[size_t(Light)] = hair;
    palette[size_t(Paper)] = skin;
    palette[size_t(Wood)] = Theme::mix(skin, Color::hex(0x8A3A30), 0.3f);
    palette[size_t(Shine)] = Color::hex(0xFFFFFF, 220);
    drawTile(painter, Theme::mix(behind, Theme::Night, 0.25f), Theme::mix(behind, Theme::Night, 0.7f));

    const std::string hairStyle = std::to_string(choice.below(5)), body = std::to_string(choice.below(3));
    const std::string own = std::to_string(choice.below(5));
    // Painted in this order, from the hair behind the head to the hair in front, which share a
    // number to match. The strings need this array to live in, since the artist gets only views of
    // them.
    const std::string shapes[] = {"hero-back-" + hairStyle, "hero-body-" + body, "hero-face",
                                  "hero-own-" + own, "hero-hair-" + hairStyle};
    IconArtist(painter, palette).draw({std::begin(shapes), std::end(shapes)}, 4);
}

void drawSkill(Painter &painter, std::string_view shape, const Palette &palette)
{
    using enum Tone;
    drawTile(painter, palette[size_t(Main)], Theme::mix(palette[size_t(Main)], Theme::Night, 0.65f));
    painter.save();
    // 18 + 0.64 * 100 = 82, so the sign has a margin of 18 on each side.
    painter.place({18, 18}, 0, {0.64f, 0.64f});
    IconArtist(painter, palette).draw({shape});
    painter.restore();
}

// Arrows point to the right unless the name says where.
float turnOf(const std::vector<std::string> &words)
{
    constexpr std::pair<std::string_view, float> Turns[] = {
        {"left", 180}, {"back", 180}, {"previous", 180}, {"up", 90}, {"down", -90}};
    // The order of the table decides, not that of the name: "up_left" turns by 180 degrees.
    for (const auto &[word, degrees] : Turns)
        if (std::ranges::find(words, word) != words.end())
            return degrees;
    return 0;
}

bool isPortrait(const std::vector<std::string> &words)
{
    // The second word is required because drawHero takes the face from it.
    return words.size() > 1 && (words[0] == "hero" || words[0] == "back" || words[0] == "head");
}

bool isMonster(const std::vector<std::string> &words)
{
    return !words.empty() && (words[0] == "monster" || words[0] == "boss" || words[0] == "enemy");
}

// The first word that has a shape, or the end. The iterator points into `words`, which has to
// outlive it.
auto shapeWord(const std::vector<std::string> &words)
{
    return std::ranges::find_if(words, [](const std::string &word) { return !iconShape(word).empty(); });
}

// An item or a hero, not an arrow of the window, nor a name that is shown in letters anyway.
bool showsThing(const std::vector<std::string> &words)
{
    // Reads words[0], so there must be at least one word; draw checks that first.
    const auto named = shapeWord(words);
    return isPortrait(words) || isMonster(words) || words[0] == "skill" ||
           (named != words.end() && iconShape(*named).front().shape != "arrow");
}

// Goes from the special to the general: portraits, monsters, skills and cards, a word with a
// shape, and at last letters on a tile. A name without letters or digits gets the bare tile.
void drawShape(Painter &painter, std::string_view name)
{
    const std::vector<std::string> words = wordsOf(name);
    const std::string kind = words.empty() ? "" : words.front();
    const Palette palette = paletteOf(name, words);
    IconArtist artist(painter, palette);
    Choice choice(name);

    if (isPortrait(words))
        return drawHero(painter, words, palette);
    if (isMonster(words))
        return artist.draw({std::array{"monster-0", "monster-1", "monster-2"}[choice.below(3)]});

    const auto named = shapeWord(words);
    if (kind == "skill" || kind == "card") {
        constexpr std::string_view Signs[] = {"flame", "snow",   "sword",  "star",  "drop",
                                              "eye",   "heart",  "shield", "bolt",  "hand",
                                              "shell", "flower", "skull",  "ghost", "lantern"};
        // If the first word with a shape is "skill" or "card" itself, it says nothing about the
        // sign, and the hash picks one.
        const bool isNamed = named != words.end() && *named != kind;
        return drawSkill(painter, isNamed ? std::string_view(*named) : Signs[choice.below(std::size(Signs))],
                         palette);
    }
    if (named != words.end()) {
        const float turn = turnOf(words);
        painter.save();
        // Turns and scales around the middle: the second call moves the shape's centre to the
        // origin, the first brings it back to 50,50. At 0.92 an unturned shape keeps 4 units free
        // on each side for its edge. Only arrows turn, so "left" in another name does nothing.
        painter.place({50, 50}, iconShape(*named).front().shape == "arrow" ? turn : 0, {0.92f, 0.92f});
        painter.place({-50, -50});
        artist.draw({*named});
        painter.restore();
        return;
    }
    drawTile(painter, palette[0], Theme::mix(palette[0], Theme::Night, 0.6f));
    drawInitials(painter, initialsOf(words, 0), TextAlign::MiddleCenter, 46);
}

Picture draw(std::string_view name, int pixels)
{
    const float scale = float(pixels) / 100;
    // Two pictures, because the rounding applies to a picture as a whole. The letters are put on
    // afterwards and aren't cut by it.
    Picture shape(pixels, pixels), result(pixels, pixels);
    Painter shapePainter(shape, scale), painter(result, scale);
    drawShape(shapePainter, name);
    shapePainter.finish();
    PictureLook rounded;
    rounded.radius = CornerRadius;
    painter.picture(Whole, shape, rounded);

    // Two swords differ in little more than their names.
    constexpr int Readable = 44;
    const std::vector<std::string> words = wordsOf(name);
    // The letters aim at 20 pixels, within 14 to 25 units: at 44 pixels they take 25 units, or 11
    // pixels, at 100 they take 20, and at 200 they take 14 units, or 28 pixels. They start at the
    // second word, as the first tells the kind.
    if (pixels >= Readable && words.size() > 1 && showsThing(words))
        drawInitials(painter, initialsOf(words, 1), TextAlign::LowerLeft, clamp(20 / scale, 14, 25));
    painter.finish();
    return result;
}

}

// Tells only whether some word has a shape. iconPicture draws any name, if need be as letters on a
// tile.
bool hasIcon(std::string_view name)
{
    const std::vector<std::string> words = wordsOf(name);
    return shapeWord(words) != words.end();
}

const Picture &iconPicture(std::string_view name, int pixels)
{
    // Nothing is removed, and a map leaves its entries in place when others join, so the returned
    // references stay valid.
    static std::map<std::pair<std::string, int>, Picture, std::less<>> icons;
    // The size is limited before the lookup, so requests for 600 and 1000 pixels share the picture
    // of 512.
    const auto key = std::pair(std::string(name), std::clamp(pixels, 8, 512));
    const auto known = icons.find(key);
    return known != icons.end() ? known->second : icons.emplace(key, draw(name, key.second)).first->second;
}

void paintIcon(Painter &painter, const Rect &area, std::string_view name, const PictureLook &look)
{
    // The largest square that fits, in the middle of the area. An area of 60 by 40 at 1.5 pixels a
    // unit gets a side of 40 and a picture of 60 pixels, 10 units in from the left.
    const float side = std::min(area.w, area.h);
    const Picture &picture = iconPicture(name, int(side * painter.pixelsPerUnit() + 0.5f));
    painter.picture({area.center().x - side / 2, area.center().y - side / 2, side, side}, picture, look);
}
