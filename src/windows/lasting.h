#pragma once
#include <map>
#include <memory>
#include <string>

// What a window remembers from one showing to the next, under a name of its own:
//
//   int &chosen = lasting<int>("CardListPanel.chosen");
//
// It outlasts the closed windows that are dropped for the room that they take, and begins anew with all
// windows when the scene changes.
class LastingValues {
public:
    template<class T> static T &find(const std::string &name, const T &initial)
    {
        std::unique_ptr<Value> &found = all[name];
        if (!found)
            found = std::make_unique<ValueOf<T>>(initial);
        return static_cast<ValueOf<T> &>(*found).value;
    }
    static void beginAnew() // in their places: a window may have outlasted the change
    {
        for (const auto &[name, value] : all)
            value->reset();
    }

private:
    struct Value {
        virtual ~Value() = default;
        virtual void reset() = 0;
    };
    template<class T> struct ValueOf final : Value {
        explicit ValueOf(const T &initial) : value(initial), initial(initial) {}
        void reset() override { value = initial; }
        T value;
        const T initial;
    };
    static inline std::map<std::string, std::unique_ptr<Value>> all;
};

template<class T> T &lasting(const std::string &name, const T &initial = {})
{
    return LastingValues::find<T>(name, initial);
}
