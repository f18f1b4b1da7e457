#include "app/wiring/retired_entries.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/save/profile.h"
#include "data/save/record_reader.h"
#include "data/stages/map_data_manager.h"
#include "economy/offers/memberships.h"
#include "engine/text/delimited.h"
#include "features/daily/achievements/achievement_data_manager.h"
#include "features/daily/common/rewards.h"
#include "features/events/hero_event.h"
#include "features/stages/sweeps.h"
#include "inventory/save_datas.h"
#include <algorithm>
#include <string_view>

namespace {

struct Retired {
    std::string_view name;       // with a "*" at an end: all that go on there
    void (*handOut)() = nullptr; // what the player is still to have from it

    bool isNameOf(std::string_view entry) const
    {
        return name.ends_with('*')     ? entry.starts_with(name.substr(0, name.size() - 1))
               : name.starts_with('*') ? entry.ends_with(name.substr(1))
                                       : entry == name;
    }
};

// "110_60_1|1_500_1": item, count and quality of what a festival, a month or a season had left to claim.
void handOutUnclaimedGoods()
{
    for (const std::string &piece : split(MPlayerPrefs::GetString("unclaimedGoods"), "|")) {
        RecordReader fields(piece, "_");
        const GoodsInfo goods{fields.number(), fields.number(), fields.number()};
        if (fields.sound())
            daily::grant({goods}, OUTPUTTYPE::不发送);
    }
}

// "12:1_3:0": map and mode of each sweep that a video has paid for.
void handOutFreeSweeps()
{
    for (const std::string &owed : split(MPlayerPrefs::GetString("freeSweeps"), "_")) {
        RecordReader sweep(owed, ":");
        const int map = sweep.number();
        const auto mode = TOLLGATE_MODE(sweep.number());
        if (const auto stage = MapDataManager::getMapData(map); stage && sweep.sound())
            Sweeps::sweepFree(*stage, mode, 0);
    }
}

// The hero event's record did not tell of which time it is: that of the last day played.
void dateHeroEvent()
{
    if (const std::string day = MPlayerPrefs::GetString("festival_days_of"); !day.empty())
        MPlayerPrefs::SetString(HeroKavroManager::heldUntil, day);
}

// For the journey, a stage that was won before its step had come was cleared, too.
void countStagesWonAhead()
{
    if (!MPlayerPrefs::HasKey("deed_days_of"))
        return;
    for (const auto &step : AchievementDataManager::getHeroJourneyList())
        if (step->LevelType == Deed::Story && step->LevelID < PlayerDataManager::Instance().Player.Scene)
            step->passedTimes = step->LevelPassedTimes;
    SaveDatas::Instance().SaveAchievementList(false);
}

// One that had ended left a mark that said so. Today any mark means that it was bought.
void forgetEndedMemberships()
{
    for (const StoreMembership *membership : {&StoreMembership::domestic, &StoreMembership::legend})
        if (MPlayerPrefs::GetString(membership->SAVE_GIFT_DATE) == "over")
            membership->ClearBuyMonthCard();
}

constexpr Retired retired[] = {
    {"clock_days*", TimeDataManager::takeOverWeek},
    {"DayIsCounted"},
    {"SubscribedOn"},
    {"card_offer_days*"},
    {"diamond_card_got"},
    {"drop_days*"},
    {"exchange_days*"},
    {"fragment_card_got"},
    {"free_ad_days*"},
    {"gift_center_days*"},
    {"had_collected_letter"},
    {"had_given_reward"},
    {"had_taken_items"},
    {"unclaimedGoods", handOutUnclaimedGoods},
    {"festival_day*", dateHeroEvent},
    {"login_day*"},
    {"red_packet_days*"},
    {"wish_days*"},
    {"diamond_return_days*"},
    {"diamonds_counted"},
    {"lucky_bag_days*"},
    {"deed_days*", countStagesWonAhead},
    {"welfare_days*"},
    {"sign_in_months*"},
    {"medal_weeks*"},
    {"ended_draws*"},
    {"*_FestivalActivityDataNEWYear"}, // of other festivals
    {"*_summerVa"},
    {"*_New_FES_ND"},
    {"*_sddnum"},
    {"*_lnia"},
    {"*_gnydr"},
    {"chase_days*"},
    {"guard_days*"},
    {"prison_days*"},
    {"tower_days*"},
    {"world_boss_days*"},
    {"world_boss_teams*"},
    {"dungeon_days*"},
    {"pellan_days*"},
    {"forlan_days*"},
    {"kavro_tries*"},
    {"kavro_teams*"},
    {"spark_weeks*"},
    {"pvpbndays*"},
    {"pvpcndays*"},
    {"mobaidays*"},
    {"mpruns*"},
    {"union_task_days*"},
    {"union_shop_days*"},
    {"union_gift_weeks*"},
    {"unionAsked*"},
    {"unionBilled"},
    {"unionOwed"},
    {"unionPaid*"},
    {"newcomers"},
    {"story_untold"},
    {"RatingAskedOn"},
    {"freeSweeps", handOutFreeSweeps},
    {"homeSavedAt"},
    {"legend_since"},
    {"LastOffer"},
    {"limited_days*"},
    {"member_gift_days*"},
    {"member_since", forgetEndedMemberships},
    {"mission_days*"},
    {"missionsSeenAt"},
    {"month_card_days*"},
    {"narvok_days*"},
    {"noted_end_*"},
    {"opening_video_days*"},
    {"pack_days*"},
    {"paid_days*"},
    {"potion_days*"},
    {"purchase_days*"},
    {"quest_days*"},
    {"skin_call_days*"},
    {"skin_card_days*"},
    {"skin_fragment_days*"},
    {"skin_trial_days*"},
    {"special_box_days*"},
    {"spending_days*"},
    {"spending_weeks*"},
    {"summon_days*"},
    {"summon_weeks*"},
    {"upload_days*"},
    {"video_gift_days*"},
    {"view_days*"},
    {"xendrel_days*"},
};

}

void dropRetiredEntries()
{
    for (const Retired &entry : retired)
        if (entry.handOut)
            entry.handOut();
    MPlayerPrefs::DeleteKeys([](const std::string &name) {
        return std::ranges::any_of(retired, [&](const Retired &entry) { return entry.isNameOf(name); });
    });
}
