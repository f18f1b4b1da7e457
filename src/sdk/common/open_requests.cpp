/*
 * Keeps one JSON object per kind and account in the preference store, with each open request's id
 * leading to its text. A request is noted, asked once the note is on the disk, and struck off by
 * the first answer. Changes read the whole object, alter it and store it again. When and how often
 * an id was asked for is held in memory alone, so after a restart a stored note is overdue until
 * it is asked again.
 */
#include "sdk/common/open_requests.h"
#include "engine/core/time.h"
#include "engine/store/once_saved.h"
#include "engine/text/numbers.h"
#include "sdk/common/lenient_json.h"
#include "sdk/common/sdk_host.h"
#include <nlohmann/json.hpp>

static constexpr const char *prefix = "asked_";

static std::vector<const OpenRequests *> &every()
{
    // Made at the first call, so that static instances in other source files can register however
    // early they are constructed.
    static std::vector<const OpenRequests *> kinds;
    return kinds;
}

OpenRequests::OpenRequests(const char *kind, bool changesGoods) : kind(kind), changesGoods(changesGoods)
{
    every().push_back(this);
}

bool OpenRequests::areGoodsSettled()
{
    return std::ranges::none_of(
        every(), [](const OpenRequests *each) { return each->changesGoods && !each->all().empty(); });
}

static Json notesIn(const std::string &entry)
{
    const Json notes = ParseToJson(preferences().getString(entry));
    return notes.is_object() ? notes : Json::object();
}

static void keep(const std::string &entry, const Json &notes)
{
    preferences().leaveText(entry, notes.empty() ? "" : textOf(notes));
    preferences().save();
}

// What was noted in a run's first moment, when the device could not tell the account yet, is that account's.
std::string OpenRequests::entry() const
{
    static std::string account; // stays when the device can't tell it for a moment
    if (SdkHost *host = SdkHost::current())
        if (const std::string uid = host->UID(); !uid.empty())
            account = uid;
    // For the kind "letter" and the account "42" these are "asked_letter_" and "asked_letter_42".
    // While no account is known both are the same, and nothing is moved.
    const std::string early = prefix + std::string(kind) + '_', own = early + account;
    if (const Json notes = notesIn(early); own != early && !notes.empty()) {
        Json all = notesIn(own);
        all.update(notes);
        // The merged notes are stored before the early entry is emptied: a stop in between leaves
        // them twice, not lost.
        keep(own, all);
        keep(early, {});
    }
    return own;
}

void OpenRequests::note(const std::string &id, const std::string &what)
{
    Json notes = notesIn(entry());
    notes[id] = what;
    keep(entry(), notes);
}

// A disk that takes nothing holds up the request.
void OpenRequests::ask(const std::vector<std::string> &ids, std::function<void()> request)
{
    for (const std::string &id : ids) {
        asking[id].since = Time::sinceStart;
        ++asking[id].unanswered;
    }
    onceSaved([request](bool isOnDisk) {
        if (isOnDisk)
            request();
    });
}

bool OpenRequests::has(const std::string &id) const
{
    return notesIn(entry()).contains(id);
}

bool OpenRequests::strikeOff(const std::string &id)
{
    if (preferences().isHandedOver())
        return false;
    asking.erase(id);
    Json notes = notesIn(entry());
    const bool wasOpen = notes.erase(id) > 0;
    if (wasOpen)
        keep(entry(), notes);
    return wasOpen;
}

void OpenRequests::refused(const std::string &id)
{
    // After two requests the first refusal leaves 1 and the note stays; the second brings 0 and
    // strikes it off. An id not asked for in this run goes from 0 to -1 and is struck off at once.
    if (--asking[id].unanswered <= 0)
        strikeOff(id);
}

std::vector<OpenRequests::Note> OpenRequests::all() const
{
    const Json stored = notesIn(entry());
    std::vector<Note> notes;
    for (const auto &[id, what] : stored.items())
        notes.push_back({id, textOf(what)});
    return notes;
}

std::vector<OpenRequests::Note> OpenRequests::overdue() const
{
    constexpr double patience = 30; // seconds
    auto notes = all();
    std::erase_if(notes, [this](const Note &note) {
        const auto asked = asking.find(note.id);
        // Asked at second 100, a note is left out up to second 130 and is overdue after that.
        return asked != asking.end() && Time::sinceStart - asked->second.since <= patience;
    });
    return notes;
}

std::string OpenRequests::newId()
{
    static int64_t last = 0; // two may be noted within a tick of the clock
    // When the clock still shows the last value, say 1000, the next id is 1001.
    last = std::max(last + 1, Clock::ticks());
    return toText(last);
}
