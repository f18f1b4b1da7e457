/*
 * Keeps the atlases and the table of tags for inline texts, and paints their sprites as triangles.
 * Texts look up tags and atlases here while they parse, then register if they have sprites;
 * painting asks each registered text for the corners of its sprites. The table holds copies made
 * by RebuildTagList, so the tags of an atlas pushed later are unknown until that runs again. One
 * step, moved on in lateFrame, drives all animations.
 */
#include "framework/emoji/inline_manager.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/core/time.h"
#include "engine/draw/painter.h"
#include "framework/emoji/inline_text.h"

#include <cmath>
#include <filesystem>

namespace EmojiUI {
COMPONENT(SpriteAsset)
COMPONENT(InlineManager)

void InlineManager::Initialize()
{
    // Set before the work is done, as the texts parsed by ForceRebuild may call this again.
    if (std::exchange(HasInit, true))
        return;
    setRenderType(renderType_);
    for (const std::string &path : PreparedAtlas)
        FindAtlas(std::filesystem::path(path).replace_extension().string());
    // The tags must be known before the texts are parsed, or their tags would vanish.
    RebuildTagList();
    ForceRebuild();
}

void InlineManager::setRenderType(EmojiRenderType type)
{
    renderType_ = type;
    changed();
    if (type == EmojiRenderType::RenderBoth) {
        Log::error("not support yet");
        setEnabled(false);
    }
}

// --- Atlases

const SpriteAsset *InlineManager::FindAtlas(const std::string &name)
{
    for (const auto &atlas : _sharedAtlases)
        if (atlas && atlas->AssetName == name)
            return atlas.get();
    const auto pattern = Resources::pattern(name);
    const SpriteAsset *loaded = pattern ? pattern->get<SpriteAsset>().get() : nullptr;
    // Null is not pushed, so a failed load leaves the list as it was and the next call tries
    // again.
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
    if (!asset || std::ranges::count(_sharedAtlases, asset, &Ref<SpriteAsset>::get))
        return;
    _sharedAtlases.push_back(asset);
    if (!asset->texSource.picture())
        Log::error("missing " + std::to_string(asset->ID) + " atlas");
}

// When a tag occurs twice, the group that comes later in the list replaces the earlier one.
void InlineManager::RebuildTagList()
{
    std::erase(_sharedAtlases, nullptr);
    _alltags.clear();
    for (const auto &atlas : _sharedAtlases)
        for (const SpriteInfoGroup &group : atlas->listSpriteGroup)
            if (!_alltags.insert_or_assign(group.tag, group).second)
                Log::warning("already exist :" + group.tag + " ");
}

// A group without frames counts as none, so callers may divide by the number of its frames.
const SpriteInfoGroup *InlineManager::FindSpriteGroup(const std::string &tagName) const
{
    const auto found = _alltags.find(tagName);
    return found == _alltags.end() || found->second.spritegroups.empty() ? nullptr : &found->second;
}

// --- Texts

void InlineManager::Register(const InlineText &text)
{
    // Taken out first, so that no text stands in the list twice. This also marks the picture as
    // changed.
    UnRegister(text);
    alltexts.push_back(text);
}

void InlineManager::UnRegister(const InlineText &text)
{
    std::erase_if(alltexts, [&](const Ref<InlineText> &each) { return !each || each.get() == &text; });
    changed();
}

void InlineManager::ForceRebuild()
{
    // Goes through the objects below instead of alltexts, because DoUpdateEmoji changes that list
    // and a text without sprites may now get some.
    for (InlineText *text : object().getAllBelow<InlineText>())
        text->DoUpdateEmoji();
}

void InlineManager::ClearAllSprites()
{
    alltexts.clear();
    changed();
}

// --- Painted

void InlineManager::lateFrame()
{
    if (!_time)
        _time = Time::game;
    // At 5 frames a second, 0.25 seconds give 1.25 and so step 1, and 0.35 seconds give 1.75 and
    // so step 2. Below zero it is held at 0, as the step has no sign.
    const size_t now = size_t(std::max(0.0, std::nearbyint((Time::game - *_time) * AnimationSpeed)));
    if (std::exchange(step, now) == now)
        return;
    // A new step needs a new picture only if a shown text has a sprite with more than one frame.
    for (const auto &text : alltexts)
        if (text && text->isShown())
            for (const SpriteTagInfo &sprite : text->PopEmojiData())
                if (const auto *group = FindSpriteGroup(sprite.Tag); group && group->spritegroups.size() > 1)
                    return changed();
}

void InlineManager::paintOver(Painter &painter) const
{
    if (renderType_ == EmojiRenderType::RenderGroup)
        paintSprites(painter, alltexts, object());
}

void InlineManager::paintUnit(Painter &painter, const InlineText &text) const
{
    const auto found = std::ranges::find(alltexts, &text, &Ref<InlineText>::get);
    // A span of this one text lets both ways of painting share the same code, here in the text's
    // own space.
    if (renderType_ == EmojiRenderType::RenderUnit && isShown() && found != alltexts.end())
        paintSprites(painter, {found, 1}, text.object());
}

void InlineManager::paintSprites(Painter &painter, std::span<const Ref<InlineText>> of,
                                 const Object &space) const
{
    std::map<int, std::vector<PaintVertex>> meshes; // by atlas
    for (const auto &text : of) {
        if (!text || !text->isShown())
            continue;
        for (const SpriteTagInfo &sprite : text->PopEmojiData()) {
            const SpriteInfoGroup *group = FindSpriteGroup(sprite.Tag);
            const auto pos = text->cornersOf(sprite);
            if (!group || !pos)
                continue;
            // Groups of different lengths share the step: at step 7, one of three frames shows
            // frame 1.
            const SpriteInfo &frame = group->spritegroups[step % group->spritegroups.size()];
            // Two triangles that share the diagonal from corner 0 to corner 2. The frame's uv must
            // be in the same order as the corners of cornersOf.
            for (const size_t corner : {0, 1, 2, 2, 3, 0}) {
                const Vec3 place = space.world().inverse(text->object().world()((*pos)[corner]));
                meshes[sprite.ID].push_back({Vec2(place), frame.uv[corner], Color()});
            }
        }
    }
    for (const auto &[id, mesh] : meshes)
        if (const SpriteAsset *atlas = FindAtlas(id); atlas && atlas->texSource.picture())
            painter.triangles(mesh, atlas->texSource.picture());
}
} // namespace EmojiUI
