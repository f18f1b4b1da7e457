/*
 * Works out the loot of each mode, reached through the `drops` pointer of its row. The story, the
 * prison and the tower grant their goods themselves, because they fill more than the plain list;
 * the others build a list and leave the granting to `addedIf`. In every case the goods that are
 * returned are those that were granted, so a list must not be rolled a second time for show. Gold
 * appears only in what a loser is told, as the settlement of a win pays it separately.
 */
#include "features/results/loot.h"
#include "data/save/m_player_prefs.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "engine/text/numbers.h"
#include "features/results/fight_tasks.h"
#include "features/results/level_modes.h"
#include "features/stages/story.h"
#include "framework/core/state.h"
#include "inventory/gear/card_data_manager.h"
#include "inventory/gear/equipment_data_manager.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skins.h"
#include "inventory/item_data_manager.h"
#include "inventory/stages/stage_drops.h"

std::vector<GoodsInfo> FightLoot::secondHelping() const
{
    // Neither the special goods nor the reward of a first clear are given again. Fragments count
    // once: 7 of them come back as 1.
    std::vector<GoodsInfo> goods;
    for (const GoodsInfo &drop : drops)
        goods.emplace_back(drop.Type, drop.Num, 1); // a list is granted at quality 1, so no more is promised
    if (fragments.Num > 0)
        goods.emplace_back(fragments.Type, 1);
    return goods;
}

namespace loot {
using Goods = std::vector<GoodsInfo>;

static Goods rollDrops(const MapData &stage)
{
    return StageDrops::goodsOf(MapDataManager::getDropItem(stage));
}

static FightLoot lootOf(Goods drops)
{
    FightLoot found;
    found.drops = std::move(drops);
    return found;
}

static FightLoot addedIf(bool IsAddData, FightLoot found, OUTPUTTYPE source)
{
    // Looks at `drops` alone. A mode that fills `fragments` or `special` has to grant those
    // itself.
    if (IsAddData)
        for (const GoodsInfo &goods : found.drops)
            Grants::AddAllData(goods.Type, goods.Num, source);
    return found;
}

// --- The story, and stages like it

static GoodsInfo SetFirstSuccessPrice(const MapData &stage)
{
    const std::string key = FristSuccess + toText(stage.MapID);
    if (stage.Firstdrop == 0 || MPlayerPrefs::HasKey(key))
        return {};
    // Marked before the goods are given, so the next win on map 12 finds "FS12" and gets nothing.
    // A stage without a first drop returns earlier and leaves no mark.
    MPlayerPrefs::SetInt(key, 1);
    // Ids from 6001 to 6500 are gear: a piece has to be created and put into the package, and it
    // counts as 1 whatever `DropNum` says.
    if (stage.Firstdrop < 6001 || stage.Firstdrop > 6500) {
        Grants::AddAllData(stage.Firstdrop, stage.DropNum, OUTPUTTYPE::副本);
        return {stage.Firstdrop, stage.DropNum};
    }
    const auto piece = EquipmentDataManager::CreateEquipment(stage.Firstdrop);
    EquipmentDataManager::Instance().AddToPackage(piece, false);
    Grants::CheckEqu(piece);
    return {stage.Firstdrop, 1};
}

// Each form of a hero has fragments of its own. The hero is shown in the form that these advance, whichever
// he wears.
static std::shared_ptr<HeroData> heroOfFragment(int id)
{
    const auto item = ItemDataManager::getItemInfo(id);
    const auto hero = item ? ItemDataManager::Instance().getRoleOfDebris(*item) : nullptr;
    // No hero for this id, or the one found already takes these fragments: he is returned as he
    // is, and callers must expect null.
    if (!hero || hero->DebrisID == id)
        return hero;
    const auto progress = HeroSkins::FindSkinInfo(baseIdOf(*hero));
    // Built for the form that the fragments belong to, at the hero's own level, and at quality 1
    // if that form has no progress yet.
    const auto form = HeroRows::CreateRole(baseIdOf(*hero), progress ? progress->Quality : 1, hero->Level);
    // Has to be carried over: the fragment goal and the choice of tutorial both depend on whether
    // he is owned.
    form->isOwn = hero->isOwn;
    return form;
}

static FightLoot possibleLoot(const MapData &stage)
{
    FightLoot found = lootOf(StageDrops::possibleDrops(stage));
    found.drops.emplace_back(Currencies::Gold, stage.Money);
    return found;
}

static void SetHeroFragmet(const MapData &stage, FightLoot &found)
{
    found.fragments = StageDrops::grantFragments(stage, LevelMode::current().output);
    // Stays 0 when no fragments came, so the number means something only beside a count above 0.
    if (found.fragments.Num > 0)
        found.fragmentDropsLeft = MapDataManager::getDropTimes(stage, HubState::tollgateMode);
}

FightLoot ShowPlotPrice(const MapData &stage, bool IsAddData)
{
    if (!IsAddData)
        return possibleLoot(stage);
    FightLoot found = lootOf(StageDrops::UpdateDropThing(stage));
    StageDrops::stageFinished(stage.MapID);

    found.firstClear = SetFirstSuccessPrice(stage);
    found.IsFirstDropRole = found.firstClear.Type >= 2001 && found.firstClear.Type <= 2999;

    // The window follows one hero: a first clear for another takes the place of the stage's own fragments.
    const int fragment = found.IsFirstDropRole ? found.firstClear.Type : stage.DropDebrisID;
    // If the stage has fragments 2005 and the first clear gives 2010, the stage's own are not
    // granted this time. If the first clear gives 2005 as well, both are.
    if (fragment == stage.DropDebrisID)
        SetHeroFragmet(stage, found);
    if (found.IsFirstDropRole || found.fragments.Num > 0)
        found.CallRole = heroOfFragment(fragment);
    return found;
}

// --- The prison

// Nothing of it is promised, so nothing is counted.
static FightLoot possiblePrisonLoot(const MapData &stage)
{
    Goods goods = rollDrops(stage);
    if (MapDataManager::getDebrisNum(stage) > 0)
        goods.emplace_back(stage.DropDebrisID, 0);
    for (GoodsInfo &each : goods)
        each.Num = 0;
    return lootOf(std::move(goods));
}

FightLoot ShowPrisonPeice(const MapData &stage, bool IsAddData)
{
    if (!IsAddData)
        return possiblePrisonLoot(stage);
    FightLoot found = lootOf(rollDrops(stage));
    // A drop of 3 becomes three separate cards, each created on its own.
    for (const GoodsInfo &cards : found.drops)
        for (int i = 0; i < cards.Num; ++i)
            CardDataManager::Instance().AddCardToPackage(CardDataManager::CreateCard(cards.Type, 1, true));
    // Kept apart from the drops, so that a second helping gives one of them and not the whole
    // count.
    found.fragments = {stage.DropDebrisID, MapDataManager::getDebrisNum(stage)};
    if (found.fragments.Num > 0)
        ItemsManager::Instances().AddItemsInCache(stage.DropDebrisID, found.fragments.Num,
                                                  OUTPUTTYPE::宇宙监狱);
    FightTasks::prisonCleared();
    // A loss is told by the `onLoss` step of the prison's row, a win only here, so each fight
    // counts once.
    FightTasks::prisonTried();
    return found;
}

// --- The tower

FightLoot ShowPriceTower(const MapData &, bool IsAddData)
{
    // Asked a single time, so that what is shown and what is granted come from the same floor.
    const TowerFloor floor = ModeHooks::towerFloor();
    FightLoot found = lootOf(floor.goods);
    found.special = floor.zecters;
    if (!IsAddData) {
        found.drops.emplace_back(Currencies::Gold, floor.AwardGold);
        return found;
    }
    // Zecters carry a quality of their own and are granted one by one; the plain goods below go by
    // their count.
    for (const GoodsInfo &zecter : floor.zecters)
        Grants::AddAllData(zecter.Type, 1, OUTPUTTYPE::火花塔, zecter.Quality);
    for (const GoodsInfo &goods : floor.goods)
        Grants::AddAllData(goods.Type, goods.Num, OUTPUTTYPE::火花塔);
    FightTasks::towerCleared();
    FightTasks::towerTried();
    return found;
}

// --- The legends of heroes, and the world boss

// The fragments join the drop of their kind. Without one, they come only where they `alwaysCome`.
static FightLoot rollWithFragments(const MapData &stage, bool alwaysCome)
{
    Goods drops = rollDrops(stage);
    const int count = MapDataManager::getDebrisNum(stage);
    // With 3 in the drops and 2 more from the stage there is one entry of 5. With none in the
    // drops, the world boss adds an entry of 2, and Kavro's kind of stage gives nothing.
    if (const auto own = std::ranges::find(drops, stage.DropDebrisID, &GoodsInfo::Type); own != drops.end())
        *own = {stage.DropDebrisID, own->Num + count};
    else if (alwaysCome && count > 0)
        drops.emplace_back(stage.DropDebrisID, count);
    return lootOf(std::move(drops));
}

FightLoot ShowKavroLevelDrop(const MapData &stage, bool IsAddData)
{
    return addedIf(IsAddData, rollWithFragments(stage, false), OUTPUTTYPE::卡沃副本);
}

FightLoot ShowDrakmawLevelDrop(const MapData &stage, bool IsAddData)
{
    return addedIf(IsAddData, rollWithFragments(stage, true), OUTPUTTYPE::世界boss副本);
}

// --- Modes that roll for themselves

FightLoot ShowChallengeTower(const MapData &, bool IsAddData)
{
    // `settleDefeat` does not come this far for the chase: it asks for drops only where a row
    // offers `Revive`.
    return addedIf(IsAddData, lootOf(ModeHooks::chaseDrops()), OUTPUTTYPE::无限挑战);
}

FightLoot ShowSparkReward(const MapData &stage, bool IsAddData)
{
    Goods goods;
    for (const SparkDropItem &item : ModeHooks::sparkDrops(stage))
        goods.emplace_back(item.RewardId, item.Num);
    return addedIf(IsAddData, lootOf(std::move(goods)), OUTPUTTYPE::火花试炼);
}
}
