/*
 * Sends crews on missions, follows them by the clock and pays out what they bring. A record's
 * place in the list is also its mission's row in DataManager::Airport, so the order must be kept.
 * DealMissionStateData reads the list and brings the states up to date; send and collect start
 * from it, change one record and save the whole list. The new states are worked out at each
 * reading, and are stored only when something saves the list.
 */
#include "features/hometown/airport_missions.h"
#include "data/clock/clock_rules.h"
#include "data/clock/time_data_manager.h"
#include "data/save/careful_reading.h"
#include "data/save/profile.h"
#include "data/save/record_reader.h"
#include "data/save/save_key.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/items.h"
#include "data/tables/rows/maps.h"
#include "engine/core/draws.h"
#include "framework/core/value_text.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/item_data_manager.h"

#include <algorithm>

static const std::string airportMissionsKey = std::to_string(int(SAVE_KEY_ENUM::备用7));

std::optional<AirportMissionData> AirportMissionData::Parse(const std::string &text)
{
    RecordReader pieces(text, "_");
    const int state = pieces.number();
    // Braces read from left to right, so this follows the order of ToString: state, chance, three
    // heroes, start. "1_80_12_15_0_" and a date is a running mission with an empty third seat.
    const AirportMissionData record{MISSION_STATE_ENUM(state),
                                    pieces.number(),
                                    {pieces.number(), pieces.number(), pieces.number()},
                                    pieces.date()};
    // Too few or too many pieces, or a state outside 0 to 3, make the text unreadable.
    return pieces.sound() && !pieces.left() && state >= 0 && state <= 3 ? std::optional(record)
                                                                        : std::nullopt;
}

std::string AirportMissionData::ToString() const
{
    return formatted("{0}_{1}_{2}_{3}_{4}_{5}",
                     {state, prob, heroID[0], heroID[1], heroID[2], beginTime.text()});
}

int AirportMissions::GetAllTimes()
{
    // Whole division comes first: level 14 gives 14 / 5 = 2, and so 4 missions. Below level 5
    // there are none.
    return PlayerDataManager::Instance().Player.Level / 5 * 2;
}

struct OldAirportMission {
    int state = 0, prob = 0;
    std::vector<int> heroID;
    std::string beginTime;
    FIELDS(state, prob, heroID, beginTime)

    DateTime begin() const // from "2024-01-05T08:30:00", and whatever follows
    {
        // The first 19 characters reach to the seconds. A text that still can't be read gives an
        // unset date.
        std::string date = beginTime.substr(0, 19);
        std::ranges::replace(date, 'T', ' ');
        return DateTime::parse(date).value_or(DateTime());
    }
};

// Older versions shared their entry with the world boss; the oldest kept a preference for each mission.
static AirportMissions::Records takeOldMissions()
{
    AirportMissions::Records records;
    const auto pieces = split(SaveDataManager::GetGameArchiveDic(SaveKey::RECORD_MISSION_STATE), ",");
    // The shared entry is taken only if all its pieces read as missions; otherwise the single
    // preferences are tried.
    if (std::ranges::all_of(pieces,
                            [](const auto &piece) { return AirportMissionData::Parse(piece).has_value(); })) {
        for (const std::string &piece : pieces)
            records.push_back(*AirportMissionData::Parse(piece));
        return records;
    }
    for (int slot = 0; slot < AirportMissions::GetAllTimes(); ++slot) {
        const std::string name = "rdk4qsaf21s2" + std::to_string(slot);
        const auto old = readOldSave<OldAirportMission>(name);
        AirportMissionData &record = records.emplace_back();
        // A state out of range is brought into 0 to 3, as Parse would refuse it at the next
        // reading. Seats that the old list doesn't fill stay 0.
        record = {MISSION_STATE_ENUM(std::clamp(old.state, 0, 3)), old.prob, {}, old.begin()};
        std::copy_n(old.heroID.begin(), std::min<size_t>(3, old.heroID.size()), record.heroID.begin());
        // The old entry is gone after this, so the caller has to save the records it gets.
        SaveDataManager::DeleteKey(name);
    }
    return records;
}

AirportMissions::Records AirportMissions::ReadMissionStateData()
{
    Records records;
    if (const std::string text = SaveDataManager::GetGameArchiveDic(airportMissionsKey); !text.empty()) {
        for (const std::string &piece : split(text, ",")) {
            const auto record = AirportMissionData::Parse(piece);
            // The whole text is put aside before a later save can replace it. An empty piece is no
            // reason for that and simply becomes a blank record.
            if (!record && !piece.empty())
                SaveDataManager::putAside(airportMissionsKey, text);
            records.push_back(record.value_or(AirportMissionData())); // the others keep their places
        }
    } else if (records = takeOldMissions(); !records.empty()) {
        SaveMissionStateData(records);
    }
    // The list grows with the player's level but isn't cut here, so it may be longer than
    // GetAllTimes says.
    records.resize(std::max(records.size(), size_t(GetAllTimes())));
    return records;
}

void AirportMissions::SaveMissionStateData(const Records &records)
{
    std::vector<std::string> pieces;
    for (const AirportMissionData &record : records)
        pieces.push_back(record.ToString());
    SaveDataManager::SaveData(airportMissionsKey, join(pieces, ","));
}

DateTime AirportMissions::endOf(const AirportMissionData &record, size_t mission)
{
    return record.beginTime.addSeconds(DataManager::Airport[mission]->Time * 60);
}

AirportMissions::Records AirportMissions::DealMissionStateData()
{
    using enum MISSION_STATE_ENUM;
    Records records = ReadMissionStateData();
    bool wasAhead = false;
    // The result is gathered with |= so that bringBack reaches each running mission, even after
    // one has already reported a change.
    for (AirportMissionData &record : records)
        wasAhead |= record.state == 进行中1 && bringBack(record.beginTime);
    if (wasAhead)
        SaveMissionStateData(records);
    const DateTime now = TimeDataManager::NowTime();
    // A running mission is finished at the very second of its end, and one in state 通过3 opens
    // again on another date. State 完成2 stays until it is collected. Records beyond the table have
    // no duration, hence the check of k.
    for (size_t k = 0; k < records.size(); ++k)
        if (records[k].state == 进行中1 && k < DataManager::Airport.size() && endOf(records[k], k) <= now)
            records[k].state = 完成2;
        else if (records[k].state == 通过3 && records[k].beginTime.date() != now.date())
            records[k].state = 未开始0;
    return records;
}

AirportMissions::Records AirportMissions::missions()
{
    Records records = DealMissionStateData();
    // Records without a row in the table are dropped, so callers can use the place as an index
    // there.
    records.resize(std::min(records.size(), DataManager::Airport.size()));
    return records;
}

int AirportMissions::GetUnStartNums()
{
    if (PlayerDataManager::Instance().Player.Scene <= 23 || GetAllTimes() == 0)
        return 0;
    return int(
        std::ranges::count(DealMissionStateData(), MISSION_STATE_ENUM::未开始0, &AirportMissionData::state));
}

bool AirportMissions::CanShowRedpoint()
{
    return TimeDataManager::isServerTime && GetUnStartNums() > 0;
}

AirportMissions::Heroes AirportMissions::freeHeroes()
{
    // A copy, so the roster keeps its heroes and their order.
    Heroes heroes = HeroRoster::Instance().roleList;
    const Records records = missions();
    // A hero is busy while any record names him, also when the mission is finished but not yet
    // collected.
    std::erase_if(heroes, [&](const auto &hero) {
        return !hero->isOwn || std::ranges::any_of(records, [&](const AirportMissionData &record) {
            return std::ranges::count(record.heroID, baseIdOf(*hero)) > 0;
        });
    });
    // Highest level first; heroes of equal level keep the order of the roster.
    std::ranges::stable_sort(heroes, std::greater(), &HeroData::Level);
    return heroes;
}

int AirportMissions::CalculateProb(const Crew &crew, size_t mission)
{
    int levels = 0;
    for (const auto &hero : crew)
        levels += hero ? hero->Level : 0;
    // The sum is divided by three even with empty seats: levels 30 and 20 against a needed 25 give
    // 50 / 3 / 25, which is 66 percent. A needed level of 0 counts as 1 to avoid dividing by zero.
    return std::min(
        100, int(float(levels) / 3 / float(std::max(1, DataManager::Airport[mission]->NeedLevel)) * 100));
}

bool AirportMissions::send(size_t mission, const Crew &crew)
{
    Records records = DealMissionStateData();
    if (crew == Crew() || records.at(mission).state != MISSION_STATE_ENUM::未开始0)
        return false;
    // The chance is fixed at the start, so levels gained on the way don't change it.
    records[mission] = {
        MISSION_STATE_ENUM::进行中1, CalculateProb(crew, mission), {}, TimeDataManager::NowTime()};
    // Base ids are stored, as freeHeroes compares by them. An empty seat becomes 0, which
    // settleMission skips.
    std::ranges::transform(crew, records[mission].heroID.begin(),
                           [](const auto &hero) { return hero ? baseIdOf(*hero) : 0; });
    SaveMissionStateData(records);
    return true;
}

static float partOfLevel(const HeroData &hero)
{
    const int need = hero.Level < hero.MaxLevel() ? HeroGrowth::getRoleLevelUpExp(hero) : 0;
    // At the highest level, or where nothing is needed, the bar is full; this also avoids a
    // division by zero.
    return need > 0 ? std::min(1.f, float(hero.RoleExp) / float(need)) : 1;
}

static AirportMissions::Outcome settleMission(const AirportMissionData &record, const AirportData &row)
{
    const int luckyNum = Draws::below(0, 100), successNum = Draws::below(0, 100);
    // With a chance of 80, Common 50 and Excellent 85, draws of 30 for success and 60 for luck
    // give grade 2. A success draw of 80 already gives grade 0.
    const int grade = successNum >= record.prob  ? 0
                      : luckyNum < row.Common    ? 1
                      : luckyNum < row.Excellent ? 2
                                                 : 3;
    AirportMissions::Outcome outcome{
        COMPLETE_STATE_ENUM(grade), {}, {}, successNum <= record.prob ? row.AwardExp : 0};
    // The grade is also the number of fragments tried for; one that can't be made is passed over.
    for (int i = 0; i < grade; ++i)
        if (const auto fragment = ItemDataManager::RandomCreateDebrise()) {
            outcome.debrisData.push_back(fragment->ItemID);
            Grants::AddAllData(fragment->ItemID, 1, OUTPUTTYPE::航空港);
        }
    HeroRoster &roster = HeroRoster::Instance();
    for (const int id : record.heroID)
        if (const auto hero = id ? roster.FindRoleInRolelist(id) : nullptr) {
            // Level and progress must be read before the experience is added, or the outcome
            // couldn't tell what changed. A hero who gains nothing is still listed.
            const int level = hero->Level;
            const float before = partOfLevel(*hero);
            if (outcome.exp > 0) {
                HeroGrowth::AddExp(*hero, outcome.exp, true);
                HeroGrowth::LevelUp(*hero, true);
            }
            outcome.heroDataList.push_back({hero, hero->Level > level, before, partOfLevel(*hero)});
        }
    return outcome;
}

std::optional<AirportMissions::Outcome> AirportMissions::collect(size_t mission)
{
    Records records = DealMissionStateData();
    if (records.at(mission).state != MISSION_STATE_ENUM::完成2)
        return {};
    const AirportMissionData finished = std::exchange(records[mission], {});
    // A mission begun today closes its place until the date changes. One begun yesterday evening
    // and collected this morning leaves it open at once.
    if (TimeDataManager::IsSameDay(finished.beginTime))
        records[mission] = {MISSION_STATE_ENUM::通过3, 0, {}, TimeDataManager::NowTime()};
    // Saved before the rewards are drawn, so a second call finds no finished mission and pays
    // nothing.
    SaveMissionStateData(records);
    return settleMission(finished, *DataManager::Airport[mission]);
}
