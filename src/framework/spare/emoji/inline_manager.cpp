/*
 * Keeps the shared atlases and a map from tag to sprites, and passes texts and atlases on to one
 * renderer, which it steps once a frame. The emoji parser and the renderer look tags up in the
 * map, which is filled from the atlases by RebuildTagList() alone, so tags of an atlas that is
 * pushed later are found only after another call. Without a renderer, registering texts does
 * nothing.
 */
#include "framework/spare/emoji/inline_manager.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "framework/spare/emoji/inline_text.h"

#include <filesystem>

namespace EmojiUI {
COMPONENT(SpriteAsset)
COMPONENT(InlineManager)

void InlineManager::Initialize()
{
    // The flag is set before the work, so a text that asks for its manager during ForceRebuild()
    // does not start it again.
    if (std::exchange(HasInit, true))
        return;
    // The order matters: PreLoad() hands atlases to the renderer, and the texts need the tags when
    // they are parsed.
    InitRender();
    PreLoad();
    RebuildTagList();
    ForceRebuild();
}

// --- The renderer

void InlineManager::setRenderType(EmojiRenderType type)
{
    if (std::exchange(renderType_, type) != type)
        InitRender();
}

void InlineManager::InitRender()
{
    if (_render && _render->renderType() == renderType_)
        return;
    if (renderType_ == EmojiRenderType::RenderBoth) {
        Log::error("not support yet");
        return setEnabled(false);
    }
    // Register() and PushRenderAtlas() go to _render, so the new one must stand there while the
    // former is read, and the former is disposed of only afterwards.
    const auto former = std::move(_render);
    if (renderType_ == EmojiRenderType::RenderGroup)
        _render = std::make_unique<EmojiRenderGroup>(*this);
    else
        _render = std::make_unique<UnitRender>(*this);
    if (!former)
        return;
    for (const auto &text : former->GetAllRenders())
        Register(*text);
    for (const auto &atlas : former->GetAllRenderAtlas())
        PushRenderAtlas(atlas.get());
    former->Dispose();
}

void InlineManager::lateFrame()
{
    if (!_render)
        return;
    _render->Speed = AnimationSpeed;
    _render->step();
}

void InlineManager::destroyed()
{
    // Once moved out, the renderer gets no more calls from texts that unregister while it is
    // disposed of.
    if (const auto last = std::move(_render))
        last->Dispose();
}

// --- Atlases

void InlineManager::PreLoad()
{
    // The extension is cut off: faces.prefab is looked up as faces.
    for (const std::string &path : PreparedAtlas)
        PushRenderAtlas(FindAtlas(std::filesystem::path(path).replace_extension().string()));
}

const SpriteAsset *InlineManager::FindAtlas(const std::string &name)
{
    for (const auto &atlas : _sharedAtlases)
        if (atlas && atlas->AssetName == name)
            return atlas.get();
    const auto pattern = Resources::keep(name);
    const SpriteAsset *loaded = pattern ? pattern->get<SpriteAsset>().get() : nullptr;
    PushRenderAtlas(loaded);
    return loaded;
}

const SpriteAsset *InlineManager::FindAtlas(int id) const
{
    for (const auto &atlas : _sharedAtlases)
        if (atlas && atlas->ID == id)
            return atlas.get();
    return nullptr;
}

void InlineManager::PushRenderAtlas(const SpriteAsset *asset)
{
    if (!asset)
        return;
    if (_render)
        _render->PrepareAtlas(*asset);
    if (!std::ranges::count(_sharedAtlases, asset, &Ref<SpriteAsset>::get))
        _sharedAtlases.push_back(asset);
}

void InlineManager::RebuildTagList()
{
    std::erase(_sharedAtlases, nullptr);
    _spritemap.clear();
    for (const auto &atlas : _sharedAtlases)
        for (const SpriteInfoGroup &group : atlas->listSpriteGroup)
            if (!_spritemap.insert_or_assign(group.tag, group).second)
                Log::warning("already exist :" + group.tag + " ");
}

const SpriteInfoGroup *InlineManager::FindSpriteGroup(const std::string &tagName) const
{
    const auto found = _spritemap.find(tagName);
    return found == _spritemap.end() || found->second.spritegroups.empty() ? nullptr : &found->second;
}

// --- Texts

void InlineManager::Register(const InlineText &text)
{
    if (_render)
        _render->TryRendering(text);
}

void InlineManager::UnRegister(const InlineText &text)
{
    if (_render)
        _render->DisRendering(text);
}

void InlineManager::ForceRebuild()
{
    for (InlineText *text : object().getAllBelow<InlineText>())
        text->DoUpdateEmoji();
}

void InlineManager::ClearAllSprites()
{
    if (_render)
        _render->Clear();
}
} // namespace EmojiUI
