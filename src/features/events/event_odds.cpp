/*
 * Turns the events' prize rows into tables of chances. Lucky draw and daily wish enter raw
 * weights, which inShares divides by their sum; the bags work out their shares directly.
 */
#include "features/events/event_odds.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/shops.h"
#include "features/events/festival_draws.h"
#include "features/events/holidays.h"
#include "features/events/lucky_draw.h"
#include "inventory/pay.h"

// Of a table whose shares are weights.
static OddsTable inShares(OddsTable table)
{
    double total = 0;
    for (const OddsTable::Prize &prize : table.prizes)
        total += prize.share;
    // Weights 30 and 70 become 0.3 and 0.7. The floor of 1 avoids dividing by zero when nothing
    // weighs anything.
    for (OddsTable::Prize &prize : table.prizes)
        prize.share /= std::max(total, 1.0);
    return table;
}

std::vector<OddsTable> EventOdds::ofLuckyDraw()
{
    OddsTable table{LuckyDrawActivityDataManager::UsedItem};
    for (const auto &row : EventTables::DrawDatas)
        table.add(row->Item, row->Weight);
    return {inShares(table)};
}

std::vector<OddsTable> EventOdds::ofDailyWish()
{
    OddsTable table{Currencies::Diamond};
    // Slots already won are left out, so the remaining ones share the whole chance.
    for (size_t slot = 0; slot < DailyWish::board().rewardsID.size(); ++slot)
        if (!DailyWish::board().isGetRewards[slot])
            table.add(DailyWish::prizeAt(slot).Item, DailyWish::prizeAt(slot).Prob2);
    return {inShares(table)};
}

// A draw from 0 to 100 chooses one of a bag's two pools.
std::vector<OddsTable> EventOdds::ofLuckyBags()
{
    std::vector<OddsTable> tables;
    for (int id = LuckyBags::normal.gift; id <= LuckyBags::special.gift; ++id) {
        const GiftData &bag = *DataManager::GiftBags.at(id);
        // Of the 101 draws, those up to GoodChance go to the first pool: 49 gives 50/101, about
        // 0.495. From 100 on it is 1 and the second pool is skipped.
        const double first = std::min(1.0, (bag.GoodChance.at(0) + 1) / 101.0);
        OddsTable &table = tables.emplace_back(OddsTable{id});
        for (const int item : bag.GoodID_1)
            table.add(item, first / double(bag.GoodID_1.size()));
        if (first < 1)
            for (const int item : bag.GoodID_2)
                table.add(item, (1 - first) / double(bag.GoodID_2.size()));
    }
    return tables;
}
