// Animations that begin when their object is shown.
#pragma once
#include "engine/tween/tween.h"
#include "engine/world/animator.h"

// Starts all animators below its object anew.
class AnimationDelay final : public Component {
public:
    float delay = 0; // kept with the templates: the restart takes one frame
    std::vector<Ref<Animator>> aniamtors;

    void shown() override;
    FIELDS(delay)

private:
    Routine restart();
};

// Lets a drawn figure begin to move a while after it is shown.
class SpineAnimationControll final : public Component {
public:
    Ref<Animator> animaion; // plays its first state
    bool isLoop = false;
    float delayTime = 0, speed = 1;

    void Play();
    void shown() override { invoke("Play", delayTime); }
    FIELDS(animaion, isLoop, delayTime, speed)
    OPERATIONS(Play)
};
