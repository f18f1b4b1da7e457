#pragma once
#include "inventory/gear/power_gem_data_manager.h"
#include "inventory/pay.h"

// How a skin gains a level.
struct SkinLevels {
    static std::vector<ItemAmount> materials(int skinId); // of the next level
    static int gold(int skinId);
    static bool isFull(int skinId);
    static bool raise(int skinId, std::function<void()> onShortOfGold = {});
    static ItemAmount rewardOfVideo(int skinId);
};

// The six places for power gems in a skin. Each star of the skin opens one more.
struct GemSlots {
    using Gem = PowerGemDataManager::Gem;

    static constexpr int equipmentRoles[] = {1, 2, 3, 1, 2, 3}; // the main attribute that each takes
    static constexpr int count = int(std::size(equipmentRoles));
    int skinId;

    bool isOpen(int slot) const;
    Gem at(int slot) const;
    std::array<float, 7> totals() const; // of the attributes 1 to 7

    enum class Outcome { Done, Impossible, WrongKind, Taken };
    Outcome set(int slot, const Gem &gem) const;
    bool takeOut(int slot) const;

    // Of those that still lie in the bag.
    static int priceOf(const PowerGemDataManager::Gems &gems);
    static void sell(const PowerGemDataManager::Gems &gems);
};
