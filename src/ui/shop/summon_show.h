#pragma once
#include "economy/shop/summons.h"
#include "engine/core/component.h"
#include "framework/core/back_hold.h"
#include "ui/kit/fwd.h"

// One of the lights that a summon calls down. Its colour tells how rare it is before it turns over.
class SummonLight final : public Component {
public:
    Ref<Image> halo, rays, Lamp;
    Ref<Object> spark;
    Ref<ItemCell> face;
    FIELDS(halo, rays, Lamp, spark, face)

    void cover(const SummonResult &summoned);
    void turnOver(const SummonResult &summoned);
};

// The show between a summon and its gains. All is granted before it begins, so it may end at any moment.
class SummonShow final : public Component {
public:
    Ref<Object> altar, spotlight, newMark;
    Ref<Image> stone, altarRays, heroRays, flash;
    Ref<CellList> lights, rankMarks;
    Ref<ModelStand> stand;
    Ref<Text> heroName, heroRank, heroNote;
    FIELDS(altar, spotlight, newMark, stone, altarRays, heroRays, flash, lights, stand, heroName, heroRank,
           heroNote, rankMarks)

    void play(int stoneId, std::vector<SummonResult> all);
    void lateFrame() override;
    void hidden() override;

    void Hurry() { isHurried = true; }
    void Finish();
    OPERATIONS(Hurry, Finish)

private:
    Routine run();
    until moment(float seconds); // or less: a tap anywhere brings the next step
    void lightUp(float seconds);
    void present(const SummonResult &summoned);

    std::vector<SummonResult> results;
    BackHold backKey;
    bool isHurried = false;
};
