#pragma once
// What the card windows hand to each other. Each window inherits its own.
#include <functional>
#include <memory>

struct CardData;

struct CardListArgs {
    static inline std::shared_ptr<CardData> beSelectCardToEquip;
};

struct CardMainArgs {
    static inline bool inEquipSate = false; // the card that the list chose waits for a slot
};

struct CardLevelUpArgs {
    static inline std::shared_ptr<CardData> card;
};

// A card, and what its opener does afterwards.
template<class Window> struct CardAndAction {
    static inline std::shared_ptr<CardData> card;
    static inline std::function<void()> action;

    static void OnShow(std::shared_ptr<CardData> shown, std::function<void()> then)
    {
        card = std::move(shown);
        action = std::move(then);
    }
};
struct CardBreakArgs : CardAndAction<CardBreakArgs> {};     // once the break is done
struct CardRemouldArgs : CardAndAction<CardRemouldArgs> {}; // each time that it is hidden
