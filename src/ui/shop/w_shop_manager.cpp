/*
 * Runs the shop window, where each tab leads to a page. _OnEnable() offers the tabs that have a
 * page, opens the one left in GetInShopIndex, and has the current one reopened at each new day.
 * OpenShop() makes the switch in order: tab, page, countdown, then the currency that belongs to
 * the page.
 */
#include "ui/shop/w_shop_manager.h"
#include "data/clock/periods.h"
#include "economy/shop/shelves.h"
#include "economy/shop/summons.h"
#include "economy/videos/free_ad_reward_data_manager.h"
#include "engine/core/resources.h"
#include "framework/core/state.h"
#include "inventory/support_offer.h"
#include "ui/kit/kit.h"
#include "ui/shop/shelf_pages.h"
#include "windows/ui_manager_base.h"

WINDOW(WShopManager, WShopPanel)

void WShopManager::_OnEnable()
{
    for (int tab = 0; tab < allShops->object().childCount(); ++tab)
        allShops->setOffered(tab, hasPage(tab));
    ChoiceShop(GetInShopIndex);
    whileShown(TimeDataManager::newDay, [this] { OpenShop(CurShopIndex); });
}

void WShopManager::_OnDisable()
{
    SupportOffer::endVisit();
    sought = 0;
}

void WShopManager::frame()
{
    allShops->setDot(ShopPage::Summons, Summons::CanShowRedpoint());
}

bool WShopManager::hasPage(int shopIndex) const
{
    // Within the template list a page exists if its resource does; beyond the list it must already
    // stand in shopParents.
    const std::vector<std::string> &pages = shopParents->templates;
    return size_t(shopIndex) < pages.size() ? Resources::has(pages[size_t(shopIndex)])
                                            : bool(shopParents->page(shopIndex));
}

void WShopManager::ChoiceShop(int shopIndex)
{
    OpenShop(shopIndex);
    // The stone is offered on a choice only, since the new day calls OpenShop() directly.
    if (CurShopIndex == ShopPage::Summons)
        FreeAdRewardDataManager::offerStone();
}

void WShopManager::OpenShop(int shopIndex)
{
    CurShopIndex = shopIndex;
    allShops->choose(shopIndex);
    // ShowHorCountUI() uses the page without a check, so a tab that has none must stop here.
    if (!hasPage(shopIndex))
        return;
    ShowShopPanel(shopIndex);
    CountDownTime->runUntil(periods::nextDay());
    CountDownTime->object().parent()->setActive(shopIndex == ShopPage::Limited);
    ShowHorCountUI();
}

void WShopManager::ShowShopPanel(int shopIndex)
{
    // Switching the page off first lets show() bring it up afresh even when the same tab is chosen
    // again, as happens at the new day.
    if (const Ref<Object> page = shopParents->page(shopIndex))
        page->setActive(false);
    shopParents->show(shopIndex);
}

void WShopManager::ShowHorCountUI()
{
    // Only a page with this component has a currency to show; on the others the cast is empty and
    // the balance is hidden.
    const auto shelf = shopParents->page(CurShopIndex)->get<aLLGloryMallManager>();
    GloryMoneyBg->setVisible(bool(shelf));
    if (shelf)
        GloryMoneyBg->showOwned(shelf->currency());
}

void WShopManager::BtnRecharge()
{
    InterfaceJump(PanelName::ChargePanel_Window);
}

void WShopManager::TextAddHour()
{
    if (HubState::AllowTestButton)
        ItemsManager::Instances().AddItems(Currencies::Honour, 2000);
}
