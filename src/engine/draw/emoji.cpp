#include "engine/draw/emoji.h"

#include "engine/core/log.h"
#include <cstring>

#include <ft2build.h>
#include FT_FREETYPE_H

// Debian: fonts-noto-color-emoji. It holds pictures of one size.
static FT_Face emojiFace()
{
    static constexpr const char *path = "/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf";
    static FT_Library library = nullptr;
    static const FT_Face face = [] {
        FT_Face opened = nullptr;
        if (!FT_Init_FreeType(&library) && !FT_New_Face(library, path, 0, &opened) &&
            !FT_Select_Size(opened, 0))
            return opened;
        Log::error(std::string("Font can't be read: ") + path);
        return FT_Face();
    }();
    return face;
}

static std::unique_ptr<Picture> readEmoji(char32_t character)
{
    const FT_Face face = emojiFace();
    const FT_UInt index = face ? FT_Get_Char_Index(face, character) : 0;
    if (!index || FT_Load_Glyph(face, index, FT_LOAD_COLOR) ||
        face->glyph->bitmap.pixel_mode != FT_PIXEL_MODE_BGRA)
        return nullptr;
    const FT_Bitmap &bitmap = face->glyph->bitmap;
    const int width = int(bitmap.width), height = int(bitmap.rows), side = std::max(width, height);
    auto picture = std::make_unique<Picture>(side, side);
    for (int y = 0; y < height; ++y)
        std::memcpy(picture->row(y + (side - height) / 2) + (side - width) / 2,
                    bitmap.buffer + y * bitmap.pitch, size_t(width) * 4);
    picture->touch();
    return picture;
}

const Picture *emojiPicture(char32_t character)
{
    static std::unordered_map<char32_t, std::unique_ptr<Picture>> pictures;
    const auto [known, isNew] = pictures.try_emplace(character);
    if (isNew)
        known->second = readEmoji(character);
    return known->second.get();
}
