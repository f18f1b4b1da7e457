// The servers' side of purchases: products, orders and what runs for a month.
#include "engine/core/time.h"
#include "engine/text/delimited.h"
#include "engine/text/numbers.h"
#include "sdk/common/service_dates.h"
#include "sdk/overseas/charge_config.h"
#include "stand_in/publisher/calendar.h"
#include "stand_in/publisher/servers.h"
#include <algorithm>
#include <nlohmann/json.hpp>

namespace stand_in {

// A price that is missing or is no number counts as 0.
static double amountOf(const Json &payMap)
{
    return toDouble(optString(payMap, "price", "")).value_or(0);
}

// The game's amounts are what a purchase counts for at home. Abroad, a store has a tier for each.
static double dollarsOf(const Json &payMap)
{
    // The amount must equal a key exactly, which works for whole numbers: 6 gives 0.99. One
    // without a tier passes through unchanged, so 10 is asked as 10 dollars.
    static const std::map<double, double> tiers = {
        {1, 0.19},    {3, 0.49},    {6, 0.99},    {12, 1.99},   {18, 2.99},   {25, 3.99},   {30, 4.99},
        {60, 8.99},   {68, 9.99},   {98, 14.99},  {110, 16.99}, {118, 17.99}, {128, 19.99}, {198, 29.99},
        {298, 45.99}, {328, 49.99}, {488, 74.99}, {518, 79.99}, {648, 99.99}};
    const double amount = amountOf(payMap);
    return tiers.contains(amount) ? tiers.at(amount) : amount;
}

static Json details(const Json &payMap)
{
    const double price = dollarsOf(payMap);
    const std::string name = optString(payMap, "name", "");
    // The cast cuts off what follows the point, so half is added to round: 0.99 becomes 990000
    // even if the product falls a hair short.
    return {{"cIndex", optInt(payMap, "cId", -1)},
            {"productId", optString(payMap, "code", "")},
            {"price", "US$" + shortestText(price)},
            {"price_amount_micros", std::int64_t(price * 1e6 + 0.5)},
            {"price_currency_code", "USD"},
            {"is_sub", optInt(payMap, "month", 0)},
            {"title", name},
            {"description", name}};
}

// With an object as second argument, the first is what the player has and the second what replaces
// it. Prices are then differences, taken after the tier lookup: from 30 to 68 the price is 38, but
// the dollars are 9.99 - 4.99 = 5.00.
Servers::Purchase Servers::wanted(const JavaArguments &arguments)
{
    const Json first = ParseToJson(argument(arguments, 0)), second = ParseToJson(argument(arguments, 1));
    const bool isUpgrade = second.is_object();
    const Json &item = isUpgrade ? second : first;
    const auto due = [&](auto priceOf) { return priceOf(item) - (isUpgrade ? priceOf(first) : 0); };
    return {optString(item, "cId", ""),
            optString(item, "code", ""),
            optString(item, "name", ""),
            optInt(item, "month", 0) == 1,
            isUpgrade ? optString(first, "cId", "") : "",
            due(amountOf),
            due(dollarsOf)};
}

std::string Servers::purchase(const JavaArguments &arguments)
{
    const Purchase bought = wanted(arguments);
    if (Json &days = state["paid"]; days.size() > 366) // a sum is asked for since an event began
        days.erase(days.begin());
    // purse() has to run first, because it adds the pay of the days gone by. What costs more than
    // the purse holds leaves it at zero.
    fillPurse(std::max(0, purse() - bought.cents()));
    Json &paid = state["paid"][serverDay()], &running = state["subscriptions"];
    paid = (paid.is_number() ? paid.get<double>() : 0) + bought.price;
    for (const std::string &charge : {bought.replaces, bought.index}) // renewed, it stands there once
        std::erase(running.get_ref<Json::array_t &>(), Json(charge));
    if (bought.isSubscription)
        running.push_back(bought.index);
    // Counted from today: bought on 1 June, it runs through 30 June. A renewal overwrites the day,
    // so days that were left are not added.
    state["lastDays"][bought.index] = serviceDay(DateTime::fromUnix(Clock::seconds()).addDays(29));
    constexpr int remembered = 100;
    // Order 101 pushes out order 1, so the latest hundred stay.
    const int order = optInt(state, "lastOrder", 0) + 1;
    state["lastOrder"] = order;
    state["orders"][toText(order)] = bought.code;
    state["orders"].erase(toText(order - remembered));
    save();
    return bought.code;
}

// Pays for the days since the last call: 250 cents become 550 after three days. Pay stops at 3000,
// but a purse filled beyond that keeps what it has. If the clock went back, nothing is paid and
// the earlier day is noted.
int Servers::purse()
{
    constexpr int aDay = 100, most = 3000;
    const std::int64_t today = Clock::seconds() / TimeSpan::day;
    Json &purse = state["purse"];
    if (!purse.is_object())
        purse = {{"cents", firstMoney}, {"day", today}};
    const int cents = optInt(purse, "cents", 0);
    if (const std::int64_t days = today - optLong(purse, "day", today); days != 0) {
        const auto withPay =
            int(std::min<std::int64_t>(most, cents + aDay * std::max<std::int64_t>(days, 0)));
        purse["day"] = today;
        fillPurse(std::max(cents, withPay));
    }
    return optInt(purse, "cents", 0);
}

void Servers::fillPurse(int cents)
{
    state["purse"]["cents"] = cents;
    save();
}

std::map<std::string, std::string> Servers::orders() const
{
    std::map<std::string, std::string> orders;
    for (const auto &[number, product] : optJson(state, "orders").items())
        orders[number] = textOf(product);
    return orders;
}

std::string Servers::lastOrder() const
{
    return optString(state, "lastOrder", "0");
}

// The answer is keyed by cId, the state by product id, where product() looks later. Nothing is
// saved here; the products reach the file with the next save.
std::string Servers::products(const JavaArguments &arguments)
{
    Json known = Json::object();
    for (const Json &payMap : ParseToJsonList(argument(arguments, 0)))
        known[optString(payMap, "cId", "")] = details(payMap);
    for (const Json &product : known)
        state["products"][optString(product, "productId", "")] = product;
    return textOf(known);
}

// The game's own table is asked first, then what products() noted. The item is put into the shape
// of a pay map, so that details() prices both alike. An unknown code gives an empty text.
std::string Servers::product(const JavaArguments &arguments)
{
    const std::string code = argument(arguments, 0);
    const KLDPayConfig *config = KLDPayConfig::getInstance();
    if (const auto item = config ? config->GetPayItem(config->GetChargeIndexByProductId(code)) : std::nullopt)
        return textOf(details({{"cId", item->chargeIndex},
                               {"code", code},
                               {"name", item->chargeDesc},
                               {"price", toText(item->chargeAmount)},
                               {"month", int(item->isMonth)}}));
    const Json &known = optJson(state["products"], code);
    return known.is_object() ? textOf(known) : "";
}

// What runs does so for thirty days, counting that of the purchase. Nothing renews itself.
bool Servers::hasRunOut(const std::string &charge) const
{
    // These dates compare as text in the order of time. The last day itself still runs, and a
    // charge without an entry gets today, which is not before today.
    return optString(state["lastDays"], charge, serverDay()) < serverDay();
}

// Status 2 ends a membership. One that came by a gift code is not known here, and goes on.
std::string Servers::membership(const JavaArguments &)
{
    return textOf({{"status", hasRunOut("48") ? 2 : 1}});
}

// An index stays in the list after its last day, so the date has to be checked as well.
std::string Servers::subscriptions(const JavaArguments &arguments)
{
    std::vector<std::string> running;
    for (const Json &payMap : ParseToJsonList(argument(arguments, 0)))
        if (const std::string index = optString(payMap, "cId", "");
            std::ranges::count(state["subscriptions"], Json(index)) && !hasRunOut(index))
            running.push_back(index);
    return join(running, "|");
}

// Both ends are included. The sums are the game's amounts, not dollars, and an upgrade has added
// only its difference.
std::string Servers::paidTotal(const JavaArguments &arguments)
{
    double sum = 0;
    for (const auto &[day, paid] : state["paid"].items())
        if (day >= argument(arguments, 0) && day <= argument(arguments, 1))
            sum += paid.get<double>();
    return ok({{"date_sum_pay", sum}});
}

} // namespace stand_in
