// The small windows around the arenas, in which the player only looks.
#pragma once
#include "ui/kit/fwd.h"
#include "ui/pvp/pvp_args.h"
#include "windows/base_panel.h"

class PVPReadyFightClass;
class RankInfo;

// The ten best duellists with their teams.
class PVPFamousManager final : public BasePanel<PVPFamousManager> {
public:
    std::vector<Ref<ModelStand>> podium;
    Ref<CellList> FamousInfo;
    FIELDS(podium, FamousInfo)

    void _OnEnable() override;
    void BtnOfFamousPlayerBox(int i);
    OPERATIONS(BtnOfFamousPlayerBox)

private:
    void DealServerRankList(const std::string &reply);
    void InitPlayerListInfo();

    std::vector<UserData> userInfo;
};

// The card of a duellist.
class PVPPlayerInfoManager final : public BasePanel<PVPPlayerInfoManager>, public PlayerCardArgs {
public:
    Ref<PVPReadyFightClass> player;
    Ref<RankInfo> rankInfo;
    FIELDS(player, rankInfo)

    void _OnEnable() override;
};

// The card of a player in the arena of three.
class MultiPVPPlayerInfoManager final : public BasePanel<MultiPVPPlayerInfoManager>, public PlayerCardArgs {
public:
    Ref<PVPReadyFightClass> player;
    Ref<Image> RankSign;
    Ref<FactLine> Rank, Score;
    FIELDS(player, RankSign, Rank, Score)

    void _OnEnable() override;
};

// What the grades are, and which is the player's.
class PVPRankStepTipsManager final : public BasePanel<PVPRankStepTipsManager> {
public:
    std::vector<Ref<Object>> grades;
    FIELDS(grades)

    void _OnEnable() override;
};

// The diamonds for a season, by grade and rank.
class PVPRewardManager final : public BasePanel<PVPRewardManager> {
public:
    Ref<Tabs> BtnRankGrade;
    Ref<CellList> RankReward;
    Ref<ModelStand> leader; // with the grade's badge
    Ref<Image> sign;
    Ref<Text> rankRulerTip;
    FIELDS(BtnRankGrade, RankReward, leader, sign, rankRulerTip)

    void _OnEnable() override;
    void BtnOfSelectGrade(int id);
    OPERATIONS(BtnOfSelectGrade)
};

// Advertises the weekend's honour rounds.
class HonourBattleWindow final : public BasePanel<HonourBattleWindow> {
public:
    Ref<CellList> goodsTip;
    FIELDS(goodsTip)

    void _OnEnable() override;
    void BtnOfNextPage() { HidePanelSelf(); }
    void BtnOfToMultiPvp();
    OPERATIONS(BtnOfNextPage, BtnOfToMultiPvp)
};
