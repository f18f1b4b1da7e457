// What is "once a day", or so many times a day, belongs to its date. Since that may be wrong, or the player
// fly west, what a day has left is kept, and stands again when that day does: nothing comes twice, and
// nothing that was paid for, or is still to be had, is gone. So it is with a week and a month, which go by
// their first days. Whoever has such a thing declares it in its .cpp, and the clock turns it whenever the
// date changes:
//
//     static const DatedEntries potions("potion_days", {drunkToday});
//     static const DatedEntries climbs("climb_weeks", {climb}, DatedPart::EachWeek);
#pragma once
#include "data/save/saved.h"
#include "engine/text/dates.h"
#include <functional>
#include <string>
#include <vector>

class DatedPart {
public:
    static constexpr size_t daysKept = 12;

    // The longest first: a month's record may hold a day. By hand turns what lasts for none of these.
    enum Turns { EachMonth, EachWeek, EachDay, ByHand };

    DatedPart(const DatedPart &) = delete;

    static void turnAll(); // to today
    void turn(DateTime from, DateTime to) const;
    void during(DateTime day, const std::function<void()> &act) const; // for what comes late

protected:
    // The days are kept in this entry of MPlayerPrefs.
    explicit DatedPart(std::string keptIn, Turns turns = EachDay);
    ~DatedPart() = default;

    virtual std::string left() const = 0;                    // by the day that ends
    virtual void begin(const std::string &asLeft) const = 0; // "": a new day

private:
    DateTime firstDay(DateTime day) const; // of its month or week
    void turnToToday() const;

    const std::string keptIn;
    const Turns turns;
    const DatedPart *const next; // of the chain of all
};

// Entries of MPlayerPrefs, or of the archive by their numbers, that are empty on a new day.
class DatedEntries : public DatedPart {
public:
    DatedEntries(std::string keptIn, std::vector<std::string> entries, Turns turns = EachDay)
        : DatedPart(std::move(keptIn), turns), entries(std::move(entries))
    {
    }

protected:
    std::string left() const override;
    void begin(const std::string &asLeft) const override;

private:
    const std::vector<std::string> entries;
};

// A saved record. One that also holds what lasts has takeDay(), which takes over only the day of another
// record; what does so for its week or month is named.
template<class Record> class DatedRecord final : public DatedPart {
public:
    using Take = void (Record::*)(const Record &);

    DatedRecord(
        std::string keptIn, Saved<Record> &saved, void (*beforeSaving)() = [] {})
        : DatedPart(std::move(keptIn)), saved(saved), take(takeDay()), beforeSaving(beforeSaving)
    {
    }
    DatedRecord(std::string keptIn, Saved<Record> &saved, Turns turns, Take take = nullptr)
        : DatedPart(std::move(keptIn), turns), saved(saved), take(take), beforeSaving([] {})
    {
    }

private:
    std::string left() const override { return saved.load(); }
    void begin(const std::string &asLeft) const override
    {
        if (asLeft.empty() && saved.load().empty()) // the first use begins it
            return;
        const bool isFirstUse = saved.readIfDue(); // the owner's may have more to do
        const Record day = saved.read(asLeft);
        take ? ((*saved).*take)(day) : void(*saved = day);
        beforeSaving();
        saved.save();
        if (isFirstUse)
            saved.forget();
    }

    static constexpr Take takeDay()
    {
        if constexpr (requires { &Record::takeDay; })
            return &Record::takeDay;
        return nullptr;
    }

    Saved<Record> &saved;
    const Take take;
    void (*const beforeSaving)();
};
