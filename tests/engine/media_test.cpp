/*
 * Drives sounds, films and web pages by hand-made frames, so that time passes only as far as a
 * test says. Most tests hang their components on one object that the fixture makes and destroys.
 * Sound is tried both without a device, where a source still keeps its place, and with SDL's dummy
 * driver, which needs no hardware. The sound clips are also mixed straight into buffers and
 * measured there.
 */
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "engine/draw/picture.h"
#include "engine/media/audio.h"
#include "engine/media/clip.h"
#include "engine/media/video_player.h"
#include "engine/media/web_view.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include <gtest/gtest.h>

namespace {

class Media : public testing::Test {
protected:
    // Runs even when an ASSERT has left the test early. Time::scale is shared by all tests, so a 0
    // left behind would reach the next one.
    ~Media() override
    {
        object.destroyNow();
        Loop::frame(0);
        Time::scale = 1;
    }
    Object &object = Object::make("media");
};

TEST_F(Media, ASourceKeepsItsPlaceWithoutADevice)
{
    AudioSource &source = object.add<AudioSource>();
    source.clip = "hit";
    source.play();
    EXPECT_TRUE(source.isPlaying());
    Time::scale = 0; // the game stands still, its sound does not
    Loop::frame(0.1f);
    source.pause();
    EXPECT_FALSE(source.isPlaying());
    Loop::frame(5);
    EXPECT_FLOAT_EQ(source.position(), 0.1f);
    source.resume();
    EXPECT_TRUE(source.isPlaying());
    // The source stands at 0.1, so a frame as long as the whole clip carries it past the end.
    Loop::frame(source.length());
    EXPECT_FALSE(source.isPlaying());
    source.loop = true;
    source.play();
    // One lap and 0.1 more: a looping source wraps round to 0.1 instead of stopping.
    Loop::frame(source.length() + 0.1f);
    EXPECT_NEAR(source.position(), 0.1f, 1e-3f);
    object.setActive(false);
    EXPECT_FALSE(source.isPlaying());
}

TEST(Sounds, AreHeardAndNotTooLoud)
{
    for (const char *name : {"hit", "coin", "harbour", "fight"}) {
        // A moment takes two floats, one for each side, so this holds two seconds.
        std::vector<float> sides(SamplesPerSecond * 4);
        SoundPerformance(SoundClip::named(name), false).mixInto(sides);
        const float peak = std::ranges::max(sides);
        // A peak of 1 or more would be clipped, and one up to 0.05 counts as unheard.
        EXPECT_TRUE(peak > 0.05f && peak < 1) << name << ' ' << peak;
    }
    const Log::Capture log;
    // An unknown name still gives a clip, one without strokes, so callers get no null here.
    EXPECT_TRUE(SoundClip::named("no such")->strokes.empty());
}

TEST(Sounds, TheEndOfATuneRingsOnInItsBeginning)
{
    SoundPerformance tune(SoundClip::named("fight"), true);
    std::vector<float> lap(SoundClip::named("fight")->size * 2), nextLap(lap.size());
    // One performance fills both laps in a row. The first begins from silence, while the second
    // begins with the end of the first still ringing, so they differ early on and agree again by
    // the middle.
    tune.mixInto(lap);
    tune.mixInto(nextLap);
    EXPECT_NE(lap[2000], nextLap[2000]);
    EXPECT_NEAR(lap[lap.size() / 2], nextLap[lap.size() / 2], 1e-3f);
}

TEST_F(Media, ADeviceFollowsItsSources)
{
    // SDL reads the driver's name when audio is opened, so it must be set before.
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    ASSERT_TRUE(Audio::open());
    AudioSource &music = object.add<AudioSource>(), &hit = object.add<AudioSource>();
    music.clip = "harbour", music.loop = true;
    hit.clip = "hit";
    music.play(), hit.play();
    EXPECT_EQ(Audio::sounding(), 2);
    music.pause();
    EXPECT_EQ(Audio::sounding(), 1);
    hit.destroyNow();
    music.resume();
    Loop::frame(0.1f); // the destroyed one falls silent
    EXPECT_EQ(Audio::sounding(), 1);
    const float place = music.position();
    Audio::hush(true);
    Loop::frame(1);
    EXPECT_EQ(Audio::sounding(), 0);
    // The comparison is exact: while hushed, a whole second must not move the music at all.
    EXPECT_EQ(music.position(), place);
    Audio::hush(false);
    EXPECT_EQ(Audio::sounding(), 1);
    object.setActive(false);
    EXPECT_EQ(Audio::sounding(), 0);
    Audio::close();
}

TEST_F(Media, ADeviceIsFoundWhenAnotherSoundServerHasCome)
{
    const Log::Capture log;
    // SDL's disk driver writes to this file, and the folder that is not there makes it fail. The
    // dummy driver must then open in spite of the failure before it.
    setenv("SDL_DISKAUDIOFILE", "/no/such/folder/sound", 1);
    for (const auto &[server, hasDevice] : {std::pair("disk", false), {"dummy", true}}) {
        setenv("SDL_AUDIODRIVER", server, 1);
        EXPECT_EQ(Audio::open(), hasDevice) << server;
    }
    Audio::close();
}

TEST_F(Media, AFilmComesToItsEnd)
{
    VideoPlayer &film = object.add<VideoPlayer>();
    film.clip = "opening", film.length = 2;
    int ends = 0;
    film.ended.listen([&] { ++ends; });
    Loop::frame(1.5f);
    film.pause();
    object.setActive(false), object.setActive(true);
    // Were the film running, it would pass its end here, at 1.5 + 1 of 2 seconds.
    Loop::frame(1);
    EXPECT_FALSE(film.isPlaying()); // hiding does not end a pause
    film.play();
    EXPECT_EQ(ends, 0);
    // Playing goes on from 1.5 and so reaches the end. From the beginning, one second would not be
    // enough.
    Loop::frame(1);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(film.isPlaying());
    EXPECT_GT(film.picture()->width(), 0);
}

TEST_F(Media, APageTellsThatItHasLoaded)
{
    WebView &view = object.add<WebView>();
    view.showsWhenLoaded = false;
    view.setInsets({10, 20, 30, 40});
    std::string told;
    // Either the address or the error is appended, so a failed load, or a second report for the
    // old address, would show in the comparison below.
    view.loaded.listen([&](WebView &page, bool worked, const std::string &error) {
        told += worked ? page.url : error;
        page.show();
    });
    view.keyPressed.listen([&](WebView &page, int key) {
        told += std::to_string(key);
        page.hide();
    });
    const auto pressBack = [] {
        EventSystem::handle({.kind = InputEvent::Kind::KeyDown, .key = Key::Back});
        Loop::frame(0);
        EventSystem::handle({.kind = InputEvent::Kind::KeyUp, .key = Key::Back});
    };
    view.load("https://example.com/old");
    view.load("https://example.com/new");
    pressBack(); // nobody sees a page yet
    EXPECT_EQ(told, "");
    Loop::frame(0);
    EXPECT_EQ(told, "https://example.com/new");
    const Object *paper = Scene::find("WebPage/Paper");
    ASSERT_TRUE(paper);
    // The insets fit a canvas of 1280 by 720 around its middle: 20 and 40 leave 1220 of the width,
    // starting at -640 + 20, and 10 and 30 leave 680 of the height.
    EXPECT_EQ(paper->get<Image>()->rect().onCanvas(), Rect(-620, -330, 1220, 680));
    pressBack();
    // The address ends in a letter, so this digit can only come from the key's number.
    EXPECT_EQ(told.back(), '4');
    EXPECT_FALSE(view.isVisible());
    view.load();
    object.setActive(false);
    Loop::frame(0);
    EXPECT_FALSE(view.isVisible()); // though `loaded` shows it
}

} // namespace
