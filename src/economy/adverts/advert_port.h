#pragma once
#include <functional>

// What windows ask of the adverts, whose owner fills this in. Without one no video is offered.
struct AdvertPort {
    using Action = std::function<void()>;

    // Positions are those of VideoPosEnum and VideoPosEnumAndroid. `watched` runs once, or never.
    static inline void (*playVideo)(int position, Action watched, int androidPosition) = [](int, Action,
                                                                                            int) {};
    static inline int (*videosLeft)(int position, int androidPosition) = [](int, int) { return 0; }; // today
    static inline bool (*closeVideoAdsCD)() = [] { return false; }; // videos need no pause between them
    static inline int (*ADLevel)() = [] { return 0; };
    static inline bool (*CanShowEquipAdGift)() = [] { return false; };
    static inline void (*ShowUniverPush)() = [] {}; // may open a gift above the window of cards

    // Where an advert may come unasked: on the page of summons, and when the backpack opens.
    static inline void (*offerFreeStone)() = [] {};
    static inline void (*pushInBackpack)() = [] {};

    static inline Action onOfferTaken; // for Universal_Window, from whoever opens it
};
