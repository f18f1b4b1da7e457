#include "engine/media/clip.h"
#include "engine/core/mistakes.h"
#include "engine/core/resources.h"
#include "engine/media/score.h"
#include <SDL2/SDL_audio.h>

// Left and right in turn.
static std::vector<float> readWave(const std::string &file)
{
    SDL_AudioSpec spec;
    uint8_t *bytes = nullptr;
    uint32_t size = 0;
    if (!SDL_LoadWAV_RW(SDL_RWFromConstMem(file.data(), int(file.size())), 1, &spec, &bytes, &size))
        return {};
    std::vector<float> sides;
    if (SDL_AudioStream *stream =
            SDL_NewAudioStream(spec.format, spec.channels, spec.freq, AUDIO_F32SYS, 2, SamplesPerSecond)) {
        SDL_AudioStreamPut(stream, bytes, int(size));
        SDL_AudioStreamFlush(stream);
        sides.resize(size_t(SDL_AudioStreamAvailable(stream)) / sizeof(float));
        SDL_AudioStreamGet(stream, sides.data(), int(sides.size() * sizeof(float)));
        SDL_FreeAudioStream(stream);
    }
    SDL_FreeWAV(bytes);
    return sides;
}

// One long note for each side.
static std::optional<SoundClip> readRecording(const std::string &path)
{
    const std::vector<float> sides = readWave(Resources::text(path).value_or(""));
    if (sides.empty())
        return {};
    const auto left = std::make_shared<SoundClip::Note>(), right = std::make_shared<SoundClip::Note>();
    for (size_t i = 0; i < sides.size(); ++i)
        (i % 2 ? right : left)->samples.push_back(sides[i]);
    return SoundClip{{{0, left, 1, 0}, {0, right, 0, 1}}, sides.size() / 2};
}

const SoundClip &SoundClip::named(const std::string &name)
{
    static auto &known = *new std::map<std::string, SoundClip>; // the device may ask after all else has ended
    if (const auto found = known.find(name); found != known.end())
        return found->second;
    const std::string path = "sounds/" + name + ".wav";
    const std::optional<SoundClip> clip = Resources::has(path) ? readRecording(path) : readScore(name);
    if (!clip)
        Mistakes::report("no sound is named " + name);
    return known[name] = clip.value_or(SoundClip{{}, SamplesPerSecond / 4});
}

void SoundClip::mixInto(std::span<float> sides, size_t from, float volume) const
{
    const size_t until = from + sides.size() / 2;
    for (const Stroke &stroke : strokes) {
        if (stroke.at >= until)
            continue;
        Note &note = *stroke.note;
        if (note.samples.empty())
            note.samples = synthesise(note.timbre, note.pitch, note.seconds);
        const size_t end = std::min(until, stroke.at + note.samples.size());
        for (size_t i = std::max(from, stroke.at); i < end; ++i) {
            const float sample = note.samples[i - stroke.at] * volume;
            sides[2 * (i - from)] += sample * stroke.left;
            sides[2 * (i - from) + 1] += sample * stroke.right;
        }
    }
}
