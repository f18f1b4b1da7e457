/*
 * Checks the helpers that connect UI objects with data and input: fitting sprites, translating
 * labels, filling lists with cells, reporting sizes and passing on pointer events. Each test
 * builds its own small objects, triggers the helper directly, through activation, through a frame
 * or through the event system, and reads the result from the components. The label test also
 * depends on the global language, which must be Chinese when it begins.
 */
#include "engine/core/loop.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "framework/core/state.h"
#include "framework/spare/event_trg_listen.h"
#include "framework/text/compent_language_set.h"
#include "framework/text/language_manager.h"
#include "framework/text/my_extend_script.h"
#include "framework/text/translate.h"
#include "framework/text/ui_tools.h"
#include <gtest/gtest.h>

TEST(SetSprite, fitsThePictureIntoTheBox)
{
    auto &image = Object::make("icon").add<Image>();
    const Vec2 own = Sprite("a").size();
    // The picture keeps its proportions, so the tighter side decides: a box three times as wide
    // and twice as high gives a factor of 2. Without force a picture only shrinks and never grows
    // beyond its own size.
    const struct {
        Vec2 box;
        bool force;
        Vec2 expected;
    } cases[] = {
        {own * 2, false, own},
        {own * 2, true, own * 2},
        {{own.x * 3, own.y * 2}, true, own * 2},
        {{own.x / 2, own.y * 4}, false, own / 2},
        {{own.x * 4, own.y / 4}, true, own / 4},
    };
    for (const auto &[box, force, expected] : cases)
        EXPECT_EQ(MyExtendScript::SetSprite(image, "a", box, force).rect().size(), expected)
            << box.x << ',' << box.y;
}

TEST(CompentLanguageSet, followsTheLanguageWhileItIsShown)
{
    auto row = std::make_shared<Translate>();
    row->Info = "key";
    // These are a backslash and an n, as a table would hold them; the label has to turn them into
    // a real line break.
    row->English = "one\\ntwo";
    row->Chinese = "一";
    const LanguageManager::Rows rows{row};
    LanguageManager::useRows(LanguageConfigType::UI显示的文字, &rows);

    Object &object = Object::make("label");
    object.setActive(false);
    auto &text = object.add<Text>();
    auto &label = object.add<CompentLanguageSet>();
    label.key = "key";
    label.isNeedAdjustSize = true;
    // Of two entries for one language the first counts, hence 18 and not 30. Chinese has no entry
    // and keeps the text's own 24.
    label.fontSizes = {{LanguageType::英文, 18}, {LanguageType::英文, 30}};
    text.setFontSize(24);
    object.setActive(true);
    EXPECT_EQ(text.text(), "一");
    EXPECT_EQ(text.fontSize(), 24);

    HubState::languageType = LanguageType::英文;
    LanguageSwitch::OnChangeLanguage();
    EXPECT_EQ(text.text(), "one\ntwo");
    EXPECT_EQ(text.fontSize(), 18);

    // A hidden label misses the switch and keeps its old text; it catches up when it is shown
    // again.
    object.setActive(false);
    HubState::languageType = LanguageType::中文;
    LanguageSwitch::OnChangeLanguage();
    EXPECT_EQ(text.text(), "one\ntwo");
    object.setActive(true);
    EXPECT_EQ(text.text(), "一");
    // The rows are local to this test, so the manager must let go of them before they are
    // destroyed.
    LanguageManager::useRows(LanguageConfigType::UI显示的文字, nullptr);
}

TEST(UITools, keepsAsManyCellsAsAreNeeded)
{
    Object &list = Object::make("list");
    const auto &cell = Object::makePattern("cell").add<Text>();
    std::vector<Ref<Text>> cells;
    // Cells are reused and kept: 2 makes two, 3 adds one, and 1 removes none, so the list still
    // has three children.
    for (const int count : {2, 3, 1}) {
        UITools::AutoGenerateCell(cell, list, cells, count);
        EXPECT_GE(int(cells.size()), count);
        EXPECT_FALSE(cells.front()->isShown()); // the caller fills them first
    }
    EXPECT_EQ(list.childCount(), 3);

    // The three cells already in the list count towards the four, so only one is added. Asking for
    // 2 afterwards hides those from index 2 on instead of removing them.
    Helper::AutoCreateChildrenObj::AutoCreateChildren(list, cell.object(), 4);
    Helper::AutoCreateChildrenObj::AutoCreateChildren(list, cell.object(), 2);
    EXPECT_EQ(list.childCount(), 4);
    EXPECT_TRUE(list.child(1)->isShown());
    EXPECT_FALSE(list.child(2)->isShown());
}

TEST(ContentSizeFitter, tellsEachNewSizeOnce)
{
    auto &image = Object::make("box").add<Image>();
    std::vector<float> widths;
    ContentSizeFitterExtensions::CallBack(image, [&](Vec2 size) { widths.push_back(size.x); });
    // The repeated 50 gets a frame of its own, so a callback that fired every frame would show up
    // as a third entry.
    for (const float width : {50, 50, 70}) {
        image.rect().setWidth(width);
        Loop::frame(0.1f);
    }
    EXPECT_EQ(widths, (std::vector<float>{50, 70}));
}

TEST(EventTrgListen, tellsWhatThePointerDid)
{
    Object &object = Object::make("target");
    // The first call adds the listener and later calls return the same one, so handlers set
    // through either are shared.
    EventTrgListen *listener = EventTrgListen::Get(&object);
    EXPECT_EQ(EventTrgListen::Get(&object), listener);
    EXPECT_EQ(EventTrgListen::Get(nullptr), nullptr);

    std::string heard;
    listener->onDown = [&](Object &go) { heard += go.name() + " down "; };
    listener->onClick = [&](Object &) { heard += "click "; };
    listener->onDrag = [&](Object &, Vec2 delta) { heard += "drag " + std::to_string(int(delta.x)) + ' '; };
    EventSystem::send(object, Pointer::Down);
    EventSystem::click(object);
    Pointer moved;
    moved.delta = {7, 0};
    listener->pointer(Pointer::Drag, moved);
    // No handler was set for the end of a drag, so this must pass quietly and add nothing to what
    // was heard.
    listener->pointer(Pointer::EndDrag, moved);
    EXPECT_EQ(heard, "target down click drag 7 ");
}
