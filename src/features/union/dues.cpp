/*
 * Keeps two running totals for a currency, what was given to unions and what this save has paid,
 * and takes the difference from the player's items. A charge raises the first total and a payment
 * the second, so an older copy of the save shows the gap again. owed() works out that gap and also
 * sets up a missing paid total, which is why charge() runs it before adding anything.
 */
#include "features/union/dues.h"
#include "data/save/m_player_prefs.h"
#include "engine/text/delimited.h"
#include "engine/text/numbers.h"
#include "features/union/membership.h"
#include "framework/notice/tips_window.h"
#include "framework/text/text.h"
#include "inventory/goods_look.h"
#include "sdk/common/open_requests.h"

static OpenRequests given("union_given", false); // in all, by currency

static int givenInAll(int currency)
{
    for (const OpenRequests::Note &note : given.all())
        if (note.id == toText(currency))
            return toInt(note.what).value_or(0);
    return 0;
}

static void give(int currency, int more)
{
    given.note(toText(currency), toText(givenInAll(currency) + more));
}

static std::string paidEntry(int currency)
{
    return "unionPaid" + toText(currency);
}

static void pay(int currency, int more)
{
    MPlayerPrefs::SetInt(paidEntry(currency), MPlayerPrefs::GetInt(paidEntry(currency)) + more);
}

// Older versions noted what was left to pay for a founding.
static int olderDebt(int currency)
{
    return currency == Currencies::Diamond ? MPlayerPrefs::GetInt("unionOwed") : 0;
}

UnionDues::Price UnionDues::owed()
{
    Price price;
    if (unions::ownUid().empty()) // whose the count is, is not known yet
        return price;
    for (const int currency : {Currencies::Diamond, Currencies::Gold}) {
        // A save without a paid total starts level with the device, less the older debt: 2000
        // given and 500 of such debt makes 1500 paid, so 500 is still owed.
        if (!MPlayerPrefs::HasKey(paidEntry(currency)))
            MPlayerPrefs::SetInt(paidEntry(currency), givenInAll(currency) - olderDebt(currency));
        const int left = givenInAll(currency) - MPlayerPrefs::GetInt(paidEntry(currency));
        if (left > 0)
            price.push_back({currency, left});
        else if (left < 0) // paid on another device
            give(currency, -left);
    }
    return price;
}

void UnionDues::charge(const Price &price)
{
    // Has to come first: a paid total set up after the charge would already include it, and the
    // charge would never be owed.
    owed();
    for (const auto &[currency, count] : price)
        give(currency, count);
}

void UnionDues::notePaid(const Price &price)
{
    charge(price);
    for (const auto &[currency, count] : price)
        pay(currency, count);
}

bool UnionDues::payWhatIsOwed()
{
    const Price price = owed();
    if (price.empty())
        return true;
    // One answer for the whole price: if a single currency falls short, nothing is taken.
    const bool isEnough = canPay(price);
    std::vector<std::string> parts;
    for (const auto &[currency, count] : price) {
        parts.push_back(GoodsLook::named(currency, count));
        if (isEnough) {
            ItemsManager::Instances().AddItems(currency, -count);
            pay(currency, count);
        }
    }
    TipsWindow::Instance().CreatTips(text(isEnough ? "union_paid" : "union_unpaid", join(parts, ", ")));
    return isEnough;
}
