/*
 * Remembers which packs were bought, as lists of marks in single preferences, and decides whose
 * place a paid diamond bundle uses up. BoughtMarks reads and writes such a list; the hero packs
 * have one and the bundles' window another. The bundles' page keeps its marks in GiftCenterRecord
 * instead.
 */
#include "economy/offers/hero_packs.h"
#include "data/save/m_player_prefs.h"
#include "economy/offers/gift_center_record.h"
#include "economy/offers/offers.h"
#include "economy/purchases/orders.h"
#include "engine/text/delimited.h"
#include "inventory/pay.h"

namespace {
// Marks in one preference, such as "1,0,0".
struct BoughtMarks {
    const char *key, *separator;
    size_t count;

    std::vector<int> read() const
    {
        std::vector<int> marks;
        // Whatever is not "0" counts as bought. Missing marks become 0: the text "1" with a count
        // of 3 gives 1, 0, 0.
        if (const std::string text = MPlayerPrefs::GetString(key); !text.empty())
            for (const std::string &mark : split(text, separator))
                marks.push_back(mark != "0");
        marks.resize(count);
        return marks;
    }
    void set(int index) const
    {
        std::vector<int> marks = read();
        marks.at(size_t(index)) = 1;
        MPlayerPrefs::SetString(key, join(marks, separator));
    }
};

constexpr BoughtMarks heroPackMarks{DravikGiftDataManager::Save_DravikGift, ",", 3},
    bundleMarks{"saveBD", "_", 5};
}

bool DravikGiftDataManager::isBought(int pack)
{
    return heroPackMarks.read().at(size_t(pack));
}

void DravikGiftDataManager::noteBought(int pack)
{
    heroPackMarks.set(pack);
}

bool DiamondBundles::isBoughtInWindow(int slot)
{
    return bundleMarks.read().at(size_t(slot));
}

Offer DiamondBundles::offerOf(int slot, const char *seller)
{
    Offer offer = Offers::of(Currencies::Diamond, diamondCount[slot]);
    // notePaid compares the purpose of the delivery with this name to tell the page from the
    // window.
    offer.purpose = seller;
    return offer;
}

// An order from elsewhere does not tell who sold it. It uses up a place that still could have, the page
// first.
void DiamondBundles::notePaid(int slot)
{
    const bool isOnPage =
        GiftCenterRecord::GetRemainMinutes() > 0 && !GiftCenterRecord::GetRebateBuyState().at(size_t(slot));
    // If slot 2 is already bought on the page, or the rebate is over, an order without a seller
    // marks slot 2 of the window.
    const std::string seller = Delivery::purpose();
    if (seller == page || (seller.empty() && isOnPage))
        GiftCenterRecord::SetRebateBuyState(slot);
    else
        bundleMarks.set(slot);
}
