#pragma once
#include "engine/ui/widget.h"
#include "framework/emoji/sprite_asset.h"

#include <map>
#include <optional>

namespace EmojiUI {
class InlineText;

enum class EmojiRenderType {
    RenderGroup, // the manager paints all sprites over its children, an atlas at a time
    RenderUnit,  // each text paints its own, so that what clips, fades or covers it holds for them too
    RenderBoth,  // not supported
};

// Holds the atlases for the inline texts below it, and paints and animates their sprites.
class InlineManager final : public Widget {
public:
    std::vector<std::string> PreparedAtlas; // templates
    float AnimationSpeed = 5;               // frames a second
    FIELDS(PreparedAtlas, AnimationSpeed, renderType_)

    EmojiRenderType RenderType() const { return renderType_; }
    void setRenderType(EmojiRenderType type);

    void Initialize();                                     // once; a text may ask before created()
    const SpriteAsset *FindAtlas(const std::string &name); // loads it when it must
    const SpriteAsset *FindAtlas(int id) const;
    void PushRenderAtlas(const SpriteAsset *asset);
    void RebuildTagList();
    const SpriteInfoGroup *FindSpriteGroup(const std::string &tagName) const;

    void Register(const InlineText &text);
    void UnRegister(const InlineText &text);
    void ForceRebuild();
    void ClearAllSprites(); // until their texts are parsed again

    void created() override { Initialize(); }
    void lateFrame() override;
    void paintOver(Painter &painter) const override;
    void paintUnit(Painter &painter, const InlineText &text) const;

private:
    void paintSprites(Painter &painter, std::span<const Ref<InlineText>> of, const Object &space) const;

    EmojiRenderType renderType_ = EmojiRenderType::RenderGroup;
    bool HasInit = false;
    std::vector<Ref<SpriteAsset>> _sharedAtlases;
    std::map<std::string, SpriteInfoGroup> _alltags;
    std::vector<Ref<InlineText>> alltexts; // those with sprites
    std::optional<double> _time;           // of the first frame
    size_t step = 0;                       // of all animations
};
} // namespace EmojiUI
