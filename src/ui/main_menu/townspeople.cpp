#include "ui/main_menu/townspeople.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/time.h"
#include "engine/tween/tween.h"
#include "engine/world/animator.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/rows.h"
#include "shell/hub/displays.h"
#include "windows/views.h"

COMPONENT(Townsman)
COMPONENT(TeamInTown)

static void act(const Ref<Object> &somebody, const char *state)
{
    if (!somebody) // has left the team meanwhile
        return;
    if (const auto animator = somebody->get<Animator>(); animator && !animator->current().is(state))
        animator->play(state);
}

static float yawOf(Vec3 way)
{
    return std::atan2(way.x, way.z) / Radians;
}

// --- People

void Townsman::shown()
{
    if (!errands.empty())
        start(goAbout());
}

Routine Townsman::goAbout()
{
    Object &self = object();
    const Ref<Object> body(&self);
    self.setLocalPosition(errands.back().place);
    for (size_t next = 0;; next = (next + 1) % errands.size()) {
        const Errand &errand = errands[next];
        const Vec3 way = errand.place - self.localPosition();
        if (way.length() > 0.01f) {
            act(body, "Walk");
            Tween::rotateTo(self, {0, yawOf(way), 0}, 0.3f);
            Tween going = Tween::moveTo(self, errand.place, way.length() / speed).ease(Ease::Linear);
            while (going.isRunning())
                co_await nextFrame();
        }
        if (errand.does.empty())
            continue;
        if (errand.looks != 0)
            Tween::rotateTo(self, {0, errand.looks, 0}, 0.4f);
        act(body, errand.does.c_str());
        co_await seconds(errand.seconds);
    }
}

// --- The team

void TeamInTown::gather()
{
    for (int place = 0; place < object().childCount(); ++place) {
        Object &stand = *object().child(place);
        const auto hero =
            size_t(place) < LineUp::ToPlayRole.size() ? LineUp::ToPlayRole[size_t(place)] : nullptr;
        if (hero)
            SetModel(stand, HubDisplays::GetRoleModel(hero->RoleModel));
        else if (Object *gone = stand.child(0))
            gone->destroyNow();
    }
}

void TeamInTown::shown()
{
    start(greet());
}

Ref<Object> TeamInTown::member(int number) const
{
    std::vector<Object *> there;
    for (const Object *stand : object().children())
        if (Object *hero = stand->child(0))
            there.push_back(hero);
    return there.empty() ? nullptr : there[size_t(number) % there.size()];
}

// Not quite to each other: the player should still see who it is.
static void turnTowards(Object &hero, const Object &other)
{
    constexpr float most = 55;
    const Vec3 way = hero.parent()->rotation().inverse() * (other.position() - hero.position());
    Tween::rotateTo(hero, {0, clamp(yawOf(way), -most, most), 0}, 0.45f);
}

Routine TeamInTown::greet()
{
    for (int round = 0;; ++round) {
        co_await seconds(1.2f);
        const Ref<Object> one = member(round), other = member(round + 1);
        if (!one)
            continue;
        const bool toPlayer = round % 3 == 2 || one.get() == other.get();
        if (!toPlayer)
            turnTowards(*one, *other), turnTowards(*other, *one);
        co_await seconds(0.4f);
        act(one, "Happy");
        co_await seconds(1.8f);
        if (!toPlayer)
            act(other, round % 2 ? "Happy" : "Talk");
        co_await seconds(2);
        for (const Ref<Object> &hero : {one, other})
            if (hero) {
                act(hero, "Idle");
                Tween::rotateTo(*hero, {}, 0.6f);
            }
    }
}
