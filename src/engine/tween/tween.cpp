/*
 * Keeps a list of running tweens and moves them on by the time of each frame. The functions for
 * position, rotation, fading and the like wrap reading and writing a value into one callback and
 * put a Run with it on the list; the chained setters then alter that Run through a shared pointer.
 * Each step uses up the delay, then the passes, and turns time into a part of the way for the
 * callback. Killing or ending only sets `over`; such runs leave the list after the walk.
 */
#include "engine/tween/tween.h"
#include "engine/core/draws.h"
#include "engine/core/loop.h"
#include "engine/core/mistakes.h"
#include "engine/core/object.h"
#include "engine/core/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include <algorithm>

struct Tween::Run {
    AnyRef target;
    std::function<void(float)> change;
    float seconds = 0, wait = 0, passed = 0;
    Ease ease = Ease::Unset;
    Curve curve;
    // `pass` counts the finished passes; `born` is the frame of creation, in which stepTweens()
    // leaves the run alone.
    int loops = 1, pass = 0, born = Time::frame;
    LoopType loopType = LoopType::Restart;
    bool realTime = false, over = false;
    std::function<void()> onUpdate, onPass, onEnd;

    void step(float delta);
    void apply(float time, int inPass);
    bool endPass();
    void end();
};

// In the order in which they were made. A step may make, kill and complete others.
static std::vector<std::shared_ptr<Tween::Run>> &allRuns()
{
    // The list shares ownership, so a tween runs on when its maker drops the returned handle.
    static std::vector<std::shared_ptr<Tween::Run>> all;
    return all;
}

static void call(std::function<void()> action) // a copy: it may end the tween that holds it
{
    if (action)
        action();
}

void Tween::Run::apply(float time, int inPass)
{
    const bool back = loopType == LoopType::Yoyo && inPass % 2;
    // Yoyo mirrors the time before easing, so odd passes retrace the same path backwards: a
    // quarter into one, InQuad gives 0.75 * 0.75 = 0.5625. A curve that is not empty takes the
    // place of the ease.
    const float way = curve.empty() ? eased(ease, back ? 1 - time : time) : curve.at(back ? 1 - time : time);
    // Called in place and not through call(), for the callbacks made below keep their starting
    // value inside themselves, and a copy would lose it.
    change(loopType == LoopType::Incremental ? way + float(inPass) : way);
    call(onUpdate);
}

// False when that was the last one.
bool Tween::Run::endPass()
{
    ++pass;
    call(onPass);
    // `pass` counts up from 1 and so does not meet a negative `loops`. If onPass killed the tween,
    // onEnd is not called.
    if (over || pass != loops)
        return !over;
    end();
    return false;
}

void Tween::Run::end()
{
    over = true;
    if (target.target()) // a callback may have destroyed it
        call(onEnd);
}

void Tween::Run::step(float delta)
{
    if (!target.target())
        over = true;
    if (over)
        return;
    // Time beyond the delay counts for the first pass: with 0.1 to wait and a delta of 0.25, 0.15
    // goes into `passed`.
    const float used = std::min(wait, delta);
    wait -= used;
    if (wait > 0)
        return;
    passed += delta - used;
    // What is left of the frame after a pass belongs to the next one. A pass without length takes a frame.
    while (!over) {
        // With several passes of 1 second, a first delta of 2.5 applies 1 for pass 0, 1 for pass 1
        // and 0.5 for pass 2.
        apply(seconds > 0 ? std::min(passed / seconds, 1.f) : 1, pass);
        if (over || !target.target() || passed < seconds)
            return;
        passed -= seconds;
        // A pass without length must leave the loop here, or an endless tween would never return.
        // With no time left over, the end value stays for this frame.
        if (!endPass() || seconds <= 0 || passed <= 0)
            return;
    }
}

static void stepTweens()
{
    // Walks a copy, since a callback may add to the list and so move its storage. New runs wait
    // for a later frame anyway.
    const auto all = allRuns();
    for (const auto &run : all) {
        const float delta = run->realTime ? Time::unscaledDelta : Time::delta;
        if (delta <= 0 || run->born == Time::frame)
            continue;
        try {
            run->step(delta);
        } catch (const std::exception &error) {
            // Without this the run would be tried again in the next frame; the others go on.
            run->over = true;
            Mistakes::report(std::string("a tween failed: ") + error.what());
        }
    }
    std::erase_if(allRuns(), [](const auto &run) { return run->over; });
}
static const Loop::Turn tweens(Loop::Tweens, stepTweens);

// --- What can change

Tween Tween::run(const Referable &target, float seconds, std::function<void(float)> change)
{
    auto run = std::make_shared<Run>();
    run->target = AnyRef(&target);
    run->seconds = seconds;
    run->change = std::move(change);
    allRuns().push_back(run);
    return Tween(run);
}

// From the value that is there when it begins.
template<class Value, class Get, class Set>
static Tween between(const Referable &target, Value to, float seconds, Get get, Set set)
{
    // `from` is read at the first call, after any delay unless complete() comes first, and stays
    // for all passes. The target has to be the object behind get and set, for a run watches its
    // target alone.
    return Tween::run(target, seconds, [=, from = std::optional<Value>()](float part) mutable {
        if (!from)
            from = get();
        set(lerp(*from, to, part));
    });
}

Tween Tween::valueTo(const Referable &target, std::function<float()> get, std::function<void(float)> set,
                     float to, float seconds)
{
    return between(target, to, seconds, std::move(get), std::move(set));
}

Tween Tween::moveTo(Object &object, Vec3 to, float seconds)
{
    return between(
        object, to, seconds, [&object] { return object.localPosition(); },
        [&object](Vec3 position) { object.setLocalPosition(position); });
}

// One axis alone, so that another tween can move the other one.
static Tween moveAxis(Object &object, float Vec3::*axis, float to, float seconds)
{
    return between(
        object, to, seconds, [&object, axis] { return object.localPosition().*axis; },
        [&object, axis](float value) {
            // Reads the position afresh each time, so what another tween did to the other axes is
            // kept.
            Vec3 position = object.localPosition();
            position.*axis = value;
            object.setLocalPosition(position);
        });
}

Tween Tween::moveToX(Object &object, float x, float seconds)
{
    return moveAxis(object, &Vec3::x, x, seconds);
}

Tween Tween::moveToY(Object &object, float y, float seconds)
{
    return moveAxis(object, &Vec3::y, y, seconds);
}

Tween Tween::moveToWorld(Object &object, Vec3 to, float seconds)
{
    return between(
        object, to, seconds, [&object] { return object.position(); },
        [&object](Vec3 position) { object.setPosition(position); });
}

Tween Tween::scaleTo(Object &object, Vec3 to, float seconds)
{
    return between(
        object, to, seconds, [&object] { return object.localScale(); },
        [&object](Vec3 scale) { object.setLocalScale(scale); });
}

Tween Tween::rotateTo(Object &object, Vec3 degrees, float seconds, RotateMode mode)
{
    struct Start {
        Vec3 angles;
        Quat turn;
    };
    return run(object, seconds, [=, &object, start = std::optional<Start>()](float part) mutable {
        if (!start) {
            start = Start{object.localRotation().euler(), object.localRotation()};
            // This mode sets the world rotation below, so it has to start from that one.
            if (mode == RotateMode::WorldAxisAdd)
                start->turn = object.rotation();
        }
        switch (mode) {
        case RotateMode::Fast: { // each angle the short way
            Vec3 angles = degrees - start->angles;
            // Brings each difference into -180 to 180: from 350 to 10 it is -340, which becomes
            // 20, so the turn goes on to 370.
            for (float Vec3::*axis : {&Vec3::x, &Vec3::y, &Vec3::z})
                angles.*axis = std::remainder(angles.*axis, 360.f);
            return object.setLocalRotation(Quat::euler(start->angles + angles * part));
        }
        case RotateMode::FastBeyond360:
            // Takes the angles as they are, so 0 to 720 makes two full turns.
            return object.setLocalRotation(Quat::euler(lerp(start->angles, degrees, part)));
        case RotateMode::WorldAxisAdd:
            // The added turn stands on the left here and on the right below; the order decides
            // whose axes it follows.
            return object.setRotation(Quat::euler(degrees * part) * start->turn);
        case RotateMode::LocalAxisAdd:
            return object.setLocalRotation(start->turn * Quat::euler(degrees * part));
        }
    });
}

Tween Tween::shake(Object &object, float seconds, Vec3 strength, int perSecond)
{
    struct Shaking {
        Vec3 home, from, to;
        int jolt = -1;
    };
    // Half a second at 10 per second makes 5 jolts, each a fifth of the time.
    const float jolts = std::max(1.f, seconds * float(perSecond));
    auto tween = run(object, seconds, [=, &object, now = std::optional<Shaking>()](float part) mutable {
        if (!now)
            now = Shaking{object.localPosition(), {}, {}};
        const float at = part * jolts;
        // `jolt` starts at -1, so the first call draws a goal too, and sets out from home. Goals
        // shrink with time: a strength of 10 draws between -5 and 5 at half time.
        if (const int jolt = int(at); jolt != now->jolt) {
            now->jolt = jolt;
            now->from = now->to;
            const auto push = [&](float most) { return Draws::between(-most, most) * (1 - part); };
            now->to = {push(strength.x), push(strength.y), push(strength.z)};
        }
        const Vec3 off = part >= 1 ? Vec3{} : lerp(now->from, now->to, at - std::floor(at));
        // Writes the whole position, so of a shake and a move on the same object the one made
        // later wins in each frame.
        object.setLocalPosition(now->home + off);
    });
    return tween.ease(Ease::Linear);
}

Tween Tween::fillTo(Image &image, float amount, float seconds)
{
    return between(
        image, amount, seconds, [&image] { return image.fillAmount(); },
        [&image](float now) { image.setFillAmount(now); });
}

Tween Tween::fadeTo(Graphic &graphic, float alpha, float seconds)
{
    return between(
        graphic, alpha, seconds, [&graphic] { return graphic.alpha(); },
        [&graphic](float now) { graphic.setAlpha(now); });
}

Tween Tween::fadeTo(CanvasGroup &group, float alpha, float seconds)
{
    return between(
        group, alpha, seconds, [&group] { return group.alpha(); },
        [&group](float now) { group.setAlpha(now); });
}

// --- How it runs

Tween &Tween::delay(float seconds)
{
    // This and the setters below write through `running`, so they need a tween that has a Run; a
    // default-made one has none.
    running->wait = seconds;
    return *this;
}

Tween &Tween::ease(Ease ease)
{
    running->ease = ease;
    return *this;
}

Tween &Tween::ease(Curve curve)
{
    running->curve = std::move(curve);
    return *this;
}

Tween &Tween::loops(int times, LoopType type)
{
    // endPass() compares after counting up, so a 0 would not match and the tween would go on
    // without end.
    running->loops = times == 0 ? 1 : times;
    running->loopType = type;
    return *this;
}

Tween &Tween::realTime(bool on)
{
    running->realTime = on;
    return *this;
}

Tween &Tween::onUpdate(std::function<void()> action)
{
    running->onUpdate = std::move(action);
    return *this;
}

Tween &Tween::onPass(std::function<void()> action)
{
    running->onPass = std::move(action);
    return *this;
}

Tween &Tween::onEnd(std::function<void()> action)
{
    running->onEnd = std::move(action);
    return *this;
}

void Tween::kill()
{
    // No callback is told, and the Run stays on the list until stepTweens() next clears it.
    if (running)
        running->over = true;
}

void Tween::complete()
{
    if (!isRunning())
        return;
    if (running->loops < 0)
        return kill();
    // Holds the Run, since a callback may replace the Tween on which this was called.
    const auto run = running;
    run->over = true; // first, for its own callbacks may complete it again
    // Applies the end of the last pass: with two Yoyo passes that is the starting value. onUpdate
    // and onEnd are called, onPass is not.
    run->apply(1, run->loops - 1);
    run->end();
}

bool Tween::isRunning() const
{
    // True during the delay as well; false once the target is gone, even before step() marks the
    // run.
    return running && !running->over && running->target.target();
}

// Calls `act` for the unfinished runs whose target is this very object, compared by address.
template<class Act> static void each(const Referable &target, Act act)
{
    const auto all = allRuns();
    for (const auto &run : all)
        if (!run->over && run->target.target() == &target)
            act(run);
}

void Tween::kill(const Referable &target)
{
    each(target, [](const auto &run) { run->over = true; });
}
