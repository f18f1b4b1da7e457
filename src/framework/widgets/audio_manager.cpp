/*
 * Plays button sounds, celebration jingles and background music under the player's two saved
 * switches. PlayButton takes both kinds of sound; a jingle waits in nextCelebration until
 * celebrate, which also runs in each frame, can start it. Music has two players: startMusic loads
 * the first, and the second takes over while it is enabled, until StopSecondBGM hands back. While
 * a jingle sounds, frame turns the music down.
 */
#include "framework/widgets/audio_manager.h"
#include "engine/core/draws.h"
#include "engine/core/mistakes.h"
#include "engine/core/time.h"
#include "engine/media/audio.h"
#include "engine/media/clip.h"
#include "engine/store/preferences.h"
#include "engine/text/numbers.h"
#include "framework/core/m_debug.h"

COMPONENT(AudioManager)
COMPONENT(SoundPause)
COMPONENT(BypassAudioManager)
COMPONENT(BypassAudioSource)

static const std::string names[] = {
    "",         "按钮点击",    "返回取消",      "UI界面",         "MainBgm2",     "MainBgm3",
    "MainBgm4", "卡沃界面BGM", "背包卡牌UIBgm", "PVP准备界面BGM", "战斗准备场景", "BOSS出场音效",
    "boss战1",  "主界面开场",  "渊魔兽战",      "弗兰场景",
};
static_assert(std::size(names) == size_t(AudioName::弗兰场景) + 1);

const std::string &toText(AudioName name)
{
    // The enum's value is the index, so the names must keep the order of AudioName.
    return names[int(name)];
}

static constexpr AudioName mainBGMList[] = {AudioName::UI界面, AudioName::MainBgm2, AudioName::MainBgm3,
                                            AudioName::MainBgm4};

static bool isMenuTrack(const std::string &clip)
{
    return std::any_of(std::begin(mainBGMList), std::end(mainBGMList),
                       [&](AudioName name) { return toText(name) == clip; });
}

// --- The player's switches

static bool readSwitch(const char *key)
{
    // A missing or unreadable setting counts as on.
    return toBool(preferences().getString(key, "True")).value_or(true);
}
static void saveSwitch(const char *key, bool isOn)
{
    preferences().setString(key, isOn ? "True" : "False");
    preferences().save();
}

void AudioManager::created()
{
    SoundControl = readSwitch("SoundControl");
    MusicControl = readSwitch("MusicControl");
    // One that no scene has set up still plays.
    for (Ref<AudioSource> *player : {&SpeakPlayer, &ButtonPalyer, &BGMusicPalyer, &secondAudio})
        if (!*player)
            *player = object().add<AudioSource>();
    BGMusicPalyer->loop = secondAudio->loop = true;
    // Whether this player is enabled tells whose turn it is; holdMusic and StopSecondBGM go by
    // that.
    secondAudio->setEnabled(false);
}

void AudioManager::SetSound(bool isOn)
{
    MDebug::Log("音效", isOn);
    // Looked at when a sound starts, so one that is already playing runs on.
    SoundControl = isOn;
    saveSwitch("SoundControl", isOn);
}

void AudioManager::SetMusic(bool isOn)
{
    MDebug::Log("音乐", isOn);
    MusicControl = isOn;
    // Needs the new MusicControl: when off it stops both players, when on it starts the one whose
    // turn it is.
    holdMusic(false);
    saveSwitch("MusicControl", isOn);
}

void AudioManager::holdMusic(bool isHeld)
{
    if (isHeld || !MusicControl) {
        BGMusicPalyer->stop();
        secondAudio->stop();
    } else if (secondAudio->enabled()) {
        secondAudio->play();
    } else if (!BGMusicPalyer->isPlaying() && BGMusicPalyer->loop) {
        // Only looping music is started again, so a roar that has ended is not repeated when the
        // hold is over.
        BGMusicPalyer->play();
    }
}

// --- Sounds

bool AudioManager::hasClip(const std::string &name) const
{
    const bool isListed = std::ranges::count(Sounds, name) > 0;
    // An empty name is refused quietly, unlike an unknown one.
    if (!isListed && !name.empty())
        Mistakes::report("no sound is listed as " + name);
    return isListed;
}

void AudioManager::PlayButton(const std::string &name)
{
    if (!hasClip(name))
        return;
    if (SoundClip::named(name)->isWhole) {
        // There is room for one waiting jingle; a later name replaces it.
        nextCelebration = name;
        return celebrate();
    }
    ButtonPalyer->clip = name;
    ButtonPalyer->side = 0;
    if (SoundControl)
        ButtonPalyer->play();
}

// One at a time: the next begins when the last one only rings on, and ten pieces of loot are one jingle.
void AudioManager::celebrate()
{
    const auto isOver = [](const Ref<AudioSource> &each) { return !each->isPlaying(); };
    const auto isNext = [this](const Ref<AudioSource> &each) {
        return SoundClip::named(each->clip) == SoundClip::named(nextCelebration);
    };
    for (const Ref<AudioSource> &over : celebrations)
        if (isOver(over))
            over->destroyNow();
    // The destroyed players now compare equal to nullptr and must be gone before back() is asked.
    std::erase(celebrations, nullptr);
    // The name is kept here, so the following frames try again until the last jingle only rings
    // on.
    if (nextCelebration.empty() || (!celebrations.empty() && !celebrations.back()->ringsOut()))
        return;
    // Of ten equal calls the first starts the jingle and the others leave its name waiting. When
    // the jingle rings out, its clip is still in the list, so the waiting one is dropped.
    if (SoundControl && std::ranges::none_of(celebrations, isNext)) {
        AudioSource &player = *celebrations.emplace_back(object().add<AudioSource>());
        player.clip = nextCelebration;
        player.play();
    }
    // Cleared even if nothing was started: with the sound off a jingle is dropped, not saved for
    // later.
    nextCelebration.clear();
}

void AudioManager::frame()
{
    celebrate();
    const bool stepsBack = !celebrations.empty() && !celebrations.back()->ringsOut();
    // Down to half at 5 a second takes 0.1 seconds, back up at 1 a second takes 0.5. Unscaled time
    // keeps the fade independent of the game's speed, and the clamp keeps it from overshooting.
    const float wanted = stepsBack ? 0.5f : 1, change = Time::unscaledDelta * (stepsBack ? 5 : 1);
    for (const Ref<AudioSource> &music : {BGMusicPalyer, secondAudio})
        music->volume += clamp(wanted - music->volume, -change, change);
}

void AudioManager::appPaused(bool isAway)
{
    Audio::hush(isAway);
}

void AudioManager::StopSpeak()
{
    SpeakPlayer->stop();
}

// --- Music

void AudioManager::startMusic(const std::string &clip)
{
    if (!hasClip(clip))
        return;
    BGMusicPalyer->clip = clip;
    BGMusicPalyer->heat = 0;
    BGMusicPalyer->loop =
        clip != toText(AudioName::BOSS出场音效); // he roars once, however long he is looked at
    secondAudio->setEnabled(false);
    // With the music off the clip is set all the same, so holdMusic can start a looping one when
    // the player switches it on.
    if (MusicControl)
        BGMusicPalyer->play();
}

void AudioManager::PlayMainBGM()
{
    const AudioName drawn = mainBGMList[Draws::below(0, int(std::size(mainBGMList)))];
    isPlayMainBgm = true;
    // Any menu track that is playing goes on; the drawn one is used only when none is.
    if (!BGMusicPalyer->isPlaying() || !isMenuTrack(BGMusicPalyer->clip))
        startMusic(toText(drawn));
}

void AudioManager::PlayBGM(const std::string &name)
{
    isPlayMainBgm = false;
    // Asking for the track that is playing does not start it over.
    if (!BGMusicPalyer->isPlaying() || BGMusicPalyer->clip != name)
        startMusic(name);
}

void AudioManager::StopBGM()
{
    BGMusicPalyer->stop();
    // Also ends the second player's turn, so a later StopSecondBGM does nothing.
    secondAudio->setEnabled(false);
}

void AudioManager::heatMusic(float heat)
{
    // Heat can only rise within a track; startMusic sets it back to 0.
    BGMusicPalyer->heat = std::max(BGMusicPalyer->heat, heat);
}

void AudioManager::PlaySecondBGM(AudioName name)
{
    if (!hasClip(toText(name)))
        return;
    // Has to be asked before the next line changes the clip it compares.
    const bool plays = secondAudio->isPlaying() && secondAudio->clip == toText(name);
    secondAudio->clip = toText(name);
    if (!MusicControl)
        return;
    secondAudio->setEnabled(true);
    // Paused and not stopped, so StopSecondBGM can go on from the same place.
    BGMusicPalyer->pause();
    if (!plays)
        secondAudio->play();
}

void AudioManager::StopSecondBGM()
{
    if (!secondAudio->enabled())
        return;
    secondAudio->setEnabled(false);
    // Music that is not paused by now is played instead of resumed.
    if (MusicControl)
        BGMusicPalyer->isPaused() ? BGMusicPalyer->resume() : BGMusicPalyer->play();
}

// --- Sources of other objects

void SoundPause::shown()
{
    // Collected once, and only when no sources were given; those added to the object later are not
    // found.
    if (Audio.empty())
        for (Component *component : object().allComponents())
            if (auto *source = component->as<AudioSource>())
                Audio.emplace_back(source);
    SetGameAudio();
}

void SoundPause::SetGameAudio()
{
    const bool isOn = AudioManager::Instance().SoundControl; // which reads it when it is made
    for (const Ref<AudioSource> &source : Audio)
        source->setEnabled(isOn);
}

void BypassAudioManager::created()
{
    Instance = this;
    LoadClipByIOS();
}

void BypassAudioManager::LoadClipByIOS()
{
    // Assigns the whole list, so calling it again would drop the names LoadClip has added.
    soundtoids = {"guaiwu-ptgj", "guaiwu-jshugj", "guaiwu-qiu"};
}

// The engine reads a clip when it is first played.
void BypassAudioManager::LoadClip(const std::string &fileName)
{
    if (!std::ranges::count(soundtoids, fileName))
        soundtoids.push_back(fileName);
}
