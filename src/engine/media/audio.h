#pragma once
#include "engine/core/object.h"

// Plays a clip by its name (docs/sounds.md). Without an audio device everything goes on but the sound.
class AudioSource final : public Component {
public:
    std::string clip;
    float volume = 1; // 0 to 1
    float side = 0;   // where it is heard from: -1 on the left, 1 on the right
    float heat = 0;   // of a tune, 0 to 1: it grows quicker, and further lines join in
    bool loop = false, playsAtOnce = false;

    void play(); // from the beginning
    void stop();
    void pause(); // in place
    void resume();
    bool isPlaying() const { return state == Playing; } // not while it is paused
    bool isPaused() const { return state == Paused; }
    float position() const { return float(at); } // seconds
    float length() const;                        // of its clip
    bool ringsOut() const;                       // its last note is struck

    void shown() override;
    void hidden() override;
    FIELDS(clip, volume, side, loop, playsAtOnce)

private:
    friend void stepAudio();
    void step();
    enum State { Silent, Playing, Paused } state = Silent;
    double at = 0;
    std::shared_ptr<class SoundVoice> voice; // none without a device
};

struct Audio {
    static bool open(); // the device; false, with a line in the log, when there is none
    static void close();
    static int sounding();           // how many sources the device plays just now
    static void hush(bool isSilent); // all of it stands still, and goes on where it was
    static inline float volume = 1;  // of everything
};
