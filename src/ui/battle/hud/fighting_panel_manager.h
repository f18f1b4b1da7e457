#pragma once
#include "combat/ports/battle_hud.h"
#include "framework/core/back_hold.h"
#include "framework/core/enums.h"
#include "ui/battle/hud/hud_cells.h"
#include "windows/base_panel.h"

// The HUD of a fight: the player steers with it, and the fight shows on it how things stand. The hub makes a
// new one for each fight and shows it when the loading page goes.
class FightingPanelManager final : public BasePanel<FightingPanelManager>, public BattleHud {
public:
    std::vector<std::shared_ptr<HeroData>> FightRole; // the line-up without its empty places
    int currentID = 0;                                // the one of them in control
    bool isAutomatic = false;

    // --- Set-up: set_up.cpp, with the table of what differs by game type

    void _Awake() override;
    void _OnDisable() override;
    void frame() override;
    void SetSceneInfo();
    void openHud() override;
    void hideHud() override { HidePanelSelf(); }
    void fadeControls() override;

    void OpenPVPCountDown() override;
    void EndPVPCountDown();
    void OpenMultiPVPCountDown() override;
    void EndMultiPVPCountDown();

    // --- What the player presses: controls.cpp

    void BtnOfAutoAttack();
    void UpdateAutoFightTip();
    void BtnOfChangeControl(bool beClick);
    void SwitchRole(int id);
    void ShowPause();
    void BtnOfExit();
    void TeachSkill1();                                                    // spare
    void OpenGameobject(Ref<Object> object) { object->setActive(true); }   // spare
    void CloseGameobject(Ref<Object> object) { object->setActive(false); } // spare
    void TestSucc();                                                       // spare
    void TestFail();                                                       // spare
    void BtnOfOpenEnemyAttack();                                           // spare

    // --- Skills and buffs: skills.cpp

    void SwitchSkillIcon(int id);
    void changeModel() override;
    void ChangeSkillIcon(int index, int skillId) override;
    void OpenSkillId(int index) override { slot(index).Self->setActive(true); }
    void CloseSkillId(int index) override { slot(index).Self->setActive(false); }
    void OpenSkill5() override { OpenSkillId(4); }
    void CloseSkill5() override { CloseSkillId(4); }
    void showAttackButton(bool shown) override { AttackButton->setActive(shown); }
    void CtrlSkillUI(int id) override;
    void ResetSkillUI() override;
    void OpenCDMask(int SkillId, float CDTime) override;
    void UpdateCDMask(int SkillId, float CDTime) override;
    void CloseCDMask(int SkillId) override;
    void OpenCDBlue(int index) override;
    void UpdateCDBlue(int index, float rate) override;
    void CloseCDBlue(int index) override;
    void OpenSilenceMask(bool isOpen) override;
    bool SkillTipActive() override { return swapSkillTip->isActive(); }
    void CloseSKillTip() override { swapSkillTip->setActive(false); }
    void ShowTankUI() override { TankUI->setActive(true); }
    void CloseTankUI() override { TankUI->setActive(false); }
    void showRobotTime(float partLeft) override;
    void OpenOrin() override { OrinBackground->setActive(true); }
    void CloseOrin() override { OrinBackground->setActive(false); }
    void OpenTransModelEffect(int id) override;
    void SetQTEPosition(Vec3 vec);               // spare: shows the hint of a quick press there
    void CloseQTE() { QTEUI->setActive(false); } // spare

    void AddBuffShow(int ID, float CD, int num) override;
    void UpdateBuffCD(int ID, float totalCD, float CD, int num) override;
    void RemoveBuffShow(int ID) override;
    void AddPassSkillShow(const std::string &buffName, int skillID) override;
    void RemovePassSkillShow(const std::string &BuffName) override;
    void ClearBuff() override;

    // --- Heroes, opponents and bosses: fighters.cpp

    void UpdateRolesBlood(int id, float CurrBoold, float TotalBlood) override;
    void SetRoleHead(int roldId, const std::string &head) override;
    void RefreshRoleInfo(int id) override;
    void OpenHeroCDMask(int id, float CD) override;
    void closeMask() override;
    void OpenSwapTip() { SwapTip->setActive(true); }
    void OpenDisorderlyShow() override;
    void CloseDisorderlyShow();
    void UpdateEnemysBlood(int id, float CurrBoold, float TotalBlood) override;
    void showOpponentHead(int id, const std::string &head) override;

    void OpenBossBlood(int bossId) override;
    void UpdateBossBoold(float CurrentBoold, float TotalBoold, int bossId) override;
    void CloseBossBlood(int bossId) override;
    void OpenBossShow(const std::string &name) override;
    void CloseBossShow() override;

    // --- Combo, loot and the guard's numbers: counters.cpp

    void OpenCombo() { ComboFace->setActive(true); }
    void UpdateCombo(int num) override;
    void CloseCombo() override { ComboFace->setActive(false); }
    void ShowGetItem(int itemID, int Quality) override;
    static bool IsHaveItem(int Id, int Quality, int &Index); // spare: among what was picked up
    void ShowGuardItems(int ID, int Num);
    void UpdateGuardGold(int num) override;
    void UpdateGuardTimeCD(float t) override;
    void UpdateGold(int gold);

    // --- The first fight: lessons.cpp

    static inline int CurrentDialogueID = 0; // the next of the guide's lines
    void InitTutorial();
    void SkipTutorial() override;
    void OpenTips(bool isOpen) { TipsBox->setActive(isOpen); }
    void OpenDialogue(bool isOpen) override;
    void OpenEffect(bool isOpen, int ID) override;
    void CtrlOpenJoystick(bool isOpen) { BtnJoystick->setActive(isOpen); }

    std::vector<Ref<Object>> controls;
    Ref<Object> FightUI, Caption, BtnSetting, BtnJoystick, BtnToJoystickON, BtnToClickON, AttackButton;
    Ref<Object> BtnAutoFight, autoFightTip, autoSign, SwapTip, swapSkillTip, swapKey, autoKey;
    Ref<Text> SceneName, Gold;
    std::vector<Ref<Object>> HeroInfoBox, modelEffects;
    std::vector<_HeroInfo> HeroInfo, PVPEnemyInfo;
    std::vector<_SkillInfo> SkillInfo;
    std::vector<BossBar> bossBars;
    Ref<Object> BuffParent, BuffCell_buff, BuffCell_skill, TankUI, QTEUI, OrinBackground;
    Ref<Object> BossShow, DisorderlyUI, ComboFace, TestMode, GuardUI;
    Ref<Text> BossShowName, BossShowTitle, DisorderlyRoleName, ComboNum, GuardGoldValue, GuardTimeCD,
        DialogueText;
    Ref<Image> robotTimeImage, DisorderlyRoleHead;
    Ref<ItemCell> GetItemParent;
    Ref<CellList> GuardGoods;
    Ref<Object> PVPUI, oldCoutdonw, MultiPVPUI, MultiPvpTime, vs;
    Ref<Object> TutorialParent, TipsBox, DialogueBox, AttackEffect, Skill1Effect, Skill5Effect,
        JoystickEffect;

    FIELDS(controls, FightUI, Caption, BtnSetting, BtnJoystick, BtnToJoystickON, BtnToClickON, AttackButton,
           BtnAutoFight, autoFightTip, autoSign, SwapTip, swapSkillTip, swapKey, autoKey, SceneName, Gold,
           HeroInfoBox, modelEffects, HeroInfo, PVPEnemyInfo, SkillInfo, bossBars, BuffParent, BuffCell_buff,
           BuffCell_skill, TankUI, QTEUI, OrinBackground, BossShow, DisorderlyUI, ComboFace, TestMode,
           GuardUI, BossShowName, BossShowTitle, DisorderlyRoleName, ComboNum, GuardGoldValue, GuardTimeCD,
           DialogueText, robotTimeImage, DisorderlyRoleHead, GetItemParent, GuardGoods, PVPUI, oldCoutdonw,
           MultiPVPUI, MultiPvpTime, vs, TutorialParent, TipsBox, DialogueBox, AttackEffect, Skill1Effect,
           Skill5Effect, JoystickEffect, currentID, isAutomatic)
    OPERATIONS(BtnOfAutoAttack, BtnOfChangeControl, SwitchRole, ShowPause, BtnOfExit, TeachSkill1,
               OpenGameobject, CloseGameobject, TestSucc, TestFail, BtnOfOpenEnemyAttack, EndPVPCountDown,
               EndMultiPVPCountDown, CloseDisorderlyShow)

private:
    static constexpr const char *heroesSwapped = "heroesSwapped"; // by the player, once at least
    static constexpr int duelBuff = 170;                          // lies on all heroes of a duel
    static constexpr float noCountdown = -100;                    // for a buff without an end

    struct Layout;
    static const Layout &layoutOf(GameType type);
    void beginStage();
    void offerTrial(); // of a hero or a skin
    void beginTutorial();
    void beginSkillShow();
    void beginDuel();
    void beginTeamFight();
    void beginGuard();
    void takeLineUp();
    void showOpponents();

    void InitAutoAttack();
    void setAutomatic(bool on);
    std::optional<int> nextHero() const; // who would come in by the key
    void followKeys();

    _SkillInfo &slot(int index) { return SkillInfo.at(size_t(index)); }
    _SkillInfo *slotOfSkill(int skillId);
    void showSkills(const HeroData &hero);
    _BuffInfo makeBuffIcon(const std::string &iconName);
    const BossBar *barOf(int bossId) const;

    bool canAutoAttack = false; // the saved choice waits for a hero
    bool offersTrial = false;   // when the hero has made its entrance
    bool offersControls = true; // the player may choose between stick and taps
    BackHold introduction;      // of a boss
    TimeHold countdown;         // before a duel
    bool isTutorialOver = false;
    std::vector<int> bossSlider; // who has which bar; 0: nobody
    std::vector<_BuffInfo> BuffInfo, BuffInfo2;
    std::vector<GoodsInfo> guardItems;
};
