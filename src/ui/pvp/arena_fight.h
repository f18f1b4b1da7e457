// What the arena shows in the scene of a fight: the opening of a team fight, and the end of both kinds.
#pragma once
#include "inventory/stages/fight_state.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

class PlayerHead;

// Both players and their heroes, until all stand ready.
class MultiPvpShowInfo final : public Component {
public:
    struct Side {
        Ref<CellList> Heroes;
        Ref<PlayerHead> Head;
        Ref<Text> Name, Power;
        FIELDS(Heroes, Head, Name, Power)

        void show(const std::vector<std::shared_ptr<HeroData>> &team);
    };
    Side Mine, Theirs;
    FIELDS(Mine, Theirs)

    void shown() override;
};

// Then this counts down, and lets the HUD start the fight.
class MultiPvpTimedown final : public Component {
public:
    std::vector<Ref<Object>> Nums;
    std::vector<Call> onStart;
    FIELDS(Nums, onStart)

    void shown() override { start(countDown()); }
    void ShowNum(int i);
    void GameStart();

private:
    Routine countDown();
};

// Shows the points that a duel has brought, or the health that a trio has left.
class PVPEndPanelManager final : public BasePanel<PVPEndPanelManager>, public ArenaResultState {
public:
    Ref<Object> WinTitle, LoseTitle, PVPUI, MultiPVPUI, comfort;
    Ref<ModelStand> leader;
    std::vector<Ref<ModelStand>> crew; // who fought beside him
    Ref<Text> TotalScore, GetScore;    // the points now, and what the duel has changed
    Ref<Image> grade;
    Ref<FactLine> WinningStreakScore;
    Ref<CellList> roles;
    FIELDS(WinTitle, LoseTitle, PVPUI, MultiPVPUI, comfort, leader, crew, GetScore, grade, TotalScore,
           WinningStreakScore, roles)

    void _OnEnable() override;
    void BtnExit();
    OPERATIONS(BtnExit)

private:
    void refresh();
    void showLeader();
    void showPoints();
    void showSurvivors();
};
