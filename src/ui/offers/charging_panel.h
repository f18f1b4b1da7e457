#pragma once
#include "economy/vip/vip_gifts.h"
#include "inventory/window_pages.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

class VipProgress;

// Sells diamonds and gold for money, and gold for diamonds. Opened by the top bar and by whatever the player
// cannot pay.
class ChargingPanel final : public BasePanel<ChargingPanel>, public ChargePage, public CoinExchange {
public:
    static constexpr int diamondCount[] = {13440, 6232, 3682, 1200, 416, 96};
    static constexpr int coinCount[] = {1382400, 727600, 318000, 189000, 124800};

    void _OnEnable() override;
    void askedAgain() override { _OnEnable(); }
    void _OnDisable() override;

    void BtnBuyDiamond(int buyNum);
    void BtnBuyCoin(int buyNum);
    void BtnOpenDiamondContent();
    void BtnOpenCoinContent();
    void BtnToVipPanel();
    void BtnOpenExchangeCoin(bool open);
    void BtnExchangeCoin();
    void Back(); // from the exchange, or else out of the window
    OPERATIONS(BtnBuyDiamond, BtnBuyCoin, BtnOpenDiamondContent, BtnOpenCoinContent, BtnToVipPanel,
               BtnOpenExchangeCoin, BtnExchangeCoin, Back)

    Ref<VipProgress> progress;
    Ref<Tabs> currencies;
    Ref<CellList> diamondContent, coinContent;
    Ref<Object> exchangeCoinWindow, forLIANTONG, Exchange;
    Ref<Text> remainTimesOnMain, remainTimesTxt;
    Ref<Cost> exchangePrice;
    FIELDS(progress, currencies, diamondContent, coinContent, exchangeCoinWindow, forLIANTONG, Exchange,
           remainTimesOnMain, remainTimesTxt, exchangePrice)

private:
    void RefreshUI();
    void RefreshExchangeWindowUI();
};
