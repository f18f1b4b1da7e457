#include "engine/world/wardrobe.h"
#include "engine/core/enum_names.h"
#include "engine/core/mistakes.h"
#include "engine/core/resources.h"
#include "engine/text/delimited.h"
#include "engine/world/cut_stone.h"
#include <map>
#include <span>

static constexpr std::string_view stuffNames[] = {
    "plain", "skin",   "hair",    "cloth", "folds", "wood",     "flame",  "blush", "iris", "metal",
    "glass", "boards", "leather", "paper", "fur",   "feathers", "scales", "shell", "stone"};
ENUM_FIELD(Sight::Stuff, stuffNames)

namespace {

using Pieces = std::map<std::string, Piece, std::less<>>;
using Words = std::span<const std::string_view>;

constexpr std::string_view tintNames[] = {"skin", "hair", "eyes", "cloth", "trim", "metal", "light", "main"};
// The colours of all signs. Metals and lights have their shine from here.
struct Paint {
    std::string_view name;
    Color color;
    float shine = 0, glow = 0;
    Sight::Stuff stuff = Sight::Stuff::Plain;
};
constexpr Paint paints[] = {
    {"gold", Color::hex(0xFFC43A), 0.8f, 0, Sight::Stuff::Metal},
    {"brass", Color::hex(0xD89A3C), 0.6f, 0, Sight::Stuff::Metal},
    {"steel", Color::hex(0xC6D4E8), 0.8f, 0, Sight::Stuff::Metal},
    {"iron", Color::hex(0x5E6680), 0.5f, 0, Sight::Stuff::Metal},
    {"wood", Color::hex(0xA9683A), 0, 0, Sight::Stuff::Wood},
    {"paper", Color::hex(0xFFF3DA), 0, 0, Sight::Stuff::Paper},
    {"rope", Color::hex(0xDDBF86)},
    {"ink", Color::hex(0x3A2C4C)},
    {"red", Color::hex(0xE8483F)},
    {"orange", Color::hex(0xFF8B32)},
    {"green", Color::hex(0x52BE62)},
    {"teal", Color::hex(0x2FB3A6)},
    {"sky", Color::hex(0x86D4F8)},
    {"blue", Color::hex(0x3F86EE)},
    {"indigo", Color::hex(0x4F5BC6)},
    {"violet", Color::hex(0x9A62E0)},
    {"pink", Color::hex(0xFF8FB2)},
    {"white", Color::hex(0xFFFFFF)},
    {"lit", Color::hex(0xFFE48A), 0, 0.85f},
};
const Paint *paintOf(std::string_view tint)
{
    const auto found =
        std::ranges::find(paints, tint.substr(0, tint.find_last_not_of("+-") + 1), &Paint::name);
    return found == std::end(paints) ? nullptr : found;
}

constexpr std::string_view formNames[] = {"ball", "dome", "cone", "bell", "box"};
constexpr std::string_view boneNames[] = {"root",  "hips", "body", "head", "cape", "tail",
                                          "orbit", "arm",  "hand", "leg",  "foot", "wing"};

// Takes the text up to the separator away, and gives it.
std::string_view cutAt(std::string_view &text, char separator)
{
    const std::string_view piece = text.substr(0, text.find(separator));
    text.remove_prefix(std::min(piece.size() + 1, text.size()));
    return piece;
}

std::vector<std::string_view> wordsIn(std::string_view line)
{
    std::vector<std::string_view> words;
    while (!line.empty())
        if (const std::string_view word = cutAt(line, ' '); !word.empty())
            words.push_back(word);
    return words;
}

// "cloth", "cloth--" for two steps darker, "#FFD23E+" for one lighter.
bool parseTint(std::string_view text, Tint &tint)
{
    tint = {};
    for (; text.ends_with('+') || text.ends_with('-'); text.remove_suffix(1))
        tint.lighter += text.back() == '+' ? 1 : -1;
    if (const Paint *paint = paintOf(text)) {
        tint.own = paint->color;
        return true;
    }
    return text.starts_with('#') ? parseField(text, tint.own) : parseName(tintNames, text, tint.source);
}

// "x,y,z", or "@around,up,distance": in degrees from straight ahead, and turned to look outwards.
bool parsePlace(std::string_view text, Place &place)
{
    if (!text.starts_with('@'))
        return parseField(text, place.position);
    Vec3 polar;
    if (!parseField(text.substr(1), polar))
        return false;
    place.rotation = Quat::euler({-polar.y, polar.x, 0});
    place.position = place.rotation * Vec3(0, 0, polar.z);
    return true;
}

bool parseSize(std::string_view text, Vec3 &half)
{
    float radius = 0;
    if (text.find(',') != text.npos)
        return parseField(text, half);
    const bool isRead = parseField(text, radius);
    half = Vec3::One * radius;
    return isRead;
}

bool parseMoods(std::string_view text, unsigned &moods)
{
    moods = 0;
    for (const std::string &name : split(text, ",")) {
        Mood mood;
        if (!parseField(name, mood))
            return false;
        moods |= 1u << int(mood);
    }
    return true;
}

// The line of a shape, which may stand for several.
class ShapeLine {
public:
    ShapeLine(Bone bone, const Paint *main) : main(main) { shape.bone = bone; }
    bool read(Words words);
    void addTo(Piece &piece) const;

private:
    bool readOption(std::string_view word);

    const Paint *main; // what the piece is painted with, if that is one of the palette
    Piece::Shape shape;
    Place place, end; // a rod has an end
    Vec3 turn;
    Vec2 radii;
    int ring = 1, wheel = 1; // around the upright axis, and around that to the viewer
    bool isMirrored = false, isPair = false;
};

bool ShapeLine::read(Words words)
{
    shape.isRod = words[0] == "rod";
    const size_t needed = shape.isRod ? 5 : 4;
    if (words.size() < needed || !parseTint(words[1], shape.tint) || !parsePlace(words[2], place))
        return false;
    shape.shine = shape.tint.source == Tint::Metal ? 0.8f : 0;
    shape.glow = shape.tint.source == Tint::Light ? 1 : 0;
    if (const Paint *paint = shape.tint.source == Tint::Main ? main : paintOf(words[1]))
        shape.shine = paint->shine, shape.glow = paint->glow, shape.ofPaint = paint->stuff;
    shape.isJewel = words[0] == "jewel", shape.isGlint = words[0] == "glint";
    shape.sides = shape.isJewel ? 8 : words[0] == "cut" ? 6 : 0; // a cone, but for these
    const std::string_view form = shape.sides || shape.isGlint ? "cone" : words[0];
    const bool isRead = shape.isRod
                            ? parsePlace(words[3], end) && parseField(words[4], radii)
                            : parseName(formNames, form, shape.lump.form) && parseSize(words[3], place.scale);
    return isRead && std::ranges::all_of(words.subspan(needed), [&](auto &word) { return readOption(word); });
}

bool ShapeLine::readOption(std::string_view word)
{
    if (word == "mirror" || word == "pair") {
        isMirrored = true, isPair = word == "pair";
        return true;
    }
    if (word == "fine")
        return shape.isFine = true;
    const std::string_view key = word.substr(0, word.find('=')), value = word.substr(word.find('=') + 1);
    const std::pair<std::string_view, float &> numbers[] = {
        {"top", shape.lump.top}, {"glow", shape.glow}, {"shine", shape.shine}, {"halo", shape.halo}};
    for (const auto &[name, number] : numbers)
        if (key == name)
            return parseField(value, number);
    return (key == "turn" && parseField(value, turn)) || (key == "ring" && parseField(value, ring)) ||
           (key == "wheel" && parseField(value, wheel)) ||
           (key == "sides" && parseField(value, shape.sides)) ||
           (key == "of" && parseField(value, shape.stuff.emplace())) ||
           (key == "if" && parseMoods(value, shape.moods));
}

void ShapeLine::addTo(Piece &piece) const
{
    const int count = std::max(ring, wheel);
    for (int i = 0; i < count; ++i) {
        const Quat around =
            Quat::around(wheel > 1 ? Vec3::Forward : Vec3::Up, 360.f * float(i) / float(count));
        const Quat turned = around * place.rotation * Quat::euler(turn);
        Piece::Shape made = shape;
        made.rod = {around * place.position, around * end.position, radii.x, radii.y, {}};
        made.lump.center = made.rod.a;
        made.lump.x = turned * Vec3::Right * place.scale.x;
        made.lump.y = turned * Vec3::Up * place.scale.y;
        made.lump.z = turned * Vec3::Forward * place.scale.z;
        piece.shapes.push_back(made);
        made.isMirrored = true, made.isLeft = isPair;
        if (isMirrored)
            piece.shapes.push_back(made);
    }
    if (shape.bone == Bone::Hand)
        piece.reach = std::max({piece.reach, place.position.y + place.scale.y, end.position.y});
    constexpr float ankles = -20;
    piece.isLong |= shape.bone == Bone::Hips && place.position.y - place.scale.y < ankles;
}

class WardrobeReader {
public:
    explicit WardrobeReader(std::string folder, const Pieces *others = nullptr)
        : folder(std::move(folder)), others(others)
    {
    }
    Pieces readAll();

private:
    bool readLine(Words words);
    const Piece *find(std::string_view name) const;

    const std::string folder;
    const Pieces *others; // whose shapes may be taken over
    Pieces pieces;
    Piece *piece = nullptr;
    Bone bone = Bone::Body;
    const Paint *main = nullptr;
};

Pieces WardrobeReader::readAll()
{
    for (const std::string &name : Resources::in(folder)) {
        const std::string file = folder + "/" + name;
        const std::string text = Resources::text(file).value_or("");
        std::string_view rest = text;
        for (int number = 1; !rest.empty(); ++number) {
            const std::string_view line = cutAt(rest, '\n');
            if (!line.starts_with('#') && !readLine(wordsIn(line)))
                Mistakes::report(file + ":" + std::to_string(number) + ": can't read \"" + std::string(line) +
                                 "\"");
        }
    }
    return std::move(pieces);
}

const Piece *WardrobeReader::find(std::string_view name) const
{
    if (const auto own = pieces.find(name); own != pieces.end())
        return &own->second;
    if (!others)
        return nullptr;
    const auto other = others->find(name);
    return other == others->end() ? nullptr : &other->second;
}

bool WardrobeReader::readLine(Words words)
{
    if (words.size() < 2)
        return words.empty();
    if (words[0] == "piece") {
        const auto [made, isNew] = pieces.try_emplace(std::string(words[1]));
        piece = &made->second;
        piece->name = words[1];
        main = words.size() == 4 ? paintOf(words[3]) : nullptr;
        return isNew && words.size() == 4 && parseName(boneNames, words[2], bone) &&
               parseTint(words[3], piece->main);
    }
    if (!piece)
        return false;
    if (words[0] == "on")
        return parseName(boneNames, words[1], bone);
    if (words[0] == "with") {
        const Piece *other = find(words[1]);
        if (!other || other == piece)
            return false;
        piece->shapes.insert(piece->shapes.end(), other->shapes.begin(), other->shapes.end());
        return true;
    }
    if (words[0] == "stance")
        return parseField(words[1], piece->stance);
    if (words[0] == "aloft")
        return parseField(words[1], piece->isAloft);
    ShapeLine line(bone, main);
    if (!line.read(words))
        return false;
    line.addTo(*piece);
    return true;
}

const Pieces &wardrobe()
{
    static const Pieces pieces = WardrobeReader("figures/wardrobe").readAll();
    return pieces;
}

} // namespace

const Piece *signNamed(std::string_view name)
{
    static const Pieces signs = WardrobeReader("signs", &wardrobe()).readAll();
    const auto found = signs.find(name);
    return found == signs.end() ? nullptr : &found->second;
}

bool parseField(std::string_view text, Tint &tint)
{
    return parseTint(text, tint);
}

void formatField(const Tint &tint, std::string &out)
{
    if (tint.source == Tint::Own)
        formatField(tint.own, out);
    else
        out += tintNames[tint.source];
    out.append(size_t(std::abs(tint.lighter)), tint.lighter > 0 ? '+' : '-');
}

bool parseField(std::string_view text, Outfit &outfit)
{
    const Pieces &pieces = wardrobe();
    Outfit read{std::string(text), {}};
    for (const std::string_view word : wordsIn(text)) {
        const size_t colon = word.find(':');
        const auto found = pieces.find(word.substr(0, colon));
        if (found == pieces.end())
            return false;
        read.worn.push_back({&found->second, found->second.main});
        if (colon != word.npos && !parseTint(word.substr(colon + 1), read.worn.back().main))
            return false;
    }
    outfit = std::move(read);
    return true;
}

void formatField(const Outfit &outfit, std::string &out)
{
    out += outfit.text;
}

// --- Showing

Color towards(Color from, Color to, float part)
{
    const auto one = [&](float a, float b) { return uint8_t(a + (b - a) * clamp(part, 0, 1)); };
    return {one(from.r, to.r), one(from.g, to.g), one(from.b, to.b), from.a};
}

Color Tint::stepped(Color color) const
{
    return towards(color, lighter > 0 ? Color{} : Color::hex(0x1C1430), 0.24f * float(std::abs(lighter)));
}

Tint Piece::Shape::tintWith(const Tint &main) const
{
    return tint.source == Tint::Main ? Tint{main.source, main.own, main.lighter + tint.lighter} : tint;
}

Vec2 Piece::Shape::squares() const
{
    constexpr float Side = 24;
    const auto around = [](float radius) { return std::max(std::round(2 * Pi * radius / Side), 1.f); };
    if (isRod)
        return {around(std::max(rod.radiusA, rod.radiusB)),
                distance(rod.a, rod.b) / Side * (bone == Bone::Body && rod.a.y < rod.b.y ? -1.f : 1.f)};
    const float wide = std::sqrt(lump.x.length() * lump.z.length()), tall = lump.y.length();
    const bool isBall = lump.form <= Sight::Lump::Dome;
    return {around(wide), (isBall ? Pi * std::sqrt((wide * wide + tall * tall) / 2) : 2 * tall) / Side};
}

void Piece::Shape::show(Sight &sight, const Place &place, const Sight::Surface &surface) const
{
    const auto along = [&](Vec3 axis) { return place.rotation * (place.scale * axis); };
    const float thick = place.scale.z;
    const Vec3 at = place(rod.a);
    const Sight::Lump placed{lump.form, at, along(lump.x), along(lump.y), along(lump.z), lump.top, surface};
    if (isRod)
        sight.limbs.push_back({at, place(rod.b), rod.radiusA * thick, rod.radiusB * thick, surface});
    else if (isGlint)
        addGlint(sight, placed);
    else if (isJewel)
        addJewel(sight, placed, sides);
    else if (sides)
        addCutStone(sight, placed, sides);
    else
        sight.lumps.push_back(placed);
    if (halo > 0) {
        const Color color = surface.color.withAlpha(float(surface.color.a) / 255 * 0.35f);
        sight.streaks.push_back({at, at, halo * thick, halo * thick, color, color});
    }
}
