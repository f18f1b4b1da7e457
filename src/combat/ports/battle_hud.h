#pragma once
#include "inventory/stages/fight_state.h"

#include <functional>
#include <string>

// What a fight tells the player. The fight's window implements it; this class itself shows nothing, and
// serves where there is no such window.
class BattleHud : public HudState {
public:
    virtual ~BattleHud() = default;

    static inline std::function<BattleHud &()> source; // gives the window, once there is one
    static BattleHud &silent();

    virtual void openHud() {}
    virtual void hideHud() {}
    virtual void fadeControls() {} // the fight is won; they answer until the HUD goes

    // Buttons
    virtual void showAttackButton(bool /*shown*/) {}
    virtual void OpenSkillId(int /*index*/) {}
    virtual void CloseSkillId(int /*index*/) {}
    virtual void OpenSkill5() {}
    virtual void CloseSkill5() {}
    virtual void ResetSkillUI() {}
    virtual void ChangeSkillIcon(int /*index*/, int /*skillId*/) {}
    virtual void changeModel() {}
    virtual void OpenCDMask(int /*skillId*/, float /*seconds*/) {}
    virtual void UpdateCDMask(int /*skillId*/, float /*seconds*/) {}
    virtual void CloseCDMask(int /*skillId*/) {}
    virtual void OpenCDBlue(int /*index*/) {}
    virtual void UpdateCDBlue(int /*index*/, float /*rate*/) {}
    virtual void CloseCDBlue(int /*index*/) {}
    virtual void OpenSilenceMask(bool /*isOpen*/) {}
    virtual bool SkillTipActive() { return false; }
    virtual void CloseSKillTip() {}
    virtual void ShowTankUI() {}
    virtual void CloseTankUI() {}
    virtual void showRobotTime(float /*partLeft*/) {}

    // Buffs and passives
    virtual void AddBuffShow(int /*ID*/, float /*CD*/, int /*num*/) {}
    virtual void UpdateBuffCD(int /*ID*/, float /*totalCD*/, float /*CD*/, int /*num*/) {}
    virtual void RemoveBuffShow(int /*ID*/) {}
    virtual void AddPassSkillShow(const std::string & /*iconName*/, int /*skillID*/) {}
    virtual void RemovePassSkillShow(const std::string & /*iconName*/) {}
    virtual void ClearBuff() {}

    // Heroes
    virtual void UpdateRolesBlood(int /*slot*/, float /*current*/, float /*maximum*/) {}
    virtual void SetRoleHead(int /*roleId*/, const std::string & /*head*/) {}
    virtual void RefreshRoleInfo(int /*slot*/) {}
    virtual void OpenHeroCDMask(int /*slot*/, float /*seconds*/) {}
    virtual void closeMask() {}
    virtual void OpenDisorderlyShow() {} // pauses, and then calls PlayerManager::CreatRandomRole

    // Bosses and opponents
    virtual void OpenBossBlood(int /*bossId*/) {}
    virtual void UpdateBossBoold(float /*current*/, float /*maximum*/, int /*bossId*/) {}
    virtual void CloseBossBlood(int /*bossId*/) {}
    virtual void OpenBossShow(const std::string & /*name*/) {}
    virtual void CloseBossShow() {}
    virtual void UpdateEnemysBlood(int /*slot*/, float /*current*/, float /*maximum*/) {}
    virtual void showOpponentHead(int /*slot*/, const std::string & /*head*/) {}
    // Their end sets the game running; without a window that is at once.
    virtual void OpenPVPCountDown();
    virtual void OpenMultiPVPCountDown();

    // Counts and effects
    virtual void UpdateCombo(int /*num*/) {}
    virtual void CloseCombo() {}
    virtual void UpdateGuardTimeCD(float /*seconds*/) {}
    virtual void UpdateGuardGold(int /*amount*/) {}
    virtual void ShowGetItem(int /*itemID*/, int /*quality*/) {}
    virtual void OpenOrin() {}
    virtual void CloseOrin() {}
    virtual void OpenTransModelEffect(int /*id*/) {}

    // The first fight's lessons
    virtual void CtrlSkillUI(int /*id*/) {}
    virtual void OpenDialogue(bool /*isOpen*/) {}
    virtual void OpenEffect(bool /*isOpen*/, int /*id*/) {}
    virtual void SkipTutorial() {}
};

BattleHud &hud();
