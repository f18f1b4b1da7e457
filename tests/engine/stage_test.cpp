#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "engine/draw/scenery.h"
#include "engine/stage/stage.h"
#include "engine/store/files.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/selectable.h"
#include "engine/world/camera.h"
#include <SDL2/SDL_events.h>
#include <gtest/gtest.h>
#include <unistd.h>

TEST(Stage, ShowsWhatChangesAndHandsOnWhatThePlayerDoes)
{
    Object &canvas = Object::make("Canvas"), &object = Object::make("Button", &canvas);
    canvas.add<Canvas>();
    object.add<RectTransform>().setInParent({-50, -20, 100, 40});
    auto &image = object.add<Image>();
    object.add<Button>().clicked.listen([&] { image.setColor({255, 0, 0}); });

    Screen screen(640, 360);
    Stage stage(screen);
    const auto changes = [&] {
        stage.frame();
        return !screen.painter().changed().empty();
    };
    EXPECT_TRUE(changes());
    EXPECT_FALSE(changes());
    EXPECT_EQ(screen.picture().row(180)[320], 0xFFFFFFFF);
    for (const auto kind : {InputEvent::Kind::PointerDown, InputEvent::Kind::PointerUp})
        screen.push({.kind = kind, .position = {640, 360}});
    EXPECT_TRUE(changes());
    EXPECT_EQ(screen.picture().row(180)[320], 0xFFFF0000);
    screen.resize(1280, 720); // the same canvas in more pixels
    EXPECT_TRUE(changes());
    EXPECT_EQ(screen.picture().row(360)[640], 0xFFFF0000);
    screen.resize(1280, 720); // as many new pixels, which a window gets when it is restored
    EXPECT_TRUE(changes());
    EXPECT_EQ(screen.picture().row(360)[640], 0xFFFF0000);
    canvas.destroyNow();
}

static void runFrames(Stage &stage, int count)
{
    for (int i = 0; i < count; ++i)
        stage.frame();
}

TEST(Stage, AWindowComesSoftlyWhileAPictureShowsItWhole)
{
    Object &canvas = Object::make("Canvas"), &window = Object::make("Window", &canvas);
    canvas.add<Canvas>();
    window.add<RectTransform>().setInParent({-50, -50, 100, 100});
    auto &image = window.add<Image>();
    Screen screen(640, 360);
    Stage stage(screen);
    const auto seen = [&] { return screen.picture().row(180)[320]; };
    runFrames(stage, 1);

    // The second one comes before the first is wholly there.
    for (const auto &[color, whole] :
         {std::pair(Color{255, 0, 0}, 0xFFFF0000), {Color{0, 0, 255}, 0xFF0000FF}}) {
        const uint32_t before = seen();
        Crossing::begin();
        image.setColor(color);
        runFrames(stage, 3);
        EXPECT_NE(seen(), before);
        EXPECT_NE(seen(), whole);
        Screen other(640, 360);
        Stage picture(other);
        picture.draw();
        other.show();
        EXPECT_EQ(other.picture().row(180)[320], whole);
    }
    runFrames(stage, 9);
    EXPECT_EQ(seen(), 0xFF0000FF);
    EXPECT_TRUE(screen.painter().changed().empty());
    canvas.destroyNow();
}

// Whatever slides, old and new lie side by side until all is new.
TEST(Stage, AWindowOrAPageSlidesInFromItsSide)
{
    Object &canvas = Object::make("Canvas"), &page = Object::make("Page", &canvas);
    Object &card = Object::make("Card", &page);
    canvas.add<Canvas>();
    for (Object *each : {&page, &card})
        each->add<RectTransform>().stretch();
    auto &image = card.add<Image>();
    Screen screen(640, 360);
    Stage stage(screen);
    const auto seen = [&](int x) { return screen.picture().row(180)[x]; };
    runFrames(stage, 1);

    uint32_t old = 0xFFFFFFFF;
    for (const auto &[way, isFromRight, color] : {std::tuple(Arrival::Onwards, true, Color{255, 0, 0}),
                                                  {Arrival::Back, false, Color{0, 255, 0}},
                                                  {Arrival::NextPage, true, Color{0, 0, 255}},
                                                  {Arrival::PageBefore, false, Color{255, 0, 0}}}) {
        const uint32_t now = 0xFF000000u | uint32_t(color.r) << 16 | uint32_t(color.g) << 8 | color.b;
        Crossing::begin(page, way);
        image.setColor(color);
        runFrames(stage, 7);
        EXPECT_EQ(seen(isFromRight ? 70 : 569), old) << way; // a page fades at the very edge
        EXPECT_NE(seen(isFromRight ? 637 : 2), old) << way;
        Crossing::begin(); // a pop-up, say, that comes meanwhile
        runFrames(stage, 12);
        EXPECT_EQ(seen(2), now) << way;
        EXPECT_EQ(seen(637), now) << way;
        old = now;
    }
    runFrames(stage, 20);
    EXPECT_TRUE(screen.painter().changed().empty());
    canvas.destroyNow();
}

TEST(Stage, WhatStandsOnANewPageRisesToItsPlace)
{
    Object &canvas = Object::make("Canvas"), &page = Object::make("Page", &canvas);
    Object &card = Object::make("Card", &page);
    canvas.add<Canvas>();
    page.add<RectTransform>().stretch();
    card.add<RectTransform>().setInParent({-50, -50, 100, 100});
    card.add<Image>();
    page.setActive(false);
    Screen screen(640, 360);
    Stage stage(screen);
    const auto middle = [&] { return screen.picture().row(180)[320]; };
    const auto below = [&] { return screen.picture().row(180 + 30)[320]; };
    runFrames(stage, 1);
    const uint32_t bare = below();

    Crossing::begin(page);
    page.setActive(true);
    runFrames(stage, 6);
    EXPECT_NE(below(), bare);
    runFrames(stage, 6);
    EXPECT_EQ(below(), bare);
    EXPECT_NE(middle(), bare);
    canvas.destroyNow();
}

TEST(Stage, APopUpsPaperIsNeverSeenBlank)
{
    Object &canvas = Object::make("Canvas"), &page = Object::make("Page", &canvas);
    Object &frame = Object::make("Frame", &page), &content = Object::make("Content", &frame);
    canvas.add<Canvas>();
    for (Object *each : {&page, &frame})
        each->add<RectTransform>().stretch();
    frame.add<Image>();
    auto &column = frame.add<VerticalLayout>();
    column.expandWidth = column.expandHeight = true;
    content.add<RectTransform>();
    content.add<Image>().setColor({255, 0, 0});
    page.setActive(false);
    Screen screen(640, 360);
    Stage stage(screen);
    const auto blue = [&] { return screen.picture().row(180)[320] & 0xFF; };
    runFrames(stage, 1);
    const uint32_t before = blue();

    Crossing::begin(page);
    page.setActive(true);
    for (int frame = 0; frame < 27; ++frame) {
        runFrames(stage, 1);
        EXPECT_LE(blue(), before);
    }
    EXPECT_EQ(blue(), 0u);
    canvas.destroyNow();
}

TEST(Stage, PlacesArePaintedAheadOnlyWhileThePlayerPauses)
{
    static int taken = 0;
    Scenery::photograph = [](const Scenery &) { return ++taken, Picture(1, 1); };
    Object &eye = Object::make("Eye");
    eye.add<Camera>();
    Screen screen(64, 36);
    Stage stage(screen);
    for (int frame = 0; frame < 120; ++frame) {
        screen.push({.kind = InputEvent::Kind::PointerMove});
        stage.frame();
    }
    EXPECT_EQ(taken, 0);
    runFrames(stage, 120);
    EXPECT_GT(taken, 0);
    eye.destroyNow();
}

TEST(Stage, AButtonGivesUnderTheFingerAndSpringsBack)
{
    Object &canvas = Object::make("Canvas"), &button = Object::make("Button", &canvas);
    canvas.add<Canvas>();
    button.add<RectTransform>().setInParent({-100, -50, 200, 100});
    button.add<Image>();
    button.add<Button>();
    Screen screen;
    Stage stage(screen);
    const auto width = [&] {
        const uint32_t *row = screen.picture().row(360);
        return std::count(row, row + screen.picture().width(), 0xFFFFFFFF);
    };
    const auto after = [&](InputEvent::Kind kind, Vec2 at) {
        screen.push({.kind = kind, .position = at});
        runFrames(stage, 20);
        return width();
    };
    EXPECT_EQ(after(InputEvent::Kind::PointerMove, {640, 360}), 200);
    EXPECT_LT(after(InputEvent::Kind::PointerDown, {640, 360}), 195);
    EXPECT_EQ(after(InputEvent::Kind::PointerMove, {40, 40}), 200); // still held
    EXPECT_LT(after(InputEvent::Kind::PointerMove, {640, 360}), 195);
    EXPECT_EQ(after(InputEvent::Kind::PointerUp, {640, 360}), 200);
    EXPECT_TRUE(screen.painter().changed().empty());
    canvas.destroyNow();
}

TEST(Stage, GoesOnWhereItWasAfterAHitch)
{
    struct : Screen {
        double nextFrame() override { return 5; }
    } slow;
    Stage(slow).frame();
    EXPECT_LT(Time::delta, 0.5f);
    EXPECT_EQ(Time::unscaledDelta, 5);
}

TEST(Stage, PaintsASmallerWorldWhereTheMachineIsTooSlow)
{
    Pace pace;
    const auto seconds = [&](int count, double frame) {
        for (int i = 0; i < count * 60; ++i)
            pace.frameTook(frame);
        return pace.share();
    };
    pace.frameTook(2); // a new scene
    pace.frameTook(0.002);
    EXPECT_EQ(seconds(9, 0.012), 1);
    const float smaller = seconds(3, 0.02);
    EXPECT_LT(smaller, 1);
    EXPECT_EQ(seconds(30, 0.012), smaller); // it holds this, but perhaps no more
    EXPECT_EQ(seconds(200, 0.002), 1);
}

TEST(Window, AHeldKeySteersOnButPressesOnce)
{
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    const auto window = openWindow("test");
    ASSERT_TRUE(window);
    for (const auto &[code, heard] : {std::pair(SDLK_RETURN, 1u), std::pair(SDLK_UP, 3u)}) {
        window->takeInput();
        for (int i = 0; i < 3; ++i) {
            SDL_Event event{};
            event.key.type = SDL_KEYDOWN;
            event.key.repeat = i > 0;
            event.key.keysym.sym = code;
            SDL_PushEvent(&event);
        }
        EXPECT_EQ(window->takeInput().size(), heard) << code;
    }
}

TEST(Window, OpensAsItWasLeft)
{
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    const std::string file = testing::TempDir() + "window" + std::to_string(getpid());
    ASSERT_TRUE(replaceFile(file, "no shape"));
    auto window = openWindow("test", file);
    ASSERT_TRUE(window);
    SDL_Event event{};
    event.window.type = SDL_WINDOWEVENT;
    event.window.event = SDL_WINDOWEVENT_SIZE_CHANGED;
    event.window.data1 = 900;
    event.window.data2 = 520;
    SDL_PushEvent(&event);
    window->takeInput();
    window.reset();

    EXPECT_EQ(openWindow("test", file)->picture().width(), 900);
    for (const char *version : {"", ".old", ".new"})
        std::remove((file + version).c_str());
}
