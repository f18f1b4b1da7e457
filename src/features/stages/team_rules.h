#pragma once
#include "inventory/heroes/line_up.h"

// How heroes take their places in a team: in the line-up, or in that of a mode. The first place leads, and is
// never left empty once it is taken.
struct TeamRules {
    using Hero = std::shared_ptr<HeroData>;
    using Team = std::vector<Hero>; // none for an empty place

    static bool isEmpty(const Team &team);
    static int placeOf(const Team &team, const Hero &hero); // -1: in none. Of no hero: the first empty one
    // A newcomer sends away who stands there; two members change places.
    static Team with(Team team, const Hero &hero, int place);
    static Team without(Team team, const Hero &hero);

    // --- The line-up

    static void setLineUp(const Team &team); // a newcomer shows the power gained
    static void sendIntoFights();
    static bool CanShowExpDot(const Hero &hero); // what the player holds would raise its level
    static bool CanShowRedpoint();
};
