// Where the player gets more of an item: usually in the shop.
#include "data/tables/data_manager.h"
#include "data/tables/rows/items.h"
#include "data/tables/rows/shops.h"
#include "engine/core/scene.h"
#include "engine/text/delimited.h"
#include "engine/ui/pointer.h"
#include "framework/core/m_debug.h"
#include "framework/notice/notices.h"
#include "inventory/items_manager.h"
#include "inventory/window_pages.h"
#include "windows/ui_manager_base.h"

struct Way {
    int firstItem, lastItem;
    PanelName window;
    int *page = nullptr;
    int number = 0;
    PanelName closed = PanelName::Null; // the pop-up that would lie in the way
};

static constexpr int *giftPage = &GiftCenterPage::nextGiftId, *shopPage = &ShopPage::GetInShopIndex;

static constexpr Way ways[] = {
    {1, 2, PanelName::ChargePanel_Window},
    {4, 8, PanelName::GiftCenter_Window, giftPage, 11},
    {18, 19, PanelName::GiftCenter_Window, giftPage, 11},
    {26, 26, PanelName::UniverseChaseOrdersPanel},
    {2025, 2025, PanelName::GiftCenter_Window, giftPage, 10, PanelName::HerosAdvance_Window},
    {2069, 2069, PanelName::WShopPanel, shopPage, ShopPage::Stars},
    {2201, 2201, PanelName::WShopPanel, shopPage, ShopPage::Stars},
    {2203, 2203, PanelName::WShopPanel, shopPage, ShopPage::Packs},
};

// Nothing leads to these, unless an event has entered its way; the player is told why.
static constexpr std::pair<int, const char *> withoutWay[] = {
    {28, "kqe_290"},
    {2207, "vmpr_65"},
};

// The page of the shop that has it every day, or 0.
static int pageWith(ItemId item)
{
    constexpr int pages = 3, always = 100; // the skins have a shop of their own
    for (const auto &good : DataManager::ShopSellDatas)
        if (good->GoodsID == item && good->ShopID <= pages && good->AppearOdds >= always)
            return good->ShopID;
    return 0;
}

void ShopPage::leaveFor(int page, ItemId item)
{
    GetInShopIndex = page;
    sought = item;
    UIManagerBase::Instances->leaveFor(PanelName::WShopPanel);
}

// The main menu leads there. From the hometown and the union it has to come home first.
static Routine leaveForTown(std::string source)
{
    UIManagerBase &windows = *UIManagerBase::Instances;
    windows.leaveFor(PanelName::MainPanel);
    const Ref<Object> menu(windows.windowOf(PanelName::MainPanel));
    while (menu && menu->isShown() && (Scene::name() != "0-0" || UIManagerBase::IsInCoroutine))
        co_await nextFrame();
    if (!menu || !menu->isShown())
        co_return;
    const std::vector<std::string> words = split(source, " ");
    Call{{}, words[0], words.size() > 1 ? words[1] : ""}(*menu);
}

void ItemsManager::JudgePanel(ItemId item)
{
    MDebug::Log("前往指定界面");
    if (const auto source = sources.find(item); source != sources.end())
        return source->second();
    if (const auto row = DataManager::Items.find(item); row && !row->Source.empty()) {
        UIManagerBase::Instances->start(leaveForTown(row->Source));
        return;
    }
    for (const auto &[id, reason] : withoutWay)
        if (id == item)
            return toast(reason);
    for (const Way &way : ways)
        if (item >= way.firstItem && item <= way.lastItem) {
            if (way.page)
                *way.page = way.number;
            UIManagerBase::Instances->HidePanel(way.closed);
            return UIManagerBase::Instances->leaveFor(way.window);
        }
    const int page = pageWith(item);
    ShopPage::leaveFor(page ? page : ShopPage::GetInShopIndex);
}
