#include "app/wiring/wiring.h"
#include "economy/purchases/charge_goods.h"
#include "economy/shop/summons.h"
#include "economy/shop/value_packs.h"
#include "shell/hub/due_tutorials.h"
#include "shell/hub/ui_game_manager.h"
#include "shell/menu/menu_rows.h"

static const Wiring shopWiring(Feature::Shop, [] {
    MenuRows::facts[MenuFact::FreeSummon] = Summons::CanShowRedpoint;
    UIGameManager::hasFreeSummon = Summons::CanShowRedpoint;
    DueTutorials::summonsTaught.listen(Summons::ResetTeach);
    ChargeGoods::valuePackBought.listen(AllValuePromotionManager::BuyGift);
});
