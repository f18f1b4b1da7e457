/*
 * Makes runes from table rows, moves them between the backpack and the holes of heroes, locks and
 * sells them, and draws new ones by blessing. A rune lies either in the backpack or in a hole, so
 * putting one in or taking it off changes both places and saves both. Saves hold no stats: loading
 * builds the rune from its row again and grows it to the saved level. The static `BlessKey` sets
 * the price and the odds of the next blessing and moves after each draw, so the price has to be
 * asked for before it.
 */
#include "data/save/save_key.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "framework/text/text.h"
#include "inventory/gear/piece_entry.h"
#include "inventory/gear/rune_data_manager.h"
#include "inventory/heroes/roster.h"
#include "inventory/inventory_events.h"
#include "inventory/odds.h"
#include "inventory/save_datas.h"
#include "inventory/stats.h"

COMPONENT(RuneDataManager)

using Rune = RuneDataManager::Rune;
using Runes = RuneDataManager::Runes;

const GearBag<RunesData>::Rules RuneDataManager::rules = {
    .before =
        [](const RunesData &a, const RunesData &b) {
            // The smaller tuple comes first: locked before unlocked, then higher quality, higher
            // level and lower id. Merging relies on this order to find the best rune.
            return std::tuple(!a.isLocked, -a.Quality, -a.Level, a.ID) <
                   std::tuple(!b.isLocked, -b.Quality, -b.Level, b.ID);
        },
    .save = [](bool) { SaveDatas::Instance().SaveRuneList(); },
    .obtained =
        [](const RunesData &rune) { InventoryEvents::obtained(InventoryEvents::Gear::Rune, rune.Quality); },
};

void RuneDataManager::Init()
{
    runeList = SaveDatas::Instance().ReadRuneList();
}

RuneDataManager::Row RuneDataManager::getRuneData(int id)
{
    const Row row = DataManager::Runes.find(&RunesData::ID, id);
    return row ? row : std::make_shared<RunesData>();
}

Rune RuneDataManager::CreateRune(int id, int level)
{
    // The clone keeps the growth out of the shared table row. The row holds the stats of level 1,
    // so level 9 means eight steps of growth.
    const Rune rune = DataManager::Clone(*getRuneData(id));
    rune->Level = level;
    growStats(*rune, level - 1);
    return rune;
}

std::vector<RuneDataManager::Row> RuneDataManager::ScreenRunes(int quality)
{
    std::vector<Row> rows;
    std::ranges::copy_if(DataManager::Runes, std::back_inserter(rows),
                         [=](const Row &row) { return row->Quality == quality; });
    return rows;
}

bool RuneDataManager::HasPlaceOrNot() const
{
    return runeList.size() < size_t(DataManager::RunePackageCapacity);
}

// --- The holes of heroes

SharedList<Rune> &RuneDataManager::getRoleRuneList(HeroData &hero)
{
    // The roster's record comes first, since the one passed in may be another record of the same
    // hero. A hero outside the roster uses its own holes.
    const auto owner = HeroRoster::Instance().FindRoleInRolelist(hero);
    return owner ? owner->rune : hero.rune;
}

// A hero that the player does not have carries none: saving it would give it to the player.
void RuneDataManager::InlayRune(const HeroData &hero, Rune rune, int hole)
{
    const auto owner = HeroRoster::Instance().FindRoleInRolelist(hero);
    if (!owner || !owner->isOwn || !rune || hole < 0 || size_t(hole) >= owner->rune.size())
        return;
    // A rune already in the hole goes back to the backpack, so a swap loses nothing.
    if (const Rune carried = std::exchange(owner->rune[size_t(hole)], rune)) {
        runeList.push_back(carried);
        bag.sort();
    }
    // Without this the rune would lie in the backpack and in the hole at once. It came by value,
    // so the sorting above cannot turn it into another rune.
    bag.take(rune);
    SaveDatas::Instance().SaveRuneList();
    SaveDatas::Instance().SaveRole(*owner);
}

void RuneDataManager::TakeOffRune(const HeroData &hero, int hole)
{
    const auto owner = HeroRoster::Instance().FindRoleInRolelist(hero);
    if (!owner || hole < 0 || size_t(hole) >= owner->rune.size() || !owner->rune[size_t(hole)])
        return;
    // The hole stays in the list as null, so the other holes keep their numbers.
    runeList.push_back(std::exchange(owner->rune[size_t(hole)], nullptr));
    bag.sort();
    SaveDatas::Instance().SaveRuneList();
    SaveDatas::Instance().SaveRole(*owner);
}

// --- Locking and selling

void RuneDataManager::LockRune(RunesData &rune)
{
    rune.isLocked = !rune.isLocked;
    // Locked runes lie first, so a changed lock moves the rune.
    bag.sort();
    SaveDatas::Instance().SaveRuneList();
}

void RuneDataManager::SellRune()
{
    bag.sellChosen([](const RunesData &rune) { return rune.Price; });
}

bool RuneDataManager::isForSale(const Rune &rune)
{
    // The counterpart of `isFood`: an unlocked rune is either for sale or food, and a locked one
    // is neither.
    return !rune->isLocked && rune->Quality == 1;
}

void RuneDataManager::SaleRunesOneKey()
{
    for (const Rune &rune : runeList)
        if (isForSale(rune))
            bag.choose(rune, true);
    SellRune();
}

// --- What runes are worth

std::pair<std::string, float> RuneDataManager::getRuneAttribute(const RunesData &rune)
{
    static constexpr std::pair<float RunesData::*, const char *> names[] = {
        {&RunesData::Attack, "kqe_26"},         {&RunesData::HP, "kqe_25"},
        {&RunesData::PhysicsDefense, "kqe_28"}, {&RunesData::MagicDefense, "kqe_27"},
        {&RunesData::Dodge, "kqe_30"},          {&RunesData::CritChance, "kqe_29"},
        {&RunesData::CritDamage, "kqe_125"},    {&RunesData::IgnoreDefense, "kqe_110"},
    };
    // The table is searched from its end, so a rune with both attack and critical damage shows the
    // critical damage. A value below 1, such as 0.05, is given as 1. A rune without any of these
    // stats gives an empty name and 0.
    for (auto last = std::rbegin(names); last != std::rend(names); ++last)
        if (const float value = rune.*last->first; value > 0)
            return {text(last->second), std::max(value, 1.f)};
    return {};
}

// Every record of a hero shares its holes; opponents bring runes of their own.
FightAttribute WornStats::runes(const HeroData &hero)
{
    return sumOfStats(hero.rune);
}

FightAttribute RuneDataManager::getRuneAttribute(const HeroData &hero)
{
    return WornStats::runes(hero);
}

FightAttribute RuneDataManager::getAttributeByLevel(const RunesData &rune, int level)
{
    // The growth goes onto a copy and adds to the stats that the rune already has, so level 1
    // returns them unchanged.
    RunesData grown = rune;
    growStats(grown, level - 1);
    FightAttribute stats;
    addStats(stats, grown);
    return stats;
}

// --- The blessing

struct BlessStep {
    int BasicProbability; // the next blessing is a step higher when a draw from 1 to 100 is below this
    int CostGold;
    std::array<int, 4> randomKeyOfCreatRune; // the shares of the qualities from 2 to 5
};
static constexpr int costDiamond = 100;
// The shares of each step add up to 100. The 0 in the last step means that no draw can raise it,
// which keeps `BlessKey` from running past the table.
static constexpr BlessStep blessSteps[] = {
    {100, 100, {100, 0, 0, 0}}, {55, 1000, {90, 10, 0, 0}},  {45, 3000, {70, 29, 1, 0}},
    {20, 6000, {40, 56, 4, 0}}, {0, 12000, {20, 50, 25, 5}},
};

int RuneDataManager::getBlessPrice(const std::string &currency)
{
    // The step is used as an index unchecked, so it must stay from 0 to 4. An unknown currency
    // costs 0.
    return currency == "Gold" ? blessSteps[BlessKey].CostGold : currency == "Diamond" ? costDiamond : 0;
}

int RuneDataManager::finestRuneOf(int step)
{
    int finest = 0;
    // The quality counts along with the shares, and the last share above 0 wins: step 2 with 70,
    // 29, 1 and 0 gives quality 4.
    for (int quality = 2; const int share : blessSteps[step].randomKeyOfCreatRune) {
        finest = share > 0 ? quality : finest;
        ++quality;
    }
    return finest;
}

// Neither takes the price nor puts the rune into the backpack; both are left to the caller.
Rune RuneDataManager::BlessProduceRune()
{
    // A draw that equals the end of a share still belongs to it, so the first quality comes once more in a
    // hundred draws than its share says.
    const int quality = placeInShares(Draws::upTo(0, 99) - 1, blessSteps[BlessKey].randomKeyOfCreatRune) + 2;
    // At step 1, draws from 0 to 90 give quality 2 and those from 91 to 99 give quality 3. Each
    // quality with a share needs at least one row, or there is nothing to pick from.
    const Rune rune = CreateRune(anyOf(ScreenRunes(quality))->ID);
    InventoryEvents::made(InventoryEvents::Gear::Rune, rune->Quality, true);
    // The step moves only now, so the draw above used the odds that belong to the price shown
    // before.
    setBlessKey();
    return rune;
}

Rune RuneDataManager::BlessByDiamond()
{
    // Diamonds jump straight to the last step with its 5 percent for quality 5. As that step
    // cannot rise, it falls by one after the draw, and the next blessing for gold costs 6000.
    BlessKey = int(std::size(blessSteps)) - 1;
    return BlessProduceRune();
}

void RuneDataManager::setBlessKey()
{
    // At step 1, draws from 1 to 54 lead to step 2 and the others back to step 0. Step 0 rises
    // unless the draw is exactly 100, and then it stays.
    BlessKey = Draws::upTo(1, 100) < blessSteps[BlessKey].BasicProbability ? BlessKey + 1
                                                                           : std::max(BlessKey - 1, 0);
}

Runes RuneDataManager::TestCreatRune()
{
    const int id = anyOf(ScreenRunes(5))->ID;
    Runes runes;
    for (int i = 0; i < 10; ++i)
        runes.push_back(CreateRune(id, 9));
    return runes;
}

// --- Saves

static constexpr GoodsEntry runeEntry{SaveKey::RuneSaving, "RuneSaving", "sdfs2f7189njysjh",
                                      oldSample<&GoodsSaveData::ID, &GoodsSaveData::Level>};

void SaveDatas::SaveRuneList(Given<RunesData> runes)
{
    runeEntry.write(ownedRecords(runes ? *runes : RuneDataManager::Instance().runeList));
}

Rune SaveDatas::ReadRune(const GoodsSaveData &record)
{
    // `CreateRune` would make a blank rune for an unknown id, so such a record is turned away
    // first.
    if (!DataManager::Runes.find(&RunesData::ID, record.ID))
        return nullptr;
    const Rune rune = RuneDataManager::CreateRune(record.ID, readLevel(record));
    rune->isLocked = record.BoolValue;
    rune->TotalExp = readExp(record);
    return rune;
}

Runes SaveDatas::ReadRuneList()
{
    // The list is handed over explicitly because `Init` fills `runeList` only after this returns.
    // A save without it would write the old contents.
    return runeEntry.readPieces<RunesData>(ReadRune, [this](const Runes &runes) { SaveRuneList(&runes); });
}
