/*
 * Keeps the tower's record of floors, day and resting heroes, and runs a fight from setting out to
 * the win. Access goes through today(), which loads the record when due, takes over old saves,
 * opens floors, begins a new day and rolls special heroes before anybody sees it. For a fight,
 * setOut counts the special heroes, getDropZecter draws by that count, and CompleteLevel enters
 * the win. CompleteLevel must come last, as it clears both the team and the count.
 */
#include "features/modes/tower/tower.h"
#include "data/clock/periods.h"
#include "data/save/careful_reading.h"
#include "data/save/profile.h"
#include "data/save/record_reader.h"
#include "data/save/save_key.h"
#include "data/save/saved.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/core/draws.h"
#include "framework/core/m_debug.h"
#include "inventory/gear/zecter_data_manager.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/pay.h"
#include "windows/progress_gates.h"

namespace tower {

// Floor 0 is map 200 and floor 7 is map 207; the coins below go by the same floor number.
constexpr int firstMap = 200, floors = FCTDataManager::TotalLevels;
constexpr int awardHonorCoin[floors] = {200, 225, 250, 300, 350, 400, 800, 1200};

// --- The record

// "5025_5036_5050,1_1_2"
static std::optional<FCTSaveData> parseFloor(const std::string &text)
{
    // The example above gives three special heroes, a floor that is open and passed, and 2 wins.
    // The braces below read the three states in that order.
    RecordReader halves(text, ",");
    std::vector<int> special = halves.numbers("_");
    RecordReader state(halves.text(), "_");
    const FCTSaveData floor{std::move(special), state.truth(), state.truth(), state.number()};
    return halves.sound() && state.sound() ? std::optional(floor) : std::nullopt;
}

static std::string formatFloor(const FCTSaveData &floor)
{
    return join(floor.SpecialRoles, "_") + "," +
           join(std::array{int(floor.isOpen), int(floor.isPassed), floor.EnterTimes}, "_");
}

struct Record {
    std::vector<FCTSaveData> TowerSaveList;
    DateTime currentDate;
    std::vector<int> usedRoleId;

    // A damaged floor costs no other floor.
    static std::optional<Record> Parse(const std::string &text)
    {
        // Each level of the text has its own separator: ";" between the three parts, "+" between
        // floors, "," within a floor and "_" between numbers. ToString must keep to the same
        // order.
        RecordReader pieces(text, ";");
        Record record{pieces.list("+", parseFloor), pieces.date(), pieces.numbers("_")};
        if (!pieces.sound())
            SaveDataManager::putAside(SaveKey::SAVE_FCT_DATA, text);
        return record;
    }
    std::string ToString() const
    {
        std::vector<std::string> texts;
        std::ranges::transform(TowerSaveList, std::back_inserter(texts), formatFloor);
        return join(texts, "+") + ";" + currentDate.text() + ";" + join(usedRoleId, "_");
    }
};

static Saved<Record> record(SaveKey::SAVE_FCT_DATA);

static bool importOldSave()
{
    constexpr const char *oldFloors = "PyrellecrestTowerSaving", *oldDay = "FCT_CURRENTDATA",
                         *oldHeroes = "RoleUsed";
    if (!SaveDataManager::HasKey(oldFloors))
        return false;
    record->TowerSaveList = readOldSave<std::vector<FCTSaveData>>(oldFloors);
    record->usedRoleId = readOldSave<std::vector<int>>(oldHeroes);
    // The old save knew only the day of the year. If that is today, the date is set as well, so
    // that the imported wins and resting heroes count for the current day.
    if (preferences().getString(oldDay) == toText(TimeDataManager::NowTime().dayOfYear()))
        record->currentDate = TimeDataManager::NowTime();
    // The old keys go once they are read, so the import finds nothing the next time. The caller
    // saves the record, because true is returned.
    SaveDataManager::DeleteKey(oldFloors);
    SaveDataManager::DeleteKey(oldHeroes);
    preferences().erase(oldDay);
    return true;
}

// Once, so that a record of any age is written in today's form.
static bool ResetEnterTimes()
{
    constexpr const char *isDone = "resetfctEnterTimes";
    if (preferences().has(isDone))
        return false;
    preferences().setString(isDone, "yes");
    return true;
}

// For the floors that have none. Nobody is special twice, as long as the roster suffices.
static bool CreateSpecialRole()
{
    bool hasRolled = false;
    std::vector<ModeTeam::Hero> left;
    for (FCTSaveData &floor : record->TowerSaveList) {
        if (!floor.SpecialRoles.empty())
            continue;
        // Refilled only between floors, so no roster entry is drawn twice for one floor. With 10
        // heroes, three floors take 9; the one left is too few, so the fourth floor draws from all
        // 10 again.
        if (left.size() < 3)
            left = HeroRoster::Instance().roleList;
        // With an empty roster the floor stays without special heroes, and the next call of
        // today() tries again.
        while (floor.SpecialRoles.size() < 3 && !left.empty()) {
            const auto drawn = left.begin() + Draws::below(0, int(left.size()));
            floor.SpecialRoles.push_back(baseIdOf(**drawn));
            left.erase(drawn);
            hasRolled = true;
        }
    }
    return hasRolled;
}

static Record &today()
{
    const bool isRead = record.readIfDue();
    // A single | runs both steps. With || a successful import would skip ResetEnterTimes, and its
    // mark would not be set. Neither runs unless the record was just read.
    const bool hasChanged = isRead && (importOldSave() | ResetEnterTimes());
    auto &saved = record->TowerSaveList;
    // A new or short record gets closed floors with no wins, so floors 0 to 7 exist from here on.
    saved.resize(floors);
    // Goes upwards and only ever opens: floor 0 is open in any case, and a pass on floor 2 opens
    // floor 3. A floor once open stays so.
    for (size_t floor = 0; floor < saved.size(); ++floor)
        saved[floor].isOpen |= floor == 0 || saved[floor - 1].isPassed;
    if (periods::beginsNewDay(record->currentDate)) {
        record->usedRoleId.clear();
        // Open and passed survive the night. Emptying the special heroes is what makes
        // CreateSpecialRole roll new ones below.
        for (FCTSaveData &floor : saved)
            floor = {{}, floor.isOpen, floor.isPassed, 0};
    }
    // CreateSpecialRole must stand first: behind a true hasChanged it would not run, and the
    // floors would go out without special heroes.
    if (CreateSpecialRole() || hasChanged)
        record.save();
    return *record;
}

static FCTSaveData &floorAt(int floor)
{
    // A floor outside 0 to 7 throws, a negative one too, since it turns into a huge index.
    return today().TowerSaveList.at(size_t(floor));
}

static int winsOfFloor() // in a day
{
    return VipTowerSys::GetCurrentVipInfo().addTownTimes + 1;
}

static int winsLeft(const FCTSaveData &floor)
{
    // More wins than the limit count as none left: 3 wins at a limit of 2 give 0, not -1.
    return std::max(0, winsOfFloor() - floor.EnterTimes);
}

}

// --- Floors and heroes

int FCTData::winsLeft() const
{
    return tower::winsLeft(*this);
}

std::vector<GoodsInfo> FCTData::goods() const
{
    return {{AwardBox, 1}, {Currencies::Honour, AwardHonorCoin}};
}

FCTData FCTDataManager::CreateFCTData(int floor)
{
    const auto map = MapDataManager::getMapData(tower::firstMap + floor);
    if (!map)
        throw std::runtime_error("no map for floor " + toText(floor));
    const Hero boss = HeroRows::FindRole(map->BossID.at(0));
    boss->Level = toInt(map->MapLevel).value_or(1);
    // The saved state is copied, so a change to the result does not reach the record.
    return {tower::floorAt(floor),   map, map->Money, tower::awardHonorCoin[floor],
            map->DropThingsID.at(0), boss};
}

bool FCTDataManager::isInSpecialList(const HeroData &hero, int floor)
{
    return std::ranges::count(tower::floorAt(floor).SpecialRoles, baseIdOf(hero)) > 0;
}

static void SortCurrentList(std::vector<FCTDataManager::Hero> &heroes, int floor)
{
    // The smallest key comes first: false before true puts special heroes ahead, and the minus
    // puts high levels ahead. A special hero of level 40 stands before any other of level 80;
    // RoleID settles ties.
    std::ranges::sort(heroes, {}, [=](const FCTDataManager::Hero &hero) {
        return std::tuple(!FCTDataManager::isInSpecialList(*hero, floor), -hero->Level, hero->RoleID);
    });
}

std::vector<FCTDataManager::Hero> FCTDataManager::getRoleCanBeUsed()
{
    const std::vector<int> &used = tower::today().usedRoleId;
    std::vector<Hero> heroes = ownedHeroes();
    std::erase_if(heroes, [&](const Hero &hero) { return std::ranges::count(used, baseIdOf(*hero)); });
    SortCurrentList(heroes, CurrentTower);
    return heroes;
}

// --- A fight

void FCTDataManager::setOut()
{
    // Places in the team may be null. The number is kept because isInSpecialList answers for the
    // present day, whose special heroes may have changed by the end of the fight.
    specialFighters = int(std::ranges::count_if(
        RoleChosen.heroes(), [](const Hero &hero) { return hero && isInSpecialList(*hero, CurrentTower); }));
}

std::vector<GoodsInfo> FCTDataManager::getDropZecter()
{
    std::vector<GoodsInfo> zecters;
    // One draw for each special fighter. A number without a row, or with ID 0, brings nothing, so
    // the list may be shorter than the count, and the same zecter can come twice.
    for (int i = 0; i < specialFighters; ++i)
        if (const auto row = ZecterDataManager::getZecterData(Draws::upTo(6501, 6509)); row && row->ID)
            zecters.emplace_back(row->ID, 1, row->Quality);
    return zecters;
}

std::vector<std::shared_ptr<ItemData>> FCTDataManager::getDropDribes(int floor)
{
    std::vector<std::shared_ptr<ItemData>> fragments;
    for (const Hero &hero : RoleChosen.heroes())
        if (hero && isInSpecialList(*hero, floor))
            fragments.push_back(HeroGrowth::getDebrisOfRole(*hero));
    return fragments;
}

void FCTDataManager::CompleteLevel()
{
    FCTSaveData &floor = tower::floorAt(CurrentTower);
    floor.isPassed = true; // which opens the next
    ++floor.EnterTimes;
    // This call of today() comes after isPassed was set, so it opens the next floor in time for
    // the save below.
    std::ranges::copy(RoleChosen.ids(), std::back_inserter(tower::today().usedRoleId));
    RoleChosen.clear();
    specialFighters = 0;
    tower::record.save();
}

// --- The whole tower

int FCTDataManager::GetOpenLevel()
{
    const auto &floors = tower::today().TowerSaveList;
    // The place of the first closed floor equals the number of open ones, as floors open from
    // below. If none is closed, the end of the list gives 8.
    return int(std::ranges::find(floors, false, &FCTSaveData::isOpen) - floors.begin());
}

int FCTDataManager::GetMaxScene()
{
    int count = TotalLevels;
    // Ends at 1 at the latest, because today() keeps floor 0 open.
    while (!tower::floorAt(count - 1).isOpen)
        --count;
    return count;
}

int FCTDataManager::GetMaxCheckpoint()
{
    // While some floors are closed, this is the highest open one: 3 open floors give 2. Once all
    // are open, it is the highest floor above 0 with exactly one win today.
    if (!isOpenAllTower())
        return GetOpenLevel() - 1;
    for (int floor = TotalLevels - 1; floor > 0; --floor)
        if (tower::floorAt(floor).EnterTimes == 1)
            return floor;
    return -1;
}

int FCTDataManager::winsOfDay()
{
    return GetOpenLevel() * tower::winsOfFloor();
}

int FCTDataManager::GetUnPassedLevel()
{
    // With 2 wins a day on each floor and 2, 1 and 0 already won, 0 + 1 + 2 = 3 are left.
    int wins = 0;
    for (int floor = GetOpenLevel() - 1; floor >= 0; --floor)
        wins += tower::winsLeft(tower::floorAt(floor));
    return wins;
}

bool FCTDataManager::CanShowRedpoint()
{
    return TimeDataManager::isServerTime && PlayerDataManager::Instance().Player.Scene > opensAbove::tower &&
           GetUnPassedLevel() > 0;
}

void FCTDataManager::ClearData()
{
    // Nothing is cleared here directly: today() notices the new day and does the work.
    if (!SaveDataManager::GetGameArchiveDic(SaveKey::SAVE_FCT_DATA).empty()) // else the first visit begins it
        tower::today();
}

void FCTDataManager::ReSetHero()
{
    if (tower::today().usedRoleId.empty())
        return MDebug::Log("没有重置英雄");
    tower::record->usedRoleId.clear();
    tower::record.save();
}

void FCTDataManager::openAll()
{
    // Not passed, yet open: today() never closes a floor. The special heroes stay, so none are
    // rolled again.
    for (FCTSaveData &floor : tower::today().TowerSaveList)
        floor = {floor.SpecialRoles, true, false, 0};
    tower::record.save();
    ReSetHero();
}
