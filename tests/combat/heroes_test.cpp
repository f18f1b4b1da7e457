// The heroes as they ship: every model of the hero table, on the player's side and on the other.
#include "combat/arena.h"
#include "combat/core/scene/casting.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/skills.h"
#include "engine/core/resources.h"
#include "engine/world/animator.h"
#include "engine/world/effects.h"
#include "framework/battle/resource_pool.h"
#include "inventory/heroes/role_data_manager.h"

namespace {

class Heroes : public Arena {
protected:
    Heroes() { ResourcePool::Instance().Roles.clear(); }

    static std::vector<int> idsBetween(int first, int last)
    {
        std::vector<int> ids;
        for (const auto &[id, row] : DataManager::Roles)
            if (id >= first && id <= last)
                ids.push_back(id);
        return ids;
    }

    // At its best, so that it knows all its skills.
    void enterAs(int id)
    {
        PlayerManager::ClearData();
        RoleDataManager::Instance().fightRoleList = {RoleDataManager::CreateRole(id, 6, 60)};
        enter();
    }

    static Enemy &bossAt(Vec3 place, int id)
    {
        const auto row = RoleDataManager::FindRoleNotClone(id);
        RoleInfo &info = placeRole(*roleTemplate(row->RoleModel), place, {});
        info.roleType = EnumRoleType::Boss;
        info.RoleID = id;
        info.level = 60, info.slv = 6;
        info.Init();
        return *info.get<Enemy>();
    }

    void expectNoComplaint() const
    {
        for (const char *complaint : {"rror", "no state", "no sound", "is no "})
            EXPECT_EQ(log.text.find(complaint), std::string::npos) << log.text;
    }
};

} // namespace

TEST_F(Heroes, EveryModelHasItsSkillsAndWhatTheyName)
{
    for (const auto &[id, row] : DataManager::Roles) {
        SCOPED_TRACE(row->RoleModel);
        const Ref<Object> model = roleTemplate(row->RoleModel);
        ASSERT_TRUE(model);
        const RoleInfo &info = *model->get<RoleInfo>();
        EXPECT_EQ(info.attacks.size(), 3u);
        for (int slot = 0; slot < RoleInfo::skillsPerModel; ++slot) {
            const Skill &skill = *info.skills.at(size_t(info.curModel * RoleInfo::skillsPerModel + slot));
            EXPECT_EQ(skill.skillId, row->SkillBox.at(size_t(slot)));
            for (const EffectPoint &point : skill.effectPoints)
                for (const Effect &effect : point.effectIns)
                    EXPECT_TRUE(ResourcePool::Instance().find(effect.effectName)) << effect.effectName;
            for (const AnimaPoint &point : skill.damagePoints)
                EXPECT_TRUE(!point.isAncher || ResourcePool::Instance().find(point.bulletName));
        }
    }
    for (const auto &[id, buff] : DataManager::Buffs)
        EXPECT_TRUE(Resources::pattern("Buff/" + buff->BuffEffectName)) << id;
}

TEST_F(Heroes, EverySkillOfEveryHeroAndSkinHurtsAndEnds)
{
    for (const int id : idsBetween(RoleDataManager::firstHero, RoleDataManager::lastSkin)) {
        enterAs(id);
        Enemy &foe = enemyAt({0, 0, 10});
        foe.roleInfo->neverHurt = true;
        for (int slot = RoleInfo::formSlot; slot >= 0; --slot) {
            SCOPED_TRACE(hero().name() + ", skill " + std::to_string(slot));
            const float reach = float(hero().roleInfo->skill(slot).skillRadius);
            hero().react(combat::Reaction::Idle);
            hero().object().setPosition(foe.position() - Vec3::Forward * reach * 0.7f);
            hero().roleInfo->skill(slot).curCDtime = -1;
            foe.roleInfo->missRadio = -100;
            const float before = lost(foe);
            hero().SetSkill(slot, true);
            EXPECT_TRUE(passUntil([&] { return hero().stateType == PlayerStateType::Skill; }, 1));
            EXPECT_TRUE(passUntil([&] { return hero().stateType != PlayerStateType::Skill; }, 4));
            hero().react(combat::Reaction::Idle);
            EXPECT_TRUE(passUntil([&] { return lost(foe) > before; }, 3));
        }
    }
    expectNoComplaint();
}

TEST_F(Heroes, EveryHeroWinsAFightByItself)
{
    for (const int id : idsBetween(RoleDataManager::firstHero, RoleDataManager::lastHero)) {
        enterAs(id);
        level().EnemyAct = hero().automatic = true;
        for (const float x : {-12.f, 12.f}) {
            RoleInfo &foe = *enemyAt({x, 0, 20}).roleInfo;
            foe.HP = foe.curHp = 12 * hero().roleInfo->attckNum;
        }
        EXPECT_TRUE(passUntil([] { return level().LevelEnemys.empty(); })) << hero().name();
    }
    expectNoComplaint();
}

TEST_F(Heroes, EveryHeroFightsAsABoss)
{
    for (const int id : idsBetween(RoleDataManager::firstHero, RoleDataManager::lastHero)) {
        enterAs(pim);
        level().EnemyAct = true;
        hero().roleInfo->HP = hero().roleInfo->curHp = 1e7f;
        Enemy &boss = bossAt({0, 0, 14}, id);
        SCOPED_TRACE(boss.name());
        for (const int skill : std::vector(boss.curSkills)) {
            boss.curSkills = {skill};
            boss.curskillCD = boss.roleInfo->skill(boss.getSkillIndex(skill)).curCDtime = -1;
            EXPECT_TRUE(passUntil([&] { return boss.state == EnemyStateType::Skill; }, 10)) << skill;
            EXPECT_TRUE(passUntil([&] { return boss.state != EnemyStateType::Skill; }, 5)) << skill;
        }
        EXPECT_GT(lost(hero()), 0);
    }
    expectNoComplaint();
}

TEST_F(Heroes, ABossShowsWhereItsBlowLandsInTimeToLeave)
{
    constexpr int brannoc = 5003, clapperBlow = 1031;
    enterAs(pim);
    level().EnemyAct = true;
    Enemy &boss = bossAt({0, 0, 10}, brannoc);
    boss.curSkills = {clapperBlow};
    const Object &warning = *boss.object().find("Warnings")->find("WarnSector");
    ASSERT_TRUE(passUntil([&] { return warning.isShown(); }));
    EXPECT_EQ(warning.get<GroundMark>()->radius, boss.currentSkill().damageR);

    hero().roleInfo->missRadio = -100;
    const float before = lost(hero());
    pass(0.7f);
    EXPECT_EQ(lost(hero()), before);
    EXPECT_TRUE(passUntil([&] { return lost(hero()) > before; }, 0.5f));
    EXPECT_FALSE(warning.isShown());
}
