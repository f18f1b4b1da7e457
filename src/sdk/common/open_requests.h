#pragma once
#include "engine/core/event.h"
#include <map>
#include <string>
#include <vector>

// What a service was asked for while the save does not show it yet: a letter's goods, a gift to the union, a
// fight that counts. So a lost answer, or the game's end, costs nothing:
//
//     static OpenRequests letters("letter");
//     letters.note(id, goods);
//     letters.ask({id}, [=] { askFor(id); }); // when the note is on the disk
//     ...
//     if (letters.strikeOff(id))              // by the first answer only
//         grant(goods);                       // in the same frame, so in the same save
//
// When `due` is raised, whoever owns such notes asks again for what is overdue, or grants it, as the
// service's rules allow. The notes belong to this device and to the account that asked: no copy of the save
// brings them back or takes them away.
class OpenRequests {
public:
    static inline Event<> due; // at the main menu, and with each heartbeat

    explicit OpenRequests(const char *kind, bool changesGoods = true);
    static bool areGoodsSettled(); // no note is open that may still change what the player has

    struct Note {
        std::string id, what;
    };
    void note(const std::string &id, const std::string &what = "");
    void ask(const std::vector<std::string> &ids, std::function<void()> request);
    bool has(const std::string &id) const;
    // False when it was struck off before. While a downloaded save waits for the restart, all stays for that
    // save.
    bool strikeOff(const std::string &id);
    // The service says no. That ends it, unless an earlier request for the same is still to be answered.
    void refused(const std::string &id);
    std::vector<Note> all() const;     // the oldest first
    std::vector<Note> overdue() const; // not asked for in this run, or half a minute ago

    static std::string newId(); // for what has none of its own

private:
    std::string entry() const;

    const char *const kind;
    const bool changesGoods;
    struct Asking {
        double since = 0;
        int unanswered = 0;
    };
    std::map<std::string, Asking> asking; // in this run
};
