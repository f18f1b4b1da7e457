#pragma once
#include "economy/videos/video_positions.h"
#include "engine/text/dates.h"
#include "inventory/goods_info.h"
#include "windows/panel_name.h"
#include <array>
#include <memory>

struct VideoAds;

enum class SpecialAdType {
    Null,
    新人英雄人选广告礼包,
    SS级英雄助力广告礼包,
    S级英雄助力广告礼包,
    星野助力广告礼包,
    每月签到广告,
    装备助力广告礼包,
};

// How far the player has come with the gifts for videos, in the order of the save.
struct VideoGiftRecord {
    bool IsGetForceADReward = false; // the newcomer has chosen a hero
    bool IsCloseForceAds = false;
    DateTime WatchAdsDay;   // of the last video of any kind
    int LastAdPosition = 0; // 0: none today
    int CloseAdsCountOneDays = 0;
    bool IsGetOneDaysAdsReward = false; // today's fragments of a great hero
    int WatchDailyAdsCount = 0;
    bool IsGetSHeroRewardAdsReward = false;
    int WatchMeridianGiftCount = 0;
    std::array<bool, 5> getMeridianReward{};
    int WatchAdsCountEquip = 0, PushAdsWindowEquip = 0;
    std::array<bool, 3> getEquipAdReward{};
    std::array<bool, 5> getSHeroReward{};

    static std::optional<VideoGiftRecord> Parse(const std::string &text);
    std::string ToString() const;
};

// Keeps the record of the gifts for videos, and decides when one comes up unasked.
struct SpecialAdDataManager {
    static VideoGiftRecord &record();
    static void SaveData();
    static void ClearDailyData();  // all but the equipment boost
    static void RecordUserLogin(); // the first one

    static int ADLevel(); // the server's wish, 0 to 2: the higher, the more ads

    // --- Pushes, when such a window was shown: video_pushes.cpp

    static void ShowMainPush();
    static void ShowUniverPush();
    static void ShowBackPackPush();
    static void ShowTollatePush();
    static void ShowTeamPush();
    static void ShowPrisonPush() { isPush(); } // spare
    static void ShowEquipPush();
    static void OpenLuckyAdsPanel(VideoPosEnum videoPos);
    static bool isPush(); // a draw

    static inline PanelName fromPanel = PanelName::MainPanel; // where a newcomer returns with the new hero
    static inline VideoPosEnum luckyPosition = VideoPosEnum::幸运剧情界面视频;

    // --- Who is offered what

    static int ForAdsTimeLimit() { return ADLevel() < 2 ? 20 : 0; } // minutes of play
    static bool CanShowForceAds();
    static bool CanShowOneDaysAds();
    static bool CanShowDailyAds();
    static bool IsDailyAdsPushTarget();
    static bool CanShowMeridianAdsGift();
    static bool CanShowEquipAdGift() { return record().PushAdsWindowEquip < 3; }
    static bool RemainMeridianGift() { return record().WatchMeridianGiftCount < 10; }
    static bool isSheroOVer();
    static bool IsGetSHeroReward(int WatchDailyAdsCount);     // spare: one up to this is not collected
    static void RestShero() { record().getSHeroReward = {}; } // spare
    static DateTime firstLogin();

    // --- What was paid today

    static int ReadTodayChargeMoney_Num();
    static void SaveTodayChargeMoney(int money);
    static void ClearChargeData();

    // --- Rewards

    static std::vector<GoodsInfo> GetRewardGoods(SpecialAdType type);
    static int GetAdsReward(int id); // of row 1 a hero, of any other its fragments
    static std::shared_ptr<const VideoAds> FindVideoReward(int type);
};
