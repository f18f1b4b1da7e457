#include "combat/core/scene/finale.h"
#include "combat/core/actors/enemy.h"
#include "combat/core/actors/player.h"
#include "combat/core/actors/surroundings.h"
#include "combat/core/rules/archer_bullet.h"
#include "engine/tween/tween.h"
#include "engine/world/effects.h"
#include "engine/world/figure.h"
#include <algorithm>

namespace combat {

// --- The last blow. Seconds are real ones: the game's are ten times as long.

constexpr float hitsGround = 0.68f, bursts = 1.2f; // a boss

static const Enemy *fallingBoss()
{
    for (const Enemy *enemy : Scene::findAll<Enemy>())
        if (enemy->isDead && enemy->isBoss() && !enemy->roleInfo->isClone)
            return enemy;
    return nullptr;
}

// Whoever lies there should be seen.
static void fadeEffects(Camera &eye)
{
    constexpr float length = 0.3f;
    auto &seen = eye.object().getOrAdd<EffectsSeen>();
    Tween::run(seen, length, [&seen](float part) { seen.part = 1 - part; }).realTime();
}

// It would hang in the air as long as all is slow.
static void shrinkAway(Object &thing)
{
    const Vec3 size = thing.localScale();
    Tween::scaleTo(thing, {}, 0.15f).delay(0.1f).ease(Ease::InQuad).realTime().onEnd([&thing, size] {
        thing.setActive(false);
        thing.setLocalScale(size); // the pool shows it again
    });
}

// Not Tween::shake: its random numbers would change those that the loot gets.
static float quake(float since)
{
    constexpr float lasts = 0.35f, height = 0.7f;
    const float part = since / lasts;
    return part > 0 && part < 1 ? height * (1 - part) * std::sin(part * 5 * Pi) : 0;
}

// The camera moves to both of them, and once the other one has burst, on to the winner. It sinks as it goes,
// so that he stands before the scenery in the end, and not before bare ground.
static void closeIn(Object &eye, Vec3 winner, std::optional<Vec3> boss)
{
    constexpr float lasts = 2.6f, arrives = 2.2f, nearer = 0.28f, nearest = 0.6f, lowest = 24 * Radians;
    const float leaves = boss ? bursts + 0.1f : 0;
    const Vec3 both = boss ? lerp(winner, *boss, 0.7f) : winner;
    const Place from = eye.world();
    const Vec3 away = from.position - both, aside = normalized(flat(away));
    const float far = away.length(), height = std::asin(away.y / far);
    Tween::kill(eye);
    Tween::run(eye, lasts,
               [=, &eye](float part) {
                   const float seconds = part * lasts, shaken = boss ? quake(seconds - hitsGround) : 0;
                   const float closes = eased(Ease::OutCubic, std::min(seconds / hitsGround, 1.f));
                   const float turns =
                       eased(Ease::InOutSine, clamp((seconds - leaves) / (arrives - leaves), 0, 1));
                   const float near = nearer * closes + (nearest - nearer) * turns + 0.04f * part;
                   const float rises = lerp(height, std::min(height, lowest), 0.3f * closes + 0.7f * turns);
                   const Vec3 way = aside * std::cos(rises) + Vec3::Up * std::sin(rises);
                   eye.setPosition(lerp(both, winner, turns) + way * (far * (1 - near)) + Vec3::Up * shaken);
                   eye.setRotation(slerp(from.rotation, Quat::look(-way), closes));
               })
        .ease(Ease::Linear)
        .realTime();
}

// His likeness glows, and then only his light is left.
static void dissolve(const Enemy &boss, float glows)
{
    constexpr float inLight = 0.07f;
    const auto figure = boss.figure();
    if (!figure || !figure->isShown())
        return;
    Object &left = figure->still();
    boss.object().setActive(false);
    Tween::run(left, glows, [&seen = *left.get<Figure>()](float part) { seen.material.glow = 0.9f * part; })
        .ease(Ease::InQuad)
        .realTime()
        .onEnd([&left] {
            spawn("LastLight", left.position(), left.rotation());
            Tween::run(left, inLight, [](float) {}).realTime().onEnd([&left] { left.destroy(); });
        });
}

static void showFall(const Enemy *boss)
{
    constexpr float glows = 0.25f;
    const CameraManager *rig = CameraManager::getInstance();
    const Ref<Player> &hero = PlayerManager::curPlayer;
    if (!rig || !rig->MainCamera || !hero)
        return;
    Object &eye = rig->MainCamera->object();
    const auto fell = boss ? std::optional(boss->position()) : std::nullopt;
    const auto lies = boss ? std::optional(*fell + boss->object().rotation() * Vec3(0, 3, -7)) : std::nullopt;
    if (const auto figure = hero->figure(); figure && !hero->isDead)
        figure->triumph(fell, eye.position());
    show(hero->showDir, false);
    closeIn(eye, hero->position() + Vec3::Up * 4, lies);
    if (!boss)
        return;
    fadeEffects(*rig->MainCamera);
    for (const ArcherBullet *shot : Scene::findAll<ArcherBullet>())
        shrinkAway(shot->object());
    spawn("LastBlow", *fell);
    Tween::run(*boss, 0, [](float) {}).delay(bursts - glows).realTime().onEnd([boss] {
        dissolve(*boss, glows);
    });
}

float finale::begin()
{
    const Enemy *boss = fallingBoss();
    showFall(boss);
    return boss ? bursts + 0.2f : 0.8f;
}

void finale::burst(const Enemy &helper, int turn)
{
    constexpr float first = 0.2f, apart = 0.09f, swells = 0.16f;
    const auto figure = helper.figure();
    if (!figure || !figure->get<Animator>())
        return;
    Object &likeness = figure->object().copy();
    likeness.setWorld(figure->object().world());
    likeness.get<Animator>()->unscaled = true;
    likeness.get<Animator>()->play("Dizzy");
    Tween::run(likeness, swells,
               [&likeness, size = likeness.localScale(), from = likeness.position()](float part) {
                   likeness.setLocalScale(size * (1 + 0.35f * part));
                   likeness.setPosition(from + Vec3::Up * (3 * part));
                   likeness.get<Figure>()->material.glow = 0.8f * part;
               })
        .delay(first + apart * float(turn))
        .ease(Ease::OutQuad)
        .realTime()
        .onEnd([&likeness] {
            spawn("LastPuff", likeness.position());
            likeness.destroy();
        });
}

// --- The way to the winners

// Who fought far away from there is seen in the same place of the picture, before another background.
static Vec3 within(Vec3 from, Vec3 to)
{
    constexpr float farthest = 55, near = 15;
    const Vec3 way = flat(from - to);
    return way.length() > farthest ? to + normalized(way) * near : from;
}

void finale::leapIn(Player &winner, Vec3 before, int turn)
{
    constexpr float flight = 0.42f, apart = 0.15f, lands = 0.13f, height = 6;
    const Vec3 from = within(before, winner.position());
    const float length = flight + apart * float(turn);
    Animator &animator = *winner.animator;
    if (const AnimationState *cheer = animator.find("Win"))
        animator.play("Win", -(length + lands) / cheer->length); // before its beginning he is in the air
    Object &seen = animator.object();
    const auto fly = [&seen, home = seen.localPosition(), from](float part) {
        seen.setLocalPosition(home);
        const Vec3 to = seen.position();
        seen.setPosition(lerp(from, to, part) + Vec3::Up * (height * 4 * part * (1 - part)));
    };
    fly(0); // a tween begins in the next frame
    Tween::run(seen, length, fly).ease(Ease::Linear);
}

// What is looked at goes along with the hero until the winners' place takes over, so he never leaves the
// picture.
void finale::flyTo(Object &winCamera, const Player &winner, Vec3 fought)
{
    constexpr float flight = 0.75f, ahead = 22; // where the winners stand
    const auto before = Camera::main();
    const auto camera = winCamera.getBelow<Camera>();
    if (!camera || !before)
        return;
    if (const Enemy *boss = fallingBoss())
        dissolve(*boss, 0.1f); // before the camera leaves him
    Object &eye = camera->object();
    const Object &hero = winner.animator->object();
    Place from = before->object().world();
    const float far = std::max(dot(fought - from.position, from.rotation * Vec3::Forward), 1.f);
    from.position += within(fought, winner.position()) - fought;
    const auto fly = [&eye, &hero, from, far, began = hero.position()](float part) {
        const Place &to = eye.parent()->world();
        const Quat turned = slerp(from.rotation, to.rotation, part);
        const Vec3 looked = from(Vec3::Forward * far) + hero.position() - began;
        const Vec3 at = lerp(looked, to(Vec3::Forward * ahead), part);
        eye.setPosition(at - turned * Vec3::Forward * lerp(far, ahead, part));
        eye.setRotation(turned);
    };
    fly(0);
    Tween::run(eye, flight, fly).ease(Ease::InOutSine);
}

} // namespace combat
