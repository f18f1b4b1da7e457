/*
 * Stores the progress of Tamsivar's and Pellan's mission chains as text and hands it to the shared
 * chain code as a MissionProgress. Each chain is built with a pair of functions, one that reads
 * its record and one that writes and saves it. A record whose missionType is 0 has not begun, and
 * gets its type and total from beginningOf. Pellan's record also holds the day's tries, which are
 * changed apart from his missions.
 */
#include "features/legends/epic_records.h"
#include "data/save/record_reader.h"
#include "data/save/saved.h"
#include "data/tables/rows/heroes.h"
#include "framework/notice/notices.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/roster.h"

// A negative position becomes a huge size_t and so fails the same test as one beyond the end.
static bool liesInChain(const MissionChain &chain, int position, int state)
{
    return size_t(position) < chain.missions().size() && state >= 0 && state <= MissionProgress::ChainDone;
}

// --- Tamsivar

std::optional<EpicMissionSaveData> EpicMissionSaveData::Parse(const std::string &text)
{
    RecordReader pieces(text, "_");
    EpicMissionSaveData record{pieces.number(), pieces.number(), pieces.number(), pieces.number()};
    // This check comes before the fifth number is read, so a record of four numbers still passes.
    if (!pieces.sound() || !liesInChain(MissionChain::tamsivar, record.ID, record.state))
        return std::nullopt;
    record.totalCount = pieces.number(); // older versions did not write it
    return record;
}

std::string EpicMissionSaveData::ToString() const
{
    return join(std::array{ID, state, missonCount, missionType, totalCount}, "_");
}

static Saved<EpicMissionSaveData> savedEpic("sghehdsj", SavedEntry::Preference);

static MissionProgress tamsivarsProgress()
{
    const EpicMissionSaveData &saved = *savedEpic;
    if (!saved.missionType)
        return MissionChain::tamsivar.beginningOf(saved.ID);
    return {saved.ID, saved.state, saved.missonCount, saved.missionType, saved.totalCount};
}

static void keepTamsivars(const MissionProgress &now)
{
    *savedEpic = {now.position, now.state, now.count, now.type, now.total};
    savedEpic.save();
}

const MissionChain MissionChain::tamsivar{
    1, 5036, 35, OUTPUTTYPE::塔维任务, tamsivarsProgress, keepTamsivars};

void TamsivarEpic::ReadData()
{
    savedEpic.readIfDue();
}

void TamsivarEpic::AutoCompleteMission(int toId)
{
    static constexpr struct {
        int stars, level, position;
    } jumps[] = {{2, 20, 11}, {3, 40, 21}, {5, 50, 31}};
    const MissionChain &chain = MissionChain::tamsivar;
    HeroRoster &roster = HeroRoster::Instance();
    if (!roster.IsOwnRole(chain.hero))
        return toast("rvo_248");
    // Any other toId, negative ones too, starts the current mission afresh.
    if (size_t(toId) >= std::size(jumps))
        return chain.keep(chain.beginningOf(chain.progress().position));

    const auto hero = roster.FindRoleInRolelist(chain.hero);
    // Quality is read once, before the first call; from 3 stars, toId 2 calls QualityUp twice for
    // the 5 it asks.
    for (int stars = hero->Quality; stars < jumps[toId].stars; ++stars)
        HeroGrowth::QualityUp(*hero);
    HeroGrowth::LevelUpTo(*hero, jumps[toId].level);
    chain.keep(chain.beginningOf(jumps[toId].position));
}

// --- Pellan

std::optional<PellanLegendRecord> PellanLegendRecord::Parse(const std::string &text)
{
    PellanLegendRecord r;
    RecordReader pieces(text, ",");
    // An empty piece leaves the field its default, while other text that is no number rejects the
    // whole record.
    for (int *field : {&r.PLotRemainTime, &r.curMissionID, &r.missionState, &r.missionCount, &r.missionType,
                       &r.totalCount, &r.BossRemianTime})
        if (const std::string piece = pieces.text(); const auto number = toInt(piece))
            *field = *number;
        else if (!piece.empty())
            return std::nullopt;
    // Mission IDs start at 41, so 41 is position 0 and 44 is position 3.
    const int position = r.curMissionID - PellanLegendDataManager::firstMissionID;
    return pieces.sound() && liesInChain(MissionChain::pellan, position, r.missionState) ? std::optional(r)
                                                                                         : std::nullopt;
}

std::string PellanLegendRecord::ToString() const
{
    return join(std::array{PLotRemainTime, curMissionID, missionState, missionCount, missionType, totalCount,
                           BossRemianTime},
                ",");
}

static Saved<PellanLegendRecord> savedPellan(PellanLegendDataManager::Pellan_Legend_Data,
                                             SavedEntry::Preference);

const MissionChain MissionChain::pellan{
    2, 5050, 89, OUTPUTTYPE::佩兰副本, PellanLegendDataManager::progress, PellanLegendDataManager::keep};

PellanLegendRecord &PellanLegendDataManager::ReadData()
{
    PellanLegendRecord &record = *savedPellan;
    // A fresh record has curMissionID 0, which is raised to 41 before the position is taken, since
    // beginningOf needs one within the chain. What is filled in here stays in memory until a
    // method saves it.
    if (!record.missionType) {
        record.curMissionID = std::max(record.curMissionID, firstMissionID);
        const MissionProgress begun = MissionChain::pellan.beginningOf(record.curMissionID - firstMissionID);
        record.missionType = begun.type;
        record.totalCount = begun.total;
    }
    return record;
}

void PellanLegendDataManager::SetRemainNum(int value)
{
    // The value is taken off, not set: 5 left and a value of 2 give 3, and it stops at 0.
    ReadData().PLotRemainTime = std::max(0, GetRemainNum() - value);
    savedPellan.save();
}

void PellanLegendDataManager::ReduceBossRemainTime()
{
    ReadData().BossRemianTime = std::max(0, GetBossRemianTime() - 1);
    savedPellan.save();
}

void PellanLegendDataManager::ClearData()
{
    // Only the tries are renewed; the missions go on where they were.
    PellanLegendRecord &record = ReadData();
    record.PLotRemainTime = record.BossRemianTime = triesADay;
    savedPellan.save();
}

MissionProgress PellanLegendDataManager::progress()
{
    return {GetCurMissionProgressID(), GetCurMissionState(), GetCurMissionCount(), GetCurMissionType(),
            GetCurMissionTotalCount()};
}

void PellanLegendDataManager::keep(const MissionProgress &now)
{
    PellanLegendRecord &r = ReadData();
    // The two counts of tries are copied from the old record, because the whole of it is replaced.
    r = {r.PLotRemainTime, firstMissionID + now.position, now.state, now.count, now.type, now.total,
         r.BossRemianTime};
    savedPellan.save();
}
