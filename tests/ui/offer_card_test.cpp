/*
 * Opens shop windows on three dates and checks which of their offer cards are shown. The occasion
 * "sundays" below holds on a Sunday, and the fixture sets the clock, announces the new day and
 * looks at the cards again.
 */
#include "data/clock/occasion.h"
#include "sdk/pay/pay_config.h"
#include "support/game_tables.h"
#include "support/window_screen.h"
#include "ui/offers/offer_card.h"
#include <gtest/gtest.h>

static const Occasion sundays("sundays", [] { return TimeDataManager::NowTime().dayOfWeek() == 0; },
                              "events_over", {50, 59});

struct OfferCards : testing::Test {
    OfferCards()
    {
        readGameTables();
        LPaymentConfigManager::Initialize();
        // The tables and the payment config have to be read first. A plain member would be built
        // before this body runs, hence the optional.
        screen.emplace();
    }
    static void begin(int dayOfJanuary)
    {
        TimeDataManager::setNowTime({2024, 1, dayOfJanuary, 12});
        TimeDataManager::newDay();
    }
    const Object &open(PanelName window) const
    {
        screen->windows->OpenPanel(window);
        return *screen->windows->find(window);
    }

    // In January 2024 the 7th is a Sunday.
    static constexpr int saturday = 6, sunday = 7, monday = 8;
    std::optional<WindowScreen> screen;
};

TEST_F(OfferCards, AreThereOnTheDaysOnWhichTheirOfferIsSold)
{
    begin(saturday);
    const auto cards = open(PanelName::BuyStarKey_Window).getAllBelow<OfferCard>(true);
    for (const int day : {saturday, sunday, monday}) {
        begin(day);
        EXPECT_TRUE(cards.at(0)->isShown()) << day;
        EXPECT_EQ(cards.at(1)->isShown(), day == sunday) << day;
    }
}

TEST_F(OfferCards, CloseThePopUpThatTheyLeaveEmpty)
{
    begin(sunday);
    // Both windows stay open over the change of day, so the cards have to react without a new
    // opening.
    const Object &keys = open(PanelName::BuyStarKey_Window),
                 &monster = open(PanelName::BigMonsterGift_Window);
    begin(monday);
    EXPECT_TRUE(keys.isShown());
    EXPECT_FALSE(monster.isShown());
}
