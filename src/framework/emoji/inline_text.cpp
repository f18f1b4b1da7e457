/*
 * Turns the tags of a source string into sprites. DoParse copies the plain words, and
 * FillSpriteTag puts placeholders where a tag stood and notes their position in _renderTagList.
 * The manager paints the sprites there, while fillMesh leaves the placeholders themselves out.
 * Those positions hold only for the string parsed last, so each parse starts with an empty list.
 */
#include "framework/emoji/inline_text.h"
#include "engine/text/numbers.h"
#include "engine/text/utf8.h"
#include "engine/ui/canvas.h"
#include "framework/emoji/inline_manager.h"

#include <cmath>

namespace EmojiUI {
COMPONENT(InlineText)

InlineManager *InlineText::Manager()
{
    // The manager is looked for once and then kept until reparented drops it.
    if (const auto canvas = object().getAbove<Canvas>(); canvas && !_InlineManager) {
        const auto above = object().getAbove<InlineManager>();
        _InlineManager = above ? *above : canvas->object().add<InlineManager>();
        _InlineManager->Initialize();
    }
    return _InlineManager.get();
}

void InlineText::reparented()
{
    // The old manager must let go of the text before it is forgotten here; DoUpdateEmoji then
    // looks for the new one.
    if (_InlineManager)
        _InlineManager->UnRegister(*this);
    _InlineManager = nullptr;
    DoUpdateEmoji();
}

void InlineText::setSource(std::string source)
{
    if (source_ == source)
        return;
    source_ = std::move(source);
    DoUpdateEmoji();
}

void InlineText::DoUpdateEmoji()
{
    // A text that is not shown gets its source with the tags unparsed; shown() parses it later.
    InlineManager *manager = isShown() ? Manager() : nullptr;
    _renderTagList.clear();
    set(manager ? DoParse(source_) : source_);
    if (manager && _renderTagList.empty())
        manager->UnRegister(*this);
    else if (manager)
        manager->Register(*this);
}

std::string InlineText::DoParse(std::string_view content)
{
    std::string output;
    for (size_t open; (open = content.find('[')) != content.npos;) {
        output += content.substr(0, open);
        content.remove_prefix(open);
        // In "[-1#a]" the search starts behind the minus and finds the hash at 3. In "[12]" it
        // stops at the closing bracket, so the opening one is kept as plain text and the search
        // goes on behind it.
        const size_t hash = content.find_first_not_of("0123456789", content.starts_with("[-") ? 2 : 1);
        if (hash == content.npos || content[hash] != '#') {
            output += '[';
            content.remove_prefix(1);
            continue;
        }
        const size_t close = content.find(']', hash + 2); // a name has at least one character
        // Without a closing bracket no later tag can end either, so the rest is copied as it
        // stands.
        if (close == content.npos)
            break;
        const std::string id(content.substr(1, hash - 1)), tag(content.substr(hash + 1, close - hash - 1));
        // No number means atlas 0, and one that cannot be read becomes -1.
        FillSpriteTag(output, id.empty() ? 0 : toInt(id).value_or(-1), tag);
        content.remove_prefix(close + 1);
    }
    return output += content;
}

void InlineText::FillSpriteTag(std::string &output, int atlasId, const std::string &atlasTag)
{
    constexpr char placeholder[] = "1";
    // Uses the manager directly, so Manager() must have found one before; DoUpdateEmoji sees to
    // that.
    const SpriteInfoGroup *group = _InlineManager->FindSpriteGroup(atlasTag);
    if (!group || !_InlineManager->FindAtlas(atlasId))
        return;
    // Measured in the present style, which is why a new font size needs a new parse.
    const TextLayout measured(placeholder, rect().rect(), style());
    const auto &corners = measured.characters().front().corners;
    const float width = corners[1].x - corners[0].x, height = corners[0].y - corners[3].y;
    if (width <= 0 || height <= 0)
        return;
    // With a group size of 24 and a placeholder 10 wide and 20 high, the sprite is 20 large and
    // takes two placeholders.
    const float size = std::min(group->size, std::max(width, height));
    const float count = std::nearbyint(size / std::min(width, height));
    if (count < 1)
        return;
    // Counted in code points, not bytes, since cornersOf uses it as an index into the laid out
    // characters.
    _renderTagList.push_back({atlasId, atlasTag, size, countCodePoints(output), size_t(count)});
    output.append(size_t(count), placeholder[0]);
}

std::optional<std::array<Vec2, 4>> InlineText::cornersOf(const SpriteTagInfo &sprite) const
{
    const auto &characters = layout().characters();
    // Cannot fall below first, as a sprite is noted only with at least one placeholder.
    const size_t last = sprite.first + sprite.count - 1;
    if (last >= characters.size() || !characters[last].hasArea())
        return {};
    // Halfway between the top left of the first placeholder and the bottom right of the last.
    const Vec2 centre = (characters[sprite.first].corners[0] + characters[last].corners[2]) / 2;
    const Rect box = rect().rect();
    const Rect own{centre.x - sprite.Size / 2, centre.y - sprite.Size / 2, sprite.Size, sprite.Size};
    // Its placeholders may be a little narrower than it is, also at the start of a line.
    const float slack = characters[last].advance / 2;
    if (own.x < box.x - slack || own.right() > box.right() + slack || own.y < box.y || own.top() > box.top())
        return {};
    return std::array<Vec2, 4>{
        {{own.x, own.top()}, {own.right(), own.top()}, {own.right(), own.y}, {own.x, own.y}}};
}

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

void InlineText::paint(Painter &painter) const
{
    // The words come first, so the sprites lie over them. Unless the manager paints by unit, its
    // call adds nothing.
    Text::paint(painter);
    if (_InlineManager)
        _InlineManager->paintUnit(painter, *this);
}
} // namespace EmojiUI
