#pragma once
#include "engine/core/event.h"
#include "engine/core/object.h"

class Picture;

// Plays a film by name, in the raw image beside it. There is no decoder: its picture names the film and shows
// how far it is, and its end comes when the film's length has passed.
class VideoPlayer final : public Component {
public:
    std::string clip;
    float length = 8; // seconds
    float volume = 1;
    bool loop = false, playsAtOnce = true;
    Event<> ended; // at each end, also of a loop

    void play(); // goes on where it was paused
    void pause();
    bool isPlaying() const { return playing; }
    const std::shared_ptr<Picture> &picture() const { return shownPicture; }

    void shown() override;
    void frame() override;
    FIELDS(clip, length, volume, loop, playsAtOnce)

private:
    void paint();
    bool playing = false, paused = false;
    double at = 0;
    int painted = -1;
    std::shared_ptr<Picture> shownPicture;
};
