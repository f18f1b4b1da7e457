#include "economy/videos/offer_peace.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "sdk/common/server_params.h"

static constexpr const char *lastOfferKey = "LastOffer"; // saved, since the next start may follow at once

bool OfferPeace::holds()
{
    if (TimeDataManager::GetTotalGameDay() < LBaseData::GetServerParamI("PushAfterDays", 0))
        return true;
    const int minutes = LBaseData::GetServerParamI("AdsPushPause", 0);
    const auto last = DateTime::parse(MPlayerPrefs::GetString(lastOfferKey));
    const double since = last ? (TimeDataManager::NowTime() - *last).totalMinutes() : minutes;
    return since >= 0 && since < minutes; // a clock that was set back brings no endless peace
}

void OfferPeace::begin()
{
    MPlayerPrefs::SetString(lastOfferKey, TimeDataManager::NowTime().text());
}
