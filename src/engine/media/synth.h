// Makes the sound of one note.
#pragma once
#include <cstddef>
#include <cstdint>
#include <span>

inline constexpr int SamplesPerSecond = 44100;
constexpr size_t samplesIn(float seconds)
{
    return size_t(seconds * SamplesPerSecond);
}

struct Timbre {
    enum class Wave { Sine, Soft, Saw, Square, Bell, Noise };

    Wave wave = Wave::Sine;
    float attack = 0.004f; // seconds until it is at its loudest
    float ring = 0.25f;    // seconds in which it dies away
    bool holds = false;    // it begins to die away only at the end of its note
    float glide = 1;       // its last pitch, as a multiple of the first
    float bright = 12000,
          dull = 0; // the highest tones that pass, at its beginning and at its end (0: the same)
    float vibrato = 0;
    float echo = 0; // how much of it comes back
};

float lengthOfNote(const Timbre &timbre, float seconds);

// A note while it sounds. Its samples are made as they are heard: those of a tune would take 50 MB.
class SoundingNote {
public:
    // `shift` takes all of its tones higher, those of noise too.
    SoundingNote(const Timbre &timbre, float pitch, float shift, float seconds, uint32_t seed);
    size_t next(std::span<float> samples); // fills them, as long as it lasts, and tells how many
    bool isOver() const { return at >= end; }
    float echo() const { return timbre.echo; }

private:
    void nextPart(std::span<float> samples);
    float strengthAt(float time) const;

    Timbre timbre;
    float pitch, length; // in seconds
    size_t at = 0, end;
    double turns = 0;
    float once = 0, twice = 0; // filtered
    uint32_t noise;
};
