#pragma once
#include "engine/media/synth.h"
#include <memory>
#include <span>
#include <string>

// A sound, as the notes that it is made of. Their samples are made when they are first heard, by the device's
// thread: a tune of a minute costs the game no frame, and little memory.
struct SoundClip {
    struct Note {
        Timbre timbre;
        float pitch = 0, seconds = 0;
        std::vector<float> samples;
    };
    struct Stroke {
        size_t at = 0; // in samples
        std::shared_ptr<Note> note;
        float left = 1, right = 1;
    };
    std::vector<Stroke> strokes;
    size_t size = 0; // in samples

    float length() const { return float(size) / SamplesPerSecond; }
    // Adds what it has from a sample on, left and right in turn. Notes ring on beyond its end.
    void mixInto(std::span<float> sides, size_t from, float volume) const;

    // sounds/NAME.wav, or a sound of the scores in that folder (docs/sounds.md). Any other name is an error
    // in the log, and silent.
    static const SoundClip &named(const std::string &name);
};
