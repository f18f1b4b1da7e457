// What lasts for a while: a festival, an event, a season, a day. Windows that belong to one name it in their
// template, and close when it is over. What is sold for money for it is in its list of charges.
#pragma once
#include <string>
#include <string_view>
#include <vector>

// Stands in the .cpp of its owner:
//
//     static const Occasion season("medal", runningSeason, "medal_over", {52, 53, 54});
class Occasion {
public:
    // `running` tells which one it is, by a number or a day, and nothing while there is none. `over` is the
    // key of what the player reads at its end.
    Occasion(const char *name, std::string (*running)(), const char *over, std::vector<int> charges = {});
    Occasion(const Occasion &) = delete;
    Occasion &operator=(const Occasion &) = delete;

    static const Occasion &of(std::string_view name); // which must exist
    static const Occasion *ofCharge(int charge);      // none for what is always sold

    bool tellIfOver() const; // tells the player: whether it is

    const char *const name;
    std::string (*const running)();
    const char *const over;
    const std::vector<int> charges; // of payConfig.xml

private:
    const Occasion *const next; // of the chain of all
};
