#include "ui/offers/charging_panel.h"
#include "data/clock/time_data_manager.h"
#include "economy/offers/offers.h"
#include "economy/purchases/pay_manager.h"
#include "framework/core/m_debug.h"
#include "sdk/common/server_params.h"
#include "ui/kit/kit.h"
#include "ui/offers/offer_card.h"
#include "ui/offers/vip_windows.h"

WINDOW(ChargingPanel, ChargePanel_Window)

void ChargingPanel::_OnEnable()
{
    std::exchange(opensOnGold, false) ? BtnOpenCoinContent() : BtnOpenDiamondContent();
    forLIANTONG->setActive(LChannelID::IsCU() || LChannelID::IsCT());
    whileShown(VipTowerSys::OnVipUpgradeEvent, [this] { RefreshUI(); });
    whileShown(PayManager::delivered, [this] { RefreshUI(); });
    whileShown(TimeDataManager::newDay, [this] { RefreshUI(); }); // and new exchanges
    RefreshUI();
}

void ChargingPanel::_OnDisable()
{
    exchangeCoinWindow->setActive(false);
    if (const auto action = std::exchange(onShowAction, nullptr))
        action();
}

void ChargingPanel::RefreshUI()
{
    progress->showWayTo(VipTowerSys::VipLevel() + 1);
    if (VipTowerSys::VipLevel() == 0) // here it fills from the first level on
        progress->vipExpSlider->showPart(0);
    showCurrencyPacks(*diamondContent, Currencies::Diamond, diamondCount);
    showCurrencyPacks(*coinContent, Currencies::Gold, coinCount);
    RefreshExchangeWindowUI();
}

void ChargingPanel::RefreshExchangeWindowUI()
{
    for (const Ref<Text> &left : {remainTimesOnMain, remainTimesTxt})
        left->set(text("pvp_106") + ": " + toText(remainExchangeTimes()));
    setReady(*Exchange, remainExchangeTimes() > 0);
    exchangePrice->show(Currencies::Diamond, diamondPrice);
    exchangePrice->setReady(remainExchangeTimes() > 0);
}

void ChargingPanel::BtnBuyDiamond(int buyNum)
{
    sellOffer(Offers::of(Currencies::Diamond, diamondCount[buyNum]),
              [](const OfferReceipt &) { MDebug::Log("加钻石"); });
}

void ChargingPanel::BtnBuyCoin(int buyNum)
{
    sellOffer(Offers::of(Currencies::Gold, coinCount[buyNum]));
}

void ChargingPanel::BtnOpenDiamondContent()
{
    currencies->choose(0);
}

void ChargingPanel::BtnOpenCoinContent()
{
    currencies->choose(1);
}

void ChargingPanel::BtnToVipPanel()
{
    HidePanelSelf();
    ShowPanel(PanelName::VipPrivilegeShow_Window);
}

void ChargingPanel::BtnOpenExchangeCoin(bool open)
{
    exchangeCoinWindow->setActive(open);
    RefreshUI();
}

void ChargingPanel::BtnExchangeCoin()
{
    exchange();
    RefreshUI();
}

void ChargingPanel::Back()
{
    exchangeCoinWindow->isActive() ? BtnOpenExchangeCoin(false) : HidePanelSelf();
}
