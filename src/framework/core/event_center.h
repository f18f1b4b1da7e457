// The event bus: whoever finishes an action broadcasts its key, and whatever listens under
// that key runs. All listeners of one key take the same arguments.
#pragma once

#include "framework/core/call_back.h"

#include <memory>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <vector>

class EventCenter {
public:
    static bool HasEventKey(const std::string &key); // spare
    static void ClearAllEvents();                    // spare

    // Throws when the key's listeners take other arguments.
    template<class... Args> static void AddListener(const std::string &key, CallBack<Args...> listener)
    {
        add(key, typeid(CallBack<Args...>), std::make_shared<CallBack<Args...>>(std::move(listener)));
    }

    // Takes off the latest registration of the listener; throws when the key has none at all.
    template<class... Args>
    static void RemoveListener(const std::string &key, const CallBack<Args...> &listener)
    {
        remove(key, typeid(CallBack<Args...>), [&listener](const void *other) {
            return *static_cast<const CallBack<Args...> *>(other) == listener;
        });
    }

    // A key without listeners is no error; listeners that take other arguments are one.
    template<class... Args> static void Broadcast(const std::string &key, const Args &...args)
    {
        using Listener = CallBack<Passed<Args>...>;
        for (const auto &listener : listenersOf(key, typeid(Listener)))
            (*static_cast<const Listener *>(listener.get()))(args...);
    }

private:
    // A quoted text reaches its listeners as std::string.
    template<class T> using Passed =
        std::conditional_t<std::is_convertible_v<T, const char *>, std::string, T>;
    using Listeners = std::vector<std::shared_ptr<const void>>;

    static void add(const std::string &key, const std::type_info &type, std::shared_ptr<const void> listener);
    static void remove(const std::string &key, const std::type_info &type,
                       const std::function<bool(const void *)> &isSame);
    // A copy: listeners may add, remove and broadcast while they run.
    static Listeners listenersOf(const std::string &key, const std::type_info &type);
};
