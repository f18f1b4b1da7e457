// What a template or a table can tell a fight, one that ships tells it: nobody would meet the rest.
#include "combat/core/actors/role_info.h"
#include "combat/core/scene/placing.h"
#include "combat/records/skills.h"
#include "combat/skills/warning.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/resources.h"
#include "support/game_tables.h"

#include <gtest/gtest.h>

namespace {

class Told {
public:
    void read(const Component &component)
    {
        const auto plain = ClassInfo::find(component.className())->make();
        readRecord(component.className(), component.fields(), &component, plain.get());
        readRecord("any", component.commonFields(), &component, plain.get());
    }
    template<class Row> void read(const Row &row)
    {
        static Row plain;
        readRecord(typeName<Row>(), fieldsOf<Row>(), &row, &plain);
    }
    std::vector<std::string> missing() const
    {
        std::vector<std::string> names;
        for (const auto &[name, isTold] : fields)
            if (!isTold)
                names.push_back(name);
        return names;
    }

private:
    void readRecord(std::string_view record, const FieldTable &table, const void *owner, void *plain)
    {
        for (const Field &field : table) {
            if (isToldByRow(record, field, owner))
                continue;
            void *value = const_cast<void *>(field.in(owner));
            const std::string name = std::string(record) + '.' + std::string(field.name);
            fields[name] |= readValue(*field.type, value, field.in(plain));
        }
    }

    // The tables say what a fighter is worth, and what a skill does beside its timeline.
    static bool isToldByRow(std::string_view record, const Field &field, const void *owner)
    {
        if (record == "RoleInfo") {
            const combat::FightingNumbers &numbers =
                *static_cast<const RoleInfo *>(static_cast<const Component *>(owner));
            const auto *at = static_cast<const char *>(field.in(owner)),
                       *from = reinterpret_cast<const char *>(&numbers);
            return at >= from && at < from + sizeof numbers;
        }
        return record == "Condition" || record == "Material" ||
               (record == "Skill" && fieldsOf<SkillData>().find(field.name));
    }

    // Whether it acts: a number that is not 0 does so as it stands.
    bool readValue(const FieldType &type, void *value, void *plain)
    {
        if (type.kind == FieldType::Reference)
            return type.reference(value).target();
        if (type.kind == FieldType::Record) {
            readRecord(type.name, type.fields(value), value, plain);
            return true;
        }
        std::string text, plainText;
        type.format(value, text);
        type.format(plain, plainText);
        if (type.kind == FieldType::Value || type.element().kind == FieldType::Value)
            return text != plainText || (plainText != "0" && plainText != "false" && !plainText.empty());
        if (type.size(plain) == 0)
            type.resize(plain, 1);
        for (size_t i = 0; i < type.size(value); ++i)
            readValue(type.element(), type.at(value, i), type.at(plain, 0));
        return type.size(value) > 0;
    }

    std::map<std::string, bool> fields;
};

// Those that templates carry. What stands in a scene has its own tests.
constexpr std::string_view classes[] = {"RoleInfo",
                                        "SkillWarning",
                                        "TransSkill",
                                        "KavModelSwitch",
                                        "NormalSwitch",
                                        "BuffArea",
                                        "BuffCreate",
                                        "EffectSound",
                                        "PlayerSkillTrgDamage",
                                        "RandomTargetSkill",
                                        "ForLanWeapon",
                                        "ForlanweaponContrl",
                                        "FLCloneCreat",
                                        "DivideBodySkill",
                                        "RoleClone",
                                        "MorgathRushAtkSkill",
                                        "MorgathTeleportSkill",
                                        "MorgathRushSkill",
                                        "TovricChongjiSkill",
                                        "SKNRandomJumpSkill",
                                        "ImpactSkill",
                                        "BodyClone",
                                        "FLCloneer",
                                        "MorGathBodyClone",
                                        "NormalClone",
                                        "ArcherBullet",
                                        "CurveBullet",
                                        "TornadoBullet",
                                        "MissilSkill",
                                        "RanVeilDart",
                                        "RanVeilDartWeapon",
                                        "CircleBullet",
                                        "GravityBullet",
                                        "RebackBullet",
                                        "AdSorpSkill",
                                        "BombSkill",
                                        "RandomBoom",
                                        "KeepDamageBullet",
                                        "LoopBullet",
                                        "Dianci",
                                        "SlowArea",
                                        "Gear",
                                        "Wind",
                                        "WindBullet",
                                        "BossAISeriable",
                                        "LevelSeriable"};

// Not meant for content, and why.
const std::pair<std::string_view, std::string_view> silent[] = {
    {"no state, formula or effect reads it",
     "AnimaPoint.isRandom AnimaPoint.onlyTarget Attack.attackCD Attack.damage_base Effect.OnlyPlayerShow "
     "RoleInfo.QteSkill RoleInfo.SpineSkill RoleInfo.critReduce RoleInfo.effect RoleInfo.hpbase "
     "RoleInfo.hprecover RoleInfo.originalAtk RoleInfo.pvpVideo RoleInfo.summonRadio Skill.canRotate "
     "Skill.haveSkilldir Skill.rotateAnimaPoint Skill.skillBullet Skill.skillPreObj Skill.skillRate "
     "SkillAnimation.canRotate SkillAnimation.rotateAnimaPoint SkillAnimation.skillName BuffData.AtkNum "
     "BuffData.ConsumeHpRate BuffData.HitAdd BuffData.ImmuneRound BuffData.ReduceHurtRate BuffData.ResumeAdd "
     "BuffData.isRemove SkillData.AddHp SkillData.Clear SkillData.Crit SkillData.HurtHpRate "
     "SkillData.NamePic"},
    {"the fight writes it",
     "RoleInfo.Kavroattcks RoleInfo.Kavroskills RoleInfo.RoleID RoleInfo.coinPrefab RoleInfo.isClone "
     "RoleInfo.money RoleInfo.patrolCd RoleInfo.runRadius Skill.auToskill Skill.curBrother "
     "Skill.curSkillLevel Skill.damage Skill.nextBrother Skill.reduceCD Skill.targetPosition SkillData.noTrg "
     "SummonTs.isIncenter WindBullet.damage any.BuffID any.Bufflife any.NonlivingHp any.parent"},
    {"what is left out is found", "RanVeilDartWeapon.role RoleClone.role any.animator any.mesh any.ski"},
    {"the stage would not end", "RoleInfo.canNotbeAttacked any.boomdisable"},
    {"the picture has its own", "RoleInfo.shadow"},
    {"heroes circle their target, and stay to be seen",
     "MorgathRushAtkSkill.effectdis ImpactSkill.skine Skill.Point FLCloneCreat.disapear"},
    {"hazards end with their plan", "SummonWave.Life Wind.isTrgDisapear WindBullet.isTrg"},
};

// Heroes and bosses, and the templates of these folders.
std::vector<const Object *> actorsAnd(const std::vector<std::string> &folders)
{
    std::vector<const Object *> found;
    for (const auto &[id, row] : DataManager::Roles)
        found.push_back(actorTemplate(row->RoleModel).get());
    for (const std::string &folder : folders)
        for (const std::string &name : Resources::in(folder))
            if (Resources::has(folder + '/' + name + ".xml"))
                found.push_back(Resources::pattern(folder + '/' + name).get());
    return found;
}

} // namespace

// A foe's skill that can't be seen coming is no fair one.
TEST(Content, marksTheGroundForEachSkillOfAFoe)
{
    const auto warns = [](const combat::Points &part) {
        return std::ranges::any_of(part.effectPoints, [](const EffectPoint &point) {
            return std::ranges::any_of(point.effectShow, [](const Ref<Object> &shown) {
                return shown && shown->getBelow<SkillWarning>(true);
            });
        });
    };
    for (const Object *actor : actorsAnd({"Enemy", "Enemy/helpers"}))
        for (const auto &skill : actor->get<RoleInfo>()->skills)
            EXPECT_TRUE(warns(*skill) || std::ranges::any_of(skill->SkillAniamtions, warns))
                << actor->name() << ' ' << skill->skillId;
}

// A model has its skills from the first row that names it.
TEST(Content, hasOneSetOfSkillsForAModel)
{
    std::map<std::string, std::shared_ptr<const HeroData>> casters;
    for (const auto &[id, row] : DataManager::Roles) {
        const auto &first = casters.emplace(row->RoleModel, row).first->second;
        EXPECT_EQ(row->SkillBox, first->SkillBox)
            << id << " needs a model of its own: " << first->RoleID << " is " << row->RoleModel << ", too";
    }
}

TEST(Content, saysAllThatAFightListensTo)
{
    readGameTables();
    Told told;
    std::set<std::string_view> carried;
    for (const Object *pattern :
         actorsAnd({"Enemy", "Prefab", "Buff", "scenes/hazards", "BossSetting/AI", "BossSetting/Level"}))
        for (const Component *part : pattern->getAllBelow<Component>(true))
            if (std::ranges::count(classes, part->className()) ||
                dynamic_cast<const combat::SkillPart *>(part)) {
                carried.insert(part->className());
                told.read(*part);
            }
    for (const std::string_view name : classes)
        EXPECT_TRUE(carried.contains(name)) << "no template has a " << name;
    for (const auto &[id, row] : DataManager::Skills)
        told.read(*row);
    for (const auto &[id, row] : DataManager::Buffs)
        told.read(*row);

    const std::vector<std::string> missing = told.missing();
    std::set<std::string> excused;
    for (const auto &[reason, names] : silent)
        for (std::string_view rest = names; !rest.empty();) {
            const size_t end = std::min(rest.find(' '), rest.size());
            excused.emplace(rest.substr(0, end));
            rest.remove_prefix(std::min(end + 1, rest.size()));
        }
    for (const std::string &name : missing)
        EXPECT_TRUE(excused.contains(name)) << "nothing sets " << name;
    for (const std::string &name : excused)
        EXPECT_TRUE(std::ranges::count(missing, name)) << name << " is set after all";
}
