/*
 * Tells whether a point lies on a red ground mark and which way leads off it. A MarkedGround
 * copies the marks once, when it is built, and does not follow later changes. Caution therefore
 * builds a new one at each look, every sixth frame, and turns it into a way out or a wait, which
 * stand until the next look.
 */
#include "combat/core/rules/marked_ground.h"

#include "combat/core/actors/player.h"
#include "combat/core/rules/fight.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "engine/world/effects.h"
#include "engine/world/navigation.h"

namespace combat {

static bool isRed(Color color)
{
    return color.r > 200 && color.g < 85 && color.b < 85;
}

MarkedGround::MarkedGround(Notices notices)
{
    for (const GroundMark *mark : Scene::findAll<GroundMark>()) {
        const Place place = mark->object().world();
        const float radius = mark->radius * place.scale.x;
        if (radius > 1 && isRed(mark->material.color) && (!notices || notices(*mark)))
            marks.push_back({place.position, flat(place.rotation * Vec3::Forward), radius, mark->angle});
    }
}

// body widens the mark: a radius of 10 reaches to 12.5, and at a distance of 5 asin(2.5 / 5) adds
// 30 degrees to the angle. Points nearer than body are accepted first, as the quotient would
// exceed 1 there.
bool MarkedGround::Mark::holds(Vec3 point) const
{
    constexpr float body = 2.5f;
    const Vec3 way = flat(point - centre);
    const float far = way.length();
    if (far > radius + body)
        return false;
    return far < body || angleBetween(ahead, way) < angle + std::asin(body / far) / Radians;
}

bool MarkedGround::holds(Vec3 point) const
{
    return std::ranges::any_of(marks, [point](const Mark &mark) { return mark.holds(point); });
}

bool leadsStraight(Vec3 from, Vec3 to)
{
    return distance(Navigation::slide(from, to), to) < 1;
}

std::optional<Vec3> MarkedGround::wayOut(Vec3 from) const
{
    constexpr float aslant = 0.7f;
    constexpr Vec3 ways[] = {{1, 0, 0},
                             {-1, 0, 0},
                             {0, 0, 1},
                             {0, 0, -1},
                             {aslant, 0, aslant},
                             {aslant, 0, -aslant},
                             {-aslant, 0, aslant},
                             {-aslant, 0, -aslant}};
    // All eight ways are tried at 4, then at 8, up to 44, so the shortest wins; at equal distance
    // the order of the list decides.
    for (float far = 4; far < 48; far += 4)
        for (const Vec3 way : ways) {
            const Vec3 goal = from + way * far;
            if (!holds(goal) && leadsStraight(from, goal))
                return way;
        }
    return std::nullopt;
}

void Caution::look(const Player &hero)
{
    constexpr int pause = 6; // frames from one look to the next
    constexpr float reaction = 0.3f, patience = 2, step = 6;
    if (!hero.automatic || !hero.isControlled() || !isRunning() || isPvpLevel()) {
        *this = {};
        return;
    }
    if (Time::frame % pause != 0)
        return;

    const MarkedGround marked;
    const Vec3 here = hero.position();
    const bool isMarked = marked.holds(here);
    // A look counts for all six frames. At 0.02 seconds a frame it adds 0.12, so the third look in
    // a row, at 0.36, exceeds the reaction time.
    stood = isMarked ? stood + pause * Time::delta : 0;
    wayOut = stood > reaction ? marked.wayOut(here) : std::nullopt;

    const Vec3 toTarget = hero.Target ? flat(hero.Target->position() - here) : Vec3();
    const bool isAheadMarked = !isMarked && hero.Target && marked.holds(here + normalized(toTarget) * step);
    // After two seconds the hero stops waiting, and the count starts anew only once a look finds
    // the ground ahead clear.
    waited = isAheadMarked ? waited + pause * Time::delta : 0;
    waits = isAheadMarked && waited < patience;
}

} // namespace combat
