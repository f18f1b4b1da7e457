// The game's music and the sounds of its windows. One player has the screen's music; some screens lay a track
// of their own over it, and the music goes on where it was when they close. What answers a press breaks off
// the last answer; what celebrates (a `whole` sound) is heard to its end, while the music steps back.
#pragma once
#include "framework/core/single_mono.h"

class AudioSource;

// The clips bear these names.
enum class AudioName {
    None,
    按钮点击,
    返回取消,
    UI界面,
    MainBgm2,
    MainBgm3,
    MainBgm4,
    卡沃界面BGM,
    背包卡牌UIBgm,
    PVP准备界面BGM,
    战斗准备场景,
    BOSS出场音效,
    boss战1,
    主界面开场,
    渊魔兽战,
    弗兰场景,
};
const std::string &toText(AudioName name);

class AudioManager final : public SingleMono<AudioManager> {
public:
    static inline bool SoundControl = false; // the player's two switches
    static inline bool MusicControl = false;
    void SetSound(bool isOn);
    void SetMusic(bool isOn);
    void holdMusic(bool isHeld); // while something else has to be heard; the switch stays as it is

    void PlayButton(const std::string &name);
    void PlayButton(AudioName name) { PlayButton(toText(name)); }
    void PlaySpeak(const std::string &) {} // the heroes are silent
    void PlaySpeak(AudioName) {}
    void StopSpeak();

    void PlayMainBGM(); // one of the main menu's tracks; one that plays goes on
    void PlayBGM(const std::string &name);
    void PlayBGM(AudioName name) { PlayBGM(toText(name)); }
    void StopBGM();
    void heatMusic(float heat); // up to 1, for as long as this music plays
    void PlaySecondBGM(AudioName name);
    void StopSecondBGM();

    Ref<AudioSource> SpeakPlayer, ButtonPalyer, BGMusicPalyer;
    Ref<AudioSource> secondAudio;    // enabled while a second track is in use, also in silence
    std::vector<std::string> Sounds; // all clips
    bool isPlayMainBgm = false;

    void created() override;
    void frame() override;
    void appPaused(bool isAway) override;
    FIELDS(SpeakPlayer, ButtonPalyer, BGMusicPalyer, secondAudio, Sounds)
    OPERATIONS(SetSound, SetMusic)

private:
    bool hasClip(const std::string &name) const;
    void celebrate();
    void startMusic(const std::string &clip);

    std::vector<Ref<AudioSource>> celebrations; // the latest is the last
    std::string nextCelebration;
};

// Switches the sources of its object by the player's setting each time it is shown.
class SoundPause final : public Component {
public:
    std::vector<Ref<AudioSource>> Audio; // none: all of its object
    void SetGameAudio();
    void shown() override;
    FIELDS(Audio)
};

// The cries of monsters that are hit.
class BypassAudioManager final : public Component {
public:
    static inline Ref<BypassAudioManager> Instance;
    std::vector<std::string> soundtoids; // the clips that there are

    void LoadClipByIOS();                       // those of all monsters
    void LoadClip(const std::string &fileName); // spare: one more
    void created() override;
};

// Tells how something sounds; whoever plays it reads it here.
class BypassAudioSource final : public Component {
public:
    int streamid = 0;
    Ref<BypassAudioManager> m_bypassAudioManager;
    std::string m_audioFile;
    int m_priority = 1;
    float m_volume = 1, m_rate = 1;
    bool m_playOnAwake = false, m_loop = false;
    int m_soundId = -1;
    Ref<AudioSource> audio;
    Ref<SoundPause> soundpause;
    FIELDS(streamid, m_bypassAudioManager, m_audioFile, m_priority, m_volume, m_rate, m_playOnAwake, m_loop,
           m_soundId, audio, soundpause)
};
