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
    Tween::kill(number);
    number.setLocalScale(Vec3::One * 2);
    Tween::scaleTo(number, Vec3::One, 0.3f);
}

static void addGoods(std::vector<GoodsInfo> &all, const GoodsInfo &more)
{
    const auto same = std::ranges::find_if(all, [&](const GoodsInfo &goods) {
        return goods.Type == more.Type && goods.Quality == more.Quality;
    });
    if (same == all.end())
        all.push_back(more);
    else
        same->Num += more.Num;
}

void FightingPanelManager::ShowGetItem(int itemID, int Quality)
{
    addGoods(GetItemInGame, {itemID, 1, Quality});
    if (HubState::gameType == GameType::Guard && itemID >= 4000 && itemID <= 5000)
        ShowGuardItems(itemID, 1);
    GetItemParent->object().setActive(false); // it comes up and fades each time that it is shown
    GetItemParent->show(itemID, 0, Quality);
    GetItemParent->object().setActive(true);
}

void FightingPanelManager::ShowGuardItems(int ID, int Num)
{
    addGoods(guardItems, {ID, Num});
    GuardGoods->showGoods(guardItems);
}

void FightingPanelManager::UpdateGuardGold(int num)
{
    GuardGoldValue->set(num);
}

void FightingPanelManager::UpdateGuardTimeCD(float t)
{
    GuardTimeCD->set(fmt::format("{:02}:{:02}", int(t) / 60, int(t) % 60));
}

void FightingPanelManager::UpdateGold(int gold)
{
    Gold->set(gold);
}
