/*
 * Works out who stands where in a team. with() and without() change a copy, so nothing takes
 * effect until setLineUp() writes the differences to the shared line-up and passes it on to the
 * fights. Members are matched by base id, so two records of one hero count as the same.
 */
#include "features/stages/team_rules.h"
#include "data/tables/rows/heroes.h"
#include "inventory/heroes/hero_steps.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"

bool TeamRules::isEmpty(const Team &team)
{
    return std::ranges::count(team, nullptr) == std::ssize(team);
}

int TeamRules::placeOf(const Team &team, const Hero &hero)
{
    const auto found = std::ranges::find_if(team, [&](const Hero &member) {
        return member && hero ? baseIdOf(*member) == baseIdOf(*hero) : member == hero;
    });
    return found == team.end() ? -1 : int(found - team.begin());
}

TeamRules::Team TeamRules::with(Team team, const Hero &hero, int place)
{
    Hero &there = team.at(size_t(place));
    const int from = placeOf(team, hero);
    // A newcomer goes to the first place if that is empty, whatever place was asked for.
    if (from < 0)
        (team[0] ? there : team[0]) = hero;
    else if (from > 0 || there)
        std::swap(team[size_t(from)], there);
    return team;
}

TeamRules::Team TeamRules::without(Team team, const Hero &hero)
{
    // Neither the leader, at 0, nor a hero who is not in the team, at -1, is removed.
    if (const int place = placeOf(team, hero); place > 0)
        team[size_t(place)] = nullptr;
    return team;
}

// --- The line-up

void TeamRules::setLineUp(const Team &team)
{
    // A copy, as the line-up changes during the loop. Compared with it, two members who swap are
    // not taken for newcomers. The team must not be longer than the line-up.
    const Team before = LineUp::ToPlayRole;
    for (size_t place = 0; place < team.size(); ++place)
        if (const Hero &hero = team[place]; hero != before[place])
            LineUp::ChangeToPlayList(int(place), hero, hero && placeOf(before, hero) < 0);
    sendIntoFights();
}

void TeamRules::sendIntoFights()
{
    HeroRoster::Instance().fightRoleList = LineUp::ToPlayRole;
}

bool TeamRules::CanShowExpDot(const Hero &hero)
{
    return hero && HeroSteps::canLearn(*hero);
}

bool TeamRules::CanShowRedpoint()
{
    return std::ranges::any_of(LineUp::ToPlayRole, CanShowExpDot);
}
