#include "features/pvp/duel.h"
#include "data/clock/daily.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/core/draws.h"
#include "features/daily/achievements/achievement_data_manager.h"
#include "features/daily/seven_days/seven_day_data_manager.h"
#include "features/pvp/pc_tester.h"
#include "features/pvp/rankings.h"
#include "features/results/fight_tasks.h"
#include "framework/core/event_center.h"
#include "framework/core/m_debug.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/roster.h"
#include "inventory/items_manager.h"
#include "inventory/logs/log_manager.h"
#include "inventory/pay.h"

// --- More challenges

static constexpr DailyCounter challengesBought(ChallengeShop::SAVE_YET_BUY_TIMES);

int ChallengeShop::yetBuyTimes()
{
    return challengesBought.today();
}

int ChallengeShop::everyDayBuyTimes()
{
    return VipTowerSys::GetVipBouns().addPvpTimes;
}

bool ChallengeShop::buy()
{
    if (isSoldOut() || !pay({{Currencies::Diamond, EVERY_BUY_ADD_DIAMONDS}}, PayPurpose::buying(100010)))
        return false;
    ADDChanllageNum(challengesSold);
    challengesBought.add(1);
    return true;
}

void ChallengeShop::ADDChanllageNum(int num)
{
    PVPDataManager::SaveChallengeNum(PVPDataManager::ReadChallengeNum() + num);
}

void ChallengeShop::ClearData()
{
    challengesBought.erase();
}

// --- The opponent

static bool isOneself(const UserData &user)
{
    const bool isOwn =
        user.uid == PVPDataManager::uid() || (PCTester::Instance() && user.uid == PCTester::Instance()->uid);
    if (isOwn)
        MDebug::Log("剔除重复的uid" + user.uid);
    return isOwn;
}

bool OpponentChoice::takeCandidates(const std::string &reply)
{
    const auto candidates = ServerJsonArray::accepted(reply);
    userDataList = candidates ? candidates->list : std::vector<UserData>();
    std::erase_if(userDataList, isOneself);
    CurrentEnemyId = -1;
    if (userDataList.empty())
        return false;

    myRankInfo = candidates->myInfo;
    const auto kept = std::ranges::find(userDataList, PVPDataManager::ReadEnemyUID(), &UserData::uid);
    if (kept != userDataList.end())
        CurrentEnemyId = int(kept - userDataList.begin());
    else
        draw(0);
    return true;
}

bool OpponentChoice::changeOpponent()
{
    const int price = NeedGold();
    if (!opponent() || !pay({{Currencies::Gold, price}}, PayPurpose::buying(100001)))
        return false;
    draw(price);
    return true;
}

void OpponentChoice::draw(int paid)
{
    constexpr int priceStep = 500;
    const int count = int(userDataList.size()), drawn = Draws::below(0, count);
    const int neighbour = drawn > 0 ? drawn - 1 : std::min(1, count - 1);
    CurrentEnemyId = drawn == CurrentEnemyId ? neighbour : drawn;
    PVPDataManager::SaveGold(paid + priceStep);
    PVPDataManager::SaveEnemyUID(opponent()->uid);
}

const UserData *OpponentChoice::opponent() const
{
    return CurrentEnemyId < 0 ? nullptr : &userDataList[size_t(CurrentEnemyId)];
}

int OpponentChoice::scoreAtStake(bool isWin) const
{
    return PVPDataManager::CalculatePVPScore(isWin, myRankInfo.score, opponent() ? opponent()->score : 0);
}

// --- The fight

static void submitPowers()
{
    SendRankInfo::SendRankData(RANK_TYPE::fighting_power, LineUp::GetTotalPower());
    const auto powerOf = [](const auto &hero) { return hero ? hero->CurrentPower() : 0; };
    if (const auto strongest = std::ranges::max(LineUp::ToPlayRole, {}, powerOf))
        SendRankInfo::SendRankData(RANK_TYPE::role_highest_fighting_power, powerOf(strongest),
                                   strongest.get());
}

void ArenaDuel::challenge()
{
    constexpr int anyDuel = 10, duelWithHeroes = 11;
    EventCenter::Broadcast("Fight_1V1");
    SevenDayDataManager::CompleteTask(MapTypeEnum::Arena, 0);
    PVPDataManager::SendPlayerData(SAVE_KEY_ENUM::pvp1);
    submitPowers();
    FightTasks::heroTask(anyDuel, {});
    FightTasks::heroTask(duelWithHeroes, LineUp::ToPlayRole);
    HeroRoster::Instance().fightRoleList = LineUp::ToPlayRole;
}

bool ArenaDuel::begin(const std::string &reply, const OpponentChoice &choice)
{
    const auto rival = RivalTeam::Parse(reply, "2");
    if (!rival || !PVPDataManager::takeOpponents(*rival))
        return false;

    PVPDataManager::SaveGold(0);
    PVPDataManager::SaveEnemyUID("-1");
    ChallengeShop::ADDChanllageNum(-1);
    ItemsManager::Instances().AddItems(Currencies::Honour, honourForComing, OUTPUTTYPE::PVP);

    WinScoreValue = choice.scoreAtStake(true);
    LoseScoreValue = choice.scoreAtStake(false);
    enemyScore = rival->score;
    PVPDataManager::beginDuel(enemyScore, OpponentChoice::myRankInfo);
    return isRunning = true;
}

void ArenaDuel::finish(bool isWin)
{
    constexpr int duelWon = 4;
    if (!std::exchange(isRunning, false))
        return;
    score = isWin ? WinScoreValue + winStreakScoreAdd : LoseScoreValue;
    if (isWin) {
        FightTasks::pellanMission(duelWon);
        FightTasks::epicMission(duelWon);
        AchievementDataManager::CountWinPVPTimes();
    }
    PVPDataManager::reportDuel(isWin, [](const ScoreReply &reply) {
        score = reply.add_score;
        winStreakScoreAdd = reply.still_win_score;
        corrected();
    });
    AchievementDataManager::CountEnterPVPTimes();
    AchievementDataManager::FinishLevel(Deed::Arena, 0);
    LogManager::SendPlayLog(100022, 1, isWin, 998);
}
