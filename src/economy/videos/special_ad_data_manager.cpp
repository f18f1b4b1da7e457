/*
 * Keeps the record of video gifts and answers which offers stand and what they bring. Parse and
 * ToString turn the record into one saved line and back; record() hands out the live copy, so a
 * change has to be followed by SaveData to last. The first login splits the offers: the forced one
 * belongs to that day, the daily one to later days. ClearDailyData starts a new day. Rewards come
 * from the video table, with the roster deciding which hero is still lacking.
 */
#include "economy/videos/special_ad_data_manager.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/save/record_reader.h"
#include "data/save/save_data_manager.h"
#include "data/save/saved.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/shops.h"
#include "economy/videos/video_play_manager.h"
#include "economy/vip/vip_tower_sys.h"
#include "framework/core/m_debug.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "sdk/common/server_params.h"

// --- The record

template<size_t count> static void readClaims(RecordReader &pieces, std::array<bool, count> &claims)
{
    // A short list leaves the rest unclaimed and surplus flags are dropped: "1_0" for three claims
    // gives true, false, false. What is neither "0" nor empty counts as claimed, so a garbled flag
    // doesn't open a gift again.
    const auto flags = split(pieces.text(), "_");
    for (size_t i = 0; i < std::min(count, flags.size()); ++i)
        claims[i] = flags[i] != "0" && !flags[i].empty();
}

std::optional<VideoGiftRecord> VideoGiftRecord::Parse(const std::string &text)
{
    MDebug::LogError("ReadStr：" + text);
    RecordReader pieces(text, ",");
    VideoGiftRecord record;
    // The fields have no names in the save, so these reads must keep the order of ToString.
    record.IsGetForceADReward = pieces.truth();
    record.IsCloseForceAds = pieces.truth();
    record.WatchAdsDay = DateTime::parse(pieces.text()).value_or(DateTime());
    record.LastAdPosition = pieces.number();
    record.CloseAdsCountOneDays = pieces.number();
    record.IsGetOneDaysAdsReward = pieces.truth();
    record.WatchDailyAdsCount = pieces.number();
    record.IsGetSHeroRewardAdsReward = pieces.truth();
    record.WatchMeridianGiftCount = pieces.number();
    readClaims(pieces, record.getMeridianReward);
    record.WatchAdsCountEquip = pieces.number();
    record.PushAdsWindowEquip = pieces.number();
    readClaims(pieces, record.getEquipAdReward);
    readClaims(pieces, record.getSHeroReward);
    if (!pieces.sound()) // what could be read counts, or a gift would come twice
        SaveDataManager::putAside("spaddata", text);
    return record;
}

std::string VideoGiftRecord::ToString() const
{
    const std::string text =
        formatted("{0},{1},{2},{3},{4},{5},{6},{7},{8},{9},{10},{11},{12},{13}",
                  {IsGetForceADReward, IsCloseForceAds, WatchAdsDay.text(), LastAdPosition,
                   CloseAdsCountOneDays, IsGetOneDaysAdsReward, WatchDailyAdsCount, IsGetSHeroRewardAdsReward,
                   WatchMeridianGiftCount, join(getMeridianReward, "_"), WatchAdsCountEquip,
                   PushAdsWindowEquip, join(getEquipAdReward, "_"), join(getSHeroReward, "_")});
    MDebug::LogError("saveData:" + text);
    return text;
}

static Saved<VideoGiftRecord> videoGiftRecord("spaddata", SavedEntry::Preference);
static constexpr const char *firstLoginKey = "userlogin", *paidTodayKey = "chargemoney";

VideoGiftRecord &SpecialAdDataManager::record()
{
    return *videoGiftRecord;
}

void SpecialAdDataManager::SaveData()
{
    videoGiftRecord.save();
}

void SpecialAdDataManager::ClearDailyData()
{
    MDebug::Log("ClearDailyData");
    VideoGiftRecord &gifts = record();
    // The forced offer, WatchAdsDay and the equipment counts and claims aren't touched here: they
    // outlast the day.
    gifts.IsGetOneDaysAdsReward = gifts.IsGetSHeroRewardAdsReward = false;
    gifts.CloseAdsCountOneDays = gifts.WatchDailyAdsCount = gifts.WatchMeridianGiftCount =
        gifts.LastAdPosition = 0;
    gifts.getSHeroReward = gifts.getMeridianReward = {};
    SaveData();
    ClearChargeData();
}

void SpecialAdDataManager::RecordUserLogin()
{
    const std::string first = MPlayerPrefs::GetString(firstLoginKey);
    MDebug::Log("RecordUserLogin=>data_str:" + first);
    // Written once and then kept, because CanShowForceAds and IsDailyAdsPushTarget measure by it.
    if (first.empty())
        MPlayerPrefs::SetString(firstLoginKey, TimeDataManager::NowTime().text());
}

DateTime SpecialAdDataManager::firstLogin()
{
    return DateTime::parse(MPlayerPrefs::GetString(firstLoginKey)).value_or(DateTime());
}

// Settled once in a run. The first window may be there before the server's parameters are.
int SpecialAdDataManager::ADLevel()
{
    // As long as the parameter is unknown, the next call asks again and this one answers 0.
    // haveVideo is asked each time, so a settled level of 2 still gives 0 while there is no video.
    static std::optional<int> level;
    if (constexpr int unknown = -1; !level)
        if (const int told = LBaseData::GetServerParamI("AdsLevels", unknown); told != unknown)
            level = told;
    return VideoPlayManager::haveVideo() ? level.value_or(0) : 0;
}

int SpecialAdDataManager::ReadTodayChargeMoney_Num()
{
    return MPlayerPrefs::GetInt(paidTodayKey);
}

void SpecialAdDataManager::SaveTodayChargeMoney(int money)
{
    MPlayerPrefs::SetInt(paidTodayKey, ReadTodayChargeMoney_Num() + money);
}

void SpecialAdDataManager::ClearChargeData()
{
    MPlayerPrefs::DeleteKey(paidTodayKey);
}

// --- Who is offered what

bool SpecialAdDataManager::CanShowForceAds()
{
    MDebug::Log("login_time:" + firstLogin().text());
    // What matters is whether WatchAdsDay has been set at all, not whether it is today;
    // CanShowOneDaysAds compares the day instead.
    return TimeDataManager::Instance().TodayTotalGameTime / 60 > float(ForAdsTimeLimit()) &&
           !record().IsGetForceADReward && VipTowerSys::VipLevel() == 0 && !record().WatchAdsDay.isSet() &&
           TimeDataManager::IsSameDay(firstLogin());
}

bool SpecialAdDataManager::CanShowOneDaysAds()
{
    return !TimeDataManager::IsSameDay(record().WatchAdsDay) && VipTowerSys::VipLevel() == 0 &&
           !record().IsGetOneDaysAdsReward;
}

bool SpecialAdDataManager::IsDailyAdsPushTarget()
{
    MDebug::Log("DailyAds=>data_str:" + firstLogin().text());
    return !TimeDataManager::IsSameDay(firstLogin());
}

bool SpecialAdDataManager::CanShowDailyAds()
{
    if (!IsDailyAdsPushTarget())
        return false;
    MDebug::Log("LastAdPosition:" + toText(record().LastAdPosition));
    // Counts 0 to 5 pass, so a count of 6 ends it for the day. ClearDailyData puts LastAdPosition
    // to 0, which keeps the offer shut until a position is recorded.
    return record().WatchDailyAdsCount <= 5 && record().LastAdPosition != 0 && !isSheroOVer();
}

bool SpecialAdDataManager::CanShowMeridianAdsGift()
{
    return RemainMeridianGift() || std::ranges::count(record().getMeridianReward, false) > 0;
}

bool SpecialAdDataManager::isSheroOVer()
{
    return std::ranges::count(record().getSHeroReward, false) == 0;
}

bool SpecialAdDataManager::IsGetSHeroReward(int WatchDailyAdsCount)
{
    const auto &claims = record().getSHeroReward;
    // The first open claim decides, and the claim at index i needs i videos: with the first two
    // taken, a count of 1 gives false and 2 gives true. When nothing is open the answer is false.
    const auto open = std::ranges::find(claims, false);
    return open != claims.end() && open - claims.begin() <= WatchDailyAdsCount;
}

// --- Rewards

std::shared_ptr<const VideoAds> SpecialAdDataManager::FindVideoReward(int type)
{
    // Searches by the Type column, whereas GetAdsReward takes a row's position; the two numbers
    // aren't interchangeable.
    return DataManager::SpecialVideoAdsData.find(&VideoAds::Type, type);
}

// The first hero of the row whom the player lacks, or the last of all.
int SpecialAdDataManager::GetAdsReward(int id)
{
    const std::vector<int> &heroes = DataManager::SpecialVideoAdsData[size_t(id)]->Hero;
    const auto lacked =
        std::ranges::find_if(heroes, [](int hero) { return !HeroRoster::Instance().IsOwnRole(hero); });
    // The row must name a hero, since back() on an empty list is undefined.
    const int chosen = lacked == heroes.end() ? heroes.back() : *lacked;
    // Row 1 yields the hero's own id, the others the id of the hero's fragments.
    return id == 1 ? chosen : HeroRows::FindRoleNotClone(chosen)->DebrisID;
}

static std::vector<GoodsInfo> goodsOfVideoRow(int type, std::initializer_list<GoodsInfo> more = {})
{
    std::vector<GoodsInfo> goods;
    // A missing row leaves just the extra goods, and if the columns differ in length the shorter
    // one decides.
    if (const auto row = SpecialAdDataManager::FindVideoReward(type))
        for (size_t i = 0; i < std::min(row->Iteam.size(), row->Num.size()); ++i)
            goods.emplace_back(row->Iteam[i], row->Num[i], 1);
    goods.insert(goods.end(), more);
    return goods;
}

std::vector<GoodsInfo> SpecialAdDataManager::GetRewardGoods(SpecialAdType type)
{
    std::vector<GoodsInfo> goods;
    switch (type) {
    case SpecialAdType::新人英雄人选广告礼包:
        for (const int hero : DataManager::SpecialVideoAdsData[0]->Hero)
            goods.emplace_back(hero, 1, 1);
        return goods;
    case SpecialAdType::SS级英雄助力广告礼包:
        return {{GetAdsReward(1), 10, 1}};
    case SpecialAdType::S级英雄助力广告礼包:
        // Four equal entries and a fifth from row 2; the four aren't merged into one of 8000.
        goods.assign(4, {2, 2000, 1});
        goods.emplace_back(GetAdsReward(2), 10, 1);
        return goods;
    case SpecialAdType::星野助力广告礼包:
        return goodsOfVideoRow(4, {{2, 20'000, 1}, {1, 50, 1}, {2032, 100, 1}});
    case SpecialAdType::装备助力广告礼包:
        return goodsOfVideoRow(5);
    default:
        return goods;
    }
}
