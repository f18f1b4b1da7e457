#include "ui/pvp/rank_windows.h"
#include "data/clock/time_data_manager.h"
#include "data/tables/rows/heroes.h"
#include "features/pvp/rankings.h"
#include "inventory/grants/gains.h"
#include "inventory/heroes/rows.h"
#include "shell/hub/displays.h"
#include "ui/kit/kit.h"
#include "ui/pvp/player_views.h"

WINDOW(RankPanelManager, RankManagerPanel_Window)
WINDOW(RankPlayerInfo, RankPlayerInfo_Window)

namespace {
struct RankingWords {
    const char *title, *label, *total;
};

const RankingWords &wordsOf(RANK_TYPE type)
{
    static constexpr RankingWords words[pvp::rankTypes] = {
        {"rvo_53", "rvo_54", "rvo_78"}, {"rvo_55", "rvo_56", "rvo_79"}, {"rvo_58", nullptr, "rvo_72"},
        {"rvo_59", "rvo_60", "rvo_73"}, {"rvo_57", "rvo_57", "rvo_62"}, {"rvo_61", "rvo_62", "rvo_76"}};
    return words[int(type) - 1];
}

RANK_TYPE rankingAt(int banner, int tab)
{
    constexpr RANK_TYPE firstOfBanner[] = {RANK_TYPE::pvp_1v1, RANK_TYPE::fighting_power,
                                           RANK_TYPE::diamond_sum};
    return RANK_TYPE(int(firstOfBanner[banner]) + tab);
}

std::string listedScore(RANK_TYPE type, int score)
{
    return toText(type == RANK_TYPE::pvp_1v1 ? pvp::points(score) : score);
}
} // namespace

RANK_TYPE RankPanelManager::rankType() const
{
    return rankingAt(leftBannerButton->chosen(), types->chosen());
}

const ServerRankData &RankPanelManager::serverData() const
{
    static const ServerRankData none;
    const auto found = fetched.find(rankType());
    return found == fetched.end() ? none : found->second;
}

void RankPanelManager::_OnEnable()
{
    whileShown(TimeDataManager::newDay, [this] { refresh(); });
    BtnOfSelectBanner(0);
}

void RankPanelManager::BtnOfSelectBanner(int id)
{
    leftBannerButton->choose(id);
    BtnOfSlectRankType(0);
}

void RankPanelManager::BtnOfSlectRankType(int id)
{
    types->choose(id);
    refresh();
    rankInfoParent->reveal(0);
    if (const RANK_TYPE type = rankType(); !fetched.contains(type)) {
        pvp::OpenWattingWindow(true);
        SendRankInfo::GetRankData(
            type, answer([this, type](const std::string &reply) { DealServerData(type, reply); }));
    }
}

void RankPanelManager::DealServerData(RANK_TYPE type, const std::string &reply)
{
    pvp::OpenWattingWindow(false);
    // A late answer about another ranking comes here, too.
    if (const auto ranking = SendRankInfo::AnalyRankData(reply); ranking && ranking->type == int(type))
        fetched[type] = *ranking;
    refresh();
    rankInfoParent->reveal(0);
}

void RankPanelManager::refresh()
{
    constexpr int lastListed = 50;
    const ServerRankData &ranking = serverData();
    for (int tab = 0; tab < 2; ++tab)
        types->tab(tab).find("Caption")->get<Text>()->set(
            text(wordsOf(rankingAt(leftBannerButton->chosen(), tab)).title));
    showDots();

    rankInfoParent->fill<PVPPlayerInfo>(
        ranking.ranking_info, [&](PVPPlayerInfo &row, const UserData &user, int i) {
            showRow(row, user, i + 1);
            if (size_t(i) >= ranking.role_info.size())
                return;
            const Role_Info &best = ranking.role_info[size_t(i)];
            row.showHeroes({best});
            row.Detail->set(row.Detail->text() + "  " + pvp::levelText(best.roleLevel));
        });

    const MyInfo &mine = ranking.myRank;
    const bool isListed = mine.uid == PVPDataManager::uid() && mine.rank >= 1 && mine.rank <= lastListed;
    showRow(*myInfo, PVPDataManager::ownEntry({}, mine), isListed ? mine.rank : 0);
    if (!isListed)
        myInfo->Detail->set(text("rvo_63"));

    const UserData *first = ranking.ranking_info.empty() ? nullptr : &ranking.ranking_info[0];
    const auto leader = first ? HeroRows::FindRoleNotClone(first->pvpData.roleIds[0]) : nullptr;
    theFirst->show(leader ? HubDisplays::GetRoleModel(leader->RoleModel) : nullptr);
    firstName->set(first ? first->name() : text("rvo_64"));
    firstHead->show(first ? first->baseData.icon : "", first ? first->baseData.vipLevel : 0);
    firstScore->set(first ? listedScore(rankType(), first->score) : "0");
    const char *label = wordsOf(rankType()).label;
    scoreName->set(text(label ? label : "pvp_69"));
    mobaiButton->setActive(first && !RankWorship::isDone(rankType()));
    mobaiMask->setActive(RankWorship::isDone(rankType()));
    mobaiGold->showWords("+" + toText(RankWorship::gold), HubDisplays::GetSprite(ItemId(Currencies::Gold)));
}

// One dot at a time: once this ranking is saluted, it leads to the next that is not.
void RankPanelManager::showDots()
{
    const int open = leftBannerButton->chosen();
    const auto waits = [](int banner) {
        return !RankWorship::isDone(rankingAt(banner, 0)) || !RankWorship::isDone(rankingAt(banner, 1));
    };
    const bool isDone = RankWorship::isDone(rankType());
    int next = isDone && !waits(open) ? 0 : 3;
    while (next < 3 && !waits(next))
        ++next;
    for (int tab = 0; tab < 2; ++tab)
        types->setDot(tab, isDone && !RankWorship::isDone(rankingAt(open, tab)));
    for (int banner = 0; banner < 3; ++banner)
        leftBannerButton->setDot(banner, banner == next);
}

void RankPanelManager::showRow(PVPPlayerInfo &row, const UserData &user, int rank) const
{
    const bool isGraded = rankType() == RANK_TYPE::pvp_1v1;
    row.show(user, rank, isGraded ? HubDisplays::RankDescrib(user.level) : text(wordsOf(rankType()).label),
             listedScore(rankType(), user.score));
    if (isGraded)
        row.showGrade(user.level);
}

void RankPanelManager::BtnWatchUserInfo(int a)
{
    PlayerCardArgs::gameData = serverData().ranking_info.at(size_t(a));
    PlayerCardArgs::type = rankType();
    ShowPanel(PanelName::RankPlayerInfo_Window);
}

void RankPanelManager::BtnOfMOBAI()
{
    if (serverData().ranking_info.empty() || !RankWorship::worship(rankType()))
        return;
    refresh();
    GainedGoods::SetGetWindowUI(Currencies::Gold, RankWorship::gold);
}

void RankPlayerInfo::_OnEnable()
{
    const bool isArena = type == RANK_TYPE::pvp_1v1 || type == RANK_TYPE::pvp_3v3;
    player->show(gameData);
    rankImage->setSprite(HubDisplays::RankSign(gameData.level));
    rankType->set(HubDisplays::RankDescrib(gameData.level));
    totalNum->show(text(wordsOf(type).total), toText(isArena ? pvp::points(gameData.score) : gameData.score));
}
