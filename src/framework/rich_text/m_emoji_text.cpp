/*
 * Shows bracketed codes as icons while the stored text keeps the codes. withEmoji builds a second
 * version of the text in which a blank quad stands for each known code, and notes where each quad
 * begins. Painting, mesh and preferred sizes all start from that version, so icons, letters and
 * measurements agree.
 */
#include "framework/rich_text/m_emoji_text.h"
#include "engine/core/resources.h"
#include "engine/text/delimited.h"
#include "engine/text/utf8.h"
#include "engine/ui/icon.h"

COMPONENT(MEmojiText)

std::map<std::string, std::string, std::less<>> &MEmojiText::EmojiIndex()
{
    // Filled on the first call only. After ClearData the map stays empty, and codes then appear as
    // they were typed.
    static auto index = [] {
        std::map<std::string, std::string, std::less<>> icons;
        const auto lines = split(Resources::text("chat/emoji").value_or(""), "\n");
        for (size_t i = 1; i < lines.size(); ++i) // below the header
            if (const auto columns = split(lines[i], "\t"); columns.size() >= 2)
                icons.emplace(columns[1], columns[0]);
        return icons;
    }();
    return index;
}

static constexpr std::string_view freeSquare = "<quad width=1>";

MEmojiText::Shown MEmojiText::withEmoji() const
{
    if (!style().rich)
        return {text(), {}};
    Shown made;
    std::string_view rest = text();
    // Each turn runs up to the next "]" and looks back for the nearest "[". In "a[[12]b" the code
    // is therefore "[12]", and "a[" stays as text. A "]" with no "[" before it is looked up alone.
    for (size_t close; (close = rest.find(']')) != rest.npos; rest.remove_prefix(close + 1)) {
        const size_t open = std::min(rest.rfind('[', close), close);
        const auto known = EmojiIndex().find(rest.substr(open, close + 1 - open));
        made.words += rest.substr(0, known == EmojiIndex().end() ? close + 1 : open);
        if (known != EmojiIndex().end()) {
            made.emoji.push_back({countCodePoints(made.words), close + 1 - open, known->second});
            made.words += freeSquare;
        }
    }
    made.words += rest;
    return made;
}

// The characters of the text, closed up around the squares.
void MEmojiText::fillMesh(TextMesh &mesh) const
{
    const Shown shown = withEmoji();
    const TextLayout closedUp(shown.words, rect().rect(), style());
    size_t next = 0, ahead = 0; // the emoji to come, and by how much the squares are longer than the codes
    for (size_t i = 0; i < closedUp.characters().size(); ++i) {
        // Indices must refer to the original text. The quad has 14 characters and "[12]" has 4, so
        // in "[12]a" the letter at 14 is reported as 14 - 10 = 4.
        if (next < shown.emoji.size() && i == shown.emoji[next].square + freeSquare.size())
            ahead += freeSquare.size() - shown.emoji[next++].codeLength;
        if (const TextCharacter &character = closedUp.characters()[i]; character.drawn)
            for (const Vec2 corner : character.corners)
                mesh.push_back({corner, character.color, {}, {}, int(i - ahead)});
    }
}

void MEmojiText::paint(Painter &painter) const
{
    Text::paint(painter);
    const auto [words, emoji] = withEmoji();
    if (emoji.empty())
        return;
    const TextLayout closedUp(words, rect().rect(), style());
    for (const Emoji &each : emoji)
        if (each.square < closedUp.characters().size() && closedUp.characters()[each.square].hasArea()) {
            const TextCharacter &square = closedUp.characters()[each.square];
            paintIcon(painter, {square.corners[3].x, square.corners[3].y, square.size, square.size},
                      each.icon);
        }
}

float MEmojiText::preferredWidth() const
{
    return std::ceil(::preferredSize(withEmoji().words, style()).x);
}

float MEmojiText::preferredHeight(float width) const
{
    // Without wrapping the given width has no say.
    return std::ceil(::preferredSize(withEmoji().words, style(), style().wrap ? width : 0).y);
}
