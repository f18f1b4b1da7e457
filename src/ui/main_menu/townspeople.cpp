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
    if (const auto animator = somebody->get<Animator>();
        animator && animator->has(state) && !animator->current().is(state))
        animator->play(state);
}

// On the altar, where he greets first.
static bool isArriving(const Object &hero)
{
    const auto animator = hero.get<Animator>();
    return animator && (animator->current().is("Show") ||
                        (animator->current().is("Happy") && animator->current().time < 0.6f));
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
        if (errand.does.empty()) {
            co_await nextFrame(); // somebody who only stands there would walk on for ever within one frame
            continue;
        }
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
        if (&stand == guest.get())
            continue;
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
    start(passTime());
}

std::vector<Ref<Object>> TeamInTown::members() const
{
    std::vector<Ref<Object>> there;
    for (const Object *stand : object().children())
        if (Object *hero = stand->child(0))
            there.emplace_back(hero);
    return there;
}

// Small things, one after the other: `turn` is how far he turns for it, to a friend beside him or back.
static constexpr struct {
    const char *state;
    float turn;
} pastimes[] = {{"Look", 0},    {"Hop", 0},   {"Talk", 40},  {"Happy", 0},
                {"Shift", -20}, {"Swing", 0}, {"Stretch", 0}};

// Nobody turns with his feet together.
static void turnAndAct(Object &hero, float yaw, const char *state)
{
    constexpr float step = 10, turning = 0.5f;
    if (std::abs(std::remainder(yaw - hero.localRotation().euler().y, 360.f)) < step)
        return act(&hero, state);
    act(&hero, "Walk");
    Tween::rotateTo(hero, {0, yaw, 0}, turning).onEnd([hero = Ref<Object>(&hero), state] {
        act(hero, state);
    });
}

// They take turns, so that somebody always does something, and never two the same.
Routine TeamInTown::passTime()
{
    constexpr float each = 1.9f;
    for (size_t beat = 0;; ++beat) {
        const std::vector<Ref<Object>> team = members();
        co_await seconds(each / float(std::max<size_t>(team.size(), 1)));
        if (team.empty())
            continue;
        const size_t number = beat % team.size();
        const auto &[state, turn] = pastimes[(beat / team.size() + 2 * number) % std::size(pastimes)];
        if (const Ref<Object> hero = team[number]; hero && !isArriving(*hero))
            turnAndAct(*hero, number % 2 ? -turn : turn, state);
    }
}
