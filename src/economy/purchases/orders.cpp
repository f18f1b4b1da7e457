#include "economy/purchases/orders.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/save/record_reader.h"
#include "data/save/save_data_manager.h"
#include "data/save/save_key.h"
#include "data/save/saved.h"
#include "economy/purchases/lost_orders.h"
#include "engine/core/time.h"
#include "engine/store/preferences.h"
#include "framework/notice/notices.h"
#include "sdk/common/open_requests.h"
#include "sdk/overseas/charge_config.h"
#include "sdk/pay/pay_config.h"
#include <algorithm>
#include <cstring>

using Book = std::vector<Order>;          // the latest last
static std::vector<std::string> underway; // in this run
static std::string player;                // the account that has logged in

// --- As the device keeps them: "638400123456789 1 30 01/05/2024  1_1_500 " between "|"

static constexpr const char *bookKey = "asked_orders";

std::optional<Order> Order::Parse(const std::string &text)
{
    RecordReader pieces(text, " ");
    Order order{pieces.text(),   State(std::clamp<int>(pieces.number(), Asked, Kept)),
                pieces.number(), pieces.date(),
                pieces.text(),   pieces.text(),
                pieces.text()};
    return pieces.sound() ? std::optional(order) : std::nullopt;
}

std::string Order::ToString() const
{
    return join(
        std::vector{id, toText(int(state)), toText(charge), asked.shortText(), account, promised, purpose},
        " ");
}

static std::string textOfOrders(const std::vector<Order> &orders)
{
    std::vector<std::string> pieces;
    for (const Order &order : orders)
        pieces.push_back(order.ToString());
    return join(pieces, "|");
}

static Book readBook()
{
    const std::string text = preferences().getString(bookKey);
    Book book;
    for (const std::string &piece : split(text, "|"))
        if (const auto order = Order::Parse(piece))
            book.push_back(*order);
        else if (!piece.empty())
            SaveDataManager::putAside(bookKey, text);
    return book;
}

// Also while another save waits for the restart: that one will ask for it.
static void keepBook(const Book &book)
{
    constexpr size_t plenty = 150; // more than a save notes
    preferences().leaveText(bookKey, textOfOrders({book.end() - std::min(book.size(), plenty), book.end()}));
    preferences().save();
}

static void keep(const Order &order)
{
    Book book = readBook();
    if (const auto found = std::ranges::find(book, order.id, &Order::id); found != book.end())
        *found = order;
    else
        book.push_back(order);
    keepBook(book);
}

// --- Which of them a save has had: "638400123456789:isles.3" between ",", the oldest first

const std::string Orders::saveKey = SaveKey::GetEnumIntValue(SAVE_KEY_ENUM::备用10);

namespace {
struct Had {
    static constexpr size_t plenty = 100; // nobody buys more before the save is sent
    std::vector<std::string> notes;

    explicit Had(const std::string &text = SaveDataManager::GetGameArchiveDic(Orders::saveKey))
        : notes(split(text, ","))
    {
        std::erase(notes, "");
        std::ranges::stable_sort(notes, {}, momentOf);
    }
    static int64_t momentOf(const std::string &note)
    {
        return toLong(note.substr(0, note.find(':'))).value_or(0);
    }
    // Those before the oldest note of a full list have left it.
    bool holds(const std::string &id) const
    {
        const int64_t moment = momentOf(id);
        return (notes.size() >= plenty && moment < momentOf(notes.front())) ||
               std::ranges::count(notes, moment, momentOf) > 0;
    }
    void add(const Order &order)
    {
        if (holds(order.id))
            return;
        const auto item = KLDPayConfig::GetPayItem(order.charge); // none for what only letters bring
        notes.push_back(order.id + ':' + (item ? item->chargeName : ""));
        std::ranges::stable_sort(notes, {}, momentOf);
        if (notes.size() > plenty)
            notes.erase(notes.begin());
        SaveDataManager::SaveData(Orders::saveKey, join(notes, ","));
    }
};
}

void Orders::bringBack(const std::string &notedBefore)
{
    const Had had;
    OrderStore missing = OrderStore::parse(MPlayerPrefs::GetString(LostOrders::SAVE_MISSION_ORDERS));
    Book book = readBook();
    for (const std::string &note : Had(notedBefore).notes) {
        const std::string id = note.substr(0, note.find(':'));
        if (had.holds(id))
            continue;
        if (const auto known = std::ranges::find(book, id, &Order::id); known != book.end())
            known->state = Order::Kept;
        else if (const std::string product = note.substr(note.find(':') + 1); !product.empty())
            missing.products.push_back({product, 1});
    }
    keepBook(book);
    if (!missing.products.empty()) // the hub gives them when it starts
        MPlayerPrefs::SetString(LostOrders::SAVE_MISSION_ORDERS, missing.format());
}

void Orders::leaveWithSave()
{
    Book book = readBook();
    std::erase_if(book, [had = Had()](const Order &order) { return had.holds(order.id); });
    keepBook(book);
}

// Older versions kept them in the save, and beside them for whom a hero's levels were.
void Orders::takeOverOlder()
{
    constexpr const char *key = "open_purchases", *hero = "level_order", *levels = "levels_ordered";
    constexpr int levelCharge = 68;
    const std::string text = MPlayerPrefs::GetString(key);
    for (const std::string &piece : split(text, "|")) {
        RecordReader fields(piece, " ");
        Order order{.id = OpenRequests::newId(),
                    .charge = fields.number(),
                    .asked = fields.date(),
                    .account = player,
                    .promised = fields.text()};
        if (order.charge == levelCharge)
            order.purpose =
                toText(MPlayerPrefs::GetInt(hero)) + '_' + toText(MPlayerPrefs::GetInt(levels, 10));
        if (fields.sound())
            keep(order);
        else if (!piece.empty())
            SaveDataManager::putAside(key, text);
    }
    for (const char *old : {key, hero, levels})
        if (MPlayerPrefs::HasKey(old))
            MPlayerPrefs::DeleteKey(old);
}

// --- Their ways

static std::string withoutSeparators(std::string text)
{
    std::erase_if(text, [](char c) { return std::strchr(" |;=", c) != nullptr; });
    return text;
}

void Orders::logIn(const std::string &account)
{
    player = withoutSeparators(account);
    Book book = readBook();
    for (Order &order : book)
        if (order.account.empty())
            order.account = player;
    keepBook(book);
}

static Order newOrder(int charge)
{
    return {.id = OpenRequests::newId(),
            .charge = charge,
            .asked = TimeDataManager::NowTime().date(),
            .account = player};
}

Order Orders::begin(int charge, const std::string &promised, const std::string &purpose)
{
    Order order = newOrder(charge);
    order.promised = withoutSeparators(promised);
    order.purpose = withoutSeparators(purpose);
    underway.push_back(order.id);
    keep(order);
    return order;
}

void Orders::refused(const Order &order)
{
    std::erase(underway, order.id);
}

void Orders::declined(const Order &order)
{
    refused(order);
    Book book = readBook();
    std::erase_if(book, [&](const Order &each) { return each.id == order.id; });
    keepBook(book);
}

bool Orders::isAwaited(const Order &order)
{
    return std::ranges::count(underway, order.id) > 0;
}

bool Orders::isInTheWay(int charge)
{
    const auto kindOf = [](int id) {
        const LChargeItem *sold = LPaymentConfigManager::GetCharge(id);
        return sold ? sold->once : "";
    };
    const std::string kind = kindOf(charge);
    return !kind.empty() && std::ranges::any_of(readBook(), [&](const Order &each) {
        return isAwaited(each) && kindOf(each.charge) == kind;
    });
}

// --- Those that were lost

static bool isOfThisGame(const Order &order)
{
    return player.empty() || order.account == player;
}

// An order of the last minute: the player may still be looking at the store's question, and a report that
// comes now means an older order.
static bool isBarelyAsked(const Order &order)
{
    constexpr int64_t minute = 600'000'000; // ticks
    return Clock::ticks() - toLong(order.id).value_or(0) < minute;
}

// Finds the order that a late report of the store means. A paid one comes before one that may never have been
// paid, and a later one before an earlier. Which orders another account's save has had, only that save knows.
static std::optional<Order> findLost(int charge, bool ofThisGame, bool isToldByStore = true)
{
    const Had had;
    const auto rank = [](const Order &order) {
        return order.state != Order::Asked ? 2 : isBarelyAsked(order) ? 0 : 1;
    };
    std::optional<Order> best;
    for (const Order &each : readBook())
        if (each.charge == charge && isOfThisGame(each) == ofThisGame &&
            (isToldByStore || !Orders::isAwaited(each)) &&
            (each.state == Order::Asked || (ofThisGame && !had.holds(each.id))) &&
            (!best || rank(each) >= rank(*best)))
            best = each;
    return best;
}

Order Orders::lost(int charge, bool isToldByStore)
{
    return findLost(charge, true, isToldByStore).value_or(newOrder(charge));
}

bool Orders::keepForAnother(int charge)
{
    auto order = findLost(charge, true) ? std::nullopt : findLost(charge, false);
    if (!order)
        return false;
    order->state = Order::Kept;
    keep(*order);
    return true;
}

std::vector<Order> Orders::kept()
{
    Book book = readBook();
    std::erase_if(book, [had = Had()](const Order &each) {
        return each.state != Order::Kept || !isOfThisGame(each) || had.holds(each.id);
    });
    return book;
}

// --- Delivery

namespace {
struct Postponed {
    std::vector<Order> all;

    static std::optional<Postponed> Parse(const std::string &text)
    {
        Postponed read;
        for (const std::string &piece : split(text, "|"))
            if (const auto order = Order::Parse(piece))
                read.all.push_back(*order);
            else
                return {};
        return read;
    }
    std::string ToString() const { return textOfOrders(all); }
};
Saved<Postponed> postponedOrders("postponed_orders", SavedEntry::Preference);
}

std::vector<Order> Orders::postponed()
{
    return postponedOrders->all;
}

void Orders::comeAgain(int charge, const std::string &purpose)
{
    auto &all = postponedOrders->all;
    Order order = newOrder(charge);
    for (const Order &each : readBook()) // the latest that this save has had
        if (each.charge == charge && Had().holds(each.id) && !std::ranges::count(all, each.id, &Order::id))
            order = each;
    order.promised.clear();
    order.purpose = purpose;
    all.push_back(order);
    postponedOrders.save();
}

static Delivery *underDelivery;

Delivery::Delivery(Order paid) : before(std::exchange(underDelivery, this)), order(std::move(paid))
{
    if (std::ranges::count(postponedOrders->all, order.id, &Order::id))
        return; // a rest, which must not stand for the whole in the book
    if (order.state == Order::Asked)
        order.state = Order::Paid;
    std::erase(underway, order.id);
    keep(order);
    Had().add(order);
}

Delivery::~Delivery()
{
    underDelivery = before;
    const auto isThis = [this](const Order &other) { return other.id == order.id; };
    if (!isPostponed && std::erase_if(postponedOrders->all, isThis) > 0)
        postponedOrders.save();
}

std::string Delivery::purpose()
{
    return underDelivery ? underDelivery->order.purpose : "";
}

void Delivery::postpone(const std::string &purpose)
{
    if (!underDelivery)
        return;
    Order &order = underDelivery->order;
    underDelivery->isPostponed = true;
    order.purpose = purpose;
    auto &all = postponedOrders->all;
    if (const auto known = std::ranges::find(all, order.id, &Order::id); known != all.end()) {
        *known = order;
    } else {
        all.push_back(order);
        toast("purchase_postponed");
    }
    postponedOrders.save();
}
