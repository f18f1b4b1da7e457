/*
 * Takes a projectile from arming to its end. BulletInit stores the hit, the shooter and the side,
 * frame() flies it straight on, and triggerEntered() leads whatever it meets through touch(),
 * which tells foes, boxes and other things apart by tag. A hit on a foe can explode, shake the
 * camera and leave a further projectile on the victim; ending just hides the object, and hidden()
 * may then release the end projectiles. Sides are decided by isHeroes(), which asks the shooter
 * and falls back on bulletType once he is gone.
 */
#include "combat/core/rules/archer_bullet.h"
#include "combat/core/actors/box.h"
#include "combat/core/actors/enemy.h"
#include "combat/core/actors/nonliving.h"
#include "combat/core/actors/player.h"
#include "combat/core/rules/fight.h"
#include "combat/core/scene/camera_manager.h"
#include "combat/core/scene/player_manager.h"
#include "engine/core/enum_names.h"
#include "engine/core/log.h"
#include "engine/core/time.h"

using namespace combat;

COMPONENT(ArcherBullet)

static constexpr std::string_view bulletTypeNames[] = {"PlayerBullet", "EnemyBullet"};
ENUM_FIELD(BulletType, bulletTypeNames)

// --- Arming

ArcherBullet *ArcherBullet::of(Object *spawned)
{
    if (!spawned)
        return nullptr;
    ArcherBullet *bullet = spawned->get<ArcherBullet>();
    if (!bullet)
        Log::error(spawned->name() + " is no projectile");
    return bullet;
}

// Overwrites the record only while no one else holds it. Projectiles can share one hit, and
// writing into that would change the damage of the others in flight.
void ArcherBullet::setHit(const AttackParam &hit)
{
    if (attackParams.use_count() == 1)
        *attackParams = hit;
    else
        attackParams = std::make_shared<AttackParam>(hit);
}

void ArcherBullet::BulletInit(const AttackParam &attackparam, RoleBase *target,
                              const Ref<Object> &_hurtEffect, const Condition &_condition,
                              std::shared_ptr<ConditionData> _data, bool isNodamage)
{
    setHit(attackparam);
    BulletInit(attackParams, target, _hurtEffect, _condition, std::move(_data), isNodamage);
}

void ArcherBullet::BulletInit(std::shared_ptr<AttackParam> attackparam, RoleBase *target,
                              const Ref<Object> &_hurtEffect, const Condition &_condition,
                              std::shared_ptr<ConditionData> _data, bool isNodamage)
{
    Nodamge = isNodamage;
    isShark = true;
    attackParams = std::move(attackparam);
    archer = target;
    // Without a shooter bulletType stays as it was, and isHeroes() then relies on it.
    if (target) {
        dyedBy(target->object(), &object());
        const EnumRoleType type = target->roleInfo->roleType;
        const bool isEnemy = type == EnumRoleType::Enemy || type == EnumRoleType::Boss;
        bulletType = isEnemy ? BulletType::EnemyBullet : BulletType::PlayerBullet;
    }
    hurtEffect = _hurtEffect;
    data = std::move(_data);
    condition = _condition;
    // Comes last, so that an override sees the projectile fully armed.
    InitAct();
}

// --- Flight

void ArcherBullet::frame()
{
    if (!runsOrLeaves(object()))
        return;
    fly(speed);
    // Here the ground is the height of the player's birth point, whatever lies below the
    // projectile.
    if (boomdamage && archer && PlayerManager::Instance &&
        position().y < PlayerManager::Instance->birthPoint().position().y)
        explodeOnGround();
}

void ArcherBullet::fly(float pace)
{
    // The pace is per second of game time: 40 with a frame of 0.02 moves it by 0.8.
    moveForward(object(), pace * Time::delta);
}

float ArcherBullet::groundHeight()
{
    return FightState::curPlayer ? FightState::curPlayer->navY : 0;
}

void ArcherBullet::explodeOnGround()
{
    explodeAt(position(), false, data.get());
    // Only a hero's explosion also strikes the nonliving things around, and they get no condition
    // data.
    if (isHeroes()) {
        hitWithin(Group::Nonlivings, position(), boomradius);
        shake();
    }
    end();
}

// --- Hits

bool ArcherBullet::isHeroes() const
{
    return archer ? archer->isHero() : bulletType == BulletType::PlayerBullet;
}

bool ArcherBullet::isTaggedFoe(const Collider &other) const
{
    return other.object().tag == std::string_view(isHeroes() ? "Enemy" : "Player");
}

RoleBase *ArcherBullet::foeOf(const Collider &other) const
{
    if (!isTaggedFoe(other))
        return nullptr;
    if (isHeroes())
        return other.get<Enemy>();
    return other.get<Player>();
}

void ArcherBullet::hit(RoleBase &target, const ConditionData *with)
{
    strike(target, *attackParams, archer.get(), hurtEffect, with);
}

void ArcherBullet::hitWithin(Group group, Vec3 centre, float radius)
{
    for (RoleBase &target : Targets(group, centre, radius))
        hit(target);
}

bool ArcherBullet::hitBox(const Collider &other)
{
    if (!isHeroes() || other.object().tag != "Box")
        return false;
    // A box takes 1 whatever the projectile's damage. An object with the tag but no Box still
    // counts as a box, so the projectile ends on it.
    if (Box *box = other.get<Box>())
        box->ReceiveAttack(1);
    return true;
}

// Does no damage: the victim flashes each time, and flinches only by chance and while alive.
static void startle(RoleBase &victim)
{
    if (chance(20) && !victim.isDead)
        victim.react(Reaction::Hurt);
    victim.flash();
}

void ArcherBullet::explodeAt(Vec3 point, bool onlyStartle, const ConditionData *with)
{
    dyedBy(object(), spawn(boomEffect, point));
    for (RoleBase &foe : Targets(foes(), point, boomradius))
        onlyStartle ? startle(foe) : hit(foe, with);
}

void ArcherBullet::triggerEntered(Collider &other)
{
    // Set before the touch, which may end the projectile, because hidden() releases nothing
    // without it.
    isRun = true;
    touch(other, Touch::Full);
}

void ArcherBullet::touch(Collider &other, Touch kind)
{
    if (kind == Touch::Plain && delay > 0)
        return;
    if (isTaggedFoe(other)) {
        touchFoe(other, kind);
    } else if (hitBox(other)) {
        endUnlessPiercing();
    } else if (isHeroes() && other.object().tag == "Nonliving") {
        // Unlike a foe or a box, such a thing does not end the flight.
        if (Nonliving *thing = other.get<Nonliving>())
            hit(*thing);
    }
}

// An explosion takes in who was struck, too.
void ArcherBullet::touchFoe(Collider &other, Touch kind)
{
    // The tag alone does not make a foe: without the matching component this is none. Nobody is
    // struck directly then, but the explosion and the end still follow.
    RoleBase *const foe = foeOf(other);
    const ConditionData *const with = kind == Touch::Full ? data.get() : nullptr;
    const bool ofHero = isHeroes();
    if (foe && Nodamge && archer && !ofHero)
        startle(*foe);
    else if (foe)
        hit(*foe, with);
    // Nodamge works differently by side. For a hero's projectile the direct hit counts in full and
    // the explosion merely startles; for an enemy's the direct touch startles, while the explosion
    // below does damage.
    if (archer && ofHero && boomdamage)
        explodeAt(other.object().position(), Nodamge, with);
    if (isShark)
        shakeForPlayer();
    // Ending only hides the object, so the lines below still run and can use its fields.
    endUnlessPiercing();
    if (archer && !ofHero && boomdamage)
        explodeAt(other.object().position(), false, with);
    if (archer && isKeepDamage && foe)
        leaveDamageOn(*foe, kind);
}

void ArcherBullet::shake() const
{
    // With a duration of 0 there is no shake, and the camera is not even looked up.
    if (CameraManager *camera = duration > 0 ? CameraManager::getInstance() : nullptr)
        camera->Shark(duration, sharkVec, sharkcout, false);
}

void ArcherBullet::shakeForPlayer() const
{
    if (archer && archer->isControlled())
        shake();
}

// --- What it leaves behind

void ArcherBullet::endUnlessPiercing()
{
    if (isTrgBoom)
        end();
}

// Not armed: all else stays as its template or its last life had it.
void ArcherBullet::handOn(ArcherBullet &heir, Heritage heritage) const
{
    // The same hit is shared, not copied. Otherwise the heir gets a hit of its own, without force:
    // a damageBase of 0.5 on a damage of 80 gives 40.
    if (heritage == Heritage::SameHit)
        heir.attackParams = attackParams;
    else
        heir.setHit({.force = {}, .damage = damageBase * attackParams->damage});
    // bulletType is not handed on, so once the shooter is gone the heir's side is the one it had
    // before.
    heir.archer = archer;
    dyedBy(object(), &heir.object());
}

void ArcherBullet::leaveDamageOn(RoleBase &victim, Touch kind)
{
    if (ArcherBullet *left =
            of(spawn(keepbullet, victim.bodyCenter().position(), victim.object().rotation()))) {
        // Handed on before it sticks, so that an override of stickTo finds the shooter and the hit
        // in place.
        handOn(*left, kind == Touch::Plain ? Heritage::SameHit : Heritage::PartOfDamage);
        left->stickTo(victim);
    }
}

void ArcherBullet::releaseEndBullets(Heritage heritage)
{
    // Whatever hides the projectile, nothing new is spawned unless the fight is running.
    if (!isEndBullet || !isRunning())
        return;
    for (const Ref<Object> &point : endPoints)
        if (ArcherBullet *released =
                point ? of(spawn(endBullet, point->position(), point->rotation())) : nullptr)
            handOn(*released, heritage);
}

void ArcherBullet::hidden()
{
    // One that has never touched anything leaves nothing behind here.
    if (isRun)
        releaseEndBullets(Heritage::PartOfDamage);
}
