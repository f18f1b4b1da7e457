#include "combat/core/rules/effect_audio_manager.h"
#include "engine/core/time.h"
#include "engine/media/audio.h"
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

void EffectAudioManager::PlaySound(const std::string &clip, float volume)
{
    const auto free = std::ranges::find_if(audios, isFree);
    AudioSource &source = free != audios.end() ? **free : *audios.emplace_back(object().add<AudioSource>());
    source.clip = clip;
    source.volume = volume;
    source.play();
}

void EffectAudioManager::play(const std::string &clip, float volume)
{
    if (Instance && !clip.empty())
        Instance->PlaySound(clip, volume);
}

void EffectAudioManager::frame()
{
    begun.clear();
    for (const Ref<AudioSource> &source : audios)
        if (!source->isPlaying() && !source->isPaused())
            source->clip.clear();

    // What a loud moment added goes again.
    constexpr size_t kept = 10;
    if (Time::frame % 100 != 0 || audios.size() <= kept)
        return;
    for (const Ref<AudioSource> &source : audios)
        if (isFree(source))
            source->destroyNow();
    std::erase(audios, nullptr);
}

void EffectSound::shown()
{
    const Ref<EffectAudioManager> &manager = EffectAudioManager::Instance;
    if (AudioManager::SoundControl && manager && manager->begun.insert(clip).second)
        manager->PlaySound(clip, volume);
}
