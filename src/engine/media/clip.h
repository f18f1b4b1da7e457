#pragma once
#include "engine/media/synth.h"
#include <memory>
#include <span>
#include <string>

// A sound, as the notes that it is made of.
struct SoundClip {
    struct Stroke {
        size_t at = 0; // in samples
        std::shared_ptr<const Timbre> timbre;
        float pitch = 0, seconds = 0, left = 1, right = 1;
    };
    std::vector<Stroke> strokes; // in their order
    size_t size = 0;             // in samples
    bool isWhole = false;        // nothing may break it off

    float length() const { return float(size) / SamplesPerSecond; }

    // A sound of the scores in sounds/ (docs/sounds.md). Any other name is an error in the log, and silent.
    static std::shared_ptr<const SoundClip> named(const std::string &name);
};

// A clip as it is heard, from its beginning. When it repeats, its end rings on in its beginning.
class SoundPerformance {
public:
    SoundPerformance(const std::string &name, bool repeats)
        : clip(SoundClip::named(name)), repeats(repeats && clip->size > 0)
    {
    }
    void mixInto(std::span<float> sides); // adds its next moments, the two in turn

private:
    struct Ringing {
        SoundingNote note;
        float left, right;
    };
    void mixPart(std::span<float> sides);

    std::shared_ptr<const SoundClip> clip;
    bool repeats;
    size_t at = 0, nextStroke = 0;
    std::vector<Ringing> ringing;
};
