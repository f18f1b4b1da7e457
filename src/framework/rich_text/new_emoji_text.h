#pragma once
#include "engine/ui/text.h"

class Button;

namespace EmojiText {
enum class TagType { icon = 1, emoji, button, hyperlink };

// "<t=1,3>" and "<t=2,3>" show the third face, "<t=3,3>" a button with it, "<t=4,words,FF8800>" a link.
struct TagData {
    TagType Type;
    int Id = 0;
    std::string PopulateText; // stands in the tag's place
    size_t startIndex = 0;    // of that, in the characters of the shown text

    static std::optional<TagData> read(std::string_view parameters, float fontSize);
    bool UseQuad() const { return Type != TagType::hyperlink; }
    size_t GetEndIndex() const;
    std::vector<Rect> bounds(const TextLayout &layout) const; // one for each line that it stands on
};

// A text with tags in it. All else, and a tag that makes no sense, stands as it was typed.
class NewEmojiText final : public Text {
public:
    static constexpr std::u32string_view faces =
        U"😀😂😊😍😎🤔😴😭😡😱👍👏🙏💪🎉🔥💎🏮";
    float longestLine = 680;
    FIELDS(longestLine)

    void Parse(std::string_view source);
    void lateFrame() override;
    void paint(Painter &painter) const override;
    float preferredWidth() const override { return std::min(Text::preferredWidth(), longestLine); }

private:
    void CreateTag();
    Button &GetFromPool(size_t index);

    std::vector<TagData> tags;
    std::vector<Ref<Button>> pool; // lie over buttons and links; those left over are hidden
    std::string _lastText;
    float _lastSize = -1;
    std::optional<Rect> placedIn; // none while the buttons wait for their places
};
} // namespace EmojiText
