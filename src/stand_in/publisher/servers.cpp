#include "stand_in/publisher/servers.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/store/files.h"
#include "engine/store/places.h"
#include "engine/text/dates.h"
#include "engine/text/delimited.h"
#include "engine/text/numbers.h"
#include "sdk/common/crypto.h"
#include "sdk/common/service_dates.h"
#include "sdk/overseas/charge_config.h"
#include "stand_in/publisher/calendar.h"
#include <algorithm>
#include <nlohmann/json.hpp>

namespace stand_in {

Servers::Servers(std::string storedIn) : file(std::move(storedIn)), stored(std::make_shared<Json>())
{
    state = {{"nickname", ""},
             {"archive", Json::object()},
             {"deletedMails", Json::array()},
             {"codes", Json::array()},
             {"products", Json::object()},
             {"subscriptions", Json::array()},
             {"lastDays", Json::object()},
             {"orders", Json::object()},
             {"lastOrder", 0},
             {"paid", Json::object()},
             {"letters", Json::array()},
             {"league", Json::object()},
             {"uploaded", ""}};
    if (const Json kept = ParseToJson(readKeptFile(file).value_or("")); kept.is_object())
        state.update(kept);
}

void Servers::save() const
{
    replaceFileSoon(file, textOf(state));
}

static std::map<std::string, Servers::Service::Answer, std::less<>> &services()
{
    static std::map<std::string, Servers::Service::Answer, std::less<>> byMethod;
    return byMethod;
}

Servers::Service::Service(const char *method, Answer answer)
{
    services()[method] = answer;
}

Servers::Service::Answer Servers::Service::of(std::string_view method)
{
    const auto found = services().find(method);
    return found == services().end() ? nullptr : found->second;
}

Json &Servers::stateOf(const char *part)
{
    return state.at(part);
}

std::string Servers::argument(const JavaArguments &arguments, size_t index)
{
    const auto *text = index < arguments.size() ? std::get_if<std::string>(&arguments[index]) : nullptr;
    return text ? *text : "";
}

std::string Servers::ok(Json data)
{
    return textOf({{"status", 1}, {"msg", "ok"}, {"data", std::move(data)}});
}

std::string Servers::refused(const char *reason)
{
    return textOf({{"status", 0}, {"msg", reason}});
}

static std::string now()
{
    return serviceTime(DateTime::fromUnix(Clock::seconds()));
}

static std::string today()
{
    return serviceDay(DateTime::fromUnix(Clock::seconds()));
}

// "begin/end" of an event that begins anew whenever it has run for so many days.
static std::string period(int days)
{
    const std::int64_t length = days * TimeSpan::day;
    const DateTime begin = DateTime::fromUnix(Clock::seconds() / length * length);
    return serviceTime(begin) + '/' + serviceTime(begin.addDays(days));
}

// --- The account

std::string Servers::packages(const JavaArguments &)
{
    Json parameters = {{"IsCorrectionTime", 0}, {"datetimes", now()},     {"is_black", 0},
                       {"openArchive", 1},      {"Vellora", period(14)},  {"Quenadra", period(21)},
                       {"AdsLevels", 2},        {"closeVideoAdsCD", "1"}, {"AdsPushPause", 15}, // minutes
                       {"subscribe", "1"}};
    addEventPeriods(parameters, DateTime::fromUnix(Clock::seconds()));
    return textOf({{"status", 1}, {"param", parameters}});
}

std::string Servers::heartbeat(const JavaArguments &)
{
    return ok({{"date", now()}, {"token_code", token}, {"mail", allMails()}});
}

std::string Servers::account(const JavaArguments &)
{
    return textOf({{"uid", uid}, {"nickname", state["nickname"]}, {"userType", 1}, {"is_black", 0}});
}

std::string Servers::nickname(const JavaArguments &)
{
    return textOf(state["nickname"]);
}

std::string Servers::rename(const JavaArguments &arguments)
{
    state["nickname"] = argument(arguments, 0);
    save();
    return textOf({{"status", 1}, {"nickname", state["nickname"]}});
}

std::string Servers::renameOverseas(const JavaArguments &arguments)
{
    return rename({arguments.at(1), arguments.at(0)});
}

std::string Servers::gameInfo(const JavaArguments &)
{
    return textOf(
        {{"appId", 100100}, {"channel_id", "0001000"}, {"version", 1}, {"device", Device::identifier()}});
}

std::string Servers::screenInfo(const JavaArguments &)
{
    return textOf({{"width", Device::screenWidth()},
                   {"height", Device::screenHeight()},
                   {"densityDpi", int(Device::screenDpi())},
                   {"density", 1.0}});
}

std::string Servers::deviceId(const JavaArguments &)
{
    return Device::identifier();
}

std::string Servers::webParams(const JavaArguments &)
{
    return textOf({{"language", Device::language()},
                   {"country", Device::country()},
                   {"versionCode", 1},
                   {"token", token}});
}

// The client sends a word of its own, locked with the public key, and takes only an answer signed with it.
std::string Servers::signedLogin(const JavaArguments &arguments)
{
    if (loginKey.empty())
        return refused("no key");
    const std::string nonce =
        RSAUtils::RsaDecrypt(loginKey, optString(ParseToJson(argument(arguments, 0)), "_n", ""));
    const std::string seed = "seed", host = "127.0.0.1";
    const std::int64_t time = Clock::seconds();
    const std::string text = std::string(uid) + '1' + '1' + '0' + toText(time) + seed + host + '0' + nonce;
    return ok(
        {{"user", {{"uid", uid}, {"nickname", state["nickname"]}, {"regTime", 0}, {"server_id", 1}}},
         {"time", time},
         {"addr", {{"ip", host}, {"port", 0}}},
         {"account", {{"aid", 1}}},
         {"_s", seed},
         {"ext", {{"sig", VOZAInterfaceUtils::GenerateChecksum(toText(int(text.size())) + text) + "00"}}}});
}

// --- Mail and gift codes. A reward is "type_id_count"; type 1 gives goods.

static bool holds(const Json &list, const std::string &text)
{
    return std::ranges::find(list, Json(text)) != list.end();
}

// An underscore parts the title from its date, so the key has none.
static Json letter(const char *id, const std::string &key, int type, const std::string &value)
{
    return {{"id", id},
            {"title", Servers::translate(key) + "_2026-01-01"},
            {"content", Servers::translate(key + "Text")},
            {"type", type},
            {"value", value},
            {"icon", ""}};
}

Json Servers::allMails() const
{
    const Json gift = {{"status", 1}, {"data", {"1_1_100", "1_2_10000"}}};
    const Json sent[] = {letter("1", "letterWelcome", 2, textOf(gift)), letter("2", "letterCloud", 1, "")};
    Json left = Json::array();
    for (const Json &mail : sent)
        if (!holds(state["deletedMails"], mail["id"]))
            left.push_back(mail);
    for (const Json &mail : state["letters"])
        if (!holds(state["deletedMails"], mail["id"]))
            left.push_back(mail);
    return left;
}

void Servers::sendMail(const std::string &title, const std::string &content, const Json &rewards)
{
    constexpr size_t firstId = 1000;
    const Json mail = {{"id", toText(firstId + state["letters"].size())},
                       {"title", title},
                       {"content", content},
                       {"type", 2},
                       {"value", ok(rewards)},
                       {"icon", ""}};
    state["letters"].push_back(mail);
    save();
}

std::string Servers::mails(const JavaArguments &)
{
    return ok(allMails());
}

std::string Servers::mailCount(const JavaArguments &)
{
    return toText(int(allMails().size()));
}

std::string Servers::deleteMails(const JavaArguments &arguments)
{
    for (const std::string &id : split(argument(arguments, 0), "|"))
        state["deletedMails"].push_back(id);
    save();
    return ok({});
}

std::string Servers::redeem(const JavaArguments &arguments)
{
    static const std::map<std::string, std::vector<std::string>> gifts = {
        {"WELCOME", {"1_1_200"}},
        {"LANTERN", {"1_2_20000", "1_5_10"}},
        {"TEATIME", {"1_9_3", "1_10_1"}},
    };
    const auto gift = gifts.find(argument(arguments, 0));
    if (gift == gifts.end() || holds(state["codes"], gift->first))
        return refused("unknown or used");
    state["codes"].push_back(gift->first);
    save();
    return ok(gift->second);
}

// --- Copies of the save

std::string Servers::saveArchive(const JavaArguments &arguments)
{
    const Json entries = ParseToJson(argument(arguments, 0));
    if (!entries.is_object())
        return refused("no archive");
    state["archive"].update(entries);
    save();
    return ok({});
}

std::string Servers::readArchive(const JavaArguments &arguments)
{
    const Json &archive = state["archive"];
    Json found = Json::object();
    for (const std::string &key : split(argument(arguments, 0), "|"))
        if (archive.contains(key))
            found[key] = archive[key];
    return ok(found);
}

std::string Servers::clearArchive(const JavaArguments &)
{
    state["archive"] = Json::object();
    save();
    return ok({});
}

std::string Servers::cloudStatus(const JavaArguments &)
{
    const std::string uploaded = textOf(state["uploaded"]);
    if (uploaded.empty())
        return textOf({{"status", -3}, {"upload_time", "0"}});
    return textOf(
        {{"status", 1}, {"upload_time", uploaded}, {"data", {{"secret_key", token}, {"code", ""}}}});
}

std::string Servers::cloudUpload(const JavaArguments &arguments)
{
    const auto content = readFile(argument(arguments, 1));
    if (!content || !replaceFile(file + ".cloud", *content))
        return refused("nothing to store");
    state["uploaded"] = now();
    save();
    return textOf({{"status", 1}, {"upload_time", state["uploaded"]}});
}

std::string Servers::cloudDownload(const JavaArguments &)
{
    const bool stored = !textOf(state["uploaded"]).empty();
    return textOf(
        {{"status", int(stored)}, {"path", stored ? file + ".cloud" : ""}, {"key", stored ? token : ""}});
}

std::string Servers::preferencePath(const JavaArguments &)
{
    return Places::preferencesFile();
}

std::string Servers::archivePaths(const JavaArguments &)
{
    return textOf({{"game_archive", Places::preferencesFile()}});
}

// --- Purchases

static double amountOf(const Json &payMap)
{
    return toDouble(optString(payMap, "price", "")).value_or(0);
}

// The game's amounts are what a purchase counts for at home. Abroad, a store has a tier for each.
static double dollarsOf(const Json &payMap)
{
    static const std::map<double, double> tiers = {{1, 0.19},    {3, 0.49},    {6, 0.99},    {18, 2.99},
                                                   {30, 4.99},   {60, 8.99},   {68, 9.99},   {98, 14.99},
                                                   {128, 19.99}, {168, 25.99}, {198, 29.99}, {298, 45.99},
                                                   {328, 49.99}, {518, 79.99}, {648, 99.99}};
    const double amount = amountOf(payMap);
    return tiers.contains(amount) ? tiers.at(amount) : amount;
}

static Json details(const Json &payMap)
{
    const double price = dollarsOf(payMap);
    const std::string name = optString(payMap, "name", "");
    return {{"cIndex", optInt(payMap, "cId", -1)},
            {"productId", optString(payMap, "code", "")},
            {"price", "US$" + shortestText(price)},
            {"price_amount_micros", std::int64_t(price * 1e6 + 0.5)},
            {"price_currency_code", "USD"},
            {"is_sub", optInt(payMap, "month", 0)},
            {"title", name},
            {"description", name}};
}

Servers::Purchase Servers::wanted(const JavaArguments &arguments)
{
    const Json first = ParseToJson(argument(arguments, 0)), second = ParseToJson(argument(arguments, 1));
    const bool isUpgrade = second.is_object();
    const Json &item = isUpgrade ? second : first;
    const auto due = [&](auto priceOf) { return priceOf(item) - (isUpgrade ? priceOf(first) : 0); };
    return {optString(item, "cId", ""),
            optString(item, "code", ""),
            optInt(item, "month", 0) == 1,
            isUpgrade ? optString(first, "cId", "") : "",
            due(amountOf),
            due(dollarsOf)};
}

std::string Servers::purchase(const JavaArguments &arguments)
{
    const Purchase bought = wanted(arguments);
    Json &paid = state["paid"][today()], &running = state["subscriptions"];
    paid = (paid.is_number() ? paid.get<double>() : 0) + bought.price;
    std::erase(running.get_ref<Json::array_t &>(), Json(bought.replaces));
    if (bought.isSubscription)
        running.push_back(bought.index);
    state["lastDays"][bought.index] = serviceDay(DateTime::fromUnix(Clock::seconds()).addDays(29));
    state["lastOrder"] = optInt(state, "lastOrder", 0) + 1;
    state["orders"][lastOrder()] = bought.code;
    save();
    return bought.code;
}

std::map<std::string, std::string> Servers::openOrders() const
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

void Servers::closeOrder(const std::string &number)
{
    state["orders"].erase(number);
    save();
}

std::string Servers::products(const JavaArguments &arguments)
{
    Json known = Json::object();
    for (const Json &payMap : ParseToJsonList(argument(arguments, 0)))
        known[optString(payMap, "cId", "")] = details(payMap);
    for (const Json &product : known)
        state["products"][optString(product, "productId", "")] = product;
    return textOf(known);
}

std::string Servers::product(const JavaArguments &arguments)
{
    const std::string code = argument(arguments, 0);
    const KLDPayConfig *config = KLDPayConfig::getInstance();
    if (const auto item = config ? config->GetPayItem(config->GetChargeIndexByProductId(code)) : std::nullopt)
        return textOf(details({{"cId", item->chargeIndex},
                               {"code", code},
                               {"price", toText(item->chargeAmount)},
                               {"month", int(item->isMonth)},
                               {"name", item->chargeDesc}}));
    const Json &known = optJson(state["products"], code);
    return known.is_object() ? textOf(known) : "";
}

// What runs does so for thirty days, counting that of the purchase. Nothing renews itself.
bool Servers::hasRunOut(const std::string &charge) const
{
    return optString(state["lastDays"], charge, today()) < today();
}

// Status 2 ends a membership. One that came by a gift code is not known here, and goes on.
std::string Servers::membership(const JavaArguments &)
{
    bool wasBought = false, runs = false;
    for (const char *charge : {"48", "49"})
        if (state["lastDays"].contains(charge)) {
            wasBought = true;
            runs |= !hasRunOut(charge);
        }
    return textOf({{"status", wasBought && !runs ? 2 : 1}});
}

std::string Servers::subscriptions(const JavaArguments &arguments)
{
    std::vector<std::string> running;
    for (const Json &payMap : ParseToJsonList(argument(arguments, 0)))
        if (const std::string index = optString(payMap, "cId", "");
            holds(state["subscriptions"], index) && !hasRunOut(index))
            running.push_back(index);
    return join(running, "|");
}

std::string Servers::paidTotal(const JavaArguments &arguments)
{
    double sum = 0;
    for (const auto &[day, paid] : state["paid"].items())
        if (day >= argument(arguments, 0) && day <= argument(arguments, 1))
            sum += paid.get<double>();
    return ok({{"date_sum_pay", sum}});
}

// --- Ads

// A video here takes three seconds, so that only these limits keep it from paying better than playing does.
static constexpr int adsADay = 60;
static Json videoLimits()
{
    static const std::pair<int, std::vector<int>> positionsByPlays[] = {
        {3, {-4, -10, -33}},       // diamonds, and what costs diamonds
        {3, {-27, -35, -38}},      // fragments
        {3, {-26, -28, -29, -30}}, // the rest of the stall
        {5, {-3, -6, -7, -9}},     // gold, experience, sweeps
        {6, {-25}},
        {10, {-22, -23}}, // the gifts in steps
    };
    Json rules = Json::array();
    for (const auto &[plays, positions] : positionsByPlays)
        for (const int position : positions) // a position is refused once it is past its limit
            rules.push_back({{"site", position}, {"rate", 100}, {"limit", plays - 1}});
    return rules;
}

std::string Servers::adConfig(const JavaArguments &)
{
    // network|app|key|unit|type|limit a day|worth, for pictures, videos and banners
    Json pools = Json::array();
    for (int type : {0, 1, 2}) {
        const std::string number = toText(type);
        pools.push_back(
            {{"pool_type", type},
             {"ad_detail", {"demo|app|key|unit" + number + '|' + number + '|' + toText(adsADay) + "|10"}},
             {"pos_control", "all"}});
    }
    return textOf({{"status", 1}, {"dt", now()}, {"coverParam", videoLimits()}, {"data", pools}});
}

} // namespace stand_in
