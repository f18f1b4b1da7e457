#pragma once
#include "ui/kit/fwd.h"
#include "ui/pvp/pvp_args.h"
#include "windows/base_panel.h"
#include "windows/lasting.h"

class PlayerHead;
class PVPPlayerInfo;
class PVPReadyFightClass;

// The six rankings, two under each banner, and the daily salute to their best. Opened from the main menu.
class RankPanelManager final : public BasePanel<RankPanelManager> {
public:
    Ref<Tabs> leftBannerButton, types;
    Ref<CellList> rankInfoParent;
    Ref<PVPPlayerInfo> myInfo;
    Ref<PlayerHead> firstHead;
    Ref<ModelStand> theFirst;
    Ref<Text> firstName, firstScore, scoreName;
    Ref<Object> mobaiButton, mobaiMask;
    Ref<Cost> mobaiGold;
    FIELDS(leftBannerButton, types, rankInfoParent, myInfo, firstHead, theFirst, firstName, firstScore,
           scoreName, mobaiButton, mobaiMask, mobaiGold)

    void _OnEnable() override;
    void BtnOfSelectBanner(int id);
    void BtnOfSlectRankType(int id);
    void BtnWatchUserInfo(int a);
    void BtnOfMOBAI();
    OPERATIONS(BtnOfSelectBanner, BtnOfSlectRankType, BtnWatchUserInfo, BtnOfMOBAI)

private:
    RANK_TYPE rankType() const;
    const ServerRankData &serverData() const; // empty until it has come
    void DealServerData(RANK_TYPE type, const std::string &reply);
    void refresh();
    void showDots();
    void showRow(PVPPlayerInfo &row, const UserData &user, int rank) const;

    using Fetched = std::map<RANK_TYPE, ServerRankData>;
    Fetched &fetched = lasting<Fetched>("RankPanel.fetched"); // each once
};

// The card of a player in a ranking.
class RankPlayerInfo final : public BasePanel<RankPlayerInfo>, public PlayerCardArgs {
public:
    Ref<PVPReadyFightClass> player;
    Ref<Image> rankImage;
    Ref<Text> rankType;
    Ref<FactLine> totalNum;
    FIELDS(player, rankImage, rankType, totalNum)

    void _OnEnable() override;
};
