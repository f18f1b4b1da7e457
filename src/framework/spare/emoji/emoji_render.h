#pragma once
#include "framework/spare/emoji/sprite_graphic.h"

#include <optional>

namespace EmojiUI {
class InlineManager;
class InlineText;

enum class EmojiRenderType { RenderGroup, RenderUnit, RenderBoth /* not supported */ };

// Keeps the sprites of texts in graphics, one for each holder and atlas, and steps their animations. Which
// object holds the sprites of a text is up to the two kinds below.
class IEmojiRender {
public:
    explicit IEmojiRender(const InlineManager &manager) : manager(manager) {}
    virtual ~IEmojiRender() = default;
    virtual EmojiRenderType renderType() const = 0;
    float Speed = 0; // frames a second

    void PrepareAtlas(const SpriteAsset &asset);
    bool isRendingAtlas(const SpriteAsset &asset) const;
    const std::vector<Ref<SpriteAsset>> &GetAllRenderAtlas() const { return allatlas; }

    void TryRendering(const InlineText &text); // again whenever its sprites have changed
    void DisRendering(const InlineText &text);
    std::vector<Ref<InlineText>> GetAllRenders() const;

    void step(); // once a frame
    void Clear();
    void Dispose();

protected:
    virtual Object *holderOf(const InlineText &text) const = 0;
    virtual Object &spares() const = 0; // its children are the graphics that nobody needs now
    const InlineManager &manager;

private:
    struct Shown {
        Ref<InlineText> text;
        Ref<Object> holder{};
        Place place{}; // of the text, from its holder
    };
    struct Batch {
        Ref<Object> holder;
        int AtlasID;
        Ref<SpriteGraphic> graphic;
    };

    void queue(Ref<Object> holder);
    void followTexts();
    void animate();
    void rebuild(Object &holder);
    UnitMeshInfoPool::Loan FillMesh(const Object &holder, int atlasId) const;
    SpriteGraphic &graphicFor(Object &holder, int atlasId);

    std::vector<Ref<SpriteAsset>> allatlas;
    std::vector<Shown> alltexts;
    std::vector<Batch> GraphicTasks;
    std::vector<Ref<Object>> rebuildqueue; // holders
    std::optional<double> _time;           // of the first step
    size_t frame = 0;                      // of all animations
};

// All sprites of a canvas lie together above its texts: few graphics, but no mask or fade of a text holds for
// them.
class EmojiRenderGroup final : public IEmojiRender {
public:
    using IEmojiRender::IEmojiRender;
    EmojiRenderType renderType() const override { return EmojiRenderType::RenderGroup; }

private:
    Object *holderOf(const InlineText &text) const override;
    Object &spares() const override;
};

// Each text holds its own sprites, so that what clips, fades or covers it does so to them.
class UnitRender final : public IEmojiRender {
public:
    using IEmojiRender::IEmojiRender;
    EmojiRenderType renderType() const override { return EmojiRenderType::RenderUnit; }

private:
    Object *holderOf(const InlineText &text) const override;
    Object &spares() const override;
};
} // namespace EmojiUI
