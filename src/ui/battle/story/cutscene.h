// The opening. However it ends, it leads to the first fight, with a borrowed hero at her best.
#pragma once
#include "engine/core/object.h"

class Animator;
class VideoPlayer;

// Lets the player skip it, and ends one that is a film.
class CutsceneMsg final : public Component {
public:
    Ref<VideoPlayer> cgVideo;
    Ref<Object> videoShow;

    void Jump();
    void VideoEnd() { Jump(); }

    void firstFrame() override;
    void frame() override;
    FIELDS(cgVideo, videoShow)
    OPERATIONS(Jump)
};

// One shot of a chain: it gives way to the next when its animation has played through.
class AnimatorEventManager final : public Component {
public:
    Ref<Animator> animator;
    Ref<Object> next;
    bool isEndtutorial = false; // the last one

    void frame() override;
    FIELDS(animator, next, isEndtutorial)
};
