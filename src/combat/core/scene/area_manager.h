#pragma once
#include "data/tables/waves.h"
#include "engine/core/object.h"

// A part of a battle scene that is cleared before the next. Once armed it sends the waves that the table has
// for it, each when the field is empty. Bosses appear at the children of its child "bossPoint".
class AreaManager final : public Component {
public:
    static constexpr int order = -20;

    Ref<Object> trgBox;                   // where heroes who fight by themselves head for
    std::vector<Ref<Object>> groundPoint; // groups of points; a wave's PointName chooses one
    Ref<Object> AreaDoor;                 // hidden when the area is done
    Ref<Object> TransDoor;                // of the last area: shown when the stage goes on in another scene

    bool isCreat = false; // armed
    int area = 0;         // the first is 1
    int maxEnemyCount = 10;
    std::vector<AllWaves> EnemyWaves;

    void created() override;
    void frame() override;
    FIELDS(trgBox, groundPoint, AreaDoor, TransDoor)

private:
    std::string waveKey() const;
    void loadWaves();
    void spawn(const EnemyWave &entry);
    void spawnBoss(const EnemyWave &entry);
    void spawnEnemy(const EnemyWave &entry);
    const Object &nextPoint(const Object *group, int &counter, const std::string &groupName) const;

    Ref<Object> bossPoint;
    int gpindex = 0, bpindex = 0; // go round the points
    size_t curwave = 0, curwaveindex = 0;
    int curCount = 0;      // copies of the current entry that came
    float temptime = 0;    // waited for the current entry
    bool cancreat = false; // the current wave has begun
};
