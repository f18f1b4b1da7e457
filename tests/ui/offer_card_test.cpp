#include "data/clock/occasion.h"
#include "sdk/pay/pay_config.h"
#include "support/game_tables.h"
#include "support/window_screen.h"
#include "ui/offers/offer_card.h"
#include <gtest/gtest.h>

static const Occasion sundays("sundays", [] { return TimeDataManager::NowTime().dayOfWeek() == 0; },
                              "events_over", {59});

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
