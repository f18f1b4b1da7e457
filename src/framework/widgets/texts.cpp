/*
 * Bends a line of text into an arch by shifting its vertices, and cuts typed text to a weight
 * limit whenever its field reports a change.
 */
#include "framework/widgets/texts.h"
#include "engine/text/utf8.h"
#include "engine/ui/input_field.h"

COMPONENT(TextArch)
COMPONENT(InputFieldCharacterLitmit)

void TextArch::change(TextMesh &triangles)
{
    constexpr size_t corners = 6; // of a character
    // Starting at 1 keeps the division below from dividing by zero.
    float end = 1;
    for (const TextCorner &corner : triangles)
        end = std::max(end, std::abs(corner.position.x));
    for (size_t first = 0; first + corners <= triangles.size(); first += corners) {
        const std::span character(&triangles[first], corners);
        const auto [left, right] =
            std::ranges::minmax(character, {}, [](const TextCorner &each) { return each.position.x; });
        // From -1 to 1 across the line. With rise 30, a character at 0 goes up 15, one close to
        // either end down nearly 15.
        const float part = (left.position.x + right.position.x) / 2 / end;
        for (TextCorner &corner : character)
            corner.position.y += rise * (0.5f - part * part);
    }
}

// --- What is typed

// The longest beginning that is not too heavy.
static std::string cutTo(int limit, const std::string &text)
{
    // end stays one character behind next, so the character that goes over is dropped whole: limit
    // 3 keeps "a中" of "a中中".
    size_t end = 0;
    for (size_t next = 0; next < text.size(); end = next) {
        const char32_t character = nextCodePoint(text, next);
        limit -= character < 0x100 ? 1 : character < 0x10000 ? 2 : 4;
        if (limit < 0)
            break;
    }
    return text.substr(0, end);
}

void InputFieldCharacterLitmit::firstFrame()
{
    inputField->changed.listen(*this,
                               [this](const std::string &text) { inputField->set(cutTo(MaxLimit, text)); });
}
