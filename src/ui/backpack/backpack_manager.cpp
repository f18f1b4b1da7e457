/*
 * Shows the backpack by tabs and lets the player look at, use, open or sell what is in it.
 * ButtonID picks the tab, SelectID the entry in it, isSelling turns choosing into selling, and
 * refresh() draws the window anew from these three. refresh() keeps the choice and the sale, while
 * refreshPackage() drops both and goes back to the top. Selling goes two ways: tabs with a `sale`
 * mark entries and sell them together, the others ask for an amount in a window. Windows that take
 * arguments get them before ShowPanel().
 */
#include "ui/backpack/backpack_manager.h"
#include "data/clock/time_data_manager.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/gear.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/items.h"
#include "data/tables/rows/shops.h"
#include "economy/stamina/potions.h"
#include "engine/ui/layout.h"
#include "engine/ui/recycling_list.h"
#include "inventory/grants/gains.h"
#include "inventory/heroes/line_up.h"
#include "inventory/inventory_events.h"
#include "inventory/item_data_manager.h"
#include "inventory/window_pages.h"
#include "shell/hub/displays.h"
#include "ui/backpack/amount_windows.h"
#include "ui/gear/attribute_item.h"
#include "ui/heroes/hero_args.h"
#include "ui/kit/kit.h"
#include "ui/shell/shell_args.h"
#include "ui/shop/rate_show_window.h"
#include "windows/page_jumps.h"
#include "windows/ui_manager_base.h"

COMPONENT(PackageGrid)
WINDOW(BackpackManager, BackpackPanel)

void PackageGrid::Press()
{
    BackpackManager::Instance()->showInfo(entry);
}

void BackpackManager::_OnEnable()
{
    refreshButtons(BackpackTab::Equipment);
    // Goods that arrive only redraw, so a choice or sale under way goes on. A potion drunk or
    // goods sold in a small window may have used up the chosen entry, so there the list starts
    // over.
    whileShown(ItemsManager::onAddItems, [this] { refresh(); });
    whileShown(InventoryEvents::obtained, [this](auto...) { refresh(); });
    whileShown(EnergyPowerArgs::drunkFromPackage, [this] { refreshPackage(); });
    whileShown(BackpackNews::changed, [this] { refreshPackage(); });
    whileShown(TimeDataManager::newDay, [this] { refresh(); });
}

void BackpackManager::_OnDisable()
{
    // Leaves neither a half chosen hero nor marks for the next opening.
    CancelToUse();
    if (tab().sale)
        tab().sale->cancel();
}

void BackpackManager::Back()
{
    // The choice of a hero lies within this window, so the first step back closes only that.
    if (HeroChosen->isActive())
        CancelToUse();
    else
        UIManagerBase::Instances->leave(CurrentPanelName);
}

// --- What is shown

void BackpackManager::SetRedPoint()
{
    ButtonLabel->setDot(BackpackTab::GiftBags, CanShowRedPoint());
}

static constexpr int few = 8, handful = 12; // are shown large, with their names

void BackpackManager::AdjustGrid(int entries)
{
    // Up to 8 entries give 2 rows, up to 12 give 3, more give 4. The pattern changes at the same
    // limits, so a new number of rows also means a new pattern, and only then is the list built
    // again.
    const int rows = entries > handful ? 4 : entries > few ? 3 : 2; // free places show that there is room
    const Ref<Object> pattern = entries > handful ? rowPattern : entries > few ? largePattern : namedPattern;
    const int columns = pattern->childCount();
    if (std::exchange(rowsInSight, rows) != rows) {
        // The size is read right after this, so the layout must be current.
        LayoutGroup::layOutAll();
        Package->rowLength = Package->get<RectTransform>()->size().y / float(rows); // whole ones
        Package->start(*pattern, 0, [this](Object &row, int index) { showRow(row, index); });
    }
    tray->setVisible(entries <= handful);
    // With five places to a row, 23 entries need (23 + 4) / 5 = 5 rows; 13 need 3 and still get
    // the 4 in sight.
    Package->setCount(std::max(rowsInSight, (entries + columns - 1) / columns));
}

void BackpackManager::refresh()
{
    const int entries = tab().size();
    // The list may have shrunk: with 5 entries left, a choice of 7 becomes 4. An empty list gives
    // 0, which is no entry, so showDetail() is skipped below.
    SelectID = std::min(SelectID, std::max(0, entries - 1));
    AdjustGrid(entries);
    Package->refresh();

    // Runes are counted by themselves, the other tabs share one count. While selling with nothing
    // marked, showSale() puts a prompt in this place, so it must run later.
    const int used = ButtonID == BackpackTab::Runes ? entries : DataManager::Instance().getUsedPackageGrids();
    capacityText->set(text("bag_room", used, tab().capacity));
    emptyHint->setActive(entries == 0);
    for (const Ref<Text> &way : whereTo)
        way->set(text(ButtonID == BackpackTab::Runes ? "bag_more" : "bag_to_shop"));
    detail->setActive(entries > 0);
    if (entries > 0)
        showDetail();
    else
        managerButton->setActive(false);
    rateButton->setActive(ButtonID == BackpackTab::GiftBags);
    showSale();
    SetRedPoint();
    if (isSelling) // whoever sells isn't shown out
        setLeadsBack(object(), false);
}

void BackpackManager::showRow(Object &row, int index) const
{
    const int entries = tab().size();
    row.setName("Row" + toText(index));
    // Rows are used again while scrolling, so each place is set in full, empty ones too. With five
    // places to a row, row 2 holds entries 10 to 14.
    for (int entry = index * row.childCount(); const Ref<Object> place : row.children()) {
        const Ref<ItemCell> cell = place->get<ItemCell>();
        place->get<PackageGrid>()->entry = entry;
        place->get<Button>()->setInteractable(entry < entries);
        cell->frame_->setAlpha(entries <= handful && entry >= entries ? 0.f
                                                                      : 1.f); // a tray has no free places
        if (entry >= entries) {
            cell->showEmpty();
        } else {
            tab().show(*cell, entry);
            cell->setChosen(!isSelling && entry == SelectID);
            cell->setTicked(isSelling && tab().sale && tab().sale->isMarked(entry));
        }
        ++entry;
    }
}

void BackpackManager::showDetail()
{
    BackpackDetail told = tab().describe(SelectID);
    if (isSelling && tab().sale)
        told.lines.insert(told.lines.begin(), {text("bag_price"), toText(tab().sale->price(SelectID))});
    tab().show(*ShowInfo, SelectID);
    ShowInfo->setDot(false);
    ShowInfo->count->set(""); // stands below, as a piece's level does
    if (tab().sale)
        ShowInfo->level->set("");
    entryName->set(told.name);
    ShowDescribe->set(told.about);
    ShowDescribe->setVisible(!told.about.empty());
    ShowAttribute->fill<FactLine>(told.lines,
                                  [](FactLine &row, const auto &line) { row.show(line.name, line.value); });
    stats->percent = stats->plus = told.isPercent;
    stats->show(told.stats);
    // Called for all goods, with an empty piece where there is none, so that nothing stays from
    // the entry shown before.
    showGainedAttributes(*gained, told.piece ? *told.piece : EquipmentData());
    managerButton->setActive(told.action && !isSelling && ButtonID != BackpackTab::Fragments);
    if (told.action)
        actionText->set(text(told.action));
}

void BackpackManager::showSale()
{
    // Null outside a sale and on tabs without marks: the loop then doesn't run, and the zeros hide
    // the proceeds and leave the number off the button.
    const BackpackTab::Sale *sale = isSelling ? tab().sale : nullptr;
    selectSellButton->setActive(!isSelling && ButtonID != BackpackTab::GiftBags);
    cancelButton->setActive(isSelling);
    sellButton->setActive(sale);
    More->setActive(!isSelling);

    int64_t gold = 0;
    int marked = 0;
    for (int entry = 0; sale && entry < tab().size(); ++entry)
        if (sale->isMarked(entry))
            ++marked, gold += sale->price(entry);
    sellButton->getBelow<Text>(true)->set(text("bag_sell") + (marked > 0 ? " " + toText(marked) : ""));
    if (isSelling && marked == 0)
        capacityText->set(text("bag_pick"));
    proceeds->setVisible(gold > 0);
    proceeds->showWords("+" + toText(gold), HubDisplays::GetSprite(Currencies::Gold));
}

// --- Choosing and selling

void BackpackManager::refreshButtons(int value)
{
    // The marks belong to the tab being left, so they go before ButtonID changes.
    if (tab().sale)
        tab().sale->cancel();
    ButtonID = std::clamp(value, 0, BackpackTab::Count - 1);
    ButtonLabel->choose(ButtonID);
    refreshPackage();
}

void BackpackManager::refreshPackage()
{
    if (tab().sale)
        tab().sale->cancel();
    isSelling = false;
    SelectID = 0;
    refresh();
    Package->reveal(0);
}

std::shared_ptr<ItemData> BackpackManager::chosenItem() const
{
    // Knows only props and fragments, so other tabs must not call it. at() throws on an empty
    // list, so callers check the size first.
    const ItemDataManager &items = ItemDataManager::Instance();
    return (ButtonID == BackpackTab::Props ? items.GetProps() : items.debrisList).at(size_t(SelectID));
}

void BackpackManager::showInfo(int value)
{
    if (value < 0 || value >= tab().size())
        return;
    SelectID = value;
    if (isSelling && tab().sale) {
        tab().sale->mark(value);
    } else if (isSelling) {
        // On tabs without marks an entry can stand for many of an item, so the amount is asked, up
        // to all that are held.
        BackpackSelectSell::OnShow(*chosenItem(), chosenItem()->Amount);
        ShowPanel(PanelName::BackpackSelectSell_Window);
    }
    refresh();
}

void BackpackManager::SelectToSell()
{
    isSelling = true;
    refresh();
}

void BackpackManager::SellButton()
{
    const int before = tab().size();
    if (!isSelling || !tab().sale)
        return;
    isSelling = false;
    tab().sale->sell();
    toast(tab().size() < before ? tab().sale->soldText : "bag_nothing_sold");
    refreshPackage();
}

// --- Using

void BackpackManager::ManagerButton()
{
    if (tab().size() == 0)
        return;
    if (ButtonID == BackpackTab::Props)
        useProp();
    else if (ButtonID == BackpackTab::GiftBags)
        openBag();
    else
        GoToManagerPanel();
}

void BackpackManager::GoToManagerPanel()
{
    SendPageJumpManager::SendPageJump(PanelName::HerosPanel);
    HerosPanelArgs::role = LineUp::ToPlayRole[0];
    ShowPanel(PanelName::HerosPanel);
}

void BackpackManager::useProp()
{
    const auto prop = chosenItem();
    // A volume needs a hero, chosen inside this window; potions, fragments and invitations go on
    // in windows of their own. Other types do nothing.
    if (prop->ItemType == AdvanceVolume) {
        volume = prop;
        heroes = heroesFor(*prop);
        HeroChosen->setActive(true);
        createHeroLabel();
    } else if (prop->ItemType == Potion && StaminaPotions::RemainTimes() < 1) {
        StaminaPotions::refuseMore();
    } else if (prop->ItemType == Potion) {
        SendPageJumpManager::SendPageJump(PanelName::UseEnergyPower_Window);
        EnergyPowerArgs::EnergyPowerData = prop;
        EnergyPowerArgs::IsFromPackage = true;
        ShowPanel(PanelName::UseEnergyPower_Window);
    } else if (prop->ItemType == AnyFragment || prop->ItemType == Invitation) {
        GetHeroFragmentArgs::type = prop->ItemID == 200 ? 1 : 2;
        ShowPanel(PanelName::GetHeroFragment_Window);
    }
}

void BackpackManager::openBag()
{
    auto goods = open(bags().at(size_t(SelectID)));
    if (!goods)
        return;
    GainedGoods::SetGetWindowUI(std::move(*goods));
    refreshPackage();
}

void BackpackManager::createHeroLabel()
{
    volumeName->set(volume->LItemName());
    volumeAbout->set(volume->LDescribe());
    heroLabels->fill<ItemCell>(heroes, [this](ItemCell &cell, const auto &hero, int place) {
        cell.show(hero);
        cell.setChosen(place == HeroID);
    });
    // Before a choice HeroID is -1: the volume's own picture is shown and the button is off. With
    // a hero it gives way to the rise from the stars now to ToQuality.
    const auto chosen = HeroID >= 0 ? heroes.at(size_t(HeroID)) : nullptr;
    volumePicture->object().setActive(!chosen);
    volumePicture->show(volume->ItemID);
    rise->setActive(bool(chosen));
    risen->show(chosen ? HubDisplays::GetRoleModel(chosen->RoleModel) : nullptr);
    starsNow->show(chosen ? chosen->Quality : 0);
    starsThen->show(volume->ToQuality);
    sureButton->setInteractable(HeroID >= 0);
}

void BackpackManager::ChooseHero(int value)
{
    HeroID = value;
    createHeroLabel();
}

void BackpackManager::SureToUse()
{
    // Handed over before CancelToUse(), which sets HeroID to -1. The button is active only with a
    // hero chosen, so at() finds one.
    MakeSureUseAdvancedArgs::UsedAdvanced = volume;
    MakeSureUseAdvancedArgs::MakeSureUseAdvancedRole = heroes.at(size_t(HeroID));
    CancelToUse();
    refreshPackage();
    ShowPanel(PanelName::MakeSureUseAdvanced_Window);
}

void BackpackManager::CancelToUse()
{
    HeroID = -1;
    HeroChosen->setActive(false);
}

// --- The ways on

void BackpackManager::RateButton()
{
    const auto held = bags();
    if (held.empty())
        return toast("rvo_29");
    const GiftData &bag = *held.at(size_t(SelectID));
    RateShowWindow::OnShow(bag.Tag, bag.ID);
    ShowPanel(PanelName::RateShow_Window);
}

void BackpackManager::ItemGetButton()
{
    if (ButtonID == BackpackTab::Runes)
        return ShowPanel(PanelName::BlessPanel);
    // Set before the shop opens, to lead from fragments to Summons and from the remaining tabs to
    // Packs.
    ShopPage::GetInShopIndex = ButtonID == BackpackTab::Fragments ? ShopPage::Summons : ShopPage::Packs;
    ShowPanel(PanelName::WShopPanel);
}
