/*
 * Runs a wager: it counts the day's tries, lends a hero for a fight and works out what a win pays.
 * One saved record holds the day's counts and, for each level, a pool and the step reached in it.
 * OnSuccess or OnFail books the fight; after a win GetCTDropThings takes the next rate from the
 * pool and turns it into goods. Call OnSuccess first, since it sets isFirstWin, which decides on
 * the first gift.
 */
#include "features/modes/chase/chase.h"
#include "data/clock/periods.h"
#include "data/save/record_reader.h"
#include "data/save/save_data_manager.h"
#include "data/save/save_key.h"
#include "data/save/saved.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/challenges.h"
#include "data/tables/rows/heroes.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/core/draws.h"
#include "framework/core/m_debug.h"
#include "inventory/heroes/rows.h"

namespace chase {

constexpr size_t levelCount = std::size(Chase::levels);
constexpr int sequenceLength = 34, noPool = -1;

struct Record {
    DateTime currentDate;
    int todayWinNum = 0;
    std::vector<int> currentRateProgress = std::vector(levelCount, 0); // the next step of each sequence
    std::vector<int> currentPool = std::vector(levelCount, noPool);
    int firstTime = 0; // 1: there has been a win
    std::vector<int> usedId;
    int todayRemainCount = 0; // the tries that are used

    static std::optional<Record> Parse(const std::string &text)
    {
        RecordReader pieces(text, ",");
        Record record{pieces.date(),   pieces.number(),     pieces.numbers("_"), pieces.numbers("_"),
                      pieces.number(), pieces.numbers("_"), pieces.number()};
        // A level indexes both lists directly, so they are padded or cut to one place per level.
        record.currentRateProgress.resize(levelCount, 0);
        record.currentPool.resize(levelCount, noPool);
        if (!pieces.sound()) // it costs the day's counts at most
            SaveDataManager::putAside(SaveKey::SAVE_UCOM_DATA, text);
        return record;
    }
    std::string ToString() const
    {
        return join(std::array{currentDate.text(), toText(todayWinNum), join(currentRateProgress, "_"),
                               join(currentPool, "_"), toText(firstTime), join(usedId, "_"),
                               toText(todayRemainCount)},
                    ",");
    }
    // The pools, their steps and firstTime run on from day to day.
    void renew()
    {
        todayWinNum = todayRemainCount = 0;
        usedId.clear();
    }
};

static Saved<Record> record(SaveKey::SAVE_UCOM_DATA);

static Record &ReadData()
{
    // A new day takes effect when the record is next read through here. Nothing is saved yet; the
    // next setter does that.
    if (periods::beginsNewDay(record->currentDate))
        record->renew();
    return *record;
}

// --- The draws

// The place of the weight on which a roll lands; past the last one, their number.
template<class Weight> static size_t landing(const std::vector<Weight> &weights, int roll)
{
    // With weights 10, 20 and 70, a roll of 25 passes 10, has 15 left and lands on place 1. A roll
    // equal to a weight passes it, so 10 also gives 1, and 100 gives 3, outside the list.
    size_t place = 0;
    for (Weight rest = Weight(roll); place < weights.size() && rest >= weights[place];)
        rest -= weights[place++];
    return place;
}

static const BattleTownRoll &GetRatePool(int level, const std::vector<float> &probs)
{
    int &pool = record->currentPool[size_t(level)], &step = record->currentRateProgress[size_t(level)];
    // Pools count from 1. A new one is drawn when the level has none, its number is outside the
    // table or its 34 steps are used up; otherwise probs has no effect.
    if (pool < 1 || size_t(pool) > DataManager::battleTownRollInfo.size() || step < 0 ||
        step >= sequenceLength) {
        const std::vector<int> &pools = Chase::townOf(level).Rate;
        pool = pools.at(std::min(landing(probs, Draws::upTo(1, 9999)), pools.size() - 1));
        step = 0;
    }
    return *DataManager::battleTownRollInfo[size_t(pool - 1)];
}

static float GetRateMulti(int level)
{
    constexpr int mostRates = 16;
    const BattleTown &town = Chase::townOf(level);
    // The first win ever uses Prob1, later ones Prob2. This must come before the step is read, as
    // a new pool sets it back to 0.
    const auto &sequence =
        GetRatePool(level, std::exchange(ReadData().firstTime, 1) ? town.Prob2 : town.Prob1);
    const size_t step = size_t(record->currentRateProgress[size_t(level)]++);
    record.save();

    const int number = step < sequence.Times.size() ? sequence.Times[step] : 1;
    MDebug::Log("currentRateIndex:", number);
    const std::vector<float> &rates = Chase::ratesOf(level).Rate;
    // Numbers count from 1 and are pulled into range: with 20 rates, 18 becomes 16 and takes
    // rates[15].
    return rates.at(size_t(std::clamp(number, 1, std::min(mostRates, int(rates.size()))) - 1));
}

static void addGift(std::vector<GoodsInfo> &goods, const GiftBattle &gift)
{
    const auto add = [&](const std::vector<int> &ids, const std::vector<int> &counts, size_t place) {
        if (place < ids.size() && place < counts.size() && counts[place] != 0)
            goods.emplace_back(ids[place], counts[place]);
    };
    // All of Goods1 is given, but at most one place each of Goods2 and Goods3. A count of 0 gives
    // nothing.
    for (size_t place = 0; place < gift.Goods1.size(); ++place)
        add(gift.Goods1, gift.Num1, place);
    add(gift.Goods2, gift.Num2, landing(gift.Prob2, Draws::upTo(1, 99)));
    add(gift.Goods3, gift.Num3, landing(gift.Prob3, Draws::upTo(1, 99)));
}

}

// --- The levels

const BattleTown &Chase::townOf(int level)
{
    return *DataManager::battleTownInfo[size_t(level)];
}

const BattleTownConfig &Chase::ratesOf(int level)
{
    return *DataManager::battleTownConfigInfo[size_t(level)];
}

ItemAmount Chase::stakeOf(int level)
{
    return {townOf(level).Type, townOf(level).Price};
}

// --- Today

int Chase::GetAllNums()
{
    return remainTimesToday[VipTowerSys::VipLevel()];
}

int Chase::GetTodayRemainCount()
{
    // The record holds the tries used: VIP level 4 has 5, so after 2 fights 3 are left.
    return std::max(0, GetAllNums() - chase::ReadData().todayRemainCount);
}

int Chase::GetTodayWin()
{
    return chase::ReadData().todayWinNum;
}

const std::vector<int> &Chase::GetUsedRoleId()
{
    return chase::ReadData().usedId;
}

bool Chase::isUsed(const BattleHero &hero)
{
    return std::ranges::count(GetUsedRoleId(), hero.RoleID) > 0;
}

void Chase::SetUsedId(int roleId)
{
    chase::ReadData().usedId.push_back(roleId);
    chase::record.save();
}

void Chase::SetTodayRemainCount(int num)
{
    chase::ReadData().todayRemainCount = num;
    chase::record.save();
}

bool Chase::CanShowRedpoint()
{
    return TimeDataManager::isServerTime && GetTodayRemainCount() > 0;
}

void Chase::ClearData()
{
    // Reading is enough to renew the record when a new day has begun.
    chase::ReadData();
}

void Chase::UpdateRemainTodayCount()
{
    MDebug::Log("UpdateRemainTodayCount");
    if (GetTodayWin() != 0)
        return;
    // The borrowed heroes become free again too, not just the tries.
    chase::record->renew();
    chase::record.save();
}

// --- A fight

std::shared_ptr<HeroData> Chase::borrow(const BattleHero &row)
{
    MDebug::Log("当前出站英雄编号", row.RoleID);
    const auto hero = HeroRows::CreateRole(row.RoleID, row.Quality, row.Level);
    // Saved before the fight, so the hero is used up however the fight ends.
    SetUsedId(row.RoleID);

    // For those who read the record: a fight works its numbers out from the hero's level and stars.
    hero->Attack = row.Attack;
    hero->HP = row.HP;
    hero->MagicDefense = row.MagicDefense;
    hero->PhysicsDefense = row.PhysicsDefense;
    hero->Dodge = row.Dodge;
    hero->CritChance = float(row.CritChance);
    hero->CritDamage = float(row.CritDamage);
    hero->IgnoreDefense = float(row.IgnoreDefense);
    hero->ColdDown = float(row.ColdDown);
    hero->AntiPd = float(row.AntiPd);
    hero->AntiMd = float(row.AntiMd);
    hero->AntiCri = float(row.AntiCrit);
    hero->HitRate = float(row.HitRate);
    hero->AntiIgoD = float(row.AntiIgoD);
    hero->AntiCriDmg = float(row.AntiCriDmg);
    return hero;
}

ChaseLevel Chase::current()
{
    // The record is read without the day check, which changes neither pool nor step. The pool is
    // -1 until the level's first draw.
    const size_t level = size_t(currentSelectLevel);
    return {stakeOf(currentSelectLevel),
            currentSelectLevel,
            multi,
            isFirstWin,
            chase::record->currentPool[level],
            chase::record->currentRateProgress[level]};
}

std::vector<GoodsInfo> Chase::GetCTDropThings(int level)
{
    const BattleTown &town = townOf(level);
    const BattleTownConfig &rates = ratesOf(level);
    // Each call moves the sequence on a step, so call this once for each win.
    multi = chase::GetRateMulti(level);
    std::vector<GoodsInfo> goods{{town.Type, int(float(town.Price) * multi)}};

    // A rate that is listed twice brings the goods of its later place.
    const size_t place =
        size_t(rates.Rate.rend() - std::find(rates.Rate.rbegin(), rates.Rate.rend(), multi) - 1);
    // Debris and Gift run beside Rate: with rates 1, 2, 2 and a multi of 2, the place is 2. An
    // entry of 0 gives nothing.
    if (const int count = rates.Debris.at(place))
        goods.emplace_back(fragments, count);
    if (const int gift = rates.Gift.at(place))
        chase::addGift(goods, *DataManager::giftBattleInfo[size_t(gift - 1)]);
    if (isFirstWin)
        goods.emplace_back(town.FirstGift.at(0), town.FirstGift.at(1));
    return goods;
}

void Chase::OnSuccess()
{
    // The number is a mark and stays 1 after the first win. OnFail saves it together with the try.
    isFirstWin = std::exchange(chase::ReadData().todayWinNum, 1) == 0;
    OnFail(); // a win takes a try as well
}

void Chase::OnFail()
{
    SetTodayRemainCount(chase::ReadData().todayRemainCount + 1);
}
