/*
 * Gives its windows shared buttons that open other panels; BasePanel<T> depends on T, so its
 * methods are reached through this->.
 */
#pragma once
#include "features/pvp/arena_week.h"
#include "framework/notice/notices.h"
#include "inventory/window_pages.h"
#include "sdk/common/sdk_host.h"
#include "ui/pvp/pvp_args.h"
#include "windows/base_panel.h"

// The ways that lead on from the main windows of both arenas.
template<class T> class ArenaHall : public BasePanel<T> {
public:
    void BtnFamous() { SdkHost::isOnline() ? this->ShowPanel(PanelName::PVPFamous_Window) : toast("pvp_74"); }
    void BtnStepWiseInfo() { this->ShowPanel(PanelName::PVPRankTips_Window); }
    void BtnDetails() { this->ShowPanel(PanelName::PVPReward_Window); }
    void BtnHonorMall()
    {
        // The page is chosen before the panel opens, so the shop can find it from the start.
        ShopPage::GetInShopIndex = ShopPage::Honour;
        this->ShowPanel(PanelName::WShopPanel);
    }
};
