/*
 * Builds small windows of widgets, from digit pictures and name fields to buttons, text effects
 * and spinners, and checks what a player would see, hear or trigger. Every test of the fixture
 * gets a fresh window with a canvas and hangs its parts on or below it. Time moves only through
 * pass(), so the delays between taps and the steps of animations can be checked with exact
 * numbers. Input goes through the event system or straight to the component.
 */
#include "engine/core/log.h"
#include "engine/core/template_reader.h"
#include "engine/core/time.h"
#include "engine/media/audio.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "framework/spare/buttons.h"
#include "framework/spare/img_switch.h"
#include "framework/spare/set_font_color.h"
#include "framework/spare/texts.h"
#include "framework/widgets/buttons.h"
#include "framework/widgets/pictures.h"
#include "framework/widgets/texts.h"
#include "support/pass.h"
#include <gtest/gtest.h>

namespace {

// Destroying the window also takes the parts made below it, so a test need not clean up its own
// objects.
class Widgets : public testing::Test {
protected:
    Object &window = Object::make("Window");

    Widgets() { window.add<Canvas>(); }
    ~Widgets() override { window.destroyNow(); }
};

// Where the corners stand and in which colour, without repeats.
std::string looks(const TextMesh &mesh)
{
    std::string all, last;
    for (const TextCorner &corner : mesh) {
        std::string one;
        formatField(corner.position, one);
        one += " ";
        formatField(corner.color, one);
        // Only neighbours are compared, so a look that comes back after a different one is written
        // again.
        if (one != last)
            all += one + "\n";
        last = one;
    }
    return all;
}

} // namespace

TEST_F(Widgets, spritesShowANumber)
{
    // Digits fill the places from the right: "7" gives 0 0 7, or a single 7 when blanks are not
    // zeros. Numbers too long for the three places show as nines, and an empty text still shows
    // one 0. In "3*-1*5" the stars part the places and -1 leaves the second one out.
    struct {
        const char *text;
        bool sameDigits, blankIsZero;
        const char *shows;
    } const cases[] = {
        {"7", true, true, "a0 a0 a7 "}, {"7", true, false, "a7 "},         {"1234", true, true, "a9 a9 a9 "},
        {"", true, false, "a0 "},       {"3*-1*5", false, true, "a3 c5 "},
    };
    window.add<Text>();
    auto &number = window.add<NumberToImage>();
    // Each place gets ten digits of its own set, so a sprite's name tells both the set and the
    // digit: c5 can only come from the third array.
    for (const char set : {'a', 'b', 'c'}) {
        number.image.emplace_back(Object::make("Place", &window).add<Image>());
        number.imageArray.emplace_back();
        for (char digit = '0'; digit <= '9'; ++digit)
            number.imageArray.back().sprite.emplace_back(std::string{set, digit});
    }
    for (const auto &each : cases) {
        window.get<Text>()->set(each.text);
        number.UseSameImageArray = each.sameDigits;
        number.SetBlankToZero = each.blankIsZero;
        number.SetNum2Image();
        std::string shows;
        for (const Image *place : window.getAllBelow<Image>())
            shows += place->sprite().name() + " ";
        EXPECT_EQ(shows, each.shows) << each.text;
    }
}

TEST_F(Widgets, aNameIsCutWhereItGetsTooWide)
{
    auto &field = window.add<InputField>();
    window.add<InputFieldCharacterLitmit>().inputField = field;
    pass(0.05f);
    // The limit is twelve units, and a Chinese character takes two. Five of them with "ab" make
    // exactly 12, so the last character is dropped.
    for (const auto &[typed, kept] : {std::pair("abcdefghijklmn", "abcdefghijkl"),
                                      {"一二三四五六七", "一二三四五六"},
                                      {"一二三四五ab六", "一二三四五ab"}}) {
        field.set(typed);
        EXPECT_EQ(field.text(), kept);
    }
}

TEST_F(Widgets, aFrameGrowsWithItsText)
{
    auto &text = Object::make("Text", &window).add<Text>();
    auto &fitter = text.object().add<TextParentFitter>();
    fitter.isOpen = true;
    text.set("Hi");
    pass(0.05f);
    EXPECT_EQ(window.get<RectTransform>()->size(), Vec2(200, 100));
    // Far too long for one line: the width stops at 600 and the rest must go into the height.
    text.set(std::string(400, 'w'));
    pass(0.05f);
    EXPECT_EQ(fitter.parentSize.x, 600);
    EXPECT_GT(fitter.parentSize.y, 100); // it has several lines now
}

// A template may forget one.
TEST_F(Widgets, partsWithoutTheirNeighbourAreLoggedAndTheGameGoesOn)
{
    for (const char *part :
         {"NumberToImage", "TextParentFitter", "TolenTextLineFeed", "ChangeMaterialOffest"}) {
        // A new capture for each part, so that the message of an earlier one cannot satisfy the
        // check for a later one.
        const Log::Capture log;
        Object::make("Lonely", &window).add(*ClassInfo::find(part));
        pass(0.05f);
        EXPECT_NE(log.text, "") << part;
    }
}

TEST_F(Widgets, twoQuickTapsCountAsOne)
{
    auto &buy = Object::make("Buy", &window).add<MButton>(),
         &close = Object::make("Close", &window).add<MButton>();
    Object &panel = Object::make("Panel", &window);
    buy.needOpenObject = true;
    buy.SomeObject = {panel};
    // Entries pair up with SomeObject by index; 0 switches that object off at the click.
    buy.OpenOfSomeObject = {0};
    std::string clicked;
    buy.clicked.listen([&] { clicked += "buy "; });
    close.clicked.listen([&] { clicked += "close "; });
    pass(0.3f);
    EventSystem::click(buy.object());
    EXPECT_FALSE(panel.isActive());
    pass(0.1f);
    // The wait is shared between buttons: 0.1 after the tap on buy this one is dropped, while 0.25
    // after it the next one counts.
    EventSystem::click(close.object());
    EXPECT_EQ(clicked, "buy ");
    pass(0.15f);
    EventSystem::click(close.object());
    EXPECT_EQ(clicked, "buy close ");
}

TEST_F(Widgets, aQuickTapPaysForNothingThatCameUpBelowIt)
{
    auto &next = Object::make("Next", &window).add<MButton>(),
         &pay = Object::make("Pay", &window).add<MButton>();
    // The interval of the button being tapped decides, so 0.3 after the tap on next is still too
    // early for this one.
    pay.clickInterval = 0.45f;
    int paid = 0;
    pay.clicked.listen([&] { ++paid; });
    pass(0.5f);
    EventSystem::click(next.object());
    pass(0.3f);
    EventSystem::click(pay.object());
    EXPECT_EQ(paid, 0);
    pass(0.3f); // who taps on means it: the tap that didn't count keeps nobody waiting
    // 0.6 has passed since the tap on next, which is more than 0.45. Had the refused tap started
    // the wait anew, only 0.3 would have passed and this one would fail too.
    EventSystem::click(pay.object());
    EXPECT_EQ(paid, 1);
}

TEST_F(Widgets, buttonsOfTemplatesClick)
{
    Object &close = readTemplate("test", R"(
        <object name="Close" template="parts/BackButton">
            <Button><onClick target="/" operation="ChangImg"/></Button>
            <ImgSwitch/>
        </object>)")
                        ->copy(&window);
    // The Button written here is merged into the one from the inner template; a second one would
    // make a click count twice.
    EXPECT_EQ(close.getAllBelow<Button>().size(), 1u);
    EXPECT_EQ(close.get<Button>()->onClick.size(), 1u);
    std::string &clip = AudioManager::Instance().ButtonPalyer->clip;
    EventSystem::send(close, Pointer::Down);
    // Reading the clip also empties it, so the check after submit() can only be met by a sound
    // played anew.
    EXPECT_EQ(std::exchange(clip, ""), "返回取消");
    pass(0.3f);
    close.get<Button>()->submit(); // with the keyboard
    EXPECT_EQ(clip, "返回取消");
}

TEST_F(Widgets, aHeldButtonRepeats)
{
    auto &plus = window.add<ButtonLongClikc>();
    int times = 0;
    plus.LongClickEvent.listen([&] { ++times; });
    EventSystem::send(window, Pointer::Down);
    // The press itself counts at once, before any repeat; the 1.1 that follow add three more.
    EXPECT_EQ(times, 1);
    pass(1.1f);
    EXPECT_EQ(times, 4);
    // Leaving the button ends the repeats just as letting go would be expected to, with no Up
    // sent.
    EventSystem::send(window, Pointer::Exit);
    pass(1);
    EXPECT_EQ(times, 4);
}

TEST_F(Widgets, aTextGetsAGradientAnOutlineAndAShadow)
{
    auto &text = window.add<Text>();
    auto &effect = window.add<SetFontColor>();
    text.set("a\nb");
    // Three corners of "a", of the line's end and of "b" are enough to tell.
    const TextMesh plain{{{0, 30}, {}, {}, {}, 0}, {{0, 20}, {}, {}, {}, 0}, {{0, 20}, {}, {}, {}, 1},
                         {{0, 10}, {}, {}, {}, 2}, {{0, 5}, {}, {}, {}, 2},  {{0, 0}, {}, {}, {}, 2}};
    TextMesh mesh = plain;
    effect.change(mesh);
    EXPECT_EQ(looks(mesh), looks(plain));

    effect.isGradient = true;
    effect.topColor = {200, 0, 0};
    effect.change(mesh);
    // The gradient starts afresh for "b": its top is 200 (C8), its middle 100 (64) and its bottom
    // 0. The corner of the line's end looks like the last one of "a" and is therefore not listed.
    EXPECT_EQ(looks(mesh),
              "0,30,0 #C80000FF\n0,20,0 #000000FF\n0,10,0 #C80000FF\n0,5,0 #640000FF\n0,0,0 #000000FF\n");

    effect.isGradient = false;
    effect.isOutLine = effect.isShadow = true;
    effect.outLineColor = {0, 0, 255};
    // One corner is left, still red from the gradient. The outline makes five of it and the shadow
    // doubles those to ten.
    mesh.resize(1);
    effect.change(mesh);
    EXPECT_EQ(mesh.size(), 10u);
    const std::string five =
        "0,29,0 #0000FFFF\n0,31,0 #0000FFFF\n1,30,0 #0000FFFF\n-1,30,0 #0000FFFF\n0,30,0 #C80000FF\n";
    EXPECT_EQ(looks({mesh.begin() + 5, mesh.end()}), five);
    // The shadow copies come first and are taken from the outlined text: the outline corner at
    // 0,29 moved by 1,-1 gives 1,28.
    EXPECT_EQ(mesh.front().position, Vec3(1, 28, 0));
}

TEST_F(Widgets, picturesChangeInTurn)
{
    auto &image = window.add<Image>();
    Object &still = Object::make("Still", &window);
    // Hidden while the fields are set, so that the cycle starts with its pictures and its interval
    // in place.
    window.setActive(false);
    auto &cycle = window.add<ImgSwitch>();
    cycle.Img = image, cycle.sprite = {"a", "b", "c"}, cycle.time = 0.1f, cycle.SetF = still;
    window.setActive(true);
    std::string seen;
    for (int i = 0; i < 4; ++i) {
        pass(0.1f);
        seen += image.sprite().name();
    }
    EXPECT_EQ(seen, "abca");
    EXPECT_FALSE(still.isActive());
    window.setActive(false);
    // Ten intervals: a cycle that went on while hidden would have moved from a to b.
    pass(1);
    EXPECT_EQ(image.sprite().name(), "a");
}

TEST_F(Widgets, spinnerComesRound)
{
    Clock::set(1000);
    auto &spinner = window.add<SpinnerRotate>();
    pass(0.05f);
    EXPECT_NEAR(window.localRotation().euler().z, 330, 0.1f); // clockwise
    // The comparison is exact, so this loop ends only if the rotation wraps to precisely 0 and
    // does not step past it.
    while (spinner.rotation != 0)
        pass(0.05f);
    // The remainder brings an angle just below 360 to just below 0, so both sides of a full turn
    // count as near.
    EXPECT_NEAR(std::remainder(window.localRotation().euler().z, 360), 0, 0.1f);
    Clock::set(0); // turned back by the player, or by the end of summer time
    pass(0.2f);
    EXPECT_GT(spinner.rotation, 0);
    Clock::release();
}
