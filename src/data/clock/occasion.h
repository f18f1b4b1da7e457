// What lasts for a while: a festival, an event, a season, a weekday. When it is over, its windows may stay
// open, but none sells the charges that it lists any more.
#pragma once
#include <string_view>
#include <vector>

// Stands in the .cpp of its owner:
//
//     static const Occasion season("medal", seasonRuns, "medal_over", {52, 53, 54});
class Occasion {
public:
    // `over` is the key of what the player reads who comes too late.
    Occasion(const char *name, bool (*runs)(), const char *over, std::vector<int> charges);
    Occasion(const Occasion &) = delete;
    Occasion &operator=(const Occasion &) = delete;

    static const Occasion &of(std::string_view name); // which must exist
    static const Occasion *ofCharge(int charge);      // none for what is always sold

    bool tellIfOver() const; // tells the player: whether it is

    const char *const name;
    bool (*const runs)();
    const char *const over;
    const std::vector<int> charges; // of payConfig.xml

private:
    const Occasion *const next; // of the chain of all
};
