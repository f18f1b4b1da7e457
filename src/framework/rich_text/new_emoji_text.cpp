/*
 * Replaces the tags in a text by markup and puts pictures or buttons where the layout has placed
 * them. Parse cuts the source into plain words and tags, and notes for each understood tag where
 * its replacement starts. lateFrame parses again when the text or the font size has changed, and
 * lets CreateTag lay out the buttons once the rectangle is new or Parse has reset placedIn. Icons
 * and faces have no objects and are drawn in paint.
 */
#include "framework/rich_text/new_emoji_text.h"
#include "engine/core/log.h"
#include "engine/draw/painter.h"
#include "engine/text/delimited.h"
#include "engine/text/utf8.h"
#include "engine/ui/icon.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"

namespace EmojiText {
COMPONENT(NewEmojiText)
COMPONENT(Main)

static bool isHexColor(std::string_view text)
{
    return (text.size() == 6 || text.size() == 8) &&
           text.find_first_not_of("0123456789abcdefABCDEF") == text.npos;
}

std::optional<TagData> TagData::read(std::string_view parameters, float fontSize)
{
    constexpr float ICON_SCALE = 1.5f, BUTTON_SCALE = 2;
    const auto pieces = split(parameters, ",");
    // A type that can't be read becomes 0, which is no TagType, so the tag is refused below.
    const TagType type = TagType(toInt(pieces[0]).value_or(0));
    // A link needs exactly three pieces, so its words can't contain a comma.
    if (type == TagType::hyperlink && pieces.size() == 3 && isHexColor(pieces[2]))
        return TagData{type, 0, "<color=#" + pieces[2] + ">" + withoutMarkup(pieces[1]) + "</color>"};

    TagData tag{type, toInt(pieces.back()).value_or(0), ""};
    const bool hasSprite = type >= TagType::icon && type <= TagType::button;
    // hasSprite is asked before GetIconPath, which would log an error for a type without a
    // picture.
    if (pieces.size() != 2 || !hasSprite || !hasIcon(tag.GetIconPath()))
        return {};
    const bool isButton = type == TagType::button;
    // At font size 20 a face gets size 30 and width 1, a button size 20 and width 2.
    tag.PopulateText = "<quad size=" + toText(int(fontSize * (isButton ? 1 : ICON_SCALE))) +
                       " width=" + toText(isButton ? BUTTON_SCALE : 1) + ">";
    return tag;
}

std::string TagData::GetIconPath() const
{
    constexpr const char *paths[] = {"Emoji/Currency/", "Emoji/Face/Face_", "Emoji/Button/"};
    // The paths follow the order of TagType from 1 on: type 2 with Id 3 gives "Emoji/Face/Face_3".
    if (Type >= TagType::icon && Type <= TagType::button)
        return paths[int(Type) - 1] + toText(Id);
    Log::error("找不到类型:" + (UseQuad() ? toText(int(Type)) : "hyperlink"));
    return "";
}

size_t TagData::GetEndIndex() const
{
    return startIndex + countCodePoints(PopulateText);
}

std::vector<Rect> TagData::bounds(const TextLayout &layout) const
{
    std::vector<Rect> lines;
    const auto &characters = layout.characters();
    for (size_t i = startIndex, end = std::min(GetEndIndex(), characters.size()); i < end; ++i) {
        // The characters of the markup itself count in the indices but cover no area.
        if (!characters[i].hasArea())
            continue;
        const Vec2 low = characters[i].corners[3], high = characters[i].corners[1];
        // A character that lies lower than the current rectangle begins a new line, and with it a
        // new rectangle.
        if (lines.empty() || low.y < lines.back().y)
            lines.push_back({low.x, low.y, 0, high.y - low.y});
        lines.back().w = high.x - lines.back().x;
    }
    return lines;
}

void NewEmojiText::Parse(std::string_view source)
{
    // The source may be a view of text() or of _lastText itself, so it is copied first and then
    // read from the copy, which outlasts the call to set.
    _lastText = std::string(source);
    _lastSize = fontSize();
    placedIn.reset();
    tags.clear();
    std::string words;
    source = _lastText;
    // Without "<t=" or a closing ">" the search ends, and the remainder is added as plain words.
    for (size_t open, close; (close = source.find('>', open = source.find("<t="))) != source.npos;
         source.remove_prefix(close + 1)) {
        auto tag = TagData::read(source.substr(open + 3, close - open - 3), fontSize());
        words += withoutMarkup(source.substr(0, tag ? open : close + 1));
        if (tag) {
            tag->startIndex = countCodePoints(words);
            words += tag->PopulateText;
            tags.push_back(*tag);
        }
    }
    set(words + withoutMarkup(source));
    // Remembered so that lateFrame doesn't take this result for a text that somebody else has set.
    _shown = text();
    changed(); // the same words may hold other faces
}

void NewEmojiText::lateFrame()
{
    if (text() != _shown) // somebody has set it
        Parse(text());
    // Quad sizes depend on the font size. The tags are gone from text(), so the source has to be
    // parsed again.
    if (_lastSize >= 0 && _lastSize != fontSize())
        Parse(_lastText);
    if (placedIn != rect().rect())
        CreateTag();
}

Button &NewEmojiText::GetFromPool(size_t index)
{
    if (index == pool.size()) {
        Object &made = Object::make("Tag", &object());
        made.add<RectTransform>();
        made.add<Image>();
        pool.emplace_back(&made.add<Button>());
    }
    // A button used before would otherwise still report its earlier tag as well.
    pool[index]->clicked.clear();
    pool[index]->show();
    return *pool[index];
}

void NewEmojiText::CreateTag()
{
    placedIn = rect().rect();
    size_t used = 0;
    for (const TagData &tag : tags) {
        if (tag.Type != TagType::button && tag.Type != TagType::hyperlink)
            continue;
        const std::string report =
            tag.UseQuad() ? "OnClick:" + toText(tag.Id) : "OnHyperlinkClick:" + tag.PopulateText;
        // A link that runs over two lines gets two buttons with the same report.
        for (const Rect &area : tag.bounds(layout())) {
            Button &button = GetFromPool(used++);
            button.rect().setInParent(area);
            button.clicked.listen([report] { Log::error(report); });
            Image &picture = *button.get<Image>();
            // Over a link the picture is switched off, so that the words stay visible.
            picture.setEnabled(tag.UseQuad());
            if (tag.UseQuad())
                picture.setSprite(tag.GetIconPath());
        }
    }
    for (; used < pool.size(); ++used)
        pool[used]->hide();
}

// Faces take no clicks, so they need no objects.
void NewEmojiText::paint(Painter &painter) const
{
    Text::paint(painter);
    for (const TagData &tag : tags)
        if (tag.Type == TagType::icon || tag.Type == TagType::emoji)
            for (const Rect &area : tag.bounds(layout()))
                paintIcon(painter, area, tag.GetIconPath());
}
} // namespace EmojiText
