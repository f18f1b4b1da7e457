#include "features/stages/stage_offers.h"
#include "data/save/m_player_prefs.h"
#include "economy/videos/video_play_manager.h"
#include "engine/core/draws.h"
#include "framework/core/state.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/roster.h"

static constexpr const char *xendrelKey = "xendrel";
static constexpr int offerPercent = 30;

bool StageOffers::drawRedBag()
{
    return Draws::below(0, 100) < offerPercent && VideoPlayManager::closeVideoAdsCD();
}

std::vector<GoodsInfo> StageOffers::openRedBag()
{
    static constexpr struct {
        int item, count;
    } awards[][2] = {{{20, 10}, {2, 4000}}, {{200, 5}, {1, 20}}, {{18, 5}, {2, 4000}}, {{6, 5}, {1, 20}}};
    std::vector<GoodsInfo> goods;
    for (const auto &[item, count] : awards[Draws::below(0, int(std::size(awards)))]) {
        Grants::AddAllData(item, count, OUTPUTTYPE::看视频);
        goods.emplace_back(item, count, 1);
    }
    return goods;
}

bool StageOffers::drawXendrelGift(bool isSoldHere)
{
    constexpr int xendrel = 5010, mostADay = 3;
    const int shown = MPlayerPrefs::GetInt(xendrelKey);
    if (HeroRoster::Instance().IsOwnRole(xendrel) || TutorialState::TutorialPlaying || shown >= mostADay ||
        Draws::below(0, 100) >= offerPercent || !isSoldHere)
        return false;
    MPlayerPrefs::SetInt(xendrelKey, shown + 1);
    return true;
}

void StageOffers::ClearData()
{
    MPlayerPrefs::DeleteKey(xendrelKey);
}
