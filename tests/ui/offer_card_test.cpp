#include "data/clock/occasion.h"
#include "sdk/pay/pay_config.h"
#include "support/game_tables.h"
#include "support/window_screen.h"
#include "ui/offers/offer_card.h"
#include <gtest/gtest.h>

static const Occasion sundays("sundays", [] { return TimeDataManager::NowTime().dayOfWeek() == 0; },
                              "events_over", {50, 59});

TEST(OfferCard, IsThereOnTheDaysOnWhichItsOfferIsSold)
{
    readGameTables();
    LPaymentConfigManager::Initialize();
    const WindowScreen screen;
    const DateTime saturday{2024, 1, 6, 12};
    TimeDataManager::setNowTime(saturday);
    screen.windows->OpenPanel(PanelName::BuyStarKey_Window);
    const auto cards = screen.windows->find(PanelName::BuyStarKey_Window)->getAllBelow<OfferCard>(true);
    EXPECT_TRUE(cards.at(0)->isShown());
    for (const int day : {0, 1, 2}) {
        TimeDataManager::setNowTime(saturday.addDays(day));
        TimeDataManager::newDay();
        EXPECT_EQ(cards.at(1)->isShown(), day == 1) << day;
    }
}

TEST(OfferCard, ClosesThePopUpThatItLeavesEmpty)
{
    readGameTables();
    LPaymentConfigManager::Initialize();
    const WindowScreen screen;
    const DateTime sunday{2024, 1, 7, 12};
    TimeDataManager::setNowTime(sunday);
    for (const PanelName window : {PanelName::BuyStarKey_Window, PanelName::BigMonsterGift_Window})
        screen.windows->OpenPanel(window);
    TimeDataManager::setNowTime(sunday.addDays(1));
    TimeDataManager::newDay();
    EXPECT_TRUE(screen.windows->find(PanelName::BuyStarKey_Window)->isShown());
    EXPECT_FALSE(screen.windows->find(PanelName::BigMonsterGift_Window)->isShown());
}
