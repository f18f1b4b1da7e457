#pragma once
#include "engine/ui/text.h"

class Button;

namespace EmojiText {
enum class TagType { icon = 1, emoji, button, hyperlink };

// "<t=1,3>" shows an icon of assets/icons/chat.xml, "<t=2,3>" a face, "<t=3,3>" a button and
// "<t=4,words,FF8800>" a link.
struct TagData {
    TagType Type;
    int Id = 0;
    std::string PopulateText; // stands in the tag's place
    size_t startIndex = 0;    // of that, in the characters of the shown text

    static std::optional<TagData> read(std::string_view parameters, float fontSize);
    bool UseQuad() const { return Type != TagType::hyperlink; }
    std::string GetIconPath() const; // a link has none
    size_t GetEndIndex() const;
    std::vector<Rect> bounds(const TextLayout &layout) const; // one for each line that it stands on
};

// A text with tags in it. All else, and a tag that makes no sense, stands as it was typed.
class NewEmojiText final : public Text {
public:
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
    std::string _lastText, _shown; // as it was set, and as it is laid out
    float _lastSize = -1;
    std::optional<Rect> placedIn; // none while the buttons wait for their places
};

// Gives the text of its object a sample.
class Main final : public Component {
public:
    void created() override { get<NewEmojiText>()->Parse("本组件支持图片<t=1,90001>"); }
};
} // namespace EmojiText
