#include "engine/world/wardrobe.h"
#include "engine/core/enum_names.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/text/delimited.h"
#include <map>
#include <span>

namespace {

using Pieces = std::map<std::string, Piece, std::less<>>;
using Words = std::span<const std::string>;

constexpr std::string_view tintNames[] = {"skin", "hair", "eyes", "cloth", "trim", "metal", "light", "main"};
constexpr std::string_view formNames[] = {"ball", "dome", "cone", "bell", "box"};
constexpr std::string_view moodNames[] = {"calm", "fierce", "happy", "shut", "sad", "amazed"};
constexpr std::string_view boneNames[] = {"root",  "hips", "body", "head", "cape", "tail",
                                          "orbit", "arm",  "hand", "leg",  "foot", "wing"};

std::vector<std::string> wordsIn(std::string_view line)
{
    std::vector<std::string> words = split(line, " ");
    std::erase(words, "");
    return words;
}

// "cloth", "cloth--" for two steps darker, "#FFD23E+" for one lighter.
bool parseTint(std::string_view text, Tint &tint)
{
    tint = {};
    for (; text.ends_with('+') || text.ends_with('-'); text.remove_suffix(1))
        tint.lighter += text.back() == '+' ? 1 : -1;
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
        int mood = 0;
        if (!parseName(moodNames, name, mood))
            return false;
        moods |= 1u << mood;
    }
    return true;
}

// The line of a shape, which may stand for several.
class ShapeLine {
public:
    explicit ShapeLine(Bone bone) { shape.bone = bone; }
    bool read(Words words);
    void addTo(Piece &piece) const;

private:
    bool readOption(std::string_view word);

    Piece::Shape shape;
    Place place, end; // a rod has an end
    Vec3 turn;
    Vec2 radii;
    int ring = 1;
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
    const bool isRead =
        shape.isRod ? parsePlace(words[3], end) && parseField(words[4], radii)
                    : parseName(formNames, words[0], shape.lump.form) && parseSize(words[3], place.scale);
    return isRead && std::ranges::all_of(words.subspan(needed), [&](auto &word) { return readOption(word); });
}

bool ShapeLine::readOption(std::string_view word)
{
    if (word == "mirror" || word == "pair") {
        isMirrored = true, isPair = word == "pair";
        return true;
    }
    const std::string_view key = word.substr(0, word.find('=')), value = word.substr(word.find('=') + 1);
    const std::pair<std::string_view, float &> numbers[] = {
        {"top", shape.lump.top}, {"glow", shape.glow}, {"shine", shape.shine}, {"halo", shape.halo}};
    for (const auto &[name, number] : numbers)
        if (key == name)
            return parseField(value, number);
    return (key == "turn" && parseField(value, turn)) || (key == "ring" && parseField(value, ring)) ||
           (key == "if" && parseMoods(value, shape.moods));
}

void ShapeLine::addTo(Piece &piece) const
{
    for (int i = 0; i < ring; ++i) {
        const Quat around = Quat::around(Vec3::Up, 360.f * float(i) / float(ring));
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
}

class WardrobeReader {
public:
    Pieces readAll();

private:
    bool readLine(Words words);

    Pieces pieces;
    Piece *piece = nullptr;
    Bone bone = Bone::Body;
};

Pieces WardrobeReader::readAll()
{
    for (const std::string &name : Resources::in("figures/wardrobe")) {
        const std::string file = "figures/wardrobe/" + name;
        int number = 0;
        for (const std::string &line : split(Resources::text(file).value_or(""), "\n")) {
            ++number;
            if (!line.starts_with('#') && !readLine(wordsIn(line)))
                Log::error(file + ":" + std::to_string(number) + ": can't read \"" + line + "\"");
        }
    }
    return std::move(pieces);
}

bool WardrobeReader::readLine(Words words)
{
    if (words.size() < 2)
        return words.empty();
    if (words[0] == "piece") {
        const auto [made, isNew] = pieces.try_emplace(words[1]);
        piece = &made->second;
        piece->name = words[1];
        return isNew && words.size() == 4 && parseName(boneNames, words[2], bone) &&
               parseTint(words[3], piece->main);
    }
    if (!piece)
        return false;
    if (words[0] == "on")
        return parseName(boneNames, words[1], bone);
    if (words[0] == "with") {
        const auto other = pieces.find(words[1]);
        if (other == pieces.end() || &other->second == piece)
            return false;
        piece->shapes.insert(piece->shapes.end(), other->second.shapes.begin(), other->second.shapes.end());
        return true;
    }
    ShapeLine line(bone);
    if (!line.read(words))
        return false;
    line.addTo(*piece);
    return true;
}

} // namespace

bool parseField(std::string_view text, Outfit &outfit)
{
    static const Pieces pieces = WardrobeReader().readAll();
    Outfit read{std::string(text), {}};
    for (const std::string &word : wordsIn(text)) {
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

void Piece::Shape::show(Sight &sight, const Place &place, const Sight::Surface &surface) const
{
    const auto along = [&](Vec3 axis) { return place.rotation * (place.scale * axis); };
    const float thick = place.scale.z;
    const Vec3 at = place(rod.a);
    if (isRod)
        sight.limbs.push_back({at, place(rod.b), rod.radiusA * thick, rod.radiusB * thick, surface});
    else
        sight.lumps.push_back(
            {lump.form, at, along(lump.x), along(lump.y), along(lump.z), lump.top, surface});
    if (halo > 0) {
        const Color color = surface.color.withAlpha(float(surface.color.a) / 255 * 0.35f);
        sight.streaks.push_back({at, at, halo * thick, halo * thick, color, color});
    }
}
