#pragma once

// The places where fragments are to be had besides stages. Each leads the player there, or says why not.
struct FragmentWays {
    static void GoToMonthCard();
    static void GoToSpeacialGetWay() {}
    static void GoToDrawShop() { goToShop(4); }
    static void GoToShop() { goToShop(2); }
    static void GoToShop2() { goToShop(0); }
    static void GoToShop3() { goToFestival(2); }
    static void GoToShop4() { goToFestival(1); }
    static void GoToMedal();
    static void GoToSubScribe();
    static void GoToTrevaneActivityGetWay();
    static void GoToSevenvenDay();

    static void goToShop(int page);
    static void goToFestival(int page);
};
