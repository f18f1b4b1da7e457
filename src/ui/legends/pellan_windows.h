/*
 * Declares Pellan's menu and the window in which skins are exchanged. Three of the menu's buttons
 * lead straight to another window by its name. The exchange window takes its rules from
 * LegendExchanges, shows one row at a time, and reads and changes the row through a shared number.
 */
#pragma once
#include "features/legends/legends.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"
#include "windows/lasting.h"

// Pellan's menu.
class PellanMainPanel final : public BasePanel<PellanMainPanel> {
public:
    void _OnEnable() override;

    void BtnOfPlot() { ShowPanel(PanelName::PellanLegendFightPanel); }
    void BtnOfSublimate() { ShowPanel(PanelName::PellanEpicMissionPanel); }
    void BtnOfFuse() { ShowPanel(PanelName::LegendExchangePanel); }
    void BtnOfFinal();
    void BtnTestClearData(); // spare
    OPERATIONS(BtnOfPlot, BtnOfSublimate, BtnOfFuse, BtnOfFinal, BtnTestClearData)

    Ref<Object> awardWaits;
    FIELDS(awardWaits)
};

// One skin at a time, and what its fragments cost.
class LegendExchangePanel final : public BasePanel<LegendExchangePanel>, public LegendExchanges {
public:
    void _OnEnable() override;

    void BtnOfChangeRole(bool left);
    void BtnOfExchange();
    void BtnOfAddMaterial(); // spare
    OPERATIONS(BtnOfChangeRole, BtnOfExchange, BtnOfAddMaterial)

    Ref<ModelStand> stand;
    Ref<Text> RoleName, skinName;
    Ref<CellList> materials;
    Ref<ItemCell> skinIcon;
    Ref<Object> Exchange;
    FIELDS(stand, RoleName, skinName, materials, skinIcon, Exchange)

private:
    void RefreshUI();
    const LegendExchange &shownRow() const;

    // A reference, so the number lives outside the panel, under this key. Another use of the same
    // key would share the row.
    size_t &CurSelectID = lasting<size_t>("PellanExchange.row");
};
