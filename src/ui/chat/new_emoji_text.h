#pragma once
#include "engine/ui/text.h"

namespace EmojiText {
// A text with faces in it: "<t=1,3>" and "<t=2,3>" show the third one. All else stands as it was typed.
class NewEmojiText final : public Text {
public:
    static constexpr std::u32string_view faces =
        U"😀😂😊😍😎🤔😴😭😡😱👍👏🙏💪🎉🔥💎🏮";
    float longestLine = 680;
    FIELDS(longestLine)

    void Parse(std::string_view source);
    void paint(Painter &painter) const override;
    float preferredWidth() const override { return std::min(Text::preferredWidth(), longestLine); }

private:
    struct TagData {
        size_t startIndex; // of the box that is left free for it
        char32_t face;
    };
    std::vector<TagData> tags;
};
} // namespace EmojiText
