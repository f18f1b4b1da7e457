/*
 * Looks up what a hero's three ties cost and give, moves their levels from 0 (closed) up to 10,
 * and works out the fight values they add. Callers count ties from 0, as tiesLevel does, while the
 * tables count them from 1. Both public sums run through gainsOf and differ in where the partners
 * come from: the player's roster, or heroes built to match a rival. The two methods that change a
 * level save the hero at once.
 */
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/ties_data_manager.h"
#include "inventory/save_datas.h"

static constexpr int highestTieLevel = 10;

std::shared_ptr<const TiesInfo> TiesDataManager::GetTiesInfo(int baseId)
{
    return DataManager::tiesInfo.find(baseId);
}

std::shared_ptr<const TiesCondition> TiesDataManager::GetTiesConditionByLevel(int tie, int level)
{
    for (const auto &row : DataManager::tiesCondition)
        if (row->Part == tie + 1 && row->Level == level)
            return row;
    return nullptr;
}

std::shared_ptr<const TiesPlues> TiesDataManager::GetTiesPluesByLevel(int tie, int level)
{
    for (const auto &row : DataManager::tiesPlues)
        if (row->Id == tie + 1 && row->Level == level)
            return row;
    return nullptr;
}

TiesDataManager::ForEachTie<TiesCondition> TiesDataManager::GetTiesCondition(const HeroData &hero)
{
    ForEachTie<TiesCondition> next;
    // A row holds the cost of leaving its level, so the last step is read at level 9, and a tie at
    // level 10 gets that same row.
    for (size_t tie = 0; tie < next.size(); ++tie)
        next[tie] = GetTiesConditionByLevel(int(tie), std::min(hero.tiesLevel[tie], highestTieLevel - 1));
    return next;
}

TiesDataManager::ForEachTie<TiesPlues> TiesDataManager::GetTiesPlues(const HeroData &hero)
{
    ForEachTie<TiesPlues> now;
    // A closed tie is looked up as level 1, so the window can show what opening it would bring.
    for (size_t tie = 0; tie < now.size(); ++tie)
        now[tie] = GetTiesPluesByLevel(int(tie), std::clamp(hero.tiesLevel[tie], 1, highestTieLevel));
    return now;
}

void TiesDataManager::OpenHeroTies(HeroData &hero, int tie)
{
    // The level is set, not raised: calling this for a tie at level 4 would take it back to 1.
    hero.tiesLevel[size_t(tie)] = 1;
    SaveDatas::Instance().SaveRole(hero);
}

void TiesDataManager::UpgradeHeroTies(HeroData &hero, int tie)
{
    int &level = hero.tiesLevel[size_t(tie)];
    if (level >= highestTieLevel)
        return;
    ++level;
    SaveDatas::Instance().SaveRole(hero);
}

static FightAttribute gainsOf(const HeroData &hero,
                              const std::function<std::shared_ptr<HeroData>(int baseId)> &partnerOf)
{
    struct Gain {
        size_t tie;
        float FightAttribute::*stat;
        int TiesPlues::*percent;
    };
    // Each stat stands here once, which is why the loop below can assign its gain; a second row
    // for the same stat would have to be added instead.
    static constexpr Gain gains[] = {
        {0, &FightAttribute::HP, &TiesPlues::Plues1},
        {0, &FightAttribute::Dodge, &TiesPlues::Plues2},
        {1, &FightAttribute::PhysicsDefense, &TiesPlues::Plues2},
        {1, &FightAttribute::MagicDefense, &TiesPlues::Plues1},
        {2, &FightAttribute::CritChance, &TiesPlues::Plues1},
        {2, &FightAttribute::Attack, &TiesPlues::Plues2},
    };
    const auto info = TiesDataManager::GetTiesInfo(baseIdOf(hero));
    FightAttribute sum;
    if (!info)
        return sum;
    // These rows include closed ties at level 1, so only the count below keeps those out: levels
    // {3, 1, 0} give 2, and ties 0 and 1 count.
    const auto rows = TiesDataManager::GetTiesPlues(hero);
    // Ties are opened one after another, so it is enough to count them.
    const size_t open = hero.tiesLevel.size() - size_t(std::ranges::count(hero.tiesLevel, 0));
    for (size_t tie = 0; tie < std::min(open, info->TiesID.size()); ++tie)
        if (const auto partner = partnerOf(info->TiesID[tie]); partner && rows[tie]) {
            // The percentage is divided as a float, so 15 percent of a partner's 2000 HP gives 300
            // and not 0.
            const FightAttribute theirs = DataManager::Instance().getFightAttribute(*partner, false, false);
            for (const Gain &gain : gains)
                if (gain.tie == tie)
                    sum.*gain.stat = theirs.*gain.stat * (float((*rows[tie]).*gain.percent) / 100);
        }
    return sum;
}

FightAttribute TiesDataManager::GetFightAttribute(const HeroData &hero)
{
    // The levels come from the roster's entry, not from the hero passed in; a hero without an
    // entry gains nothing.
    const HeroRoster &roles = HeroRoster::Instance();
    const auto entry = roles.FindRoleInRolelist(hero);
    return entry ? gainsOf(*entry, [&](int id) { return roles.FindRoleInRolelistForTies(id); })
                 : FightAttribute();
}

FightAttribute TiesDataManager::GetRivalsAttribute(const HeroData &rival)
{
    return gainsOf(rival, [&](int id) { return HeroRows::CreateRole(id, rival.Quality, rival.Level); });
}
