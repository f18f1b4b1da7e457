#include "app/wiring/retired_entries.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include <algorithm>
#include <string_view>

namespace {

struct Retired {
    std::string_view name;       // with a "*" at its end: all that begin so
    void (*handOut)() = nullptr; // what the player is still to have from it

    bool isNameOf(std::string_view entry) const
    {
        return name.ends_with('*') ? entry.starts_with(name.substr(0, name.size() - 1)) : entry == name;
    }
};

constexpr Retired retired[] = {
    {"clock_days*", TimeDataManager::takeOverWeek},
    {"DayIsCounted"},
    {"member_since"},
    {"legend_since"},
    {"SubscribedOn"},
    {"diamond_card_got"},
    {"fragment_card_got"},
    {"month_card_days*"},
    {"had_given_reward"},
    {"had_taken_items"},
    {"had_collected_letter"},
};

}

void dropRetiredEntries()
{
    for (const Retired &entry : retired)
        if (entry.handOut)
            entry.handOut();
    MPlayerPrefs::DeleteKeys([](const std::string &name) {
        return std::ranges::any_of(retired, [&](const Retired &entry) { return entry.isNameOf(name); });
    });
}
