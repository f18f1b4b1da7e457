// Callbacks that can be compared, so that a listener can be taken off again by naming the
// same function and receiver once more.
#pragma once

#include "engine/core/event.h"

#include <functional>
#include <string>
#include <utility>

template<class... Args> class CallBack {
public:
    // An operation of an object: equal to every other callback of the same two.
    template<class T, class Base> CallBack(T *receiver, void (Base::*operation)(Args...))
        : call([receiver, operation](Args... args) { (receiver->*operation)(std::forward<Args>(args)...); }),
          identity(bytes(static_cast<Base *>(receiver)) + bytes(operation))
    {
    }

    // A function, or anything else that can be called, which is equal to its own copies only.
    template<class Function> CallBack(Function function) : identity(identityOf(function))
    {
        call = std::move(function);
    }

    void operator()(Args... args) const { call(std::forward<Args>(args)...); }
    bool operator==(const CallBack &other) const { return identity == other.identity; }

private:
    template<class T> static std::string bytes(const T &value)
    {
        return {reinterpret_cast<const char *>(&value), sizeof value};
    }

    template<class Function> static std::string identityOf(const Function &function)
    {
        using Plain = void (*)(Args...);
        if constexpr (std::is_convertible_v<Function, Plain>)
            return bytes(static_cast<Plain>(function));
        else
            return bytes(++created);
    }

    static inline unsigned created = 0;
    std::function<void(Args...)> call;
    std::string identity;
};

// Click event of list cells, raised with the cell or its record.
template<class T> using EventClick = Event<T>;

// Raised when the state behind a notification badge has changed.
using InitRedDot = Event<>;
