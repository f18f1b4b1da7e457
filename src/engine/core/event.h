#pragma once
#include "engine/core/ref.h"
#include <algorithm>
#include <exception>
#include <functional>
#include <memory>
#include <vector>

void reportFailedListener(const std::exception &error);

// Listeners are called in the order in which they came. Raising walks a snapshot, so they may come and go
// meanwhile; one that left is not called any more. A subscription ends with its owner. An error inside ends
// that listener alone: who raised the event may be in the middle of a purchase.
template<class... Args> class Event {
public:
    using Handler = std::function<void(Args...)>;

    void listen(const Referable &owner, Handler handler) { add({&owner, true, std::move(handler)}); }
    void listen(Handler handler) { add({{}, false, std::move(handler)}); } // for the whole run
    void forget(const Referable &owner)
    {
        for (auto &listener : listeners)
            if (listener->owned && listener->owner.target() == &owner)
                listener->handler = nullptr;
        sweep();
    }
    void clear()
    {
        for (auto &listener : listeners)
            listener->handler = nullptr;
        listeners.clear();
    }
    bool empty() const
    {
        return std::none_of(listeners.begin(), listeners.end(),
                            [](const auto &listener) { return listener->lives(); });
    }

    void operator()(Args... args)
    {
        if (listeners.empty())
            return;
        sweep();
        const auto snapshot = listeners;
        for (const auto &listener : snapshot)
            if (listener->lives())
                call(listener->handler, args...);
    }

private:
    struct Listener {
        AnyRef owner;
        bool owned;
        Handler handler;
        bool lives() const { return handler && (!owned || owner.target()); }
    };
    static void call(Handler handler, const Args &...args) // a copy: it may end its own subscription
    {
        try {
            handler(args...);
        } catch (const std::exception &error) {
            reportFailedListener(error);
        }
    }
    void add(Listener listener) { listeners.push_back(std::make_shared<Listener>(std::move(listener))); }
    void sweep()
    {
        std::erase_if(listeners, [](const auto &listener) { return !listener->lives(); });
    }
    std::vector<std::shared_ptr<Listener>> listeners;
};
