// How the nimble player fights: it leaves marked ground, goes first for who mends or shelters the others,
// keeps its great skills for the boss, and lets a worn hero rest. It looks at the field a few times a second.
#include "app/workshop/playthrough/fights.h"
#include "app/workshop/playthrough/marked_ground.h"
#include "combat/core/actors/enemy.h"
#include "combat/core/actors/player.h"
#include "combat/core/actors/surroundings.h"
#include "combat/core/scene/level_manager.h"
#include "combat/core/scene/player_manager.h"
#include "combat/core/states/casting.h"
#include "engine/core/time.h"
#include "engine/steps/steps.h"
#include "engine/world/effects.h"

namespace playthrough {
namespace {

constexpr float glance = 0.1f;

// --- The keys that it holds

std::string heldKeys;

void hold(const std::string &keys)
{
    const std::string before = std::exchange(heldKeys, keys);
    for (const char key : before)
        if (!std::ranges::count(keys, key))
            Steps::play(std::string("key ") + key + " up");
    for (const char key : keys)
        if (!std::ranges::count(before, key))
            Steps::play(std::string("key ") + key + " down");
}

void runTowards(Vec3 way)
{
    constexpr float slight = 0.38f; // of the eight ways that the keys know, this is the nearest
    const Vec3 ahead = normalized(way);
    std::string keys;
    if (std::abs(ahead.z) > slight)
        keys += ahead.z > 0 ? 'W' : 'S';
    if (std::abs(ahead.x) > slight)
        keys += ahead.x > 0 ? 'D' : 'A';
    hold(keys);
}

// As a person does, it needs a moment to see a mark.
bool notices(const GroundMark &mark)
{
    constexpr double reaction = 0.3, aside = 0.6; // seconds that it may look elsewhere
    struct Sighting {
        double first, last;
    };
    static std::map<const GroundMark *, Sighting> sightings;
    Sighting &seen = sightings.try_emplace(&mark, Sighting{Time::game, Time::game}).first->second;
    if (Time::game - seen.last > aside || Time::game < seen.last) // the pool has lent it out anew
        seen.first = Time::game;
    seen.last = Time::game;
    return Time::game - seen.first >= reaction;
}

// --- Whom to fight, and with what

bool helpsOthers(const Enemy &enemy)
{
    return std::ranges::any_of(enemy.roleInfo->skills, [](const auto &skill) {
        return skill->buffProperties.BuffID > 0 && skill->buffProperties.BuffTarget == combat::ToOwnSide;
    });
}

const Enemy *nearest(const Player &hero, bool (*isMeant)(const Enemy &))
{
    const Enemy *found = nullptr;
    for (const Ref<Enemy> &enemy : LevelManger::Instance->LevelEnemys)
        if (enemy && !enemy->isDead && isMeant(*enemy) &&
            (!found ||
             distance(enemy->position(), hero.position()) < distance(found->position(), hero.position())))
            found = enemy.get();
    return found;
}

float health(const Player &hero)
{
    return hero.roleInfo->curHp / std::max(1.f, hero.roleInfo->HP);
}

// Whose blows slide off the foe; a mate of the other kind gets through.
bool isRefusedBy(const Enemy &foe, const Player &hero)
{
    const bool isMagic = hero.roleInfo->attack(0).attackType == AttackType::Magic;
    return isMagic ? foe.roleInfo->isInvalidmagic : foe.roleInfo->isInvalidphysics;
}

bool mateGetsThroughTo(const Enemy &foe)
{
    return std::ranges::any_of(PlayerManager::Instance->roleList, [&](const Ref<Player> &mate) {
        return mate && mate->isInit && !mate->isDead && !isRefusedBy(foe, *mate);
    });
}

bool shouldRest(const Player &hero)
{
    constexpr float worn = 0.35f, fresh = 0.6f;
    return health(hero) < worn &&
           std::ranges::any_of(PlayerManager::Instance->roleList, [](const Ref<Player> &mate) {
               return mate && mate->isInit && !mate->isDead && health(*mate) > fresh;
           });
}

void castWhatIsReady(const Player &hero, bool isBossThere)
{
    constexpr std::string_view keys = "KLUIO";
    constexpr size_t small = 2; // the others take long to come back
    const SkillSlots &skills = hero.roleInfo->skills;
    for (size_t slot = 0; slot < (isBossThere ? keys.size() : small) && slot < skills.size(); ++slot)
        if (skills[slot]->isReady())
            return Steps::play(std::string("key ") + keys[slot]);
}

// Somebody stands in the way: he falls first.
bool isHeldUp(float wayLeft)
{
    static float before = 0;
    const bool isNearer = wayLeft < std::exchange(before, wayLeft) - 0.3f;
    return !isNearer && !heldKeys.empty() && heldKeys != "J";
}

void act(const Player &hero)
{
    const Vec3 here = hero.position();
    const MarkedGround marked(notices);
    if (marked.holds(here))
        if (const auto way = marked.wayOut(here))
            return runTowards(*way);
    const Enemy *foe = nearest(hero, [](const Enemy &) { return true; });
    if (shouldRest(hero) || (foe && isRefusedBy(*foe, hero) && mateGetsThroughTo(*foe)))
        Steps::play("key Tab");
    if (const Enemy *helper = nearest(hero, helpsOthers); helper && helper != foe) {
        const Vec3 way = combat::flat(helper->position() - here);
        constexpr float yard = 45; // beyond it gates and bridges lie between
        if (way.length() < yard && !isHeldUp(way.length()) && leadsStraight(here, here + way) &&
            !marked.holds(here + normalized(way) * 5))
            return runTowards(way);
    }
    if (foe && marked.holds(foe->position()) && distance(foe->position(), here) > 12)
        return hold(""); // until the ground between them is free again
    hold("J");
    if (foe && distance(foe->position(), here) < 30)
        castWhatIsReady(hero, nearest(hero, [](const Enemy &enemy) { return enemy.isBoss(); }));
}

} // namespace

void fightNimbly()
{
    constexpr int looks = 45; // before something else may have come up
    for (int look = 0; look < looks && combat::isRunning() && PlayerManager::curPlayer; ++look) {
        act(*PlayerManager::curPlayer);
        Steps::wait(glance);
    }
    hold("");
    if (!combat::isRunning())
        Steps::play("key J"); // a boss introduces itself
}

} // namespace playthrough
