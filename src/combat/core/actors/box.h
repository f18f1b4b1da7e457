#pragma once
#include "combat/core/actors/role_base.h"
#include "engine/world/renderer.h"

// A crate that bursts after some hits and leaves coins, a healing cup or a find.
class Box final : public RoleBase {
public:
    int cout = 2;                    // hits left
    int boxId = 0;                   // in the table of scene boxes; below 1: coins
    std::vector<Ref<Renderer>> mesh; // what flashes; left out: all of it
    Ref<Object> effect;              // the template of a find
    Ref<Object> gloweffect;
    std::string deadEffect = "Yan";

    void ReceiveAttack(float damage); // each hit counts once

    void created() override;
    FIELDS(cout, boxId, mesh, effect, gloweffect, deadEffect)

private:
    void flash() override { start(blink()); }
    Routine blink();
    void burst();
    void leaveDrop();

    std::vector<Material> normal; // of each of mesh
    int dropId = 0;               // an item; below 0: the cup
    int radio = 0;                // the item's chance, in percent
};
