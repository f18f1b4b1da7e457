// What happens at one moment of an animation. Times are parts of the animation: 0 its start, 1 its end, more
// in later loops.
#pragma once
#include "engine/core/fields.h"
#include "engine/math/vector.h"

class Object;

enum class SharkType {
    NormalShark,
    BlackSceen,
    CloseBlackSceen,
    TimeScaleSlow,
    TimeRest,
    ViewChange,
    MotionBlurOpen,
    MotionBlurClose,
    OpenUIeffectEmo,
    OpenUIeffectTianshi,
    Nothing0,
    Nothing1,
    SceneEffectOpen,
    SceneEffectClose,
    OpenOrinthUIbackground = 100,
    CloseOrinthUIbackground,
};
bool parseField(std::string_view text, SharkType &type);
void formatField(SharkType type, std::string &out);

// A hit: strikes a sector, or launches projectiles.
struct AnimaPoint {
    float animaPoint = 0;
    Vec3 force; // z along the caster's facing, y upwards
    bool forceToPt = false;
    float forcePtPower = 0;
    bool isLockTarget = false; // the reach counts from the caster's target

    bool isAncher = false; // projectiles
    Ref<Object> bullet;
    std::string bulletName; // in the pool; goes before `bullet`
    std::vector<Ref<Object>> firePoint;
    bool isFaceToTarget = false, isMultiTarget = false; // both: one for each enemy in reach
    int MaxBulletCount = 0, MaxTargetRadius = 0;

    bool NoDamage = false, isDelay = false; // for clones
    float delayTime = 0;
    bool onlyTarget = false, isRandom = false;
    FIELDS(animaPoint, force, forceToPt, forcePtPower, isLockTarget, isAncher, bullet, bulletName, firePoint,
           isFaceToTarget, isMultiTarget, MaxBulletCount, MaxTargetRadius, NoDamage, isDelay, delayTime,
           onlyTarget, isRandom)
};

struct MovePoint {
    float animaPoint = 0;
    Vec3 force;
    FIELDS(animaPoint, force)
};

// The actor turns to its target.
struct RotationPoint {
    float animaPoint = 0;
    FIELDS(animaPoint)
};

struct ScalePoint {
    float animaPoint = 0;
    float scale = 1, duration = 0;
    FIELDS(animaPoint, scale, duration)
};

struct AudioPoint {
    float AnimaPoint = 0;
    std::string sound;
    float volum = 1;
    FIELDS(AnimaPoint, sound, volum)
};

struct CameraEffectPoint {
    float animaPoint = 0;
    SharkType effectType = SharkType::NormalShark;
    float effectTime = 0;
    Vec3 effectPower;
    int sharkCount = 0;
    Ref<Object> sceneEffect;
    bool seePlayer = true, seeEnemy = true;
    FIELDS(animaPoint, effectType, effectTime, effectPower, sharkCount, sceneEffect, seePlayer, seeEnemy)
};

// Something that is taken from the pool and put at `pos`.
struct Effect {
    Ref<Object> effect;
    std::string effectName; // in the pool; goes before `effect`
    Ref<Object> pos;
    bool Isparent = false;     // stays at `pos`
    bool IsLockTarget = false; // appears at the target
    bool isBuffArea = false;
    bool OnlyPlayerShow = false;
    FIELDS(effect, effectName, pos, Isparent, IsLockTarget, isBuffArea, OnlyPlayerShow)
};

struct EffectPoint {
    float animaPoint = 0;
    std::vector<Effect> effectIns;
    std::vector<Ref<Object>> effectShow, disapear;
    std::vector<Ref<Object>> OnlyPlayer; // shown for the controlled hero alone
    bool isAddshow = true;               // what was shown is hidden when the timeline is cut short
    bool isWinshow = false;              // what was hidden comes back when it ends
    FIELDS(animaPoint, effectIns, effectShow, disapear, OnlyPlayer, isAddshow, isWinshow)
};
