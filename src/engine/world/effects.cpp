#include "engine/world/effects.h"
#include "engine/core/time.h"
#include "engine/world/sight.h"
#include <algorithm>

COMPONENT(Dye)
COMPONENT(Living)
COMPONENT(LineRenderer)
COMPONENT(Trail)
COMPONENT(Particles)
COMPONENT(GroundMark)
COMPONENT(Decal)
COMPONENT(Projector)
COMPONENT(Glow)
COMPONENT(WorldText)
COMPONENT(Blur)
COMPONENT(SeeingDouble)
COMPONENT(EffectsSeen)

Color Dye::of(const Renderer &light)
{
    const Color own = light.material.color;
    if (own.withAlpha(1) != Color())
        return own;
    const Dye *dye = light.object().getAbove<Dye>();
    return dye ? dye->shownColor().withAlpha(float(own.a) / 255) : own;
}

void Dye::handOn(const Object &source, Object &made)
{
    const Dye *from = source.getAbove<Dye>();
    if (Dye *to = made.get<Dye>())
        to->lent = from ? std::optional(from->shownColor()) : std::nullopt;
}

Vec3 Trail::at(const Mark &a, const Mark &b, double when)
{
    return b.when > a.when ? lerp(a.position, b.position, float((when - a.when) / (b.when - a.when)))
                           : b.position;
}

void Trail::lateFrame()
{
    while (past.size() > 1 && past[1].when <= Time::game - seconds)
        past.erase(past.begin());
    // While the object moves evenly, the last mark moves with it, and no new one is needed.
    const Mark now{object().position(), Time::game};
    if (past.size() > 1 &&
        distance(at(past[past.size() - 2], now, past.back().when), past.back().position) < 0.01f)
        past.back() = now;
    else
        past.push_back(now);
}

void Particles::shown()
{
    Renderer::shown();
    if (playsAtOnce)
        play();
}

void Particles::hidden()
{
    Renderer::hidden();
    playing = false;
    sparks.clear();
}

void Particles::play()
{
    playing = true;
    played = -delay;
    owed = 0;
    if (delay <= 0)
        throwOut(burst);
}

void Particles::lateFrame()
{
    advance(unscaled ? Time::unscaledDelta : Time::delta);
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
        const bool waited = played < 0;
        played += seconds;
        if (waited && played >= 0)
            throwOut(burst);
        owed += rate * clamp(played, 0, seconds);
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

// --- What can be seen of them

static Color fading(Color color, float part)
{
    return color.withAlpha(float(color.a) / 255 * part);
}

// The lights on a streak that reaches from `first` to `last` of a chain of them.
static void addChain(Sight &sight, const Sight::Streak &whole, float first, float last)
{
    for (float light = std::floor(first); light < last && light < first + 256; ++light) {
        const float from = std::max(light, first), to = std::min(light + 1, last);
        const float a = (from - first) / (last - first), b = (to - first) / (last - first);
        sight.streaks.push_back({lerp(whole.a, whole.b, a), lerp(whole.a, whole.b, b),
                                 lerp(whole.widthA, whole.widthB, a) * lerp(0.4f, 1.f, from - light),
                                 lerp(whole.widthA, whole.widthB, b) * lerp(0.4f, 1.f, to - light),
                                 fading(whole.colorA, lerp(0.3f, 1.f, from - light)),
                                 fading(whole.colorB, lerp(0.3f, 1.f, to - light))});
    }
}

void LineRenderer::show(Sight &sight, const Place &toEye) const
{
    for (size_t i = 1; i < points.size(); ++i) {
        const auto rest = [&](size_t at) { return fades ? 1 - float(at) / float(points.size()) : 1; };
        const Sight::Streak streak{toEye(points[i - 1]),
                                   toEye(points[i]),
                                   width * rest(i - 1),
                                   width * rest(i),
                                   fading(material.color, rest(i - 1)),
                                   fading(material.color, rest(i))};
        const float lights = std::abs(material.tiling.x) / float(points.size() - 1),
                    moved = std::fmod(material.offset.x, 1.f);
        if (material.tiling.x == 1 && moved == 0)
            sight.streaks.push_back(streak);
        else if (lights > 0)
            addChain(sight, streak, float(i - 1) * lights + moved, float(i) * lights + moved);
    }
}

void Trail::hidden()
{
    Renderer::hidden();
    past.clear();
}

void Trail::show(Sight &sight, const Place &toEye) const
{
    const Color color = Dye::of(*this);
    const double end = Time::game - seconds;
    for (size_t i = 1; i < past.size(); ++i) {
        const Mark &a = past[i - 1], &b = past[i];
        const float restA = clamp(float(a.when - end) / seconds, 0, 1),
                    restB = clamp(float(b.when - end) / seconds, 0, 1);
        const Vec3 from = at(a, b, std::max(a.when, end));
        if (!(from == b.position))
            sight.streaks.push_back({toEye(from), toEye(b.position), width * restA, width * restB,
                                     fading(color, restA * 0.7f), fading(color, restB * 0.7f)});
    }
}

void Particles::show(Sight &sight, const Place &toEye) const
{
    const Color color = Dye::of(*this);
    for (const Spark &spark : sparks) {
        const float rest = 1 - spark.age / life;
        const Vec3 here = toEye(spark.position), before = toEye(spark.position - spark.velocity * 0.04f);
        sight.streaks.push_back({here, before, spark.size * rest, spark.size * rest * 0.5f,
                                 fading(color, rest), fading(color, rest * 0.4f)});
    }
}

bool GroundMark::covers(Vec3 point, float body) const
{
    const Place &place = object().world();
    const Vec3 between = point - place.position, way{between.x, 0, between.z};
    const Vec3 ahead = place.rotation * Vec3::Forward;
    const float far = way.length();
    if (far > radius * place.scale.x + body)
        return false;
    if (breadth > 0)
        return dot(way, ahead) > -body && cross(ahead, way).length() < breadth * place.scale.x + body;
    return far <= body || angleBetween(ahead, way) < angle + std::asin(body / far) / Radians;
}

void GroundMark::show(Sight &sight, const Place &) const
{
    const Place &place = object().world();
    const Vec3 ahead = place.rotation * Vec3::Forward;
    const Color color = Dye::of(*this);
    sight.marks.push_back({place.position, radius * grown * place.scale.x, filled, isRing, color, Vec3::Up,
                           ahead, breadth > 0 ? 90 : angle, breadth * place.scale.x, true, passed});
}

void Decal::show(Sight &sight, const Place &) const
{
    static constexpr Vec3 drops[] = {{0, 0, 0.62f},         {0.5f, 0.25f, 0.34f}, {-0.35f, 0.45f, 0.28f},
                                     {-0.2f, -0.55f, 0.3f}, {1, 0.5f, 0.13f},     {-0.95f, -0.2f, 0.1f},
                                     {0.55f, -0.8f, 0.15f}}; // where, and how large
    const Place &place = object().world();
    const Color color = sharedMaterial ? sharedMaterial->color : material.color;
    for (const Vec3 drop : drops)
        sight.marks.push_back({place(Vec3(drop.x, drop.y, 0) * radius), drop.z * radius * place.scale.x, 1,
                               false, color, place.rotation * -Vec3::Forward});
}

void Glow::show(Sight &sight, const Place &toEye) const
{
    const Color color = Dye::of(*this);
    const float size = radius * object().world().scale.x * 1.9f; // with the light around it
    const Vec3 center = toEye(object().position());
    sight.streaks.push_back({center, center, size, size, color, color});
}
