#include "ui/pvp/trio_windows.h"
#include "data/clock/periods.h"
#include "data/tables/rows/heroes.h"
#include "engine/ui/layout.h"
#include "features/pvp/rankings.h"
#include "framework/battle/game_manager.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "inventory/grants/gains.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "shell/hub/displays.h"
#include "shell/hub/scene_changes.h"
#include "ui/kit/kit.h"
#include "ui/pvp/player_views.h"
#include "windows/ui_manager_base.h"

WINDOW(MultiPvpPanel, MultiPvp)
COMPONENT(TrioPicker)
COMPONENT(MultiPVPReadyPanel)
WINDOW(MultiPvpHeroPanel, MultiPvpHeroPanel)

// --- The main window

void MultiPvpPanel::_OnEnable()
{
    whileShown(MultiPVPManager::counted, [this] { RequestServerRankList(); });
    whileShown(TimeDataManager::newDay, [this] {
        if (!isAsking) // or else yesterday's answer asks again
            RequestServerRankList();
    });
    RequestServerRankList();
    pvp::showAdvert(7);
}

void MultiPvpPanel::RequestServerRankList()
{
    MultiPVPManager::ClearData();
    refresh();
    if (TutorialState::TutorialPlaying)
        return;
    pvp::OpenWattingWindow(true);
    isAsking = true;
    const auto take = [this, run = ArenaWeek::trioRun()](const std::string &reply) {
        isAsking = false;
        run == ArenaWeek::trioRun() ? DealServerRankList(reply) : RequestServerRankList();
    };
    PVPDataManager::getMultiPvpRank(10, answer(take));
}

void MultiPvpPanel::DealServerRankList(const std::string &reply)
{
    MDebug::Log("下载排行榜" + reply);
    pvp::OpenWattingWindow(false);
    const auto ranking = ServerJsonArray::accepted(reply);
    if (!ranking) {
        const auto says = [&](const char *word) { return reply.find(word) != std::string::npos; };
        MDebug::LogError("3v3初始化玩家数据的时候出错，3v3排行榜数据有问题，请检查!");
        return pvp::showFailure(says("YouAreOnTheBlacklist") ? pvp::accountFailure()
                                : says("YourVersionIsTooLow")
                                    ? pvp::accountFailure("pvp_87", pvp::versionErrorCode)
                                    : pvp::serviceFailure(pvp::rivalErrorCode),
                                answer([this] { BaseReturn(); }));
    }
    MDebug::Log("RankListValue:" + reply);
    MyRankData = ranking->myInfo;
    RankCount = ranking->count;
    MultiPVPManager::Instance().Ranklist = ranking->topTen();
    refresh();
    MultiPVPManager::settleFights(MyRankData);
}

void MultiPvpPanel::refresh()
{
    RankTitle->set(text(ArenaWeek::isWeekend() ? "pvp_top_ten" : "pvp_last_weekend"));
    PlayerInfo->fill<PVPPlayerInfo>(MultiPVPManager::Instance().Ranklist,
                                    [](PVPPlayerInfo &row, const UserData &user) {
                                        row.show(user, user.rank, text("pvp_wins", user.wins), "");
                                        row.showTeam(user);
                                    });
    three->fill<ModelStand>(LineUp::ToPlayRole, [](ModelStand &stand, const auto &hero) {
        stand.show(hero ? HubDisplays::GetRoleModel(hero->RoleModel) : nullptr);
        if (hero)
            stand.play(isOver() ? "Dizzy" : "Idle");
    });
    InitMyRankInfo();
    showAwards();
}

static std::string chestSign(int box)
{
    return "chest_Run" + toText(box);
}

static int winsToBestTen()
{
    if (const int rank = TrioRun::MyRankData.rank; rank >= 1 && rank <= 10)
        return 0;
    const auto &best = MultiPVPManager::Instance().Ranklist;
    return std::max(0, (best.size() < 10 ? 1 : best.back().wins + 1) - TrioRun::MyRankData.wins);
}

void MultiPvpPanel::InitMyRankInfo()
{
    const int wins = MyRankData.wins;
    const bool isDone = isOver();
    today->set(text(isDone ? "pvp_run_over" : ArenaWeek::isWeekend() ? "pvp_this_weekend" : "pvp_today"));
    ready->setSprite(isDone ? "plate" : "button-main"); // no button invites to what is over
    ready->object().find("Caption")->setActive(!isDone);
    ready->object().find("Wait")->setActive(isDone);
    nextRun->runUntil(periods::nextDay());
    Duels->setActive(isDone);
    goal->set(goalText());
    NormalUI->setActive(!ArenaWeek::isWeekend());
    RongyaoUI->setActive(ArenaWeek::isWeekend());
    weekWin->set(wins);
    winCount->set(toText(wins) + '/' + toText(mostWins));
    rankSign->setSprite(HubDisplays::MultiRankSign(signOf(wins)));
    failImage->fill<Image>(size_t(mostLosses), [](Image &mark, int index) {
        mark.setAlpha(index < MyRankData.losses() ? 1 : 0.2f);
    });

    std::vector<int> thresholds;
    for (const Box &box : boxes())
        thresholds.push_back(box.wins);
    MyWinSlider->showPart(float(wins) / mostWins);
    MyWinSlider->fillMarks<ItemCell>(
        thresholds, mostWins, [&, claimed = ReadGet()](ItemCell &chest, int index) {
            const size_t box = size_t(index);
            chest.show({chestSign(index), "", index + 2, 0, toText(thresholds[box])});
            chest.setTicked(claimed[box]);
            chest.setDot(isOpened(box) && !claimed[box]);
            chest.setChosen(isOpened(box) && !claimed[box]);
        });
}

std::string MultiPvpPanel::goalText() const
{
    const int missing = winsToBestTen();
    const auto &best = MultiPVPManager::Instance().Ranklist;
    if (missing < 1)
        return text("pvp_goal_met");
    return best.size() < 10 ? text("pvp_goal", missing) : text("pvp_goal_rival", missing, best.back().name());
}

void MultiPvpPanel::showAwards()
{
    const auto next =
        std::ranges::find_if(boxes(), [](const Box &box) { return MyRankData.wins < box.wins; });
    chestAwards->fill<PrizeRow>(boxes(), [&](PrizeRow &row, const Box &box, int index) {
        row.Sign->show({chestSign(index)});
        row.Sign->object().getOrAdd<LayoutElement>().preferred = Vec2(1, 1) * (156 + 12 * float(index));
        row.show(text("pvp_wins", box.wins), box.goods,
                 MyRankData.wins >= box.wins ? PrizeRow::Reached
                 : box.wins == next->wins    ? PrizeRow::Current
                                             : PrizeRow::Ahead);
    });
    const int own = PVPDataManager::ownTier(MyRankData.rank);
    tierAwards->fill<PrizeRow>(std::size(PVPDataManager::PVPAward[0]),
                               [&](PrizeRow &row, int tier) { row.showTier(tier, weekendAward(tier), own); });
    nextStep->set(goalText());
}

void MultiPvpPanel::RankInfoBtn(int i)
{
    PlayerCardArgs::gameData = MultiPVPManager::Instance().Ranklist.at(size_t(i));
    ShowPanel(PanelName::MultiPVPPlayerInfo_Window);
}

void MultiPvpPanel::GetBoxItem(int num)
{
    if (!claim(size_t(num)))
        return ShowAward();
    refresh();
    GainedGoods::SetGetWindowUI(boxes()[size_t(num)].goods);
}

void MultiPvpPanel::BtnBack()
{
    for (const Ref<Object> &dialog : {detailUI, awardUI, rongyaoAward})
        if (dialog->isActive())
            return dialog->setActive(false);
    UIManagerBase::Instances->leave(CurrentPanelName);
}

void MultiPvpPanel::BtnReady()
{
    if (!SdkHost::isOnline())
        return toast("pvp_74");
    if (!ArenaWeek::isOpenToAccount())
        return;
    if (isOver())
        return toast("pvp_26");
    pvp::OpenWattingWindow(true);
    PVPDataManager::GetMultiPvpUserData(
        0, answer([this](const std::string &reply) { DealServerUserData(reply); }));
}

void MultiPvpPanel::BtnDuels()
{
    if (!ArenaWeek::CheckTime())
        ShowPanel(PanelName::PVPMainPanel);
}

void MultiPvpPanel::BtnTsetReady()
{
    if (HubState::AllowTestButton)
        ShowPanel(PanelName::MultiPvpHeroPanel);
}

void MultiPvpPanel::DealServerUserData(const std::string &reply)
{
    MDebug::Log("下载玩家战斗数据" + reply);
    pvp::OpenWattingWindow(false);
    if (MultiPVPManager::Instance().takeRival(reply))
        ShowPanel(PanelName::MultiPvpHeroPanel);
    else
        pvp::showFailure(pvp::serviceFailure(pvp::rivalErrorCode));
}

// --- The choice of the heroes

void TrioPicker::show(MultiPVPManager::Heroes listed)
{
    if (heros->count() < int(listed.size()))
        MDebug::Log("creat cell");
    RefreshData(std::move(listed));
    UpdateUI();
}

void TrioPicker::UpdateUI()
{
    const MyInfo &run = TrioRun::MyRankData;
    allNum->set(run.total);
    winNum->set(run.wins);
    fallNum->set(run.losses());
    winRate->set(run.total < 1 ? "0%" : fixedText(float(run.wins) * 100 / float(run.total), 2) + '%');

    teamPower->set(PVPDataManager::GetTotalPower(team()));
    setReady(*Fight, isFull());

    Models->fill<PVPFightPlayerClass>(team(), [this](PVPFightPlayerClass &place, const auto &hero) {
        place.show(hero ? Role_Info{hero->RoleID, hero->Level, hero->Quality} : Role_Info());
        place.object().find("Plus")->setActive(!hero);
        place.object().find("Plate")->setActive(hero != nullptr);
        ProgressBar &blood = *place.object().find("blood")->get<ProgressBar>();
        blood.setVisible(hero != nullptr);
        blood.showPart(hero ? MultiPVPManager::healthPart(*FindFightMultiHeroData(baseIdOf(*hero))) : 0);
    });
    heros->fill<MultiPvpHero>(saveDatas, [this](MultiPvpHero &cell, const MultiHeroData &state, int index) {
        cell.show(*CanUseHeros[size_t(index)], state);
        cell.head->setTicked(isContainID(state.ID) >= 0);
    });
}

void TrioPicker::Select(int pos)
{
    const int id = saveDatas.at(size_t(pos)).ID;
    MDebug::Log(id);
    if (!CheckHeroCanUse(id))
        return toast("pvp_worn_out");
    if (isContainID(id) >= 0)
        MDebug::Log("dele");
    ChooseRole(id);
    UpdateUI();
}

void TrioPicker::BtnOfSelectHead(int id)
{
    RemoveRole(size_t(id));
    UpdateUI();
}

// A second press, while the loading page comes up, must not cost a second use. And the judges may have begun
// to count while the player chose.
static bool mayLeaveForFight()
{
    return !GameManager::Instance().isLoading && !ArenaWeek::CheckTime();
}

void MultiPVPReadyPanel::_OnEnable()
{
    picker->show(MultiPVPManager::CheckCanUseHeros());
}

void MultiPVPReadyPanel::BtnOfFight()
{
    if (!mayLeaveForFight())
        return;
    if (!picker->isFull())
        return confirm("pvp_85");
    if (TrioRun::isOver())
        return toast("kqe_316");
    MultiPVPManager::beginFight(picker->team(), [](bool isUploaded, const std::string &) {
        if (isUploaded)
            SendRankInfo::SendRankData(RANK_TYPE::fighting_power, LineUp::GetTotalPower());
    });
    MultiPVPManager::announceFight();
    SceneChanges::EnterLevel("MultiPVP", GameType::MultiPvp, true);
}

void MultiPvpHeroPanel::_OnEnable()
{
    for (const auto &hero : HeroRoster::Instance().roleList)
        if (hero->isOwn && !std::ranges::count(idList, baseIdOf(*hero)))
            idList.push_back(baseIdOf(*hero));
    auto myRoles = MultiPVPManager::CheckCanUseHeros();
    std::ranges::sort(myRoles, {},
                      [](const auto &hero) { return std::ranges::find(idList, baseIdOf(*hero)); });
    picker->show(myRoles);
}

void MultiPvpHeroPanel::BtnOfFight()
{
    if (!mayLeaveForFight())
        return;
    if (!picker->isFull())
        return toast("pvp_85");
    MultiPVPManager::beginFight(picker->team());
    SceneChanges::EnterLevel("MultiPVP", GameType::MultiPvp, true);
}
