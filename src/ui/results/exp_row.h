#pragma once
#include "engine/ui/widget.h"
#include "features/results/outcome.h"
#include "ui/kit/fwd.h"

// The experience of the player or of a hero after a win: a bar that runs over once for each new level.
class ExpRow final : public Widget {
public:
    Ref<ItemCell> face;
    Ref<Text> level, MaxLevel, gained;
    Ref<ProgressBar> bar;
    Ref<Object> HeroLevelUp, DeadMask;
    FIELDS(face, level, MaxLevel, gained, bar, HeroLevelUp, DeadMask)

    void show(const ExpGain &gain); // as it was before
    void fillUp(float delay = 0) { start(rise(delay)); }

private:
    Routine rise(float delay);
    Routine runTo(float part, float time);
    void draw();

    ExpGain gain;
    ExpGain::Stand now;
};
