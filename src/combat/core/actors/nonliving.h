#pragma once
#include "combat/core/actors/role_base.h"

class LineRenderer;
class SummonBase;

// A summoned hazard that heroes can destroy. It walks to the first enemy, and strengthens all when it
// arrives.
class Nonliving final : public RoleBase {
public:
    void ReceiveAttack(float damage);

    void created() override;
    void shown() override;
    void frame() override;
    void hidden() override;

private:
    void strengthenEnemies();
    void vanish();

    Ref<LineRenderer> Trail;
    Ref<SummonBase> wind;
};
