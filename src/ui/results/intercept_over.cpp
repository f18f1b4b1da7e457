#include "ui/results/intercept_over.h"
#include "inventory/grants/gains.h"
#include "ui/kit/kit.h"

COMPONENT(InterceptOver)

void InterceptOver::OnShow(int starsNum, int coinsNum, int challengeTimes, std::function<void()> onExit)
{
    getCoinsNum = coinsNum;
    m_onExit = std::move(onExit);
    object().setActive(true);
    destroyStarsNumTxt->set(starsNum);
    baseCoinsAwardTxt->set(coinsNum);
    challengeTimesAwardTxt->set(text("intercept_times", challengeTimes));
    remainTimesTxt->set(text("intercept_left", remainTimes));
    ItemsManager::Instances().AddItems(Currencies::Gold, coinsNum);
}

void InterceptOver::BtnGotAward()
{
    GainedGoods::SetGetWindowUI(Currencies::Gold, getCoinsNum);
    object().setActive(false);
    if (const auto onExit = std::exchange(m_onExit, nullptr))
        onExit();
}
