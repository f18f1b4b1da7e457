/*
 * Turns three remembered base ids into the roster's heroes and back; 0 marks an empty place.
 */
#include "features/modes/common/mode_team.h"
#include "data/tables/rows/heroes.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"

ModeTeam::Team ModeTeam::heroes() const
{
    Team team;
    for (const int id : places)
        team.push_back(id ? HeroRoster::Instance().FindRoleInRolelist(id) : nullptr);
    return team;
}

std::vector<int> ModeTeam::ids() const
{
    // Empty places are dropped, so 5, 0, 7 becomes 5, 7 and an index here is no place.
    std::vector<int> filled(places.begin(), places.end());
    std::erase(filled, 0);
    return filled;
}

bool ModeTeam::has(const HeroData &hero) const
{
    return std::ranges::count(places, baseIdOf(hero)) > 0;
}

void ModeTeam::set(const Team &team)
{
    // Places that the team does not fill are emptied, and heroes past the third are left out.
    for (size_t place = 0; place < places.size(); ++place)
        places[place] = place < team.size() && team[place] ? baseIdOf(*team[place]) : 0;
}

void ModeTeam::keepOnly(const std::vector<Hero> &allowed)
{
    // An empty list clears the team; the heroes in it must not be null.
    for (int &id : places)
        if (std::ranges::none_of(allowed, [&](const Hero &hero) { return baseIdOf(*hero) == id; }))
            id = 0;
}

std::vector<TeamRules::Hero> ownedHeroes()
{
    return HeroRoster::Instance().ScreenRole(AttributeEnum::RoleIsOwn, 1).value();
}
