/*
 * Turns a text with optional markup into placed characters: tags are found and paired, every code
 * point gets its colour, size and advance, lines are broken and balanced, and each character
 * receives the corners of its box. Markup stays in the list with no advance, so an index means the
 * same in the text, the characters and the lines. The list closes with one extra entry of code 0,
 * which the line breaking and the cutting rely on. Fitting repeats styling and breaking at smaller
 * sizes; cutting and placing follow once the size is settled.
 */
#include "engine/draw/font.h"

#include "engine/draw/theme.h"
#include "engine/text/utf8.h"
#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>
#include <optional>
#include <span>

namespace {

// Every font stands in the same line box, so a layout depends on advances alone. The values centre capitals
// and Chinese characters alike.
constexpr float Ascent = 0.87f, Descent = 0.13f, LineHeight = 1.25f;
// How far the display face's digits reach below the line, which shows beside Chinese characters.
constexpr float Sunk = 0.08f;
constexpr float Tolerance = 0.01f; // what sums of advances may be off

struct NamedColor {
    std::string_view name;
    Color color;
};
// Named for what they are, and chosen to be read on the theme's dark panels.
constexpr NamedColor NamedColors[] = {
    {"aqua", Color::hex(0x5FE3E6)},      {"black", Color::hex(0x0A0D16)},
    {"blue", Color::hex(0x5B9DF5)},      {"brown", Color::hex(0xB9825A)},
    {"cyan", Color::hex(0x5FE3E6)},      {"darkblue", Color::hex(0x3F6BC4)},
    {"fuchsia", Color::hex(0xF078D8)},   {"gray", Color::hex(0x949DB0)},
    {"green", Color::hex(0x63D27E)},     {"grey", Color::hex(0x949DB0)},
    {"lightblue", Color::hex(0xA9D3F5)}, {"lime", Color::hex(0xA6EE5C)},
    {"magenta", Color::hex(0xF078D8)},   {"maroon", Color::hex(0xB5485A)},
    {"navy", Color::hex(0x3F5CA8)},      {"olive", Color::hex(0xB0AC4E)},
    {"orange", Color::hex(0xF5A13C)},    {"purple", Color::hex(0xB980F2)},
    {"red", Color::hex(0xF2625A)},       {"silver", Color::hex(0xC9D0DC)},
    {"teal", Color::hex(0x3FB5A8)},      {"white", Color::hex(0xFFFFFF)},
    {"yellow", Color::hex(0xF7DC5E)},
};

// Texts and tables write their colours as loud as can be. What is shown has the hue, in the theme's own tone.
Color calmed(Color color)
{
    // The first entry whose limit is not below the hue applies. Red lies at both ends of the
    // circle and so stands here twice.
    constexpr struct {
        float until; // degrees of hue
        Color tone;
    } tones[] = {{25, Theme::Bad},
                 {75, Theme::Gold},
                 {170, Theme::Good},
                 {255, Color::hex(0x86C5F7)},
                 {335, Color::hex(0xCDA6F7)},
                 {360, Theme::Bad}};
    const int high = std::max({color.r, color.g, color.b}), low = std::min({color.r, color.g, color.b});
    // The table's own colours pass through here as well: "red" has 242 and 90 as its extremes, 152
    // apart, and becomes Theme::Bad, while "gray" with 28 between them stays.
    if (high - low < 130 || high < 150) // no loud one
        return color;
    const float range = float(high - low);
    // The place on the colour circle in sixths, from the strongest channel. The range is at least
    // 130 here, so nothing is divided by zero.
    const float sixth = high == color.r   ? float(color.g - color.b) / range
                        : high == color.g ? 2 + float(color.b - color.r) / range
                                          : 4 + float(color.r - color.g) / range;
    // Adding a full turn keeps the hue from being negative: FF00FF gives -1 sixth, which becomes
    // 300 degrees.
    const float hue = std::fmod(sixth * 60 + 360, 360.f);
    return std::ranges::find_if(tones, [&](const auto &tone) { return hue <= tone.until; })
        ->tone.withAlpha(float(color.a) / 255);
}

std::optional<Color> parseColor(std::string_view text)
{
    if (!text.starts_with('#')) {
        const auto *named = std::ranges::find(NamedColors, text, &NamedColor::name);
        return named == std::end(NamedColors) ? std::nullopt : std::optional(calmed(named->color));
    }
    uint32_t value = 0;
    const char *end = text.data() + text.size();
    const bool whole = std::from_chars(text.data() + 1, end, value, 16).ptr == end;
    // Only #rrggbb and #rrggbbaa pass. Eight digits just fill the 32 bits; the last two are the
    // opacity, so #ff000080 is ff0000 with 80.
    if (!whole || (text.size() != 7 && text.size() != 9))
        return std::nullopt;
    return calmed(text.size() == 7 ? Color::hex(value) : Color::hex(value >> 8, uint8_t(value)));
}

// Of a tag; a text from outside can't push everything else away.
std::optional<float> parseNumber(std::string_view text)
{
    constexpr float Largest = 120;
    float value = 0;
    const char *end = text.data() + text.size();
    // The number must reach to the end of the text: "12px" is refused, as is "-3", while "500"
    // becomes 120.
    return std::from_chars(text.data(), end, value).ptr == end && value >= 0
               ? std::optional(std::min(value, Largest))
               : std::nullopt;
}

// One piece of markup from "<" to ">". A quad carries its width as a multiple of its size, and a
// size of 0 means that of the text around it.
struct Tag {
    enum class Kind { Color, Size, Quad } kind;
    bool closes = false;
    int first = 0, length = 0; // in characters
    Color color;
    float size = 0, width = 1;
    bool valid = false; // has its partner
};

// "size=20 width=1.5", in any letter case, with or without commas between.
void readQuad(std::string_view text, Tag &tag)
{
    while (!text.empty()) {
        const size_t end = std::min(text.find_first_of(" ,"), text.size());
        const std::string_view word = text.substr(0, end);
        // The step over the separator must not pass the end of the text. In "size=20, width=1.5"
        // the comma and the blank leave an empty word between them, which is skipped for want of
        // an equals sign.
        text.remove_prefix(std::min(end + 1, text.size()));
        const size_t equals = word.find('=');
        if (equals == std::string_view::npos)
            continue;
        // A number that can't be read leaves the default.
        if (const auto number = parseNumber(word.substr(equals + 1)))
            (word.front() == 's' ? tag.size : tag.width) = *number;
    }
}

std::optional<Tag> readTag(const std::u32string &text, size_t first)
{
    constexpr size_t Longest = 60;
    const size_t end = text.find(U'>', first);
    if (end == std::u32string::npos || end - first > Longest)
        return std::nullopt;
    std::string inner;
    for (size_t i = first + 1; i < end; ++i) {
        // Markup is plain ASCII, so the narrowing to char below loses nothing.
        if (text[i] >= 0x80)
            return std::nullopt;
        // Quotes go and capitals become small, so <Size="20"> reads as size=20.
        if (text[i] != U'"')
            inner += char(text[i] >= 'A' && text[i] <= 'Z' ? text[i] + 32 : text[i]);
    }

    Tag tag{};
    tag.first = int(first);
    tag.length = int(end - first + 1);
    const std::string_view view = inner;
    if (view == "/color" || view == "/size") {
        tag.kind = view == "/size" ? Tag::Kind::Size : Tag::Kind::Color;
        tag.closes = true;
        return tag;
    }
    if (view.starts_with("color=")) {
        const auto color = parseColor(view.substr(6));
        tag.kind = Tag::Kind::Color;
        tag.color = color.value_or(Color{});
        return color ? std::optional(tag) : std::nullopt;
    }
    if (view.starts_with("size=")) {
        const auto size = parseNumber(view.substr(5));
        tag.kind = Tag::Kind::Size;
        tag.size = size.value_or(0);
        return size ? std::optional(tag) : std::nullopt;
    }
    if (view.starts_with("quad ")) {
        tag.kind = Tag::Kind::Quad;
        // A quad has no closing tag, so it is valid without a partner.
        tag.valid = true;
        readQuad(view.substr(5), tag);
        return tag;
    }
    return std::nullopt;
}

// A closing tag belongs to the nearest open one of its kind; those opened in between, and whatever else lacks
// its partner, are no markup and show as text.
std::vector<Tag> findTags(const std::u32string &text)
{
    std::vector<Tag> tags;
    std::vector<size_t> open;
    // The search goes on right behind each "<", so in "a < b <color=red>" the lone one doesn't
    // hide the tag after it.
    for (size_t i = text.find(U'<'); i != std::u32string::npos; i = text.find(U'<', i + 1)) {
        auto tag = readTag(text, i);
        if (!tag)
            continue;
        if (tag->closes) {
            auto partner = open.end();
            // Ends at the partner or at the oldest open tag, whichever comes first; that is why
            // the kind is checked once more below.
            while (partner != open.begin() && tags[*--partner].kind != tag->kind) {
            }
            if (partner != open.end() && tags[*partner].kind == tag->kind) {
                tags[*partner].valid = tag->valid = true;
                // What was opened since the partner can no longer be closed. In
                // "<color=red><size=20>x</color></size>" the colour counts, and both size tags
                // show as text.
                open.erase(partner, open.end());
            }
        } else if (!tag->valid) {
            // An index rather than a pointer, as `tags` may move when it grows.
            open.push_back(tags.size());
        }
        tags.push_back(*tag);
    }
    // What remains of colours and sizes is properly nested, which the stacks in `styled` depend
    // on.
    std::erase_if(tags, [](const Tag &tag) { return !tag.valid; });
    return tags;
}

constexpr char32_t Strike = U'\u0336';

// Neither seen nor wide.
constexpr bool isSilent(char32_t c)
{
    return c < U' ' || c == U'\u200B' || c == U'\u2060' || c == Strike;
}

constexpr bool isBlank(char32_t c)
{
    return c == U' ' || c == U'\t';
}

float advanceOf(char32_t c, float size, bool bold)
{
    const Typeface &typeface = Typeface::standard();
    // Must come before the test for silent characters, which a tab would pass as well.
    if (c == U'\t')
        return 4 * typeface.advance(U' ', size, bold);
    return isSilent(c) ? 0 : typeface.advance(c, size, bold);
}

// Gives every character its colour, size and advance.
std::vector<TextCharacter> styled(std::string_view source, const TextStyle &style, float fontSize)
{
    const std::u32string text = toCodePoints(source);
    const std::vector<Tag> tags =
        style.rich && source.find('<') != source.npos ? findTags(text) : std::vector<Tag>{};
    // The last entry is in force. The first is the style's own and is never popped, since every
    // closing tag that gets here has its opening one.
    std::vector<Color> colors{style.color};
    std::vector<float> sizes{fontSize};
    std::vector<TextCharacter> result;
    result.reserve(text.size() + 1);
    auto tag = tags.begin();
    for (size_t i = 0; i < text.size(); ++i) {
        if (tag == tags.end() || size_t(tag->first) != i) {
            const bool drawn = text[i] != U' ' && !isSilent(text[i]);
            const float advance = advanceOf(text[i], sizes.back(), style.bold);
            // The stroke follows the character that it strikes out. It stays in the list itself,
            // undrawn and without width.
            if (text[i] == Strike && !result.empty())
                result.back().struck = true;
            result.push_back({text[i], drawn, sizes.back(), advance, colors.back(), {}});
            continue;
        }
        // A tag's characters are kept, not drawn and not wide, so that `result[i]` still belongs
        // to `text[i]`.
        for (int k = 0; k < tag->length; ++k)
            result.push_back({text[i + k], false, sizes.back(), 0, colors.back(), {}});
        if (tag->kind == Tag::Kind::Quad) {
            // The box stands in the place of the tag's first character.
            TextCharacter &box = result[i];
            box.size = tag->size > 0 ? tag->size : sizes.back();
            // A quad of size 20 and width 1.5 keeps 30 free.
            box.advance = box.size * tag->width;
        } else if (tag->kind == Tag::Kind::Color) {
            tag->closes ? colors.pop_back() : colors.push_back(tag->color);
        } else {
            // A size in the text grows and shrinks with the whole when the text is fitted into its box.
            tag->closes ? sizes.pop_back() : sizes.push_back(tag->size * fontSize / style.size);
        }
        // The loop adds the last step itself.
        i += tag->length - 1;
        ++tag;
    }
    // The closing entry: even an empty text has a last character, and `text.size() - 1` can't wrap
    // round.
    result.push_back({0, false, fontSize, 0, style.color, {}});
    return result;
}

bool isWide(char32_t c)
{
    // From here on, Chinese characters and their full-width punctuation among them, a line may
    // break without a blank.
    return c >= 0x2E80;
}

// Punctuation that must not begin a line.
bool clingsToPrevious(char32_t c)
{
    constexpr std::u32string_view Clinging = U",.!?:;)]}%'\"，。！？：；、）】》」』”’…％";
    return Clinging.find(c) != Clinging.npos;
}

bool opensSomething(char32_t c)
{
    constexpr std::u32string_view Opening = U"（【《「『“‘";
    return Opening.find(c) != Opening.npos;
}

// Where the line that starts at `first` ends: one past its last character.
size_t lineEnd(const std::vector<TextCharacter> &text, size_t first, float width, bool &tearsWord)
{
    const size_t last = text.size() - 1;
    float x = 0;
    size_t breakAt = first;
    char32_t previous = 0;
    for (size_t i = first; i < last; ++i) {
        const TextCharacter &c = text[i];
        if (c.code == U'\n')
            return i + 1;
        // Tags and silent characters neither offer a break nor count as the previous character.
        // Those in front of a break therefore stay on the earlier line.
        if (c.advance == 0)
            continue;
        const bool mayBreak =
            isBlank(previous) || ((isWide(c.code) || isWide(previous)) && !opensSomething(previous));
        if (i > first && previous && mayBreak && !isBlank(c.code) && !clingsToPrevious(c.code))
            breakAt = i;
        x += c.advance;
        // Blanks may stick out over the edge. `previous` makes sure that a line takes at least one
        // character that has width, or the breaking would never get on. A width of 0 means no
        // limit.
        if (width > 0 && x > width + Tolerance && !isBlank(c.code) && previous) {
            tearsWord |= breakAt == first;
            // With advances of 10 and a width of 35, "ab cd" overflows at the "c" and breaks
            // there, behind the blank. Without such a place the word is torn in front of the
            // character that is too much.
            return breakAt > first ? breakAt : i;
        }
        previous = c.code;
    }
    return last;
}

// The lines of a paragraph, by where each ends.
struct Paragraph {
    // Each end is where the next line starts. There is at least one, even for an empty text.
    std::vector<size_t> ends;
    bool isTorn = false; // within a word

    Paragraph(const std::vector<TextCharacter> &text, size_t first, float width)
    {
        // The line break itself belongs to the line that it ends. The order of the two tests
        // matters: for an empty text `first` is still 0, and the second would read in front of the
        // list.
        do
            ends.push_back(first = lineEnd(text, first, width, isTorn));
        while (first + 1 < text.size() && text[first - 1].code != U'\n');
    }
};

// One or two Chinese characters, or a short word, alone on a paragraph's last line.
bool isForlorn(std::span<const TextCharacter> line, float width)
{
    int letters = 0;
    bool hasWide = false, hasBlank = false;
    float x = 0, end = 0;
    for (const TextCharacter &c : line) {
        x += c.advance;
        if (!c.drawn)
            continue;
        // The character starts at `x - c.advance`; a gap since the last drawn one means that there
        // are several words.
        hasBlank |= letters > 0 && x - c.advance > end + Tolerance;
        end = x;
        hasWide |= isWide(c.code);
        letters += !clingsToPrevious(c.code);
    }
    // Punctuation doesn't count as a letter, so two Chinese characters and a full stop are still
    // forlorn. In a width of 300 a single word is so below 100.
    return hasWide ? letters < 3 : letters > 0 && !hasBlank && end < width / 3;
}

// Where Chinese that takes two lines is best parted: behind the comma next to its middle. 0: it has none that
// would do.
size_t clauseEnd(const std::vector<TextCharacter> &text, size_t first, size_t end, float width)
{
    constexpr std::u32string_view stops = U"，。：；！？、";
    // `nearest` starts at the full width, so a clause that would leave either line too long is
    // never taken.
    float whole = 0, x = 0, nearest = width;
    for (size_t i = first; i < end; ++i)
        whole += text[i].advance;
    size_t found = 0;
    for (size_t i = first; i + 1 < end; ++i) {
        x += text[i].advance;
        // The longer of both lines decides. With 300 in all and commas at 120 and 170, the longer
        // lines are 180 and 170, and the second comma wins.
        const float longer = std::max(x, whole - x);
        // A closing quote behind the comma must not begin the next line.
        if (stops.find(text[i].code) != stops.npos && !clingsToPrevious(text[i + 1].code) &&
            longer <= nearest) {
            nearest = longer;
            found = i + 1;
        }
    }
    return found;
}

// As few lines as can be. Where the last one would be forlorn, all of them share the words evenly.
std::vector<size_t> balancedEnds(const std::vector<TextCharacter> &text, size_t first, float width)
{
    std::vector<size_t> ends = Paragraph(text, first, width).ends;
    const size_t lines = ends.size();
    // A good comma is preferred even where the last line would not be forlorn.
    if (const size_t clause = lines == 2 ? clauseEnd(text, first, ends[1], width) : 0)
        return {clause, ends[1]};
    if (lines < 2 ||
        !isForlorn(std::span(text).subspan(ends[lines - 2], ends.back() - ends[lines - 2]), width))
        return ends;
    // Searches by halves for the narrowest width that needs no more lines. For three lines in 300
    // it starts between 200 and 300, and six steps leave less than 2 between the bounds.
    float tooNarrow = width * float(lines - 1) / float(lines), enough = width;
    for (int step = 0; step < 6; ++step) {
        const float tried = (tooNarrow + enough) / 2;
        Paragraph narrower(text, first, tried);
        // A narrower width may not cost a line or tear a word. If none of those tried will do, the
        // first breaking stays.
        const bool fits = narrower.ends.size() == lines && !narrower.isTorn;
        (fits ? enough : tooNarrow) = tried;
        if (fits)
            ends = std::move(narrower.ends);
    }
    return ends;
}

std::vector<TextLine> breakLines(const std::vector<TextCharacter> &text, float width, const TextStyle &style,
                                 float fontSize)
{
    std::vector<TextLine> lines;
    const size_t last = text.size() - 1;
    size_t first = 0;
    do {
        // The ends are worked out once for the whole paragraph, so moving `first` inside the loop
        // does not disturb them.
        for (const size_t end : balancedEnds(text, first, width)) {
            TextLine line;
            line.first = int(first);
            float x = 0;
            for (size_t i = first; i < end; ++i) {
                x += text[i].advance;
                // Only what has width makes a line higher; the characters of a tag don't.
                if (text[i].advance > 0)
                    line.size = std::max(line.size, text[i].size);
                // Blanks at the end of a line are left out, or they would shift centred and
                // right-aligned text.
                if (text[i].advance > 0 && !isBlank(text[i].code))
                    line.width = x;
            }
            lines.push_back(line);
            first = end;
        }
    } while (first < last);
    // A line break at the very end opens one more line, which the loop above doesn't see as it has
    // run out of characters.
    if (last > 0 && text[last - 1].code == U'\n') {
        lines.emplace_back();
        lines.back().first = int(last);
    }
    for (TextLine &line : lines) {
        // Empty lines are as high as the text's basic size makes them: 20 gives 25 at a line
        // spacing of 1.
        line.size = line.size > 0 ? line.size : fontSize;
        line.height = line.size * LineHeight * style.lineSpacing;
    }
    return lines;
}

Vec2 sizeOf(const std::vector<TextLine> &lines)
{
    Vec2 size;
    for (const TextLine &line : lines)
        size = {std::max(size.x, line.width), size.y + line.height};
    return size;
}

}

Vec2 TextCharacter::pen() const
{
    // The lower left corner lies below the baseline by the descent, so this leads back to where
    // the letter starts on it.
    return {corners[3].x, corners[3].y + Descent * size};
}

TextLayout::TextLayout(std::string_view text, const Rect &box, const TextStyle &style)
    : fontSize_(style.size), bold_(style.bold)
{
    // 0 would mean no wrapping, so a box without width gets a very small one instead.
    const float width = style.wrap ? std::max(box.w, 0.01f) : 0;
    // Steps down by one and lands exactly on the minimum: 15.5 with a minimum of 14 tries 15.5,
    // 14.5 and 14. Advances depend on the size, so each try styles and breaks anew.
    for (;; fontSize_ = std::max(fontSize_ - 1, style.bestFitMin)) {
        characters_ = styled(text, style, fontSize_);
        lines_ = breakLines(characters_, width, style, fontSize_);
        const Vec2 size = sizeOf(lines_);
        const bool fits = size.x <= box.w + Tolerance && size.y <= box.h + Tolerance;
        if (style.bestFitMin <= 0 || fits || fontSize_ <= style.bestFitMin)
            break;
    }
    // Before placing, which aligns by the height of the lines that are left.
    if (style.cut)
        cutBelow(box.h);
    placeIn(box, style.align);
}

// The first line stays, however small the box is.
void TextLayout::cutBelow(float height)
{
    float bottom = 0;
    for (size_t i = 0; i < lines_.size(); ++i) {
        bottom += lines_[i].height;
        if (i == 0 || bottom <= height + Tolerance)
            continue;
        // The closing entry is copied before the list is shortened, and put back behind the last
        // line that stays.
        const TextCharacter last = characters_.back();
        characters_.resize(lines_[i].first);
        characters_.push_back(last);
        lines_.resize(i);
        return;
    }
}

void TextLayout::placeIn(const Rect &box, TextAlign align)
{
    // The alignments form three rows of three: 5 gives 1 across and 0.5 down, so right and in the
    // middle.
    const float across = float(int(align) % 3) / 2, down = float(int(align) / 3) / 2;
    const Vec2 size = sizeOf(lines_);
    // A text larger than its box has negative room to share out, and sticks out on the sides away
    // from its alignment, or evenly when centred.
    area_ = {box.x + (box.w - size.x) * across, box.top() - size.y - (box.h - size.y) * down, size.x, size.y};
    // One drawn wide character anywhere is enough to lift the ASCII characters of the whole text,
    // so that all its lines match.
    const bool lifts = bold_ && std::ranges::any_of(characters_, [](const TextCharacter &c) {
                           return c.drawn && isWide(c.code);
                       });
    float top = area_.top();
    for (size_t i = 0; i < lines_.size(); ++i) {
        TextLine &line = lines_[i];
        line.top = top;
        top -= line.height;
        // Puts the middle of the letters' box on the middle of the line. With a top of 100, a
        // height of 25 and a size of 20 the baseline is at 100 - 12.5 - 7.4 = 80.1.
        const float baseline = line.top - line.height / 2 - (Ascent - Descent) / 2 * line.size;
        float x = box.x + (box.w - line.width) * across;
        // The last line takes in the closing entry, which gets corners too, at the end of the
        // text.
        const size_t end = i + 1 < lines_.size() ? size_t(lines_[i + 1].first) : characters_.size();
        for (size_t k = size_t(line.first); k < end; ++k) {
            TextCharacter &c = characters_[k];
            const float foot = baseline + (lifts && c.code < 0x80 ? Sunk * c.size : 0);
            const float upper = foot + Ascent * c.size, lower = foot - Descent * c.size;
            const float right = x + c.advance;
            c.corners[0] = {x, upper};
            c.corners[1] = {right, upper};
            c.corners[2] = {right, lower};
            c.corners[3] = {x, lower};
            x = right;
        }
    }
}

Vec2 preferredSize(std::string_view text, const TextStyle &style, float width)
{
    TextStyle open = style;
    // Without a width the text runs on in one line until a line break. With cutting and fitting
    // off, the box's missing height has no effect on the size.
    open.wrap = width > 0;
    open.cut = false;
    open.bestFitMin = 0;
    return TextLayout(text, {0, 0, width, 0}, open).size();
}

std::string withoutMarkup(std::string_view text)
{
    // A character without width after each "<" keeps it from being read as a tag.
    std::string result;
    // Going byte by byte is enough, since in UTF-8 no byte of a longer character equals "<". The
    // added character is not ASCII, at which `readTag` gives up.
    for (const char c : text) {
        result += c;
        if (c == '<')
            result += "\u2060";
    }
    return result;
}
