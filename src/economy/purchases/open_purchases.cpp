#include "economy/purchases/open_purchases.h"
#include "data/clock/time_data_manager.h"
#include "data/save/saved.h"
#include "engine/text/delimited.h"
#include "sdk/pay/pay_config.h"
#include <algorithm>
#include <cstring>

static Saved<OpenPurchases> openPurchases("open_purchases", SavedEntry::Preference);
static std::vector<OpenPurchase> underway; // in this run

// --- As they are stored: "30 01/05/2024 1_1_500" between "|"

std::optional<OpenPurchases> OpenPurchases::Parse(const std::string &text)
{
    OpenPurchases read;
    for (const std::string &piece : split(text, "|")) {
        const auto fields = split(piece, " ");
        const auto charge = toInt(fields.front());
        const auto asked = fields.size() == 3 ? DateTime::parse(fields[1]) : std::nullopt;
        if (!charge || !asked)
            return {};
        read.all.push_back({*charge, *asked, fields[2]});
    }
    return read;
}

std::string OpenPurchases::ToString() const
{
    std::vector<std::string> pieces;
    for (const OpenPurchase &each : all)
        pieces.push_back(toText(each.charge) + ' ' + each.asked.shortText() + ' ' + each.promised);
    return join(pieces, "|");
}

// --- Their ways

OpenPurchase OpenPurchases::begin(int charge, const std::string &promised)
{
    constexpr size_t plenty = 30; // who ends the game at the store's question leaves one behind
    OpenPurchase purchase{charge, TimeDataManager::NowTime().date(), promised};
    std::erase_if(purchase.promised, [](char c) { return std::strchr(" |;=", c) != nullptr; });
    underway.push_back(purchase);
    auto &all = openPurchases->all;
    all.push_back(purchase);
    if (all.size() > plenty)
        all.erase(all.begin());
    openPurchases.save();
    return purchase;
}

static void eraseOne(std::vector<OpenPurchase> &from, const OpenPurchase &purchase)
{
    if (const auto found = std::ranges::find(from, purchase); found != from.end())
        from.erase(found);
}

void OpenPurchases::settle(const OpenPurchase &purchase)
{
    eraseOne(underway, purchase);
    eraseOne(openPurchases->all, purchase);
    openPurchases.save();
}

OpenPurchase OpenPurchases::takeLost(int charge)
{
    std::vector<OpenPurchase> lost = openPurchases->all;
    for (const OpenPurchase &each : underway)
        eraseOne(lost, each);
    const auto latest = std::ranges::find(lost.rbegin(), lost.rend(), charge, &OpenPurchase::charge);
    if (latest == lost.rend())
        return {charge, TimeDataManager::NowTime().date(), ""};
    eraseOne(openPurchases->all, *latest);
    openPurchases.save();
    return *latest;
}

bool OpenPurchases::isInTheWay(int charge)
{
    const auto kindOf = [](int id) {
        const LChargeItem *sold = LPaymentConfigManager::GetCharge(id);
        return sold ? sold->once : "";
    };
    const std::string kind = kindOf(charge);
    return !kind.empty() && std::ranges::any_of(underway, [&](const OpenPurchase &each) {
        return kindOf(each.charge) == kind;
    });
}

// --- Delivery

static DateTime deliveredFor;

Delivery::Delivery(const OpenPurchase &purchase) : before(std::exchange(deliveredFor, purchase.asked)) {}

Delivery::~Delivery()
{
    deliveredFor = before;
}

bool Delivery::isOfToday()
{
    return !deliveredFor.isSet() || TimeDataManager::IsSameDay(deliveredFor);
}
