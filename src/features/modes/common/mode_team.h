#pragma once
#include "features/stages/team_rules.h"
#include <array>

// The three places of a mode's own team, any of which may be empty. It remembers base ids, so it is still
// right after a hero has changed its skin.
class ModeTeam {
public:
    using Hero = TeamRules::Hero;
    using Team = TeamRules::Team;

    Team heroes() const; // the roster's records, place by place
    std::vector<int> ids() const;
    int size() const { return int(ids().size()); }
    bool has(const HeroData &hero) const;

    void set(const Team &team);
    void keepOnly(const std::vector<Hero> &allowed);
    void clear() { places = {}; }

private:
    std::array<int, 3> places{};
};

std::vector<TeamRules::Hero> ownedHeroes(); // in the roster's order
