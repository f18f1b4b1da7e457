// Heroes, enemies and what makes heroes grow.
#pragma once
#include "data/tables/rows/gear.h"
#include "data/tables/rows/shared_list.h"
#include "data/tables/rows/skills.h"
#include "data/tables/table_text.h"
#include "engine/core/fields.h"
#include <map>
#include <memory>
#include <string>
#include <vector>

struct HeroData;
// The records of older saves. They bear the same names, so one type reads both.
using RoleData = HeroData;
using Equipment = EquipmentData;
using RuneData = RunesData;
using ZecterData = ZectersData;

// One hero or one skin of a hero. The player's heroes are copies of these rows that also carry what the
// player gave them.
struct HeroData {
    int RoleID = 0;         // hero or skin id
    int DebrisID = 0;       // the fragments that call the hero
    std::vector<int> skins; // the first is the hero's base id, by which rosters and records find it
    std::string RoleName, RoleIcon, BackIcon, RoleModel, Describe;
    int Species = 0, AttackType = 0, Rarity = 0, SkinLevel = 0, SkinRarity = 0, SkinDebris = 0;
    float HP = 0, Attack = 0, PhysicsDefense = 0, MagicDefense = 0, AntiMd = 0, AntiCri = 0, AntiIgoD = 0,
          AntiCriDmg = 0, HitRate = 0, AntiPd = 0, Speed = 0, Dodge = 0, IgnoreDefense = 0, CritChance = 0,
          CritDamage = 0, AbnormalCondition = 0;
    float HPInc = 0, AttackInc = 0, PhysicsDefenseInc = 0, MagicDefenseInc = 0; // growth with each level
    float HPWeighing = 0, AttactWeighing = 0; // growth exponents below level 61, then from there on
    float HPWeighingsuper = 0, AttactWeighingsuper = 0;
    float ColdDown = 0;
    int Ability = 0, CaptainSkill = 0;
    std::vector<int> Skill, SkillBox, Passive, AddSkill;
    bool IsNewRole = false;
    FIELDS(RoleID, DebrisID, skins, RoleName, RoleIcon, BackIcon, RoleModel, Describe, Species, AttackType,
           Rarity, SkinLevel, SkinRarity, SkinDebris, HP, Attack, PhysicsDefense, MagicDefense, AntiMd,
           AntiCri, AntiIgoD, AntiCriDmg, HitRate, AntiPd, Speed, Dodge, IgnoreDefense, CritChance,
           CritDamage, AbnormalCondition, HPInc, AttackInc, PhysicsDefenseInc, MagicDefenseInc, HPWeighing,
           AttactWeighing, HPWeighingsuper, AttactWeighingsuper, ColdDown, Ability, CaptainSkill, Skill,
           SkillBox, Passive, AddSkill, IsNewRole)

    int Level = 1, Quality = 1;
    bool isOwn = false;
    int RoleExp = 0, curSkin = 0, breakExp = 0;
    float CurrentHP = 0;
    // The gems in a skin, by the skin's place in `skins` and then by slot.
    std::map<int, std::map<int, std::shared_ptr<SkinPowerGemData>>> skinEquipmentDic;
    SharedList<std::shared_ptr<EquipmentData>> equipments{4}; // empty slots
    std::vector<std::shared_ptr<CardData>> cards;
    SharedList<std::shared_ptr<RunesData>> rune{8}; // empty slots
    std::shared_ptr<ZectersData> zecter;
    std::vector<std::shared_ptr<SkillData>> ownSkills{10}; // empty slots
    SharedList<int> tiesLevel{3};
    int currentPower = 0;

    std::string LRoleName() const { return tableText(RoleName); }
    std::string LDescribe() const { return tableText(Describe); }
    std::string LBackIcon() const { return tableText(BackIcon); }

    // The level cap of the hero's quality.
    int MaxLevel() const;
    int CalculatePower();
    // Computes the power anew and remembers it in `currentPower`.
    int CurrentPower();
    void SetLastPower();
    int lastPower() const;
    // The hero of a save that still has the older record.
    static std::shared_ptr<HeroData> Parse(const RoleData &role);
    // Gives this copy its own pieces in place of those it shares with the original.
    void ownPieces();
};

// What a hero of one star quality may reach. One row for each quality, 1 to 6, in this order.
struct RoleQuality {
    int Level = 0, Sell = 0, Need = 0, MaxLevel = 0, Skill1 = 0, Skill2 = 0, Skill3 = 0, Skill4 = 0,
        Skill5 = 0, Skill6 = 0;
    float AttackRatio = 0, HPRatio = 0, MDRatio = 0, PDRatio = 0;
    FIELDS(Level, Sell, Need, MaxLevel, Skill1, Skill2, Skill3, Skill4, Skill5, Skill6, AttackRatio, HPRatio,
           MDRatio, PDRatio)
};

// What a skin of a rarity costs to reach a level, and what it then adds.
struct SkinLevelData {
    int ID = 0, LV = 0, Rarity = 0, SkinDebris = 0, Material = 0, MaterialNum = 0, CoreRarity = 0,
        CoreNum = 0, Gold = 0, Value = 0;
    FIELDS(ID, LV, Rarity, SkinDebris, Material, MaterialNum, CoreRarity, CoreNum, Gold, Value)
};

// An ordinary enemy of the stages. Bosses are heroes.
struct EnemyData {
    int RoleID = 0;
    std::string RoleName, RoleIcon, RoleModel;
    int AttackType = 0, Level = 1, Quality = 1;
    float HP = 0, Attack = 0, PhysicsDefense = 0, MagicDefense = 0, Dodge = 0, CritChance = 0, HPInc = 0,
          AttackInc = 0, PhysicsDefenseInc = 0, MagicDefenseInc = 0;
    int Skill = 0;
    FIELDS(RoleID, RoleName, RoleIcon, RoleModel, AttackType, Level, Quality, HP, Attack, PhysicsDefense,
           MagicDefense, Dodge, CritChance, HPInc, AttackInc, PhysicsDefenseInc, MagicDefenseInc, Skill)
};

// A level beyond the cap: what it costs and what it adds.
struct HeroBreakClass {
    int ID = 0, Level = 0, NeedExp = 0, Pyrelle = 0, Debris = 0, Coin = 0;
    std::vector<int> AddExp, Pro;
    FIELDS(ID, Level, NeedExp, Pyrelle, Debris, Coin, AddExp, Pro)

    std::string ToString() const;
};

// The three partners of a hero.
struct TiesInfo {
    int RoleID = 0;
    std::vector<int> TiesID;
    std::string TiesName; // one key for all three names, separated by commas
    FIELDS(RoleID, TiesID, TiesName)

    std::string LTiesName() const;
};

// What a tie adds at a level, in whole percent of the partner.
struct TiesPlues {
    int Id = 0, Level = 0, Plues1 = 0, Plues2 = 0;
    FIELDS(Id, Level, Plues1, Plues2)
};

// What the next level of a tie costs, and the quality that the partner must have.
struct TiesCondition {
    int ID = 0, Part = 0, Condition = 0, Level = 0, Price = 0, TiesStone = 0;
    FIELDS(ID, Part, Condition, Level, Price, TiesStone)
};

// The capsules that a hero can be fused from.
struct CapsuleData {
    int ID = 0, HeroID = 0;
    std::vector<int> CapsuleId, Capsule1, Capsule2;
    FIELDS(ID, HeroID, CapsuleId, Capsule1, Capsule2)
};
