#pragma once
#include "inventory/window_pages.h"
#include "ui/kit/fwd.h"
#include "ui/shop/summon_show.h"
#include "windows/base_panel.h"

// The shop: summons, the day's goods, value packs, the honour mall and the star shop, each a page of its own.
// Whoever leads the player here says on which.
class WShopManager final : public BasePanel<WShopManager>, public ShopPage {
public:
    Ref<Tabs> allShops;
    Ref<Pages> shopParents;
    Ref<Countdown> CountDownTime;
    Ref<Cost> GloryMoneyBg;
    Ref<SummonShow> summonShow;
    FIELDS(allShops, shopParents, CountDownTime, GloryMoneyBg, summonShow)

    static void OnShow(int shopIndex) { GetInShopIndex = shopIndex; }

    void _OnEnable() override;
    void askedAgain() override { _OnEnable(); }
    void _OnDisable() override;
    void frame() override;

    void ChoiceShop(int shopIndex); // draws its page anew
    void BtnRecharge();
    void TextAddHour(); // spare
    OPERATIONS(ChoiceShop, BtnRecharge, TextAddHour)

    int CurShopIndex = 0;

private:
    bool hasPage(int shopIndex) const;
    void OpenShop(int shopIndex);
    void ShowShopPanel(int shopIndex);
    void ShowHorCountUI();
};
