/*
 * Checks texts that carry sprite tags such as [1#smile], where 1 is the atlas and smile the
 * sprite. Setting a source turns each known tag into placeholder characters that reserve room, and
 * a separate graphic on the canvas paints the sprite there. The fixture builds an atlas from a
 * generated picture, registers it with the text's manager and sets a fixed typeface, so that
 * widths and pixel positions can be worked out by hand. Frames are run with Loop::frame, and the
 * tests then read either the text's data or single pixels of the painted canvas.
 */
#include "engine/core/loop.h"
#include "engine/core/resources.h"
#include "engine/draw/painter.h"
#include "engine/draw/picture.h"
#include "engine/ui/canvas.h"
#include "framework/spare/emoji/inline_manager.h"
#include "framework/spare/emoji/inline_text.h"
#include "framework/spare/emoji/tag_parsers.h"

#include <filesystem>
#include <gtest/gtest.h>

using namespace EmojiUI;

// A text in the middle of the screen, and an atlas whose "smile" is red, then green; its "still" stays red.
struct InlineSprites : testing::Test {
    static constexpr uint32_t red = 0xFFFF0000, green = 0xFF00FF00;

    InlineSprites()
    {
        Picture texture(16, 8, red);
        for (int y = 0; y < 8; ++y)
            std::fill_n(texture.row(y) + 8, 8, green);
        // Resources are read from a temporary folder while the atlas is registered. The exchange
        // keeps the previous folder, which is put back as soon as the tags have been rebuilt.
        const std::string folder = std::exchange(Resources::folder, testing::TempDir());
        std::filesystem::create_directories(Resources::folder + "/sprites");
        texture.save(Resources::folder + "/sprites/two_faces.png");
        SpriteAsset &atlas = Object::makePattern("Atlas").add<SpriteAsset>();
        atlas.ID = 1;
        atlas.texSource = "two_faces";
        const auto frameAt = [](float x) {
            // The corners run clockwise from the top left, and a frame is half the texture wide: x
            // = 0 covers the red columns 0 to 7, x = 0.5 the green columns 8 to 15.
            return SpriteInfo{{{{x, 1}, {x + .5f, 1}, {x + .5f, 0}, {x, 0}}}};
        };
        atlas.listSpriteGroup = {{"smile", 24, {frameAt(0), frameAt(.5f)}}, {"still", 24, {frameAt(0)}}};
        text.Manager()->PushRenderAtlas(&atlas);
        text.Manager()->RebuildTagList();
        Resources::folder = folder;

        Typeface::setStandard(&typeface);
        text.setFontSize(24);
        text.setAlign(TextAlign::MiddleCenter);
    }
    ~InlineSprites() override
    {
        // The canvas and its texts go first, while the typeface still exists. The standard
        // typeface is then unset because it points to a member that dies right after this body.
        canvas.object().destroyNow();
        Typeface::setStandard(nullptr);
    }

    // Paints all canvases into a picture of the screen's size and returns the pixel in the middle,
    // or the given number of columns to the right of it.
    static uint32_t middlePixel(int right = 0)
    {
        Picture screen(int(Canvas::screenSize().x), int(Canvas::screenSize().y));
        Painter painter(screen);
        Canvas::paintAll(painter);
        painter.finish();
        return screen.row(screen.height() / 2)[screen.width() / 2 + right];
    }

    FixedTypeface typeface;
    Canvas &canvas = Object::make("Canvas").add<Canvas>();
    InlineText &text = Object::make("Text", &canvas.object()).add<InlineText>();
};

TEST_F(InlineSprites, aTextMayComeOntoItsCanvasLater)
{
    InlineText &later = Object::make("Later").add<InlineText>();
    later.object().add<CanvasGroup>();
    // The source is set while the text has no canvas. Once it has joined one, the tag must be
    // resolved with the atlas that was registered through the other text.
    later.setSource("[1#smile]");
    later.object().setParent(&canvas.object());
    EXPECT_EQ(later.text(), "11");
}

TEST_F(InlineSprites, tagsBecomePlaceholdersThatAreNotDrawn)
{
    // A well-formed tag with an unknown atlas or sprite vanishes, an unfinished one stays as plain
    // text, and of double brackets only the inner tag is replaced. The last case stays set for the
    // checks below.
    for (const auto &[source, output] : {std::array{"a[9#smile]b", "ab"},
                                         {"a[1#frown]b[-#smile]", "ab"},
                                         {"[a][1#", "[a][1#"},
                                         {"[[1#smile]]", "[11]"},
                                         {"é[1#smile]b", "é11b"}}) {
        text.setSource(source);
        EXPECT_EQ(text.text(), output);
    }
    TextMesh mesh;
    text.fillMesh(mesh);
    // Four vertices per character make 8 for é and b alone; the two placeholders add none. The b
    // has index 3, so characters are counted and not the bytes of UTF-8, where é takes two.
    ASSERT_EQ(mesh.size(), 8u);
    EXPECT_EQ(mesh.back().character, 3);

    // This fits 24 for é and 12 for each of the other three characters. The two placeholders
    // together are as wide as the sprite, 24.
    EXPECT_EQ(text.preferredWidth(), 24 + 3 * 12);

    EXPECT_FALSE(text.PopEmojiData().at(0).ignore);
    // A height of 20 is less than the font size of 24, so the line no longer fits and its sprite
    // must not be painted.
    text.rect().setHeight(20);
    Loop::frame(0);
    EXPECT_TRUE(text.PopEmojiData().at(0).ignore);
}

TEST_F(InlineSprites, bothWaysOfPaintingShowTheFrameOfTheMoment)
{
    text.setSource("[1#still][1#smile]");
    text.Manager()->AnimationSpeed = 10;
    for (const auto type : {EmojiRenderType::RenderGroup, EmojiRenderType::RenderUnit}) {
        text.Manager()->setRenderType(type);
        // At a speed of 10 a frame of 0.1 seconds moves the animation on by one picture, so smile
        // goes red, green and then red, green again for the second type. The two sprites are 24
        // wide and centred together, which puts their middles at -12 and 12.
        for (const uint32_t colour : {red, green}) {
            Loop::frame(0.1f);
            EXPECT_EQ(middlePixel(-12), red);
            EXPECT_EQ(middlePixel(12), colour);
        }
        EXPECT_EQ(canvas.object().getAllBelow<SpriteGraphic>().size(), 1u);
    }
    text.setSource("");
    Loop::frame(0.1f);
    EXPECT_NE(middlePixel(-12), red);
}

TEST_F(InlineSprites, aCanvasHasOneGraphicThatFollowsItsTextsAndServesAgain)
{
    text.setSource("[1#still]");
    InlineText &other = *text.object().copy(&canvas.object()).get<InlineText>();
    Loop::frame(0.1f);
    // The copy is moved only after a first frame, so the graphic has to notice the move and not
    // just the first layout.
    other.object().setLocalPosition({100, 0, 0});
    Loop::frame(0.1f);
    const auto graphics = canvas.object().getAllBelow<SpriteGraphic>();
    ASSERT_EQ(graphics.size(), 1u);
    EXPECT_EQ(middlePixel(100), red);
    EXPECT_EQ(UnitMeshInfoPool::countActive(), 1u);

    // One text is hidden and the other destroyed, so both ways of leaving must free the graphic.
    // It waits in the pool, and the comparison further down shows that the same one is fetched
    // again.
    text.hide();
    other.object().destroyNow();
    Loop::frame(0.1f);
    EXPECT_EQ(graphics[0]->object().parent()->name(), "GroupRenderPool");
    EXPECT_EQ(UnitMeshInfoPool::countActive(), 0u);

    text.show();
    Loop::frame(0.1f);
    EXPECT_EQ(canvas.object().getAllBelow<SpriteGraphic>(), graphics);
    EXPECT_EQ(middlePixel(), red);
}

TEST_F(InlineSprites, aFurtherParserIsOfferedEachTag)
{
    struct Names : IParser {
        bool ParsetContent(InlineText &, std::string &filler, const TagMatch &tag) override
        {
            filler += tag.name;
            return true;
        }
    };
    const auto names = std::make_shared<Names>();
    ParserTransmit::mIns().AddParser(names);
    text.setSource("[1#smile] [9#x]");
    // The known tag gives 11 and then its name, the unknown one only its name. The added parser is
    // therefore asked even when another has already dealt with the tag.
    EXPECT_EQ(text.text(), "11smile x");
    // The parser list is shared through mIns, so the parser has to be taken out again or it would
    // change the texts of later tests.
    EXPECT_TRUE(ParserTransmit::mIns().RemoveParser(names));
}
