#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// A sound, ready for the device.
struct SoundClip {
    static constexpr int Rate = 44100; // a second
    std::vector<int16_t> samples;      // left and right in turn
    float length() const { return float(samples.size() / 2) / Rate; }

    // The file of that name, or a tone of its own. Read or made once.
    static std::shared_ptr<const SoundClip> named(const std::string &name, bool isTune);
};
