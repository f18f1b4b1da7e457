// What the store is asked to sell. It knows only the charge; the rest stands here, on the disk before the
// store hears of it. The goods come by that alone: after a restart, in another save, or a month later.
#pragma once
#include "engine/text/dates.h"
#include <optional>
#include <string>
#include <vector>

struct Order {
    enum State {
        Asked, // the store has not answered, perhaps since the game was ended at its question
        Paid,  // the store reports it again to a save that lacks it
        Kept,  // paid too, but the store will not report it again: only this device knows of it
    };

    std::string id{}; // the moment in which it was begun
    State state = Asked;
    int charge = 0;
    DateTime asked{};       // on this day, which also tells the festival and the season
    std::string account{};  // whose game it was, or a guest's
    std::string promised{}; // "type_id_count,..." of the servers; without it come the charge's own goods
    std::string purpose{};  // what else its goods depend on, as its seller writes it: for whom and how many

    static std::optional<Order> Parse(const std::string &text);
    std::string ToString() const;
};

// They stay with the device, whichever save is open. A save only notes which of them it has had.
struct Orders {
    static const std::string saveKey;              // of these notes
    static void logIn(const std::string &account); // a guest's orders are the account's from now on

    static Order begin(int charge, const std::string &promised = "", const std::string &purpose = "");
    static void declined(const Order &order);  // nothing was paid
    static void refused(const Order &order);   // the store may have taken the money, and tell of it later
    static bool isAwaited(const Order &order); // neither its answer nor a report of the store has come

    // What is sold once can't be bought again before the store has answered, however long it takes.
    static bool isInTheWay(int charge);

    // Of something that was paid, and is told only now: by the store, or by a letter, which leaves alone what
    // the store may still answer. When nothing is known of it, it is an order of today.
    static Order lost(int charge, bool isToldByStore = true);
    static bool keepForAnother(int charge); // it was ordered in another account's game, which gets it then
    static std::vector<Order> kept();       // what this save lacks, and the store will not tell of
    static std::vector<Order> postponed();  // see Delivery
    // A wrong date had offered something that is not on sale: what the order brought is useless, and it comes
    // again.
    static void comeAgain(int charge, const std::string &purpose = "");

    // Another copy of the account's save has taken this one's place: what that lacks comes again.
    static void bringBack(const std::string &notedBefore);
    static void leaveWithSave(); // that has moved to another device: a new game here gets none of them
    static void takeOverOlder();
};

// While it stands, what the order brings is granted, and the save notes that it has had it.
class Delivery {
public:
    explicit Delivery(Order order);
    ~Delivery();
    Delivery(const Delivery &) = delete;
    Delivery &operator=(const Delivery &) = delete;

    static std::string purpose();

    // Nobody can use it now, such as a festival's page when the festival is over. It stays with the save, and
    // is granted again at each visit to the main menu until somebody can.
    static void postpone(const std::string &purpose = Delivery::purpose());

private:
    Delivery *const before;
    Order order;
    bool isPostponed = false;
};
