/*
 * Draws single emoji from a colour font through FreeType. The face is opened at first use and
 * shared by both functions, and each picture is a square copy of the glyph's bitmap.
 */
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
    // Runs once, also when it fails: the error is logged a single time, and from then on there are
    // no emoji.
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

bool hasEmoji(char32_t character)
{
    return emojiFace() && FT_Get_Char_Index(emojiFace(), character);
}

Picture emojiPicture(char32_t character)
{
    const FT_Face face = emojiFace();
    // hasEmoji goes first, as it also rules out a missing face.
    if (!hasEmoji(character) || FT_Load_Char(face, character, FT_LOAD_COLOR) ||
        face->glyph->bitmap.pixel_mode != FT_PIXEL_MODE_BGRA)
        return {};
    const FT_Bitmap &bitmap = face->glyph->bitmap;
    const int width = int(bitmap.width), height = int(bitmap.rows), side = std::max(width, height);
    Picture picture(side, side);
    // Centres the glyph: one of 136 by 128 gets a side of 136 and starts at row 4. Source rows lie
    // `pitch` bytes apart, which may be more than width * 4.
    for (int y = 0; y < height; ++y)
        std::memcpy(picture.row(y + (side - height) / 2) + (side - width) / 2,
                    bitmap.buffer + y * bitmap.pitch, size_t(width) * 4);
    picture.touch();
    return picture;
}
