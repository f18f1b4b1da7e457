/*
 * Lays out arbitrary bytes as typed text in three kinds of text component and passes if nothing
 * crashes. The three objects are built once and take one input after another, so an input also
 * meets what the last one left behind. Each text is driven past parsing, into a late frame, a
 * height or a mesh.
 */
#include "engine/build_settings.h"
#include "engine/core/resources.h"
#include "engine/ui/canvas.h"
#include "framework/rich_text/m_emoji_text.h"
#include "framework/rich_text/new_emoji_text.h"
#include "framework/spare/emoji/inline_manager.h"
#include "framework/spare/emoji/inline_text.h"

static EmojiUI::InlineText &textWithAtlas()
{
    auto &atlas = Object::makePattern("Atlas").add<EmojiUI::SpriteAsset>();
    atlas.ID = 1;
    atlas.listSpriteGroup = {{"smile", 24, {{}}}};
    Canvas &canvas = Object::make("Canvas").add<Canvas>();
    auto &text = Object::make("Sprites", &canvas.object()).add<EmojiUI::InlineText>();
    // The atlas goes in before the tag list is rebuilt, so that the list can include its one tag,
    // smile.
    text.Manager()->PushRenderAtlas(&atlas);
    text.Manager()->RebuildTagList();
    return text;
}

// Whatever another player types is laid out by all three kinds of text, with its buttons and sprites.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t *data, size_t size)
{
    static FixedTypeface typeface;
    Typeface::setStandard(&typeface);
    Resources::folder = std::string(BuildSettings::gameFolder) + "/assets"; // tags name icons
    static auto &tagged = Object::make("Tags").add<EmojiText::NewEmojiText>();
    static auto &coded = Object::make("Codes").add<MEmojiText>();
    static auto &inlined = textWithAtlas();

    const std::string typed(reinterpret_cast<const char *>(data), size);
    tagged.Parse(typed);
    tagged.lateFrame();
    coded.set(typed);
    coded.preferredHeight(100);
    inlined.setSource(typed);
    TextMesh mesh;
    inlined.fillMesh(mesh);
    return 0;
}
