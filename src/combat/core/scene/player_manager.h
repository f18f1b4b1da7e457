#pragma once
#include "engine/core/object.h"
#include "framework/battle/game_manager.h"

#include <map>

class Player;
class RoleInfo;

// Turns the line-up into heroes on the field, and knows which of them the player controls: curPlayer.
class PlayerManager final : public Component, public FightState {
public:
    static constexpr int order = -25;
    static inline Ref<PlayerManager> Instance;

    // These outlive the scene.
    static inline bool isClickMove = false; // the player steers by tapping the ground
    static inline bool isAutomod = false;
    static inline bool isTry = false;   // the roster was made anew for a trial hero
    static inline bool willShow = true; // heroes make their entrance; not so in a stage's further scenes
    static inline int RoleID = 0;       // the slot of the controlled hero
    static inline int coins = 0;
    static inline std::vector<int> dropitems;
    static inline std::vector<int> noPassID;    // heroes who have used their one revival
    static inline int curModel = 0;             // the controlled hero's form, for the next scene
    static inline std::map<int, int> CurModels; // and those of all, by hero

    // Set by the scene
    std::vector<Ref<Object>> playerBitthPoint; // by slot
    bool IsTest = false;                       // one hero of the model roleName fights, not the line-up
    std::string roleName;

    std::vector<Ref<Player>> roleList; // by slot
    std::vector<Ref<Player>> clones;
    Ref<Player> curRadomRole; // the guest
    int bossmoney = 0;
    bool isInit = false; // the line-up stands

    static void ClearData();                           // for a new battle
    static std::map<int, const RoleInfo *> fighters(); // the heroes on the field, by their base ids

    void choseRole(int i, bool isdead = false);
    void summonAssistant(int i);
    void Relive();
    static void ChangeAutoMod(bool automatic);
    void RandomRoleEnter(bool showUI);
    void CreatRandomRole();
    void CreatTryHero();
    void NewCreatFightRole();

    const Object &birthPoint(int slot = 0) const; // the roster's own place when the scene lacks that point

    void created() override;
    void frame() override;
    void hidden() override;
    FIELDS(playerBitthPoint, IsTest, roleName)

private:
    struct Entrant {
        std::string model;
        int id;
    };
    std::vector<Entrant> getRoles() const;
    void InstatiateRole(const std::vector<Entrant> &roles);
    void moveMarkerTo(int slot);
    void swapIn(int slot);

    Ref<Object> RandomPt; // where the guest appears
};
