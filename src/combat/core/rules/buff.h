#pragma once
#include "engine/core/object.h"

class Image;
class RoleBase;
struct BuffData;
struct Skill;

// The positions in a buff's "Influence": 1 makes that number follow the buff's strength.
enum class BuffInfluenceName {
    attackAdd,
    hurtRate,
    mdefAdd,
    defAdd,
    cooldown,
    hitAdd,
    dodgeAdd,
    critRate,
    perHurt,
    perResumeHp,
    IgnoreDefense,
    ResumeAdd,
    SuckBlood,
    AntiPd,
    AntiMd,
    AntiCri,
    HitRate,
    AntiIgoD,
    AntiCriD,
    Dodgeup,
    Critup,
};

// One timed effect on one actor, made from a row of the buff table. The actor admits it with addBuffToList
// and ticks it each frame; the first tick applies it.
class Buff {
public:
    enum Status {
        Stun = 1,
        Paralysis = 2, // holds heroes alone: an enemy comes round at once
        Silence = 3,
        Freeze = 6,
        Fear = 7,
        Reflection = 8,
        Cleansing = 13,   // removes harmful buffs as long as it lasts
        RandomBonus = 14, // up to `hurtRate` percent more damage
        Purge = 15,       // removes the others once
        TimeStop = 16,
        Execution = 18,
        DamageCap = 19, // no hit takes more than `value` percent, which is the row's "TriggerRate"
    };

    static constexpr int neverTicked = 3; // as `effectiveTime`

    // One of an id that the table lacks has the id 0, which nobody admits.
    Buff(int buffid, float time, float dm = 0, bool isnodead = false, int percentage = 100);
    // The same as the first of so many stacks.
    Buff stacking(int most) const;

    bool BuffTick(RoleBase &actor); // false once it has run out
    void BuffRemove(RoleBase &actor);
    void BuffReplace(int percent, RoleBase &actor);
    void BuffRest(const Buff &buff) { templift = buff.templift; }
    void showBuffIcon() const;
    bool burns() const; // takes health each second, by the attack of who gave it

    int BuffID = 0;
    int status = 0;
    bool isBad = false, isPassive = false;
    bool nodead;          // never runs out
    float life, templift; // seconds: all, and left
    float damage;         // the base of its damage over time
    int percentage;       // its strength
    bool isAdd = false;   // stacks
    int curAddcount = 0, maxAddcount = 0;
    int IsSuperpose = 0; // an actor may hold several
    float cd = 0;        // until the id is admitted again
    int effectiveTime = 0;
    float triggerRate = 0, hurtRate = 0;
    int value = 0;
    int speedAdd = 0; // percent, as granted

private:
    void begin(RoleBase &actor);
    void eachSecond(RoleBase &actor);
    void changeStrength(RoleBase &actor, int percent);
    void addScaledShare(RoleBase &actor, int sign);
    void addUnscaledShare(RoleBase &actor, int sign) const;
    void beginStatus(RoleBase &actor);
    void endStatus(RoleBase &actor) const;
    float strengthOf(BuffInfluenceName number) const;
    bool grows() const; // to its full strength, over time

    void showOn(RoleBase &actor);
    void follow(RoleBase &actor);
    float firstCountdown() const;
    int shownCount() const;
    Object *pointOn(const RoleBase &actor) const;

    const BuffData *row;
    uint32_t influens = 0; // a bit for each BuffInfluenceName
    float attackAdd = 0;   // as granted
    float timeReduce = 0;  // until it has grown to full strength
    float tick = -1;
    bool iseffectived = false, isremove = false;
    std::vector<std::shared_ptr<Skill>> hastened; // the records whose cooldown it shortens
    Ref<Object> buffObj, InstatiateEffect;        // over the head, and on the body
};

// The icon that rises over the head of who gets a buff.
class BuffIconInit final : public Component {
public:
    Ref<Image> Icon;
    void InitIcon(const std::string &icon);
    FIELDS(Icon)
};
