#pragma once
#include "engine/core/for_each.h"
#include "engine/core/ref.h"
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

class Component;
class Object;

// What an operation can be called with: nothing, a number, a truth value, a text or an object.
using Argument = std::variant<std::monostate, int, float, bool, std::string, Ref<Object>>;

// An operation that templates, animations, timers and answers from outside call by its name.
struct Operation {
    std::string_view name;
    Argument takes; // tells the type only
    void (*run)(Component &, const Argument &);

    // False when the argument does not fit. A text that reads as the wanted type fits, and an operation
    // without an argument takes any call.
    bool call(Component &on, const Argument &argument) const;
};

template<class Result, class Class> void argumentOf(Result (Class::*)());
template<class Result, class Class, class Taken>
std::remove_cvref_t<Taken> argumentOf(Result (Class::*)(Taken));
template<class T> using ArgumentFor =
    std::conditional_t<std::is_pointer_v<T>, Ref<Object>, std::conditional_t<std::is_enum_v<T>, int, T>>;

template<class Self, auto method> constexpr Operation operation(std::string_view name)
{
    using Taken = decltype(argumentOf(method));
    if constexpr (std::is_void_v<Taken>) {
        return {name, {}, [](Component &on, const Argument &) { (static_cast<Self &>(on).*method)(); }};
    } else {
        using Held = ArgumentFor<Taken>;
        return {name, Held(), [](Component &on, const Argument &argument) {
                    if constexpr (std::is_pointer_v<Taken>)
                        (static_cast<Self &>(on).*method)(std::get<Held>(argument).get());
                    else
                        (static_cast<Self &>(on).*method)(Taken(std::get<Held>(argument)));
                }};
    }
}

#define OPERATION_ROW(name) operation<Self, &Self::name>(#name),

// Lists the operations of a component that can be called by name.
#define OPERATIONS(...) OPERATION_LIST(operations, __VA_ARGS__)
// The same in a component from which others derive that have operations of their own.
#define COMMON_OPERATIONS(...) OPERATION_LIST(commonOperations, __VA_ARGS__)
#define OPERATION_LIST(list, ...)                                                                            \
    std::span<const Operation> list() const override                                                         \
    {                                                                                                        \
        using Self = std::remove_const_t<std::remove_pointer_t<decltype(this)>>;                             \
        static const Operation all[] = {FOR_EACH(OPERATION_ROW, __VA_ARGS__)};                               \
        return all;                                                                                          \
    }
