#pragma once
#include <functional>

// A video for what the player is short of, offered once in a visit to a window. AdsEgySupManager owns it.
struct SupportOffer {
    using Action = std::function<void()>;

    static inline bool IsShowDia = false, IsShowCoin = false, IsShowHor = false; // offered in this visit
    static void endVisit() { IsShowDia = IsShowCoin = IsShowHor = false; }

    static inline std::function<Action(int position, bool isShow, Action onVideoSuccess)> owner;

    // What to do when gold is short; none while there is no video for it.
    static Action forGold(Action onVideoSuccess)
    {
        constexpr int goldPosition = -11;
        return owner ? owner(goldPosition, IsShowCoin, std::move(onVideoSuccess)) : nullptr;
    }
    // The same for diamonds, gold or honour, by the item's id.
    static Action forCurrency(int item)
    {
        if (!owner || item == 2)
            return forGold(nullptr);
        return item == 1 ? owner(-4, IsShowDia, nullptr) : owner(-12, IsShowHor, nullptr);
    }
};
