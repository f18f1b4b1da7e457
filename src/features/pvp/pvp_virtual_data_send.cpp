/*
 * Builds profiles, teams, scores and hero rankings for made-up players and hands them to PCTester
 * under invented uids. The operations run one callback per table row through forMadeUpPlayers,
 * most of them by way of seedAloud, which logs the start and the end. Row and uid belong together,
 * so profile, teams and scores sent by separate operations land on the same player. The answers
 * for profiles, teams and scores are only logged.
 */
#include "features/pvp/pvp_virtual_data_send.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/challenges.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/draws.h"
#include "engine/text/delimited.h"
#include "features/pvp/pc_tester.h"
#include "features/pvp/rankings.h"
#include "framework/core/m_debug.h"
#include "inventory/heroes/rows.h"
#include <nlohmann/json.hpp>

COMPONENT(PVPVirtualDataSend)

using Seeding = std::function<void(int row, const std::string &uid)>;

static void forMadeUpPlayers(const Seeding &send)
{
    // Rows 10 to 59 become uids "10010" to "10059". A table of 40 rows ends the loop at 39, and
    // one of 10 or fewer sends nothing.
    for (int row = 10; row < std::min(60, int(DataManager::playerDataXml.size())); ++row)
        send(row, "100" + toText(row));
}

static void seedAloud(const Seeding &send)
{
    MDebug::LogError("开始");
    forMadeUpPlayers(send);
    MDebug::LogError("结束");
}

// The result starts as zeros, so missing or unreadable numbers count as 0: "5001,x" gives 5001 and
// then zeros. Numbers beyond the last place are dropped.
static PvpData::Places placesIn(const std::string &column)
{
    PvpData::Places places{};
    const auto numbers = split(column, ",");
    for (size_t place = 0; place < std::min(numbers.size(), places.size()); ++place)
        places[place] = toInt(numbers[place]).value_or(0);
    return places;
}

std::vector<std::string> PVPVirtualDataSend::HeadImage()
{
    std::vector<std::string> portraits;
    for (const auto &[id, hero] : DataManager::Roles)
        if (id <= HeroRows::lastSkin)
            portraits.push_back(hero->RoleIcon);
    return portraits;
}

void PVPVirtualDataSend::SendPlayerData()
{
    // The portraits are gathered once, when the callback is made, and not again for each player.
    seedAloud([portraits = HeadImage()](int index, const std::string &uid) {
        const PlayerDataXml &row = *DataManager::playerDataXml[size_t(index)];
        PlayerData profile;
        profile.PlayerName = row.Name;
        profile.icon = portraits.at(size_t(Draws::below(0, int(portraits.size()))));
        profile.Level = row.PlayerLv;
        profile.vipLevel = row.vip;
        PCTester::Instance()->VirtulGameArchive(textOf({{"1", profile.ToString()}}), SendPlayerDataBack, uid);
    });
}

// The index must be a valid row of playerDataXml, which the range in forMadeUpPlayers ensures.
Json PVPVirtualDataSend::SetPlayerData(int index, const std::string &type)
{
    const PlayerDataXml &row = *DataManager::playerDataXml[size_t(index)];
    PvpData team{{}, placesIn(row.roleId), placesIn(row.roleLv), placesIn(row.roleStar), row.power, {}};
    // The table names the hero or skin as worn, so the base id has to be looked up. A place whose
    // id is unknown keeps base id 0.
    for (size_t place = 0; place < pvp::teamSize; ++place)
        if (const auto hero = HeroRows::FindRoleNotClone(team.roleIds[place]))
            team.baseIds[place] = baseIdOf(*hero);

    Json record;
    record[type] = team.toJson(1);
    // Each hero's text is stored under its base id, the key by which RivalTeam::Parse looks for
    // it. Its quality is 5, whatever stars the team columns give.
    for (size_t place = 0; place < pvp::teamSize; ++place) {
        RoleSaveData hero;
        hero.ID = team.baseIds[place];
        hero.useSkinId = team.roleIds[place];
        hero.Level = team.roleLvs[place];
        hero.Quality = 5;
        record[toText(hero.ID)] = hero.ToString();
    }
    return record;
}

void PVPVirtualDataSend::sendTeams(const std::string &type)
{
    // Capturing by reference is enough, because seedAloud has made its last call before it
    // returns.
    seedAloud([&](int row, const std::string &uid) {
        PCTester::Instance()->VirtulGameArchive(textOf(SetPlayerData(row, type)), SendPlayerDataBack, uid);
    });
}

void PVPVirtualDataSend::SendPlayer1V1ScoreData()
{
    seedAloud([](int, const std::string &uid) {
        // Both scores are drawn afresh for each player, and the duel is booked as won. The own
        // score may be negative.
        const int rivalScore = Draws::below(0, 200), ownScore = Draws::below(-100, 500);
        PCTester::Instance()->virtualAddPvpScore(true, rivalScore, 100, ownScore, AddScoreCallBack, uid);
    });
}

void PVPVirtualDataSend::SendHightRoleNPC()
{
    forMadeUpPlayers([](int, const std::string &uid) {
        const int value = Draws::below(10000, 800000), id = Draws::below(5001, 5040);
        const int quality = Draws::below(2, 6), level = Draws::below(30, 60);
        // Without a hero SendRankData falls back to the bare value, so the player still gets a
        // ranking entry.
        const auto hero = HeroRows::CreateRole(id, quality, level); // none in a gap of the table
        SendRankInfo::SendRankData(RANK_TYPE::role_highest_fighting_power, value, hero.get(), uid, true);
    });
}

// The success flag is not looked at: a failure shows only in the logged text.
void PVPVirtualDataSend::SendPlayerDataBack(bool, const std::string &text)
{
    MDebug::Log("上传玩家列数据:" + text);
}

void PVPVirtualDataSend::AddScoreCallBack(const std::string &text)
{
    MDebug::Log("1v1上传数据::" + text);
}
