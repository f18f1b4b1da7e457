#pragma once
#include "engine/core/component.h"
#include <functional>

// Hears the answer to one request, at an operation of the facade's object that the request names. Each
// request has a name of its own, so that a late answer, or one that comes again, is never taken for
// another's.
class RelayedAnswer final : public Component {
public:
    using Action = std::function<void(const std::string &answer)>;

    // Gives the name: the relay's, and from the second request on also a number.
    static std::string await(Object &facade, const std::string &relay, Action action);

    std::span<const Operation> operations() const override { return {&heard, 1}; }

private:
    std::string name;
    Operation heard{};
    Action action;
};
