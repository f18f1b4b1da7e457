/*
 * Checks how text, glyphs, boxes, polygons, pictures and the canvas come out, down to single
 * pixels where that is possible. Layout tests share a fixture that swaps in a typeface of fixed
 * widths, so line breaks and corners can be worked out by hand. Painter tests draw into a small
 * Picture, call finish() and only then read its rows, which hold 32 bit pixels with alpha in the
 * top byte. Row 0 is the top of a picture, while the units given to the painter count upwards from
 * the bottom. Some tests change global state, such as the standard typeface, the Taiwan switch or
 * the frame number.
 */
#include "engine/core/log.h"
#include "engine/core/outside.h"
#include "engine/draw/font.h"
#include "engine/draw/glyphs.h"
#include "engine/draw/picture.h"
#include "engine/draw/picture_cache.h"
#include "engine/draw/theme.h"
#include "engine/screen/screen.h"
#include "engine/store/files.h"
#include "engine/text/utf8.h"
#include "engine/ui/icon.h"
#include <gtest/gtest.h>

#include <fstream>
#include <random>

namespace {

// With this typeface an ASCII character is half the font size wide and a Chinese one the full
// size: 10 and 20 at size 20. The expected breaks in the tests below all rest on these two widths.
class TextTest : public testing::Test {
protected:
    // The typeface is handed over as a pointer to a member, which already exists when this body
    // runs. The destructor takes the pointer back before the member goes, so nothing later draws
    // with a dead typeface.
    TextTest() { Typeface::setStandard(&fixed); }
    ~TextTest() override { Typeface::setStandard(nullptr); }

    // What a player reads, a "|" before each further line.
    static std::string shown(std::string_view text, float width = 1000)
    {
        // Size 20 makes widths easy to count: a width of 50 holds five ASCII characters or two
        // Chinese ones, and 100 holds ten or five.
        TextStyle style;
        style.size = 20;
        const TextLayout layout(text, {0, 0, width, 1000}, style);
        std::u32string result;
        for (size_t i = 0, line = 1; i < layout.characters().size(); ++i) {
            if (line < layout.lines().size() && size_t(layout.lines()[line].first) == i && ++line)
                result += U'|';
            // Tags that count as markup have no area and drop out here, while a tag without its
            // partner is laid out like any other text and stays readable.
            if (layout.characters()[i].hasArea())
                result += layout.characters()[i].code;
        }
        return toUtf8(result);
    }

    FixedTypeface fixed;
};

TEST_F(TextTest, OnlyWholePairsOfTagsAreMarkup)
{
    // A pair needs both tags, a value that can be read and no crossing. In
    // "<color=red>a<size=9>b</color>c</size>" the outer pair closes first, which leaves both size
    // tags without a partner, so they are shown as text.
    const std::pair<const char *, const char *> cases[] = {
        {"a<color=red>b</color>c", "abc"},
        {"<color=#33E790>a<size=35>b</size></color>c", "abc"},
        {"<COLOR=\"#11223344\">a</COLOR>", "a"},
        {"a</color>b", "a</color>b"},
        {"<color=red>a", "<color=red>a"},
        {"<color=red>a<size=9>b</color>c</size>", "a<size=9>bc</size>"},
        {"<color=nothing>a</color>", "<color=nothing>a</color>"},
        {"1 < 2 > 0 <", "1 < 2 > 0 <"},
    };
    for (const auto &[text, expected] : cases)
        EXPECT_EQ(shown(text), expected);
}

TEST_F(TextTest, TextsFromOutsideLeaveTheTagsAroundThemAlone)
{
    // Each name would upset the tags around it if it went in as it is; "</color>", for one, would
    // end the red too early. It has to be shown letter by letter, with the outer pair still
    // working as markup.
    for (const std::string name : {"</color>", "<size=300>", "<color=red>x</color>", "<"})
        EXPECT_EQ(shown("<color=red>" + withoutMarkup(name) + "</color>!"), name + "!");
}

TEST_F(TextTest, LinesBreakBetweenWordsAndAroundChineseCharacters)
{
    // The limit is 50. In "aa bb cc" the first five characters fill it and the space behind them
    // may hang over the end. "你好，吗" could hold 你好 in 40, but then the comma would begin a line, so
    // 好 moves down with it.
    const std::pair<const char *, const char *> cases[] = {
        {"aa bb cc", "aa bb |cc"}, // 5 ASCII characters fit
        {"abcdefgh", "abcde|fgh"}, // a word that no line can hold
        {"a\nb\n", "a|b|"},
        {"你好吗", "你好|吗"},
        {"你好，吗", "你|好，|吗"}, // no line begins with a comma
        {"<color=red>aa</color> bbb", "aa |bbb"},
        {"", ""},
    };
    for (const auto &[text, expected] : cases)
        EXPECT_EQ(shown(text, 50), expected);
}

TEST_F(TextTest, NobodyIsLeftAloneOnTheLastLine)
{
    // The limit is 100. Filling each line as far as it goes would give "一二三四五|六。", with one
    // character and its full stop left over, so 五 goes down too. A break behind a comma is
    // preferred where there is one. The rule works up to each "\n": 七 stays alone because it is a
    // paragraph of its own.
    const std::pair<const char *, const char *> cases[] = {
        {"一二三四五六。", "一二三四|五六。"}, // five fit
        {"一二，三四五。", "一二，|三四五。"},
        {"aaa bbb cc d", "aaa bbb |cc d"},
        {"abcdefghij k", "abcdefghij |k"}, // no word is torn for it
        {"一二三四五六\n七", "一二三|四五六|七"},
        {"一二三，四五六七", "一二三，|四五六七"}, // two lines part behind the comma in any case
    };
    for (const auto &[text, expected] : cases)
        EXPECT_EQ(shown(text, 100), expected);
}

TEST(Glyphs, APointStandsOnTheLineOfItsDigits)
{
    for (const int size : {12, 16, 30, 60}) {
        // Top counts downwards, so top plus height is the lower edge. The matrix is in 64ths of a
        // pixel, which is why the size is multiplied by 64.
        const auto bottom = [&](char32_t character) {
            const auto drawn = glyph({character, 1, 0, 0, {64 * size, 0, 0, 64 * size}});
            return drawn->top + drawn->height;
        };
        EXPECT_NEAR(bottom(U'.'), bottom(U'0'), 1) << size;
    }
}

TEST(Glyphs, ABorderIsAsWideOnAllSidesOfALetterInEachSize)
{
    for (const char32_t character : {U'8', U'国'})
        for (int size = 20; size < 80; ++size) {
            const int em = 64 * size;
            const auto letter = glyph({character, 1, 0, 0, {em, 0, 0, em}}),
                       border = glyph({character, 1, 0, 56, {em, 0, 0, em}}); // 3.5 pixels wide
            // Left and above are the distances between the upper left corners; what remains of the
            // border's width and height lies to the right and below. All four are whole pixels, so
            // a tolerance of 0.5 around 3.5 lets through 3 and 4 and nothing else.
            const int left = letter->left - border->left, above = letter->top - border->top;
            for (const int side :
                 {left, above, border->width - letter->width - left, border->height - letter->height - above})
                EXPECT_NEAR(side, 3.5f, 0.5f) << size;
        }
}

TEST(Glyphs, ChineseLetteringHasRoundEnds)
{
    constexpr int size = 64 * 100;
    for (const bool isBold : {false, true}) {
        const auto bar = glyph({U'一', isBold, 0, 0, {size, 0, 0, size}});
        // This is the left end of the stroke at half its height, which has ink in both weights.
        // The first byte of the coverage is the upper left corner: a round end leaves it empty, as
        // asked of the bold weight, while the regular one must have ink there.
        EXPECT_GT(bar->coverage[size_t(bar->height / 2 * bar->width)], 0);
        EXPECT_EQ(bar->coverage[0] == 0, isBold);
    }
}

TEST(Glyphs, ACommaStandsInTheMiddleInTaiwan)
{
    // The key is the same in all three calls, so a glyph kept from before the switch would show up
    // as an unchanged left edge. The switch is global and has to be off again for the tests that
    // follow.
    const GlyphKey comma{U'，', 0, 0, 0, {64 * 40, 0, 0, 64 * 40}};
    const int left = glyph(comma)->left;
    drawAsInTaiwan(true);
    EXPECT_GT(glyph(comma)->left, left + 5);
    drawAsInTaiwan(false);
    EXPECT_EQ(glyph(comma)->left, left);
}

TEST_F(TextTest, EveryCharacterHasItsQuad)
{
    TextStyle style;
    style.size = 20;
    style.align = TextAlign::LowerRight;
    // Characters are counted with their tags: 0 is the a, 1 to 17 the opening tag, 18 the Chinese
    // character, 19 to 26 the closing tag, 27 to 51 the quad and 52 the extra one at the end. The
    // quad's area belongs to its first character, and it is 30 * 1.5 = 45 wide.
    const TextLayout layout("a<color=#10203040>你</color><quad Size=30, Width=1.5>", {100, 200, 300, 100},
                            style);
    const auto &characters = layout.characters();
    ASSERT_EQ(characters.size(), 1u + 17 + 1 + 8 + 25 + 1);

    // 10 + 20 + 45 wide, at the right end.
    const TextCharacter &letter = characters[0], &chinese = characters[18], &box = characters[27];
    // The box ends at 100 + 300 = 400, and 400 - 75 = 325. Corners run from the upper left over
    // the upper right and lower right to the lower left, with y growing upwards.
    EXPECT_EQ(letter.corners[0].x, 325);
    EXPECT_EQ(letter.corners[1], Vec2(335, letter.corners[0].y));
    EXPECT_EQ(letter.corners[2], Vec2(335, letter.corners[3].y));
    EXPECT_FLOAT_EQ(letter.corners[0].y - letter.corners[3].y, 20);
    EXPECT_EQ(chinese.color, (Color{0x10, 0x20, 0x30, 0x40}));
    EXPECT_EQ(chinese.advance, 20);
    EXPECT_EQ(box.corners[1].x - box.corners[0].x, 45);
    EXPECT_FALSE(box.drawn);
    EXPECT_GE(box.corners[3].y, 200);
    for (const int markup : {1, 17, 19, 26, 28, 51, 52})
        EXPECT_FALSE(characters[size_t(markup)].hasArea()) << markup;
}

TEST_F(TextTest, FitsIntoItsBox)
{
    TextStyle style;
    style.size = 40;
    EXPECT_EQ(preferredSize("abcd", style), Vec2(80, 50));
    EXPECT_EQ(preferredSize("abcd", style, 40), Vec2(40, 100));
    EXPECT_EQ(preferredSize("a\tb", style), Vec2(120, 50));
    EXPECT_EQ(preferredSize("5\u03360\u0336", style), Vec2(40, 50)); // struck out

    style.bestFitMin = 10;
    // 30 / 1.25 = 24, and at that size the four letters are 48 wide, well within 60.
    EXPECT_EQ(TextLayout("abcd", {0, 0, 60, 30}, style).fontSize(), 24); // 30 high is the limit
    style.bestFitMin = 0;
    style.cut = true;
    // Two characters fit into 50, so the text needs three lines, but 110 has room for two of 50
    // each. What remains is "ab cd " and the extra character at the end, seven in all.
    const TextLayout cut("ab cd ef", {0, 0, 50, 110}, style);
    EXPECT_EQ(cut.lines().size(), 2u);
    EXPECT_EQ(cut.characters().size(), 7u);
}

// --- The painter

void drawSomething(Painter &painter, std::minstd_rand &random)
{
    // Whole numbers from 0 to below - 1. The area can start up to 20 units outside the left and
    // lower edges and can have no width or height at all, so things cut off and empty things turn
    // up as well.
    const auto number = [&](int below) { return float(random() % unsigned(below)); };
    const Color color = Color::hex(uint32_t(random()), uint8_t(random() % 2 ? 255 : 120));
    const Rect area{number(300) - 20, number(200) - 20, number(150), number(90)};
    // Keeps the placing and clipping of one thing from reaching the next.
    painter.save();
    if (random() % 3 == 0)
        painter.place({number(200), number(100)}, number(360), {0.5f, 1.5f});
    if (random() % 4 == 0)
        painter.clip({40, 30, 150, 100});
    switch (random() % 5) {
    case 0:
        painter.box(area, Theme::button(Theme::ButtonState(random() % 5)));
        break;
    case 1:
        paintIcon(painter, area, random() % 2 ? "🎁" : "gem");
        break;
    case 2:
        painter.line({area.x, area.y}, {area.right(), area.top()}, 3, color);
        break;
    case 3: {
        // The third corner lies 3.5 below the middle of the line between its neighbours, so the
        // shape is dented there once the area is more than 7 high. Polygons that are not convex
        // are thus covered too.
        const Vec2 corners[] = {
            {area.x, area.y}, {area.right(), area.y + 7}, area.center(), {area.x, area.top()}};
        painter.polygon(corners, color);
        break;
    }
    case 4:
        painter.text(TextLayout("Text 文字", area, {.color = color}));
        break;
    }
    painter.restore();
}

TEST(PainterTest, PaintingOnlyTheChangesGivesTheWholePicture)
{
    // One painter stays with the kept picture through all scenes and may repaint just what
    // differs. The fresh picture gets a new painter each time, which remembers no earlier scene,
    // and so serves as the measure.
    Picture kept(320, 200), fresh(320, 200);
    Painter keeper(kept);
    for (unsigned scene = 1; scene <= 40; ++scene) {
        // Every scene shares its first half with the one before.
        const auto draw = [scene](Painter &painter) {
            // Scenes 2 and 3 both seed this with 1, so their first four things are equal while the
            // last two come from seeds 2 and 3. Scene 1 starts like them, because this generator
            // takes a seed of 0 as 1.
            std::minstd_rand same(scene / 2), changed(scene);
            for (int i = 0; i < 4; ++i)
                drawSomething(painter, same);
            for (int i = 0; i < 2; ++i)
                drawSomething(painter, changed);
        };
        draw(keeper);
        keeper.finish();
        Painter whole(fresh);
        draw(whole);
        whole.finish();
        for (int y = 0; y < fresh.height(); ++y)
            ASSERT_TRUE(std::equal(kept.row(y), kept.row(y) + kept.width(), fresh.row(y)))
                << scene << ' ' << y;
        // finish() says whether the picture changed. The same scene once more has to give false,
        // and so does a call with no drawing before it.
        draw(keeper);
        ASSERT_FALSE(keeper.finish()) << "nothing changed in scene " << scene;
        ASSERT_FALSE(keeper.finish()) << "nothing was drawn at all";
    }
}

TEST(PainterTest, PixelsComeOutAsAsked)
{
    Picture target(40, 20), quarter(2, 2, 0xFF0000FF);
    quarter.row(0)[0] = 0xFFFF0000; // upper left
    Painter painter(target, 2);     // 20 x 10 units
    painter.box({0, 0, 20, 10}, {.fill = Color::hex(0x102030)});
    painter.save();
    // Two pixels make a unit, so the clip ends before pixel column 10. The white box would cover
    // columns 8 to 15 and rows 12 to 19, and 8 and 9 are left of it. That is why the checks look
    // at row 19, columns 9 and 10, and at row 11.
    painter.clip({0, 0, 5, 10});
    painter.fade(0.5f);
    painter.box({4, 0, 4, 4}, {.fill = Color::hex(0xFFFFFF)});
    // Ends both the clip and the fade; the picture below lies outside that clip.
    painter.restore();
    // Covers columns 20 to 39, of which an amount of 0.5 from the left leaves 20 to 29. Column 21
    // therefore shows the picture and column 31 the ground.
    painter.picture({10, 0, 10, 10}, quarter, {.fill = PictureLook::Fill::FromLeft, .amount = 0.5f});
    painter.finish();

    EXPECT_EQ(target.row(0)[0], 0xFF102030u);
    EXPECT_NEAR(target.row(19)[9] & 255, (0x30 + 255) / 2, 1); // half white over it
    EXPECT_EQ(target.row(19)[10], 0xFF102030u);                // clipped
    EXPECT_EQ(target.row(11)[9], 0xFF102030u);                 // above the white box
    EXPECT_EQ(target.row(1)[21], 0xFFFF0000u);
    EXPECT_EQ(target.row(18)[21], 0xFF0000FFu);
    EXPECT_EQ(target.row(1)[31], 0xFF102030u); // the half that is not filled
}

// An upright box has rows that are covered alike; one that lies on its side is reckoned pixel by pixel.
TEST(PainterTest, ABoxLooksTheSameOnItsSide)
{
    const BoxLook look{.radius = 9,
                       .fill = Color::hex(0x4060A0, 120),
                       .border = 3,
                       .rim = Color::hex(0xFFFFFF),
                       .shadow = {Color::hex(0xFF8000), 14, {}}};
    // A height of 10 is less than twice the radius of 9, so the rounded corners have to share it;
    // 24 and 50 leave a straight part between them.
    for (const float height : {10.f, 24.f, 50.f}) {
        Picture upright(100, 100), turned(100, 100);
        Painter straight(upright), aside(turned);
        straight.box({20, 50 - height / 2, 60, height}, look);
        aside.place({50, 50}, 90);
        // Height and width change places here, and the quarter turn around (50, 50) lays the box
        // exactly over the upright one.
        aside.box({-height / 2, -30, height, 60}, look);
        straight.finish(), aside.finish();
        for (int i = 0; i < 100 * 100; ++i)
            for (const int channel : {0, 8, 16, 24})
                ASSERT_NEAR(upright.row(0)[i] >> channel & 255, turned.row(0)[i] >> channel & 255, 2)
                    << height << ": " << i % 100 << ", " << i / 100;
    }
}

// The edge between them leads through the middles of pixels.
TEST(PainterTest, EachPixelBelongsToOneOfTwoTriangles)
{
    Picture target(40, 20);
    Painter painter(target);
    // White at an alpha of 128 tells the three cases apart: a pixel painted once is 0x80808080,
    // with the colour multiplied by its alpha, one left out stays 0, and one painted twice comes
    // out stronger.
    const auto corner = [](float x, float y) { return PaintVertex{{x, y}, {}, Color::hex(0xFFFFFF, 128)}; };
    const PaintVertex corners[] = {corner(3, 2),   corner(19, 2), corner(19, 18),
                                   corner(19, 18), corner(3, 18), corner(3, 2)};
    painter.triangles(corners);
    painter.finish();
    for (int y = 0; y < 20; ++y)
        for (int x = 0; x < 40; ++x)
            EXPECT_EQ(target.row(y)[x], x >= 3 && x < 19 && y >= 2 && y < 18 ? 0x80808080u : 0)
                << x << ' ' << y;
}

// Nor is any left out between the sectors of a wheel, whose edges are never exact.
TEST(PainterTest, AFanHasNoSeams)
{
    constexpr int side = 300, sectors = 96;
    Picture target(side, side);
    Painter painter(target);
    // The checked square reaches 90 from the middle, so its corners are about 127 away and well
    // inside the reach of 140. The outer rim plays no part.
    const Vec2 middle{side / 2, side / 2};
    const auto at = [&](int sector, float reach) {
        const float angle = 2 * Pi * float(sector) / sectors;
        return PaintVertex{
            middle + Vec2{std::cos(angle), std::sin(angle)} * reach, {}, Color::hex(0xFFFFFF, 128)};
    };
    std::vector<PaintVertex> corners;
    for (int i = 0; i < sectors; ++i)
        corners.insert(corners.end(), {at(i, 0), at(i, 140), at(i + 1, 140)});
    painter.triangles(corners);
    painter.finish();
    for (int y = 60; y < side - 60; ++y)
        for (int x = 60; x < side - 60; ++x)
            ASSERT_EQ(target.row(y)[x], 0x80808080u) << x << ' ' << y;
}

TEST(PainterTest, ATextCanStandOnItsHead)
{
    const auto litPixels = [](float degrees) {
        Picture target(100, 40);
        Painter painter(target);
        // The text box is laid around the point of turning, so the word stays inside the picture
        // at 180 degrees as well. A pixel counts as lit from an alpha of 128, and the two counts
        // may differ by a fifth because the edges fall differently on the pixels.
        painter.place({50, 20}, degrees);
        painter.text(TextLayout("Lantern", {-50, -20, 100, 40}, TextStyle()));
        painter.finish();
        return std::count_if(target.row(0), target.row(40), [](uint32_t pixel) { return pixel >> 31; });
    };
    EXPECT_NEAR(float(litPixels(180)) / float(litPixels(0)), 1, 0.2f);
}

TEST(PainterTest, LetteringIsLitFromAboveAndHasASideBelow)
{
    const Color light = Color::hex(0xFFFFFF), head = Color::hex(0xFF0000), foot = Color::hex(0x00FF00),
                side = Color::hex(0x0000FF);
    const TextStyle style{.size = 80, .color = head, .align = TextAlign::MiddleCenter, .bold = true};
    Picture target(100, 100);
    Painter painter(target);
    painter.text(TextLayout("I", {0, 0, 100, 100}, style), {.relief = {10, light, foot, side}});
    painter.finish();
    // Column 50 runs down the stem of the I. Half covered edge pixels are left out, so the first
    // and last entries are pure colours: the light on top and the side at the bottom. In between,
    // red gives way to green.
    std::vector<uint32_t> seen; // from above to below
    for (int y = 0; y < 100; ++y)
        if (const uint32_t pixel = target.row(y)[50]; pixel >> 24 == 255)
            seen.push_back(pixel);
    ASSERT_GT(seen.size(), 50u);
    EXPECT_EQ(seen.front(), 0xFFFFFFFFu);
    EXPECT_GT(seen[10] >> 16 & 255, seen[10] >> 8 & 255);
    EXPECT_LT(seen[45] >> 16 & 255, seen[45] >> 8 & 255);
    EXPECT_EQ(seen.back(), 0xFF0000FFu);
}

// An icon is painted when it is first needed, in the middle of a frame.
TEST(PainterTest, AFrameKeepsItsLettersWhileAnotherPainterFillsTheirCache)
{
    const TextLayout word("Lantern", {0, 0, 100, 40}, TextStyle());
    const auto painted = [&](int sizesMeanwhile) {
        Picture target(100, 40), icon(100, 40);
        Painter frame(target), other(icon);
        frame.text(word, {});
        for (int i = 0; i < sizesMeanwhile; ++i) {
            // The remainder sets the width and the quotient the height, each from 0.2 to 0.59, so
            // 1600 rounds give 40 * 40 different sizes. They come between the frame's text() and
            // its finish(), when its letters are chosen but not yet painted.
            other.place({}, 0, {0.2f + float(i % 40) / 100, 0.2f + float(i / 40) / 100});
            other.text(word, {});
            other.finish();
        }
        frame.finish();
        return std::vector(target.row(0), target.row(0) + 100 * 40);
    };
    EXPECT_EQ(painted(0), painted(1600));
}

TEST(PictureTest, SurvivesAFileAndABrokenOneIsMarked)
{
    const std::string path = testing::TempDir() + "picture.png";
    Picture picture(3, 2, 0xFF336699);
    picture.row(1)[2] = 0x80402010;
    ASSERT_TRUE(picture.save(path));
    const auto read = Picture::load(path);
    ASSERT_EQ(read->width(), 3);
    EXPECT_EQ(read->row(0)[0], 0xFF336699u);
    EXPECT_EQ(read->row(1)[2], 0x80402010u);
    EXPECT_EQ(Picture::decode(*readFile(path))->row(1)[2], 0x80402010u);
    EXPECT_FALSE(Picture::decode("<html>"));

    const Log::Capture log;
    ASSERT_TRUE(
        Picture(Outside::picture / 1024, 1025).save(path)); // a little more than may come from outside
    // Encoded properly but over the limit on pixels, so decode() has to give nothing, just as for
    // text that is no picture.
    EXPECT_FALSE(Picture::decode(*readFile(path)));
    // The signature is right and the rest is not. The stream is a temporary, so the file is
    // written and closed before load() reads it. load() still returns a picture with a width, and
    // the log names the path.
    std::ofstream(path) << "\x89PNG\r\n\x1a\nnothing more";
    EXPECT_GT(Picture::load(path)->width(), 0);
    EXPECT_NE(log.text.find(path), std::string::npos);
}

TEST(PictureTest, ACacheDropsTheOldestButNoneOfThisFrame)
{
    PictureCache<char> cache(2);
    std::string painted;
    // Two pictures fit. The first frame needs three and keeps them all, so the second paints
    // nothing. When d comes, a has been used more recently than b and c and stays, while b has to
    // be painted again at the end.
    for (const std::string_view frame : {"abc", "cab", "a", "d", "ad", "b"}) {
        // No loop runs here, so the frame number that the cache goes by is moved on by hand.
        ++Time::frame;
        for (const char name : frame)
            cache.get(name, 512, [&] { return painted += name, Picture(512, 512); });
    }
    EXPECT_EQ(painted, "abcdb");
}

TEST(PictureTest, WhatShrinksKeepsItsPicture)
{
    PictureCache<char> cache(2);
    std::string widths;
    for (const int width : {90, 180, 120, 95, 91, 90, 40, 80})
        widths += std::to_string(cache.get('a', width, [&] { return Picture(width, 1); }).width()) + " ";
    EXPECT_EQ(widths, "90 180 180 180 180 90 40 90 ");
}

TEST(ScreenTest, TheReferenceSizeAlwaysFitsIn)
{
    struct Case {
        int width, height;
        Vec2 canvas;
    };
    // The smaller of the two ratios to 1280 x 720 sets the scale. For 1024 x 768 they are 0.8 and
    // 1.07, so the canvas is 1024 / 0.8 = 1280 by 768 / 0.8 = 960.
    for (const auto &[width, height, canvas] :
         {Case{1280, 720, {1280, 720}}, Case{2560, 1440, {1280, 720}}, Case{1024, 768, {1280, 960}},
          Case{2400, 1080, {1600, 720}}, Case{640, 360, {1280, 720}}}) {
        Screen screen(width, height);
        EXPECT_EQ(screen.size(), canvas) << width;
        screen.painter().box({0, 0, canvas.x, canvas.y}, {.fill = Theme::Gold});
        screen.show();
        // The upper right and lower left corners both have the colour only if the canvas covers
        // the whole window.
        EXPECT_EQ(screen.picture().row(0)[width - 1], screen.picture().row(height - 1)[0]);
        EXPECT_EQ(screen.picture().row(0)[width - 1], 0xFFF2C46Du);
    }
}

}
