// The stages of Forlan's and of Pellan's legend: a list, and a window before the fight.
#pragma once
#include "features/legends/legends.h"
#include "ui/kit/fwd.h"
#include "windows/panel.h"

class GoldButton;

// One stage in the list. It has no logic of its own: LegendStageList::_OnEnable fills every part,
// and does so again for each refresh.
class LegendStageCard final : public Component {
public:
    Ref<ModelStand> showImage;
    Ref<Text> title, describ, invites;
    Ref<CellList> finds;
    Ref<FactLine> power;
    // Shown as long as a mission before this stage is unfinished.
    Ref<Object> lock;
    // Its rank follows the stage: short when locked, best for the recommended one, enough for the
    // rest.
    Ref<GoldButton> enter;
    FIELDS(showImage, title, describ, invites, finds, power, lock, enter)
};

// The list for either legend. A subclass adds nothing but its stages and the window that a tap
// opens.
class LegendStageList : public Panel {
public:
    void _OnEnable() override;

    // Expects the position in stages.mapId, not the map's id.
    void BtnOfSelectLevel(int index);
    OPERATIONS(BtnOfSelectLevel)

    struct View {
        Ref<CellList> cards;
        Ref<Text> remainNumText;
        FIELDS(cards, remainNumText)
    } view;
    FIELDS(view)

protected:
    // Keeps a reference, so the stages must outlive the panel.
    LegendStageList(LegendStages &stages, PanelName ready) : stages(stages), ready(ready) {}

private:
    // Not const, since a tap writes the chosen index here for the ready window.
    LegendStages &stages;
    const PanelName ready;
};

// The chosen stage, and the line-up that will fight it. Forlan's also has the day's box.
class LegendReadyWindow : public Panel {
public:
    void _OnEnable() override;

    void BtnOfSwapBox(int i); // 0: the stage, 1: the day's box
    // Refuses with a toast when no wins are left or the line-up is empty.
    void BtnOfFight();
    void BtnOfSelectHero() { ShowPanel(PanelName::TeamPanel); }
    void BtnOfGetFirstAward();
    OPERATIONS(BtnOfSwapBox, BtnOfFight, BtnOfSelectHero, BtnOfGetFirstAward)

    struct View {
        Ref<ModelStand> missionShow;
        Ref<Text> missionName, missionDescrib, remainNumText, awardTip;
        Ref<CellList> awardIcon, fightRole;
        Ref<ItemCell> firstIcon;
        Ref<FactLine> ownPower, stagePower;
        Ref<Tabs> selectBox;
        Ref<Object> missionInfo, completeAward, awardButton, tooWeak, giver, Start;
        FIELDS(missionShow, missionName, missionDescrib, remainNumText, awardTip, awardIcon, fightRole,
               firstIcon, ownPower, stagePower, selectBox, missionInfo, completeAward, awardButton, tooWeak,
               giver, Start)
    } view;
    FIELDS(view)

protected:
    // Const here: this window reads the choice and never makes one. A stage must have been chosen
    // in the list before it opens.
    explicit LegendReadyWindow(const LegendStages &stages) : stages(stages) {}

private:
    void RefreshUI();

    const LegendStages &stages;
};

class ForlanLegendFightPanel final : public LegendStageList {
public:
    // The list and ForlanReadyFightPanel have to share this one object. With two different ones
    // the tapped index would not reach the window before the fight.
    ForlanLegendFightPanel() : LegendStageList(LegendStages::forlan, PanelName::ForlanReadyFightPanel) {}
};

class PellanLegendFightPanel final : public LegendStageList {
public:
    PellanLegendFightPanel() : LegendStageList(LegendStages::pellan, PanelName::PellanReadyFightPanel) {}
};

class ForlanReadyFightPanel final : public LegendReadyWindow {
public:
    ForlanReadyFightPanel() : LegendReadyWindow(LegendStages::forlan) {}
};

class PellanReadyFightPanel final : public LegendReadyWindow {
public:
    // The same object as in PellanLegendFightPanel, for the same reason. Its levelType also keeps
    // the tabs of the day's box hidden.
    PellanReadyFightPanel() : LegendReadyWindow(LegendStages::pellan) {}
};
