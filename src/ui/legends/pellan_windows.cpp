/*
 * Drives a legend's menu and a window that trades materials for a hero's skin. The exchange window
 * shows one table row at a time: CurSelectID picks it, and drawing, paying and the test button all
 * reach it through shownRow, so what is paid for is what is shown.
 */
#include "ui/legends/pellan_windows.h"
#include "data/save/m_player_prefs.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/shops.h"
#include "features/legends/epic_records.h"
#include "framework/core/state.h"
#include "inventory/grants/gains.h"
#include "inventory/grants/grants.h"
#include "inventory/pay.h"
#include "ui/heroes/hero_views.h"
#include "ui/kit/kit.h"
#include "ui/legends/legend_views.h"

WINDOW(PellanMainPanel, PellanMainPanel)
WINDOW(LegendExchangePanel, LegendExchangePanel)

void PellanMainPanel::_OnEnable()
{
    awardWaits->setActive(MissionChain::pellan.progress().state == MissionProgress::Met);
}

void PellanMainPanel::BtnOfFinal()
{
    EntryState::tollType = EntryMode::PellanBoss;
    ShowPanel(PanelName::WSweepPanel);
}

void PellanMainPanel::BtnTestClearData()
{
    if (HubState::AllowTestButton)
        MPlayerPrefs::DeleteKey(PellanLegendDataManager::Pellan_Legend_Data);
}

// --- The exchange

const LegendExchange &LegendExchangePanel::shownRow() const
{
    // The index is not checked here; BtnOfChangeRole keeps it within the table.
    return *DataManager::LegendExchangeDatas[CurSelectID];
}

void LegendExchangePanel::_OnEnable()
{
    whileShown(ItemsManager::onAddItems, [this] { RefreshUI(); });
    RefreshUI();
}

void LegendExchangePanel::RefreshUI()
{
    const LegendExchange &row = shownRow();
    const int skinId = getSkinID(row.RewardItem);
    // A reward without a row among the heroes leaves both names empty.
    const auto skin = DataManager::Roles.find(skinId);
    showOnStand(*stand, skinId);
    RoleName->set(skin ? skin->LRoleName() : "");
    skinName->set(skin ? skin->LBackIcon() : "");
    skinIcon->show(row.RewardItem, row.RewardItemCount);
    std::vector<ItemAmount> price;
    // Items and counts are parallel lists, so each item needs a count at the same place.
    for (size_t i = 0; i < row.ItemId.size(); ++i)
        price.push_back({row.ItemId[i], row.ItemCount.at(i)});
    showNeeds(*materials, price);
    setReady(*Exchange, canPay(price));
}

void LegendExchangePanel::BtnOfChangeRole(bool left)
{
    const size_t rows = DataManager::LegendExchangeDatas.size();
    // Going left adds rows - 1, because the unsigned sum must not fall below zero: with 5 rows, 0
    // becomes 4, and going right from 4 leads back to 0. The table must have at least one row.
    CurSelectID = (CurSelectID + (left ? rows - 1 : 1)) % rows;
    RefreshUI();
}

void LegendExchangePanel::BtnOfExchange()
{
    // The reward is shown only if the exchange went through. No redraw is asked for here; that is
    // left to onAddItems.
    if (exchange(shownRow()))
        GainedGoods::SetGetWindowUI(shownRow().RewardItem, shownRow().RewardItemCount);
}

void LegendExchangePanel::BtnOfAddMaterial()
{
    if (HubState::AllowTestButton)
        for (const int material : shownRow().ItemId)
            Grants::AddAllData(material, 10);
}
