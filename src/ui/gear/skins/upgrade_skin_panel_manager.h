#pragma once
#include "inventory/gear_pages.h"
#include "ui/heroes/hero_views.h"
#include "windows/base_panel.h"

// Raises a skin by one level, for materials and gold. Opened by the skins tab of the hero window.
class UpgradeSkinPanelManager final : public BasePanel<UpgradeSkinPanelManager>, public UpgradeSkinPage {
public:
    Ref<ModelStand> figure;
    Ref<Text> skinName;
    Ref<SkinStars> fiveStarRoot;
    Ref<FactLine> currentLevel, currentfullAttribute, currentPower;
    Ref<CellList> materials;
    Ref<Cost> upgradeGold;
    Ref<Object> UpgradeBtn, promoteAStar, FullLevelGo, ADSkin;
    FIELDS(figure, skinName, fiveStarRoot, currentLevel, currentfullAttribute, currentPower, materials,
           upgradeGold, UpgradeBtn, promoteAStar, FullLevelGo, ADSkin)

    void _OnEnable() override;
    void ShowSkinInfo();

    void OnClickUpdateBtn();
    void OnClickPormoteAStar();
    void BtnofAD();
    void OnClose() { HidePanelSelf(); }
    void AddMaterialsTest();            // spare
    void AddCoin();                     // spare
    void OnPointDownItem(int position); // spare, as the next one: a material that is held tells its name
    void OnPointUpCloseItem();          // spare
    OPERATIONS(OnClickUpdateBtn, OnClickPormoteAStar, BtnofAD, OnClose, AddMaterialsTest, AddCoin,
               OnPointDownItem, OnPointUpCloseItem)

private:
    void ShowAddAttribute();
    void ShowNeededMaterials();
    void UpdateEntranceUI();
};

// Tells what a skin lacks to grow, and leads to where that can be had. Opened by the window above.
class UpgradeSkinFailManager final : public BasePanel<UpgradeSkinFailManager> {
public:
    static inline std::string tips;

    Ref<ModelStand> figure;
    Ref<Text> tipsTxt;
    Ref<CellList> materials;
    FIELDS(figure, tipsTxt, materials)

    void _OnEnable() override;

    void BtnOfGet();
    void OnClose() { HidePanelSelf(); }
    OPERATIONS(BtnOfGet, OnClose)
};
