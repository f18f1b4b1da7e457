/*
 * Makes heroes out of table rows. FindRoleNotClone hands out the shared row for reading, and
 * FindRole copies it; the makers build on such a copy, adding skills, level and stars, so the
 * tables stay unchanged. An id without a row gives null, which the makers pass on to their caller.
 */
#include "inventory/heroes/rows.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "framework/core/m_debug.h"
#include "framework/text/language_manager.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/skill_data_manager.h"
#include "inventory/heroes/skills.h"
#include "inventory/stats.h"

using Hero = HeroRows::Hero;

static constexpr int formedHero = 5040;

int baseIdOf(const HeroData &hero)
{
    // The first skin is the hero's own id, while RoleID changes with the skin worn. A row without
    // skins has just its RoleID.
    return hero.skins.empty() ? hero.RoleID : hero.skins[0];
}

bool hasForms(const HeroData &hero)
{
    return baseIdOf(hero) == formedHero;
}

Hero HeroRows::FindRole(int id)
{
    const Row row = FindRoleNotClone(id);
    return row ? DataManager::Clone(*row) : nullptr;
}

HeroRows::Row HeroRows::FindRoleNotClone(int id)
{
    return DataManager::Roles.find(id);
}

Hero HeroRows::CreateRole(int id)
{
    const Hero hero = FindRole(id);
    if (hero)
        HeroSkills::setInitialSkills(*hero);
    return hero;
}

Hero HeroRows::CreateRole(int id, int stars, int level)
{
    const Hero hero = CreateRole(id);
    if (hero) {
        hero->Level = level;
        HeroGrowth::raiseStarsTo(*hero, stars);
    }
    return hero;
}

std::shared_ptr<const EnemyData> HeroRows::getEnemyData(int id)
{
    return DataManager::Enemies.find(&EnemyData::RoleID, id);
}

Hero HeroRows::CreateHelpRole(int id, int level)
{
    const Hero hero = FindRole(id);
    if (!hero)
        return nullptr;
    hero->Level = level;
    for (size_t slot = 0; slot < SkillSlot::shown; ++slot)
        hero->ownSkills[slot] = SkillDataManager::CreateSkill(HeroSkills::skillOfSlot(*hero, slot));
    return hero;
}

std::string HeroRows::GetRaceName(int race)
{
    static constexpr const char *names[] = {"kqe_219", "kqe_220", "kqe_221"};
    // Races count from 1 and the names from 0; any other number gives an empty text.
    return race >= 1 && race <= 3 ? LanguageManager::GetText(names[race - 1]) : "";
}

Hero HeroRows::getBossData(int id, int stars, int level)
{
    if (stars < 1) {
        MDebug::LogError("品质太低了");
        return nullptr;
    }
    const Hero boss = FindRole(id);
    if (!boss)
        return nullptr;
    HeroSkills::setInitialSkills(*boss);
    // Stars are raised from one, whatever the row says, and then set to the number asked for.
    boss->Quality = 1;
    HeroGrowth::raiseStarsTo(*boss, stars);
    boss->Quality = stars;
    boss->Level = level;
    // The main stats are reckoned for the level and stars given, replacing those of the row.
    setMainStats(*boss, grownStats(*boss, level, stars));
    return boss;
}
