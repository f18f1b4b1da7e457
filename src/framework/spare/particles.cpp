/*
 * Adjusts the particles, renderers and materials of effects at set moments: on creation, on
 * showing, in the first frame or in each one. The components work apart from one another. Only
 * ParticleSize shares state between its instances, in the static list that its scaling call reads.
 */
#include "framework/spare/particles.h"
#include "engine/core/time.h"
#include "framework/battle/game_manager.h"

COMPONENT(Delay)
COMPONENT(ParticleDelay)
COMPONENT(ParticleLayer)
COMPONENT(ParticleIgnoreTimeScale)
COMPONENT(ParticleSize)
COMPONENT(ResetParticleRenderSort)
COMPONENT(ChangeSortingOrder)
COMPONENT(weaponanima)
COMPONENT(AnimaEffect)

void Delay::shown()
{
    // Showing the object again must not add the delay a second time.
    if (std::exchange(isInit, true))
        return;
    for (Particles *particles : object().getAllBelow<Particles>()) {
        particles->delay += delayTime;
        if (particles->isPlaying())
            particles->play(); // it began before this one was asked
    }
}

void ParticleIgnoreTimeScale::created()
{
    for (Particles *each : object().getAllBelow<Particles>(true))
        particle.emplace_back(each);
}

// They move by game time on their own; this is the rest.
void ParticleIgnoreTimeScale::frame()
{
    // With game time at half speed, a frame of 0.02 real seconds moves the particles 0.01 by
    // itself, and the other 0.01 comes from here.
    for (const Ref<Particles> &each : particle)
        if (each && each->isShown())
            each->advance(Time::unscaledDelta - Time::delta);
}

void ParticleSize::firstFrame()
{
    starts.clear();
    for (Particles *each : object().getAllBelow<Particles>(true))
        starts.push_back({each, each->size, each->speed, each->gravity});
}

void ParticleSize::ScaleParticleSystem(float scale)
{
    // Scales from the stored values, so calls don't build up: 2 and then 3 gives three times the
    // start, not six.
    for (const Start &start : starts)
        if (start.particles) {
            start.particles->size = start.size * scale;
            start.particles->speed = start.speed * scale;
            start.particles->gravity = start.gravity * scale;
        }
}

void ResetParticleRenderSort::created()
{
    for (Particles *each : object().getAllBelow<Particles>(true)) {
        each->setEnabled(true);
        each->sortingOrder += 10;
    }
}

void ChangeSortingOrder::created()
{
    if (auto renderer = get<Renderer>())
        renderer->sortingOrder = WantLayer;
}

Routine weaponanima::play()
{
    const Ref<Renderer> renderer = get<Renderer>();
    const Vec2 part{1 / float(x), 1 / float(y)};
    co_await seconds(delay);
    // Offsets count from the bottom, so the top row is y - 1: with two rows the offsets are 0.5
    // and then 0.
    for (int row = y - 1; row >= 0; --row)
        for (int column = 0; column < x; ++column) {
            renderer->material.tiling = part;
            renderer->material.offset = part * Vec2{float(column), float(row)};
            co_await seconds(t);
        }
    renderer->material.tiling = renderer->material.offset = {};
}

void AnimaEffect::frame()
{
    // Looks at the front entry alone and takes at most one a frame, so the effects must be listed
    // by rising animaPoint; a late one holds back those behind it.
    if (cureffects.empty() || animator->current().time <= cureffects.front().animaPoint)
        return;
    // A copy, because the erase moves the next entry into the front's place.
    const EffectPointTool point = cureffects.front();
    cureffects.erase(cureffects.begin());
    for (const Ref<Object> &effect : point.effects)
        effect->setActive(true);
}
