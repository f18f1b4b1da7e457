#pragma once
#include "engine/core/event.h"
#include "sdk/common/log_data.h"
#include <optional>

struct LItemCountChangeEvent {
    int itemId, nums;
    std::optional<LogData> mLogData;
    bool isConsume() const { return nums < 0; }
};

struct LItemUpgradeEvent {
    int itemId;
};

// For a game that tells the SDK's listeners of a change in its own data.
struct LGameDataChanedEvent {
    int dataId;
};

// Tells whoever listens what became of the SDK's goods. A listener hears one kind of event:
//
//     LGameEventDispatcher::addListener<LItemUpgradeEvent>(*this, [](const auto &event) { ... });
class LGameEventDispatcher {
    template<class Kind> static inline Event<const Kind &> listeners;

public:
    // Takes the place of the listener that the same owner added before.
    template<class Kind>
    static void addListener(const Referable &owner, std::function<void(const Kind &)> listener)
    {
        removeListener<Kind>(owner);
        listeners<Kind>.listen(owner, std::move(listener));
    }
    template<class Kind> static void removeListener(const Referable &owner) { listeners<Kind>.forget(owner); }
    template<class Kind> static void dispatcherEvent(const Kind &event) { listeners<Kind>(event); }
};
