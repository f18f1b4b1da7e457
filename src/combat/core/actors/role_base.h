#pragma once
#include "combat/core/actors/role_info.h"
#include "combat/core/rules/buff.h"
#include "combat/records/timeline.h"
#include "data/tables/rows/skills.h"
#include "engine/world/animator.h"

class BaseSkill;
class CharacterController;
class Figure;
class NavigationAgent;
class NavigationObstacle;

namespace combat {
// The states that heroes and enemies both have, for rules that hold for either.
enum class Reaction { Idle, Run, Hurt, Dizzy, Frozen, Dead };
enum class Number { Damage, Critical, Heal, Loss };
enum class Tag { Dodged, Immune };

// What a floating number says of an amount.
inline int shownAmount(float amount)
{
    return int(clamp(amount, 1, 2e9f));
}
} // namespace combat

// Whatever takes part in a fight: heroes, enemies, boxes and targets that do not live. It has the hit points,
// buffs, skills and timelines; how a hit is received is the business of each kind.
class RoleBase : public Component {
public:
    Ref<RoleInfo> roleInfo;
    Ref<RoleBase> Target;      // whom it fights
    Ref<RoleBase> cloneParent; // whose clone it is
    bool isHero() const { return roleInfo && roleInfo->roleType == EnumRoleType::Player; }
    bool isControlled() const; // the hero whom the player steers
    void setCloneParent(RoleBase *actor) { cloneParent = actor; }
    // Takes the numbers of another, its damage times `database`.
    void CloneProperty(RoleBase &actor, float database);

    // What heroes and enemies do each in their way, and the others not at all
    virtual void HeroRest() {} // after a change of model
    virtual void react(combat::Reaction) {}
    virtual void flash() {}
    virtual void AddForce(Vec3, bool) {}
    virtual void DoForceMove(bool) {}

    // --- Hit points
    bool isDead = false;
    bool relived = false, relive = false; // came back once, is about to
    float invincible = 0;                 // seconds
    bool nochangeState = false;           // untouchable
    bool damagNohurt = false;             // takes hits without flinching
    HurtType CurHurtType = HurtType::NormalHurt;
    float preHurtTime = 0, playhitsoundCd = 0.1f;

    void addHp(float hp); // heals or hurts, past all defence
    void showDamageNum(int damage, combat::Number type);
    void showTag(combat::Tag type);

    // --- Buffs
    std::vector<std::shared_ptr<Buff>> buffLists; // in the order in which they came
    std::vector<BuffCdRecord> buffRecords;
    bool silenttime = false, fearstime = false, freezetime = false, timeStop = false, paralysistime = false,
         dizzytime = false;
    bool NoBuffState = false; // those do not change its state
    float fearChangeTime = 0;
    float slowRate = 1;

    void addBuffToList(const Buff &buff, bool replace = false, bool isPassiveBuff = false,
                       bool willcd = false);
    void removeBuffFromList(const Buff &buff); // its effect was undone already
    // Undoes and removes the buffs for which the test holds.
    void removeBuffs(const std::function<bool(const Buff &)> &test);
    void BuffClear();
    void BuffUpdate();
    void BuffCdUpdate();
    bool BuffIsInCD(int id) const;
    void AddtoBuffRecord(int buffid, float cd);
    Buff *findBuff(int buffid) const; // the first, or none
    bool IsHaveBuff(int buffid) const { return findBuff(buffid); }

    // --- Attacks and skills
    int CurAttack = 0, CurSkill = 0; // the step and the slot
    std::shared_ptr<Skill> CurSkillData;
    std::vector<int> curSkills; // ids that it may cast
    std::vector<SkillData> PassiveSkills;
    std::vector<Ref<BaseSkill>> baseskills;
    float attackRadius = 0, skillRadius = 0;
    float curskillCD = 0;         // until any skill may be chosen
    float SkillHurtAddBase = 100; // percent
    std::shared_ptr<ConditionData> data = std::make_shared<ConditionData>();

    Skill &currentSkill() const { return roleInfo->skill(CurSkill); }
    int getSkillIndex(int skillId) const; // 0 when no slot has it
    bool SkillCDjudge() const;
    bool choseNextSkill(); // for an actor that plays by itself
    void changeSkillIndex(int curskills);
    int GetBrotherSkill() const;
    void ChangeToBro(int curskills);

    // --- The running attack or skill
    std::optional<Vec3> lockedPlace() const; // of its target
    combat::Timeline<MovePoint> moveMents;
    combat::Timeline<AnimaPoint> damagePoints;
    combat::Timeline<EffectPoint> effectPoints;
    combat::Timeline<CameraEffectPoint> cameraeffectPoints;
    combat::Timeline<RotationPoint> rotationPoints;
    combat::Timeline<AudioPoint> audioPoints;
    combat::Timeline<ScalePoint> scalePoints;
    std::vector<Ref<Object>> curEffectPointShow, curDisable; // what it showed and hid
    bool haveScalePoint = false;
    Vec3 orignScale;

    void effectClear();

    // --- Other forms
    bool isRobot = false;
    float curRobotTime = 0, RobotTime = 0;
    std::vector<int> RobtSkill;
    float transtime = 0; // spent transformed

    void transtimeRest() { transtime = 0; }
    // Goes on with the records of `roleInfo.curModel`, at that time of the running skill.
    void ChangeModel(int m, float animatime);

    // --- Body
    Ref<Animator> animator;
    Animator::Now animaInfo; // as the frame began
    Ref<CharacterController> moveControl;
    Ref<NavigationAgent> autoAgent;
    Ref<NavigationObstacle> obstacle;
    Ref<Object> head;
    float navY = 0; // the ground's height
    float gravity = 180, curForceZ = 0;
    bool stopMove = false, PhysicsMov = true;
    float escaptime = 0, escapCD = 0;
    Vec3 orignPt;
    Vec3 explodePt;
    float explodeTime = 0, explodeZ = 0;

    Object &curTransform() const { return object(); } // spare
    Vec3 position() const { return object().position(); }
    Figure *figure() const; // its picture, which may be seen a little beside it
    Object &headOrSelf() const;
    Object &bodyCenter() const; // the object itself when the template names none
    float bodyRadius() const;
    float GetTargetDistance(const RoleBase &target) const; // edge to edge
    void PlayAnimation(std::string_view anima);
    void explodeForce(Vec3 explodePoint, float t, float force);
    void explodeMove();

    // --- What it shows and drops
    int MutilPVPid = 0; // its place on the HUD of a team fight
    Ref<Object> MultiPvpTag, slowEffect, absorbEffect, coinPrefab, bossDrop;

    COMMON_FIELDS(absorbEffect)

private:
    void showLabel(const std::string &name, int number);

    std::vector<int> tempSkill;
};
