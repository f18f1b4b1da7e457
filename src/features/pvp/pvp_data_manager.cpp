#include "features/pvp/pvp_data_manager.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/save/save_data_manager.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/text/delimited.h"
#include "features/pvp/arena_week.h"
#include "features/pvp/multi_pvp_manager.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "inventory/gear/card_data_manager.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skill_data_manager.h"
#include "inventory/heroes/ties_data_manager.h"
#include "inventory/save_datas.h"
#include "sdk/common/open_requests.h"
#include "sdk/domestic/l_qorvane.h"
#include <nlohmann/json.hpp>

COMPONENT(PVPDataManager)

int PVPDataManager::CalculatePVPScore(bool isWin, int MyScore, int EnemyScore)
{
    const float lead = float(int64_t(EnemyScore) - MyScore) / 14;
    return isWin ? int(std::clamp(lead + 22, 5.f, 46.f)) : -int(std::clamp(-lead + 22, 5.f, 26.f));
}

// --- The player's teams

int PVPDataManager::GetTotalPower(const Heroes &list)
{
    return LineUp::powerOf(list);
}

PvpData PVPDataManager::teamOf(const Heroes &list)
{
    PvpData team;
    for (size_t place = 0; place < std::min(list.size(), pvp::teamSize); ++place)
        if (const auto &hero = list[place]) {
            team.baseIds[place] = baseIdOf(*hero);
            team.roleIds[place] = hero->RoleID;
            team.roleLvs[place] = hero->Level;
            team.roleStars[place] = hero->Quality;
        }
    team.power = GetTotalPower(list);
    for (const auto &skill : CardDataManager::Instance().GetCardSkill())
        team.skillId.push_back(skill->ID);
    return team;
}

UserData PVPDataManager::ownEntry(const Heroes &team, const MyInfo &standing)
{
    PlayerData profile = PlayerDataManager::Instance().Player;
    profile.vipLevel = VipTowerSys::VipLevel();
    return {uid(),          profile,       teamOf(team),   standing.score,    standing.rank,
            standing.level, standing.wins, standing.total, standing.still_win};
}

static Json uploadRecord(const char *key, const PVPDataManager::Heroes &heroes)
{
    const PvpData team = PVPDataManager::teamOf(heroes);
    Json record;
    record[key] = team.toJson(HubState::gameVersion);
    for (const auto &hero : heroes)
        if (hero && hero->isOwn)
            SaveDatas::Instance().SaveRole(*hero, false); // as it is now, with its cards and its skin's level
    for (const int id : team.baseIds) {
        std::string hero = SaveDataManager::GetGameArchiveDic(toText(id));
        if (hero.ends_with(';')) // whose cards are read, where the player's own record ends so
            hero.pop_back();
        record[toText(id)] = hero;
    }
    record["1"] = PlayerDataManager::Instance().Player.ToString();
    return record;
}

Json PVPDataManager::SetPlayerData()
{
    return uploadRecord("2", LineUp::ToPlayRole);
}

Json PVPDataManager::SetMultiPvpData()
{
    return uploadRecord("3", MultiPVPManager::MulToPlayRole);
}

void PVPDataManager::SendPlayerData(SAVE_KEY_ENUM type, Outcome callback)
{
    const std::string record = textOf(type == SAVE_KEY_ENUM::pvp1 ? SetPlayerData() : SetMultiPvpData());
    MDebug::Log(record);
    LQorvane::Instance()->GameArchive(record, std::move(callback));
}

// --- The service

std::string PVPDataManager::uid()
{
    const Ref<LQorvane> sdk = LQorvane::Instance();
    return sdk ? sdk->UID() : "";
}

void PVPDataManager::GetPvpUserList(Answer callback)
{
    MDebug::Log("GetPvpUserList");
    LQorvane::Instance()->getPvpUserList(std::move(callback));
}

void PVPDataManager::GetPvpUserData(const std::string &fuid, Answer callback)
{
    MDebug::Log("GetPvpUserData");
    LQorvane::Instance()->getPvpUserData(fuid, std::move(callback));
}

void PVPDataManager::GetMultiPvpUserData(int, Answer callback)
{
    LQorvane::Instance()->get3V3RandomByRange(std::move(callback));
}

void PVPDataManager::AddPvpScore(bool isWin, int enemyScore, int maxCount, int myScore, Answer callback)
{
    LQorvane::Instance()->addPvpScore(isWin, enemyScore, maxCount, myScore, std::move(callback));
}

void PVPDataManager::AddMultiPvpScore(bool isWin, Answer callback)
{
    const int heroes = int(MultiPVPManager::CheckCanUseHeros().size());
    const int limit = ArenaWeek::isWeekend() ? heroes * MultiPVPManager::usesOfHero / 3 + 3 : 10;
    LQorvane::Instance()->save3V3Score(isWin, limit, std::move(callback));
}

void PVPDataManager::getPvpRank(int limit, Answer callback)
{
    LQorvane::Instance()->getPvpRank(limit, std::move(callback));
}

void PVPDataManager::getMultiPvpRank(int count, Answer callback)
{
    if (ArenaWeek::isWeekend())
        LQorvane::Instance()->get3V3Rank(count, std::move(callback));
    else
        LQorvane::Instance()->get3V3Top10(std::move(callback));
}

// By his own record: nothing that the player has raised counts.
static FightAttribute worthOf(const HeroData &rival)
{
    FightAttribute worth = DataManager::Instance().getFightAttributeForpowerWithSkinLevel(
        rival, rival.RoleID, rival.SkinLevel, true, false);
    const FightAttribute ties = TiesDataManager::GetRivalsAttribute(rival);
    for (const auto stat : FightAttribute::all)
        worth.*stat += ties.*stat;
    return worth;
}

bool PVPDataManager::takeOpponents(const RivalTeam &rival)
{
    decltype(EnemyData) slots;
    for (size_t place = 0; place < slots.size(); ++place) {
        PVPEnemyData &slot = slots[place];
        if (rival.heroes[place])
            slot.roleData = HeroRows::CreatRoleFromRoleSave(*rival.heroes[place]);
        if (!slot.roleData)
            continue;
        slot.fightAttribute = worthOf(*slot.roleData);
        for (const int id : rival.team.skillId)
            if (const auto skill = SkillDataManager::CreateSkill(id))
                slot.cardSkill.push_back(skill);
    }
    if (std::ranges::none_of(slots, [](const PVPEnemyData &slot) { return slot.roleData != nullptr; }))
        return false;
    EnemyData = slots;
    return true;
}

// --- What is kept of the duels

static constexpr int freeChallenges = 10;

void PVPDataManager::SaveGold(int n)
{
    MPlayerPrefs::SetInt("pvpg", n);
}

int PVPDataManager::ReadGold()
{
    return MPlayerPrefs::GetInt("pvpg");
}

void PVPDataManager::SaveEnemyUID(const std::string &uid)
{
    MPlayerPrefs::SetString("euid", uid);
}

std::string PVPDataManager::ReadEnemyUID()
{
    return MPlayerPrefs::GetString("euid", "0");
}

void PVPDataManager::SaveChallengeNum(int n)
{
    MPlayerPrefs::SetInt("pvpcn", n);
}

int PVPDataManager::ReadChallengeNum()
{
    return MPlayerPrefs::GetInt("pvpcn", freeChallenges);
}

void PVPDataManager::ClearTodayPVPTimes()
{
    MPlayerPrefs::DeleteKey("pvpcn");
}

static OpenRequests duels("duel", false); // the latest
static constexpr const char *latest = "latest", *inOlderSaves = "phnu";

void PVPDataManager::SaveNotUpload(const std::string &text)
{
    if (MPlayerPrefs::HasKey(inOlderSaves))
        MPlayerPrefs::DeleteKey(inOlderSaves);
    if (text.empty())
        duels.strikeOff(latest);
    else
        duels.note(latest, text);
}

std::string PVPDataManager::GetNotUpload()
{
    const auto unsent = duels.all();
    return unsent.empty() ? MPlayerPrefs::GetString(inOlderSaves) : unsent.front().what;
}

// --- A duel counts once

namespace {
// "950_990_1_12_01/01/2024". Older versions wrote the scores only, or no season.
struct UnsentDuel {
    int enemyScore = 0, myScore = 0;
    bool isWin = false;
    int fightsBefore = -1; // as the service counted them: once it has more, this one has arrived
    std::string season = ArenaWeek::season().shortText();

    std::string ToString() const
    {
        return join(std::array{enemyScore, myScore, int(isWin), fightsBefore}, "_") + '_' + season;
    }

    static std::optional<UnsentDuel> stored()
    {
        auto parts = split(PVPDataManager::GetNotUpload(), "_");
        parts.resize(5);
        const auto enemy = toInt(parts[0]), own = toInt(parts[1]);
        if (!enemy || !own)
            return {};
        UnsentDuel duel{*enemy, *own, parts[2] == "1", toInt(parts[3]).value_or(-1)};
        if (!parts[4].empty())
            duel.season = parts[4];
        return duel;
    }

    // A season that is over counts no more fights.
    bool isCountedIn(const MyInfo &standing) const
    {
        return DateTime::parse(season).value_or(DateTime()) < ArenaWeek::season() ||
               (fightsBefore >= 0 && standing.total > fightsBefore);
    }

    // The next duel may have begun by the time an answer comes.
    void strikeOff() const
    {
        if (const auto now = stored(); now && now->ToString() == ToString())
            PVPDataManager::SaveNotUpload("");
    }
};

DateTime answerAwaitedUntil;

void sendDuel(const UnsentDuel &duel, PVPDataManager::Answer answered)
{
    constexpr int patience = 15;
    const int allowance = freeChallenges + 10 * VipTowerSys::GetVipBouns().addPvpTimes;
    answerAwaitedUntil = TimeDataManager::NowTime().addSeconds(patience);
    PVPDataManager::AddPvpScore(duel.isWin, duel.enemyScore, allowance, duel.myScore,
                                [answered](const std::string &reply) {
                                    answerAwaitedUntil = {};
                                    answered(reply);
                                });
}
} // namespace

void PVPDataManager::beginDuel(int enemyScore, const MyInfo &standing)
{
    const auto earlier = UnsentDuel::stored();
    const bool isOwed = earlier && !earlier->isCountedIn(standing);
    if (isOwed) // its last chance: only one is kept
        sendDuel(*earlier, [](const std::string &) {});
    SaveNotUpload(UnsentDuel{enemyScore, standing.score, false, standing.total + isOwed}.ToString());
}

void PVPDataManager::reportDuel(bool isWin, std::function<void(const ScoreReply &)> accepted)
{
    auto duel = UnsentDuel::stored();
    if (!duel)
        return;
    duel->isWin = isWin;
    SaveNotUpload(duel->ToString());
    sendDuel(*duel, [duel, accepted](const std::string &text) {
        MDebug::Log("胜场发送" + text);
        if (const auto reply = ScoreReply::Parse(text)) {
            duel->strikeOff();
            accepted(*reply);
        }
    });
}

void PVPDataManager::CheckNotUpload(const MyInfo &standing, std::function<void()> sent)
{
    const auto duel = UnsentDuel::stored();
    if (!duel || TimeDataManager::NowTime() < answerAwaitedUntil)
        return;
    if (duel->isCountedIn(standing))
        return duel->strikeOff();
    sendDuel(*duel, [duel, sent](const std::string &reply) {
        if (!ParseToJson(reply).contains("status"))
            return; // the next visit sends it again
        duel->strikeOff();
        sent();
    });
}
