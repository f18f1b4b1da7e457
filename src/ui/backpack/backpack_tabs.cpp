/*
 * Fills the table by which one backpack panel shows six different lists. A list is named by a
 * lambda that fetches it afresh; tabOf and saleOf take that lambda as a template argument and make
 * plain function pointers of it, which know an entry only by its place. The element's type then
 * picks the overload of showIn and detailOf. Marks for a sale lie in the manager's own sell list,
 * which marking, selling and cancelling share. A place holds only until its list changes, so size
 * and entries must be asked for again after a sale.
 */
#include "ui/backpack/backpack_tabs.h"
#include "data/clock/time_data_manager.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/items.h"
#include "data/tables/rows/maps.h"
#include "data/tables/rows/shops.h"
#include "economy/backpack/backpack.h"
#include "economy/stamina/potions.h"
#include "framework/text/times.h"
#include "inventory/gear/equipment_data_manager.h"
#include "inventory/gear/rune_data_manager.h"
#include "inventory/gear/zecter_data_manager.h"
#include "inventory/goods_look.h"
#include "inventory/item_data_manager.h"
#include "inventory/stats.h"
#include "ui/kit/kit.h"

namespace {

// --- The lists

EquipmentDataManager &equipment()
{
    return EquipmentDataManager::Instance();
}

ZecterDataManager &zecters()
{
    return ZecterDataManager::Instance();
}

RuneDataManager &runes()
{
    return RuneDataManager::Instance();
}

// The trailing return type keeps this a reference; plain auto would copy the whole list at each
// call, and the table calls it anew for each entry.
constexpr auto equipmentList = []() -> const auto &
{
    return equipment().equipmentList;
};
// Returned by value, so the list lives only to the end of the expression that calls it. Don't keep
// a reference to its elements beyond that.
constexpr auto propList = [] { return ItemDataManager::Instance().GetProps(); };
constexpr auto debrisList = []() -> const auto &
{
    return ItemDataManager::Instance().debrisList;
};
constexpr auto zecterList = []() -> const auto &
{
    return zecters().zecterList;
};
constexpr auto runeList = []() -> const auto &
{
    return runes().runeList;
};
constexpr auto giftList = [] { return Backpack::bags(); };

// --- Cells

void showIn(ItemCell &cell, const auto &piece)
{
    cell.show(piece);
}

// For an ItemData this wins over the template above, since a plain function goes before an equally
// good template.
void showIn(ItemCell &cell, const ItemData &item)
{
    const GoodsLook look = GoodsLook::of(item.ItemID);
    cell.show({look.icon, look.name, look.quality, 0, shortCount(item.Amount)}); // also of a single one
}

void showIn(ItemCell &cell, const GiftData &bag)
{
    cell.show(bag.ID);
    cell.setDot(true);
    // Once today's box is opened, the cell counts down to midnight: at 22:30 it shows the
    // remaining hour and a half.
    if (SpecialBox::isBox(bag) && SpecialBox::GetTamSVTodayOpen())
        cell.level->set(timeText(TimeSpan::day - TimeDataManager::NowTime().timeOfDay().total));
}

// --- Descriptions

BackpackDetail detailOf(const EquipmentData &piece)
{
    // The detail only points at the piece and doesn't own it, so it must not outlive it.
    return {.name = piece.LName(),
            .lines = {{text("rvo_8"), toText(piece.Level)}},
            .action = "rvo_12",
            .stats = EquipmentDataManager::mainStats(piece, piece.Level),
            .piece = &piece};
}

BackpackDetail detailOf(const ItemData &item)
{
    BackpackDetail detail{item.LItemName(), item.LDescribe(), {{text("bag_held"), toText(item.Amount)}}};
    // An item that belongs to no stage gets no such line.
    if (const auto stage = MapDataManager::stageWith(item.ItemID))
        detail.about += "\n" + text("item_in_story", stage->MapChapter);
    // Other items leave action null.
    if (item.CanBeUsed == 1 && item.ItemType != Backpack::ExperienceChip)
        detail.action = "rvo_14";
    if (item.ItemType == Backpack::Potion)
        detail.lines.push_back({text("rvo_13"), toText(StaminaPotions::RemainTimes())});
    return detail;
}

BackpackDetail detailOf(const ZectersData &zecter)
{
    // getAttribute is handed a copy, so the player's own zecter stays as it is whatever happens to
    // the argument.
    ZectersData reckoned = zecter;
    BackpackDetail detail{zecter.LName(), "", {}, "rvo_15", ZecterDataManager::getAttribute(reckoned), true};
    if (const auto skill = ZecterDataManager::getZecterSkill(zecter))
        detail.about = "<size=25><color=#F2C46D>" + skill->LName() + "</color></size>\n" + skill->LDescribe();
    return detail;
}

BackpackDetail detailOf(const RunesData &rune)
{
    const BackpackDetail::Line level{text("rvo_8"), toText(rune.Level)};
    // A rune of quality 1 is told by its description and has no stats here; others show stats and
    // an empty description.
    if (rune.Quality == 1)
        return {rune.LName(), rune.LDescribe(), {level}, "kqe_126"};
    return {rune.LName(), "", {level}, "kqe_126", statsOf(rune)};
}

BackpackDetail detailOf(const GiftData &bag)
{
    if (!SpecialBox::isBox(bag))
        return {bag.LName(), bag.LDescribe(), {}, "rvo_17"};
    // Read once, so that the text and the button agree: an opened box has no action.
    const bool isOpened = SpecialBox::GetTamSVTodayOpen();
    return {bag.LName(),
            text(isOpened ? "rvo_19" : "rvo_20"),
            {{text("rvo_18"), toText(SpecialBox::GetTamSVRemainTimes())}},
            isOpened ? nullptr : "rvo_17"};
}

// --- The table

template<auto list> constexpr BackpackTab tabOf(int capacity, const BackpackTab::Sale *sale = nullptr)
{
    // The lambdas capture nothing, as the list is a template argument; only so do they turn into
    // the function pointers of BackpackTab. A place beyond the list's end throws from at().
    return {[] { return int(list().size()); },
            [](ItemCell &cell, int entry) { showIn(cell, std::as_const(*list().at(size_t(entry)))); },
            [](int entry) { return detailOf(*list().at(size_t(entry))); }, capacity, sale};
}

// `marked` gives the manager's list of what is to be sold.
template<auto list, auto marked> constexpr BackpackTab::Sale saleOf(void (*sell)(), const char *soldText)
{
    return {[](int entry) { return std::ranges::count(*marked(), list().at(size_t(entry))) > 0; },
            [](int entry) {
                // A toggle: erase returns how many it removed, and 0 means the piece was not
                // marked yet, so it is added. Pressed twice, a piece is in the list and out again.
                if (const auto piece = list().at(size_t(entry)); std::erase(*marked(), piece) == 0)
                    marked()->push_back(piece);
            },
            [](int entry) { return list().at(size_t(entry))->Price; },
            sell,
            [] { marked()->clear(); },
            soldText};
}

// These give pointers to the managers' lists and not copies, since mark and cancel have to change
// them in place.
constexpr auto markedEquipment = [] { return &equipment().EquipmentSellList; };
constexpr auto markedZecters = [] { return &zecters().ZecterSellList; };
constexpr auto markedRunes = [] { return &runes().RuneSellList; };

constexpr auto equipmentSale =
    saleOf<equipmentList, markedEquipment>([] { equipment().SellEquipment(); }, "rvo_21");
constexpr auto zecterSale = saleOf<zecterList, markedZecters>([] { zecters().Sell(); }, "rvo_22");
constexpr auto runeSale = saleOf<runeList, markedRunes>([] { runes().SellRune(); }, "rvo_23");
}

// The order must follow BackpackTab::Id, because the panel uses its tab number as the index. A
// missing row clashes with the declared Count and won't compile, but two swapped rows would. Tabs
// without a sale leave that pointer null.
const BackpackTab BackpackTab::all[] = {
    tabOf<equipmentList>(Backpack::capacity, &equipmentSale),
    tabOf<propList>(Backpack::capacity),
    tabOf<debrisList>(Backpack::capacity),
    tabOf<zecterList>(Backpack::capacity, &zecterSale),
    tabOf<runeList>(BasicData::RunePackageCapacity, &runeSale),
    tabOf<giftList>(Backpack::capacity),
};
