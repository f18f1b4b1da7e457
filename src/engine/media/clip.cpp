#include "engine/media/clip.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/math/vector.h"
#include <SDL2/SDL_audio.h>
#include <map>

static bool readFile(const std::string &path, SoundClip &clip)
{
    const auto file = Resources::text(path);
    SDL_AudioSpec spec;
    uint8_t *bytes = nullptr;
    uint32_t size = 0;
    if (!file ||
        !SDL_LoadWAV_RW(SDL_RWFromConstMem(file->data(), int(file->size())), 1, &spec, &bytes, &size)) {
        Log::error(path + " is no sound");
        return false;
    }
    SDL_AudioStream *stream =
        SDL_NewAudioStream(spec.format, spec.channels, spec.freq, AUDIO_S16SYS, 2, SoundClip::Rate);
    if (stream) {
        SDL_AudioStreamPut(stream, bytes, int(size));
        SDL_AudioStreamFlush(stream);
        clip.samples.resize(size_t(SDL_AudioStreamAvailable(stream)) / sizeof(int16_t));
        SDL_AudioStreamGet(stream, clip.samples.data(), int(clip.samples.size() * sizeof(int16_t)));
        SDL_FreeAudioStream(stream);
    }
    SDL_FreeWAV(bytes);
    return stream;
}

// A plucked note: it begins softly, and its upper tones fade first.
static void pluck(SoundClip &clip, float from, float pitch, float seconds, float loudness)
{
    const size_t first = size_t(from * SoundClip::Rate), all = clip.samples.size() / 2;
    for (size_t i = 0, count = size_t(seconds * SoundClip::Rate); i < count; ++i) {
        const float t = float(i) / SoundClip::Rate, angle = 2 * Pi * pitch * t, rest = 1 - t / seconds;
        const float fade = std::min(1.f, t * 200) * rest * rest;
        const float wave =
            std::sin(angle) + 0.4f * rest * std::sin(2 * angle) + 0.15f * rest * rest * std::sin(3 * angle);
        const size_t at = (first + i) % all; // the end of a tune rings on in its beginning
        for (size_t side = 0; side < 2; ++side) {
            int16_t &sample = clip.samples[at * 2 + side];
            sample = int16_t(clamp(sample + wave * fade * loudness * 9000, -32000, 32000));
        }
    }
}

// Notes of a scale in which all sound well together, chosen by the name.
static SoundClip tone(const std::string &name, bool isTune)
{
    static constexpr int scale[] = {0, 2, 4, 7, 9, 12, 14, 16};
    uint32_t dice = 2166136261;
    for (const char letter : name)
        dice = (dice ^ uint8_t(letter)) * 16777619;
    const auto pitch = [&](float base) {
        dice = dice * 1664525 + 1013904223;
        return base * std::exp2(float(scale[dice >> 29]) / 12);
    };
    SoundClip clip;
    const float beat = 0.4f, seconds = isTune ? beat * 32 : 0.35f;
    clip.samples.resize(size_t(seconds * SoundClip::Rate) * 2);
    if (!isTune) {
        pluck(clip, 0, pitch(392), 0.3f, 1);
        return clip;
    }
    for (int i = 0; i < 32; ++i) {
        if (i % 8 == 0)
            pluck(clip, float(i) * beat, pitch(98), beat * 8, 0.6f);
        if (i % 2 == 0 || i % 8 == 5)
            pluck(clip, float(i) * beat, pitch(262), beat * 4, 0.35f);
    }
    return clip;
}

std::shared_ptr<const SoundClip> SoundClip::named(const std::string &name, bool isTune)
{
    static std::map<std::pair<std::string, bool>, std::shared_ptr<const SoundClip>> known;
    auto &found = known[{name, isTune}];
    if (found)
        return found;
    SoundClip clip;
    const std::string path = "sounds/" + name + ".wav";
    if (!Resources::has(path) || !readFile(path, clip))
        clip = tone(name, isTune);
    return found = std::make_shared<const SoundClip>(std::move(clip));
}
