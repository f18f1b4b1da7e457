// Where every hit ends. Heroes and enemies go through the same steps, but not in the same order, and the
// order of the draws decides a fight.
#include "combat/core/actors/enemy.h"
#include "combat/core/actors/player.h"
#include "combat/core/rules/damage_formulas.h"
#include "combat/core/rules/effect_audio_manager.h"
#include "combat/core/rules/fight.h"
#include "combat/core/rules/passives.h"
#include "combat/core/scene/camera_manager.h"
#include "combat/core/scene/level_manager.h"
#include "combat/core/scene/player_manager.h"
#include "combat/core/scene/pvp_manager.h"
#include "combat/core/scene/summon_manager.h"
#include "engine/core/draws.h"
#include "engine/core/time.h"
#include "engine/world/figure.h"
#include "framework/widgets/audio_manager.h"

using namespace combat;

namespace {

// --- Steps of both sides

constexpr float dodgeCap = 0.65f, specialBossDodgeCap = 0.95f;

bool happens(float probability)
{
    return float(Draws::below(0, 1000)) < probability * 1000;
}

// Shows the tag, too.
bool shrugsOff(RoleBase &target, const AttackParam &hit)
{
    const RoleInfo &info = *target.roleInfo;
    const bool isImmune = (hit.attackType == AttackType::Phys && info.isInvalidphysics) ||
                          (hit.attackType == AttackType::Magic && info.isInvalidmagic);
    if (isImmune)
        target.showTag(Tag::Immune);
    return isImmune;
}

bool isUntouchable(const RoleBase &target)
{
    return target.nochangeState || target.invincible > 0 || target.isDead || target.roleInfo->isClone;
}

void beginExchange(const Exchange &exchange)
{
    firePassives(Occasion::Striking, exchange);
    firePassives(Occasion::Struck, exchange);
}

enum class Outcome { Dodged, Ordinary, Critical };

Outcome rollOutcome(const Exchange &exchange, float cap)
{
    RoleInfo &attacker = *exchange.attacker.roleInfo;
    const RoleInfo &target = *exchange.target.roleInfo;
    if (happens(dodgeChance(attacker, target, cap))) {
        firePassives(Occasion::Dodging, exchange);
        firePassives(Occasion::Missing, exchange);
        exchange.target.showTag(Tag::Dodged);
        return Outcome::Dodged;
    }
    if (attacker.suckBlood >= 1)
        exchange.attacker.addHp(PvPManager::paced(float(std::exchange(attacker.suckBlood, 0))));
    return happens(criticalChance(attacker, target)) ? Outcome::Critical : Outcome::Ordinary;
}

float landedIn(const Exchange &exchange, const AttackParam &hit)
{
    const float landed = landedDamage(*exchange.attacker.roleInfo, *exchange.target.roleInfo, hit);
    return std::max(1.f, PvPManager::paced(landed));
}

float multiplierOf(Outcome outcome, const Exchange &exchange)
{
    if (outcome != Outcome::Critical)
        return 1;
    return criticalMultiplier(*exchange.attacker.roleInfo, *exchange.target.roleInfo);
}

// In steps of ten percent.
float withRandomBonus(float damage, const RoleBase &attacker)
{
    const auto bonus = std::ranges::find(attacker.buffLists, int(Buff::RandomBonus), &Buff::status);
    if (bonus == attacker.buffLists.end())
        return damage;
    return damage * float(100 + 10 * Draws::below(0, int((*bonus)->hurtRate / 10) + 1)) / 100;
}

void lose(RoleBase &target, float damage)
{
    target.roleInfo->curHp -= damage;
    target.roleInfo->curDamageSum += damage;
}

void reflect(const Exchange &exchange, float damage)
{
    const auto reflects = [](const auto &buff) {
        return buff->status == Buff::Reflection && buff->templift > 0 && buff->triggerRate > 0;
    };
    for (auto mirrors = std::ranges::count_if(exchange.target.buffLists, reflects); mirrors > 0; --mirrors)
        exchange.attacker.addHp(-2 * damage);
}

void drain(RoleBase &attacker, float damage)
{
    if (attacker.roleInfo->bloodsuck > 0)
        attacker.addHp(damage * attacker.roleInfo->bloodsuck / 100);
}

// How far a blow throws one back.
float throwOf(const Fighter &struck, bool isHeavy)
{
    if (struck.isHero())
        return isHeavy ? 1.5f : 0.8f;
    if (struck.roleInfo->roleType == EnumRoleType::Boss)
        return 0.4f;
    return isHeavy ? 3.2f : 1.4f;
}

// Holds the picture of both fighters for a moment, so that a blow is felt: each blow that the player deals,
// but only the heavy ones that he takes, or a pack's bites would hold him all the time. An attacker who is
// far away is not held. The struck one is thrown back, a boss less than others, and who has run into a hero
// bounces off.
void feelBlow(Fighter &struck, RoleBase *attacker, const AttackParam &hit)
{
    constexpr float heavy = 20, atArmsLength = 22;
    const bool isHeavy = hit.force.length() >= heavy, isOwn = attacker && attacker->isControlled();
    const Vec3 away = attacker ? struck.position() - attacker->position() : hit.force;
    // Of a quick series the first blow stops the hero for a moment, and the last one throws him.
    const Figure *figure = struck.figure();
    const bool isStopped = struck.isHero() && figure && figure->isReeling();
    const bool isLast = !struck.isHero() || !attacker || attacker->damagePoints.size() <= 1;
    Fighter *striker = attacker ? attacker->as<Fighter>() : nullptr;
    if (striker && distance(striker->position(), struck.position()) > atArmsLength)
        striker = nullptr;
    // A cut also turns him aside, and a chop presses him down: no two of a series look the same.
    const Figure *weapon = striker ? striker->figure() : nullptr;
    const Vec3 push = normalized(away) + (weapon ? weapon->wayOfBlow() : Vec3{});
    // A light one pushes a foe far, but never fells him.
    struck.reel(push, throwOf(struck, isHeavy) * (isLast ? 1 : 0.75f), !struck.isHero() && !isHeavy);
    if (CameraManager *rig = CameraManager::getInstance(); rig && isHeavy && struck.isControlled())
        rig->followSoftly();
    if (!isOwn && !(isHeavy && struck.isControlled() && !isStopped))
        return;
    const float seconds = !isOwn ? 0.11f : isHeavy ? 0.08f : 0.04f;
    struck.holdPicture(seconds);
    if (striker) {
        striker->holdPicture(isOwn ? seconds : seconds + 0.06f); // so that the hero flies off from him
        if (!isOwn)
            striker->reel(-away, 1.5f);
    }
}

bool carriesStack(const ConditionData *data)
{
    return data && data->condition.ConditionID == OnCriticalStack;
}

void giveCarriedStack(const Exchange &exchange, const ConditionData *data)
{
    if (!carriesStack(data) || !chance(data->buff.BuffRatio))
        return;
    const Buff buff(data->buff.BuffID, data->buff.BuffRound, exchange.attacker.roleInfo->attckNum);
    RoleBase &recipient = data->buff.BuffTarget == 1 ? exchange.attacker : exchange.target;
    recipient.addBuffToList(buff.stacking(data->condition.ConditionNum), true);
}

void giveCarriedBuff(RoleBase &target, const RoleBase *attacker, const ConditionData *data)
{
    if (data && data->buff.BuffID >= 1 && !carriesStack(data))
        target.addBuffToList(
            Buff(data->buff.BuffID, data->buff.BuffRound, attacker ? attacker->roleInfo->attckNum : 0));
}

// Slower devices show only some of a quick series.
bool isHurtEffectDue(const RoleBase &target)
{
    return float(Time::game) - target.preHurtTime > (GameManager::Instance().HightQulity ? 0 : 0.15f);
}

bool showsEffects()
{
    return GameManager::Instance().Quilty != GameQuilty::Low;
}

// --- An enemy is struck

void playHitSound(const Enemy &enemy)
{
    const std::string &sound = enemy.roleInfo->hitsound;
    const BypassAudioManager *sounds = BypassAudioManager::Instance.get();
    if (sounds && std::ranges::count(sounds->soundtoids, sound))
        EffectAudioManager::play(sound, 0.4f, enemy.object());
}

void noticeAttacker(Enemy &enemy, RoleBase *attacker)
{
    enemy.showbloodtimne = isSpecialBossLevel() ? 100 : 3;
    Player *hero = attacker ? attacker->as<Player>() : nullptr;
    if (!hero)
        return;
    if (hero->isControlled())
        hero->comboAdd();
    if (!hero->isAssistant && !hero->isRandomRole && !hero->roleInfo->isClone)
        enemy.Target = hero;
}

void wear(Enemy &enemy, Object *effect)
{
    if (!effect)
        return;
    effect->setParent(&enemy.object(), true);
    setLayer(*effect, enemy.object().layer);
    if (!std::ranges::count(enemy.saveHurtEffectList, effect))
        enemy.saveHurtEffectList.emplace_back(effect);
}

Vec3 seenCenter(const Enemy &enemy)
{
    return enemy.bodyCenter().position() + Figure::asideOf(enemy.figure());
}

void showHurtEffect(Enemy &enemy, const Ref<Object> &effect)
{
    if (!effect || !isHurtEffectDue(enemy) || !showsEffects())
        return;
    enemy.preHurtTime = float(Time::game);
    wear(enemy, spawn(effect, seenCenter(enemy)));
}

// A special boss takes the next step of its plan. One with two models cannot be beaten in its first.
void followPlan(Enemy &enemy, Outcome outcome)
{
    if (!isSpecialBossLevel())
        return;
    RoleInfo &info = *enemy.roleInfo;
    const float half = info.HP / 2;
    const bool isPastHalf = outcome == Outcome::Critical ? info.curHp < half : info.curHp <= half;
    if (isPastHalf && info.ModelCount == 2 && info.curModel == 0 && enemy.ai && enemy.ai->argNum > 50)
        info.curHp = half - 1;
    if (info.roleType != EnumRoleType::Boss)
        return;
    enemy.SettingBossAI();
    if (SummonManager::Instance)
        SummonManager::Instance->getArgIndex(int(std::floor(std::max(-1.f, info.curHp / info.HP) * 100)));
}

// False when it was dodged.
bool damageEnemy(Enemy &enemy, const Exchange &exchange, const AttackParam &hit,
                 const Ref<Object> &hurtEffect, const ConditionData *data)
{
    const Outcome outcome = rollOutcome(exchange, isSpecialBossLevel() ? specialBossDodgeCap : dodgeCap);
    if (outcome == Outcome::Dodged)
        return false;
    const float landed = landedIn(exchange, hit); // a stack that this hit adds counts from the next
    const bool isCritical = outcome == Outcome::Critical;
    if (isCritical) {
        firePassives(Occasion::StrikingCritically, exchange);
        firePassives(Occasion::StruckCritically, exchange);
        giveCarriedStack(exchange, data);
    }
    const float damage = withRandomBonus(multiplierOf(outcome, exchange) * landed, exchange.attacker);

    // A critical hit drains before it is reflected, which may save the attacker's life.
    if (!isCritical)
        reflect(exchange, damage);
    lose(enemy, damage);
    followPlan(enemy, outcome);
    enemy.showDamageNum(shownAmount(damage), isCritical ? Number::Critical : Number::Damage);
    drain(exchange.attacker, damage);
    if (isCritical) {
        reflect(exchange, damage);
        static const std::string criticalEffect = "BD_BaoJi";
        wear(enemy, spawn(criticalEffect, seenCenter(enemy)));
    } else {
        showHurtEffect(enemy, hurtEffect);
    }
    return true;
}

Vec3 pushOf(const AttackParam &hit, const RoleBase *attacker, const RoleBase &target)
{
    if (!hit.forceIsPt || !attacker)
        return hit.force;
    return normalized(attacker->position() + hit.force - target.position()) * hit.force.length();
}

bool flinches(Enemy &enemy, HurtType type)
{
    const bool isGentle = type == HurtType::None;
    if (enemy.roleInfo->roleType == EnumRoleType::Boss) {
        fireDamageStages(enemy, isGentle ? DamageStages::OfUnmovedBoss : DamageStages::OfShakenBoss);
        if (!chance(isGentle ? 25 : 30) || (isGentle && (enemy.dizzytime || enemy.fearstime)))
            return false;
    } else if (isGentle) {
        return false;
    }
    return !enemy.freezetime && !enemy.timeStop && !enemy.damagNohurt && !enemy.roleInfo->neverHurt &&
           enemy.state != EnemyStateType::StandSkill;
}

// --- A hero is struck

float capped(float damage, const RoleBase &hero)
{
    int percent = 1000;
    for (const auto &buff : hero.buffLists)
        if (buff->status == Buff::DamageCap)
            percent = std::min(percent, buff->value);
    return std::min(damage, hero.roleInfo->HP * float(percent) / 100);
}

// Nobody falls in the first lesson.
void loseOutsideGuide(Player &hero, float damage)
{
    if (!isLevel(LevelType::Guide))
        lose(hero, damage);
}

// What he would lose by it; none when it was dodged.
std::optional<float> damageHero(Player &hero, const Exchange &exchange, const AttackParam &hit,
                                const ConditionData *data)
{
    const Outcome outcome = rollOutcome(exchange, dodgeCap);
    if (outcome == Outcome::Dodged)
        return {};
    float damage = multiplierOf(outcome, exchange) * landedIn(exchange, hit);
    if (isPvpLevel())
        damage *= pvpFactor(*exchange.attacker.roleInfo, *hero.roleInfo);
    damage = withRandomBonus(damage, exchange.attacker);
    giveCarriedStack(exchange, data);
    damage = capped(damage, hero);

    loseOutsideGuide(hero, damage);
    reflect(exchange, damage);
    hero.showDamageNum(shownAmount(damage), Number::Damage);
    drain(exchange.attacker, damage);
    if (outcome == Outcome::Critical) {
        firePassives(Occasion::StruckCritically, exchange);
        firePassives(Occasion::StrikingCritically, exchange);
    }
    return damage;
}

void showHurtEffect(Player &hero, const Ref<Object> &effect)
{
    if (!effect || !isHurtEffectDue(hero))
        return;
    hero.preHurtTime = float(Time::game);
    if (Object *shown = showsEffects() ? spawn(effect, hero.bodyCenter().position()) : nullptr)
        shown->setParent(&hero.object(), true);
}

bool flinches(const Player &hero, HurtType type)
{
    if (type == HurtType::None || type == HurtType::OnlyEnemyHurt)
        return false;
    return type == HurtType::AllHurt || (chance(25) && !hero.damagNohurt);
}

} // namespace

void Enemy::ReceiveAttack(const AttackParam &attackParam, RoleBase *atcker, const Ref<Object> &hurtEffect,
                          const Condition &, const ConditionData *data)
{
    if (roleInfo->isClone)
        return;
    playHitSound(*this);
    if (shrugsOff(*this, attackParam) || isUntouchable(*this) || roleInfo->canNotbeAttacked ||
        state == EnemyStateType::Show || !isRunning())
        return;

    noticeAttacker(*this, atcker);
    if (atcker)
        beginExchange({*atcker, *this, attackParam.damage});
    if (isLevel(LevelType::TestMod)) {
        showHurtEffect(*this, hurtEffect);
    } else if (!atcker) { // a projectile has outlived who fired it
        const float damage = PvPManager::paced(attackParam.damage);
        lose(*this, damage);
        followPlan(*this, Outcome::Ordinary);
        showDamageNum(shownAmount(damage), Number::Damage);
    } else if (!damageEnemy(*this, {*atcker, *this, attackParam.damage}, attackParam, hurtEffect, data)) {
        return;
    }
    giveCarriedBuff(*this, atcker, data);
    flash();
    feelBlow(*this, atcker, attackParam);

    if (roleInfo->curHp < 0) {
        isDead = true;
        LevelManger::Instance->RemoveEnemy(*this); // first: one who is to revive lists itself again
        return react(Reaction::Dead);
    }
    CurHurtType = attackParam.hurtType;
    AddForce(pushOf(attackParam, atcker, *this), true);
    if (flinches(*this, attackParam.hurtType))
        react(Reaction::Hurt);
}

void Player::ReceiveAttack(const AttackParam &attackParam, RoleBase *atcker, const Ref<Object> &hurtEffect,
                           const Condition &, const ConditionData *data)
{
    // One in reserve that has never stood on the field has no numbers yet.
    if (!isRunning() || !isInit || PlayerManager::Instance->IsTest || isUntouchable(*this) || isRandomRole ||
        isAssistant)
        return;
    if (shrugsOff(*this, attackParam) || stateType == PlayerStateType::Dead ||
        stateType == PlayerStateType::Qte)
        return;

    if (atcker)
        beginExchange({*atcker, *this, attackParam.damage});
    std::optional<float> damage = PvPManager::paced(attackParam.damage);
    if (isLevel(LevelType::TestMod)) {
        // Only for show
    } else if (!atcker) { // a hazard of the scene
        loseOutsideGuide(*this, *damage);
        showDamageNum(shownAmount(*damage), Number::Damage);
    } else if (damage = damageHero(*this, {*atcker, *this, attackParam.damage}, attackParam, data); !damage) {
        return;
    }
    showHurtEffect(*this, hurtEffect);
    giveCarriedBuff(*this, atcker, data);

    if (roleInfo->curHp <= 0)
        return react(Reaction::Dead);
    fireDamageStages(*this, DamageStages::OfHero);
    flashAt(*damage / roleInfo->HP);
    feelBlow(*this, atcker, attackParam);
    if (flinches(*this, attackParam.hurtType)) {
        AddForce(attackParam.force, false);
        react(Reaction::Hurt);
    }
}
