#pragma once
#include <memory>
#include <vector>

struct HeroData;

// The three heroes who go into a fight; the first one leads. Their ids are HubState::ToPlayRoleID. The hub
// inherits it.
struct LineUp {
    static std::vector<std::shared_ptr<HeroData>>
        ToPlayRole; // the roster's own records; none for an empty place

    // The saved one, or for a new player `DemoRoleID`.
    static void ReadToPlayList(const std::vector<int> &DemoRoleID);
    static void SaveToPlayList(const std::vector<int> &playList);
    // Whether the hero is owned, or stands in another place too, is the caller's matter.
    static void ChangeToPlayList(int pos, const std::shared_ptr<HeroData> &hero, bool showPower = false);

    static int powerOf(const std::vector<std::shared_ptr<HeroData>> &team);
    static int GetTotalPower() { return powerOf(ToPlayRole); }
    static int GetMaxTotalPower() { return GetTotalPower(); }
};
