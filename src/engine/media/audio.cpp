#include "engine/media/audio.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/time.h"
#include "engine/media/clip.h"
#include "engine/world/shown_list.h"
#include <SDL2/SDL.h>
#include <atomic>
#include <bit>
#include <mutex>
#include <span>

COMPONENT(AudioSource)

static SDL_AudioDeviceID device = 0;
static std::atomic<bool> isHushed = false;

// How a clip sounds this time: no stroke is like the last one. That is counted and not drawn, since a fight's
// chance knows nothing of what is heard.
struct Take {
    std::shared_ptr<const SoundClip> clip;
    float pitch = 1, volume = 1;

    static Take next(const std::string &name)
    {
        static std::map<std::string, size_t> played;
        const size_t number = played[name]++;
        // By such steps those that follow each other never come close.
        const auto spread = [number](double step) { return float(std::fmod(double(number) * step, 1)); };
        const auto clip = SoundClip::named(name, number);
        if (clip->isTune || clip->isWhole)
            return {clip};
        return {clip, 0.96f + 0.08f * spread(0.618), 0.8f + 0.2f * spread(0.755)};
    }
};

// A clip that sounds until its source drops it. The game only writes down what it wants, and never
// waits for the device, which asks for the next moments from a thread of its own.
class SoundVoice {
public:
    static std::shared_ptr<SoundVoice> start(const std::string &name, bool loop)
    {
        if (!device || (isHushed && !loop)) // nobody wants to hear it later
            return nullptr;
        const auto voice = std::make_shared<SoundVoice>(Take::next(name), loop);
        const std::lock_guard lock(guard);
        std::erase_if(sounding, [](const auto &each) { return each->isGone(); });
        sounding.push_back(voice);
        return voice;
    }
    SoundVoice(const Take &take, bool loop) : performance(take.clip, loop, take.pitch), loudness(take.volume)
    {
    }

    void setVolume(float volume, float side)
    {
        constexpr float furthest = 0.8f; // the other ear hears a little of it
        left = loudness * clamp(volume, 0, 1) * (1 - clamp(side, 0, 1) * furthest);
        right = loudness * clamp(volume, 0, 1) * (1 + clamp(side, -1, 0) * furthest);
    }
    std::atomic<bool> isPaused = false, isDropped = false;
    std::atomic<float> heat = 0;

    static void mixAll(void *, uint8_t *bytes, int size)
    {
        std::fill(bytes, bytes + size, uint8_t(0));
        const std::span samples(reinterpret_cast<float *>(bytes), size_t(size) / sizeof(float));
        std::vector<std::shared_ptr<SoundVoice>> now;
        {
            const std::lock_guard lock(guard);
            now = sounding;
        }
        for (const auto &voice : now)
            voice->mixInto(samples);
        for (float &sample : samples)
            sample = std::tanh(sample); // a loud moment bends, and does not crack
    }

    static int count()
    {
        const std::lock_guard lock(guard);
        return int(std::ranges::count_if(sounding, [](const auto &voice) { return !voice->falls(); }));
    }

private:
    bool falls() const { return isPaused || isDropped || isHushed; }
    bool isGone() const { return isDropped && height == 0; }
    void mixInto(std::span<float> samples);

    static inline std::mutex guard; // of the list
    static inline auto &sounding =
        *new std::vector<std::shared_ptr<SoundVoice>>; // sources may end after all else
    SoundPerformance performance;
    const float loudness;
    std::atomic<float> left = 1, right = 1;
    std::atomic<float> height = 1; // 0: silent, and its clip waits
    std::optional<Vec2> last;      // volumes at the end of the last moments
};

// What stops in the middle of a wave cracks, so it falls in some milliseconds, and volumes slide.
void SoundVoice::mixInto(std::span<float> samples)
{
    constexpr float step = 1 / (0.008f * SamplesPerSecond);
    const float change = falls() ? -step : step;
    const Vec2 wanted{left, right};
    float now = height;
    if (now == 0 && change < 0)
        return;
    static std::vector<float> alone;
    alone.assign(samples.size(), 0);
    performance.setHeat(heat);
    performance.mixInto(alone);
    Vec2 volume = last.value_or(wanted);
    const Vec2 slide = (wanted - volume) * (2 / float(samples.size()));
    for (size_t i = 0; i < samples.size(); i += 2) {
        now = clamp(now + change, 0, 1);
        volume += slide;
        samples[i] += alone[i] * volume.x * now;
        samples[i + 1] += alone[i + 1] * volume.y * now;
    }
    height = now;
    last = wanted;
}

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
    const bool hasServer = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
    if (hasServer)
        device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (device) {
        SDL_PauseAudioDevice(device, 0);
        return true;
    }
    Log::warning(std::string("no sound: ") + SDL_GetError());
    if (hasServer) // the next try looks for another one
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
}

void Audio::close()
{
    if (const SDL_AudioDeviceID open = std::exchange(device, 0)) {
        SDL_CloseAudioDevice(open);
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
}

// When the sound server has restarted, what sounds goes on with the next device. A try may hold a frame up,
// so each waits for twice as long as the one before.
static void replaceLostDevice()
{
    constexpr int sometimes = 128;
    static unsigned sinceLost = 0; // 0: it isn't
    if (Time::frame % sometimes != 0)
        return;
    if (device && SDL_GetAudioDeviceStatus(device) == SDL_AUDIO_STOPPED) {
        Audio::close();
        sinceLost = 1;
    }
    if (sinceLost > 0 && std::has_single_bit(sinceLost++) && Audio::open())
        sinceLost = 0;
}

int Audio::sounding()
{
    return SoundVoice::count();
}

void Audio::hush(bool isSilent)
{
    isHushed = isSilent;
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

bool AudioSource::ringsOut() const
{
    const auto score = SoundClip::named(clip);
    return score->strokes.empty() || samplesIn(position()) > score->strokes.back().at;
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
    if (const auto ended = std::exchange(voice, nullptr))
        ended->isDropped = true;
}

void AudioSource::pause()
{
    if (state != Playing)
        return;
    state = Paused;
    if (voice)
        voice->isPaused = true;
}

void AudioSource::resume()
{
    if (state != Paused)
        return;
    state = Playing;
    if (voice)
        voice->isPaused = false;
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
    if (!voice)
        return;
    voice->setVolume(volume * Audio::volume, side);
    voice->heat = heat;
}

// Sound goes on in real time, also while game time stands still.
void stepAudio()
{
    replaceLostDevice();
    if (isHushed)
        return;
    sources.each([](AudioSource &source) {
        if (source.state == AudioSource::Playing)
            source.at += Time::unscaledDelta;
        source.step();
    });
}
static const Loop::Turn audioTurn(Loop::Screen, stepAudio);
