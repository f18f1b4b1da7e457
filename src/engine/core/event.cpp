#include "engine/core/event.h"
#include "engine/core/mistakes.h"
#include <algorithm>

Listeners::~Listeners() = default;

void Listeners::add(std::shared_ptr<Listener> listener)
{
    // Drops those whose owners are gone. An event that is seldom raised would otherwise keep the listeners of
    // every scene that was ever open.
    living();
    all.push_back(std::move(listener));
}

void Listeners::forget(const Referable &owner)
{
    for (const auto &listener : all)
        if (listener->owned && listener->owner.target() == &owner)
            listener->ended = true;
    living();
}

void Listeners::clear()
{
    for (const auto &listener : all)
        listener->ended = true;
    living();
}

bool Listeners::empty() const
{
    return std::ranges::none_of(all, &Listener::lives);
}

const Listeners::List &Listeners::living()
{
    std::erase_if(all, [](const auto &listener) { return !listener->lives(); });
    return all;
}

void Listeners::reportFailed(const std::exception &error)
{
    Mistakes::report(std::string("a listener failed: ") + error.what());
}
