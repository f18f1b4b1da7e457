// The heroes as they ship: every model of the hero table, on the player's side and on the other.
#include "combat/arena.h"
#include "combat/core/rules/effect_audio_manager.h"
#include "combat/core/rules/passives.h"
#include "combat/core/scene/placing.h"
#include "combat/core/states/casting.h"
#include "combat/core/states/enemy_states.h"
#include "combat/projectiles/homing.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/skills.h"
#include "engine/core/resources.h"
#include "engine/media/clip.h"
#include "engine/world/effects.h"
#include "framework/battle/resource_pool.h"
#include "inventory/heroes/role_data_manager.h"

static const auto heroesAreReadAhead = readAhead().emplace(__BASE_FILE__, Arena::readHeroesAhead);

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
        RoleInfo &info = placeActor(*actorTemplate(row->RoleModel), place, {});
        info.roleType = EnumRoleType::Boss;
        info.RoleID = id;
        info.level = 60, info.slv = 6;
        info.Init();
        return *info.get<Enemy>();
    }

    static void expectPooled(const combat::Points &blow)
    {
        for (const EffectPoint &point : blow.effectPoints)
            for (const Effect &effect : point.effectIns)
                EXPECT_TRUE(ResourcePool::Instance().find(effect.effectName)) << effect.effectName;
        for (const AnimaPoint &point : blow.damagePoints)
            EXPECT_TRUE(!point.isAncher || point.bullet || ResourcePool::Instance().find(point.bulletName))
                << point.bulletName;
    }

    static void expectCastWorks(int slot, Enemy &foe)
    {
        const Skill &skill = hero().roleInfo->skill(slot);
        const BuffProperties buff = skill.buffProperties;
        RoleBase &carrier = buff.BuffTarget == combat::ToOpponent ? static_cast<RoleBase &>(foe) : hero();
        carrier.BuffClear();
        carrier.buffRecords.clear();
        hero().buffRecords.clear();
        if (skill.condition.ConditionID == combat::WhileHoldingBuff)
            combat::giveBuff(hero(), skill.condition.ConditionNum, 5, 0);
        foe.react(combat::Reaction::Idle);
        hero().object().setPosition(foe.position() - Vec3::Forward * float(skill.skillRadius) * 0.7f);
        const float before = lost(foe);
        bool wasGiven = buff.BuffID == 0;
        const auto isCasting = [&] {
            wasGiven |= carrier.findBuff(buff.BuffID) != nullptr;
            return hero().stateType == PlayerStateType::Skill;
        };

        hero().SetSkill(slot, true);
        EXPECT_TRUE(passUntil(isCasting, 1));
        EXPECT_TRUE(passUntil([&] { return !isCasting(); }, 4));
        hero().react(combat::Reaction::Idle); // or it would go on with its attack
        EXPECT_TRUE(passUntil([&] { return !isCasting() && wasGiven && lost(foe) > before; }, 3));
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
        const Ref<Object> model = actorTemplate(row->RoleModel);
        ASSERT_TRUE(model);
        const RoleInfo &info = *model->get<RoleInfo>();
        EXPECT_EQ(info.attacks.size(), 3u);
        EXPECT_GE(info.ModelCount, int(info.allAnimators.size())) << "some would never come";
        EXPECT_GE(row->skins.size(), info.allAnimators.size()) << "some would have no numbers";
        // A boss knows more from the start, and may have rows of its own for a hero's skills.
        const bool isBoss = id > RoleDataManager::lastSkin;
        if (isBoss)
            for (const int skill : row->Skill)
                EXPECT_TRUE(std::ranges::count(row->SkillBox, skill)) << skill;
        else
            EXPECT_TRUE(std::ranges::equal(row->Skill, std::span(row->SkillBox).first(2)));
        for (const auto &attack : info.attacks)
            expectPooled(*attack);
        for (int slot = 0; slot < RoleInfo::skillsPerModel; ++slot) {
            const Skill &skill = *info.skills.at(size_t(info.curModel * RoleInfo::skillsPerModel + slot));
            EXPECT_TRUE(isBoss || skill.skillId == row->SkillBox.at(size_t(slot)));
            // From here a hero's next form takes it.
            const SkillData &cast = *DataManager::Skills.find(skill.skillId);
            EXPECT_TRUE(!info.haveSerialModel || skill.attackType == AttackType(cast.AttackType))
                << skill.skillId;
            expectPooled(skill);
            const Animator &moves = *model->getBelow<Animator>(true);
            EXPECT_TRUE(!cast.Record.starts_with("StarCut") ||
                        (moves.has("Skill3_1") && moves.has("Skill3end")));
        }
    }
    for (const auto &[id, buff] : DataManager::Buffs)
        EXPECT_TRUE(Resources::pattern("Buff/" + buff->BuffEffectName)) << id;
    for (const std::string &name : Resources::in("Prefab"))
        if (Resources::has("Prefab/" + name + ".xml"))
            for (const EffectSound *sound :
                 Resources::pattern("Prefab/" + name)->getAllBelow<EffectSound>(true))
                SoundClip::named(sound->clip);
    expectNoComplaint();
}

TEST_F(Heroes, WhatHoldsAFoeHoldsHimForItsTime)
{
    enter();
    Enemy &foe = enemyAt({0, 0, 10});
    for (const auto &[id, buff] : DataManager::Buffs) {
        if (!std::ranges::count(std::array<int, 4>{Buff::Stun, Buff::Paralysis, Buff::Freeze, Buff::TimeStop},
                                buff->Status))
            continue;
        foe.addBuffToList(Buff(id, 1));
        pass(0.5f);
        EXPECT_TRUE(foe.isIn<EnemyDizzy>() || foe.isIn<EnemyFrozen>()) << id;
        foe.BuffClear();
        pass(0.1f);
    }
}

TEST_F(Heroes, WhatGearGivesForGoodAddsUpWithAllElse)
{
    std::set<int> lasting;
    std::multiset<int> given;
    for (const auto &[id, skill] : DataManager::Skills) {
        given.insert(skill->BuffID);
        if (skill->BuffID > 0 && skill->ConditionID == combat::Always)
            lasting.insert(skill->BuffID);
    }
    EXPECT_FALSE(lasting.empty());
    for (const int id : lasting)
        EXPECT_EQ(given.count(id), 1u) << id;
}

TEST_F(Heroes, EverySkillOfEveryHeroAndSkinHurtsGivesItsBuffAndEnds)
{
    for (const int id : idsBetween(RoleDataManager::firstHero, RoleDataManager::lastSkin)) {
        enterAs(id);
        Enemy &foe = enemyAt({0, 0, 10});
        foe.roleInfo->neverHurt = true;
        foe.roleInfo->missRadio = -100;
        // The first skill last: it may change the shape, and with that the others.
        for (const int slot : {1, 2, 3, 4, 0}) {
            SCOPED_TRACE(hero().name() + ", skill " + std::to_string(slot));
            expectCastWorks(slot, foe);
        }
    }
    expectNoComplaint();
}

TEST_F(Heroes, WhatTheyThrowStrikesWhoStandsNearOrBesideIt)
{
    constexpr int grumble = 5022, pellan = 5050, pepper = 5019;
    static constexpr struct {
        int id, skill;
        float distance;
    } throws[] = {{grumble, 0, 5}, {pellan, 0, 5}, {pepper, 1, 10}};
    for (const auto &[id, skill, distance] : throws) {
        enterAs(id);
        Enemy &foe = enemyAt({0, 0, distance});
        foe.roleInfo->missRadio = -100;
        const auto isCasting = [] { return hero().stateType == PlayerStateType::Skill; };
        hero().SetSkill(skill, true);
        EXPECT_TRUE(passUntil(isCasting, 1));
        EXPECT_TRUE(passUntil([&] { return !isCasting(); }, 4));
        hero().react(combat::Reaction::Idle); // or it would go on with its attack
        EXPECT_TRUE(passUntil([&] { return lost(foe) > 0; }, 2)) << hero().name();
    }
}

TEST_F(Heroes, GardenBlossomsAndBannerHelpTheirCaster)
{
    constexpr int moss = 5005, ranveil = 5016, vellora = 5028, attackUp = 1;
    for (const int id : {moss, ranveil, vellora}) {
        enterAs(id);
        enemyAt({0, 0, 8});
        const float hurt = hero().roleInfo->curHp /= 2;
        hero().SetSkill(1, true);
        pass(1.5f);
        if (const auto blossom = Scene::find<CurveBullet>())
            hero().object().setPosition(blossom->object().position() + Vec3::Right * 6);
        EXPECT_TRUE(passUntil([&] { return hero().roleInfo->curHp > hurt || hero().findBuff(attackUp); }, 1))
            << id;
    }
}

TEST_F(Heroes, EachOfTheFourBlossomsHeals)
{
    enterAs(5028);
    enemyAt({0, 0, 8});
    int heals = 0;
    float health = hero().roleInfo->curHp = 1;
    const auto count = [&] {
        heals += hero().roleInfo->curHp > std::exchange(health, hero().roleInfo->curHp);
    };
    hero().SetSkill(1, true);
    passUntil([&] { return count(), false; }, 1.5f);
    EXPECT_TRUE(passUntil([&] {
        count();
        const auto left = Scene::find<CurveBullet>();
        if (left)
            hero().object().setPosition(left->object().position());
        return !left;
    }));
    EXPECT_EQ(heals, 4);
}

TEST_F(Heroes, EveryHeroAndSkinWinsAFightByItself)
{
    for (const int id : idsBetween(RoleDataManager::firstHero, RoleDataManager::lastSkin)) {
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

TEST_F(Heroes, EveryHeroWhoIsCalledInForOneSkillLeavesAfterIt)
{
    for (const int id : idsBetween(RoleDataManager::firstHero, RoleDataManager::lastHero)) {
        PlayerManager::ClearData();
        RoleDataManager::Instance().fightRoleList = {RoleDataManager::CreateRole(pim, 6, 60),
                                                     RoleDataManager::CreateRole(id, 6, 60)};
        enter();
        RoleInfo &foe = *enemyAt({0, 0, 12}).roleInfo;
        foe.HP = foe.curHp = 1e9f;
        Player &mate = *roster().roleList[1];
        for (const int skill : std::vector(mate.curSkills)) {
            mate.curSkills = {skill};
            roster().summonAssistant(1);
            EXPECT_TRUE(passUntil([&] { return !mate.isShown(); }, 8)) << mate.name() << ' ' << skill;
        }
    }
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
            EXPECT_TRUE(passUntil([&] { return boss.state != EnemyStateType::Skill; }, 8)) << skill;
        }
        EXPECT_GT(lost(hero()), 0);
    }
    expectNoComplaint();
}

TEST_F(Heroes, ABossPlaysAHerosSkillsByRowsOfItsOwn)
{
    constexpr int pimAsBoss = 15201;
    enterAs(pim);
    const Enemy &boss = bossAt({0, 0, 14}, pimAsBoss);
    const std::vector<int> &rows = DataManager::Roles.find(pimAsBoss)->SkillBox;
    for (const int id : boss.curSkills) {
        const int slot = boss.getSkillIndex(id);
        EXPECT_EQ(id, rows.at(size_t(slot)));
        EXPECT_EQ(boss.roleInfo->skill(slot).HurtRate, DataManager::Skills.find(id)->HurtRate);
    }
    EXPECT_GE(boss.curSkills.size(), 3u);
}

TEST_F(Heroes, ABossWhoWearsAHeroWithASeriesCastsItsFirstStageOnce)
{
    constexpr int selaAsBoss = 15204;
    enterAs(pim);
    level().EnemyAct = true;
    hero().roleInfo->HP = hero().roleInfo->curHp = 1e7f;
    Enemy &boss = bossAt({0, 0, 14}, selaAsBoss);
    boss.curSkills.resize(1);
    ASSERT_TRUE(passUntil([&] { return boss.state == EnemyStateType::Skill; }, 10));
    EXPECT_TRUE(passUntil([&] { return boss.state != EnemyStateType::Skill; }, 3));
}

TEST_F(Heroes, WhoStrikesAFoeGetsOutOfItsWidestMark)
{
    constexpr int sela = 15204, sea = 2043;
    constexpr float reaction = 0.65f, speed = 30, step = 0.05f; // with the end of the blow that he is in
    for (const bool drawsBreath : {false, true}) {
        enterAs(pim);
        Enemy *foe;
        if (drawsBreath) {
            RoleInfo &whelk = placeActor(*Resources::pattern("Enemy/Whelk"), {0, 0, 6}, {});
            whelk.RoleID = moth, whelk.level = 1;
            whelk.Init();
            foe = whelk.get<Enemy>();
        } else {
            foe = &bossAt({0, 0, 6}, sela);
            foe->curSkills = {sea};
        }
        level().EnemyAct = true;
        const Object &warning = *foe->object().find("Warnings")->find("WarnSector");
        ASSERT_TRUE(passUntil([&] { return warning.isShown(); }));
        ASSERT_GT(warning.get<GroundMark>()->radius, 16);
        hero().roleInfo->missRadio = -100;
        const float before = lost(hero());
        pass(reaction);
        for (; warning.isShown(); pass(step))
            hero().object().setPosition(hero().position() + Vec3::Forward * -speed * step);
        pass(0.5f);
        EXPECT_EQ(lost(hero()), before) << drawsBreath;
    }
}

TEST_F(Heroes, ABossShowsWhereItsBlowLandsInTimeToLeave)
{
    constexpr int brannoc = 15203, clapperBlow = 2046;
    enterAs(pim);
    level().EnemyAct = true;
    Enemy &boss = bossAt({0, 0, 10}, brannoc);
    boss.curSkills = {clapperBlow};
    const Object &warning = *boss.object().find("Warnings")->find("WarnSector");
    ASSERT_TRUE(passUntil([&] { return warning.isShown(); }));
    EXPECT_EQ(warning.get<GroundMark>()->radius, boss.currentSkill().damageR);

    hero().roleInfo->missRadio = -100;
    const float before = lost(hero());
    pass(1);
    EXPECT_EQ(lost(hero()), before);
    EXPECT_TRUE(passUntil([&] { return lost(hero()) > before; }, 0.5f));
    EXPECT_FALSE(warning.isShown());

    constexpr int stun = 2;
    ASSERT_TRUE(passUntil([&] { return warning.isShown(); }));
    pass(0.1f);
    boss.addBuffToList(Buff(stun, 5));
    pass(0.1f);
    EXPECT_FALSE(warning.isShown()) << "the blow of a stunned boss does not come";
    EXPECT_EQ(boss.animator->speed, 1);
}
