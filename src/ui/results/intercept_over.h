#pragma once
#include "engine/core/component.h"
#include "ui/kit/fwd.h"

// Sums up a run of interception and pays its gold. No mode shows it yet.
class InterceptOver final : public Component {
public:
    Ref<Text> destroyStarsNumTxt, baseCoinsAwardTxt, challengeTimesAwardTxt, remainTimesTxt;
    FIELDS(destroyStarsNumTxt, baseCoinsAwardTxt, challengeTimesAwardTxt, remainTimesTxt)

    void OnShow(int starsNum, int coinsNum, int challengeTimes, std::function<void()> onExit);
    void BtnGotAward();
    OPERATIONS(BtnGotAward)

private:
    int getCoinsNum = 0, remainTimes = 0;
    std::function<void()> m_onExit;
};
