/*
 * Lets the player choose how many potions of one kind to drink, then drinks them. The buttons and
 * the slider change only ChoicedEnergyCount; UpdateUI then redraws the whole window from that
 * count, the potions held and RemainTimes. A new day or a VIP upgrade redraws it too while it is
 * shown.
 */
#include "ui/shell/use_energy_power_manager.h"
#include "data/clock/time_data_manager.h"
#include "data/tables/rows/items.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/ui/slider.h"
#include "inventory/items_manager.h"
#include "ui/kit/kit.h"

WINDOW(UseEnergyPowerManager, UseEnergyPower_Window)

static int potionsHeld()
{
    const auto &potion = EnergyPowerArgs::EnergyPowerData;
    return potion ? ItemsManager::Instances().GetItems(potion->ItemID) : 0;
}

// The smaller of stock and remaining times: with 7 held and 3 times left it is 3.
static int mostNow()
{
    return std::min(potionsHeld(), StaminaPotions::RemainTimes());
}

void UseEnergyPowerManager::_OnEnable()
{
    ChoicedEnergyCount = 0;
    whileShown(TimeDataManager::newDay, [this] { UpdateUI(); });
    UpdateUI();
    whileShown(VipTowerSys::OnVipUpgradeEvent, [this] { UpdateUI(); }); // bought for more of them
}

void UseEnergyPowerManager::_OnDisable()
{
    // Cleared on closing, so that a later opening from elsewhere does not report to the backpack.
    IsFromPackage = false;
}

void UseEnergyPowerManager::UpdateUI()
{
    if (!EnergyPowerData)
        return;
    const ItemData &potion = *EnergyPowerData;
    const int count = ChoicedEnergyCount, remainTimes = RemainTimes();
    EnergyPowerName->set(potion.LItemName());
    about->set(potion.LDescribe());
    EnergyPowerIcon->show(potion.ItemID);
    EnergyPowerCount->set("×" + toText(potionsHeld() - count));
    Gain->setActive(count != 0);
    EnergyCount->set("+" + toText(count * potion.Value));
    // The upper end is at least 1, so the slider keeps a length when no times are left. It may
    // reach beyond the stock; Slide cuts the count back.
    ChoiceEnergyPowerSlider->setRange(0, float(std::max(remainTimes, 1)));
    ChoiceEnergyPowerSlider->setSilently(float(count));
    chosen->set(toText(count));
    ChoiceEnergyPowerText->set(text("rvo_13") + ": " + toText(remainTimes));

    setReady(*Drink, count > 0);
    BtnReduce->setInteractable(count > 0);
    for (const Ref<Button> &more : {BtnAdd, BtnMax})
        more->setInteractable(count == 0 || count != potionsHeld());
}

void UseEnergyPowerManager::ClickAddOrReduce(int step)
{
    const int most = mostNow();
    const int wanted = step == 0 ? most : ChoicedEnergyCount + step;
    ChoicedEnergyCount = std::clamp(wanted, 0, most);
    // Refuses aloud only if the limit of times stops the player, not the stock. Step 0 never gets
    // here, since most is within RemainTimes.
    if (wanted > RemainTimes() && potionsHeld() > RemainTimes())
        refuseMore();
    UpdateUI();
}

void UseEnergyPowerManager::Slide(int count)
{
    ChoicedEnergyCount = std::min(count, mostNow());
    UpdateUI();
}

void UseEnergyPowerManager::ClickSuerUse()
{
    if (RemainTimes() == 0)
        return refuseMore();
    if (ChoicedEnergyCount == 0)
        return toast("rvo_287");
    if (!drink(*EnergyPowerData, ChoicedEnergyCount))
        return;
    if (IsFromPackage)
        drunkFromPackage();
    HidePanelSelf();
}
