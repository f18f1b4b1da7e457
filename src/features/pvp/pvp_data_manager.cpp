/*
 * Turns the player's line-ups into upload records, passes arena requests on to LQorvane and makes
 * the stored team of a rival into EnemyData. A duel runs through beginDuel and then reportDuel:
 * the first stores it as a loss, the second adds the win and sends it. The stored text is cleared
 * only once a fitting answer has come, and until then CheckNotUpload can send it again. The
 * runningDuel text and the time in lastSent are shared by these steps, so beginDuel has to come
 * before reportDuel.
 */
#include "features/pvp/pvp_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/save/record_reader.h"
#include "data/save/save_data_manager.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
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
    // The subtraction is done in 64 bits because two distant int scores could overflow. With 1000
    // against 1140 the lead is 140 / 14 = 10, so a win brings 22 + 10 = 32 and a loss costs 22 -
    // 10 = 12. The limits keep a win between 5 and 46 and a loss between 5 and 26.
    const float lead = float(int64_t(EnemyScore) - MyScore) / 14;
    return isWin ? int(std::clamp(lead + 22, 5.f, 46.f)) : -int(std::clamp(-lead + 22, 5.f, 26.f));
}

// --- The player's teams

int PVPDataManager::GetTotalPower(const Heroes &list)
{
    return LineUp::powerOf(list);
}

// An empty place is skipped but keeps its index, so the four columns stay aligned by place. Heroes
// beyond pvp::teamSize are left out of the columns, though the whole list goes into the power. The
// card skills are the player's current ones, whichever list is given.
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

// The VIP level is set on a copy of the profile, so the stored player is not changed by building
// an entry for display.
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
    // The player's own heroes must be saved before the loop below, since that loop reads their
    // texts back from the archive. In the other order the upload would carry the heroes as they
    // were at the last save.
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

// Any type other than pvp1 sends the 3v3 team.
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

// The group is not used: the service draws the rival by itself.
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
    // On a weekend the limit grows with the usable heroes. Multiplying before the integer division
    // rounds down only once: if usesOfHero were 2, 7 heroes would give 14 / 3 = 4, plus 3, so 7.
    const int limit = ArenaWeek::isWeekend() ? heroes * MultiPVPManager::usesOfHero / 3 + 3 : 10;
    LQorvane::Instance()->save3V3Score(isWin, limit, std::move(callback));
}

void PVPDataManager::getPvpRank(int limit, Answer callback)
{
    LQorvane::Instance()->getPvpRank(limit, std::move(callback));
}

// On weekdays the count plays no part, as the other request has a fixed size.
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
    // The ties are worked out apart from the hero's own attributes and added stat by stat, through
    // the member pointers in FightAttribute::all.
    FightAttribute worth = DataManager::Instance().getFightAttributeForpowerWithSkinLevel(
        rival, rival.RoleID, rival.SkinLevel, true, false);
    const FightAttribute ties = TiesDataManager::GetRivalsAttribute(rival);
    for (const auto stat : FightAttribute::all)
        worth.*stat += ties.*stat;
    return worth;
}

bool PVPDataManager::takeOpponents(const RivalTeam &rival)
{
    // Filling a fresh set leaves nothing of the former rival behind, and EnemyData stays as it was
    // if no hero can be made. A place without a hero is passed over and gets no skills.
    decltype(EnemyData) slots;
    for (size_t place = 0; place < slots.size(); ++place) {
        PVPEnemyData &slot = slots[place];
        if (rival.heroes[place])
            slot.roleData = HeroRows::CreatRoleFromRoleSave(*rival.heroes[place]);
        if (!slot.roleData)
            continue;
        slot.fightAttribute = worthOf(*slot.roleData);
        // The card skills belong to the team, yet each filled slot gets skill objects created for
        // itself. An id for which none can be created is skipped.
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

// Gives "0" as long as no opponent has been saved.
std::string PVPDataManager::ReadEnemyUID()
{
    return MPlayerPrefs::GetString("euid", "0");
}

void PVPDataManager::SaveChallengeNum(int n)
{
    MPlayerPrefs::SetInt("pvpcn", n);
}

// A missing key means a full day's allowance of 10, which is why ClearTodayPVPTimes only has to
// delete it.
int PVPDataManager::ReadChallengeNum()
{
    return MPlayerPrefs::GetInt("pvpcn", freeChallenges);
}

void PVPDataManager::ClearTodayPVPTimes()
{
    MPlayerPrefs::DeleteKey("pvpcn");
}

void PVPDataManager::SaveNotUpload(const std::string &text)
{
    MPlayerPrefs::SetString("phnu", text);
}

std::string PVPDataManager::GetNotUpload()
{
    return MPlayerPrefs::GetString("phnu");
}

// --- A duel counts once

// "950_990_1": the rival's score, the player's own, and whether it was won. A loss needs no third part.
static std::string runningDuel;
// Minus infinity means that no answer is awaited: adding the patience leaves it minus infinity, so
// CheckNotUpload goes straight on.
static double lastSent = -HUGE_VAL; // its answer may still be on the way

static void sendDuel(const std::string &result, PVPDataManager::Answer answered)
{
    // With addPvpTimes at 2 the allowance is 10 + 10 * 2 = 30 duels.
    const int allowance = freeChallenges + 10 * VipTowerSys::GetVipBouns().addPvpTimes;
    RecordReader parts(result, "_");
    // The reader moves forward with each call, so the order here must match the text: rival's
    // score, own score, then the win read below.
    const int enemyScore = parts.number(), myScore = parts.number();
    // Set before the request, so that an answer arriving at once can still reset it.
    lastSent = Time::sinceStart;
    PVPDataManager::AddPvpScore(parts.truth(), enemyScore, allowance, myScore,
                                [answered](const std::string &reply) {
                                    lastSent = -HUGE_VAL;
                                    answered(reply);
                                });
}

// The next duel may have begun by the time an answer comes.
static void forgetDuel(const std::string &result)
{
    // Say "950_990_1" is answered while "1010_1012" is already stored: the texts differ, so the
    // newer duel stays.
    if (PVPDataManager::GetNotUpload() == result)
        PVPDataManager::SaveNotUpload("");
}

// An older unanswered result is dealt with first, because there is only one place to store a duel
// and the new one overwrites it. The own score is fixed here as it stood before the fight.
void PVPDataManager::beginDuel(int enemyScore, const MyInfo &standing)
{
    CheckNotUpload();
    runningDuel = toText(enemyScore) + '_' + toText(standing.score);
    SaveNotUpload(runningDuel);
}

void PVPDataManager::reportDuel(bool isWin, std::function<void(const ScoreReply &)> accepted)
{
    const std::string result = runningDuel + (isWin ? "_1" : "");
    // Stored before sending, so a game closed in between still has the win to send next time.
    SaveNotUpload(result);
    sendDuel(result, [result, accepted](const std::string &text) {
        MDebug::Log("胜场发送" + text);
        // The stored text is kept when no score can be read from the answer, and CheckNotUpload
        // takes it from there.
        if (const auto reply = ScoreReply::Parse(text)) {
            forgetDuel(result);
            accepted(*reply);
        } else {
            Log::warning("pvp: the duel is not booked yet: " + (text.empty() ? "no answer" : text));
        }
    });
}

// Older versions kept each duel as a request.
static void sendOlderDuels()
{
    // Static because the answers may come after this function has returned, and they still need
    // the list to strike a duel off.
    static OpenRequests duels("duel", false);
    for (const OpenRequests::Note &duel : duels.all())
        sendDuel(duel.what, [id = duel.id](const std::string &reply) {
            if (statusOf(reply, -1) >= 0)
                duels.strikeOff(id);
        });
}

// Does nothing within 30 seconds of an unanswered send: after one at 100, a call at 120 returns
// and one at 130 goes on. Without this pause a duel still under way would be sent twice. The
// callback runs only if a stored result was sent and answered, so a caller must not wait for it.
void PVPDataManager::CheckNotUpload(std::function<void()> counted)
{
    constexpr double patience = 30;
    if (Time::sinceStart < lastSent + patience)
        return;
    sendOlderDuels();
    if (const std::string result = GetNotUpload(); !result.empty())
        sendDuel(result, [result, counted](const std::string &reply) {
            // A status of 0 or more settles the duel here, even one that ScoreReply::Parse would
            // not accept.
            if (statusOf(reply, -1) < 0) // nobody has heard it
                return;
            forgetDuel(result);
            if (counted)
                counted();
        });
}
