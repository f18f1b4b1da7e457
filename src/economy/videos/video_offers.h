#pragma once
#include "economy/videos/video_positions.h"
#include "inventory/goods_info.h"
#include "inventory/output_type.h"
#include <functional>
#include <span>

// What one video gives.
struct VideoOffer {
    using Action = std::function<void()>;
    using Goods = std::vector<GoodsInfo>;

    VideoPosEnum position;
    VideoPosEnumAndroid onAndroid{};
    Goods fixed{};
    Goods (*pick)() = nullptr;  // in their place, goods that depend on chance or on the player
    bool (*isOpen)() = nullptr; // of an offer that can be used up
    void (*note)() = nullptr;   // what the save keeps of it
    OUTPUTTYPE source = OUTPUTTYPE::看视频;
    const char *thanks = nullptr; // the key of a toast
    const char *logLine = nullptr;

    static std::span<const VideoOffer> all();
    static const VideoOffer &at(VideoPosEnum position);

    Goods goods() const { return pick ? pick() : fixed; }
    int viewsLeft() const;
    bool hasVideo() const; // today's may be used up
    // Plays the video. When it was watched, the goods are granted, `granted` runs, and the goods are shown.
    void sell(Action granted = nullptr, Action gainsClosed = nullptr) const;
};

// The video that greets the player once a day. Its window inherits this.
struct OpeningVideo {
    static int GetPlayStatus(); // 1 when today's was watched
    static void SaveData(int playValue);
    static void ClearData() { SaveData(0); } // a new day
    static VideoOffer::Goods rewardList();   // drawn once in a run
};

// A revive comes at once, and its video when the fight is left. Its window inherits this.
struct ReviveVideo {
    static inline bool IsPlayRelive = false; // the video is owed
    static void playIfOwed();
};

// For the window of universal fragments, from whoever opens it next.
struct UniversalVideo {
    static inline VideoOffer::Action onTaken;
};

// The offer for what the player is short of. Its window inherits this.
struct SupportVideo {
    static inline VideoPosEnum SupportType = VideoPosEnum::金币支援;
    static inline VideoOffer::Action OnVideoSuccess;

    // What the ledger is to do in place of saying so; none when the offer cannot be made, or `isShow` says
    // that it was.
    static VideoOffer::Action haveAward(VideoPosEnum supportType, bool isShow,
                                        VideoOffer::Action onVideoSuccess);
};
