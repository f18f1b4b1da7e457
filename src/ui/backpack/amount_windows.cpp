/*
 * Lets the player choose an amount, then sells that many of an item or swaps them for a hero's
 * fragments. The AmountPicker holds the number, and slider, price and counts are drawn from it.
 * What is sold is set in static fields before the window opens. FragmentSwap does the swap for two
 * windows, which differ in where the hero comes from and in what follows.
 */
#include "ui/backpack/amount_windows.h"
#include "data/tables/rows/heroes.h"
#include "economy/backpack/backpack.h"
#include "engine/ui/slider.h"
#include "inventory/grants/gains.h"
#include "inventory/heroes/hero_steps.h"
#include "inventory/item_data_manager.h"
#include "shell/hub/displays.h"
#include "ui/heroes/hero_args.h"
#include "ui/kit/kit.h"

COMPONENT(FragmentSwap)
WINDOW(BackpackSelectSell, BackpackSelectSell_Window)
WINDOW(SwapDebrisWindow, SwapDebris_Window)
WINDOW(UniversalDebrisManager, UniversalDebris_Window)

// --- Selling

void BackpackSelectSell::_OnEnable()
{
    amount->setRange(0, maxValue);
    amount->set(0);
    Refresh();
}

void BackpackSelectSell::Refresh()
{
    goods->show(item.ItemID);
    // 3 of 10 puts the slider at 0.3. Set silently, so that this doesn't count as a drag; the 1
    // avoids dividing by zero when there is nothing to sell.
    slider->setSilently(float(amount->value()) / float(std::max(1, maxValue)));
    numGoldText->showWords("+" + toText(ItemDataManager::getItemPrice(item, amount->value())),
                           HubDisplays::GetSprite(Currencies::Gold));
}

void BackpackSelectSell::BtnOfDragSlider()
{
    // 0.26 of 10 is 2.6 and becomes 3.
    amount->set(int(std::lround(double(slider->value()) * maxValue)));
    Refresh();
}

void BackpackSelectSell::BtnOfSureSell()
{
    if (amount->value() < 1)
        return toast("rvo_285");
    if (Backpack::sell(item, amount->value()))
        toast("rvo_28");
    HidePanelSelf();
}

// --- Swapping

void FragmentSwap::begin(int item, std::shared_ptr<HeroData> hero)
{
    itemId = item;
    role = std::move(hero);
    amount->setRange(0, ItemsManager::Instances().GetItems(item));
    amount->set(0);
    refresh();
}

void FragmentSwap::refresh()
{
    // Before begin() there is no hero and nothing to draw.
    if (!role)
        return;
    given->show(itemId);
    given->count->set(toText(amount->value()) + "/" + toText(ItemsManager::Instances().GetItems(itemId)));
    taken->show(role->DebrisID);
    taken->count->set("+" + toText(amount->value()));
    const int needed = HeroSteps::fragmentsToAdvance(*role);
    toStar->object().parent()->setActive(needed > 0);
    toStar->show(ItemsManager::Instances().GetItems(role->DebrisID) + amount->value(), needed);
}

int FragmentSwap::swap()
{
    if (amount->value() < 1)
        toast("rvo_285");
    return role && Backpack::swapForFragments(itemId, amount->value(), *role) ? amount->value() : 0;
}

void SwapDebrisWindow::BtnOfSure()
{
    // 0 means that nothing was swapped, and the window stays open for another try.
    if (const int count = swap->swap()) {
        HidePanelSelf();
        HidePanel(PanelName::GetHeroFragment_Window);
        GainedGoods::SetGetWindowUI(role->DebrisID, count, 1);
        BackpackNews::changed();
    }
}

void UniversalDebrisManager::_OnEnable()
{
    const auto held = ItemDataManager::Instance().ScreenItemList(Backpack::AnyFragment);
    // Falls back on item 200 when no such fragment is held.
    swap->begin(held && !held->empty() ? held->front()->ItemID : 200, HerosPanelArgs::role);
}

void UniversalDebrisManager::BtnOfSure()
{
    if (swap->swap() > 0)
        HidePanelSelf();
}
