#pragma once
#include "inventory/window_pages.h"

struct ItemData;

// The places where fragments are to be had besides stages. Each leads the player there, or says why not.
struct FragmentWays {
    static void GoToMonthCard();
    static void GoToSpeacialGetWay() {}
    static void GoToDrawShop() { ShopPage::leaveFor(ShopPage::Stars); }
    static void GoToShop(); // for spare fragments
    static void GoToShop2() { ShopPage::leaveFor(ShopPage::Summons); }
    static void GoToShop3() { goToFestival(2); }
    static void GoToShop4() { goToFestival(1); }
    static void GoToMedal();
    static void GoToSubScribe();
    static void GoToTrevaneActivityGetWay();
    static void GoToSevenvenDay();

    static void goToFestival(int page);
};

// One of these places, as the `SceneID` of a fragment names it.
struct FragmentWay {
    int id;
    const char *icon, *key;      // in the list of ways
    void (*go)();                // none: where the shop of such goods is, the ledger knows
    const char *offer = nullptr; // follows the name of a fragment that is to be had nowhere else
    bool opensAbove = false;     // the list of ways stays below

    static const FragmentWay *find(int source); // none: a stage
    static const FragmentWay *onlyOneTo(const ItemData &fragment);
    static void enterSources(); // so that the ledger, too, leads there when such a fragment is short
};
