#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "inventory/gear/card_data_manager.h"
#include "support/game_tables.h"
#include "support/window_screen.h"
#include "ui/gear/cards/science_technology_manager.h"
#include "ui/kit/kit.h"
#include <gtest/gtest.h>

struct CardSlots : testing::Test, WindowScreen {};

// No steps reach it: the shipped game has the other window of its name.
TEST_F(CardSlots, SellsAHundredAtATime)
{
    readGameTables();
    const Log::Capture log;
    CardDataManager &cards = CardDataManager::Instance();
    for (int i = 0; i < 103; ++i)
        cards.cardList.push_back(CardDataManager::CreateCard(3001, 1, false));
    const Ref<Object> made = Resources::make("gear/CardSlots", &UIManagerBase::Instances->object());
    const Ref<ScienceTechnologyManager> window = made->get<ScienceTechnologyManager>();
    EXPECT_EQ(log.text.find("gaps"), std::string::npos) << log.text;
    EXPECT_EQ(window->backCardList->count(), 108);

    const int gold = ItemsManager::Instances().GetItems(Currencies::Gold);
    window->BtnOfOneKeySell();
    for (int pos = 0; pos < 108; ++pos)
        window->BtnOfCreatData(pos);
    window->BtnOfSureSell();
    EXPECT_EQ(cards.cardList.size(), 3u);
    EXPECT_EQ(ItemsManager::Instances().GetItems(Currencies::Gold), gold + 100 * 50);
    EXPECT_EQ(window->backCardList->count(), 12);

    // A card that comes in the mail moves the others: none is sold in the place of a picked one.
    window->BtnOfOneKeySell();
    window->BtnOfCreatData(0);
    cards.AddCardToPackage(CardDataManager::CreateCard(3001, 1, false));
    window->BtnOfSureSell();
    EXPECT_EQ(cards.cardList.size(), 4u);
}
