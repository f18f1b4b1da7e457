#pragma once
#include "inventory/pay.h"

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
    // The same for diamonds, gold or honour. Nothing else has a video.
    static Action forCurrency(int item)
    {
        constexpr int diamondPosition = -4, honourPosition = -12;
        if (item == Currencies::Gold)
            return forGold(nullptr);
        if (owner && item == Currencies::Diamond)
            return owner(diamondPosition, IsShowDia, nullptr);
        if (owner && item == Currencies::Honour)
            return owner(honourPosition, IsShowHor, nullptr);
        return nullptr;
    }
};
