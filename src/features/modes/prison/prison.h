#pragma once
#include "engine/text/dates.h"
#include "inventory/goods_info.h"
#include <memory>

struct MapData;

// The prison: three wanted posters at a time, each a stage that pays in cards. WPrisonManager inherits this.
struct Prison {
    using Poster = std::shared_ptr<const MapData>;
    static constexpr int updateTime = 7200, energy = 8;
    static constexpr const char *SAVE_TODAY_PRISON = "ttp";

    int MinMapNum = 0, MaxMapNum = 0; // the maps that can be drawn

    // Easiest first; drawn anew when their time is over. Fewer than three when the range has no more.
    std::vector<Poster> PrisonDataList() const;
    void draw() const;
    static DateTime nextDraw();

    static int starsOf(const MapData &poster);
    static std::vector<GoodsInfo> rollPrizes(const MapData &poster); // for show: the fight rolls its own

    static void OnSuccess();
    static int GetTodayPrison(); // 1: a fight was won today
    static void ClearData();     // a new day
};

// The poster that was chosen. WPrisonReadyManager inherits this.
struct PrisonChoice {
    static inline Prison::Poster curPrisonData;
    static inline std::vector<GoodsInfo> cardList;
};
