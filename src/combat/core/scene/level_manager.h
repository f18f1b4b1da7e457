#pragma once
#include "engine/core/object.h"

class Animator;
class AreaManager;
class Box;
class Enemy;
class Nonliving;
struct LevelBossAI;

enum class LevelType {
    KillAllEnemy = 0,
    KillBoss,
    JumpToScene, // the stage goes on in another scene
    TestMod,
    PVP,
    Guide,
    LimitTime,
    MultiPvP,
    WorldBoss,
};
bool parseField(std::string_view text, LevelType &type);
void formatField(LevelType type, std::string &out);

struct BossDrop {
    int id = 0, weight = 0;
    FIELDS(id, weight)
};

// The referee of a battle scene: knows who is on the field, leads from area to area, and decides the end.
class LevelManger final : public Component {
public:
    static constexpr int order = -30;
    static inline Ref<LevelManger> Instance;

    // Set by the scene
    LevelType levelType = LevelType::KillAllEnemy;
    float limitTime = 180;
    bool isSpeciaBoss = false;
    int BossMapID = 0;
    std::vector<Ref<AreaManager>> areas; // left out: all of the scene, in its order
    std::vector<BossDrop> bossDrops;
    Ref<Object> bossCamera, winCamera;
    Ref<Animator> cameraAnima; // the win camera's
    Ref<Object> SceneCenter, RoleFront, RoleLeft, RoleRight;

    // Who is on the field. A hit may take entries out: walk a copy.
    std::vector<Ref<Enemy>> LevelEnemys;
    std::vector<Ref<Nonliving>> Nonlivings;
    std::vector<Ref<Box>> boxs;
    int bossCout = 0;                    // those still to be beaten
    Ref<Enemy> curboss;                  // whose introduction is on
    std::shared_ptr<LevelBossAI> BossAI; // of a special boss; without steps when its asset is missing

    int curAreaIndex = 0;
    Ref<AreaManager> curArea;
    std::string jumpScene;
    float templimit = 0;     // seconds left of limitTime
    bool CtEnd = false;      // the last area has sent all its waves
    bool EnemyAct = true;    // enemies may move
    bool isOpen = false;     // the win's result was asked for
    bool showCamera = false; // the win's slow motion is over

    void AddEnemyInList(Enemy &enemy); // once
    void RemoveEnemy(Enemy &enemy);
    void NextArea();
    void introduceBoss(const std::string &name, const Object &point); // in the level types that do
    void GameWin();
    void GameFail();
    void OpenSuccessPanel();  // tells the hub, once
    int getLevelDrop() const; // an item id, or -1

    bool isPvp() const { return levelType == LevelType::PVP || levelType == LevelType::MultiPvP; }

    void created() override;
    void frame() override;
    FIELDS(levelType, limitTime, isSpeciaBoss, BossMapID, areas, bossDrops, bossCamera, winCamera,
           cameraAnima, SceneCenter, RoleFront, RoleLeft, RoleRight)

private:
    void loadBossAI();
    void findNextScene();
    void watchIdleEnd();
    void watchBossCamera();
    void endIntroduction();
    void dismissIntroduction();
    void countGuardTime();
    bool isCleared() const;
    void settleWin();
    Routine slowMotion();

    float endtime = 0; // seconds without an active enemy since CtEnd
    bool isSettled = false;
};
