#include "engine/media/audio.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/time.h"
#include "engine/media/clip.h"
#include "engine/world/shown_list.h"
#include <SDL2/SDL.h>
#include <span>

COMPONENT(AudioSource)

static SDL_AudioDeviceID device = 0;

// A clip that sounds for as long as someone holds it.
class SoundVoice {
public:
    static std::shared_ptr<SoundVoice> start(const std::string &name, bool loop)
    {
        return device ? std::make_shared<SoundVoice>(name, loop) : nullptr;
    }
    SoundVoice(const std::string &clip, bool loop) : performance(clip, loop)
    {
        const Lock lock;
        sounding.push_back(this);
    }
    ~SoundVoice()
    {
        const Lock lock;
        std::erase(sounding, this);
    }
    void pause(bool next)
    {
        const Lock lock;
        paused = next;
    }
    void setVolume(float volume, float side)
    {
        constexpr float furthest = 0.8f; // the other ear hears a little of it
        const Lock lock;
        left = clamp(volume, 0, 1) * (1 - clamp(side, 0, 1) * furthest);
        right = clamp(volume, 0, 1) * (1 + clamp(side, -1, 0) * furthest);
    }

    // The device asks for the next moments, from a thread of its own.
    static void mixAll(void *, uint8_t *bytes, int size)
    {
        std::fill(bytes, bytes + size, uint8_t(0));
        const std::span samples(reinterpret_cast<float *>(bytes), size_t(size) / sizeof(float));
        for (SoundVoice *voice : sounding)
            if (!voice->paused)
                voice->performance.mixInto(samples, voice->left, voice->right);
        for (float &sample : samples)
            sample = std::tanh(sample); // a loud moment bends, and does not crack
    }

    static int count()
    {
        const Lock lock;
        return int(std::ranges::count(sounding, false, &SoundVoice::paused));
    }

private:
    struct Lock {
        Lock() { SDL_LockAudioDevice(device); }
        ~Lock() { SDL_UnlockAudioDevice(device); }
    };

    static inline auto &sounding = *new std::vector<SoundVoice *>; // sources may end after all else
    SoundPerformance performance;
    float left = 1, right = 1;
    bool paused = false;
};

bool Audio::open()
{
    if (device)
        return true;
    SDL_AudioSpec wanted{};
    wanted.freq = SamplesPerSecond;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 1024;
    wanted.callback = SoundVoice::mixAll;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0)
        device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (device)
        SDL_PauseAudioDevice(device, 0);
    else
        Log::warning(std::string("no sound: ") + SDL_GetError());
    return device != 0;
}

void Audio::close()
{
    if (const SDL_AudioDeviceID open = std::exchange(device, 0)) {
        SDL_CloseAudioDevice(open);
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
}

// When the sound server has restarted, what sounds goes on with the next device.
static void replaceLostDevice()
{
    constexpr int sometimes = 128;
    static bool isLost = false;
    if (Time::frame % sometimes != 0)
        return;
    if (device && SDL_GetAudioDeviceStatus(device) == SDL_AUDIO_STOPPED) {
        Audio::close();
        isLost = true;
    }
    if (isLost)
        isLost = !Audio::open();
}

int Audio::sounding()
{
    return SoundVoice::count();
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
    return clip.empty() ? 0 : SoundClip::named(clip)->length();
}

void AudioSource::play()
{
    stop();
    if (clip.empty() || !isShown())
        return;
    state = Playing;
    voice = SoundVoice::start(clip, loop);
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
        voice->setVolume(volume * Audio::volume, side);
}

// Sound goes on in real time, also while game time stands still.
void stepAudio()
{
    replaceLostDevice();
    sources.each([](AudioSource &source) {
        if (source.state == AudioSource::Playing)
            source.at += Time::unscaledDelta;
        source.step();
    });
}
static const Loop::Turn audioTurn(Loop::Screen, stepAudio);
