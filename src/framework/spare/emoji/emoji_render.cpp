/*
 * Gathers the sprites of registered texts into meshes and hands each to a graphic under the object
 * that holds them. The calls between frames mostly change the lists and queue holders; step() does
 * the work: it drops dead references, finds where each text lies, advances the animation and then
 * rebuilds the queued holders. A rebuild fills one mesh for each atlas and returns graphics left
 * empty to an inactive pool, which renderers of the same kind share. The two subclasses at the end
 * choose the holder and the pool.
 */
#include "framework/spare/emoji/emoji_render.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/layout.h"
#include "framework/spare/emoji/inline_manager.h"
#include "framework/spare/emoji/inline_text.h"

#include <cmath>
#include <set>

namespace EmojiUI {
// --- What there is to show

void IEmojiRender::PrepareAtlas(const SpriteAsset &asset)
{
    if (isRendingAtlas(asset))
        return;
    allatlas.push_back(asset);
    // Sprites of an atlas that is unknown here are not drawn, so the holders of texts registered
    // earlier are due again now.
    for (const Shown &shown : alltexts)
        queue(shown.holder);
}

bool IEmojiRender::isRendingAtlas(const SpriteAsset &asset) const
{
    return std::ranges::count(allatlas, &asset, &Ref<SpriteAsset>::get);
}

void IEmojiRender::TryRendering(const InlineText &text)
{
    if (const auto known = std::ranges::find(alltexts, Ref(text), &Shown::text); known != alltexts.end())
        queue(known->holder);
    else
        alltexts.push_back({text}); // the next step finds its holder
}

void IEmojiRender::DisRendering(const InlineText &text)
{
    if (const auto known = std::ranges::find(alltexts, Ref(text), &Shown::text); known != alltexts.end()) {
        // The holder must be queued before the entry goes, as its mesh still shows the sprites of
        // this text.
        queue(known->holder);
        alltexts.erase(known);
    }
}

std::vector<Ref<InlineText>> IEmojiRender::GetAllRenders() const
{
    std::vector<Ref<InlineText>> texts;
    for (const Shown &shown : alltexts)
        if (shown.text)
            texts.push_back(shown.text);
    return texts;
}

void IEmojiRender::Clear()
{
    // With the texts gone, the next step finds no sprites for these holders and sends their
    // graphics to the spares.
    for (const Batch &batch : GraphicTasks)
        queue(batch.holder);
    alltexts.clear();
    allatlas.clear();
}

// This may run while the holders are being destroyed, when nothing should be moved to the spares.
void IEmojiRender::Dispose()
{
    for (const Batch &batch : std::exchange(GraphicTasks, {}))
        if (batch.graphic) {
            batch.graphic->Draw(nullptr);
            batch.graphic->object().destroy();
        }
    Clear();
}

// --- Each frame

void IEmojiRender::step()
{
    // The steps below dereference texts and graphics without asking, so dead ones must go first.
    std::erase(allatlas, nullptr);
    std::erase_if(alltexts, [](const Shown &shown) { return !shown.text; });
    std::erase_if(GraphicTasks, [](const Batch &batch) { return !batch.graphic; });
    followTexts();
    animate();
    for (const Ref<Object> &holder : std::exchange(rebuildqueue, {}))
        if (holder)
            rebuild(*holder);
}

void IEmojiRender::queue(Ref<Object> holder)
{
    if (holder && !std::ranges::count(rebuildqueue, holder))
        rebuildqueue.push_back(holder);
}

void IEmojiRender::followTexts()
{
    for (Shown &shown : alltexts) {
        Object *holder = holderOf(*shown.text);
        Place place;
        // Parents multiply from the left: a text at x 10 in a panel at x 100 lies at 110 in the
        // holder. When the text is its own holder the loop never runs, and moving it causes no
        // rebuild.
        for (const Object *part = &shown.text->object(); part && part != holder; part = part->parent())
            place = part->local() * place;
        if (shown.holder == holder && shown.place == place)
            continue;
        // The old holder has to lose the sprites and the new one to gain them; if only the place
        // changed, both are the same and queue() takes it once.
        queue(std::exchange(shown.holder, holder));
        queue(holder);
        shown.place = place;
    }
}

void IEmojiRender::animate()
{
    if (!_time)
        _time = Time::game;
    // Counted from the first step rather than added up: at a Speed of 5, 0.64 seconds give 3.2 and
    // so frame 3. Negative results become 0 before the cast to an unsigned type.
    const size_t now = size_t(std::max(0.0, std::nearbyint((Time::game - *_time) * Speed)));
    if (std::exchange(frame, now) == now)
        return;
    for (const Shown &shown : alltexts)
        for (const SpriteTagInfo &sprite : shown.text->PopEmojiData())
            if (const auto *group = manager.FindSpriteGroup(sprite.Tag);
                group && group->spritegroups.size() > 1)
                queue(shown.holder);
}

// Sprites that stand still are written anew with those that move, since they share a mesh.
void IEmojiRender::rebuild(Object &holder)
{
    std::set<int> ids; // of the atlases that it shows, or has shown
    // Atlases already shown count too, or a graphic whose last sprite has gone would keep its old
    // mesh.
    for (const Batch &batch : GraphicTasks)
        if (batch.holder == &holder)
            ids.insert(batch.AtlasID);
    for (const Shown &shown : alltexts)
        if (shown.holder == &holder)
            for (const SpriteTagInfo &sprite : shown.text->PopEmojiData())
                ids.insert(sprite.ID);

    for (const int id : ids) {
        SpriteGraphic &graphic = graphicFor(holder, id);
        graphic.Draw(FillMesh(holder, id));
        if (graphic.isEmpty()) {
            graphic.object().setParent(&spares());
            std::erase_if(GraphicTasks, [&](const Batch &batch) { return batch.graphic == &graphic; });
        }
    }
}

UnitMeshInfoPool::Loan IEmojiRender::FillMesh(const Object &holder, int atlasId) const
{
    auto mesh = UnitMeshInfoPool::Get();
    for (const Shown &shown : alltexts) {
        if (shown.holder != &holder)
            continue;
        for (const SpriteTagInfo &sprite : shown.text->PopEmojiData()) {
            const SpriteInfoGroup *group = manager.FindSpriteGroup(sprite.Tag);
            if (sprite.ID != atlasId || sprite.ignore || !group)
                continue;
            // All animations share one counter: frame 7 shows picture 1 of three.
            // FindSpriteGroup() returns no empty group, so the remainder is defined.
            const SpriteInfo &picture = group->spritegroups[frame % group->spritegroups.size()];
            for (size_t corner = 0; corner < 4; ++corner)
                mesh->AddVert(Vec2(shown.place(sprite.pos[corner])), picture.uv[corner]);
        }
    }
    if (mesh->_Vertices.empty())
        return {};
    if (const auto atlas = std::ranges::find(allatlas, atlasId, &SpriteAsset::ID); atlas != allatlas.end())
        mesh->atlas = *atlas;
    if (mesh->getTexture())
        return mesh;
    Log::error("missing " + std::to_string(atlasId) + " atlas");
    return {};
}

// --- Graphics

SpriteGraphic &IEmojiRender::graphicFor(Object &holder, int atlasId)
{
    for (const Batch &batch : GraphicTasks)
        if (batch.holder == &holder && batch.AtlasID == atlasId) {
            if (holder.children().back() != &batch.graphic->object()) // texts may have come since
                batch.graphic->object().toBack();
            return *batch.graphic;
        }
    if (spares().childCount() == 0) {
        Object &made = Object::make("pre_Sprite", &spares());
        made.add<LayoutElement>().ignore = true;
        made.add<SpriteGraphic>();
    }
    Object &taken = *spares().child(0);
    taken.setParent(&holder);
    // The corners are already in the holder's space, so the graphic may have no offset of its own.
    taken.setLocal({});
    taken.layer = holder.layer;
    taken.tag = holder.tag;
    GraphicTasks.push_back({holder, atlasId, taken.get<SpriteGraphic>()});
    return *GraphicTasks.back().graphic;
}

static Object &sparesIn(Ref<Object> &pool, const char *name)
{
    if (!pool) {
        pool = Object::make(name);
        pool->setActive(false);
    }
    return *pool;
}

// The manager's object, unless the text's canvas lies below that: the sprites would then be painted under the
// text, or not at all.
Object *EmojiRenderGroup::holderOf(const InlineText &text) const
{
    // Without a canvas there is no holder; followTexts() asks again at each step.
    const auto canvas = text.object().getAbove<Canvas>();
    if (!canvas)
        return nullptr;
    return manager.object().isBelow(canvas->object()) ? &manager.object() : &canvas->object();
}

Object &EmojiRenderGroup::spares() const
{
    static Ref<Object> pool;
    return sparesIn(pool, "GroupRenderPool");
}

Object *UnitRender::holderOf(const InlineText &text) const
{
    return &text.object();
}

Object &UnitRender::spares() const
{
    static Ref<Object> pool;
    return sparesIn(pool, "UnitRenderPool");
}
} // namespace EmojiUI
