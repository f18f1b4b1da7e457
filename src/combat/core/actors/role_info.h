#pragma once
#include "combat/records/skills.h"
#include "engine/core/object.h"
#include "engine/world/renderer.h"

class RoleBase;

enum class EnumRoleType { Enemy, Player, Boss, Box, TreeMonster, Nonliving };
bool parseField(std::string_view text, EnumRoleType &type);
void formatField(EnumRoleType type, std::string &out);

namespace combat {
// What an actor is worth just now. Its set-up fills these, buffs add to them and take back.
struct FightingNumbers {
    float HP = 0, curHp = 0;
    float attckNum = 0;
    int invalidphysics = 0, invalidmagic = 0;              // the two defences
    bool isInvalidphysics = false, isInvalidmagic = false; // immune

    // Ratings, each with the one that counters it
    float AntiPd = 0, AntiMd = 0; // against the two defences
    float Miss = 0, HitRate = 0;
    float CritChance = 0, AntiCri = 0;
    float selfCritDamge = 0, AntiCriDmg = 0;
    float IgnoreDefense = 0, AntiIgoD = 0;
    float Increase = 0, Reduce = 0; // of damage between players, in thousandths

    // In percent
    float missRadio = 0, hitRatio = 0, criRate = 0, critDamage = 0, puncture = 0, reduceDamage = 0;
    float bloodsuck = 0; // of the damage dealt
    int colddown = 0;
    int DebuffAdd = 100; // of the damage over time that it takes, and of the areas that it casts

    int suckBlood = 0;                        // a heal that waits for the next hit that lands
    float CDnumber = 0;                       // seconds added to every cooldown
    float curDamageSum = 0, preDamageSum = 0; // taken so far, and up to the last buff for that
};
} // namespace combat

// Nothing reads these.
struct BuffGameData {
    std::array<float, 53> values{};
};
class Product final : public Component {};

// The template of a character: its numbers, attacks, skills and looks. The same one serves as hero, enemy,
// boss and opponent: who places it sets `roleType` and calls Init().
class RoleInfo final : public Component, public combat::FightingNumbers {
public:
    static constexpr int skillsPerModel = 5, attacksPerModel = 3;
    static constexpr int formSlot = 4;      // of the skill that transforms, or changes the model
    static constexpr int mostColddown = 50; // from gear

    // Set by who places it
    EnumRoleType roleType = EnumRoleType::Enemy;
    int RoleID = 0, level = 0;
    int slv = 0;   // stars
    int money = 0; // coins that it drops

    // Gives the object the actor, tag and layer of its side.
    void Init();
    // Numbers, slots and cooldown reductions as the template has them, for a copy that fights again.
    void restoreTemplate();

    AttackSlots attacks, transAttacks, Kavroattcks; // in use, when transformed, of all models
    SkillSlots skills, transSkills, Kavroskills;
    SkillSlots SeveralSkill;   // the variants and later stages of skills
    std::vector<int> brothers; // heroes whose company in the line-up changes a skill
    std::vector<EffectPoint> showEffects;
    EffectPoint StandSkillEffects;
    Dead dead;

    // A slot that the template lacks answers with a skill that does nothing.
    Skill &skill(int slot);
    Attack &attack(int step);
    // The damage of every attack and skill, from the attack value as it is now.
    void refreshDamage();
    // What an area or an orb of a skill with this `HurtRateAdd` heals or hurts.
    int areaAmount(float rate) const { return int(rate * attckNum / 100 * float(DebuffAdd) / 100); }
    // A template with serial models lists the records of all as `attacks` and `skills`: this moves them to
    // the lists of all models, and leaves those of `curModel` in the slots.
    void splitIntoModels();
    void takeModel(size_t attacksOfEach); // fills the slots anew for `curModel`

    // Moving
    float mvoeSpeed = 30;                // as a hero
    float runSpeed = 20, walkSpeed = 10; // as an enemy
    float angentSpeed = 0;               // of its agent, as the template has it
    float drag = 60;                     // of a knock-back
    float stopRadius = 6, walkRadius = 15, runRadius = 0, viewRadius = 60;

    // As an enemy
    float attackCD = 1.5f;
    bool isactive = false; // has noticed a hero
    bool neverHurt = false, canNotbeAttacked = false, isClone = false;
    bool willDeadBoom = false;
    float boomRadius = 0, damageBase = 0;
    bool ispatrol = false;
    float patroltime = 0, patrolCd = 0;
    Ref<Object> patrolEffect;

    // As a hero
    bool haveSummon = false;  // has called a teammate in
    float summonRadioCD = 20; // seconds since then

    // Models and the transformed form
    bool haveSerialModel = false;
    int ModelCount = 0, curModel = 0;
    std::vector<Ref<Animator>> allAnimators;
    // Which skill changes the model: of six models the first, and then buffs stay.
    bool switchesWithFirstSkill() const { return ModelCount == 6; }
    int switchSlot() const { return switchesWithFirstSkill() ? 0 : formSlot; }
    bool isTrans = false;
    float Transtime = 0;
    bool isRestmat = false, resticon = false, restScale = false; // what its end brings back
    Ref<Object> robotPrefab;                                     // and leaves behind

    // Looks and sounds
    Ref<Object> bodyCenter, shadow, coinPrefab;
    std::vector<Ref<Object>> buffPoints, disableEffectOnShow;
    Material flashMaterial = shining("flash", 0xFFFFFF, 0.35f), iceMaterial = shining("ice", 0x9FDFFF, 0.4f),
             glodMaterial = shining("gold", 0xFFC03A, 0.7f), timeMaterial = shining("time", 0x8E86B8, 0.2f);
    std::string hitsound;
    // In the pool
    std::string bloodPrefab, DamageNum = "whiteHitNum", CritHitNum = "yellowHitNum", AddHpnum = "Addhp",
                             ReduceHpNum = "reduceHp", MissPrefab = "Miss", MianyiPrefab = "mianyi";

    // Templates may have these; nothing reads them.
    std::string pvpVideo;
    BuffGameData buffdatas;
    std::shared_ptr<Skill> QteSkill, SpineSkill;
    Ref<Object> effect;
    float summonRadio = 0, originalAtk = 0, critReduce = 0, hprecover = 0, hpbase = 0;
    std::vector<Ref<RoleBase>> KavroModels;

    void created() override { rememberTemplate(); }

    FIELDS(roleType, RoleID, level, slv, money, HP, curHp, attckNum, invalidphysics, invalidmagic, AntiPd,
           AntiMd, Miss, HitRate, CritChance, AntiCri, selfCritDamge, AntiCriDmg, IgnoreDefense, AntiIgoD,
           Increase, Reduce, missRadio, hitRatio, criRate, critDamage, puncture, reduceDamage, bloodsuck,
           colddown, DebuffAdd, CDnumber, attacks, transAttacks, Kavroattcks, skills, transSkills,
           Kavroskills, SeveralSkill, brothers, showEffects, StandSkillEffects, dead, mvoeSpeed, runSpeed,
           walkSpeed, drag, stopRadius, walkRadius, runRadius, viewRadius, attackCD, neverHurt,
           canNotbeAttacked, isClone, willDeadBoom, boomRadius, damageBase, ispatrol, patroltime, patrolCd,
           patrolEffect, haveSerialModel, ModelCount, curModel, allAnimators, robotPrefab, bodyCenter, shadow,
           coinPrefab, buffPoints, disableEffectOnShow, flashMaterial, iceMaterial, glodMaterial,
           timeMaterial, hitsound, pvpVideo, QteSkill, SpineSkill, effect, summonRadio, originalAtk,
           critReduce, hprecover, hpbase)

private:
    static Material shining(const char *name, uint32_t color, float glow);
    void rememberTemplate();

    // Also keeps alive the records that leave their slot while a timeline still points into them.
    struct Authored {
        FightingNumbers numbers;
        AttackSlots attacks;
        SkillSlots skills;
        std::vector<std::pair<std::shared_ptr<Skill>, float>> reductions;
    };
    std::optional<Authored> authored;
};
