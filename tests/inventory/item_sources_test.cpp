/*
 * Checks where ItemsManager::JudgePanel leads for an item. Four empty panel classes take the
 * places of the windows concerned, so the test sees which of them are open and not what they hold.
 * Every case starts from an open hero window, then compares the windows still shown and the gift
 * and shop pages chosen on the way.
 */
#include "engine/core/log.h"
#include "inventory/items_manager.h"
#include "inventory/window_pages.h"
#include "support/window_screen.h"
#include "windows/base_panel.h"
#include <gtest/gtest.h>

namespace {

// The number is there to make four distinct types, each with a BasePanel base of its own.
template<int number> class TestWindow : public BasePanel<TestWindow<number>> {
};
using Advance = TestWindow<1>;
using Charge = TestWindow<2>;
using Gifts = TestWindow<3>;
using Shop = TestWindow<4>;
WINDOW(Advance, HerosAdvance_Window)
WINDOW(Charge, ChargePanel_Window)
WINDOW(Gifts, GiftCenter_Window)
WINDOW(Shop, WShopPanel)

} // namespace

TEST(ItemSources, leadToTheWindowThatHasTheItem)
{
    const Log::Capture quiet;
    const WindowScreen screen;
    UIManagerBase &windows = *screen.windows;

    const struct {
        int item;
        std::string shown;
        int giftPage, shopPage;
    } cases[] = {
        {2, "HerosAdvance_Window ChargePanel_Window ", -1, 0}, // the player comes back to the hero
        {8, "HerosAdvance_Window GiftCenter_Window ", 11, 0},
        {2025, "GiftCenter_Window ", 10, 0},
        {28, "HerosAdvance_Window ", -1, 0}, // nowhere
        {2203, "WShopPanel ", -1, 2},
        {9, "WShopPanel ", -1, 0},
    };
    for (const auto &[item, shown, giftPage, shopPage] : cases) {
        // Both pages are static and would carry over from the case before; -1 and 0 are also what
        // a case expects when no page is chosen.
        GiftCenterPage::nextGiftId = -1;
        ShopPage::GetInShopIndex = 0;
        windows.OpenPanel(PanelName::HerosAdvance_Window);
        ItemsManager::Instances().JudgePanel(item);
        std::string open;
        // This order is the order of the names in shown. Hiding each window lets the next case
        // start with none of them open.
        for (const PanelName name : {PanelName::HerosAdvance_Window, PanelName::ChargePanel_Window,
                                     PanelName::GiftCenter_Window, PanelName::WShopPanel}) {
            if (const Object *window = windows.find(name); window && window->isShown())
                open += std::string(toText(name)) + ' ';
            windows.HidePanel(name);
        }
        EXPECT_EQ(open, shown) << item;
        EXPECT_EQ(GiftCenterPage::nextGiftId, giftPage) << item;
        EXPECT_EQ(ShopPage::GetInShopIndex, shopPage) << item;
    }
}
