#include "features/pvp/multi_pvp_manager.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/save/record_reader.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/text/delimited.h"
#include "features/daily/seven_days/seven_day_data_manager.h"
#include "features/pvp/arena_week.h"
#include "features/pvp/trio_run.h"
#include "features/results/fight_tasks.h"
#include "framework/core/event_center.h"
#include "framework/core/m_debug.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/logs/log_manager.h"
#include "sdk/common/open_requests.h"

COMPONENT(MultiPVPManager)

// --- The heroes

// "5003_1234,5010_0"
template<class Number> static std::map<int, Number> readByHero(const char *key)
{
    std::map<int, Number> numbers;
    for (const std::string &item : split(MPlayerPrefs::GetString(key), ","))
        if (const auto pair = split(item, "_"); pair.size() == 2 && toInt(pair[0]) && toInt(pair[1]))
            numbers[*toInt(pair[0])] = Number(*toInt(pair[1]));
    return numbers;
}

template<class Number> static void saveByHero(const char *key, const std::map<int, Number> &numbers)
{
    std::vector<std::string> items;
    for (const auto &[id, number] : numbers)
        items.push_back(toText(id) + '_' + toText(int64_t(number)));
    MPlayerPrefs::SetString(key, join(items, ","));
}

std::map<int, float> MultiPVPManager::GetRoleHP()
{
    return readByHero<float>(SAVE_ROLE_HP);
}

void MultiPVPManager::SaveRoleHP()
{
    saveByHero(SAVE_ROLE_HP, MutliPvPHp);
}

std::map<int, int> MultiPVPManager::GetRoleCount()
{
    return readByHero<int>(SAVE_ROLE_COUNT);
}

void MultiPVPManager::SaveRoleCount()
{
    saveByHero(SAVE_ROLE_COUNT, MutliPvPCout);
}

int MultiPVPManager::GetRoleRelive()
{
    return MPlayerPrefs::GetInt(SAVE_ROLE_RELIVE);
}

void MultiPVPManager::SaveRoleRelive(int value)
{
    MPlayerPrefs::SetInt(SAVE_ROLE_RELIVE, value);
}

std::vector<int> MultiPVPManager::GetPlayRoleList()
{
    std::vector<int> ids;
    if (const std::string saved = MPlayerPrefs::GetString(SAVE_PLAY_ROLE_LIST); !saved.empty())
        for (const std::string &id : split(saved, "_"))
            ids.push_back(toInt(id).value_or(-1));
    return ids;
}

void MultiPVPManager::SavePlayRoleList(const std::vector<int> &ids)
{
    MPlayerPrefs::SetString(SAVE_PLAY_ROLE_LIST, join(ids, "_"));
}

void MultiPVPManager::ClearData()
{
    const DateTime today = TimeDataManager::NowTime().date();
    const auto record = DateTime::parse(MPlayerPrefs::GetString(SAVE_DAY, today.shortText()));
    const bool continuesSaturday = today.dayOfWeek() == 0 && record == today.addDays(-1);
    MutliPvPHp = GetRoleHP();
    MutliPvPCout = GetRoleCount();
    if (record != today && !continuesSaturday) {
        MutliPvPHp.clear();
        MutliPvPCout.clear();
        SaveRoleHP();
        SaveRoleRelive(0);
        SaveRoleCount();
    }
    MPlayerPrefs::SetString(SAVE_DAY, today.shortText());
}

MultiPVPManager::Heroes MultiPVPManager::CheckCanUseHeros()
{
    Heroes heroes = HeroRoster::Instance().roleList;
    std::erase_if(heroes, [](const auto &hero) { return !hero->isOwn || hero->Level < leastLevel; });
    return heroes;
}

std::vector<MultiHeroData> MultiPVPManager::GetMultiHeros(const Heroes &canUse)
{
    MutliPvPHp = GetRoleHP();
    MutliPvPCout = GetRoleCount();
    std::vector<MultiHeroData> states;
    for (const auto &hero : canUse) {
        const int id = baseIdOf(*hero);
        const bool hasFought = MutliPvPCout.contains(id), isWounded = hasFought && MutliPvPHp.contains(id);
        states.push_back(
            {id, isWounded ? MutliPvPHp[id] : 4 * hero->HP, hasFought ? MutliPvPCout[id] : usesOfHero});
    }
    return states;
}

float MultiPVPManager::healthPart(const MultiHeroData &state)
{
    const auto hero = HeroRoster::Instance().FindRoleInRolelist(state.ID);
    return hero && hero->HP > 0 ? std::clamp(state.HP / (0.3f * hero->HP), 0.f, 1.f) : 0;
}

// --- A fight

// Those that the service may not have counted.
static OpenRequests fights("trio", false);

// As it is noted: "1_4_01/03/2024".
struct OpenFight {
    bool isWin;
    int fightsBefore; // that are in the total
    std::string run;  // its day

    explicit OpenFight(const OpenRequests::Note &note)
    {
        RecordReader parts(note.what, "_");
        isWin = parts.truth();
        fightsBefore = parts.number();
        run = parts.text();
    }
    OpenFight(bool isWin, int fightsBefore)
        : isWin(isWin), fightsBefore(fightsBefore), run(ArenaWeek::trioRun().shortText())
    {
    }
    std::string text() const { return toText(int(isWin)) + '_' + toText(fightsBefore) + '_' + run; }
};

// The total has risen by this fight, and not by the earlier ones that are still open.
static void noteCounted(const std::string &id)
{
    if (!fights.strikeOff(id))
        return;
    for (const OpenRequests::Note &note : fights.all())
        if (OpenFight earlier(note); note.id < id) {
            ++earlier.fightsBefore;
            fights.note(note.id, earlier.text());
        }
}

static void AddMultiScoreCallBack(const std::string &fight, const std::string &reply)
{
    MDebug::Log("胜场发送" + reply);
    if (statusOf(reply, 0) <= 0)
        return;
    noteCounted(fight);
    MultiPVPManager::counted();
}

static void report(const OpenRequests::Note &fight)
{
    fights.ask({fight.id}, [id = fight.id, isWin = OpenFight(fight).isWin] {
        PVPDataManager::AddMultiPvpScore(
            isWin, [id](const std::string &reply) { AddMultiScoreCallBack(id, reply); });
    });
}

bool MultiPVPManager::takeRival(const std::string &reply)
{
    const auto rival = RivalTeam::Parse(reply, "3");
    if (!rival || !PVPDataManager::takeOpponents(*rival))
        return false;
    EnemyName = rival->user.PlayerName;
    EnemyHead = rival->user.icon;
    EnemyVip = rival->user.vipLevel;
    return true;
}

void MultiPVPManager::beginFight(const Heroes &team, PVPDataManager::Outcome uploaded)
{
    HeroRoster::Instance().fightRoleList = MulToPlayRole = team;
    for (const auto &hero : team)
        --MutliPvPCout.try_emplace(baseIdOf(*hero), usesOfHero).first->second;
    SaveRoleCount();
    PVPDataManager::SendPlayerData(SAVE_KEY_ENUM::pvp3, std::move(uploaded));
    isFighting = true;
}

void MultiPVPManager::announceFight()
{
    constexpr int anyTeamFight = 12, teamFightWithHeroes = 13;
    SevenDayDataManager::CompleteTask(MapTypeEnum::TeamArena, 0);
    FightTasks::heroTask(anyTeamFight, {});
    FightTasks::heroTask(teamFightWithHeroes, MulToPlayRole);
    EventCenter::Broadcast("Fight_3V3");
}

// An answer may be lost, but the total tells whether the fight is in it.
void MultiPVPManager::settleFights(const MyInfo &standing)
{
    const std::string run = ArenaWeek::trioRun().shortText();
    for (const OpenRequests::Note &note : fights.all())
        if (const OpenFight fight(note); fight.run == run && standing.total > fight.fightsBefore)
            fights.strikeOff(note.id);
    for (const OpenRequests::Note &fight : fights.overdue()) {
        report(fight);
        if (!fight.what.ends_with(run)) // this run's total will not tell
            fights.strikeOff(fight.id);
    }
}

void MultiPVPManager::finishFight(bool isWin, const std::map<int, float> &health)
{
    constexpr int teamFightWon = 5;
    if (!std::exchange(isFighting, false))
        return;
    for (const auto &[id, left] : health)
        MutliPvPHp[id] = std::trunc(left);
    SaveRoleHP();
    const int fightsBefore = TrioRun::MyRankData.total + int(fights.all().size());
    const OpenRequests::Note fight{OpenRequests::newId(), OpenFight(isWin, fightsBefore).text()};
    fights.note(fight.id, fight.what);
    report(fight);
    if (isWin) {
        FightTasks::pellanMission(teamFightWon);
        FightTasks::epicMission(teamFightWon);
    }
    LogManager::SendPlayLog(100027, 1, isWin, 999);
}

// --- The choice of the three

void TrioChoice::RefreshData(MultiPVPManager::Heroes heroes)
{
    CanUseHeros = std::move(heroes);
    saveDatas = MultiPVPManager::GetMultiHeros(CanUseHeros);
    HeroTeamIDs = {};
    const std::vector<int> saved = MultiPVPManager::GetPlayRoleList();
    for (size_t place = 0; place < std::min(saved.size(), TEAM_COUNT); ++place)
        if (CheckHeroCanUse(saved[place]) && isContainID(saved[place]) < 0)
            HeroTeamIDs[place] = saved[place];
}

const MultiHeroData *TrioChoice::FindFightMultiHeroData(int id) const
{
    const auto found = std::ranges::find(saveDatas, id, &MultiHeroData::ID);
    return found == saveDatas.end() ? nullptr : &*found;
}

int TrioChoice::isContainID(int id) const
{
    const auto found = std::ranges::find(HeroTeamIDs, id);
    return found == HeroTeamIDs.end() ? -1 : int(found - HeroTeamIDs.begin());
}

bool TrioChoice::CheckHeroCanUse(int heroId) const
{
    const MultiHeroData *state = FindFightMultiHeroData(heroId);
    return state && state->HP > 0 && state->wearCount > 0;
}

MultiPVPManager::Heroes TrioChoice::team() const
{
    MultiPVPManager::Heroes heroes;
    for (const int id : HeroTeamIDs)
        heroes.push_back(id ? HeroRoster::Instance().FindRoleInRolelist(id) : nullptr);
    return heroes;
}

void TrioChoice::ChooseRole(int heroId)
{
    if (const int place = isContainID(heroId); place >= 0)
        RemoveRole(size_t(place));
    else if (CheckHeroCanUse(heroId) && !isFull())
        SetRole(heroId, size_t(isContainID(0)));
}

void TrioChoice::SetRole(int heroId, size_t place)
{
    HeroTeamIDs.at(place) = heroId;
    std::vector<int> ids(HeroTeamIDs.begin(), HeroTeamIDs.end());
    std::ranges::replace(ids, 0, -1);
    MultiPVPManager::SavePlayRoleList(ids);
}
