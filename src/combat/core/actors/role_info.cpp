#include "combat/core/actors/role_info.h"
#include "combat/core/actors/enemy.h"
#include "combat/core/actors/player.h"
#include "engine/core/enum_names.h"
#include "engine/world/layers.h"

COMPONENT(RoleInfo)
COMPONENT(Product)

static constexpr std::string_view roleTypeNames[] = {"Enemy", "Player",      "Boss",
                                                     "Box",   "TreeMonster", "Nonliving"};
ENUM_FIELD(EnumRoleType, roleTypeNames)

void RoleInfo::Init()
{
    if (roleType == EnumRoleType::Enemy || roleType == EnumRoleType::Boss) {
        if (Player *hero = get<Player>())
            hero->destroyNow();
        object().getOrAdd<Enemy>().InitData();
        object().tag = "Enemy";
        object().layer = Layer::Enemy;
    } else if (roleType == EnumRoleType::Player) {
        if (Enemy *enemy = get<Enemy>())
            enemy->destroyNow();
        object().getOrAdd<Player>(); // takes its numbers with its first frame
        object().tag = "Player";
        object().layer = Layer::Player;
    }
}

void RoleInfo::rememberTemplate()
{
    if (authored)
        return;
    authored = Authored{*this, attacks, skills, {}};
    for (const SkillSlots *list : {&skills, &transSkills, &Kavroskills, &SeveralSkill})
        for (const auto &record : *list)
            authored->reductions.emplace_back(record, record->reduceCD);
}

void RoleInfo::restoreTemplate()
{
    rememberTemplate();
    static_cast<FightingNumbers &>(*this) = authored->numbers;
    attacks = authored->attacks;
    skills = authored->skills;
    for (const auto &[record, reduceCD] : authored->reductions)
        record->reduceCD = reduceCD;
}

// What is written into the stand-in is forgotten by the next time it is needed.
template<class Record> static Record &inSlot(const std::vector<std::shared_ptr<Record>> &slots, int slot)
{
    static Record nothing;
    return size_t(slot) < slots.size() ? *slots[size_t(slot)] : nothing = Record();
}

Skill &RoleInfo::skill(int slot)
{
    return inSlot(skills, slot);
}

Attack &RoleInfo::attack(int step)
{
    return inSlot(attacks, step);
}

void RoleInfo::takeModel(size_t attacksOfEach)
{
    const auto fill = [this](auto &slots, const auto &ofAllModels, size_t perModel) {
        for (size_t slot = 0; slot < slots.size(); ++slot)
            if (const size_t record = slot + size_t(curModel) * perModel; record < ofAllModels.size())
                slots[slot] = ofAllModels[record];
    };
    fill(attacks, Kavroattcks, attacksOfEach);
    fill(skills, Kavroskills, skillsPerModel);
    for (const auto &step : attacks)
        step->damage = attckNum;
}

void RoleInfo::splitIntoModels()
{
    Kavroattcks = attacks;
    Kavroskills = skills;
    attacks.resize(std::min<size_t>(attacks.size(), attacksPerModel));
    skills.resize(std::min<size_t>(skills.size(), skillsPerModel));
    takeModel(attacksPerModel);
}

void RoleInfo::refreshDamage()
{
    for (const AttackSlots *form : {&attacks, &transAttacks})
        for (const auto &step : *form)
            step->damage = attckNum;
    for (const auto &record : skills)
        record->damage = record->damageAt(attckNum);
    // A transformed skill has its own rate, and the level of the one whose place it takes.
    for (size_t slot = 0; slot < transSkills.size(); ++slot)
        transSkills[slot]->damage =
            attckNum * transSkills[slot]->HurtRate / 100 + skill(int(slot)).HurtRateAdd;
}

Material RoleInfo::shining(const char *name, uint32_t color, float glow)
{
    Material material;
    material.name = name;
    material.color = Color::hex(color);
    material.glow = glow;
    return material;
}
