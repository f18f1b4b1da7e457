#include "framework/rich_text/m_emoji_text.h"
#include "framework/rich_text/new_emoji_text.h"

// Whatever another player types is laid out, with its buttons.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t *data, size_t size)
{
    static FixedTypeface typeface;
    Typeface::setStandard(&typeface);
    static auto &tagged = Object::make("Tags").add<EmojiText::NewEmojiText>();
    static auto &coded = Object::make("Codes").add<MEmojiText>();

    const std::string typed(reinterpret_cast<const char *>(data), size);
    tagged.Parse(typed);
    tagged.lateFrame();
    coded.set(typed);
    coded.preferredHeight(100);
    return 0;
}
