#pragma once
#include "engine/tween/tween.h"
#include "features/stages/team_rules.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

class HeroPicker;

// Shows how a hero is dragged into the line-up, until the player has filled the place `EndPos`. A tutorial
// switches it on.
class TeamGuide final : public Component {
public:
    int EndPos = 1;
    std::string teachExit;   // the tutorial that follows it
    Ref<Object> Mask, Mask2; // what is said before and during the drag
    Ref<Object> Finger;
    FIELDS(EndPos, teachExit, Mask, Mask2, Finger)

    void created() override;
    void shown() override;
    void hidden() override;

private:
    Routine demonstrate();
    void DragFinsh(int from, int to);
    void complete();

    // Its window's. The golden way out is away meanwhile, since the lesson would only begin again.
    Ref<HeroPicker> picker;
    Ref<Object> Ready;
};

// The line-up: its three heroes on their stands, and all heroes of the game below them. Opened by the main
// menu and by the stage entry window.
class TeamPanelManager final : public BasePanel<TeamPanelManager>, public TeamRules {
public:
    Ref<HeroPicker> picker;
    Ref<RollingNumber> totalPower;
    Ref<Object> RoleShow, Models, Triangle, ADShow, Ready, GuideTeach1, GuideTeach2;
    float OffsetOfDown = 0; // by which the roster folds away
    FIELDS(picker, totalPower, RoleShow, Models, Triangle, ADShow, Ready, GuideTeach1, GuideTeach2,
           OffsetOfDown)

    void _OnEnable() override;
    void _OnDisable() override;
    void frame() override;
    void SetRedPoint() override;

    void BtnModelEnterHerosPanel(int slot);
    void ClickModel() { BaseDebug("进入角色展示"); }
    void BtnOfHerosMap();
    void BtnOfHideRolesInfo();
    void TransCamera(bool near);
    void BtnofAd();
    void GetTextHeroList(); // spare: for developers
    OPERATIONS(BtnModelEnterHerosPanel, ClickModel, BtnOfHerosMap, BtnOfHideRolesInfo, TransCamera, BtnofAd,
               GetTextHeroList)

private:
    void refresh();
    void UpdateTotalPower();
    void BtnOfRolesInfoCard(const Hero &hero);
    void showWayTo(const Hero &hero); // one that the player does not have

    bool Down = true; // the roster is unfolded
    Tween folding;
};
