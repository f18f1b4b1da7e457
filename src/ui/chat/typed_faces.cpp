#include "engine/draw/painter.h"
#include "engine/draw/theme.h"
#include "engine/text/utf8.h"
#include "engine/ui/icon.h"
#include "engine/ui/input_field.h"
#include "framework/rich_text/new_emoji_text.h"

// The tag of a face with which a text begins.
static std::optional<EmojiText::TagData> faceAt(std::string_view rest)
{
    const size_t close = rest.find('>');
    if (!rest.starts_with("<t=") || close == rest.npos)
        return {};
    auto tag = EmojiText::TagData::read(rest.substr(3, close - 3), 0);
    if (!tag || tag->Type != EmojiText::TagType::icon)
        return {};
    tag->PopulateText = rest.substr(0, close + 1);
    return tag;
}

// Lies over a line that is being typed, and shows each face in the place of its tag. For the keys it is one
// character.
class TypedFaces final : public Widget {
public:
    void created() override
    {
        object().getAbove<InputField>()->wholeAt = [](std::string_view rest) {
            const auto face = faceAt(rest);
            return face ? face->PopulateText.size() : 0;
        };
    }

    void paint(Painter &painter) const override
    {
        const Text &line = *get<Text>();
        const std::string_view typed = line.text();
        for (size_t open = 0; (open = typed.find("<t=", open)) != typed.npos; ++open) {
            auto tag = faceAt(typed.substr(open));
            if (!tag)
                continue;
            tag->startIndex = countCodePoints(typed.substr(0, open));
            for (const Rect &place : tag->bounds(line.layout())) {
                const Rect card{place.x + 1, place.y - 6, place.w - 2, place.h + 12};
                painter.box(card, {.radius = 10, .fill = Theme::mix(Theme::Night, Theme::DimText, 0.2f)});
                paintIcon(painter, card, tag->GetIconPath());
            }
        }
    }
};
COMPONENT(TypedFaces)
