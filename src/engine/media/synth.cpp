#include "engine/media/synth.h"
#include "engine/math/vector.h"

static constexpr float echoDelays[] = {0.083f, 0.171f, 0.293f, 0.431f};

static float dryLength(const Timbre &timbre, float seconds)
{
    return timbre.attack + (timbre.holds ? seconds : 0) + timbre.ring;
}

float lengthOfNote(const Timbre &timbre, float seconds)
{
    return dryLength(timbre, seconds) + (timbre.echo > 0 ? *std::rbegin(echoDelays) : 0);
}

// Upper tones fade sooner than the lowest, as they do in strings and bells.
static float waveAt(Timbre::Wave wave, double turns, float strength, uint32_t &noise)
{
    const auto tone = [turns](double multiple) {
        return std::sin(2 * Pi * float(std::fmod(turns * multiple, 1)));
    };
    switch (wave) {
    case Timbre::Wave::Sine:
        return tone(1);
    case Timbre::Wave::Soft:
        return 0.75f * tone(1) + strength * (0.3f * tone(2) + 0.14f * strength * tone(3));
    case Timbre::Wave::Saw:
        return float(std::fmod(turns, 1)) * 2 - 1;
    case Timbre::Wave::Square:
        return std::fmod(turns, 1) < 0.5 ? 0.7f : -0.7f;
    case Timbre::Wave::Bell:
        return 0.7f * tone(1) + strength * (0.3f * tone(2.76) + 0.15f * strength * tone(5.4));
    case Timbre::Wave::Noise:
        noise = noise * 1664525 + 1013904223;
        return float(int32_t(noise)) / 1.5e9f;
    }
    return 0;
}

SoundingNote::SoundingNote(const Timbre &timbre, float pitch, float seconds)
    : timbre(timbre), pitch(pitch), length(dryLength(timbre, seconds)), dryEnd(samplesIn(length)),
      end(samplesIn(lengthOfNote(timbre, seconds))),
      past(timbre.echo > 0 ? samplesIn(*std::rbegin(echoDelays)) : 0)
{
}

float SoundingNote::nextDry()
{
    const float time = float(at) / SamplesPerSecond, done = time / length;
    const float left = std::min(1.f, (length - time) / timbre.ring);
    const float strength = std::min(1.f, time / timbre.attack) * left * left * left;
    const float waver =
        timbre.vibrato > 0 ? timbre.vibrato * std::min(1.f, time * 3) * std::sin(time * 33) : 0;
    turns += pitch * (std::lerp(1.f, timbre.glide, done * (2 - done)) + waver) / SamplesPerSecond;

    const float limit = std::lerp(timbre.bright, timbre.dull > 0 ? timbre.dull : timbre.bright, done);
    const float passes = limit / (limit + SamplesPerSecond / (2 * Pi));
    once += (waveAt(timbre.wave, turns, strength, noise) - once) * passes;
    twice += (once - twice) * passes;
    return twice * strength;
}

float SoundingNote::next()
{
    const float dry = at < dryEnd ? nextDry() : 0;
    float sample = dry, share = timbre.echo;
    if (!past.empty()) {
        for (const float delay : echoDelays) {
            sample += past[(at + past.size() - samplesIn(delay)) % past.size()] * share;
            share *= 0.6f;
        }
        past[at % past.size()] = dry;
    }
    ++at;
    return sample;
}
