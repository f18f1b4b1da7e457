/*
 * Makes the samples of a note: a wave goes through two low-pass filters in a row and is then
 * scaled by the note's strength. next() cuts the request into short parts, and nextPart() works
 * out pitch and filter once for each. Position, phase, filter values and noise state stay in the
 * note, so it can be drawn piece by piece.
 */
#include "engine/media/synth.h"
#include "engine/math/vector.h"
#include <algorithm>

float lengthOfNote(const Timbre &timbre, float seconds)
{
    // Both the score reader and SoundingNote measure with this, so they agree on the end. With the
    // default timbre a note of 1 s lasts 0.254 s, or 1.254 s if it holds.
    return timbre.attack + (timbre.holds ? seconds : 0) + timbre.ring;
}

// The sine after so many turns, to a thousandth.
static float tone(double turns)
{
    // Two parabolas make the bow, and the last line bends them towards a sine: after an eighth of
    // a turn the bow is 0.75 and the result 0.708, where the sine has 0.707.
    const float half = float(turns - double(int64_t(turns))) * 2 - 1;
    const float bow = 4 * half * (std::abs(half) - 1);
    return bow * (0.775f + 0.225f * std::abs(bow));
}

// Taken from a wave that jumps at the end of each turn. Such a jump would ring in tones that belong to no
// note.
static float edge(float part, float turn)
{
    // `turn` is the share of a turn that one sample takes, so only the samples right beside the
    // jump are changed. At 441 Hz that is about 2 in 100.
    if (part < turn)
        return 2 * part / turn - (part / turn) * (part / turn) - 1;
    if (part > 1 - turn)
        return 2 * (part - 1) / turn + ((part - 1) / turn) * ((part - 1) / turn) + 1;
    return 0;
}

// Upper tones fade sooner than the lowest, as they do in strings and bells.
template<Timbre::Wave Wave> static float waveAt(double turns, float turn, float strength, uint32_t &noise)
{
    const float part = float(turns - double(int64_t(turns)));
    switch (Wave) {
    case Timbre::Wave::Sine:
        return tone(turns);
    case Timbre::Wave::Soft:
        // At strength 0.5 the second tone has a share of 0.15 and the third, which fades with the
        // square, 0.035.
        return 0.75f * tone(turns) + strength * (0.3f * tone(turns * 2) + 0.14f * strength * tone(turns * 3));
    case Timbre::Wave::Saw:
        return part * 2 - 1 - edge(part, turn);
    case Timbre::Wave::Square:
        // The square jumps up at 0 and down at 0.5, so the second edge is subtracted, with the
        // part moved by half a turn but kept within 0 to 1.
        return part < 0.5f ? 0.7f * (1 + edge(part, turn) - edge(part + 0.5f, turn))
                           : 0.7f * (edge(part, turn) - edge(part - 0.5f, turn) - 1);
    case Timbre::Wave::Bell:
        // These tones are no whole multiples of the lowest, which gives the metallic sound.
        return 0.7f * tone(turns) +
               strength * (0.3f * tone(turns * 2.76) + 0.15f * strength * tone(turns * 5.4));
    case Timbre::Wave::Noise:
        noise = noise * 1664525 + 1013904223;
        return float(int32_t(noise)) / 1.5e9f;
    }
    return 0;
}

SoundingNote::SoundingNote(const Timbre &played, float pitch, float shift, float seconds, uint32_t seed)
    : timbre(played), pitch(pitch * shift), length(lengthOfNote(timbre, seconds)), end(samplesIn(length)),
      noise(seed)
{
    // Noise has no pitch, so only its filter can make it higher. A `dull` of 0 stays 0 and keeps
    // its meaning.
    timbre.bright *= shift;
    timbre.dull *= shift;
}

float SoundingNote::strengthAt(float time) const
{
    // Stays 1 until the ring begins. The cube makes it fall fast at first: halfway through, 0.125
    // is left.
    const float left = clamp((length - time) / timbre.ring, 0, 1);
    return std::min(1.f, time / timbre.attack) * left * left * left;
}

size_t SoundingNote::next(std::span<float> samples)
{
    constexpr size_t part = 16; // in which pitch and brightness stay the same
    // `at` never passes `end`, so the difference cannot wrap, and a note that is over gives 0
    // samples.
    const size_t count = std::min(samples.size(), end - at);
    for (size_t i = 0; i < count; i += part)
        nextPart(samples.subspan(i, std::min(part, count - i)));
    return count;
}

void SoundingNote::nextPart(std::span<float> samples)
{
    const float time = float(at) / SamplesPerSecond, done = time / length;
    // Moved on before the strength is asked for again below, which then gives that at the part's
    // end.
    at += samples.size();
    const float waver =
        timbre.vibrato > 0 ? timbre.vibrato * std::min(1.f, time * 3) * std::sin(time * 33) : 0;
    // The glide starts fast and slows down: halfway through the note, three quarters of it are
    // done, so a glide of 2 stands at 1.75 times the pitch.
    const double turn = pitch * (std::lerp(1.f, timbre.glide, done * (2 - done)) + waver) / SamplesPerSecond;
    const float limit = std::lerp(timbre.bright, timbre.dull > 0 ? timbre.dull : timbre.bright, done);
    // The share of the difference that a filter takes over with each sample: 0.63 for a limit of
    // 12000 Hz.
    const float passes = limit / (limit + SamplesPerSecond / (2 * Pi));
    float strength = strengthAt(time);
    // Strength moves in a straight line within the part, as steps between parts would be heard as
    // crackle.
    const float change = (strengthAt(float(at) / SamplesPerSecond) - strength) / float(samples.size());

    // The wave is a template argument, so it is chosen once for a part and not for each sample.
    const auto play = [&]<Timbre::Wave Wave>() {
        for (float &sample : samples) {
            turns += turn;
            once += (waveAt<Wave>(turns, float(turn), strength, noise) - once) * passes;
            twice += (once - twice) * passes;
            sample = twice * strength;
            strength += change;
        }
    };
    switch (timbre.wave) {
    case Timbre::Wave::Sine:
        return play.operator()<Timbre::Wave::Sine>();
    case Timbre::Wave::Soft:
        return play.operator()<Timbre::Wave::Soft>();
    case Timbre::Wave::Saw:
        return play.operator()<Timbre::Wave::Saw>();
    case Timbre::Wave::Square:
        return play.operator()<Timbre::Wave::Square>();
    case Timbre::Wave::Bell:
        return play.operator()<Timbre::Wave::Bell>();
    case Timbre::Wave::Noise:
        return play.operator()<Timbre::Wave::Noise>();
    }
}
