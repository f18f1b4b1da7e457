/*
 * Connects the source numbers in an item's SceneID with ways to obtain it, each with a function
 * that usually opens a window. enterSources goes through the item table and registers these
 * functions in ItemsManager::sources under the item's ID, so it needs DataManager::Items to be
 * loaded. Where a window has several pages, the functions choose the page first and open the
 * window afterwards.
 */
#include "ui/heroes/fragment_ways.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/items.h"
#include "features/daily/medal/medal_data_manager.h"
#include "framework/notice/notices.h"
#include "inventory/items_manager.h"
#include "inventory/window_pages.h"
#include "shell/main_menu/menu_rows.h"
#include "windows/ui_manager_base.h"
#include <algorithm>

// The first number is what find compares with SceneID, and the first match wins, so each must stay
// unique. Two numbers may share a way, as -2 and -5 do. The last row has no function, so a caller
// has to test for one.
static constexpr FragmentWay ways[] = {
    {-1, "gift", "source_month_card", FragmentWays::GoToMonthCard},
    {-2, "sparkle", "source_special", FragmentWays::GoToSpeacialGetWay},
    {-3, "film", "special_ad_17",
     [] { UIManagerBase::Instances->OpenPanel(PanelName::AstralonMeridianAdGift_Window); }},
    {-4, "stall", "source_shop", FragmentWays::GoToShop},
    {-5, "sparkle", "source_special", FragmentWays::GoToSpeacialGetWay},
    {-6, "stall", "source_draw_shop", FragmentWays::GoToDrawShop, "vmpr_66"},
    {-7, "lantern_Call", "source_summon", FragmentWays::GoToShop2},
    {-8, "lantern_Festival", "source_festival", FragmentWays::GoToShop3},
    {-9, "lantern_Festival", "source_festival", FragmentWays::GoToShop4},
    {-10, "coin_Honour", "source_medal", FragmentWays::GoToMedal, "vmpr_50", true},
    {-11, "coin_Crown", "source_members", FragmentWays::GoToSubScribe, "vmpr_141", true},
    {-12, "lantern_Festival", "source_festival", FragmentWays::GoToTrevaneActivityGetWay, "vmpr_140"},
    {-13, "book_FirstWeek", "source_first_week", FragmentWays::GoToSevenvenDay, "vmpr_216"},
    {-14, "lantern_Festival", "source_festival", [] { FragmentWays::goToFestival(4); }, "vmpr_83"}, // packs
    {-15, "robe", "source_skin_shop", nullptr},
};

const FragmentWay *FragmentWay::find(int source)
{
    // A number without a row gives null, which callers must expect.
    const auto found = std::ranges::find(ways, source, &FragmentWay::id);
    return found == std::end(ways) ? nullptr : found;
}

const FragmentWay *FragmentWay::onlyOneTo(const ItemData &fragment)
{
    // Looks at the first source alone, and an item without sources has no way. A way without an
    // offer doesn't count either.
    const FragmentWay *way = fragment.SceneID.empty() ? nullptr : find(fragment.SceneID.front());
    return way && way->offer ? way : nullptr;
}

void FragmentWay::enterSources()
{
    for (const auto &[id, item] : DataManager::Items)
        if (const FragmentWay *way = onlyOneTo(*item))
            ItemsManager::sources[id] = way->go;
    // These fragments are of no hero in the tables yet, but their ways are known.
    for (const int ofMedals : {2068, 2070, 2072, 2199, 2202})
        ItemsManager::sources[ofMedals] = FragmentWays::GoToMedal;
    // The fixed entries come after the loop, so they replace what it may have entered for the same
    // IDs.
    ItemsManager::sources[2071] = FragmentWays::GoToSevenvenDay;
    // The page is set inside the function, so it changes when the player takes this way and not
    // when the sources are entered.
    ItemsManager::sources[2064] = [] {
        ShopPage::GetInShopIndex = ShopPage::Stars; // where the shop opens next
        FragmentWays::GoToSubScribe();
    };
}

void FragmentWays::goToFestival(int page)
{
    // Checked before the page is stored, so a refused jump doesn't change where the festival
    // window opens next.
    if (!MenuRows::holds(MenuFact::FestivalRuns))
        return toast("vmpr_65");
    FestivalCenterPage::DefaltIndex = page;
    UIManagerBase::Instances->OpenPanel(PanelName::FestivalCenter_Window);
}

void FragmentWays::GoToShop()
{
    ShopPage::leaveFor(ShopPage::Packs, AllItems::万能碎片);
}

void FragmentWays::GoToMonthCard()
{
    // Stored before the window opens, so that the choice is already there when it comes up.
    GiftCenterPage::nextGiftId = 10;
    UIManagerBase::Instances->OpenPanel(PanelName::GiftCenter_Window);
}

void FragmentWays::GoToMedal()
{
    // An index below 1, so 0 as well as a negative one, selects gift 7; from 1 upwards it is gift
    // 6.
    WelfareCenterPage::nextGiftId = MedalDataManager::MedalActivityTypeIndex() < 1 ? 7 : 6;
    UIManagerBase::Instances->OpenPanel(PanelName::WelfareCenter_Window);
}

void FragmentWays::GoToSubScribe()
{
    UIManagerBase::Instances->OpenPanel(PanelName::SubscribeGift_Window);
}

void FragmentWays::GoToTrevaneActivityGetWay()
{
    toast("vmpr_65");
}

void FragmentWays::GoToSevenvenDay()
{
    // Unlike most ways here, this one goes through leaveFor instead of OpenPanel, and only while
    // the seven days run; otherwise a toast is all that happens.
    MenuRows::holds(MenuFact::SevenDaysRun) ? UIManagerBase::Instances->leaveFor(PanelName::SevenDayPanel)
                                            : toast("vmpr_65");
}
