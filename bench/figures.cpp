// A roster's portraits.
#include "bench.h"

#include "engine/core/memory.h"
#include "engine/core/resources.h"
#include "engine/draw/picture.h"
#include "engine/world/figure.h"
#include "engine/world/portrait.h"

// Every hero in a cell of 100 units on a screen of 1920 x 1080, for the first time.
static void roster()
{
    keepMemoryReady();
    std::vector<Portrait> portraits;
    // Skins and foes are looked up as well, so their share is in this time although they stay out
    // of the list. The order of the tests matters: a portrait without a figure is dropped before
    // anything is borrowed by its empty name.
    report("figures_roster_read", milliseconds([&] {
               for (const std::string &name : Resources::in("figures")) {
                   const Portrait portrait = Portrait::named("hero_" + name);
                   const bool isSkin = name.find('5') != name.npos;
                   if (!isSkin && !portrait.figure.empty() &&
                       !Resources::borrow(portrait.figure)->get<Figure>()->isFoe)
                       portraits.push_back(portrait);
               }
           }),
           "ms");
    // Works on the list that the reading filled, so the two must stay in this order.
    report("figures_roster_paint", milliseconds([&] {
               for (const Portrait &portrait : portraits)
                   portrait.picture(150);
           }),
           "ms");
}
static const Workload rosterWorkload("roster", roster);
