#pragma once
#include "engine/ui/text.h"

#include <optional>

namespace EmojiUI {
class InlineManager;

// One sprite of a text, and the characters that keep its place free.
struct SpriteTagInfo {
    int ID = 0; // of the atlas
    std::string Tag;
    float Size = 0;
    size_t first = 0, count = 0;
};

// A text with sprites from atlases in it: "[1#smile]", or "[#smile]" for atlas 0. A tag that names nothing
// vanishes. text() is what is laid out, with placeholders for the tags.
class InlineText final : public Text {
public:
    FIELDS(source_)
    void setSource(std::string source);
    void DoUpdateEmoji(); // also after a change of font size or atlases

    InlineManager *Manager(); // the nearest above; else its canvas gets one. None without a canvas.
    const std::vector<SpriteTagInfo> &PopEmojiData() const { return _renderTagList; }
    // Clockwise from the top left. None when the sprite would reach out of the text's rectangle.
    std::optional<std::array<Vec2, 4>> cornersOf(const SpriteTagInfo &sprite) const;

    void shown() override { DoUpdateEmoji(); }
    void reparented() override;
    bool fillsMesh() const override { return !_renderTagList.empty(); }
    void fillMesh(TextMesh &mesh) const override;
    void paint(Painter &painter) const override;

private:
    std::string DoParse(std::string_view content);
    void FillSpriteTag(std::string &output, int atlasId, const std::string &atlasTag);

    std::string source_;
    std::vector<SpriteTagInfo> _renderTagList;
    Ref<InlineManager> _InlineManager;
};
} // namespace EmojiUI
