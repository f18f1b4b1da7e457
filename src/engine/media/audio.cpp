#include "engine/media/audio.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/time.h"
#include "engine/media/clip.h"
#include "engine/world/shown_list.h"
#include <SDL2/SDL_mixer.h>

COMPONENT(AudioSource)

static bool isOpen = false;

// A clip that sounds on a channel of the device, for as long as someone holds it.
class Voice {
public:
    static std::shared_ptr<Voice> start(const std::string &name, bool loop)
    {
        if (!isOpen)
            return nullptr;
        auto voice = std::make_shared<Voice>();
        voice->clip = Clip::named(name, loop);
        auto *bytes = reinterpret_cast<uint8_t *>(const_cast<int16_t *>(voice->clip->samples.data()));
        voice->chunk.reset(Mix_QuickLoad_RAW(bytes, uint32_t(voice->clip->samples.size() * sizeof(int16_t))));
        voice->channel = Mix_PlayChannel(-1, voice->chunk.get(), loop ? -1 : 0);
        return voice->channel < 0 ? nullptr : voice;
    }
    ~Voice()
    {
        if (isMine())
            Mix_HaltChannel(channel);
    }
    void pause(bool paused)
    {
        if (isMine())
            paused ? Mix_Pause(channel) : Mix_Resume(channel);
    }
    void setVolume(float volume)
    {
        if (isMine())
            Mix_Volume(channel, int(clamp(volume, 0, 1) * MIX_MAX_VOLUME));
    }

private:
    // The channel may play for someone else since the clip has ended.
    bool isMine() const { return isOpen && channel >= 0 && Mix_GetChunk(channel) == chunk.get(); }

    std::shared_ptr<const Clip> clip;
    std::unique_ptr<Mix_Chunk, void (*)(Mix_Chunk *)> chunk{nullptr, Mix_FreeChunk};
    int channel = -1;
};

bool Audio::open()
{
    if (isOpen)
        return true;
    isOpen = Mix_OpenAudio(Clip::Rate, AUDIO_S16SYS, 2, 1024) == 0;
    if (isOpen)
        Mix_AllocateChannels(32);
    else
        Log::warning(std::string("no sound: ") + Mix_GetError());
    return isOpen;
}

void Audio::close()
{
    if (std::exchange(isOpen, false))
        Mix_CloseAudio();
}

// --- Sources

static ShownList<AudioSource> sources;

void AudioSource::shown()
{
    sources.join(*this);
    if (playsAtOnce)
        play();
}

void AudioSource::hidden()
{
    sources.leave(*this);
    stop();
}

float AudioSource::length() const
{
    return clip.empty() ? 0 : Clip::named(clip, loop)->length();
}

void AudioSource::play()
{
    stop();
    if (clip.empty() || !isShown())
        return;
    state = Playing;
    voice = Voice::start(clip, loop);
    step();
}

void AudioSource::stop()
{
    state = Silent;
    at = 0;
    voice = nullptr;
}

void AudioSource::pause()
{
    if (state != Playing)
        return;
    state = Paused;
    if (voice)
        voice->pause(true);
}

void AudioSource::resume()
{
    if (state != Paused)
        return;
    state = Playing;
    if (voice)
        voice->pause(false);
}

void AudioSource::step()
{
    if (state != Playing)
        return;
    const double end = length();
    if (at >= end && !loop)
        return stop();
    if (at >= end)
        at -= end;
    if (voice)
        voice->setVolume(volume * Audio::volume);
}

// Sound goes on in real time, also while game time stands still.
void stepAudio()
{
    sources.each([](AudioSource &source) {
        if (source.state == AudioSource::Playing)
            source.at += Time::unscaledDelta;
        source.step();
    });
}
static const Loop::Turn audioTurn(Loop::Screen, stepAudio);
