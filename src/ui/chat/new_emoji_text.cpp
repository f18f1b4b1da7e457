/*
 * Turns typed face tags into empty boxes in the text and paints pictures over them. Parse() builds
 * the marked-up words and notes where each box begins; paint() lets the base class draw the words,
 * then finds each box in the layout by that index.
 */
#include "ui/chat/new_emoji_text.h"
#include "engine/draw/emoji.h"
#include "engine/draw/painter.h"
#include "engine/text/delimited.h"
#include "engine/text/utf8.h"

namespace EmojiText {
COMPONENT(NewEmojiText)

static std::optional<char32_t> faceOf(std::string_view parameters)
{
    const auto pieces = split(parameters, ",");
    // Something that isn't a number becomes 0 and is refused below with the other ids outside the
    // table; ids begin at 1.
    const size_t id = size_t(toInt(pieces.back()).value_or(0));
    if (pieces.size() != 2 || (pieces[0] != "1" && pieces[0] != "2") || id < 1 ||
        id > NewEmojiText::faces.size())
        return {};
    return NewEmojiText::faces[id - 1];
}

void NewEmojiText::Parse(std::string_view source)
{
    constexpr float ICON_SCALE = 1.5f;
    tags.clear();
    std::string words;
    for (size_t open, close; (close = source.find('>', open = source.find("<t="))) != source.npos;
         source.remove_prefix(close + 1)) {
        const auto face = faceOf(source.substr(open + 3, close - open - 3));
        words += withoutMarkup(source.substr(0, face ? open : close + 1));
        if (face) {
            // Taken before the box is added, so it is the box's own index: 2 for "hi<t=1,3>".
            // Markup of earlier boxes is counted in.
            tags.push_back({countCodePoints(words), *face});
            words += "<quad size=" + toText(int(fontSize() * ICON_SCALE)) + " width=1>";
        }
    }
    set(words + withoutMarkup(source));
    changed(); // the same words may hold other faces
}

void NewEmojiText::paint(Painter &painter) const
{
    Text::paint(painter);
    const auto &characters = layout().characters();
    for (const TagData &tag : tags)
        if (const Picture *picture = emojiPicture(tag.face); picture && tag.startIndex < characters.size()) {
            // The picture is a square as wide as the box, centred on its height: edges at 10 and
            // 40 with a width of 24 put it at 13.
            const auto &corners = characters[tag.startIndex].corners;
            const float side = corners[1].x - corners[0].x;
            painter.picture({corners[0].x, (corners[0].y + corners[3].y - side) / 2, side, side}, *picture);
        }
}
} // namespace EmojiText
