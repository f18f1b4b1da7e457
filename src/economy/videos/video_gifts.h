// The gifts for videos that are more than a list of goods.
#pragma once
#include "economy/videos/video_positions.h"
#include "engine/core/event.h"
#include "inventory/goods_info.h"
#include <memory>

struct HeroData;

// A reward that so many videos unlock.
struct GiftStep {
    GoodsInfo goods;
    int need = 0;
    bool isReached = false, isClaimed = false;
};

// A reward for each of five videos a day. Who has paid today needs none.
struct HeroAid {
    static constexpr VideoPosEnum position = VideoPosEnum::S级英雄助力广告礼包;
    static std::vector<GiftStep> steps();
    static int watched();
    static bool canWatch();
    static void claim(int id);
};

// A reward for every second of ten videos a day, and a bonus with the last.
struct MeridianBoost {
    static constexpr VideoPosEnum position = VideoPosEnum::星野助力广告礼包;
    static std::vector<GiftStep> steps();
    static std::vector<GoodsInfo> bonus();
    static int watched();
    static bool canWatch();
    static void claim(int id);
};

// A box of equipment for every second of six videos, and then from the start.
struct EquipmentBoost {
    static constexpr VideoPosEnum position = VideoPosEnum::装备助力广告;
    static std::vector<GiftStep> steps();
    static int watched();
    static bool canWatch() { return true; }
    static void claim(int id);
};

// One hero of the newcomer's choice.
struct NewcomerGift {
    static bool grant(int heroId); // false for one whom the player has: ten fragments come instead
};

struct ExperienceVideo {
    static constexpr int experience = 5000;
    static void grant(const HeroData &hero);
};

// A fight in a skin that the player does not own; three times a day.
struct SkinTrial {
    static int GetReaminNum();
    static bool HaveReaminNum() { return GetReaminNum() >= 0; } // spare
    static void SaveReaminNum();
    static void ClearData(); // a new day

    static std::shared_ptr<HeroData> GetRelayDemoRole(const HeroData &hero); // none when all are owned
    static void sendIntoFight(const std::shared_ptr<HeroData> &skinned);     // in the leader's place
    static inline Event<const std::shared_ptr<HeroData> &>
        accepted; // the window after the fight sells the skin
};
