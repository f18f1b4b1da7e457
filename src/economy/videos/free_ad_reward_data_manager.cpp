/*
 * Keeps two numbers in one saved record and decides from them whether a video offer may open its
 * window. offerStamina counts an offer as it opens, whereas the stone stays on offer until
 * SetStoneAD is called. AdType is set before the window opens, since it tells the window which
 * reward to show.
 */
#include "economy/videos/free_ad_reward_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/save/record_reader.h"
#include "data/save/saved.h"
#include "economy/videos/video_play_manager.h"
#include "framework/core/state.h"
#include "windows/ui_manager_base.h"

namespace {
struct FreeAdRecord {
    int OpenAdNum_Energy = 0, WatchAdNum_Stone = 0;

    static std::optional<FreeAdRecord> Parse(const std::string &text)
    {
        RecordReader pieces(text, ",");
        // Braces evaluate from left to right, so the numbers are read in the order ToString writes
        // them.
        const FreeAdRecord record{pieces.number(), pieces.number()};
        return pieces.sound() ? std::optional(record) : std::nullopt;
    }
    std::string ToString() const { return toText(OpenAdNum_Energy) + "," + toText(WatchAdNum_Stone); }
};
constexpr const char *FreeADKey = "watchfreead";
Saved<FreeAdRecord> freeAds(FreeADKey, SavedEntry::Preference);
}

bool FreeAdRewardDataManager::offerStamina()
{
    // Counts 0 and 1 pass, so the third offer is refused.
    if (GetOpenEnergyNum() > 1 || !VideoPlayManager::closeVideoAdsCD())
        return false;
    AdType = FreeADType::体力;
    UIManagerBase::Instances->OpenPanel(PanelName::WatchADForReward_Window);
    SetOpenEnergyNum();
    return true;
}

bool FreeAdRewardDataManager::prepareStone()
{
    if (!CanOpenStoneAD() || !VideoPlayManager::closeVideoAdsCD())
        return false;
    AdType = FreeADType::光之石;
    return true;
}

void FreeAdRewardDataManager::offerStone()
{
    // The tutorial is checked here and not in prepareStone, so a caller who opens the window alone
    // doesn't get that check.
    if (!TutorialState::TutorialPlaying && prepareStone())
        UIManagerBase::Instances->OpenPanel(PanelName::WatchADForReward_Window);
}

int FreeAdRewardDataManager::GetOpenEnergyNum()
{
    return freeAds->OpenAdNum_Energy;
}

void FreeAdRewardDataManager::SetOpenEnergyNum()
{
    ++freeAds->OpenAdNum_Energy;
    freeAds.save();
}

bool FreeAdRewardDataManager::CanOpenStoneAD()
{
    return freeAds->WatchAdNum_Stone == 0;
}

void FreeAdRewardDataManager::SetStoneAD()
{
    freeAds->WatchAdNum_Stone = 1;
    freeAds.save();
}
