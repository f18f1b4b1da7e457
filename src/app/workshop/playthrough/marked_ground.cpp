/*
 * Answers where a fighter may stand, from the red marks on the ground. The constructor picks the
 * marks once and keeps plain pointers to them, so an object serves a single look at the field;
 * act() in nimble.cpp makes a new one each time.
 */
#include "app/workshop/playthrough/marked_ground.h"

#include "engine/core/scene.h"
#include "engine/world/effects.h"
#include "engine/world/navigation.h"

namespace playthrough {

static bool isRed(Color color)
{
    return color.r > 200 && color.g < 85 && color.b < 85;
}

MarkedGround::MarkedGround(bool (*notices)(const GroundMark &))
{
    // notices() comes last because it may remember what it is shown: a mark's reaction time starts
    // only once it is large and red.
    for (const GroundMark *mark : Scene::findAll<GroundMark>())
        if (mark->radius > 1 && isRed(mark->material.color) && notices(*mark))
            marks.push_back(mark);
}

bool MarkedGround::holds(Vec3 point) const
{
    constexpr float body = 2.5f;
    return std::ranges::any_of(marks, [point](const GroundMark *mark) { return mark->covers(point, body); });
}

bool leadsStraight(Vec3 from, Vec3 to)
{
    return distance(Navigation::slide(from, to), to) < 1;
}

std::optional<Vec3> MarkedGround::wayOut(Vec3 from) const
{
    // Keeps the slanting ways about as long as the straight ones: the root of 0.49 + 0.49 is 0.99.
    constexpr float aslant = 0.7f;
    constexpr Vec3 ways[] = {{1, 0, 0},
                             {-1, 0, 0},
                             {0, 0, 1},
                             {0, 0, -1},
                             {aslant, 0, aslant},
                             {aslant, 0, -aslant},
                             {-aslant, 0, aslant},
                             {-aslant, 0, -aslant}};
    // Tries all eight ways at 4, then at 8, and so on up to 44, so the first hit lies at the
    // shortest distance tried.
    for (float far = 4; far < 48; far += 4)
        for (const Vec3 way : ways) {
            const Vec3 goal = from + way * far;
            if (!holds(goal) && leadsStraight(from, goal))
                return way;
        }
    return std::nullopt;
}

} // namespace playthrough
