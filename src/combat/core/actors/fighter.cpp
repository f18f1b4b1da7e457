/*
 * Supplies what heroes and enemies share: finding their parts, moving by push, walk or fall, and
 * changing how they look and animate. Calls build on stored values: AddForce() sets a push that
 * DoForceMove() uses up over later frames, accelerate() prepares the speed that rise() adopts, and
 * collectRenderers() records the materials that Restmaterial() puts back. Those steps therefore
 * have to come in that order, after takeParts() has filled the references they use.
 */
#include "combat/core/actors/fighter.h"
#include "combat/core/actors/surroundings.h"
#include "combat/core/rules/effect_audio_manager.h"
#include "combat/core/rules/labels.h"
#include "combat/core/scene/pvp_manager.h"
#include "combat/records/const_data.h"
#include "engine/core/time.h"
#include "engine/ui/slider.h"
#include "engine/world/collider.h"
#include "engine/world/figure.h"
#include "engine/world/layers.h"
#include "engine/world/navigation.h"
#include "framework/battle/template_source.h"

bool Fighter::hasLivingTarget() const
{
    return Target && !Target->isDead && Target->object().isShown();
}

// --- Parts

void Fighter::takeParts()
{
    // A part already held is kept, one on the object is taken, and a missing one is added, so
    // repeated calls add nothing twice. The order matters: the agent and the obstacle copy the
    // controller's radius, and the head needs the animator and the controller's height.
    if (!roleInfo)
        roleInfo = get<RoleInfo>();
    if (!animator && !(animator = object().getBelow<Animator>()))
        animator = object().add<Animator>();
    if (!moveControl && !(moveControl = object().getBelow<CharacterController>())) {
        moveControl = object().add<CharacterController>();
        moveControl->radius = 2, moveControl->height = 8, moveControl->center = {0, 4, 0};
    }
    if (!autoAgent && !(autoAgent = get<NavigationAgent>())) {
        autoAgent = object().add<NavigationAgent>();
        autoAgent->speed = isHero() ? roleInfo->mvoeSpeed : roleInfo->runSpeed;
        // Ten times the speed means full speed after a tenth of a second.
        autoAgent->acceleration = 10 * autoAgent->speed;
        autoAgent->radius = moveControl->radius;
    }
    if (!obstacle && !(obstacle = get<NavigationObstacle>())) {
        obstacle = object().add<NavigationObstacle>();
        obstacle->radius = moveControl->radius;
    }
    if (!head)
        takeHead();
}

void Fighter::takeHead()
{
    head = animator->object().find("head");
    if (head)
        return;
    head = Object::make("head", &animator->object());
    head->setPosition(position() + Vec3::Up * moveControl->height);
}

void Fighter::takeSlowEffect()
{
    // Without the template `slowEffect` stays as it was, so it can be null.
    if (const Ref<Object> pattern = TemplateSource::Full.load("JianSu")) {
        slowEffect = pattern->copyPattern();
        slowEffect->setActive(false);
        slowEffect->setParent(&object());
    }
}

// --- Moving

void Fighter::AddForce(Vec3 dir, bool)
{
    // A new push replaces the old one instead of adding to it. The vertical part becomes
    // `curSpeedY` and is left to gravity, while drag works on the flat part.
    forceDir = combat::flat(dir);
    curForceZ = forceDir.length();
    curSpeedY = dir.y;
}

void Fighter::DoForceMove(bool isLocal)
{
    constexpr float standstill = 3;
    if (std::abs(curForceZ) <= standstill) {
        curForceZ = 0;
        return;
    }
    const float before = curForceZ;
    // Drag shortens the push without ever turning it round, and the move uses the mean of both
    // speeds, so it depends little on the frame rate. From 10 with a drag of 20 over 0.1 s, the
    // push drops to 8 and moves 0.9.
    curForceZ = std::copysign(std::max(0.f, std::abs(before) - roleInfo->drag * Time::delta), before);
    const Vec3 way = isLocal ? object().rotation() * normalized(forceDir) : normalized(forceDir);
    moveControl->move(way * (Time::delta * (before + curForceZ) / 2));
}

void Fighter::attackMove(float speed)
{
    // Here `speed` is a distance per call, without the frame time that moveAhead() applies.
    moveControl->move(normalized(object().forward()) * speed);
}

void Fighter::moveAhead(float speed)
{
    moveControl->move(object().forward() * (speed * Time::delta));
}

void Fighter::faceTarget()
{
    if (Target)
        combat::face(object(), Target->position());
}

void Fighter::setAgent(bool on)
{
    autoAgent->setEnabled(on);
}

void Fighter::navigate(bool on)
{
    // The obstacle is the opposite of the agent, so a fighter does not have to find a way around
    // its own obstacle. setAgent() alone leaves the obstacle unchanged.
    obstacle->setEnabled(!on);
    setAgent(on);
}

bool Fighter::isNavigating() const
{
    return autoAgent->enabled();
}

// A crowd asks for this every frame: the way is kept while its goal has hardly moved.
void Fighter::headFor(Vec3 point)
{
    const Vec3 goal{point.x, navY, point.z};
    // The limit is a squared distance: a goal that moved less than half a unit keeps the present
    // way. Its height is `navY`, so a jumping target does not count as moved.
    if (!autoAgent->isWalking() || (goal - autoAgent->destination()).squared() > 0.25f)
        autoAgent->setDestination(goal);
}

void Fighter::beginFear()
{
    autoAgent->stop();
    fearChangeTime = 1;
    areaTarget = combat::anyPlaceNear(position(), 8);
    combat::face(object(), areaTarget);
    restoreScale();
}

void Fighter::runInFear()
{
    if (fearChangeTime > 0) {
        fearChangeTime -= Time::delta;
    } else {
        // Turns toward the point drawn a turn earlier, then draws the one for the next turn, a
        // second later.
        combat::face(object(), areaTarget);
        areaTarget = combat::anyPlaceNear(position(), 8);
        fearChangeTime = 1;
    }
    moveAhead(30);
}

void Fighter::chooseEscapePoint()
{
    // Without escape points `orignPt` stays as it is.
    if (!PvPManager::Instance || PvPManager::Instance->escapPoints.empty())
        return;
    if (const Ref<Object> &point = combat::drawOne(PvPManager::Instance->escapPoints))
        orignPt = point->position();
}

// --- Height. The ground of a scene is level, so nobody asks the physics for it.

float Fighter::floorY() const
{
    return navY + moveControl->skinWidth;
}

static void setHeight(Object &object, float y)
{
    const Vec3 at = object.position();
    if (at.y != y)
        object.setPosition({at.x, y, at.z});
}

void Fighter::keepAboveFloor()
{
    if (position().y < floorY())
        setHeight(object(), floorY());
}

void Fighter::keepShadowOnGround()
{
    if (GameManager::Instance().HightQulity || !roleInfo->shadow)
        return;
    roleInfo->shadow->setActive(true);
    setHeight(*roleInfo->shadow, showdowY);
}

void Fighter::testGround()
{
    // The margin of 0.8 counts a fighter just above the floor as landed, but not while it rises,
    // or a jump would end as it starts. With gravity off the last answer stands.
    if (isGravity)
        isGround = curSpeedY <= 0 && position().y < floorY() + 0.8f;
}

float Fighter::accelerate()
{
    // Leaves the new speed in `nextSpeedY` for rise() to adopt and returns the way for this frame.
    // With speed 10, gravity 50 and 0.1 s, the next speed is 5 and the way 0.75, if the limit is
    // above both.
    nextSpeedY = clamp(curSpeedY - gravity * Time::delta, -ConstData::RoleMaxSpeeY, ConstData::RoleMaxSpeeY);
    return Time::delta * (nextSpeedY + curSpeedY) / 2;
}

void Fighter::rise(Vec3 way)
{
    // More than 0.2 below the ground, the fighter is put back on the floor instead of being moved
    // further.
    if (position().y > navY - 0.2f)
        object().setPosition(position() + way);
    else
        setHeight(object(), floorY());
    curSpeedY = nextSpeedY;
}

// --- What is felt and heard

void Fighter::holdPicture(float seconds)
{
    if (Figure *figure = this->figure())
        figure->hold(seconds);
}

void Fighter::reel(Vec3 push, float weight, bool staysUp)
{
    if (Figure *figure = this->figure())
        figure->reel(push, weight, staysUp);
}

void Fighter::soundSteps(const char *sound, float volume)
{
    // The number goes up at times 0.25, 0.75, 1.25 and so on, which gives two steps per unit of
    // animation time. exchange() stores it, so one step sounds once.
    if (const int now = int(animaInfo.time * 2 + 0.5f); std::exchange(steps, now) != now)
        EffectAudioManager::play(sound, volume, object());
}

// --- Looks

void Fighter::collectRenderers()
{
    takeHead();
    // Has to come before the lists are rebuilt: on a second call, a tint still worn would be
    // recorded as the fighter's own material.
    Restmaterial();
    ski.clear();
    for (Solid *solid : object().getAllBelow<Solid>()) {
        const bool isShadow = roleInfo->shadow && solid->object().isBelow(*roleInfo->shadow);
        if (!isShadow && (!isHero() || solid->object().tag == "Player"))
            ski.emplace_back(solid);
    }
    for (Figure *figure : object().getAllBelow<Figure>())
        ski.emplace_back(figure);
    // Kept parallel to `ski`, since Restmaterial() pairs them by index.
    skimat.clear();
    for (const Ref<Renderer> &renderer : ski) {
        skimat.push_back(renderer->material);
        if (isHero())
            renderer->object().layer = Layer::Player; // for cameras that leave the heroes out
    }
}

void Fighter::wear(const Material &material)
{
    for (const Ref<Renderer> &renderer : ski)
        if (renderer)
            renderer->material = material;
}

void Fighter::Restmaterial()
{
    for (size_t i = 0; i < ski.size(); ++i)
        if (ski[i])
            ski[i]->material = skimat[i];
}

void Fighter::iceMaterial()
{
    wear(roleInfo->iceMaterial);
}

void Fighter::timestopMaterial()
{
    wear(roleInfo->timeMaterial);
}

void Fighter::transMaterial()
{
    wear(roleInfo->glodMaterial);
}

// In real time, or who strikes the last blow would keep the tint of the one before through the slow motion.
Routine Fighter::flashFor(float time, float strength)
{
    // A copy, so that `strength` does not change the material kept in `roleInfo`.
    Material flash = roleInfo->flashMaterial;
    flash.glow *= strength;
    wear(flash);
    co_await unscaledSeconds(time);
    // Ice, a time stop or a change of form may have come or gone during the wait, so the material
    // is chosen anew.
    wearPresentMaterial();
}

void Fighter::wearPresentMaterial()
{
    // The order is the rank: ice covers a time stop, and both cover the gold of a transformation.
    if (freezetime)
        iceMaterial();
    else if (timeStop)
        timestopMaterial();
    else if (roleInfo->isTrans && roleInfo->isRestmat)
        transMaterial();
    else
        Restmaterial();
}

void Fighter::freeze()
{
    animator->speed = 0;
    setAgent(false);
    if (timeStop)
        timestopMaterial();
    else
        iceMaterial();
    restoreScale();
    showWhatTimelineHid();
}

void Fighter::restoreScale()
{
    if (!haveScalePoint || roleInfo->restScale)
        return;
    // A scaling still under way would overwrite the size set in the next line.
    Tween::kill(animator->object());
    animator->object().setLocalScale(orignScale);
}

void Fighter::endTransformedLooks()
{
    roleInfo->isTrans = false;
    combat::spawn(roleInfo->robotPrefab, position());
    // Set directly because restoreScale() refuses while `restScale` is true; clearing the flag
    // lets it work again.
    if (std::exchange(roleInfo->restScale, false))
        animator->object().setLocalScale(orignScale);
    if (roleInfo->isRestmat)
        Restmaterial();
}

void Fighter::hideTimelineEffects()
{
    for (const Ref<Object> &effect : curEffectPointShow)
        if (effect && !isHero())
            combat::leaveAfterglow(*effect);
    combat::setActive(curEffectPointShow, false);
    curEffectPointShow.clear();
}

void Fighter::showWhatTimelineHid()
{
    combat::setActive(curDisable, true);
}

void Fighter::showHeadBar()
{
    if (!headBar) {
        // If no bar can be spawned, nothing is shown and the next call tries again.
        if (!(headBar = combat::spawn(roleInfo->bloodPrefab, {})))
            return;
        bloodUI = headBar->getBelow<Slider>();
        combat::hangOverHead(*headBar, *head);
    }
    combat::placeOverHead(*headBar, *head);
    if (bloodUI)
        bloodUI->set(roleInfo->curHp / roleInfo->HP);
}

void Fighter::hideHeadBar()
{
    combat::show(std::exchange(headBar, {}), false);
    // The slider belongs to the bar just given up, so it must not be written to any longer.
    bloodUI = nullptr;
}

// --- Animation

void Fighter::play(std::string_view state, float from)
{
    // If the animator lacks the state, its name and start time are kept in `lacking`, and
    // `shownInstead` notes what is on screen in its place.
    lacking = {animator->has(state) ? "" : std::string(state), from};
    animator->play(state, from);
    shownInstead = animator->current().name;
}

void Fighter::playUnlessShown(std::string_view state)
{
    // A lacking state is compared by the name asked for. By the animation on screen it would never
    // match, and would start over at each call.
    const bool isShown = lacking.name.empty() ? animator->current().is(state) : lacking.is(state);
    if (!isShown)
        play(state);
}

void Fighter::playInForm(std::string_view state, std::string_view transformed)
{
    if (roleInfo->isTrans)
        play(transformed);
    else
        playUnlessShown(state);
}

void Fighter::sampleAnimation()
{
    if (!lacking.name.empty() && !animator->current().is(shownInstead))
        lacking.name.clear(); // a skill component has played another
    if (lacking.name.empty()) {
        animaInfo = animator->current();
    } else {
        // The animator has no clock for a state it lacks, so its time is counted here, at the
        // animator's speed. Readers of `animaInfo` thus see it run as if it were played, and stand
        // still at speed 0.
        lacking.time += Time::delta * animator->speed;
        animaInfo = lacking;
    }
}
