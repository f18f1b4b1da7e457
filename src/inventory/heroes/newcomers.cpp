#include "inventory/heroes/newcomers.h"
#include "data/save/m_player_prefs.h"
#include "engine/text/delimited.h"
#include "engine/text/numbers.h"
#include "inventory/heroes/roster.h"

static constexpr const char *newcomersKey = "newcomers"; // "5045_5046"

std::vector<int> Newcomers::unseen()
{
    std::vector<int> heroes;
    if (!MPlayerPrefs::HasKey(newcomersKey)) // the main menu asks in each frame
        return heroes;
    for (const std::string &id : split(MPlayerPrefs::GetString(newcomersKey), "_"))
        if (const auto hero = toInt(id); hero && HeroRoster::Instance().IsOwnRole(*hero))
            heroes.push_back(*hero);
    return heroes;
}

static void save(const std::vector<int> &heroes)
{
    if (heroes.empty())
        MPlayerPrefs::DeleteKey(newcomersKey);
    else
        MPlayerPrefs::SetString(newcomersKey, join(heroes, "_"));
}

void Newcomers::join(int hero)
{
    auto heroes = unseen();
    heroes.push_back(hero);
    save(heroes);
}

void Newcomers::meet(int hero)
{
    auto heroes = unseen();
    if (std::erase(heroes, hero))
        save(heroes);
}
