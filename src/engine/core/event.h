#pragma once
#include "engine/core/ref.h"
#include <functional>
#include <memory>
#include <vector>

// What is the same for all events: a file that only declares one has hardly anything to compile.
class Listeners {
public:
    Listeners() = default;
    ~Listeners();

    void forget(const Referable &owner);
    void clear();
    bool empty() const;

protected:
    struct Listener {
        AnyRef owner;
        bool owned, ended = false;

        explicit Listener(const Referable *owner) : owner(owner), owned(owner) {}
        virtual ~Listener() = default;
        bool lives() const { return !ended && (!owned || owner.target()); }
    };
    using List = std::vector<std::shared_ptr<Listener>>;

    void add(std::shared_ptr<Listener> listener);
    const List &living();
    static void reportFailed(const std::exception &error);

private:
    List all;
};

// Listeners are called in the order in which they came. Raising walks a snapshot, so they may come and go
// meanwhile; one that left is not called any more. A subscription ends with its owner. An error inside ends
// that listener alone: who raised the event may be in the middle of a purchase.
template<class... Args> class Event : public Listeners {
public:
    using Handler = std::function<void(Args...)>;

    void listen(const Referable &owner, Handler handler)
    {
        add(std::make_shared<Subscription>(&owner, handler));
    }
    void listen(Handler handler)
    {
        add(std::make_shared<Subscription>(nullptr, handler));
    } // for the whole run

    void operator()(Args... args)
    {
        const List snapshot = living();
        for (const auto &listener : snapshot)
            if (listener->lives())
                try {
                    static_cast<Subscription &>(*listener).handler(args...);
                } catch (const std::exception &error) {
                    reportFailed(error);
                }
    }

private:
    struct Subscription final : Listener {
        Handler handler;
        Subscription(const Referable *owner, Handler &handler) : Listener(owner), handler(std::move(handler))
        {
        }
    };
};
