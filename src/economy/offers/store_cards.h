#pragma once
#include "engine/text/dates.h"
#include <functional>
#include <vector>

// Whether something that is paid for still runs. Only the answer to the latest question counts, and it is for
// all who have asked; what is bought meanwhile answers them, too.
class RunQuestion {
public:
    // Gives what is to be called with the answer; that tells false when a newer answer has counted already.
    // After a long silence, `otherwise` counts as the answer.
    std::function<bool(bool)> ask(bool otherwise, std::function<void(bool)> then);
    void settle(bool runs);

private:
    int latest = 0;
    std::vector<std::function<void(bool)>> waiting;
};

// A card that is sold for thirty days. The store tells whether it runs. When a letter or a gift code has
// brought one since the store last sold it, the end that the game has noted counts, too.
struct StoreCard {
    static constexpr int days = 30;
    static void askWhetherItRuns(int payItem, std::optional<DateTime> notedEnd,
                                 std::function<void(bool)> answer);
    static void noteBought(int payItem);  // the store has sold it
    static void noteGranted(int payItem); // it came as goods
};
