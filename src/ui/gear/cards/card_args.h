// What the card windows hand to each other. Each window inherits its own.
#pragma once
#include <functional>
#include <memory>

struct CardData;

struct CardListArgs {
    static inline std::shared_ptr<CardData> beSelectCardToEquip;
};

struct CardMainArgs {
    static inline bool inEquipSate = false; // the card that the list chose waits for a slot
};

struct CardInfoArgs {
    static inline int cardIndex = 0; // the slot
    static inline std::function<void()> onDisableAction;

    static void OnShow(int slot, std::function<void()> then)
    {
        cardIndex = slot;
        onDisableAction = std::move(then);
    }
};

struct ReplaceCardArgs {
    static inline std::shared_ptr<CardData> from, to;
    static inline std::function<void()> action; // when the player agrees

    static void OnShow(std::shared_ptr<CardData> worn, std::shared_ptr<CardData> next,
                       std::function<void()> then)
    {
        from = std::move(worn);
        to = std::move(next);
        action = std::move(then);
    }
};

// A card, and what its opener does afterwards.
template<class Window> struct CardAndAction {
    static inline std::shared_ptr<CardData> card;
    static inline std::function<void()> action;

    static void OnShow(std::shared_ptr<CardData> shown, std::function<void()> then = {})
    {
        card = std::move(shown);
        action = std::move(then);
    }
};
struct CardBreakArgs : CardAndAction<CardBreakArgs> {};     // once the break is done
struct CardRemouldArgs : CardAndAction<CardRemouldArgs> {}; // each time that it is hidden
struct CardLevelUpArgs : CardAndAction<CardLevelUpArgs> {};
struct CardSellArgs : CardAndAction<CardSellArgs> {};
struct CardResultArgs : CardAndAction<CardResultArgs> {};
struct CardBreakOverArgs : CardAndAction<CardBreakOverArgs> {};
