#pragma once
#include "engine/core/event.h"
#include "sdk/common/log_data.h"
#include <algorithm>
#include <optional>
#include <typeindex>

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
public:
    template<class Kind> using OnEvent = std::function<void(const Kind &)>;

    // An owner may have several; the same one twice is told once.
    template<class Kind> static void addListener(const Referable &owner, OnEvent<Kind> listener)
    {
        whenIdle([owner = AnyRef(&owner), listener] {
            const std::type_index handler = listener.target_type();
            std::erase_if(known<Kind>, [](const Entry &entry) { return !entry.owner.target(); });
            const bool isNew = std::ranges::none_of(known<Kind>, [&](const Entry &entry) {
                return entry.owner.target() == owner.target() && entry.handler == handler;
            });
            if (!owner.target() || !isNew)
                return;
            known<Kind>.push_back({owner, handler});
            listeners<Kind>.listen(*owner.target(), listener);
        });
    }
    template<class Kind> static void removeListener(const Referable &owner)
    {
        whenIdle([owner = AnyRef(&owner)] {
            std::erase_if(known<Kind>,
                          [&](const Entry &entry) { return entry.owner.target() == owner.target(); });
            if (owner.target())
                listeners<Kind>.forget(*owner.target());
        });
    }
    template<class Kind> static void dispatcherEvent(const Kind &event)
    {
        const bool isInner = std::exchange(isDispatching, true);
        listeners<Kind>(event);
        isDispatching = isInner;
        if (!isInner)
            for (const auto &change : std::exchange(waiting, {}))
                change();
    }

private:
    struct Entry {
        AnyRef owner;
        std::type_index handler; // a lambda has a type of its own
    };
    template<class Kind> static inline Event<const Kind &> listeners;
    template<class Kind> static inline std::vector<Entry> known;

    // Who comes or goes while an event is told does so behind it, and still hears of it when he goes.
    static void whenIdle(std::function<void()> change)
    {
        isDispatching ? waiting.push_back(std::move(change)) : change();
    }
    static inline std::vector<std::function<void()>> waiting;
    static inline bool isDispatching = false;
};
