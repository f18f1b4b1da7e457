#pragma once
#include "framework/spare/emoji/emoji_render.h"

#include <map>

namespace EmojiUI {
// Holds the atlases for the inline texts below it, and the renderer that shows their sprites.
class InlineManager final : public Component {
public:
    static constexpr int order = 1;         // after the texts have placed their sprites
    std::vector<std::string> PreparedAtlas; // templates
    float AnimationSpeed = 5;               // frames a second
    FIELDS(PreparedAtlas, AnimationSpeed, renderType_)

    void Initialize(); // once; a text may ask before created()
    EmojiRenderType RenderType() const { return renderType_; }
    void setRenderType(EmojiRenderType type);

    const SpriteAsset *FindAtlas(const std::string &name); // loads it when it must
    const SpriteAsset *FindAtlas(int id) const;
    void PushRenderAtlas(const SpriteAsset *asset);
    bool isRendering(const SpriteAsset &asset) const { return _render && _render->isRendingAtlas(asset); }

    void RebuildTagList();
    bool CanRendering(int atlasId) const { return FindAtlas(atlasId); }
    bool CanRendering(const std::string &tagName) const { return _spritemap.contains(tagName); }
    const SpriteInfoGroup *FindSpriteGroup(const std::string &tagName) const; // none without frames

    void Register(const InlineText &text);
    void UnRegister(const InlineText &text);
    void ForceRebuild();
    void ClearAllSprites(); // until their texts are parsed again

    void created() override { Initialize(); }
    void lateFrame() override;
    void destroyed() override;

private:
    void InitRender();
    void PreLoad();

    EmojiRenderType renderType_ = EmojiRenderType::RenderGroup;
    bool HasInit = false;
    std::vector<Ref<SpriteAsset>> _sharedAtlases;
    std::map<std::string, SpriteInfoGroup> _spritemap;
    std::unique_ptr<IEmojiRender> _render;
};
} // namespace EmojiUI
