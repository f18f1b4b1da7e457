#pragma once
#include "engine/core/object.h"

class Enemy;

// Places the stored team of another player as enemies, and starts the fight when both sides stand ready.
class PvPManager final : public Component {
public:
    static constexpr int order = -24;
    static inline Ref<PvPManager> Instance;
    static inline Ref<Enemy> PvpRole; // who fights now, one against one

    std::vector<Ref<Object>> points; // by slot
    std::vector<Ref<Object>> escapPoints;
    // Heroes strike hard enough to fell monsters, and would end a fight between players with three blows. So
    // all that is reckoned from an attack (blows, poisons, heals) is multiplied by this.
    float damageShare = 1;

    std::vector<Ref<Enemy>> roleList;
    int id = 0; // the slot of PvpRole
    bool isInit = false;

    static float paced(float amount) { return Instance ? Instance->damageShare * amount : amount; }

    void created() override { Instance = this; }
    void frame() override;
    FIELDS(points, escapPoints, damageShare)

private:
    void placeOpponents();
    bool allStandReady() const;
    void startFight();
};
