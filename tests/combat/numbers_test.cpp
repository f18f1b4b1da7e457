#include "combat/ports/battle_hud.h"
#include "data/stages/fight_setup.h"
#include "data/tables/rows/heroes.h"
#include "duel.h"
#include "inventory/heroes/role_data_manager.h"
#include "inventory/heroes/skill_data_manager.h"

namespace {
struct Numbers : Duel {
    Numbers()
    {
        record->Passive.clear();
        record->ownSkills[SkillSlot::passive] = nullptr;
        RoleDataManager::Instance().fightRoleList = {record};
        for (RoleBase *actor : std::initializer_list<RoleBase *>{&hero, &enemy})
            actor->roleInfo->RoleID = record->RoleID;
    }

    // The slots of an actor, as a template for this hero has them.
    template<class Actor> Actor &withSlots(Actor &actor)
    {
        for (size_t place = 0; place < rows.size(); ++place)
            actor.roleInfo->skills.at(place)->skillId = rows[place]->ID;
        return actor;
    }

    void givePassive(int bonus, int amount)
    {
        SkillData &passive = *(record->ownSkills[SkillSlot::passive] = std::make_shared<SkillData>());
        passive.PassiveAttri = bonus;
        passive.PassiveNum = amount;
    }

    FightAttribute attribute() const
    {
        return DataManager::Instance().getFightAttribute(*record, false, true);
    }

    const std::shared_ptr<HeroData> record = RoleDataManager::CreateRole(5001, 6, 20);
    const std::vector<std::shared_ptr<SkillData>> rows =
        RoleDataManager::Instance().getInitiativeSkill(*record);
};
} // namespace

TEST_F(Numbers, aMonsterGrowsWithItsLevel)
{
    const auto row = RoleDataManager::getEnemyData(101);
    RoleInfo &info = *enemy.roleInfo;
    info.RoleID = 101, info.level = 11;
    info.skills[0]->HurtRate = 150, info.skills[0]->HurtRateAdd = 5;
    enemy.InitData();
    EXPECT_FLOAT_EQ(info.curHp, row->HP + 10 * row->HPInc);
    EXPECT_FLOAT_EQ(info.attacks[0]->damage, row->Attack + 10 * row->AttackInc);
    EXPECT_EQ(info.invalidmagic, int(row->MagicDefense + 10 * row->MagicDefenseInc));
    EXPECT_FLOAT_EQ(info.skills[0]->damage, 5 + info.attckNum * 1.5f);
    EXPECT_EQ(enemy.curSkills, (std::vector{10, 11, 12, 13, 14}));
}

TEST_F(Numbers, anEnemyFromThePoolIsNoStrongerThanANewOne)
{
    level.levelType = LevelType::PVP;
    RoleInfo &info = *withSlots(enemy).roleInfo;
    info.roleType = EnumRoleType::Boss;
    givePassive(1, 10);
    const auto card = std::make_shared<SkillData>();
    card->PassiveAttri = 6, card->PassiveNum = 25;
    PvpState::EnemyData[0] = {record, attribute(), {card}};
    for (int life = 0; life < 3; ++life) {
        enemy.InitData();
        EXPECT_EQ(info.criRate, 10);
        EXPECT_EQ(info.skills[0]->reduceCD, 0.25f);
        EXPECT_EQ(enemy.PassiveSkills.size(), 2u);
        EXPECT_EQ(enemy.curSkills.size(), rows.size());
        EXPECT_TRUE(enemy.buffLists.empty());
        enemy.addBuffToList(Buff(buffRow([](BuffData &row) { row.CritRate = 30; }), 9));
        enemy.BuffUpdate();
    }
}

TEST_F(Numbers, anOpponentsSnapshotIsHeldToWhatIsPossible)
{
    level.levelType = LevelType::PVP;
    RoleInfo &info = *withSlots(enemy).roleInfo;
    info.roleType = EnumRoleType::Boss;
    PvpState::EnemyData[0] = {
        record, {.HP = 5000, .Attack = NAN, .PhysicsDefense = 1e30f, .Dodge = -5, .ColdDown = 80}, {nullptr}};
    enemy.InitData();
    EXPECT_FLOAT_EQ(info.curHp, 1500);
    EXPECT_EQ(info.attckNum, 0);
    EXPECT_EQ(info.invalidphysics, 1000000000);
    EXPECT_EQ(info.Miss, 0);
    EXPECT_EQ(info.colddown, 50);
}

TEST_F(Numbers, aBossIsAHeroAndOneWithoutARecordCanStillBeBeaten)
{
    RoleInfo &info = *withSlots(enemy).roleInfo;
    info.roleType = EnumRoleType::Boss;
    info.slv = 6, info.level = 20;
    enemy.InitData();
    const auto boss = RoleDataManager::getBossData(info.RoleID, 6, 20);
    EXPECT_EQ(info.attacks[0]->damage, boss->Attack);
    EXPECT_FLOAT_EQ(info.skills[1]->damage,
                    float(rows[1]->CurrentHurtRateAdd()) + boss->Attack * float(rows[1]->HurtRate) / 100);

    const Log::Capture log;
    info.RoleID = 4711;
    enemy.InitData();
    EXPECT_NE(log.text.find("4711"), std::string::npos);
    EXPECT_GT(info.curHp, 0);
}

TEST_F(Numbers, aHerosAttackPassiveCountsForItsSkillsButNotItsBlows)
{
    givePassive(3, 50);
    rows[0]->Level = 3;
    RoleInfo &info = *withSlots(hero).roleInfo;
    hero.InitData();
    const FightAttribute own = attribute();
    const Skill &first = *info.skills[0];
    EXPECT_EQ(info.curHp, own.HP);
    EXPECT_EQ(info.attacks[0]->damage, own.Attack);
    EXPECT_FLOAT_EQ(first.damage,
                    own.Attack * 1.5f + float(rows[0]->HurtRate + rows[0]->CurrentHurtRateAdd() * 19));
    EXPECT_EQ(first.skillCD, float(rows[0]->CD - rows[0]->CurrentCdRateAdd()));
    EXPECT_EQ(first.curSkillLevel, 3);
    EXPECT_TRUE(first.isReady());
}

TEST_F(Numbers, betweenPlayersAHeroHasAPartOfItsHitPoints)
{
    constexpr int hitPoints = 4;
    givePassive(hitPoints, 50);
    const auto placed = [&](LevelType type) -> RoleInfo & {
        level.levelType = type;
        Player &fresh = withSlots(addHero({}));
        fresh.roleInfo->RoleID = record->RoleID;
        fresh.InitData();
        return *fresh.roleInfo;
    };
    const RoleInfo &duellist = placed(LevelType::PVP);
    EXPECT_FLOAT_EQ(duellist.curHp, 0.3f * 1.5f * attribute().HP);
    EXPECT_EQ(duellist.skills[3]->curCDtime, 10);
    EXPECT_EQ(duellist.skills[4]->curCDtime, 15);

    MultiPvpState::MutliPvPHp[5001] = 12;
    EXPECT_EQ(placed(LevelType::MultiPvP).curHp, 12);
    MultiPvpState::MutliPvPHp[5001] = 1e9f;
    EXPECT_EQ(placed(LevelType::MultiPvP).curHp, duellist.HP);
}

TEST_F(Numbers, aBrotherInTheLineUpChangesASkillWhateverHeWears)
{
    RoleInfo &info = *hero.roleInfo;
    const int dressed = RoleDataManager::FindRoleNotClone(5003)->skins.at(1);
    RoleDataManager::Instance().fightRoleList = {record, nullptr, RoleDataManager::CreateRole(dressed)};
    info.brothers = {5002, 5003};
    info.skills[0]->isBrotherSkill = true;
    info.skills[0]->skillIDs = {10, rows[0]->ID, rows[1]->ID};
    for (const int id : {rows[0]->ID, rows[1]->ID})
        info.SeveralSkill.emplace_back(std::make_shared<Skill>())->skillId = id;
    hero.InitData();
    EXPECT_EQ(info.skills[0], info.SeveralSkill[1]);
    EXPECT_EQ(info.skills[0]->HurtRate, float(rows[1]->HurtRate));
    EXPECT_EQ(hero.getSkillIndex(10), 0);
}

TEST_F(Numbers, aGuestHasHalfItsAttackButWholeSkills)
{
    BattleHud::DisorderlyRole = record;
    hero.isRandomRole = true;
    RoleInfo &info = *withSlots(hero).roleInfo;
    hero.InitData();
    EXPECT_FLOAT_EQ(info.attacks[0]->damage,
                    DataManager::Instance().getFightAttribute(*record, true, true).Attack);
    EXPECT_FLOAT_EQ(info.skills[0]->damage, info.skills[0]->damageAt(attribute().Attack));
    EXPECT_TRUE(hero.automatic);
}

TEST_F(Numbers, aCloneHasAPartOfItsMastersDamageAndNeverHisLastSkill)
{
    hero.curSkills = {10, 14};
    hero.roleInfo->skills[0]->damage = 80;
    Player &clone = addHero({});
    for (int life = 0; life < 2; ++life) {
        clone.CloneProperty(hero, 0.25f);
        EXPECT_EQ(clone.roleInfo->attckNum, 50);
        EXPECT_EQ(clone.roleInfo->skills[0]->damage, 20);
        EXPECT_EQ(clone.curSkills, std::vector{10});
    }
}

TEST_F(Numbers, aChangeOfModelGoesOnWithItsRecords)
{
    enemy.roleInfo->roleType = EnumRoleType::Boss;
    enemy.roleInfo->slv = enemy.roleInfo->level = 1;
    std::vector<int> ids = RoleDataManager::FindRoleNotClone(record->skins[1])->Skill;
    ids.insert(ids.end(), {17, 18, 19});
    for (RoleBase *actor : std::initializer_list<RoleBase *>{&hero, &enemy}) {
        RoleInfo &info = *actor->roleInfo;
        info.haveSerialModel = true, info.ModelCount = 2;
        for (const int id : ids)
            info.skills.emplace_back(std::make_shared<Skill>())->skillId = id;
        info.skills[9]->skillCD = 10, info.skills[9]->reduceCD = 0.9f;
        info.skills[9]->damagePoints.resize(2);
        info.skills[9]->damagePoints[1].animaPoint = 0.8f;
        info.splitIntoModels();
        const int buff = buffRow();
        actor->addBuffToList(Buff(buff, 9));

        actor->CurSkill = 4;
        info.curModel = 1;
        actor->ChangeModel(1, 0.5f);
        EXPECT_EQ(actor->curSkills, ids);
        EXPECT_EQ(info.skills[4]->curCDtime, 5);
        EXPECT_EQ(actor->damagePoints.size(), 1u);
        EXPECT_FALSE(actor->IsHaveBuff(buff));
    }
}

TEST_F(Numbers, anAutomaticActorChoosesAmongItsReadySkills)
{
    hero.curSkills = {10, 12, 14};
    EXPECT_FALSE(hero.choseNextSkill());
    hero.roleInfo->skills[2]->curCDtime = hero.roleInfo->skills[4]->curCDtime = -1;
    for (const auto &[isTransformed, slot] : {std::pair{false, 4}, {true, 2}}) {
        hero.roleInfo->isTrans = isTransformed;
        Draws::script({1});
        EXPECT_TRUE(hero.choseNextSkill());
        EXPECT_EQ(hero.CurSkill, slot);
    }
}

TEST_F(Numbers, oneTemplateFightsOnEitherSide)
{
    Object &body = hero.object();
    RoleInfo &info = *hero.roleInfo;
    info.roleType = EnumRoleType::Boss;
    info.slv = info.level = 1;
    info.Init();
    EXPECT_TRUE(body.get<Enemy>() && !body.get<Player>());
    EXPECT_EQ(body.tag, "Enemy");
    EXPECT_EQ(body.layer, 9);

    info.roleType = EnumRoleType::Player;
    info.Init();
    EXPECT_TRUE(body.get<Player>() && !body.get<Enemy>());
    EXPECT_EQ(body.tag, "Player");
    EXPECT_EQ(body.layer, 10);
}
