#include "engine/draw/painter.h"
#include "engine/draw/theme.h"
#include "engine/text/utf8.h"
#include "engine/ui/icon.h"
#include "framework/rich_text/new_emoji_text.h"

// Lies over a line that is being typed, and shows each face in the place of its tag.
class TypedFaces final : public Widget {
public:
    void paint(Painter &painter) const override
    {
        const Text &line = *get<Text>();
        const std::string &typed = line.text();
        for (size_t open = 0, close; (close = typed.find('>', open = typed.find("<t=", open))) != typed.npos;
             open = close) {
            auto tag = EmojiText::TagData::read(typed.substr(open + 3, close - open - 3), line.fontSize());
            if (!tag || tag->Type != EmojiText::TagType::icon)
                continue;
            tag->startIndex = countCodePoints(std::string_view(typed).substr(0, open));
            tag->PopulateText = typed.substr(open, close + 1 - open);
            for (const Rect &place : tag->bounds(line.layout())) {
                const Rect card{place.x + 1, place.y - 6, place.w - 2, place.h + 12};
                painter.box(card, {.radius = 10, .fill = Theme::mix(Theme::Night, Theme::DimText, 0.2f)});
                paintIcon(painter, card, tag->GetIconPath());
            }
        }
    }
};
COMPONENT(TypedFaces)
