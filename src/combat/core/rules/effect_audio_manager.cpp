/*
 * Keeps a pool of audio sources and hands each new sound to one whose clip is empty. EffectSound
 * calls play when it is shown; that drops repeats within a frame and passes the rest to PlaySound.
 * Every frame the manager forgets which clips began and frees the sources that have finished.
 */
#include "combat/core/rules/effect_audio_manager.h"
#include "engine/core/time.h"
#include "engine/media/audio.h"
#include "engine/world/camera.h"
#include "framework/battle/game_manager.h"
#include "framework/widgets/audio_manager.h"

COMPONENT(EffectAudioManager)
COMPONENT(EffectSound)

static bool isFree(const Ref<AudioSource> &source)
{
    return source->clip.empty();
}

void EffectAudioManager::firstFrame()
{
    for (Component *component : object().allComponents())
        if (AudioSource *source = component->as<AudioSource>())
            audios.emplace_back(source);
    Instance = this;
}

static float sideOf(const Object &where)
{
    // The middle of the screen, 0.5, gives 0; 1/6 and 5/6 already give the full -1 and 1.
    const Camera *camera = Camera::main();
    // Most of it happens near the middle, so the ears are set wider apart than the screen is.
    return camera ? clamp(3 * camera->toViewport(where.position()).x - 1.5f, -1, 1) : 0;
}

void EffectAudioManager::PlaySound(const std::string &clip, float volume, float side)
{
    const auto free = std::ranges::find_if(audios, isFree);
    AudioSource &source = free != audios.end() ? **free : *audios.emplace_back(object().add<AudioSource>());
    source.clip = clip;
    source.volume = volume;
    source.side = side;
    source.play();
}

void EffectAudioManager::play(const std::string &clip, float volume, const Object &where)
{
    const bool isOn = AudioManager::SoundControl || GameManager::Instance().isTest;
    // The insert comes last, so a call that is refused does not mark its clip as begun.
    if (isOn && Instance && !clip.empty() && Instance->begun.insert(clip).second)
        Instance->PlaySound(clip, volume, sideOf(where));
}

void EffectAudioManager::frame()
{
    begun.clear();
    // A paused source keeps its clip, or PlaySound would take it for another sound.
    for (const Ref<AudioSource> &source : audios)
        if (!source->isPlaying() && !source->isPaused())
            source->clip.clear();

    // What a loud moment added goes again.
    constexpr size_t kept = 10;
    // Ten is where clearing starts, not what is left: of 14 sources with 12 free, 2 stay.
    if (Time::frame % 100 != 0 || audios.size() <= kept)
        return;
    for (const Ref<AudioSource> &source : audios)
        if (isFree(source))
            source->destroyNow();
    std::erase(audios, nullptr);
}

void EffectSound::shown()
{
    EffectAudioManager::play(clip, volume, object());
}
