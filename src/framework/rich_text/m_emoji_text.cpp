#include "framework/rich_text/m_emoji_text.h"
#include "engine/core/resources.h"
#include "engine/text/delimited.h"
#include "engine/text/utf8.h"
#include "engine/ui/icon.h"

COMPONENT(MEmojiText)

std::map<std::string, std::string, std::less<>> &MEmojiText::EmojiIndex()
{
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

MEmojiText::Shown MEmojiText::withEmoji() const
{
    if (!style().rich)
        return {text(), {}};
    Shown made;
    std::string_view rest = text();
    for (size_t close; (close = rest.find(']')) != rest.npos; rest.remove_prefix(close + 1)) {
        const size_t open = std::min(rest.rfind('[', close), close);
        const auto known = EmojiIndex().find(rest.substr(open, close + 1 - open));
        made.words += rest.substr(0, known == EmojiIndex().end() ? close + 1 : open);
        if (known != EmojiIndex().end()) {
            made.emoji.emplace_back(countCodePoints(made.words), known->second);
            made.words += "<quad width=1>";
        }
    }
    made.words += rest;
    return made;
}

void MEmojiText::paint(Painter &painter) const
{
    const auto [words, emoji] = withEmoji();
    if (emoji.empty())
        return Text::paint(painter);
    const TextLayout closedUp(words, rect().rect(), style());
    painter.text(closedUp, TextLook());
    for (const auto &[index, icon] : emoji)
        if (index < closedUp.characters().size() && closedUp.characters()[index].hasArea()) {
            const TextCharacter &square = closedUp.characters()[index];
            paintIcon(painter, {square.corners[3].x, square.corners[3].y, square.size, square.size}, icon);
        }
}

float MEmojiText::preferredWidth() const
{
    return std::ceil(::preferredSize(withEmoji().words, style()).x);
}

float MEmojiText::preferredHeight(float width) const
{
    return std::ceil(::preferredSize(withEmoji().words, style(), style().wrap ? width : 0).y);
}
