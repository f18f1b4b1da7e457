/*
 * Plays the states of the shown animators, one step in each Animators turn of the Loop. advance()
 * moves the time on, raise() sends the events passed on the way, place() sets the parts that the
 * tracks move, and follow() goes over to the next state at the end. Time is counted in lengths of
 * the state, not in seconds. An event may itself call play() or hide the object, and then the rest
 * of the step is dropped.
 */
#include "engine/world/animator.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/time.h"
#include "engine/world/shown_list.h"
#include <algorithm>

COMPONENT(Animator)

static ShownList<Animator> animators;

void Animator::shown()
{
    animators.join(*this);
    if (now.name.empty())
        play(states.empty() ? "Idle" : states.front().name);
}

void Animator::hidden()
{
    animators.leave(*this);
    if (!object().isShown())
        now = {}; // begins anew when the object comes back; a mere pause of the animator does not
}

// An animator has some twenty states, so looking through them costs less than a map.
const AnimationState *Animator::find(std::string_view name) const
{
    static const AnimationState anyState;
    if (states.empty())
        return &anyState;
    const auto found =
        std::find_if(states.rbegin(), states.rend(), [&](const auto &state) { return state.name == name; });
    return found == states.rend() ? nullptr : &*found;
}

bool Animator::has(std::string_view state) const
{
    return find(state) != nullptr;
}

float Animator::get(const std::string &parameter) const
{
    const auto found = parameters.find(parameter);
    return found == parameters.end() ? 0 : found->second;
}

void Animator::play(std::string_view name, float time)
{
    const AnimationState *state = find(name);
    if (!state)
        return Log::warning("Animator of " + object().path() + " has no state " + std::string(name));
    now = {std::string(name), time};
    fresh = true;
    ++plays;
    // Sets the parts at once, so that the old state's pose is not seen until the next step.
    place(*state);
}

void Animator::advance(float seconds)
{
    const AnimationState *state = now.name.empty() ? nullptr : find(now.name);
    if (!state || speed == 0)
        return;
    const float from = now.time;
    // At speed 2, a step of 0.1 seconds adds 0.4 to the time of a state of 0.5 seconds. The lower
    // bound keeps a length of 0 from dividing.
    now.time += seconds * speed / std::max(state->length, 1e-3f);
    if (!raise(*state, from, now.time))
        return;
    place(*state);
    if (now.time >= 1)
        follow(*state);
}

// Sends the events after `from` and up to `to`, so that one on the border of two steps is sent
// once; only a fresh state includes `from` itself. In a looping state of one second, a step from
// 0.9 to 1.2 looks at cycles 0 and 1, and sends the events at 0.95 and at 0.1.
bool Animator::raise(const AnimationState &state, float from, float to)
{
    const bool first = std::exchange(fresh, false);
    const uint32_t play = plays;
    const int cycles = state.loop ? int(to) : 0;
    for (int cycle = state.loop ? int(from) : 0; cycle <= cycles; ++cycle)
        for (size_t i = 0; i < state.events.size(); ++i) {
            const AnimationEvent &event = state.events[i];
            const float when = float(cycle) + event.time / std::max(state.length, 1e-3f);
            if (when > to || (first ? when < from : when <= from))
                continue;
            if (!object().send(event.call, event.argument))
                Log::warning("nobody at " + object().path() + " has the operation " + event.call);
            // The count also notices when an event started the same state anew, which the name
            // would not show.
            if (play != plays || !isShown())
                return false;
        }
    return true;
}

void Animator::follow(const AnimationState &state)
{
    std::string next = state.next;
    const size_t pre = now.name.find("SkillPre");
    // "AirSkillPre2" has `pre` at 3, and so gives "AirSkill" and "2", together "AirSkill2".
    if (next.empty() && pre != now.name.npos)
        next = now.name.substr(0, pre + 5) + now.name.substr(pre + 8);
    if (next.empty() || !has(next))
        return;
    // Taken before play() resets the time. At 1.25 in a state of 2 seconds, 0.5 seconds are left
    // over; they are divided by the speed because advance() multiplies by it again.
    const float rest = (now.time - 1) * state.length;
    play(next);
    advance(rest / speed); // with the events that lie in it
}

// "pitch", "yaw" and "roll" each replace the whole rotation, so of several such tracks on one part
// the last one counts.
static constexpr struct {
    std::string_view moves;
    void (*set)(Place &place, float value);
} movements[] = {
    {"x", [](Place &place, float value) { place.position.x = value; }},
    {"y", [](Place &place, float value) { place.position.y = value; }},
    {"z", [](Place &place, float value) { place.position.z = value; }},
    {"pitch",
     [](Place &place, float value) {
         place.rotation = Quat::euler({value, 0, 0});
     }},
    {"yaw",
     [](Place &place, float value) {
         place.rotation = Quat::euler({0, value, 0});
     }},
    {"roll",
     [](Place &place, float value) {
         place.rotation = Quat::euler({0, 0, value});
     }},
    {"scale", [](Place &place, float value) { place.scale = Vec3::One * value; }},
};

void Animator::place(const AnimationState &state) const
{
    // A time of 2.3 shows a looping state at 0.3, while any other state rests at its end.
    const float part = state.loop ? now.time - std::floor(now.time) : std::min(now.time, 1.f);
    for (const AnimationTrack &track : state.tracks)
        for (const auto &movement : movements)
            if (track.part && movement.moves == track.moves) {
                Place local = track.part->local();
                movement.set(local, track.curve.at(part * state.length));
                track.part->setLocal(local);
            }
}

void stepAnimators()
{
    animators.each(
        [](Animator &animator) { animator.advance(animator.unscaled ? Time::unscaledDelta : Time::delta); });
}
static const Loop::Turn animatorsTurn(Loop::Animators, stepAnimators);
