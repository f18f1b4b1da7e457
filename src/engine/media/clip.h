#pragma once
#include "engine/media/synth.h"
#include <memory>
#include <span>
#include <string>
#include <vector>

// A sound, as the notes that it is made of.
struct SoundClip {
    struct Stroke {
        size_t at = 0; // in samples
        std::shared_ptr<const Timbre> timbre;
        float pitch = 0, seconds = 0, left = 1, right = 1;
        float heat = 0; // it is only heard in a tune that is as hot
    };
    std::vector<Stroke> strokes; // in their order
    size_t size = 0;             // in samples
    bool isTune = false;
    bool isWhole = false; // nothing may break it off
    bool hasEcho = false;

    float length() const { return float(size) / SamplesPerSecond; }

    // A sound of the scores in sounds/ (docs/sounds.md). Any other name is an error in the log, and silent.
    // Of one with variants each number is another, and all are equally long.
    static std::shared_ptr<const SoundClip> named(const std::string &name, size_t variant = 0);
};

// A clip as it is heard, from its beginning. When it repeats, its end rings on in its beginning.
class SoundPerformance {
public:
    explicit SoundPerformance(std::shared_ptr<const SoundClip> clip, bool repeats, float pitch = 1);
    void mixInto(std::span<float> sides); // adds its next moments, the two in turn

    // 0 to 1: a tune grows quicker, and further lines join in.
    void setHeat(float next) { heat = next; }

private:
    struct Ringing {
        SoundingNote note;
        float left, right;
    };
    void begin(std::span<float> sides);
    void mix(Ringing &ringing, std::span<float> sides, size_t from);
    void mixEchoes(std::span<float> sides);

    std::shared_ptr<const SoundClip> clip;
    bool repeats;
    float pitch, heat = 0;
    double at = 0; // in the score, in samples
    size_t nextStroke = 0;
    std::vector<Ringing> ringing;
    std::vector<float> past; // what comes back as echoes, both sides in turn, and round and round
    size_t now = 0;          // the place in it
};
