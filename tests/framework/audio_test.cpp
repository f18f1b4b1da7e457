#include "engine/core/draws.h"
#include "engine/media/audio.h"
#include "engine/store/preferences.h"
#include "framework/widgets/audio_manager.h"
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
    Draws::script({2});
    audio.PlayMainBGM();
    EXPECT_EQ(heard(), "MainBgm3 ()");
    Draws::script({0});
    audio.PlayMainBGM();
    EXPECT_EQ(heard(), "MainBgm3 ()");
    audio.PlayBGM(AudioName::boss战1);
    EXPECT_FALSE(audio.isPlayMainBgm);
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
    audio.PlayButton("BOXOPEN");
    EXPECT_EQ(heard(), "(boss战1) ()");
    EXPECT_EQ(audio.ButtonPalyer->clip, "BOXOPEN");
    EXPECT_FALSE(audio.ButtonPalyer->isPlaying());
    EXPECT_EQ(preferences().getString("SoundControl", ""), "False");
    audio.SetMusic(true);
    EXPECT_EQ(heard(), "boss战1 ()");
    EXPECT_EQ(preferences().getString("MusicControl", ""), "True");
}

TEST_F(Music, soundPauseTakesAllSourcesOfItsObject)
{
    audio.SetSound(false);
    Object &object = Object::make("Gong");
    auto &one = object.add<AudioSource>(), &two = object.add<AudioSource>();
    auto &pause = object.add<SoundPause>();
    EXPECT_FALSE(one.enabled() || two.enabled());
    audio.SetSound(true);
    pause.SetGameAudio();
    EXPECT_TRUE(one.enabled() && two.enabled());
}

TEST(SoundPause, leavesSoundsOnBeforeAnythingElseWasHeard)
{
    Object &object = Object::make("Gong");
    const auto &source = object.add<AudioSource>();
    object.add<SoundPause>();
    EXPECT_TRUE(source.enabled());
}
