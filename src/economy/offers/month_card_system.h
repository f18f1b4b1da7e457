#pragma once
#include <functional>
#include <memory>
#include <vector>

struct HeroData;

// The two cards that give something every day for thirty days: 0 diamonds, 1 fragments of a chosen hero.
struct MonthCardSystem {
    using Action = std::function<void()>;
    static constexpr int dailyDiamonds = 100, dailyFragments = 20;
    static constexpr int payItems[] = {90001, 90002};
    static inline std::shared_ptr<HeroData> FragmentRole; // whose fragments card 1 gives next

    // Grants the diamonds of either card, and shows them unless another window follows.
    static void BuyMonthCard(int ID, Action PaySuccess = nullptr, bool isShown = true);
    static void GetMonthCard(int ID, Action PaySuccess = nullptr); // today's award, once
    static void SaveBuyMonthCard(int ID);
    static void SaveGetMonthCard(int ID);
    static void ResetMonthCard(int ID);
    static void TestDelet(); // spare

    static int CalculateCardReminingTime(int ID); // seconds; negative once it has ended
    static bool QueryBoolGet(int ID);             // today's award was taken
    static bool HaveDebrisMonthCrad() { return CalculateCardReminingTime(1) > 0; }
    static void askWhetherItRuns(int ID, std::function<void(bool)> answer);
    static void ShowCardAward(int ID); // spare: opens the gift centre when an award waits
};
