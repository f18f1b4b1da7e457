#include "ui/pvp/info_windows.h"
#include "data/tables/rows/heroes.h"
#include "engine/text/delimited.h"
#include "features/pvp/rankings.h"
#include "features/pvp/trio_run.h"
#include "framework/core/m_debug.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/rows.h"
#include "shell/hub/displays.h"
#include "shell/main_menu/menu_gates.h"
#include "ui/kit/kit.h"
#include "ui/main_menu/main_panel_manager.h"
#include "ui/pvp/duel_windows.h"
#include "ui/pvp/player_views.h"
#include <algorithm>

WINDOW(PVPFamousManager, PVPFamous_Window)
WINDOW(PVPPlayerInfoManager, PVPPlayerInfo_Window)
WINDOW(MultiPVPPlayerInfoManager, MultiPVPPlayerInfo_Window)
WINDOW(PVPRankStepTipsManager, PVPRankTips_Window)
WINDOW(PVPRewardManager, PVPReward_Window)
WINDOW(HonourBattleWindow, ActivityHonourBattle_Window)

// --- The hall of fame

void PVPFamousManager::_OnEnable()
{
    InitPlayerListInfo();
    pvp::OpenWattingWindow(true);
    SendRankInfo::GetRankData(RANK_TYPE::pvp_1v1,
                              answer([this](const std::string &reply) { DealServerRankList(reply); }));
}

void PVPFamousManager::DealServerRankList(const std::string &reply)
{
    MDebug::Log("下载名人堂" + reply);
    pvp::OpenWattingWindow(false);
    const auto ranking = ServerJsonArray::Parse(reply);
    if (!ranking)
        return confirm("pvp_ranking_failed");
    userInfo = ranking->topTen();
    InitPlayerListInfo();
}

void PVPFamousManager::InitPlayerListInfo()
{
    for (size_t place = 0; place < podium.size(); ++place) {
        ModelStand &stand = *podium[place];
        stand.setVisible(place < userInfo.size());
        if (place >= userInfo.size())
            continue;
        const auto leader = HeroRows::FindRoleNotClone(userInfo[place].pvpData.roleIds[0]);
        stand.show(leader ? HubDisplays::GetRoleModel(leader->RoleModel) : nullptr);
    }
    FamousInfo->fill<PVPPlayerInfo>(userInfo, [](PVPPlayerInfo &row, const UserData &user) {
        row.show(user, user.rank, HubDisplays::RankDescrib(user.level), toText(pvp::points(user.score)));
        row.showGrade(user.level);
        row.showTeam(user);
    });
}

void PVPFamousManager::BtnOfFamousPlayerBox(int i)
{
    PlayerCardArgs::gameData = userInfo.at(size_t(i));
    ShowPanel(PanelName::PVPPlayerInfo_Window);
}

// --- Cards

void PVPPlayerInfoManager::_OnEnable()
{
    player->show(gameData);
    rankInfo->show(gameData);
}

void MultiPVPPlayerInfoManager::_OnEnable()
{
    player->show(gameData);
    RankSign->setSprite(HubDisplays::MultiRankSign(TrioRun::signOf(gameData.wins)));
    Rank->set(text("pvp_72", gameData.rank));
    Score->set(gameData.wins);
}

// --- Grades and rewards

void PVPRankStepTipsManager::_OnEnable()
{
    const auto &leader = LineUp::ToPlayRole.at(0);
    for (int grade = 0; const Ref<Object> &each : grades) {
        const auto mine = each->find("Mine");
        mine->setActive(grade++ == PVPMainPanelManager::myInfo.level);
        if (mine->isActive() && leader)
            mine->find("Hero")->get<ModelStand>()->show(HubDisplays::GetRoleModel(leader->RoleModel));
    }
}

void PVPRewardManager::_OnEnable()
{
    if (const auto &hero = LineUp::ToPlayRole.at(0))
        leader->show(HubDisplays::GetRoleModel(hero->RoleModel));
    BtnOfSelectGrade(0);
}

void PVPRewardManager::BtnOfSelectGrade(int id)
{
    BtnRankGrade->choose(id);
    sign->setSprite(HubDisplays::RankSign(id));
    const MyInfo &mine = PVPMainPanelManager::myInfo;
    const bool isKnown = !mine.uid.empty(); // who comes from the trios may not have asked for his rank yet
    const int own = isKnown && mine.level == id ? PVPDataManager::ownTier(mine.rank) : -1;
    RankReward->fill<PrizeRow>(PVPDataManager::PVPAward[id], [own](PrizeRow &row, int diamonds, int tier) {
        row.showTier(tier, {{Currencies::Diamond, diamonds}}, own);
        row.Goods->cell<ItemCell>(0).icon->setSprite("offers_diamonds" + toText(4 - tier)); // heaps that grow
    });

    const std::string rise = id + 1 < pvp::grades ? text("pvp_78") + HubDisplays::RankDescrib(id + 1) : "";
    const std::string fall = id > 0 ? text("pvp_79") + HubDisplays::RankDescrib(id - 1) : "";
    rankRulerTip->set(rise.empty() || fall.empty() ? rise + fall : text("pvp_rise_and_fall", rise, fall));
}

void HonourBattleWindow::_OnEnable()
{
    goodsTip->showGoods(TrioRun::weekendAward(0));
}

void HonourBattleWindow::BtnOfToMultiPvp()
{
    const auto menu = MainPanelManager::Instance();
    if (MenuGates::progress() <= opensAbove::arena && !(menu && menu->isTest))
        return MenuGates::tellWhatOpens(opensAbove::arena);
    HidePanelSelf();
    menu ? menu->ShowPanel(PanelName::MultiPvp) : ShowPanel(PanelName::MultiPvp);
}
