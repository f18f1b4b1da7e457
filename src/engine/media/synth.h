// Makes the sound of one note.
#pragma once
#include <vector>

inline constexpr int SamplesPerSecond = 44100;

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

std::vector<float> synthesise(const Timbre &timbre, float pitch, float seconds);
float lengthOfNote(const Timbre &timbre, float seconds); // with all that rings on
