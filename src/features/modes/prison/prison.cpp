/*
 * Keeps a small set of map ids with the time of their draw, and shows them as posters until 7200
 * seconds have passed. PrisonDataList is the way in: it draws a new set if the old one is over,
 * then looks up each map. The mark of today's win lives apart from this, in the preferences.
 */
#include "features/modes/prison/prison.h"
#include "data/clock/time_data_manager.h"
#include "data/save/record_reader.h"
#include "data/save/save_data_manager.h"
#include "data/save/save_key.h"
#include "data/save/saved.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/maps.h"
#include "engine/core/draws.h"
#include "engine/store/preferences.h"

namespace prison {

struct PrisonSaveRecord {
    std::vector<int> maps;
    DateTime currentTime; // of the draw

    static std::optional<PrisonSaveRecord> Parse(const std::string &text)
    {
        RecordReader pieces(text, ",");
        const PrisonSaveRecord record{pieces.numbers("_"), pieces.date()};
        if (!pieces.sound()) // what is sound of it still says which posters have hung
            SaveDataManager::putAside(SaveKey::SAVE_WPD_DATA, text);
        return record;
    }
    std::string ToString() const { return join(maps, "_") + "," + currentTime.text(); }
};

static Saved<PrisonSaveRecord> posted(SaveKey::SAVE_WPD_DATA);

static bool isOver()
{
    // An elapsed time below 0 means that the draw lies in the future, as after a clock was set
    // back. An id whose map is gone also ends the set, since PrisonDataList would otherwise hand
    // out a null poster.
    const int64_t elapsed = (TimeDataManager::NowTime() - posted->currentTime).total;
    return elapsed < 0 || elapsed >= Prison::updateTime || posted->maps.empty() ||
           std::ranges::any_of(posted->maps, [](int id) { return !MapDataManager::getMapData(id); });
}

}

std::vector<Prison::Poster> Prison::PrisonDataList() const
{
    if (prison::isOver())
        draw();
    std::vector<Poster> posters;
    for (const int id : prison::posted->maps)
        posters.push_back(MapDataManager::getMapData(id));
    return posters;
}

// Each poster is replaced by one that does not hang there; a player's first are all easy. Where the range has
// too few for that, any will do that this draw has not taken yet.
void Prison::draw() const
{
    constexpr size_t posters = 3;
    std::vector<int> hanging = prison::posted->maps;
    const bool isFirst = hanging.empty();
    const auto levelOf = [](int id) { return MapDataManager::getMapData(id)->MapLevel; };

    std::vector<int> left, drawn;
    // Both ends of the range count. Ids without a map are left out here because levelOf
    // dereferences what it finds.
    for (int id = MinMapNum; id <= MaxMapNum; ++id)
        if (MapDataManager::getMapData(id))
            left.push_back(id);
    // A range with no maps saves an empty set, which isOver treats as over, so the next visit
    // draws again.
    while (drawn.size() < posters && !left.empty()) {
        std::vector<int> fitting = left;
        std::erase_if(fitting, [&](int id) {
            return isFirst ? levelOf(id) != "20" : std::ranges::count(hanging, id) > 0;
        });
        const std::vector<int> &from = fitting.empty() ? left : fitting;
        drawn.push_back(from[size_t(Draws::below(0, int(from.size())))]);
        std::erase(left, drawn.back());
        // One old poster is released after each pick. With 201, 202 and 203 hanging, the first
        // pick avoids all three, the second avoids 202 and 203, and the third only 203.
        if (!hanging.empty())
            hanging.erase(hanging.begin());
    }
    // Stable, so posters of the same level stay in the order they were drawn.
    std::ranges::stable_sort(drawn, {}, levelOf);
    *prison::posted = {drawn, TimeDataManager::NowTime()};
    prison::posted.save();
}

DateTime Prison::nextDraw()
{
    return prison::posted->currentTime.addSeconds(updateTime);
}

int Prison::starsOf(const MapData &poster)
{
    // Level "20" gives 2 and "35" gives 3, as the division drops the rest. A level that is no
    // number gives 0.
    return toInt(poster.MapLevel).value_or(0) / 10;
}

std::vector<GoodsInfo> Prison::rollPrizes(const MapData &poster)
{
    std::vector<GoodsInfo> cards;
    // The count is 0 because these cards only show what may drop.
    for (const MapDropThings &drop : MapDataManager::getDropItem(poster))
        cards.emplace_back(drop.ID, 0, drop.Quality);
    return cards;
}

// --- Today

void Prison::OnSuccess()
{
    preferences().setInt(SAVE_TODAY_PRISON, 1);
}

int Prison::GetTodayPrison()
{
    return preferences().getInt(SAVE_TODAY_PRISON);
}

void Prison::ClearData()
{
    preferences().erase(SAVE_TODAY_PRISON);
}
