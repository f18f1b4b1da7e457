/*
 * Lets the player fit a skin with power gems or sell gems from the bag. Clicks change a small
 * selection state and refresh redraws all parts from it. The slot, the gem, the sale list and the
 * last skin are kept outside the window object, while the sell mode belongs to it.
 */
#pragma once
#include "inventory/gear_pages.h"
#include "ui/heroes/gem_views.h"
#include "windows/base_panel.h"
#include "windows/lasting.h"

// Sets power gems into the slots of a skin, takes them out and sells them. Opened by the skins tab of the
// hero window, and again after a visit to the fusion.
class StrengthenSkinManager final : public BasePanel<StrengthenSkinManager>, public StrengthenSkinPage {
public:
    Ref<ModelStand> figure;
    Ref<CellList> slots, PowergemInfoList;
    Ref<GemOrder> gemOrder;
    Ref<ItemCell> shownGem;
    Ref<Text> info;
    Ref<StatList> totals, attributes;
    Ref<Object> normalButtons, bagTools, sellButtons, Unload, Equip;
    Ref<Cost> totalCoin;
    FIELDS(figure, slots, totals, PowergemInfoList, gemOrder, shownGem, info, attributes, normalButtons,
           bagTools, sellButtons, Unload, Equip, totalCoin)

    void _OnEnable() override;

    void OnClickSlot(int i);
    void OnClickPowerGemInfo(int i);
    // The chosen filter is not passed on: refresh asks gemOrder for the bag again. The same holds
    // for the next one.
    void OnClickAttributeDropItem() { refresh(); }
    void OnClickLevelRarityDropItem() { refresh(); }
    void OnClickEquipPowerGem();
    void OnClickUnloadPowerGem();
    void OnClickReallySellPowerGem();
    void OnClickConfirmSellPowerGems();
    void OnClickCancelSellPowerGems();
    void OnClickFusionPowerGem();
    void OnClose();
    OPERATIONS(OnClickSlot, OnClickPowerGemInfo, OnClickAttributeDropItem, OnClickLevelRarityDropItem,
               OnClickEquipPowerGem, OnClickUnloadPowerGem, OnClickReallySellPowerGem,
               OnClickConfirmSellPowerGems, OnClickCancelSellPowerGems, OnClickFusionPowerGem, OnClose)

private:
    // Called after every change of the selection; the four below are its parts and do not change
    // the selection themselves.
    void refresh();
    void ShowSkinInfo();
    void ShowTotalAttribute();
    void UpdateSortPowerGemList();
    void UpdateSelectedSlotUI();

    using Gem = PowerGemDataManager::Gem;
    using Gems = PowerGemDataManager::Gems;

    // References to values kept under these keys, so writing to them here is what preserves them.
    // The keys must stay distinct.
    int &CurrentSelectedSlotIndex = lasting<int>("StrengthenSkin.slot");
    // Compared with CurrentSkinID on opening, to tell whether the slot choice still applies.
    int &LastSkinID = lasting<int>("StrengthenSkin.skin");
    // May be null, or a gem no longer in the bag; refresh checks that before offering to set it.
    Gem &CurrentSelectedSkinPowerGem = lasting<Gem>("StrengthenSkin.gem");
    Gems &InSalePowerGemsList = lasting<Gems>("StrengthenSkin.sale"); // stay picked until they are sold
    bool isReallySell = false;
};
