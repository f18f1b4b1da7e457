// What the main menu gives for a video.
#pragma once
#include "economy/videos/video_positions.h"
#include "engine/text/dates.h"
#include "shell/main_menu/menu_rows.h"
#include <array>

// A place for one.
struct MenuVideo {
    VideoPosEnum position;
    VideoPosEnumAndroid onAndroid;

    bool canWatch() const;
    void watch(MenuRows::Action watched) const;
};

// Gold or diamonds, every five minutes. A restart forgets the wait.
class FreeVideo {
public:
    static FreeVideo gold, diamonds;

    void play();                      // unless it is cooling down
    std::string cooldownText() const; // empty when it is over

private:
    constexpr FreeVideo(MenuVideo video, int item, int count) : video(video), item(item), count(count) {}
    void reward();
    int secondsToWait() const;

    MenuVideo video;
    int item, count;
    std::optional<DateTime> videoDTime; // when the wait began
};

struct LightVariationItemInfo {
    int ID = 0, Num = 0;
};

// The chest that sometimes stands on the altar in place of a hero. Its window inherits this.
struct AltarChest {
    static constexpr MenuVideo video{VideoPosEnum::光柱变异, VideoPosEnumAndroid::光柱变异};
    using Award = std::array<LightVariationItemInfo, 3>;

    static bool canShowLightVariation(); // a draw
    static Award drawAward();
    static void grant(const Award &award);
};
