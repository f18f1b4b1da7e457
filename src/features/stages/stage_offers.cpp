/*
 * Rolls for the extras of stage select, a red bag with one of four fillings and a hero gift. Both
 * need a lucky roll and further conditions, but openRedBag() checks none of them and grants at
 * once.
 */
#include "features/stages/stage_offers.h"
#include "data/clock/daily.h"
#include "economy/videos/video_play_manager.h"
#include "engine/core/draws.h"
#include "framework/core/state.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/roster.h"

static constexpr DailyCounter xendrelOffers("xendrel");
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
        // Reports what has already been granted; granting the list again would double it.
        goods.emplace_back(item, count, 1);
    }
    return goods;
}

bool StageOffers::drawXendrelGift(bool isSoldHere)
{
    constexpr int xendrel = 5010, mostADay = 3;
    // The count rises only when the gift is really offered, so a failed roll uses up none of the
    // three. With two counted a third may still come.
    if (HeroRoster::Instance().IsOwnRole(xendrel) || TutorialState::TutorialPlaying ||
        xendrelOffers.today() >= mostADay || Draws::below(0, 100) >= offerPercent || !isSoldHere)
        return false;
    xendrelOffers.add(1);
    return true;
}

void StageOffers::ClearData()
{
    xendrelOffers.erase();
}
