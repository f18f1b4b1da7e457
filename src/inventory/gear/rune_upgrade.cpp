/*
 * Lets runes grow by eating others: either the best mergeable rune eats the rest, or a selected
 * rune eats up to five chosen ones. A selection works on a copy of the backpack's list, split into
 * food and runes that are not offered, and choosing only marks runes in `consumeRuneArray`. They
 * leave the backpack when `SureUpgrade` confirms. Both ways add the `Exp` of the eaten to the
 * eater's `TotalExp`, and `RuneLevelUp` turns that into levels.
 */
#include "data/tables/rows/heroes.h"
#include "framework/notice/notices.h"
#include "inventory/gear/materials.h"
#include "inventory/gear/rune_data_manager.h"
#include "inventory/heroes/power_news.h"
#include "inventory/inventory_events.h"
#include "inventory/save_datas.h"
#include "inventory/stats.h"

using Rune = RuneDataManager::Rune;
using Runes = RuneDataManager::Runes;

static constexpr int expPerLevel = 1000;

static bool isFood(const RunesData &rune)
{
    // Quality 1 is left out because those runes are meant for the sale, see `isForSale`.
    return !rune.isLocked && rune.Quality != 1;
}

static bool canGrow(const Rune &rune)
{
    return rune && rune->Level < rune->MaxLevel;
}

int RuneDataManager::expOfNextLevel(const RunesData &rune)
{
    return rune.Level * expPerLevel;
}

// Kept apart from `RuneLevelUp` so that the preview can use it without an event or a save.
static void spendExp(RunesData &rune)
{
    // A rune at level 1 with 3500 pays 1000 and 2000, and stops at level 3 with 500 left, as the
    // next level costs 3000. At the highest level the rest simply stays in `TotalExp`.
    while (rune.TotalExp >= RuneDataManager::expOfNextLevel(rune) && rune.Level < rune.MaxLevel) {
        rune.TotalExp -= RuneDataManager::expOfNextLevel(rune);
        ++rune.Level;
        growStats(rune, 1);
    }
}

void RuneDataManager::RuneLevelUp(RunesData &rune)
{
    spendExp(rune);
    InventoryEvents::levelled(InventoryEvents::Gear::Rune, rune.Quality, 1);
    SaveDatas::Instance().SaveRuneList();
}

// --- All into one

static bool isMergeable(const Rune &rune)
{
    // A full-grown rune takes no part in the merge at all, whereas it can still be eaten when
    // chosen by hand.
    return isFood(*rune) && canGrow(rune);
}

bool RuneDataManager::canMerge() const
{
    // Two are needed, one to eat and one to be eaten.
    return bag.where(isMergeable).size() > 1;
}

void RuneDataManager::CompoundRunesOneKey()
{
    bag.sort();
    // The candidates are a list of their own, so the loop and `best` stay valid while runes are
    // taken out of the bag.
    const Runes candidates = bag.where(isMergeable); // the best one first
    if (candidates.empty())
        return;
    const Rune &best = candidates.front();
    InventoryEvents::raised(InventoryEvents::Gear::Rune, best->Quality, false);
    for (const Rune &rune : candidates)
        if (rune != best && bag.take(rune))
            best->TotalExp += rune->Exp;
    RuneLevelUp(*best);
    bag.sort();
    SaveDatas::Instance().SaveRuneList();
}

bool RuneDataManager::IsContainSeniorRune() const
{
    const Runes candidates = bag.where(isMergeable); // the best one first
    // The first candidate is the eater, so the second is the best one that would be lost.
    return candidates.size() > 1 && candidates[1]->Quality > 3;
}

// --- Chosen ones into one

void RuneDataManager::SelectUpgradeRune(Rune rune, bool isInBackpack)
{
    upgradeRune = std::move(rune);
    inBackpack = isInBackpack;
    SelectUpgradeRune();
}

void RuneDataManager::SelectUpgradeRune()
{
    // Only a rune from the backpack can be checked here. For a worn one, `SureUpgrade` looks into
    // the hero's holes.
    if (inBackpack && !isAmong(upgradeRune, runeList)) // eaten by another, or worn since
        upgradeRune = nullptr;
    cloneRuneList = runeList;
    RemoveRuneInList(upgradeRune);
    InitConsumeArray();
    SelectWaitChooseRune();
}

void RuneDataManager::SelectWaitChooseRune()
{
    InitWaitChooseList();
    // The exchange empties the list before the loop, so food can go back into it while the old
    // contents are read. The order survives, and `OnKeySelectRune` depends on it.
    for (const Rune &rune : std::exchange(cloneRuneList, {}))
        (isFood(*rune) ? cloneRuneList : waitChooseRune).push_back(rune);
}

// By value, because the argument may be a slot of the very row that is being changed.
void RuneDataManager::DelConsumeRuneArray(Rune rune)
{
    while (consumeRuneArray.remove(rune)) {
    }
}

void RuneDataManager::SelectConsumeRune(const Rune &rune)
{
    if (HaveRuneInConsumeArray(rune))
        DelConsumeRuneArray(rune);
    else if (!AddConsumeRuneArray(rune))
        toast("kqe_133");
}

bool RuneDataManager::OnKeySelectRune()
{
    if (!canGrow(upgradeRune))
        return false;
    // The list runs from best to worst, so going backwards offers the weakest first. Runes chosen
    // before stay, and the loop ends when the row takes no more.
    for (auto weakest = cloneRuneList.rbegin(); weakest != cloneRuneList.rend(); ++weakest)
        if (!HaveRuneInConsumeArray(*weakest) && !AddConsumeRuneArray(*weakest))
            break;
    return true;
}

RunesData RuneDataManager::previewUpgrade() const
{
    // A copy is fed, so nothing real changes. A rune must be selected, and empty slots add
    // nothing.
    RunesData fed = *upgradeRune;
    for (const Rune &rune : consumeRuneArray)
        fed.TotalExp += rune ? rune->Exp : 0;
    spendExp(fed);
    return fed;
}

// The backpack may have changed since the choice: what is still there is eaten.
bool RuneDataManager::SureUpgrade(HeroData *hero)
{
    const bool isThere =
        inBackpack ? isAmong(upgradeRune, runeList) : hero && isAmong(upgradeRune, getRoleRuneList(*hero));
    if (!isThere || !canGrow(upgradeRune))
        return false;
    for (const Rune &rune : consumeRuneArray)
        if (bag.take(rune)) {
            upgradeRune->TotalExp += rune->Exp;
            RemoveRuneInList(rune);
        }
    ClearConsumeArray();
    ReturnWaitChooseToRuneList();
    RuneLevelUp(*upgradeRune);
    bag.sort();
    SaveDatas::Instance().SaveRuneList();
    // A worn rune is stored with its hero, so the rune list alone would not keep the growth. The
    // hero is not null here, since the check at the top required one.
    if (!inBackpack) {
        SaveDatas::Instance().SaveRole(*hero);
        PowerNews::ShowPower(hero);
    }
    return true;
}
