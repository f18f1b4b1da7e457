#include "windows/spare/gift_offer.h"
#include "data/save/profile.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/maps.h"
#include "engine/core/draws.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "windows/ui_manager_base.h"

// The place of an offer that is still to be had, or none.
static std::optional<size_t> drawOffer(const ChargingData &point)
{
    const size_t count = std::min({point.ChargingID.size(), point.Probability.size(), point.Num.size()});
    const int roll = Draws::upTo(0, 100);
    int end = 0;
    for (size_t i = 0; i < count; ++i)
        if (point.Num[i] > 0 && roll < (end += point.Probability[i]))
            return i;
    return {};
}

bool JudgeOpenGift(int mapID, int Point)
{
    if (TutorialState::TutorialPlaying)
        return false;
    const auto *row = DataManager::Chargings().find(std::to_string(mapID) + '_' + std::to_string(Point));
    const auto offer = row ? drawOffer(**row) : std::nullopt;
    if (!offer)
        return false;
    --(*row)->Num[*offer]; // each can be had so many times in a run
    const PanelName gift{(*row)->ChargingID[*offer]};
    MDebug::Log(toText(gift));
    // The windows of gifts have the names from here on.
    return gift >= PanelName::BigMonsterGift_Window && OpenGiftPanel(gift);
}

bool OpenGiftPanel(PanelName panel)
{
    const int vipLevel = PlayerDataManager::Instance().Player.vipLevel;
    if (panel == PanelName::Null || (panel == PanelName::VipTwo_Window && vipLevel >= 2) ||
        (panel == PanelName::VipThree_Window && vipLevel >= 3))
        return false;
    UIManagerBase::Instances->OpenPanel(panel);
    return true;
}
