#pragma once
#include "data/stages/fight_setup.h"
#include "engine/core/object.h"

// Leads through the first fight: from one light to the next, with a lesson at each. A lesson holds the game,
// and the hero lets it go on when the right button is pressed. The stage has four areas.
class GuideManager final : public Component, public GuideState {
public:
    static inline Ref<GuideManager> Instance;
    std::vector<Ref<Object>> guidePoints;
    int curGuidept = 0; // the one that the hero walks to

    void firstFrame() override;
    FIELDS(guidePoints, curGuidept)

private:
    Routine lead();
    void startGuide();
    Routine walkToPoint();
    void lightStick(bool isLit);
    void remindOfStick();
    Routine fightArea(GuideType lesson);

    float standsFor = 0; // seconds
};
