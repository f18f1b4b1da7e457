#include "engine/draw/glyphs.h"

#include "engine/core/log.h"
#include "engine/draw/font.h"
#include "engine/draw/round_corners.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>

#include <ft2build.h>
#include FT_ADVANCES_H
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H

namespace {

struct FontFile {
    const char *path;
    int mainland = 0, taiwan = 0;     // which face of a font collection has the shapes of that region
    char32_t end = 0x110000;          // it draws only characters below this one
    std::u32string_view without = {}; // and none of these
    float drop = 0;                   // in ems, to stand on the line of the face that it fills in for
    bool isAngular = false;           // its strokes get round ends, to look like the display face
};

// The first file that has a character draws it. Beyond ASCII, the display face is as wide as Korean; its full
// stop and its comma look alike in a small price; and all of it stands a little below the line. Bold is the
// game's voice: names, numbers and buttons. Debian: fonts-lato, fonts-woowa-bm, fonts-noto-cjk,
// fonts-dejavu-core.
constexpr FontFile RegularFiles[] = {{"/usr/share/fonts/truetype/lato/Lato-Medium.ttf"},
                                     {"/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc", 2, 3},
                                     {"/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf"}};
constexpr FontFile BoldFiles[] = {
    {"/usr/share/fonts/truetype/woowa-bm/BMJUA_ttf.ttf", 0, 0, 0x80, U".,"},
    {"/usr/share/fonts/truetype/lato/Lato-Heavy.ttf", 0, 0, 0x110000, {}, 0.097f},
    {"/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc", 2, 3, 0x110000, {}, 0, true},
    {"/usr/share/fonts/truetype/dejavu/DejaVuSans-Bold.ttf"}};

struct FaceCloser {
    void operator()(FT_Face face) const { FT_Done_Face(face); }
};
using Face = std::unique_ptr<FT_FaceRec_, FaceCloser>;

FT_Library library()
{
    static FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made))
            Log::error("Fonts can't be used: texts show as boxes");
        return made;
    }();
    return library;
}

// Files open when the first character needs them: the Chinese ones take a thousand times as much as the first
// one.
class FontFamily {
public:
    FontFamily(std::span<const FontFile> files, int FontFile::*face)
        : files_(files), face_(face), faces_(files.size())
    {
    }

    struct Found {
        FT_Face face = nullptr;
        FT_UInt index = 0;
        float drop = 0;
        bool isAngular = false;
    };
    Found find(char32_t character)
    {
        for (size_t i = 0; i < files_.size(); ++i) {
            const FontFile &file = files_[i];
            const bool draws = character < file.end && file.without.find(character) == file.without.npos;
            const FT_Face face = draws ? open(i) : nullptr;
            if (const FT_UInt index = face ? FT_Get_Char_Index(face, character) : 0)
                return {face, index, file.drop, file.isAngular};
        }
        return {};
    }

    float advance(char32_t character)
    {
        if (character < ascii_.size() && ascii_[character] > 0)
            return ascii_[character];
        if (const auto known = others_.find(character); known != others_.end())
            return known->second;
        const float advance = measure(character);
        if (character < ascii_.size())
            ascii_[character] = advance;
        else
            others_[character] = advance;
        return advance;
    }

private:
    FT_Face open(size_t i)
    {
        if (!faces_[i]) {
            FT_Face opened = nullptr;
            if (!library() || FT_New_Face(library(), files_[i].path, files_[i].*face_, &opened))
                Log::error(std::string("Font can't be read: ") + files_[i].path);
            faces_[i].emplace(opened);
        }
        return faces_[i]->get();
    }

    float measure(char32_t character)
    {
        const Found found = find(character);
        FT_Fixed units = 0;
        if (!found.face || FT_Get_Advance(found.face, found.index, FT_LOAD_NO_SCALE, &units))
            return character < 0x80 ? 0.5f : 1;
        return float(units) / found.face->units_per_EM;
    }

    std::span<const FontFile> files_;
    int FontFile::*face_;
    std::vector<std::optional<Face>> faces_; // those that were tried
    std::array<float, 128> ascii_{};
    std::unordered_map<char32_t, float> others_;
};

bool isTaiwanese = false;

FontFamily &family(bool bold)
{
    static FontFamily families[] = {{RegularFiles, &FontFile::mainland},
                                    {BoldFiles, &FontFile::mainland},
                                    {RegularFiles, &FontFile::taiwan},
                                    {BoldFiles, &FontFile::taiwan}};
    return families[isTaiwanese * 2 + bold];
}

class GameTypeface final : public Typeface {
public:
    float advance(char32_t character, float size, bool bold) const override
    {
        return family(bold).advance(character) * size;
    }
};

const Typeface *chosenTypeface = nullptr;

struct KeyHash {
    size_t operator()(const GlyphKey &key) const
    {
        uint64_t hash = key.character * 0x9E3779B97F4A7C15ull +
                        (key.bold | key.shift << 1 | key.outline << 8 | uint64_t(key.depth) << 24);
        for (const int32_t part : key.matrix)
            hash = (hash ^ uint32_t(part)) * 0x9E3779B97F4A7C15ull, hash ^= hash >> 29;
        return hash;
    }
};
std::unordered_map<GlyphKey, std::shared_ptr<const Glyph>, KeyHash> glyphs;
uint64_t lastSerial = 0;

// The outlines of letters that stand on whole pixels. To fit one to its size, and to draw a border around it,
// takes far longer than to fill it, and a letter is filled for several places between two pixels.
struct ShapeCloser {
    void operator()(FT_Glyph shape) const { FT_Done_Glyph(shape); }
};
using Shape = std::unique_ptr<FT_GlyphRec_, ShapeCloser>;
std::unordered_map<GlyphKey, Shape, KeyHash> shapes;

void forgetAll()
{
    glyphs.clear();
    shapes.clear();
}

void copyBitmap(const FT_Bitmap &bitmap, Glyph &glyph)
{
    glyph.width = int(bitmap.width);
    glyph.height = int(bitmap.rows);
    glyph.coverage.resize(size_t(glyph.width) * glyph.height);
    for (int y = 0; y < glyph.height; ++y)
        std::memcpy(&glyph.coverage[size_t(y) * glyph.width], bitmap.buffer + y * bitmap.pitch, glyph.width);
}

void drawOut(Glyph &glyph, int depth)
{
    const size_t width = size_t(glyph.width);
    glyph.height += depth;
    glyph.coverage.resize(width * size_t(glyph.height));
    for (int reached = 0; reached < depth;) {
        const int step = std::min(reached + 1, depth - reached);
        const size_t above = width * size_t(step);
        for (size_t i = glyph.coverage.size(); i-- > above;)
            glyph.coverage[i] = std::max(glyph.coverage[i], glyph.coverage[i - above]);
        reached += step;
    }
}

// A character that no font has is a hollow box, as tall as a capital.
Glyph missingGlyph(const GlyphKey &key)
{
    const int em = key.matrix[3] / 64;
    Glyph box{em / 10,
              -em * 7 / 10,
              std::max(em * (key.character < 0x80 ? 3 : 8) / 10, 3),
              std::max(em * 7 / 10, 3),
              0,
              {}};
    for (int y = 0; y < box.height; ++y)
        for (int x = 0; x < box.width; ++x)
            box.coverage.push_back(x == 0 || y == 0 || x == box.width - 1 || y == box.height - 1 ? 255 : 0);
    return box;
}

bool isUpright(const GlyphKey &key)
{
    return key.matrix[1] == 0 && key.matrix[2] == 0 && key.matrix[0] == key.matrix[3] && key.matrix[3] > 0;
}

FT_Glyph shapeOf(const GlyphKey &key);

// To draw a border around a letter takes longer than all else, and a number that grows needs one for each
// size. So a large letter's border is drawn once, for this size, and scaled.
constexpr int BorderEm = 64 * 64;

bool hasScaledBorder(const GlyphKey &key)
{
    constexpr int large = 24 * 64;
    return key.outline && isUpright(key) && key.matrix[3] > large && key.matrix[3] != BorderEm;
}

Shape scaledBorder(const GlyphKey &key)
{
    GlyphKey drawn = key, letter = key;
    drawn.matrix[0] = drawn.matrix[3] = BorderEm;
    drawn.outline = uint16_t((key.outline * BorderEm / key.matrix[3] + 2) & ~3);
    FT_Glyph border = nullptr;
    if (const FT_Glyph known = shapeOf(drawn); !known || FT_Glyph_Copy(known, &border))
        return nullptr;
    FT_Matrix scale{FT_DivFix(key.matrix[0], BorderEm), 0, 0, FT_DivFix(key.matrix[3], BorderEm)};
    // Letters are fitted to whole rows of pixels, and their borders have to follow.
    drawn.outline = letter.outline = 0;
    FT_BBox from, to;
    FT_Glyph_Get_CBox(shapeOf(drawn), FT_GLYPH_BBOX_UNSCALED, &from);
    FT_Glyph_Get_CBox(shapeOf(letter), FT_GLYPH_BBOX_UNSCALED, &to);
    if (from.yMax > from.yMin && to.yMax > to.yMin)
        scale.yy = FT_DivFix(to.yMax - to.yMin, from.yMax - from.yMin);
    FT_Vector shift{0, to.yMin - FT_MulFix(from.yMin, scale.yy)};
    FT_Glyph_Transform(border, &scale, &shift);
    return Shape(border);
}

Shape makeShape(const GlyphKey &key)
{
    if (hasScaledBorder(key))
        return scaledBorder(key);
    const FontFamily::Found found = family(key.bold).find(key.character);
    if (!found.face)
        return nullptr;

    // Upright text is set on whole pixel rows, which keeps small sizes sharp; turned text has no rows to fit.
    const bool upright = isUpright(key);
    FT_Matrix matrix{0x10000, 0, 0, 0x10000};
    if (!upright)
        matrix = {key.matrix[0] * 16, key.matrix[1] * 16, key.matrix[2] * 16, key.matrix[3] * 16};
    FT_Set_Char_Size(found.face, 0, upright ? key.matrix[3] : 64 * 64, 72, 72);
    const FT_Pos pixel = upright ? 64 : 1;
    const auto drop = [&](int32_t em) { return std::lround(found.drop * float(em) / float(pixel)) * pixel; };
    FT_Vector shift{-drop(key.matrix[1]), -drop(key.matrix[3])};
    FT_Set_Transform(found.face, &matrix, &shift);

    const FT_Int32 flags = upright ? FT_LOAD_TARGET_LIGHT : FT_LOAD_NO_HINTING;
    FT_Glyph shape = nullptr;
    if (FT_Load_Glyph(found.face, found.index, flags | FT_LOAD_NO_BITMAP) ||
        FT_Get_Glyph(found.face->glyph, &shape))
        return nullptr;
    if (found.isAngular)
        roundCorners(library(), reinterpret_cast<FT_OutlineGlyph>(shape)->outline,
                     std::hypot(float(key.matrix[1]), float(key.matrix[3])), key.outline > 0);
    if (key.outline) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(library(), &stroker);
        FT_Stroker_Set(stroker, key.outline * 4, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_StrokeBorder(&shape, stroker, false, true);
        FT_Stroker_Done(stroker);
    }
    return Shape(shape);
}

FT_Glyph shapeOf(const GlyphKey &key)
{
    const auto [known, isNew] = shapes.try_emplace(key);
    Shape &shape = known->second;
    if (isNew)
        shape = makeShape(key);
    return shape.get();
}

Glyph draw(const GlyphKey &key)
{
    GlyphKey onPixel = key;
    onPixel.shift = 0, onPixel.depth = 0;
    FT_Glyph filled = shapeOf(onPixel);
    if (!filled)
        return missingGlyph(key);
    Glyph result;
    FT_Vector between{key.shift * 16, 0};
    if (!FT_Glyph_To_Bitmap(&filled, FT_RENDER_MODE_NORMAL, &between, false)) {
        const FT_BitmapGlyph drawn = reinterpret_cast<FT_BitmapGlyph>(filled);
        result.left = drawn->left;
        result.top = -drawn->top;
        copyBitmap(drawn->bitmap, result);
        FT_Done_Glyph(filled);
    }
    return result;
}

}

const Typeface &Typeface::standard()
{
    static const GameTypeface game;
    return chosenTypeface ? *chosenTypeface : game;
}

void Typeface::setStandard(const Typeface *typeface)
{
    chosenTypeface = typeface;
}

void drawAsInTaiwan(bool isIt)
{
    if (isTaiwanese != isIt)
        forgetAll();
    isTaiwanese = isIt;
}

std::shared_ptr<const Glyph> glyph(const GlyphKey &key)
{
    if (const auto known = glyphs.find(key); known != glyphs.end())
        return known->second;
    constexpr size_t Many = 8000; // a few megabytes; a game's texts in all their sizes take about a thousand
    if (glyphs.size() >= Many)
        forgetAll();
    Glyph drawn = draw(key);
    drawOut(drawn, key.depth);
    drawn.serial = ++lastSerial;
    return glyphs[key] = std::make_shared<const Glyph>(std::move(drawn));
}
