#pragma once
#include <cstdint>
#include <string>

// How goods of any kind look in a cell, for lists that hold nothing but ids.
struct GoodsLook {
    std::string icon, name; // empty for an id that nothing has
    int quality = 1;        // of its frame, 1 to 6
    int stars = 0;          // of heroes, zecters and cards

    // `granted` is the quality that a reward names. It counts for the kinds that come in several.
    static GoodsLook of(int id, int granted = 0);
    static std::string named(int id, int64_t count = 1); // "Diamonds ×60"; a skin's hero and its own name
};

// The place of the rarest of the goods, or of the first few.
std::ptrdiff_t rarestOf(const auto &goods, auto id, std::ptrdiff_t inSight = 1000)
{
    const auto quality = [=](const auto &each) { return GoodsLook::of(std::invoke(id, each)).quality; };
    const auto end = goods.begin() + std::min(inSight, std::ssize(goods));
    return std::ranges::max_element(goods.begin(), end, {}, quality) - goods.begin();
}
