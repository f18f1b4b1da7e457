#pragma once
#include "engine/core/event.h"
#include "engine/core/mistakes.h"
#include <exception>
#include <optional>
#include <tuple>
#include <utility>

// Tells latecomers at once what was raised last.
template<class... Args> class LatchedEvent {
public:
    using Handler = std::function<void(Args...)>;

    void listen(const Referable &owner, Handler handler)
    {
        tell(handler);
        event.listen(owner, std::move(handler));
    }
    void listen(Handler handler)
    {
        tell(handler);
        event.listen(std::move(handler));
    }
    void forget(const Referable &owner) { event.forget(owner); }
    bool isHeard() const { return !event.empty(); }
    void withdraw() { last.reset(); } // latecomers hear nothing until it is raised again
    void operator()(Args... args)
    {
        last.emplace(args...);
        event(args...);
    }

private:
    void tell(const Handler &handler) const
    {
        if (last)
            std::apply(handler, *last);
    }
    Event<Args...> event;
    std::optional<std::tuple<Args...>> last;
};

// Keeps what nobody was there to hear for the first who listens.
template<class Value> class QueuedEvent {
public:
    using Handler = std::function<void(Value)>;

    void listen(const Referable &owner, Handler handler)
    {
        event.listen(owner, std::move(handler));
        deliver();
    }
    void listen(Handler handler)
    {
        event.listen(std::move(handler));
        deliver();
    }
    void forget(const Referable &owner) { event.forget(owner); }
    bool isHeard() const { return !event.empty(); }
    void operator()(Value value)
    {
        unheard.push_back(std::move(value));
        if (!event.empty())
            deliver();
    }

private:
    // One that a listener fails on costs it none of the others.
    void deliver()
    {
        for (const Value &value : std::exchange(unheard, {})) {
            try {
                event(value);
            } catch (const std::exception &error) {
                Mistakes::report(std::string("an early message failed: ") + error.what());
            }
        }
    }
    Event<Value> event;
    std::vector<Value> unheard;
};
