// Cards: of the union, of the player in it, of who wants its presidency, and of anybody in the chat.
#include "data/clock/time_data_manager.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/union.h"
#include "engine/text/amounts.h"
#include "framework/text/times.h"
#include "inventory/item_data_manager.h"
#include "shell/hub/displays.h"
#include "ui/pvp/player_views.h"
#include "ui/union/chat_info_args.h"
#include "ui/union/union_window.h"
#include <algorithm>

class GameUnionInfoWindow final : public unions::Window<GameUnionInfoWindow> {
public:
    Ref<Image> icon;
    Ref<ItemCell> president;
    Ref<FactLine> UnionNameTxt, UnionIdTxt, UnionLevelTxt, UnionNumTxt, UnionRoleNameTxt,
        UnionTotalContributionTxt, UnionMoneyTxt;
    FIELDS(icon, president, UnionNameTxt, UnionIdTxt, UnionLevelTxt, UnionNumTxt, UnionRoleNameTxt,
           UnionTotalContributionTxt, UnionMoneyTxt)

    void _OnEnable() override
    {
        whileShown(changed, [this] { refresh(); }); // it may be opened before the service has answered
        refresh();
    }
    void BtnOfMemberList() { ShowPanel(PanelName::UnionMembersManager_Window); }
    OPERATIONS(BtnOfMemberList)

private:
    void refresh()
    {
        if (!unionInfo)
            return;
        unions::sewOn(*icon, unionInfo->icon);
        UnionNameTxt->set(unionInfo->name);
        UnionIdTxt->set(unionInfo->id);
        UnionLevelTxt->set(unionInfo->level);
        UnionNumTxt->set(toText(unionInfo->current_count) + '/' + toText(unionInfo->total_count));
        UnionRoleNameTxt->set(unionInfo->role_name);
        UnionTotalContributionTxt->set(unionInfo->contribution);
        UnionMoneyTxt->set(unionInfo->money);
        const auto leaders = FindUnionMemberByPos(unions::President, MembersList);
        unions::showFace(*president, leaders.empty() ? unionInfo->ownerId : leaders.front().uid);
    }
};
WINDOW(GameUnionInfoWindow, GameUnionInfo_Window)

class UnionPersonalInfoWindow final : public unions::Window<UnionPersonalInfoWindow> {
public:
    Ref<Text> UnionPost, Leveltxt, nextRank;
    Ref<Image> badge;
    Ref<ProgressBar> toNextRank;
    Ref<FactLine> Moneytxt, MonthyContributeTxt, totalContributionTxt;
    Ref<ModelStand> leader;
    FIELDS(UnionPost, Leveltxt, nextRank, badge, toNextRank, Moneytxt, MonthyContributeTxt,
           totalContributionTxt, leader)

    void _OnEnable() override
    {
        leader->show(unions::modelOf(unions::leaderOf(unions::ownUid())));
        whileShown(changed, [this] { refresh(); });
        refresh();
    }

private:
    void refresh()
    {
        constexpr int unionCoin = 87;
        Moneytxt->set(ItemDataManager::Instance().getItemAmount(unionCoin));
        const auto player = own();
        if (!player)
            return;
        UnionPost->set(getUnionPositionByID(player->post));
        ShowUnionLevel(*player);
        MonthyContributeTxt->set(player->week_contribution);
        totalContributionTxt->set(player->contribution);
    }

    void ShowUnionLevel(const UnionMemberInfo &player)
    {
        Leveltxt->set(titleOf(player));
        const int contribution = player.contribution;
        const auto &ranks = DataManager::GropPrefixs;
        const int rank = GetMyLevelByContribution(contribution);
        const bool isHighest = size_t(rank) >= ranks.size();
        badge->setSprite("union_rank_" + toText(std::max(rank, 1)));
        toNextRank->object().setActive(!isHighest);
        nextRank->object().setActive(!isHighest);
        if (isHighest)
            return;
        toNextRank->showPart(float(contribution) / float(ranks[size_t(rank)]->contribution));
        nextRank->set(text("union_to_next", GetPrefixByLevel(rank + 1, PrefixList),
                           amountText(ranks[size_t(rank)]->contribution - contribution)));
    }
};
WINDOW(UnionPersonalInfoWindow, UnionPersonalInfo_Window)

// Applies for a presidency that has been left vacant. An application stands for 48 hours.
class ApplyChairmanWindow final : public unions::Window<ApplyChairmanWindow> {
public:
    Ref<ItemCell> face;
    Ref<FactLine> NameTxt, ContributionTxt, CutDownTxt;
    Ref<Text> unionName;
    Ref<ModelStand> heir; // the player, at the wheel
    FIELDS(face, NameTxt, ContributionTxt, CutDownTxt, unionName, heir)

    void _OnEnable() override
    {
        endTime = {};
        unionName->set(unionInfo ? unionInfo->name : "");
        heir->show(unions::modelOf(unions::leaderOf(unions::ownUid())));
        for (const Ref<FactLine> &fact : {NameTxt, ContributionTxt, CutDownTxt})
            fact->set("–");
        face->showEmpty("mark-plus");
        fetchApplicant();
    }
    void frame() override
    {
        if (!endTime.isSet())
            return;
        const TimeSpan left = endTime - TimeDataManager::NowTime();
        CutDownTxt->set(timeText(std::max<int64_t>(left.total, 0)));
    }

    void BtnOfApplyChirman()
    {
        confirm("union_presidency_sure", answer([this] {
                    UnionManager::ApplyUnionPost(MyUnionID,
                                                 hear<URLbackInfo>([this](const URLbackInfo &reply) {
                                                     if (reply.isGoodOrTold())
                                                         fetchApplicant();
                                                 }));
                }));
    }
    OPERATIONS(BtnOfApplyChirman)

private:
    void fetchApplicant()
    {
        UnionManager::GetApplyPerInfo(
            MyUnionID, hear<UnionerApply>([this](const UnionerApply &applicant) {
                if (!applicant.isGood())
                    return;
                NameTxt->set(applicant.name.empty() ? applicant.uid : applicant.name);
                unions::showFace(*face, applicant.uid);
                ContributionTxt->set(applicant.contribution);
                CutDownTxt->set("48:00:00");
                const DateTime end = DateTime::parse(applicant.time).value_or(DateTime()).addDays(2);
                endTime = TimeDataManager::NowTime() < end ? end : DateTime();
            }));
    }

    DateTime endTime;
};
WINDOW(ApplyChairmanWindow, ApplyChairman_Window)

// A player who spoke in the chat, with their line-up and their likes.
class ChatInfoWindow final : public unions::Window<ChatInfoWindow>, public ChatInfoArgs {
public:
    Ref<PlayerHead> head;
    Ref<ModelStand> leader;
    Ref<FactLine> nickname, unionId, id, fight, rank;
    Ref<Text> likeNum;
    Ref<CellList> heads;
    FIELDS(head, leader, nickname, unionId, id, fight, rank, likeNum, heads)

    void _OnEnable() override
    {
        if (InfoUid.empty())
            return;
        UnionManager::GetChatInfo(InfoUid,
                                  hear<ChatInfo>([this](const ChatInfo &card) { GetInfoSuc(card); }));
    }

    void AddLike()
    {
        UnionManager::AddLike(InfoUid, hear<LikeInfo>([this](const LikeInfo &reply) { LikeSuc(reply); }));
    }
    OPERATIONS(AddLike)

private:
    void GetInfoSuc(const ChatInfo &card)
    {
        if (card.isGoodOrTold())
            FillData(card);
    }

    void LikeSuc(const LikeInfo &reply)
    {
        if (reply.isGoodOrTold())
            likeNum->set(reply.num);
    }

    static std::string getRank(int tier)
    {
        return tier >= 0 && tier <= 4 ? HubDisplays::RankDescrib(tier) : text("union_unknown");
    }

    void FillData(const ChatInfo &card)
    {
        head->show(card.icon, card.vipLevel);
        leader->show(card.tids.empty() ? nullptr : unions::modelOf(card.tids[0]));
        nickname->set(card.name);
        id->set(card.uid);
        unionId->set(card.allianceName);
        fight->set(card.fight);
        rank->set(getRank(card.rank));
        likeNum->set(card.likeNum);
        const size_t count = std::min({card.tids.size(), card.lvs.size(), card.sts.size(), size_t(3)});
        heads->fill<ItemCell>(count, [&](ItemCell &cell, int place) {
            const auto i = size_t(place);
            if (!DataManager::Roles.contains(card.tids[i]))
                return cell.showEmpty();
            const int stars = std::clamp(card.sts[i], 0, 6);
            cell.show({.icon = HubDisplays::GetSprite(card.tids[i]),
                       .quality = std::max(stars, 1),
                       .stars = stars,
                       .level = text("union_card_level", card.lvs[i])});
        });
    }
};
WINDOW(ChatInfoWindow, ChatInfo_Window)
