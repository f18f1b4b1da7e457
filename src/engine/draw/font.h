#pragma once
#include "engine/math/vector.h"
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Tells how far a character moves the pen; all that a layout needs to know about a font.
class Typeface {
public:
    virtual ~Typeface() = default;
    virtual float advance(char32_t character, float size, bool bold) const = 0;

    // The one that texts are laid out with: the game's fonts, unless a test puts another one here.
    static const Typeface &standard();
    static void setStandard(const Typeface *typeface); // none: back to the game's fonts
};

// Half an em for ASCII, one em for all else: tests with exact numbers.
class FixedTypeface final : public Typeface {
public:
    float advance(char32_t character, float size, bool) const override
    {
        return character < 0x80 ? size / 2 : size;
    }
};

enum class TextAlign {
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight,
};

struct TextStyle {
    float size = 24;
    Color color{};
    TextAlign align = TextAlign::UpperLeft;
    bool bold = false;
    bool rich = true; // understands <color=red>, <color=#RRGGBBAA>, <size=35> and <quad size=20 width=1.5>
    bool wrap = true; // breaks lines at the box's width
    bool cut = false; // leaves out the lines that don't fit into the box's height
    float lineSpacing = 1;
    float bestFitMin = 0; // above 0: the largest size between this and `size` at which all fits into the box
};

// A character is a code point of the text, markup included. Its quad has its corners in the order top left,
// top right, bottom right, bottom left; a character of the markup, or a line's end, has no area.
struct TextCharacter {
    char32_t code = 0;
    bool drawn = false; // false as well for the box that <quad> leaves free
    float size = 0;
    float advance = 0;
    Color color{};
    Vec2 corners[4];
    bool struck = false; // by the mark U+0336 behind it, such as an old price

    bool hasArea() const { return corners[0].x != corners[1].x; }
    Vec2 pen() const; // where the character stands on its line
};

struct TextLine {
    int first = 0; // index of its first character
    float top = 0; // y of its upper edge
    float height = 0;
    float size = 0;  // of its largest character
    float width = 0; // without the spaces at its end
};

// A text put into a box, in the box's own coordinates (+y up).
class TextLayout {
public:
    TextLayout() = default;
    TextLayout(std::string_view text, const Rect &box, const TextStyle &style);
    // Characters that stand already, such as those of a text that was laid out and changed.
    TextLayout(std::vector<TextCharacter> characters, float fontSize, bool bold)
        : characters_(std::move(characters)), fontSize_(fontSize), bold_(bold)
    {
    }

    // One for each character of the text, and a last one without area.
    const std::vector<TextCharacter> &characters() const { return characters_; }
    const std::vector<TextLine> &lines() const { return lines_; }
    const Rect &area() const { return area_; } // what the text takes, also where it leaves its box
    Vec2 size() const { return {area_.w, area_.h}; }
    float fontSize() const { return fontSize_; }
    bool bold() const { return bold_; }

private:
    void cutBelow(float height);
    void placeIn(const Rect &box, TextAlign align);

    std::vector<TextCharacter> characters_;
    std::vector<TextLine> lines_;
    Rect area_;
    float fontSize_ = 0;
    bool bold_ = false;
};

// What a text takes when its lines may be `width` wide; 0 leaves them as long as they are.
Vec2 preferredSize(std::string_view text, const TextStyle &style, float width = 0);

// Texts from outside, such as player names: shown as they stand, they neither open nor close a tag.
std::string withoutMarkup(std::string_view text);
