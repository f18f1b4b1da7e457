/*
 * Plays music and sounds through the shared AudioManager and checks which player sounds and which
 * clip it holds. The fixture destroys the manager's object after each test, so the next test
 * begins with new players. Its heard function puts the main and the second music player into one
 * short text, which most tests compare after each switch. Random choices are scripted, and time
 * moves on only through pass.
 */
#include "engine/core/draws.h"
#include "engine/media/audio.h"
#include "engine/store/preferences.h"
#include "framework/widgets/audio_manager.h"
#include "support/pass.h"
#include <gtest/gtest.h>

namespace {

class Music : public testing::Test {
protected:
    AudioManager &audio = AudioManager::Instance();

    ~Music() override { audio.object().destroyNow(); }

    // What the main and the second player do: "boss战1" plays, "(boss战1)" was only put in.
    std::string heard() const
    {
        const auto of = [](const AudioSource &player) {
            return player.isPlaying() ? player.clip : "(" + player.clip + ")";
        };
        return of(*audio.BGMusicPalyer) + " " + of(*audio.secondAudio);
    }
};

} // namespace

TEST_F(Music, aMenuTrackGoesOnFromScreenToScreen)
{
    // Fixes the next random draw, which picks the menu track: 2 gives MainBgm3, and 1 further down
    // gives MainBgm2.
    Draws::script({2});
    audio.PlayMainBGM();
    EXPECT_EQ(heard(), "MainBgm3 ()");
    // This draw would pick another track, but a menu track that is already playing goes on.
    Draws::script({0});
    audio.PlayMainBGM();
    EXPECT_EQ(heard(), "MainBgm3 ()");
    audio.PlayBGM(AudioName::boss战1);
    EXPECT_FALSE(audio.isPlayMainBgm);
    // An unknown name leaves the current track playing.
    audio.PlayBGM("no such track");
    EXPECT_EQ(heard(), "boss战1 ()");
    Draws::script({1});
    audio.PlayMainBGM();
    EXPECT_EQ(heard(), "MainBgm2 ()");
}

TEST_F(Music, aSecondTrackLiesOverTheFirst)
{
    audio.PlayBGM(AudioName::主界面开场);
    audio.PlaySecondBGM(AudioName::弗兰场景);
    // The first track is paused and not stopped, so it can go on when the second one ends.
    EXPECT_TRUE(audio.BGMusicPalyer->isPaused());
    EXPECT_EQ(heard(), "(主界面开场) 弗兰场景");
    audio.SetMusic(false);
    EXPECT_EQ(heard(), "(主界面开场) (弗兰场景)");
    audio.SetMusic(true); // the second track is still in use
    EXPECT_EQ(heard(), "(主界面开场) 弗兰场景");
    audio.StopSecondBGM();
    EXPECT_EQ(heard(), "主界面开场 (弗兰场景)");
}

// Whoever turns the music off in one screen and on again in the next hears the next one's.
TEST_F(Music, aSecondTrackEndsWithItsScreenAlsoInSilence)
{
    for (const bool newMusic : {true, false}) {
        audio.PlayBGM(AudioName::主界面开场);
        audio.PlaySecondBGM(AudioName::弗兰场景);
        audio.SetMusic(false);
        // Both ways of leaving the second track are tried while the music is off. Switching it on
        // must then wake the main player and not the second.
        newMusic ? audio.PlayBGM(AudioName::主界面开场) : audio.StopSecondBGM();
        audio.SetMusic(true);
        EXPECT_EQ(heard(), "主界面开场 (弗兰场景)");
    }
}

TEST_F(Music, silentPlayersStillGetTheirClip)
{
    audio.SetMusic(false);
    audio.SetSound(false);
    audio.PlayBGM(AudioName::boss战1);
    // With sound off, the player gets its clip but does not start. For music this matters later:
    // switching it on plays the track that was asked for in silence.
    audio.PlayButton("coin");
    EXPECT_EQ(heard(), "(boss战1) ()");
    EXPECT_EQ(audio.ButtonPalyer->clip, "coin");
    EXPECT_FALSE(audio.ButtonPalyer->isPlaying());
    EXPECT_EQ(preferences().getString("SoundControl", ""), "False");
    audio.SetMusic(true);
    EXPECT_EQ(heard(), "boss战1 ()");
    EXPECT_EQ(preferences().getString("MusicControl", ""), "True");
}

// The first star flies in after 0.3 seconds, and loot by the dozen.
TEST_F(Music, aCelebrationIsHeardToItsEnd)
{
    audio.PlayBGM(AudioName::UI界面);
    audio.PlayButton("win");
    // Taken right after the fanfare began, so its source is the last in the list. The size also
    // serves for the count at the end.
    const auto all = audio.object().getAllBelow<AudioSource>();
    const AudioSource &fanfare = *all.back();
    ASSERT_EQ(fanfare.clip, "win");
    // Goes in steps of 0.1 to just before the end. Three more sounds start in each step, and none
    // may take the fanfare's source away.
    for (float left = fanfare.length() - 0.1f; left > 0; left -= 0.1f) {
        ASSERT_TRUE(fanfare.isPlaying());
        for (const char *next : {"star", "click", "treasure"})
            audio.PlayButton(next);
        pass(0.1f);
        // The fanfare is either marked to ring out, or the music is turned down for it.
        EXPECT_EQ(fanfare.ringsOut() || audio.BGMusicPalyer->volume < 1, true);
    }
    EXPECT_EQ(audio.object().getAllBelow<AudioSource>().size(),
              all.size() + 1); // one jingle for all of the loot
}

TEST_F(Music, aBossRoarsOnce)
{
    audio.PlayBGM(AudioName::BOSS出场音效);
    pass(10);
    // The track is over after 10 seconds and does not loop, though its clip stays in the player.
    EXPECT_EQ(heard(), "(BOSS出场音效) ()");
}

TEST_F(Music, soundPauseTakesAllSourcesOfItsObject)
{
    audio.SetSound(false);
    Object &object = Object::make("Gong");
    auto &one = object.add<AudioSource>(), &two = object.add<AudioSource>();
    // Adding the component applies the current switch at once, to both sources and not just the
    // first.
    auto &pause = object.add<SoundPause>();
    EXPECT_FALSE(one.enabled() || two.enabled());
    audio.SetSound(true);
    // The component reads the switch again on this call, after sound was turned on.
    pause.SetGameAudio();
    EXPECT_TRUE(one.enabled() && two.enabled());
}

// Works without the fixture, so the test itself has not asked for an AudioManager before
// SoundPause is added. The source must stay on even then.
TEST(SoundPause, leavesSoundsOnBeforeAnythingElseWasHeard)
{
    Object &object = Object::make("Gong");
    const auto &source = object.add<AudioSource>();
    object.add<SoundPause>();
    EXPECT_TRUE(source.enabled());
}
