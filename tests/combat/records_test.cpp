#include "combat/records/state_machine.h"
#include "combat/records/timeline.h"

#include <gtest/gtest.h>

namespace {
struct Diarist : Referable {
    std::string diary;
};

template<char name> struct Noted final : combat::State<Noted<name>, Diarist> {
    void Enter(Diarist &actor) override { actor.diary += {'+', name}; }
    void Execute(Diarist &actor) override { actor.diary += name; }
    void Exit(Diarist &actor) override { actor.diary += {'/', name}; }
    void StateExitSth(Diarist &actor) override { actor.diary += {'-', name}; }
};
} // namespace

TEST(StateMachine, theTwoChangesRunDifferentHooks)
{
    Diarist actor;
    RoleStateMachine<Diarist> machine(actor);
    machine.SMUpdate();
    machine.SetCurrentState(Noted<'a'>::Instance());
    machine.SetCurrentState(Noted<'a'>::Instance());
    machine.RevertToPreviousState(); // there is none yet
    machine.SMUpdate();
    machine.ChangeState(Noted<'b'>::Instance());
    machine.RevertToPreviousState();
    EXPECT_EQ(actor.diary, "+a-a+aa/a+b/b+a");
}

TEST(Timeline, aLoopingListFiresOncePerLoopAndOnePointAFrame)
{
    const std::vector<RotationPoint> points{{0.25f}, {0.25f}};
    combat::Timeline<RotationPoint> timeline;
    timeline.refill(points, 3);
    std::vector<float> fired;
    for (float time = 0; time < 4; time += 0.25f)
        timeline.play(time, {3, points.size()}, [&](const RotationPoint &) { fired.push_back(time); });
    EXPECT_EQ(fired, (std::vector<float>{0.5f, 0.75f, 1.5f, 1.75f, 2.5f, 2.75f}));
}
