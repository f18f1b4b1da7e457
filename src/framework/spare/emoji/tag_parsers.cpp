/*
 * Cuts tags such as [1#smile] out of a source and lets each parser put something in their place.
 * The words before a tag move to the output first, because the emoji parser takes the length of
 * that output as the place of its sprite. It then adds the sprite to the text, and to the output
 * about as many placeholders as the sprite is wide.
 */
#include "framework/spare/emoji/tag_parsers.h"
#include "engine/text/numbers.h"
#include "engine/text/utf8.h"
#include "framework/spare/emoji/inline_manager.h"
#include "framework/spare/emoji/inline_text.h"

#include <cmath>

namespace EmojiUI {
bool EmojiParser::ParsetContent(InlineText &text, std::string &textfiller, const TagMatch &tag)
{
    FillSpriteTag(text, textfiller, tag);
    return true;
}

void EmojiParser::FillSpriteTag(InlineText &text, std::string &textfiller, const TagMatch &tag)
{
    InlineManager *manager = text.Manager();
    if (!manager || !manager->CanRendering(tag.atlasId))
        return;
    const SpriteInfoGroup *group = manager->FindSpriteGroup(tag.name);
    if (!group)
        return;
    // The renderer may have dropped the atlas in Clear(); it gets it back here.
    manager->PushRenderAtlas(manager->FindAtlas(tag.atlasId));

    const TextLayout measured({&palceholder, 1}, text.rect().rect(), text.style());
    const auto &corners = measured.characters().front().corners;
    const float width = corners[1].x - corners[0].x, height = corners[0].y - corners[3].y;
    if (width <= 0 || height <= 0)
        return;
    // A placeholder 10 wide and 24 high with a group size of 24 gives a size of 24, and 24 / 10 is
    // rounded to 2 placeholders.
    const float size = std::min(group->size, std::max(width, height));
    const float count = std::nearbyint(size / std::min(width, height));
    if (count < 1)
        return;
    // The place counts code points, not bytes, to match the characters of the layout, and is taken
    // before the placeholders are added.
    text.AddFillData({tag.atlasId, tag.name, size, countCodePoints(textfiller), size_t(count)});
    textfiller.append(size_t(count), palceholder);
}

ParserTransmit &ParserTransmit::mIns()
{
    static ParserTransmit instance;
    return instance;
}

// Takes the next tag off `rest`, and moves the words before it to `output`.
static std::optional<TagMatch> nextTag(std::string_view &rest, std::string &output)
{
    // A bracket that opens no tag stays among the words: in [[1#a] the first one goes to the
    // output.
    for (size_t open = rest.find('['); open != rest.npos; open = rest.find('[', open + 1)) {
        const size_t digits = open + (rest.substr(open).starts_with("[-") ? 2 : 1);
        const size_t hash = rest.find_first_not_of("0123456789", digits);
        if (hash == rest.npos || rest[hash] != '#')
            continue;
        const size_t close = rest.find(']', hash + 2); // a name has at least one character
        // No closing bracket follows, so no later tag can be complete either.
        if (close == rest.npos)
            break;
        const std::string_view id = rest.substr(open + 1, hash - open - 1);
        TagMatch tag{id.empty() ? 0 : toInt(id).value_or(-1),
                     std::string(rest.substr(hash + 1, close - hash - 1))};
        output += rest.substr(0, open);
        rest.remove_prefix(close + 1);
        return tag;
    }
    return {};
}

std::string ParserTransmit::DoParse(InlineText &text, std::string_view content)
{
    // Without parsers the tags stay in the text instead of vanishing.
    if (_parsers.empty())
        return std::string(content);
    std::string output;
    while (const auto tag = nextTag(content, output))
        for (const auto &parser : _parsers)
            parser->Hot += parser->ParsetContent(text, output, *tag);
    SortList();
    // By now content holds only the words after the last tag.
    return output += content;
}

// After a text with very many tags, the busiest parser comes first.
void ParserTransmit::SortList()
{
    constexpr int hot = 100;
    if (std::ranges::any_of(_parsers, [](const auto &parser) { return parser->Hot > hot; }))
        std::ranges::stable_sort(_parsers, std::greater(), &IParser::Hot);
    for (const auto &parser : _parsers)
        parser->Hot = 0;
}
} // namespace EmojiUI
