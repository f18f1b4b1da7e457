// A hero in a fight: one of the line-up, the guest, an assistant or a clone. Commands only say what it means
// to do; its states carry that out.
#pragma once
#include "combat/core/actors/fighter.h"
#include "combat/records/state_machine.h"
#include "data/tables/rows/skills.h"
#include <functional>
#include <map>

enum class PlayerStateType { Show, Idle, Run, Attack, Skill, Hurt, Dead, Dizzy, Frozen, Win, Qte };

class Player final : public Fighter {
public:
    PlayerStateType stateType = PlayerStateType::Show;
    bool automatic = false;                           // fights by itself
    bool isRandomRole = false;                        // the guest hero
    bool isAssistant = false;                         // called in for one skill
    bool isInit = false;                              // has its numbers
    std::map<int, std::vector<SkillData>> HeroSkills; // of a hero with several models

    // What it means to do
    bool autoNav = false;                   // finds its own way
    bool moveToarea = false;                // to `areaTarget`
    bool willDoSkill = false;               // `CurSkill` is cast as soon as the target is in its reach
    std::vector<int> skillList;             // the slot that was pressed during a cast
    bool isRun = false, willmove = false;   // the stick was pushed during an action
    Vec2 _dir;                              // of the stick
    std::function<void(Vec2)> TouchMoveAct; // steers a cast

    double curattackTime = 0, AtackEndTm = -1; // when the last normal attack began and ended
    float curSpeedZ = 0;
    float comboTime = 1;
    int comboCount = 0;
    Ref<Object> showDir, clickShow; // the marks on the ground: where the target is, where the player tapped

    // Numbers and damage
    void InitData();
    void HeroRest() override;
    void PassiveInit();
    void zecterSkillRest(); // spare
    void RestBuffIcon();
    void switchToBrotherSkills(); // those that the line-up decides
    void ReceiveAttack(const AttackParam &attackParam, RoleBase *atcker, const Ref<Object> &hurtEffect = {},
                       const Condition &condition = {}, const ConditionData *data = nullptr);
    void comboAdd();

    // States
    RoleStateMachine<Player> &getStateMachine() { return playerStateMachine; }
    template<class State> void enter() { playerStateMachine.SetCurrentState(State::Instance()); }
    void react(combat::Reaction reaction) override;
    bool ownsHud() const; // controlled, in a fight that has a HUD

    // Commands
    void SetAttack();
    void SetSkill(int m, bool isTest); // a slot in a test, else a skill's id
    void SetMove(float x, float y);
    void forgetStick(); // stands still until the stick is moved again
    void ClickMove();
    void getKey();
    static bool readsKeysItself(); // on a developer's desktop; elsewhere the keys work the HUD
    void SetAssistant();
    void dismissAssistant(); // after its one skill

    // Target
    void FindNearstEnemy(bool addbox);
    void FindNearsArea();

    // Moving
    void isOnGround() { testGround(); }
    void Move();
    void RunMove();
    void RunMove(float speed) { moveAhead(speed * slowRate); }
    void ConstSpeedMove();               // spare
    void turnTo(Vec3 way, float beyond); // when it is more degrees off than that
    void stopNavigating();
    void resetReach(); // to that of the first normal attack

    // Other forms
    void leaveForm();        // at once: it falls, or leaves the field
    void showPlainButtons(); // after the transformed one
    void RobotUpdate();
    void RobotRest();
    void RobotCloseUI();
    void showRobotButtons() const;

    // Looks
    void flash() override { flashAt(1); }
    void flashAt(float lost); // the more of his health a blow took, the brighter
    void showBlood(bool isshow);

    void shown() override;
    void firstFrame() override;
    void frame() override;
    void lateFrame() override { placeMarks(); } // after its agent has moved it
    void hidden() override;
    void destroyed() override;
    OPERATIONS(SetAttack, attackMove, ConstSpeedMove, RobotCloseUI, zecterSkillRest, showBlood)

private:
    void createStateMachine() { stateMachineInit(); }
    void stateMachineInit();
    void takeSavedHp();
    void showTeamRing();
    void leaveForLoading();
    void leaveForWin();
    void placeMarks();
    void SkillCdUpdate();
    void countStageWindow(int slot);
    void countCooldown(Skill &skill);
    void comboUpdate();
    void showHp();
    void countTransformation();

    bool obeys() const;
    void walkOn();
    void keepRunning();
    void runToTarget();
    void castOrApproach(int slot);
    void moveByKeys();
    void tapped(Vec3 point);
    void walkTo(Vec3 point);
    void chase(RoleBase *target);
    void markTap(Vec3 point);
    void findForGuest();
    void findForSkill();
    void findThings();

    RoleStateMachine<Player> playerStateMachine{*this};
};
