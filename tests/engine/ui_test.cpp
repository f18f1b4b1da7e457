#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/resources.h"
#include "engine/core/scene.h"
#include "engine/core/template_reader.h"
#include "engine/draw/painter.h"
#include "engine/draw/picture.h"
#include "engine/ui/ambience.h"
#include "engine/ui/canvas.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/event_system.h"
#include "engine/ui/gold_button.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/key_steering.h"
#include "engine/ui/layout.h"
#include "engine/ui/recycling_list.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"
#include <gtest/gtest.h>

namespace {

class Ui : public testing::Test {
protected:
    Ui() : canvas(Object::make("Canvas"))
    {
        Canvas::setScreenSize({1280, 720});
        canvas.add<Canvas>();
    }
    ~Ui() override
    {
        while (Scene::top().childCount())
            Scene::top().child(0)->destroyNow();
        Loop::frame(0.1f);
    }
    template<class T> T &make(const char *name, Rect place, Object *parent = nullptr)
    {
        Object &object = Object::make(name, parent ? parent : &canvas);
        object.add<RectTransform>().setInParent(place);
        return object.add<T>();
    }
    static void tap(Vec2 at)
    {
        const Vec2 on = Canvas::toScreen(at);
        EventSystem::handle({InputEvent::Kind::PointerDown, 0, on});
        EventSystem::handle({InputEvent::Kind::PointerUp, 0, on});
    }

    Object &canvas;
};

TEST_F(Ui, AnchorsFollowTheParent)
{
    Object &box = make<Image>("Box", {0, 0, 200, 100}).object();
    struct {
        const char *what;
        Vec2 min, max;
        Rect before, after; // the box grows to 300 x 200 around its middle
    } const cases[] = {
        {"middle", {0.5f, 0.5f}, {0.5f, 0.5f}, {-10, -10, 20, 20}, {-10, -10, 20, 20}},
        {"upper right", {1, 1}, {1, 1}, {80, 30, 20, 20}, {130, 80, 20, 20}},
        {"all", {0, 0}, {1, 1}, {-90, -40, 180, 80}, {-140, -90, 280, 180}},
        {"top edge", {0, 1}, {1, 1}, {-100, 30, 200, 20}, {-150, 80, 300, 20}},
    };
    for (const auto &each : cases) {
        auto &rect = make<Text>(each.what, each.before, &box).rect();
        rect.setAnchors(each.min, each.max);
        rect.setInParent(each.before);
    }
    box.get<RectTransform>()->setSize({300, 200});
    for (const auto &each : cases)
        EXPECT_EQ(box.find(each.what)->get<RectTransform>()->inParent(), each.after) << each.what;
}

// --- Toggles

struct Three {
    Toggle *a, *b, *c;
    std::string heard;
};

void hear(Toggle &toggle, Three &three, char name)
{
    toggle.changed.listen([&toggle, &three, name](bool on) {
        three.heard += std::string(1, name) + (on ? "+" : "-");
        EXPECT_EQ(toggle.isOn(), on);
    });
}

TEST_F(Ui, TogglesTellOfRealChangesInOrder)
{
    struct Case {
        const char *what;
        bool grouped, mayBeOff;
        std::function<void(Three &)> act;
        const char *heard;
    };
    const Case cases[] = {
        {"on, twice", false, false, [](Three &t) { t.a->set(true), t.a->set(true); }, "a+"},
        {"silently", false, false, [](Three &t) { t.a->setSilently(true), t.a->set(true); }, ""},
        {"old off, then new on", true, false, [](Three &t) { t.a->set(true), t.b->set(true); }, "a+a-b+"},
        {"silently in a group", true, false, [](Three &t) { t.a->set(true), t.b->setSilently(true); }, "a+"},
        {"code switches the last one off", true, false, [](Three &t) { t.a->set(true), t.a->set(false); },
         "a+a-"},
        {"a tap does not", true, false, [](Three &t) { t.a->submit(), t.a->submit(); }, "a+"},
        {"a tap does, when allowed", true, true, [](Three &t) { t.a->submit(), t.a->submit(); }, "a+a-"},
        {"a handler sets another one", false, false,
         [](Three &t) {
             t.a->changed.listen([&t](bool on) { t.b->set(on); });
             t.a->set(true), t.a->set(false);
         },
         "a+b+a-b-"},
        {"off inside its own event", false, false,
         [](Three &t) {
             t.a->changed.listen([&t](bool) { t.a->set(false); });
             t.a->set(true);
         },
         "a+a-"},
        {"a handler of the old one chooses a third", true, false,
         [](Three &t) {
             t.a->set(true);
             t.a->changed.listen([&t](bool on) { on ? void() : t.c->set(true); });
             t.b->set(true);
         },
         "a+a-c+"}, // the second one was never told to be on
        {"hidden ones tell too", true, false,
         [](Three &t) {
             t.a->object().parent()->setActive(false);
             t.a->set(true), t.b->set(true);
         },
         "a+a-b+"},
    };
    for (const Case &each : cases) {
        Object &parent = Object::make(each.what, &canvas);
        Three three;
        char name = 'a';
        for (Toggle **toggle : {&three.a, &three.b, &three.c}) {
            *toggle = &make<Toggle>("Toggle", {0, 0, 10, 10}, &parent);
            hear(**toggle, three, name++);
        }
        if (each.grouped) {
            auto &group = parent.add<ToggleGroup>();
            group.allowSwitchOff = each.mayBeOff;
            for (Toggle *toggle : {three.a, three.b, three.c})
                toggle->setGroup(&group);
        }
        each.act(three);
        EXPECT_EQ(three.heard, each.heard) << each.what;
        parent.destroyNow();
    }
}

TEST_F(Ui, AGroupHoldsBeforeItsTogglesWereEverShown)
{
    Object &page = readTemplate("page", "<object active='false'><ToggleGroup/>"
                                        "<object><Toggle group='/'/></object>"
                                        "<object><Toggle group='/'/></object></object>")
                       ->copy(&canvas);
    Three three{page.child(0)->get<Toggle>(), page.child(1)->get<Toggle>(), nullptr, {}};
    hear(*three.a, three, 'a'), hear(*three.b, three, 'b');
    three.a->set(true), three.b->set(true);
    page.setActive(true);
    EXPECT_EQ(three.heard, "a+a-b+");
}

// --- Sliders

TEST_F(Ui, ASliderMovesItsHandleAtOnce)
{
    const struct {
        Slider::Direction direction;
        float set, value;
        Vec2 handle;
    } cases[] = {
        {Slider::LeftToRight, 25, 25, {-50, 0}}, {Slider::LeftToRight, 140, 100, {100, 0}},
        {Slider::LeftToRight, -1, 0, {-100, 0}}, {Slider::RightToLeft, 25, 25, {50, 0}},
        {Slider::BottomToTop, 50, 50, {0, 0}},   {Slider::TopToBottom, 100, 100, {0, -10}},
    };
    for (const auto &each : cases) {
        auto &slider = make<Slider>("Slider", {-100, -10, 200, 20});
        Object &handle = Object::make("Handle", &slider.object());
        slider.handle = handle.add<RectTransform>();
        slider.setDirection(each.direction);
        slider.setRange(0, 100);
        slider.set(50);
        int told = 0;
        slider.changed.listen([&](float value) { told += value == each.value; });
        slider.set(each.set);
        slider.set(each.set);
        EXPECT_EQ(told, each.value != 50);
        EXPECT_EQ(slider.value(), each.value);
        EXPECT_EQ(Vec2(handle.position()), each.handle) << each.set;
        slider.object().destroyNow();
    }
}

// --- The pointer

TEST_F(Ui, ThePointerTellsWhoeverTakesTheEvent)
{
    std::string heard;
    const auto hear = [&](PointerEvents &events, const std::string &name, std::vector<Pointer::Kind> kinds) {
        for (const Pointer::Kind kind : kinds)
            events.event(kind).listen(
                [&heard, name, kind](const Pointer &) { heard += name + std::to_string(int(kind)) + " "; });
    };
    using enum Pointer::Kind;
    auto &outer = make<PointerEvents>("Outer", {-100, -100, 200, 200});
    hear(outer, "o", {Down, Up, Click, BeginDrag, Drag, EndDrag});
    auto &inner = make<PointerEvents>("Inner", {-50, -50, 100, 100}, &outer.object());
    hear(inner, "i", {Down, Up, Enter, Exit});
    const auto act = [&](InputEvent::Kind kind, Vec2 at) {
        EventSystem::handle({kind, 0, Canvas::toScreen(at)});
        return std::exchange(heard, {});
    };
    using Input = InputEvent::Kind;
    EXPECT_EQ(act(Input::PointerMove, {0, 0}), "i3 ");
    EXPECT_TRUE(EventSystem::isPointerOverUi());
    EXPECT_EQ(act(Input::PointerDown, {0, 0}), "i0 ");
    EXPECT_EQ(act(Input::PointerUp, {0, 0}), "i1 "); // the click belongs to another one
    EXPECT_EQ(act(Input::PointerDown, {-80, 0}), "i4 o0 ");
    EXPECT_EQ(act(Input::PointerUp, {-80, 0}), "o1 o2 ");
    EXPECT_EQ(act(Input::PointerDown, {0, 0}), "i3 i0 ");
    EXPECT_EQ(act(Input::PointerMove, {5, 0}), "");
    EXPECT_EQ(act(Input::PointerMove, {20, 0}), "i1 o5 o6 "); // a drag takes the press away from others
    EXPECT_EQ(act(Input::PointerUp, {20, 0}), "o7 ");
    EXPECT_EQ(act(Input::PointerMove, {300, 0}), "i4 ");
    EXPECT_FALSE(EventSystem::isPointerOverUi());

    hear(outer, "o", {Exit});
    EXPECT_EQ(act(Input::PointerMove, {0, 0}), "i3 ");
    inner.object().destroyNow();
    EXPECT_EQ(act(Input::PointerMove, {300, 0}), "o4 "); // though what the pointer was over is gone
}

TEST_F(Ui, ADragBelongsToWhereTheFingerWentDown)
{
    std::string heard;
    for (const char *name : {"a", "b"}) {
        auto &events = make<PointerEvents>(name, {name[0] == 'a' ? -200.f : 0.f, 0, 100, 100});
        for (const auto kind : {Pointer::Down, Pointer::Up, Pointer::Drag})
            events.event(kind).listen(
                [&heard, name, kind](const Pointer &) { heard += name + std::to_string(int(kind)) + " "; });
    }
    using enum InputEvent::Kind;
    const auto act = [&](InputEvent::Kind kind, Vec2 at = {}) {
        EventSystem::handle({kind, 0, Canvas::toScreen(at)});
        return std::exchange(heard, {});
    };
    act(PointerDown, {300, 300});
    EXPECT_EQ(act(PointerMove, {50, 50}), ""); // it only comes across
    act(PointerUp, {50, 50});
    EXPECT_EQ(act(PointerDown, {-150, 50}), "a0 ");
    EXPECT_EQ(act(PointerMove, {50, 50}), "a6 ");
    canvas.find("a")->destroyNow();
    EXPECT_EQ(act(PointerMove, {60, 50}), "");
    EXPECT_EQ(act(PointerDown, {50, 50}), "b0 ");
    EXPECT_EQ(act(PointerDown, {300, 300}), "b1 "); // the mouse, while a finger is down
    act(PointerDown, {50, 50});
    EXPECT_EQ(act(AppHidden), "b1 "); // the release will not be heard
    EXPECT_FALSE(EventSystem::isHeld());
    EXPECT_EQ(act(PointerMove, {70, 50}), "");
}

TEST_F(Ui, AButtonIsPressedWhereItIsSeen)
{
    int presses = 0;
    auto &button = make<Button>("Button", {-50, -20, 100, 40});
    button.clicked.listen([&] { ++presses; });
    const auto pressed = [&] {
        tap({40, 0});
        return std::exchange(presses, 0);
    };
    EXPECT_EQ(pressed(), 1);
    button.setInteractable(false);
    EXPECT_EQ(pressed(), 0);
    button.click(); // code may
    EXPECT_EQ(std::exchange(presses, 0), 1);
    button.setInteractable(true);

    Object &cover = make<Image>("Cover", {0, -20, 100, 40}).object();
    EXPECT_EQ(pressed(), 0);
    cover.add<CanvasGroup>().blocksRaycasts = false;
    EXPECT_EQ(pressed(), 1);
    cover.destroyNow();

    Object &other = make<Image>("Other canvas", {-50, -50, 100, 100}).object();
    auto &order = other.add<Canvas>();
    EXPECT_EQ(pressed(), 0);
    order.setSortingOrder(-1);
    EXPECT_EQ(pressed(), 1);

    Object &system = Object::make("EventSystem");
    system.add<EventSystem>();
    EXPECT_EQ(pressed(), 1);
    system.setActive(false);
    EXPECT_EQ(pressed(), 0);
}

TEST_F(Ui, ADropTargetIsFoundByItsCollider)
{
    Object &slot = make<RectCollider>("Slot3", {100, 0, 50, 50}).object();
    slot.layer = 5;
    make<Image>("Dragged", {90, -10, 80, 80});
    EXPECT_EQ(RectCollider::at({120, 20}), slot.get<RectCollider>());
    EXPECT_EQ(RectCollider::at({120, 20}, 1 << 4), nullptr);
    EXPECT_EQ(RectCollider::at({99, 20}), nullptr);
}

TEST_F(Ui, TheKeyboardReachesWhatThePointerReaches)
{
    std::string heard;
    const std::pair<const char *, Rect> places[] = {{"a", {-200, 100, 100, 40}},
                                                    {"b", {0, 100, 100, 40}},
                                                    {"c", {0, 0, 100, 40}},
                                                    {"covered", {-200, 0, 100, 40}}};
    for (const auto &[name, place] : places)
        make<Button>(name, place).clicked.listen([&heard, name = name] { heard += name; });
    make<Image>("Cover", {-210, -10, 120, 60});
    for (const Key key :
         {Key::Down, Key::Enter, Key::Right, Key::Enter, Key::Down, Key::Enter, Key::Left, Key::Enter})
        EventSystem::handle({.kind = InputEvent::Kind::KeyDown, .key = key});
    EXPECT_EQ(heard, "abca");

    make<Image>("Window", {-210, 90, 120, 60}); // above the one that the keyboard is on
    for (int i = 0; i < 2; ++i)
        EventSystem::handle({.kind = InputEvent::Kind::KeyDown, .key = Key::Enter});
    EXPECT_EQ(heard, "abcab");
}

TEST_F(Ui, ArrowsKeepToTheRowAndToWhatIsChosen)
{
    Object &cards = make<Image>("cards", {-300, -200, 100, 300}).object();
    make<Button>("first", {-300, 0, 100, 60}, &cards);
    Object &second = make<Button>("second", {-300, -70, 100, 60}, &cards).object();
    make<Button>("third", {-300, -140, 100, 60}, &cards);
    make<Image>("edge", {-300, -70, 100, 60}, &second).setSprite("chosen");
    auto &skill = make<Button>("skill", {0, -130, 40, 40});
    make<Button>("take", {200, -130, 100, 40});
    make<Button>("above", {60, -60, 40, 40});
    EventSystem::select(&skill.object());
    const std::pair<Key, const char *> ways[] = {
        {Key::Right, "take"},  // the same row, though another lies nearer
        {Key::Left, "skill"},  // back
        {Key::Left, "second"}, // the chosen one, not the nearest
        {Key::Up, "first"},
        {Key::Down, "second"}};
    for (const auto &[key, reached] : ways) {
        EventSystem::handle({.kind = InputEvent::Kind::KeyDown, .key = key});
        EXPECT_EQ(EventSystem::selected()->name(), reached);
    }
    EventSystem::select(&make<Button>("price", {-280, -60, 60, 20}, &second).object());
    EventSystem::handle({.kind = InputEvent::Kind::KeyDown, .key = Key::Down});
    EXPECT_EQ(EventSystem::selected()->name(), "third"); // not back to the chosen one, whose part it is
}

TEST_F(Ui, ArrowsBeginInTheWindowAndLeadDownAndThroughLists)
{
    Object &purse = make<Button>("purse", {0, 200, 100, 40}).object();
    purse.add<Bystander>();
    make<Button>("prize", {-200, 0, 100, 120}); // larger than the next, whose middle lies lower
    make<Button>("later prize", {-90, -10, 80, 120});
    make<Button>("take", {-200, -300, 100, 40});
    for (const char *reached : {"prize", "take"}) {
        EventSystem::handle({.kind = InputEvent::Kind::KeyDown, .key = Key::Down});
        EXPECT_EQ(EventSystem::selected()->name(), reached);
    }
    EventSystem::select(&purse);
    EventSystem::handle({.kind = InputEvent::Kind::KeyDown, .key = Key::Enter});
    EventSystem::select(nullptr);
    EventSystem::handle({.kind = InputEvent::Kind::KeyDown, .key = Key::Down});
    EXPECT_EQ(EventSystem::selected()->name(), "take"); // where they were in the window

    auto &strip = make<ScrollView>("strip", {-200, -200, 210, 60});
    strip.horizontal = true;
    strip.content = Object::make("content", &strip.object()).add<RectTransform>();
    strip.content->setInParent({-200, -200, 400, 60});
    for (const auto &[name, x] : {std::pair("first", -200), {"second", -95}, {"hidden", 50}})
        make<Button>(name, {float(x), -200, 100, 60}, &strip.content->object());
    make<Button>("on", {15, -200, 40, 60});
    for (const char *reached : {"second", "hidden", "on"}) {
        EventSystem::handle({.kind = InputEvent::Kind::KeyDown, .key = Key::Right});
        EXPECT_EQ(EventSystem::selected()->name(), reached);
    }
}

TEST_F(Ui, ArrowsBeginWhereAListStands)
{
    auto &list = make<ScrollView>("list", {-50, -50, 100, 100});
    list.content = Object::make("content", &list.object()).add<RectTransform>();
    list.content->setInParent({-50, -200, 100, 400});
    make<Button>("passed", {-50, 130, 100, 40}, &list.content->object());
    make<Button>("current", {-50, -20, 100, 40}, &list.content->object());
    EventSystem::handle({.kind = InputEvent::Kind::KeyDown, .key = Key::Down});
    EXPECT_EQ(EventSystem::selected()->name(), "current");
}

TEST_F(Ui, EnterPaysOnlyForWhatThePlayerChose)
{
    const auto press = [](Key key) {
        EventSystem::handle({.kind = InputEvent::Kind::KeyDown, .key = key});
        EventSystem::handle({.kind = InputEvent::Kind::KeyUp, .key = key});
    };
    int asked = 0, paid = 0, left = 0;
    make<Button>("ware", {-200, 0, 100, 40}).clicked.listen([&] { ++asked; });
    Object &question = make<Image>("question", {-300, -100, 600, 300}).object();
    question.setActive(false);
    auto &back = make<Button>("back", {0, 100, 100, 40}, &question);
    back.object().add<WayBack>();
    back.clicked.listen([&] { ++left; });
    auto &buy = make<Button>("buy", {0, 0, 100, 40}, &question);
    buy.object().add<Image>().setSprite("button-main");
    buy.object().add<GoldButton>();
    buy.object().add<DearButton>();
    buy.clicked.listen([&] { ++paid; });

    question.setActive(true); // it came by itself
    KeySteering::choice = nullptr;
    press(Key::Enter);
    EXPECT_EQ(left, 0); // the ring has come to the way back
    press(Key::Enter);
    EXPECT_EQ(left, 1);
    EXPECT_EQ(paid, 0);

    question.setActive(false);
    press(Key::Left);
    press(Key::Enter);
    EXPECT_EQ(asked, 1);
    question.setActive(true); // it asks for the price of the ware
    press(Key::Enter);
    EXPECT_EQ(paid, 0); // the ring has come to the button
    press(Key::Enter);
    EXPECT_EQ(paid, 1);
    EXPECT_EQ(left, 1);

    EventSystem::select(&make<Slider>("amount", {0, -60, 100, 20}, &question).object());
    press(Key::Enter); // goes on to the button
    EXPECT_EQ(paid, 1);
    press(Key::Enter);
    EXPECT_EQ(paid, 2);

    const auto enterTwiceAfter = [&](Object &pressed) {
        EventSystem::select(nullptr);
        KeySteering::choice = Ref(pressed);
        press(Key::Enter);
        press(Key::Enter);
    };
    question.add<Ambience>(); // a window of its own, which sells other things
    enterTwiceAfter(*canvas.find("ware"));
    EXPECT_EQ(paid, 2);
    EXPECT_EQ(left, 2);
    buy.object().add<Answers>(); // it asks about the ware after all
    enterTwiceAfter(*canvas.find("ware"));
    EXPECT_EQ(paid, 3);

    KeySteering::choice = Ref(*canvas.find("ware"));
    press(Key::Back); // neither the ware nor the button with the ring is chosen any more
    press(Key::Enter);
    press(Key::Enter);
    EXPECT_EQ(paid, 3);
    EXPECT_EQ(left, 3);
}

TEST_F(Ui, TheKeyboardStaysWhereAControlGivesWayToAnother)
{
    auto &on = make<Button>("on", {0, 0, 100, 40}), &off = make<Button>("off", {0, 0, 100, 40});
    make<Button>("other", {0, 200, 100, 40});
    off.object().setActive(false);
    int switched = 0;
    const auto turn = [&](Button &from, Button &to) {
        from.clicked.listen([&] {
            ++switched;
            from.object().setActive(false);
            to.object().setActive(true);
        });
    };
    turn(on, off);
    turn(off, on);
    EventSystem::select(&on.object());
    for (const Key key : {Key::Enter, Key::Enter, Key::Enter}) {
        EventSystem::handle({.kind = InputEvent::Kind::KeyDown, .key = key});
        EventSystem::handle({.kind = InputEvent::Kind::KeyUp, .key = key});
    }
    EXPECT_EQ(switched, 3);
}

TEST_F(Ui, AFingerStopsAList)
{
    auto &view = make<ScrollView>("list", {-100, -100, 200, 200});
    view.content = Object::make("content", &view.object()).add<RectTransform>();
    view.content->setInParent({-100, -900, 200, 1000});
    view.velocity = {0, 600};
    const auto moved = [&] {
        const float before = view.content->onCanvas().y;
        Loop::frame(0.05f);
        return view.content->onCanvas().y - before;
    };
    EXPECT_GT(moved(), 10);
    const Vec2 at = Canvas::toScreen({0, 0});
    EventSystem::handle({InputEvent::Kind::PointerDown, 0, at});
    EXPECT_EQ(moved(), 0);
    EventSystem::handle({InputEvent::Kind::PointerUp, 0, at});
    EXPECT_EQ(moved(), 0);
}

TEST_F(Ui, AButtonThatIsHeldAsTheFocusGoesIsLetGo)
{
    std::string heard;
    auto &stick = make<PointerEvents>("stick", {-50, -50, 100, 100});
    stick.up.listen([&](auto &) { heard += "up "; });
    stick.click.listen([&](auto &) { heard += "click "; });
    EventSystem::handle({InputEvent::Kind::PointerDown, 0, Canvas::toScreen({})});
    EventSystem::handle({InputEvent::Kind::AppHidden});
    EXPECT_EQ(heard, "up ");
    EXPECT_FALSE(EventSystem::isHeld());
}

TEST_F(Ui, AfterAWindowTheArrowsGoOnWhereTheyWere)
{
    for (const auto &[name, y] : {std::pair("upper", 100), {"middle", 0}, {"lower", -100}})
        make<Button>(name, {0, float(y), 100, 40});
    const auto chosenAfter = [](std::initializer_list<Key> keys) {
        for (const Key key : keys)
            EventSystem::handle({.kind = InputEvent::Kind::KeyDown, .key = key});
        return EventSystem::selected() ? EventSystem::selected()->name() : "";
    };
    EXPECT_EQ(chosenAfter({Key::Down, Key::Down}), "middle");
    Object &window = make<Image>("Window", {-300, -300, 600, 600}).object();
    Object &close = make<Button>("close", {-50, 200, 100, 40}).object();
    EXPECT_EQ(chosenAfter({Key::Down}), "close");
    window.destroyNow();
    close.destroyNow();
    EXPECT_EQ(chosenAfter({Key::Back, Key::Down}), "lower");
}

TEST_F(Ui, AKeyThatIsLetGoWhileNobodyListensIsForgotten)
{
    std::string heard;
    const auto strike = [](InputEvent::Kind kind) { EventSystem::handle({.kind = kind, .key = Key::Enter}); };
    const auto select = [&](const char *name) {
        auto &events = make<PointerEvents>(name, {name[0] == 'a' ? -200.f : 0.f, 0, 100, 40});
        events.down.listen([&heard, name](auto &) { heard += std::string(name) + " down "; });
        events.up.listen([&heard, name](auto &) { heard += std::string(name) + " up "; });
        events.click.listen([&heard, name](auto &) { heard += std::string(name) + " click "; });
        EventSystem::select(&events.object());
    };
    Object &listening = Object::make("Switch");
    listening.add<EventSystem>();
    select("a");
    strike(InputEvent::Kind::KeyDown);
    listening.setActive(false);
    strike(InputEvent::Kind::KeyUp);
    listening.setActive(true);
    select("b");
    strike(InputEvent::Kind::KeyDown);
    strike(InputEvent::Kind::KeyUp);
    EXPECT_EQ(heard, "a down a up b down b up b click ");
}

TEST_F(Ui, AWidgetThatWasNeverPlacedCanBePainted)
{
    Object &bare = Object::make("Bare", &canvas);
    bare.add<Text>().set("a");
    bare.add<Image>(); // the text's rectangle comes behind it, while both are walked
    Picture picture(64, 36);
    Painter painter(picture, 0.05f);
    Canvas::paintAll(painter);
    EXPECT_TRUE(painter.finish());
    EXPECT_EQ(bare.allComponents().size(), 3u);
}

// --- Views and layouts

TEST_F(Ui, AScrollViewMayBePastItsEndUntilTheLateStep)
{
    auto &view = make<ScrollView>("View", {-50, -50, 100, 100});
    view.content = make<Image>("Content", {-50, -250, 100, 300}, &view.object()).rect();
    std::vector<float> told;
    view.moved.listen([&](Vec2 at) { told.push_back(at.y); });
    Loop::frame(0.02f);
    view.setPosition({0, 0.5f});
    EXPECT_EQ(view.position().y, 0.5f);
    Loop::frame(0.02f);
    Object &content = view.content->object();
    content.setLocalPosition(content.localPosition() + Vec3{0, 500});
    EXPECT_LT(view.position().y, 0);
    Loop::frame(0.02f);
    Loop::frame(0.02f);
    EXPECT_EQ(told, (std::vector<float>{1, 0.5f, 0}));
    view.velocity = {0, 500}; // a list that glides rests where code takes it
    view.reveal(*view.content);
    Loop::frame(0.02f);
    EXPECT_EQ(view.position().y, 1);
    view.velocity = {0, 500};
    Loop::frame(1); // a hitch
    EXPECT_GT(view.position().y, 0);
}

TEST_F(Ui, WhatAListCutsOffStaysOutOfReachWhileItDoesNotScroll)
{
    auto &view = make<ScrollView>("View", {-100, -50, 200, 100});
    auto &cell = make<Button>("Cell", {-100, -150, 200, 90}, &view.object());
    view.setEnabled(false);
    EXPECT_NE(EventSystem::objectAt({0, -100}), &cell.object());
    EXPECT_EQ(EventSystem::objectAt({0, 0}), nullptr);
}

TEST_F(Ui, LayoutsArrangeTheirChildren)
{
    const struct {
        const char *file;
        std::vector<Rect> places; // in a parent of 300 x 200, from its lower left corner
    } cases[] = {
        {"<VerticalLayout spacing='0,10' padding='5' controlWidth='false' controlHeight='false'/>",
         {{5, 145, 50, 50}, {5, 85, 100, 50}}},
        {"<VerticalLayout align='LowerRight' controlWidth='false' controlHeight='false'/>",
         {{250, 50, 50, 50}, {200, 0, 100, 50}}},
        {"<HorizontalLayout align='MiddleCenter' controlWidth='false' controlHeight='false'/>",
         {{75, 75, 50, 50}, {125, 75, 100, 50}}},
        {"<HorizontalLayout expandWidth='true' expandHeight='true'/>",
         {{0, 0, 125, 200}, {125, 0, 175, 200}}},
        {"<GridLayout cellSize='140,20' spacing='10,10'/>", {{0, 180, 140, 20}, {150, 180, 140, 20}}},
        {"<GridLayout cellSize='140,20' columns='1'/>", {{0, 180, 140, 20}, {0, 160, 140, 20}}},
    };
    for (const auto &each : cases) {
        const std::string file = "<object name='Box'><RectTransform size='300,200' pivot='0,0'/>" +
                                 std::string(each.file) +
                                 "<object name='A'><RectTransform size='50,50'/></object>"
                                 "<object name='Hidden' active='false'><RectTransform/></object>"
                                 "<object name='B'><RectTransform size='100,50'/></object></object>";
        Object &box = readTemplate("layout", file)->copy(&canvas);
        box.getBelow<LayoutGroup>()->layOut();
        EXPECT_EQ(box.find("A")->get<RectTransform>()->inParent(), each.places[0]) << each.file;
        EXPECT_EQ(box.find("B")->get<RectTransform>()->inParent(), each.places[1]) << each.file;
        // What code moves stays, until the layout would come out differently.
        box.find("A")->setLocalPosition({});
        Loop::frame(0.02f);
        EXPECT_EQ(box.find("A")->localPosition(), Vec3());
        box.find("B")->destroyNow();
        Loop::frame(0.02f);
        EXPECT_NE(box.find("A")->localPosition(), Vec3());
    }
}

TEST_F(Ui, WhatHangsFromTheTopStaysThereWhileItsLayoutGrows)
{
    Object &box = readTemplate("layout", "<object name='Box'><RectTransform size='100,0' pivot='0,1'/>"
                                         "<VerticalLayout fitHeight='true' controlHeight='false'/>"
                                         "<object name='A'><RectTransform size='50,50'/></object></object>")
                      ->copy(&canvas);
    auto &layout = *box.get<LayoutGroup>();
    for (const float room : {0.f, 40.f}) {
        layout.padding.bottom = room;
        layout.layOut();
        EXPECT_EQ(box.find("A")->get<RectTransform>()->inParent().top(), 0) << room;
    }
}

TEST_F(Ui, ALongListNeedsFewRows)
{
    auto &view = make<ScrollView>("View", {-50, -50, 100, 100});
    view.content = make<Image>("Content", {-50, 50, 100, 0}, &view.object()).rect();
    auto &list = view.object().add<RecyclingList>();
    Object &pattern = Object::makePattern("Row");
    pattern.add<RectTransform>().setSize({100, 30});
    int made = 0;
    list.start(pattern, 1000, [&](Object &row, int index) { row.setName(std::to_string(index)), ++made; });
    EXPECT_EQ(made, 5);
    EXPECT_EQ(view.content->size().y, 30000);
    list.reveal(500);
    EXPECT_EQ(view.content->object().childCount(), 5);
    EXPECT_EQ(list.row(500)->name(), "500");
    EXPECT_EQ(list.row(500)->get<RectTransform>()->onCanvas(), Rect(-50, 20, 100, 30));
    EXPECT_EQ(list.row(10), nullptr);
    made = 0;
    list.reveal(501);
    EXPECT_EQ(made, 1);
    list.setCount(2);
    Loop::frame(0.02f);
    Loop::frame(0.02f);
    EXPECT_EQ(list.row(0)->get<RectTransform>()->onCanvas(), Rect(-50, 20, 100, 30));
    EXPECT_EQ(list.row(2), nullptr);
}

TEST_F(Ui, AnErrorInWhatAKeyCausesEndsThereToo)
{
    const auto fail = [](const auto &) { Ref<Object>()->name(); };
    auto &field = make<InputField>("Field", {-100, -20, 200, 40});
    field.changed.listen(fail);
    auto &slider = make<Slider>("Slider", {-100, 40, 200, 40});
    slider.changed.listen(fail);
    Log::Capture log;
    EventSystem::select(&slider.object());
    EventSystem::handle({.kind = InputEvent::Kind::KeyDown, .key = Key::Right});
    tap({0, 0});
    EventSystem::handle({.kind = InputEvent::Kind::Text, .text = "a"});
    EventSystem::handle({.kind = InputEvent::Kind::KeyDown, .key = Key::Backspace});
    EXPECT_EQ(std::ranges::count(log.text, '\n'), 3);
}

TEST_F(Ui, WhatThePlayerTypesIsNoMarkup)
{
    auto &field = make<InputField>("Name", {-100, -20, 200, 40});
    field.label = make<Text>("Text", {-100, -20, 200, 40}, &field.object());
    field.setLimit(6);
    tap({0, 0});
    const auto press = [](Key key) { EventSystem::handle({.kind = InputEvent::Kind::KeyDown, .key = key}); };
    const auto type = [](const char *text) {
        EventSystem::handle({.kind = InputEvent::Kind::Text, .text = text});
    };
    type("<b>\n张飞关羽");
    EXPECT_EQ(field.text(), "<b>张飞关");
    press(Key::Left);
    press(Key::Backspace);
    EXPECT_EQ(field.text(), "<b>张关");
    type("飞x"); // only one finds room
    EXPECT_EQ(field.text(), "<b>张飞关");
    press(Key::Backspace);
    EXPECT_EQ(field.text(), "<b>张关");
    std::string ended;
    field.ended.listen([&](const std::string &text) { ended = text; });
    press(Key::Enter);
    EXPECT_EQ(ended, "<b>张关");
    EXPECT_EQ(field.label->layout().size().x,
              preferredSize(withoutMarkup("<b>张关"), field.label->style()).x);
}

TEST_F(Ui, ALongLineShowsThePartThatIsTyped)
{
    auto &field = make<InputField>("Name", {-100, -20, 200, 40});
    field.label = make<Text>("Text", {-100, -20, 200, 40}, &field.object());
    field.set("a < b, and so on until there is no room left");
    const auto shown = [&] { return field.label->text(); };
    EXPECT_TRUE(field.text().ends_with(shown()));
    EXPECT_LE(field.label->preferredSize().x, 200);
    EXPECT_GT(field.label->preferredSize().x, 150);
    field.startTyping();
    field.key(Key::Home);
    EXPECT_TRUE(field.text().starts_with(shown()) && shown().starts_with("a < b"));
}

TEST_F(Ui, ATagInALineIsPassedErasedAndShownAsOne)
{
    auto &field = make<InputField>("Name", {-100, -20, 200, 40});
    field.label = make<Text>("Text", {-100, -20, 200, 40}, &field.object());
    field.wholeAt = [](std::string_view rest) { return rest.starts_with("<tag>") ? 5 : 0; };
    field.startTyping();
    field.type("<tag>a<tag><tag>b<tag><tag>");
    EXPECT_EQ(field.label->text(), "<tag>b<tag><tag>");
    for (const Key key : {Key::Left, Key::Left, Key::Left, Key::Backspace, Key::Home, Key::Delete})
        field.key(key);
    EXPECT_EQ(field.text(), "a<tag>b<tag><tag>");
}

// --- Pictures

TEST_F(Ui, ASurfaceFillsRound)
{
    auto &shade = make<Image>("Shade", {-50, -50, 100, 100});
    shade.setColor({0, 0, 0, 255});
    const Field &fill = *shade.commonFields().find("fill");
    EXPECT_TRUE(fill.type->parse(fill.in(&shade), "Clockwise"));
    shade.setFillAmount(0.25f);
    Picture picture(1280, 720);
    Painter painter(picture);
    Canvas::paintAll(painter);
    painter.finish();
    const Vec2 middle{640, 360};
    const std::pair<Vec2, bool> places[] = {
        {{30, -30}, true}, {{30, 30}, false}, {{-30, 30}, false}, {{-30, -30}, false}};
    for (const auto &[way, isDark] : places)
        EXPECT_EQ(picture.row(int(middle.y + way.y))[int(middle.x + way.x)] != 0, isDark) << way.x << way.y;
}

// --- Texts

TEST_F(Ui, ATextTakesItsInkFromWhatItLiesOn)
{
    const std::pair<std::vector<std::string>, bool> cases[] = {
        {{}, false}, {{"plate"}, true}, {{"plate", "shade"}, false}, {{"shade", "plate", "glow"}, true}};
    for (const auto &[surfaces, isInk] : cases) {
        for (const std::string &surface : surfaces)
            make<Image>("Surface", {-100, -50, 200, 100}).setSprite(Sprite(surface));
        auto &text = make<Text>("Text", {-100, -50, 200, 100});
        text.setFontSize(60);
        text.set("MMM");
        Picture whole(1280, 720), below(1280, 720);
        for (Picture *picture : {&whole, &below}) {
            Text::leavesOutLetters = picture == &below;
            Painter painter(*picture);
            Canvas::paintAll(painter);
            painter.finish();
        }
        Text::leavesOutLetters = false;
        int darker = 0, lighter = 0;
        for (int y = 310; y < 410; ++y)
            for (int x = 540; x < 740; ++x)
                if (const int change = int(whole.row(y)[x] & 255) - int(below.row(y)[x] & 255))
                    ++(change < 0 ? darker : lighter);
        EXPECT_GT(isInk ? darker : lighter, 500) << surfaces.size();
        EXPECT_EQ(isInk ? lighter : darker, 0) << surfaces.size();
        while (canvas.childCount())
            canvas.child(0)->destroyNow();
    }
}

struct Marked final : TextEffect {
    size_t corners = 0;
    void change(TextMesh &triangles) override
    {
        corners = triangles.size();
        triangles.reserve(2 * corners);
        triangles.insert(triangles.end(), triangles.begin(), triangles.end());
        for (size_t i = 0; i < corners; ++i)
            triangles[i].position += Vec3{1, -1};
    }
};

TEST_F(Ui, AnEffectChangesWhatIsDrawnOfAText)
{
    auto &text = make<Text>("Text", {-50, -20, 100, 40});
    text.set("a<size=9>b</size>");
    auto &effect = text.object().add<Marked>();
    Picture picture(100, 100);
    Painter painter(picture);
    Canvas::paintAll(painter);
    painter.finish();
    EXPECT_EQ(effect.corners, 17 * 6); // the markup's too
}

// --- Templates of windows

struct ShopWindow : Component {
    Ref<Text> gold, price;
    std::array<Ref<Object>, 2> stars;
    std::vector<Ref<Text>> names;
    std::vector<int> amounts;

    bool wantsWholeTemplate() const override { return true; }
    FIELDS(gold, price, stars, names, amounts)
};
COMPONENT(ShopWindow)

TEST_F(Ui, ATemplateThatForgetsAWidgetOfItsWindowIsAMistake)
{
    const Log::Capture log;
    readTemplate("shop", "<object name='Shop'><ShopWindow/><object name='gold'><Text/></object></object>");
    const std::string forgets = "the template of Shop forgets the field ";
    EXPECT_EQ(log.text,
              forgets + "price\n" + forgets + "stars1\n" + forgets + "stars2\n" + forgets + "names\n");
}

} // namespace
