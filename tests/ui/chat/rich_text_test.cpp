#include "engine/core/log.h"
#include "engine/ui/selectable.h"
#include "framework/rich_text/m_emoji_text.h"
#include "framework/rich_text/new_emoji_text.h"
#include "net/spare/new_chat_manager.h"
#include <gtest/gtest.h>

namespace {

class RichText : public testing::Test {
protected:
    RichText() { Typeface::setStandard(&typeface); }
    ~RichText() override
    {
        object.destroyNow();
        Typeface::setStandard(nullptr);
    }
    template<class T> T &make() // ten letters wide
    {
        object.add<RectTransform>().setSize({100, 100});
        T &text = object.add<T>();
        text.setFontSize(20);
        return text;
    }

    FixedTypeface typeface;
    Object &object = Object::make("Words");
};

TEST_F(RichText, ATagThatMakesNoSenseStandsAsTyped)
{
    auto &text = make<EmojiText::NewEmojiText>();
    for (const char *typed : {"<t=>", "<t=5,1>", "<t=3,0>", "<t=1,19>", "<t=4,a>", "<t=4,a,red>", "<t=1,1",
                              "<size=99>a</size>"}) {
        text.Parse(typed);
        EXPECT_EQ(text.text(), withoutMarkup(typed));
    }
}

TEST_F(RichText, TheSampleLeavesRoomForItsIcon)
{
    auto &text = make<EmojiText::NewEmojiText>();
    object.add<EmojiText::Main>();
    EXPECT_EQ(text.text(), "本组件支持图片<quad size=30 width=1>");
}

TEST_F(RichText, LinksAndButtonsTakeClicksAndAreUsedAgain)
{
    auto &text = make<EmojiText::NewEmojiText>();
    text.Parse("<t=4,lantern isles,FF8800><t=3,2>");
    text.lateFrame();
    const auto buttons = object.getAllBelow<Button>();
    ASSERT_EQ(buttons.size(), 3u); // the link wraps
    EXPECT_FLOAT_EQ(buttons[1]->rect().size().x, 50);
    EXPECT_FLOAT_EQ(buttons[2]->rect().size().x, 40);
    const Log::Capture log;
    buttons[1]->click();

    text.Parse("<t=3,3>");
    text.setFontSize(30);
    text.lateFrame();
    ASSERT_EQ(object.getAllBelow<Button>(), std::vector{buttons[0]});
    EXPECT_EQ(object.childCount(), 3);
    EXPECT_FLOAT_EQ(buttons[0]->rect().size().x, 60);
    buttons[0]->click();
    EXPECT_EQ(log.text, "OnHyperlinkClick:<color=#FF8800>lantern isles</color>\nOnClick:3\n");
}

TEST_F(RichText, AKnownCodeTakesOneSquare)
{
    auto &text = make<MEmojiText>();
    const std::pair<const char *, float> widths[] = {
        {"a[12]b", 40}, {"[1][2]", 40}, {"a[99]b", 60}, {"][[1]", 40}};
    for (const auto &[words, width] : widths) {
        text.set(words);
        EXPECT_EQ(text.preferredWidth(), width) << words;
    }
    text.setRich(false);
    EXPECT_EQ(text.preferredWidth(), 50);
}

TEST(ChatFaces, AnUnknownCodeIsTheFirstFace)
{
    EXPECT_EQ(NewChatManager::getBaseFaceName("[表情]#3"), "bqjy");
    for (const char *text : {"[表情]#9", "[表情]#0", "[表情]#x", "[表情]"})
        EXPECT_EQ(NewChatManager::getBaseFaceName(text), "bqjx") << text;
}

} // namespace
