#pragma once
#include "engine/ui/sprite.h"
#include "features/legends/kavro.h"
#include "features/modes/common/mode_team.h"
#include "ui/heroes/hero_args.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

class Animator;
class GoldButton;
class HeroPicker;

// Kavro with his five forms, and the ways to his levels and to Narvok.
class KavRoMainPanelManager final : public BasePanel<KavRoMainPanelManager>, public KavRoForms {
public:
    static constexpr const char *SAVE_TEACH = "ag45h680ixd8t3050ay7qi819";

    void _OnEnable() override;

    void BtnOfTeach();
    void BtnOfKavroOrigin();
    void BtnOfDrakBlade();
    void BtnOfChallenge();
    void BtnOfToKavRoCompound(int form);
    void BtnOfKavRoCompoundTips(); // he has to grow first
    OPERATIONS(BtnOfTeach, BtnOfKavroOrigin, BtnOfDrakBlade, BtnOfChallenge, BtnOfToKavRoCompound,
               BtnOfKavRoCompoundTips)

    Ref<ModelStand> stand;
    Ref<Stars> stars;
    Ref<CellList> forms;
    Ref<Object> redPoint, challengeMask, Challenge;
    FIELDS(stand, stars, forms, redPoint, challengeMask, Challenge)
};

// One form: who lends it their power, what it costs, and what it can do.
class KavRoCompoundManager final : public BasePanel<KavRoCompoundManager>,
                                   public KavRoForms,
                                   public KavRoCompoundArgs {
public:
    void _OnEnable() override;

    void BtnOfCompound();
    void PointDownShowSkillInfo(int index);
    void BtnOfAddDebris(); // spare
    OPERATIONS(BtnOfCompound, PointDownShowSkillInfo, BtnOfAddDebris)
    void CloseAnim();

    Ref<ModelStand> modelLParent, modelRParent, stand;
    Ref<Text> formName, SkillDec;
    Ref<CellList> materials, skills;
    Ref<Object> notGetParent, gotParent, animatorPanelParent, Compound;
    FIELDS(modelLParent, modelRParent, stand, formName, SkillDec, materials, skills, notGetParent, gotParent,
           animatorPanelParent, Compound)

private:
    void RefreshUI();

    int toldSkill = 0;
};

// Beside the FusionShow of a form's page: the two who lend their power meet, and a ring opens on the new
// form.
class KavRoCompoundAnimManager final : public Component {
public:
    Ref<ModelStand> leftHero, rightHero, newForm;
    Ref<Text> formName;
    Ref<Animator> ringAnima;
    Sprite sign; // of this form, all around the ring
    std::vector<Ref<Image>> signs;
    FIELDS(leftHero, rightHero, newForm, formName, ringAnima, sign, signs)

    void play(int form);
    void OpenRingAnima();
    void OnAnimaEnd();
    OPERATIONS(OpenRingAnima, OnAnimaEnd)
};

class KavRoLevelInfo final : public Component {
public:
    Ref<ModelStand> boss;
    Ref<Text> level, foe, remainNum;
    Ref<Cost> output;
    Ref<Object> lockImage;
    FIELDS(boss, level, foe, remainNum, output, lockImage)
};

// His five levels. A press selects one, a second press enters it.
class KavRoLevelSelectManager final : public BasePanel<KavRoLevelSelectManager>, public KavRoTries {
public:
    void _OnEnable() override;

    void BtnOfSelect(int level);
    void BtnOfEnter() { BtnOfSelect(selectId); }
    void BtnOfReduceReaminNum() { OnSuccess(), refresh(); } // spare
    OPERATIONS(BtnOfSelect, BtnOfEnter, BtnOfReduceReaminNum)

    Ref<CellList> levelInfo;
    FIELDS(levelInfo)

private:
    void refresh();
};

// Up to three heroes for the selected level. Fewer leave more for the day's other tries.
class KavRoEnterLevelPanel final : public BasePanel<KavRoEnterLevelPanel>, public KavRoUsedHeroes {
public:
    void _OnEnable() override;

    void BtnOfFight();
    OPERATIONS(BtnOfFight)

    Ref<HeroPicker> picker;
    Ref<ModelStand> foe;
    Ref<Text> levelName, remainNum;
    Ref<CellList> dropItems;
    Ref<Cost> output, price;
    Ref<FactLine> teamPower, advised;
    Ref<GoldButton> Start;
    FIELDS(picker, foe, levelName, remainNum, dropItems, output, price, teamPower, advised, Start)

private:
    void refresh();

    ModeTeam beselectRoleList;
};
