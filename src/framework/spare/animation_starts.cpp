/*
 * Plays the first state of animators, either of all below the object or of a single one after a
 * delay.
 */
#include "framework/spare/animation_starts.h"

COMPONENT(AnimationDelay)
COMPONENT(SpineAnimationControll)

void AnimationDelay::shown()
{
    aniamtors.clear();
    for (Animator *animator : object().getAllBelow<Animator>())
        aniamtors.emplace_back(animator);
    start(restart());
}

Routine AnimationDelay::restart()
{
    // An animator may be gone by the next frame, which is why each reference is tested again.
    co_await nextFrame();
    for (const Ref<Animator> &animator : aniamtors)
        if (animator && !animator->states.empty())
            animator->play(animator->states.front().name);
}

void SpineAnimationControll::Play()
{
    if (animaion->states.empty())
        return;
    AnimationState &first = animaion->states.front();
    first.loop = isLoop;
    animaion->speed = speed;
    animaion->play(first.name);
}
