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
    std::array<Vec2, 4> pos{}; // clockwise from the top left
    bool ignore = true;        // it would reach out of the text's rectangle

    void Fill(Vec2 start, Vec2 end); // midway between these
    bool operator==(const SpriteTagInfo &) const = default;
};

// A text with sprites from atlases in it: "[1#smile]", or "[#smile]" for atlas 0. A tag that names nothing
// vanishes. text() is what is laid out, with placeholders for the tags.
class InlineText final : public Text {
public:
    FIELDS(source_, shownText) // a copy shows the same
    void setSource(std::string source);
    void DoUpdateEmoji(); // also after a change of atlases

    InlineManager *Manager(); // the nearest above; else its canvas gets one. None without a canvas.
    void AddFillData(SpriteTagInfo sprite) { _renderTagList.push_back(std::move(sprite)); }
    void RemoveFillData(const SpriteTagInfo &sprite);
    void ClearFillData();
    const std::vector<SpriteTagInfo> &PopEmojiData() const { return _renderTagList; }

    void shown() override { DoUpdateEmoji(); }
    void hidden() override { ClearFillData(); }
    void reparented() override;
    void lateFrame() override;
    bool fillsMesh() const override { return !_renderTagList.empty(); }
    void fillMesh(TextMesh &mesh) const override;
    float preferredWidth() const override; // of its first line

private:
    bool placeSprites(); // whether any has moved

    std::string source_, shownText;
    float parsedAtSize = 0;
    std::vector<SpriteTagInfo> _renderTagList;
    Ref<InlineManager> _InlineManager;
    mutable std::optional<float> _pw; // kept for a source: a rectangle that follows it would shrink on and on
};
} // namespace EmojiUI
