#pragma once
#include "combat/core/rules/targets.h"
#include "engine/world/collider.h"

enum class BulletType { PlayerBullet, EnemyBullet };
bool parseField(std::string_view text, BulletType &type);
void formatField(BulletType type, std::string &out);

// A projectile: flies straight on, strikes what enters its trigger, and ends by hiding its object. The kinds
// in combat/projectiles change each of these. The pool shows it before it is armed, so `shown` sees the
// values of its last life.
class ArcherBullet : public Component, public TriggerListener {
public:
    float speed = 40;
    float stopTime = 0;    // of a vortex; 0: flies on
    bool isTrgBoom = true; // ends with its first hit; else it pierces
    float delay = 0;       // some kinds strike nothing while this is above 0

    // Explodes on a hit, and on the ground
    bool boomdamage = false;
    float boomradius = 0;
    Ref<Object> boomEffect;
    // The same of a grenade
    bool isRadiusBoom = false, boomed = false;
    float radiusboom = 0;
    bool boomdisable = false; // stays lying

    // What it leaves on the struck, and at its end
    bool isKeepDamage = false, isEndBullet = false;
    Ref<Object> keepbullet, endBullet;
    std::vector<Ref<Object>> endPoints;
    float damageBase = 1; // their part of its damage

    // The camera's shake
    float duration = 0;
    Vec3 sharkVec;
    int sharkcout = 0;

    // From its arming
    std::shared_ptr<AttackParam> attackParams = std::make_shared<AttackParam>();
    Ref<RoleBase> archer;
    BulletType bulletType = BulletType::PlayerBullet; // tells its side when the archer is gone
    Ref<Object> hurtEffect;
    Condition condition;
    std::shared_ptr<ConditionData> data;
    bool Nodamge = false; // some victims only flinch
    bool isShark = false;
    bool isRun = false; // has touched something, in this life or an earlier one

    // `target` is who fires. The first form gives the projectile a hit of its own, the second shares one.
    void BulletInit(const AttackParam &attackparam, RoleBase *target, const Ref<Object> &_hurtEffect,
                    const Condition &_condition, std::shared_ptr<ConditionData> _data,
                    bool isNodamage = false);
    void BulletInit(std::shared_ptr<AttackParam> attackparam, RoleBase *target,
                    const Ref<Object> &_hurtEffect, const Condition &_condition,
                    std::shared_ptr<ConditionData> _data, bool isNodamage = false);
    virtual void InitAct() {}
    // The projectile of an object just taken from the pool; none, with a line in the log, when it has none.
    static ArcherBullet *of(Object *spawned);

    void frame() override;
    void triggerEntered(Collider &other) override;
    void hidden() override;

    COMMON_FIELDS(speed, stopTime, isTrgBoom, delay, boomdamage, boomradius, boomEffect, isRadiusBoom,
                  radiusboom, boomdisable, isKeepDamage, isEndBullet, keepbullet, endBullet, endPoints,
                  damageBase, duration, sharkVec, sharkcout, bulletType)

protected:
    // Its side
    bool isHeroes() const;
    combat::Group foes() const { return isHeroes() ? combat::Group::Enemies : combat::Group::ActiveHeroes; }
    combat::Group allFoes() const { return isHeroes() ? combat::Group::Enemies : combat::Group::Heroes; }
    bool isTaggedFoe(const Collider &other) const;
    RoleBase *foeOf(const Collider &other) const; // none for anything else

    // Flight
    Vec3 position() const { return object().position(); }
    void fly(float pace);
    static float groundHeight();
    void end() { object().setActive(false); }
    void endUnlessPiercing();

    // Hits. A plain touch waits for `delay`, and carries no condition data.
    enum class Touch { Full, Plain };
    void touch(Collider &other, Touch kind);
    void setHit(const AttackParam &hit);
    void hit(RoleBase &target, const ConditionData *with = nullptr);
    void hitWithin(combat::Group group, Vec3 centre, float radius);
    bool hitBox(const Collider &other); // false when it is none, or the projectile an enemy's
    void shake() const;
    void shakeForPlayer() const; // when the player's hero fired it

    // What it leaves behind
    enum class Heritage { PartOfDamage, SameHit };
    void releaseEndBullets(Heritage heritage);
    virtual void stickTo(RoleBase &) {} // it was itself left on somebody

private:
    void touchFoe(Collider &other, Touch kind);
    void explodeOnGround();
    void explodeAt(Vec3 point, bool onlyStartle, const ConditionData *with);
    void leaveDamageOn(RoleBase &victim, Touch kind);
    void handOn(ArcherBullet &heir, Heritage heritage) const;
};
