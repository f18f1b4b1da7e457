// Every opponent of a fight: the monsters of the waves, bosses, and heroes on the other side. It lives in the
// pool; showing its object brings it into the fight, and its death hides it again.
#pragma once
#include "combat/core/actors/fighter.h"
#include "combat/records/boss_ai.h"
#include "combat/records/state_machine.h"
#include <optional>

enum class EnemyStateType {
    Idle,
    NormalAttack,
    Run,
    Walk,
    BackState,
    Hurt,
    JumpBoard,
    Skill,
    Controlled,
    Dead,
    Dizzy, // never written: a dizzy enemy keeps the number of the state it came from
    Frozen,
    Show,
    Patrol,
    StandSkill,
};

// How far each hero is from an enemy. There are only a few, so it is a list.
class HeroDistances {
public:
    static constexpr float OutOfReach = 1e30f;

    std::optional<float> find(const RoleBase *hero) const;
    float to(const RoleBase *hero) const { return find(hero).value_or(OutOfReach); }
    void set(const RoleBase &hero, float distance);
    void clear() { all.clear(); }

private:
    std::vector<std::pair<Ref<RoleBase>, float>> all;
};

class Enemy : public Fighter {
public:
    EnemyStateType state = EnemyStateType::Idle;
    HeroDistances distanceToRole;
    float distance = 0; // to the target
    float curattackCD = 0;
    bool willSkill = false; // `CurSkill` is cast as soon as the target is in its reach

    // The plan of a special boss
    std::shared_ptr<AiData> ai = std::make_shared<AiData>();
    int curBossAI = 0;
    bool isInitAI = false;
    bool WillStand = false; // when the running skill ends

    Ref<Object> bossGuanghuan; // the halo
    Ref<Object> bossTag;
    float showbloodtimne = -1; // the head bar shows while this is above 0
    std::vector<Ref<Object>> saveHurtEffectList;
    bool blade = false;
    float BackTime = 0.8f; // spare

    // Numbers and damage
    void InitData();
    void HeroRest() override;
    void ReceiveAttack(const AttackParam &attackParam, RoleBase *atcker, const Ref<Object> &hurtEffect = {},
                       const Condition &condition = {}, const ConditionData *data = nullptr);
    void SettingBossAI();
    int getSkillIndex(int skillId) const; // of the present form; variants do not count

    // States
    RoleStateMachine<Enemy> &getStateMachine() { return enemyStateMachine; }
    template<class State> void enter() { enemyStateMachine.SetCurrentState(State::Instance()); }
    template<class State> bool isIn() const { return enemyStateMachine.CurrentState() == State::Instance(); }
    void react(combat::Reaction reaction) override;
    bool isBoss() const { return roleInfo->roleType == EnumRoleType::Boss; }
    bool isTree() const { return roleInfo->roleType == EnumRoleType::TreeMonster; }
    bool AttacckCDjudge() const { return curattackCD <= 0; }

    // Target
    void FindNearstEnemy();
    void getDistance();
    float targetDistance() const; // as recorded

    // Moving; the plain moves are for the events of animations
    void AddForce(Vec3 dir, bool IsAtt = false) override;
    void DoForceMove(bool isLocal) override;
    void DoMove(float speed) { moveAhead(speed); } // spare
    void MoveBack();                               // spare
    void DomoveY(float speed);                     // spare
    void movestop() { curForceZ = 0; }             // spare

    // Looks
    void flash() override;
    void clearHurtEffect();
    void showBlood(bool isshow);
    void showBossTag(bool isshow);
    void DeadBlade(); // spare: fades out, then leaves

    void shown() override;
    void firstFrame() override;
    void frame() override;
    void hidden() override;
    OPERATIONS(DeadBlade, DoMove, MoveBack, DomoveY, attackMove, movestop)

protected:
    RoleStateMachine<Enemy> enemyStateMachine{*this};

private:
    void createStateMachine();
    void takeDrops();
    void dressAsBoss();
    bool restsWhileGameStands();
    void watchTarget();
    void hideBossTag();
    void applyGravity();
    void countDown();
    void countTransformation();
    void showBars();
    float bossBarValue() const;
    void letHeroBeSeen();
    void showBesideHero();

    float solidity = 1; // of a boss: less while it hides the steered hero
};

// Stands frozen until a hero comes into view, and never leaves its place. The stage does not wait for it.
class TreeMonster final : public Enemy {
public:
    static inline std::vector<Ref<Enemy>> standing;

    void shown() override;
    void firstFrame() override;
    void frame() override;
    void hidden() override;
};
