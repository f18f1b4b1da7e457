// What the HUD counts: blows in a row, loot, and the guard's gold and time.
#include "engine/tween/tween.h"
#include "framework/core/state.h"
#include "ui/battle/hud/fighting_panel_manager.h"
#include "ui/kit/kit.h"
#include <fmt/format.h>

void FightingPanelManager::UpdateCombo(int num)
{
    Object &number = ComboNum->object();
    OpenCombo();
    ComboNum->set(num);
    // Blows may come faster than the 0.3 seconds that the number takes to shrink from double size;
    // the old tween must go, or both would set the scale.
    Tween::kill(number);
    number.setLocalScale(Vec3::One * 2);
    Tween::scaleTo(number, Vec3::One, 0.3f);
}

static int placeOf(const std::vector<GoodsInfo> &all, int type, int quality)
{
    const auto same = std::ranges::find_if(
        all, [&](const GoodsInfo &goods) { return goods.Type == type && goods.Quality == quality; });
    return same == all.end() ? -1 : int(same - all.begin());
}

static void addGoods(std::vector<GoodsInfo> &all, const GoodsInfo &more)
{
    // Type and quality together make an entry: the same thing twice gives one entry with Num 2,
    // while another quality gets its own.
    if (const int place = placeOf(all, more.Type, more.Quality); place < 0)
        all.push_back(more);
    else
        all[size_t(place)].Num += more.Num;
}

bool FightingPanelManager::IsHaveItem(int Id, int Quality, int &Index)
{
    // Index is written on a miss too, and is then -1.
    Index = placeOf(GetItemInGame, Id, Quality);
    return Index >= 0;
}

void FightingPanelManager::ShowGetItem(int itemID, int Quality)
{
    addGoods(GetItemInGame, {itemID, 1, Quality});
    // Both ends of the range count, and only in a guard fight.
    if (HubState::gameType == GameType::Guard && itemID >= 4000 && itemID <= 5000)
        ShowGuardItems(itemID, 1);
    GetItemParent->object().setActive(false); // it comes up and fades each time that it is shown
    GetItemParent->show(itemID, 0, Quality);
    GetItemParent->object().setActive(true);
}

void FightingPanelManager::ShowGuardItems(int ID, int Num)
{
    // Quality is left at its default, so here pieces of one ID add up whatever their quality.
    addGoods(guardItems, {ID, Num});
    GuardGoods->showGoods(guardItems);
}

void FightingPanelManager::UpdateGuardGold(int num)
{
    GuardGoldValue->set(num);
}

void FightingPanelManager::UpdateGuardTimeCD(float t)
{
    // Fractions are cut off: 125.9 seconds read 02:05.
    GuardTimeCD->set(fmt::format("{:02}:{:02}", int(t) / 60, int(t) % 60));
}

void FightingPanelManager::UpdateGold(int gold)
{
    Gold->set(gold);
}
