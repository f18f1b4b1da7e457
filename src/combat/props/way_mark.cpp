#include "combat/props/way_mark.h"

#include "combat/core/actors/player.h"
#include "combat/core/rules/fight.h"
#include "combat/core/scene/area_manager.h"
#include "combat/core/scene/level_manager.h"
#include "combat/core/scene/player_manager.h"
#include "engine/core/time.h"
#include "engine/world/navigation.h"

COMPONENT(WayMark)

// None while there is something to do where the hero stands.
static const Object *goalFrom(Vec3 here)
{
    constexpr float areaRadius = 36;
    const LevelManger &level = *LevelManger::Instance;
    if (!combat::isRunning() || !level.curArea)
        return nullptr;
    if (level.CtEnd)
        return level.levelType == LevelType::JumpToScene ? level.curArea->TransDoor.get() : nullptr;
    const Object &area = level.curArea->object();
    return level.curAreaIndex > 0 && distance(here, area.position()) > areaRadius ? &area : nullptr;
}

// Beyond the next corner, which may lie right beside the hero.
static Vec3 pointAhead(const std::vector<Vec3> &way)
{
    float left = 15;
    for (size_t i = 1; i < way.size(); ++i) {
        const float stretch = distance(way[i - 1], way[i]);
        if (stretch > left)
            return lerp(way[i - 1], way[i], left / stretch);
        left -= stretch;
    }
    return way.back();
}

void WayMark::lateFrame()
{
    const Ref<Player> &hero = PlayerManager::curPlayer;
    const Vec3 here = hero ? combat::flat(hero->position()) : Vec3();
    const Object *goal = hero ? goalFrom(here) : nullptr;
    const bool leads =
        goal && Navigation::path(here, goal->position(), way) != PathKind::None && way.size() > 1;
    if (leads) {
        const Quat heading = Quat::look(combat::flat(pointAhead(way)) - here);
        object().setPosition(here);
        object().setRotation(arrow->isActive()
                                 ? slerp(object().rotation(), heading, std::min(1.f, 12 * Time::delta))
                                 : heading);
    }
    arrow->setActive(leads);
}
