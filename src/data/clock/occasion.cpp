/*
 * Chains the occasions as they are built and finds them by name or by charge; whether one is over
 * is asked of its owner's runs() at each call.
 */
#include "data/clock/occasion.h"
#include "framework/notice/notices.h"
#include <algorithm>
#include <stdexcept>
#include <utility>

// Constant-initialized, so it is null before a static Occasion of another .cpp links itself in.
static const Occasion *latest = nullptr;

Occasion::Occasion(const char *name, bool (*runs)(), const char *over, std::vector<int> charges)
    : name(name), runs(runs), over(over), charges(std::move(charges)), next(std::exchange(latest, this))
{
}

const Occasion &Occasion::of(std::string_view name)
{
    for (const Occasion *each = latest; each; each = each->next)
        if (each->name == name)
            return *each;
    throw std::out_of_range("no occasion " + std::string(name));
}

const Occasion *Occasion::ofCharge(int charge)
{
    // If two list the same charge, the one built later is found.
    for (const Occasion *each = latest; each; each = each->next)
        if (std::ranges::count(each->charges, charge) > 0)
            return each;
    return nullptr;
}

bool Occasion::tellIfOver() const
{
    const bool isOver = !runs();
    if (isOver)
        toast(over);
    return isOver;
}
