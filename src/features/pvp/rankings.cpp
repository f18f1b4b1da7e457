/*
 * Sends the player's ranking values, fetches rankings as raw text and keeps count of the daily
 * salutes. GetRankData hands its caller the unparsed answer, which AnalyRankData then turns into a
 * ServerRankData or a notice of failure. RankWorship works apart from the service: its counts lie
 * in one preference string, indexed by ranking type less one.
 */
#include "features/pvp/rankings.h"
#include "data/save/m_player_prefs.h"
#include "data/tables/rows/heroes.h"
#include "engine/text/delimited.h"
#include "features/pvp/pc_tester.h"
#include "framework/core/m_debug.h"
#include "framework/notice/notices.h"
#include "inventory/grants/grants.h"
#include "inventory/pay.h"
#include "sdk/domestic/l_qorvane.h"
#include <nlohmann/json.hpp>

COMPONENT(SendRankInfo)

static std::string nameOfRanking(RANK_TYPE type)
{
    // The order must follow RANK_TYPE, which counts from 1: type 3 reads names[2], "pvp_1v1". A
    // type of 0 would read before the array.
    static constexpr const char *names[pvp::rankTypes] = {"diamond_sum",    "diamond_weekly_consume",
                                                          "pvp_1v1",        "pvp_3v3",
                                                          "fighting_power", "role_highest_fighting_power"};
    return names[int(type) - 1];
}

void SendRankInfo::SendRankData(RANK_TYPE type, int value, const HeroData *heroData, const std::string &uid,
                                bool isTest)
{
    // Most rankings take a bare number. The one for the strongest hero takes a small JSON text
    // with his id, level and quality, which ServerRankData::Parse reads back as role1 to role3.
    std::string sent = toText(value);
    if (type == RANK_TYPE::role_highest_fighting_power && heroData)
        sent = textOf({{"value", value},
                       {"role1", heroData->RoleID},
                       {"role2", heroData->Level},
                       {"role3", toText(heroData->Quality)}});
    // The test route names the ranking in words, while WWWSend gives its number.
    if (isTest)
        PCTester::Instance()->setVirtualRanks(nameOfRanking(type), sent, nullptr, uid);
    else
        WWWSend(type, sent);
}

void SendRankInfo::WWWSend(RANK_TYPE type, const std::string &value)
{
    LQorvane::Instance()->setAllRanks(toText(int(type)), value, nullptr);
}

void SendRankInfo::GetRankData(RANK_TYPE type, Answer onGetOver)
{
    MDebug::Log("ranktype:" + nameOfRanking(type));
    WWWGet(type, std::move(onGetOver));
}

void SendRankInfo::WWWGet(RANK_TYPE type, Answer onGetOver)
{
    LQorvane::Instance()->getAllRanks(toText(int(type)), std::move(onGetOver));
}

std::optional<ServerRankData> SendRankInfo::AnalyRankData(const std::string &jsonStr)
{
    const auto ranking = ServerRankData::Parse(jsonStr);
    if (!ranking)
        confirm("pvp_ranking_failed");
    return ranking;
}

// --- Worship

std::array<int, pvp::rankTypes> RankWorship::ReadData()
{
    // Starts at zero, so a missing, short or partly unreadable string counts as not yet saluted.
    std::array<int, pvp::rankTypes> mobaiNum{};
    const auto counts = split(MPlayerPrefs::GetString(SAVE_MOBAI_DATA), "_");
    for (size_t i = 0; i < std::min(counts.size(), mobaiNum.size()); ++i)
        mobaiNum[i] = toInt(counts[i]).value_or(0);
    return mobaiNum;
}

bool RankWorship::isLeft()
{
    return std::ranges::count(ReadData(), 0) > 0;
}

bool RankWorship::worship(RANK_TYPE type)
{
    if (isDone(type))
        return false;
    // From an empty record, saluting type 3 stores "0_0_1_0_0_0". This is saved before the gold is
    // granted and the event raised, so a listener that asks again already finds it done.
    auto mobaiNum = ReadData();
    mobaiNum[size_t(type) - 1] = 1;
    MPlayerPrefs::SetString(SAVE_MOBAI_DATA, join(mobaiNum, "_"));
    Grants::AddAllData(Currencies::Gold, gold, OUTPUTTYPE::游戏内活动);
    worshipped();
    return true;
}

// With the key gone ReadData gives zeros again, which opens the rankings for a new day.
void RankWorship::ClearData()
{
    MPlayerPrefs::DeleteKey(SAVE_MOBAI_DATA);
}
