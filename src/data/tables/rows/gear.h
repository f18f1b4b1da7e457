// What heroes wear: equipment, runes, zecters, cards and power gems.
#pragma once
#include "data/tables/table_text.h"
#include "engine/core/fields.h"
#include <memory>
#include <string>
#include <vector>

struct SkillData;

// An attribute's id and its value, as saves hold them.
struct AttributeSaveData {
    int ID = -1;
    float Value = 0;
    FIELDS(ID, Value)

    std::string ToString() const; // "101_3"
    static AttributeSaveData Parse(const std::string &text);
    bool operator==(const AttributeSaveData &) const = default;
};

struct EquipmentData {
    int ID = 0;
    std::string Name, Icon, Describe;
    int Part = 0, Quality = 1, Price = 0, Level = 0, Race = 0, Attribute1 = 0, Attribute2 = 0;
    float HP = 0, Attack = 0, PhysicsDefense = 0, MagicDefense = 0, Dodge = 0, IgnoreDefense = 0,
          CritChance = 0, ColdDown = 0;
    float HPInc = 0, AttackInc = 0, PhysicsDefenseInc = 0, MagicDefenseInc = 0, DodgeInc = 0,
          IgnoreDefenseInc = 0, CritChanceInc = 0, ColdDownInc = 0; // growth with each level
    float AntiPd = 0, AntiMd = 0, AntiCri = 0, HitRate = 0, AntiIgoD = 0, AntiCriDmg = 0;
    std::vector<int> UpId;
    int UpPrice = 0, AttributeId = 0, AttributeValue = 0;
    std::vector<int> changeAttributeID; // the extra attributes that the piece has gained
    bool isEquip = false;
    int belongTo = 0;
    FIELDS(ID, Name, Icon, Describe, Part, Quality, Price, Level, Race, Attribute1, Attribute2, HP, Attack,
           PhysicsDefense, MagicDefense, Dodge, IgnoreDefense, CritChance, ColdDown, HPInc, AttackInc,
           PhysicsDefenseInc, MagicDefenseInc, DodgeInc, IgnoreDefenseInc, CritChanceInc, ColdDownInc, AntiPd,
           AntiMd, AntiCri, HitRate, AntiIgoD, AntiCriDmg, UpId, UpPrice, AttributeId, AttributeValue,
           changeAttributeID, isEquip, belongTo)

    std::string LName() const { return tableText(Name); }
    std::string LDescribe() const { return tableText(Describe); }
    // No piece outgrows its player.
    int MaxLevel() const;
};

// A set of equipment and the skill that it gives.
struct EquipmentsCombination {
    int ID = 0;
    std::vector<int> Equipments;
    int Skill = 0, Hero = 0;
    FIELDS(ID, Equipments, Skill, Hero)
};

// What it costs to strengthen a piece to the level of the row.
struct Strengthening {
    int Strenglevel = 0, GoldCount = 0, TotalDiamond = 0;
    std::vector<int> Material1;
    int Material2 = 0, Prob = 0;
    FIELDS(Strenglevel, GoldCount, TotalDiamond, Material1, Material2, Prob)
};

// An extra attribute that a piece of the highest quality can gain. The row at place n has the id n.
struct EquipmentResetAttribute {
    int ID = 0;
    std::string Attribute;
    int Value = 0, Probability = 0, Type = 0, Color = 0;
    FIELDS(ID, Attribute, Value, Probability, Type, Color)

    std::string LAttribute() const { return tableText(Attribute); }
};

struct RunesData {
    int ID = 0;
    std::string Name, Icon, Describe;
    int Level = 0, MaxLevel = 9, Quality = 1, Price = 0, Exp = 0, TotalExp = 0;
    bool isLocked = false;
    float HP = 0, Attack = 0, PhysicsDefense = 0, MagicDefense = 0, Dodge = 0, CritChance = 0, CritDamage = 0,
          IgnoreDefense = 0;
    float HPInc = 0, AttackInc = 0, PhysicsDefenseInc = 0, MagicDefenseInc = 0, DodgeInc = 0,
          CritChanceInc = 0, CritDamageInc = 0, IgnoreDefenseInc = 0;
    FIELDS(ID, Name, Icon, Describe, Level, MaxLevel, Quality, Price, Exp, TotalExp, isLocked, HP, Attack,
           PhysicsDefense, MagicDefense, Dodge, CritChance, CritDamage, IgnoreDefense, HPInc, AttackInc,
           PhysicsDefenseInc, MagicDefenseInc, DodgeInc, CritChanceInc, CritDamageInc, IgnoreDefenseInc)

    std::string LName() const { return tableText(Name); }
    std::string LDescribe() const { return tableText(Describe); }
};

// An attribute that a zecter can gain. The order of the rows has a meaning: the first nine belong to the
// nine stats, the last is the skill.
struct ZecterAttribute {
    int ID = 0;
    std::string Attribute;
    float Value = 0;
    int Probability = 0;
    FIELDS(ID, Attribute, Value, Probability)

    std::string LAttribute() const { return tableText(Attribute); }
};

// A zecter, the device that a hero transforms with.
struct ZectersData {
    int ID = 0;
    std::string Name, Icon, Describe;
    int Quality = 1, Price = 0, TotalExp = 0;
    float HP = 0, Attack = 0, PhysicsDefense = 0, MagicDefense = 0, Dodge = 0, CritChance = 0, CritDamage = 0,
          ColdDown = 0, IgnoreDefense = 0, Increase = 0;
    FIELDS(ID, Name, Icon, Describe, Quality, Price, TotalExp, HP, Attack, PhysicsDefense, MagicDefense,
           Dodge, CritChance, CritDamage, ColdDown, IgnoreDefense, Increase)
    std::vector<std::shared_ptr<ZecterAttribute>> Attribute;

    std::string LName() const { return tableText(Name); }
    std::string LDescribe() const { return tableText(Describe); }
    // What the zecter is worth when another one absorbs it.
    int Exp() const;
    void ownPieces();
};

// An attribute that a card can gain.
struct CardAttribute {
    int ID = 0;
    std::string Attribute;
    float Value = 0;
    int Probability = 0;
    float ValueMax = 0;
    FIELDS(ID, Attribute, Value, Probability, ValueMax)

    std::string LAttribute() const { return tableText(Attribute); }
};

struct CardData {
    int id = 0;
    std::string name, icon;
    int Quality = 1;
    float HP = 0, Attack = 0, PhysicsDefense = 0, MagicDefense = 0, Dodge = 0, CritChance = 0, CritDamage = 0,
          ColdDown = 0, IgnoreDefense = 0, AntiPd = 0, AntiMd = 0, AntiCri = 0, HitRate = 0, AntiIgoD = 0,
          AntiCriDmg = 0;
    int Skill = 0;
    FIELDS(id, name, icon, Quality, HP, Attack, PhysicsDefense, MagicDefense, Dodge, CritChance, CritDamage,
           ColdDown, IgnoreDefense, AntiPd, AntiMd, AntiCri, HitRate, AntiIgoD, AntiCriDmg, Skill)
    std::vector<std::shared_ptr<CardAttribute>> Attribute;
    std::shared_ptr<SkillData> cardSkill;

    std::string Lname() const { return tableText(name); }
    void ownPieces();
};

// A power gem, set into a skin.
struct PowerGemData {
    int ID = 0, Level = 0;
    std::string Name, NameIcon;
    int Type = 0, Rarity = 0, Attribute = 0;
    std::string AttributeProb, ComposeTarget, ComposeProb, AddId;
    int Price = 0;
    FIELDS(ID, Level, Name, NameIcon, Type, Rarity, Attribute, AttributeProb, ComposeTarget, ComposeProb,
           AddId, Price)

    std::string LName() const { return tableText(Name); }
};

// An attribute that a power gem has: "12,0.5".
struct PowerGemAttribute {
    int id = 0;
    float value = 0;

    std::string ToString() const;
    static PowerGemAttribute Parse(const std::string &text);
};

// A gem in a skin, as a hero carries it.
struct SkinPowerGemData {
    int ID = 0, Level = 0, type = 0, Rarity = 0;
    std::vector<AttributeSaveData> Attribute;

    std::string ToString() const;
    static SkinPowerGemData Parse(const std::string &text);
};

// The range of an attribute that a power gem can have.
struct PowerGemAttributeXML {
    int ID = 0;
    std::string Attribute;
    float ValueMin = 0, ValueMax = 0;
    FIELDS(ID, Attribute, ValueMin, ValueMax)
};
