#include "engine/world/effects.h"
#include "engine/core/time.h"
#include <algorithm>

COMPONENT(LineRenderer)
COMPONENT(Trail)
COMPONENT(Particles)
COMPONENT(Projector)
COMPONENT(Glow)
COMPONENT(WorldText)
COMPONENT(Blur)

void Trail::lateFrame()
{
    std::erase_if(past, [&](const Mark &mark) { return mark.when < Time::game - seconds; });
    if (past.empty() || !(past.back().position == object().position()))
        past.push_back({object().position(), Time::game});
}

void Particles::shown()
{
    if (playsAtOnce)
        play();
}

void Particles::hidden()
{
    playing = false;
    sparks.clear();
}

void Particles::play()
{
    playing = true;
    played = owed = 0;
    throwOut(burst);
}

void Particles::stop()
{
    playing = false;
}

void Particles::lateFrame()
{
    advance(Time::delta);
}

void Particles::advance(float seconds)
{
    if (seconds <= 0 || (!playing && sparks.empty()))
        return;
    for (Spark &spark : sparks) {
        spark.age += seconds;
        spark.velocity.y -= gravity * seconds;
        spark.position += spark.velocity * seconds;
    }
    std::erase_if(sparks, [&](const Spark &spark) { return spark.age >= life; });
    if (playing) {
        played += seconds;
        owed += rate * seconds;
        throwOut(int(owed));
        owed -= std::floor(owed);
        playing = loop || played < duration;
    }
    ++Object::revision;
}

// Dice of its own: what is only to be looked at must not change the fight.
float Particles::dice(float low, float high)
{
    drawn = drawn * 1664525 + 1013904223;
    return lerp(low, high, float(drawn >> 8) / float(1 << 24));
}

void Particles::throwOut(int count)
{
    const Place &place = object().world();
    for (int i = 0; i < count; ++i) {
        const Quat turn = Quat::around(Vec3::Up, dice(0, 360)) * Quat::around(Vec3::Right, dice(0, spread));
        sparks.push_back({place.position, place.rotation * (turn * Vec3::Up) * (speed * dice(0.5f, 1)), 0,
                          size * dice(0.6f, 1)});
    }
}
