#pragma once
#include <functional>

// A video for what the player is short of, offered once in a visit to a window. AdsEgySupManager owns it.
struct SupportOffer {
    using Action = std::function<void()>;

    static inline bool IsShowCoin = false; // gold was offered in this visit
    static inline std::function<Action(int position, bool isShow, Action onVideoSuccess)> owner;

    // What to do when gold is short; none while there is no video for it.
    static Action forGold(Action onVideoSuccess)
    {
        constexpr int goldPosition = -11;
        return owner ? owner(goldPosition, IsShowCoin, std::move(onVideoSuccess)) : nullptr;
    }
};
