/*
 * Turns a source into laid-out text with placeholders and a list of sprites that sit on them.
 * DoUpdateEmoji() is where showing, moving to another parent, a new source, text set from outside
 * and a new font size all lead: it drops the old sprites, parses, places the new ones and
 * registers with the manager. After that lateFrame() places them again each frame and registers
 * only if one has moved. fillMesh() leaves the placeholders out of the words.
 */
#include "framework/spare/emoji/inline_text.h"
#include "engine/ui/canvas.h"
#include "framework/spare/emoji/inline_manager.h"
#include "framework/spare/emoji/tag_parsers.h"

namespace EmojiUI {
COMPONENT(InlineText)

void SpriteTagInfo::Fill(Vec2 start, Vec2 end)
{
    // Corners (10, 30) and (34, 6) with a Size of 20 give a square around (22, 18), from (12, 28)
    // to (32, 8).
    const Vec2 centre = (start + end) / 2;
    const float half = Size / 2;
    pos = {centre + Vec2{-half, half}, centre + Vec2{half, half}, centre + Vec2{half, -half},
           centre + Vec2{-half, -half}};
}

InlineManager *InlineText::Manager()
{
    if (const auto canvas = object().getAbove<Canvas>(); canvas && !_InlineManager) {
        const auto above = object().getAbove<InlineManager>();
        _InlineManager = above ? *above : canvas->object().add<InlineManager>();
        _InlineManager->Initialize();
    }
    return _InlineManager.get();
}

void InlineText::reparented()
{
    // This unregisters from the old manager, so it must come before that is forgotten.
    ClearFillData();
    _InlineManager = nullptr;
    DoUpdateEmoji();
}

// --- From the source to the sprites

void InlineText::setSource(std::string source)
{
    if (source_ == source)
        return;
    source_ = std::move(source);
    DoUpdateEmoji();
}

void InlineText::DoUpdateEmoji()
{
    InlineManager *manager = isShown() ? Manager() : nullptr;
    // The parser appends to the list of sprites, so the old ones must go before it runs.
    ClearFillData();
    if (text() != shownText) // somebody has set it
        source_ = text();
    parsedAtSize = fontSize();
    _pw.reset();
    set(manager ? ParserTransmit::mIns().DoParse(*this, source_) : source_);
    shownText = text();
    if (manager && !_renderTagList.empty()) {
        placeSprites();
        manager->Register(*this);
    }
}

void InlineText::RemoveFillData(const SpriteTagInfo &sprite)
{
    std::erase(_renderTagList, SpriteTagInfo(sprite)); // a copy: it may be one of the list
    if (_InlineManager)
        _InlineManager->Register(*this);
}

void InlineText::ClearFillData()
{
    _renderTagList.clear();
    if (_InlineManager)
        _InlineManager->UnRegister(*this);
}

void InlineText::lateFrame()
{
    if (text() != shownText || parsedAtSize != fontSize())
        DoUpdateEmoji();
    else if (placeSprites() && _InlineManager)
        _InlineManager->Register(*this);
}

bool InlineText::placeSprites()
{
    bool anyMoved = false;
    const Rect box = rect().rect();
    for (SpriteTagInfo &sprite : _renderTagList) {
        const auto before = std::pair(sprite.pos, sprite.ignore);
        const auto &characters = layout().characters();
        // Relies on a count of at least one, as the emoji parser ensures.
        const size_t last = sprite.first + sprite.count - 1;
        sprite.ignore = last >= characters.size() || !characters[last].hasArea();
        if (!sprite.ignore) {
            sprite.Fill(characters[sprite.first].corners[0], characters[last].corners[2]);
            // Its placeholders may be a little narrower than it is, also at the start of a line.
            const float slack = characters[last].advance / 2;
            const Vec2 high = sprite.pos[1], low = sprite.pos[3];
            // With an advance of 10 for the last placeholder, up to 5 may stick out sideways;
            // above and below nothing may.
            sprite.ignore =
                low.x < box.x - slack || high.x > box.right() + slack || low.y < box.y || high.y > box.top();
        }
        anyMoved |= before != std::pair(sprite.pos, sprite.ignore);
    }
    return anyMoved;
}

// --- The words

void InlineText::fillMesh(TextMesh &mesh) const
{
    Text::fillMesh(mesh);
    std::erase_if(mesh, [this](const TextCorner &corner) {
        return std::ranges::any_of(_renderTagList,
                                   [at = size_t(corner.character)](const SpriteTagInfo &sprite) {
                                       return at >= sprite.first && at < sprite.first + sprite.count;
                                   });
    });
}

float InlineText::preferredWidth() const
{
    // Rounded up, so that a rectangle of this width is not narrower than the line: 57.2 gives 58.
    if (!_pw)
        _pw = layout().lines().empty() ? 0 : std::ceil(layout().lines().front().width);
    return *_pw;
}
} // namespace EmojiUI
