#pragma once
// What heroes and their gear are worth in a fight, told alike by every window.
#include "data/tables/rows/fight_attribute.h"
#include "ui/kit/cell_list.h"
#include "ui/kit/fwd.h"

// An attribute: its sign, its name, its value, and perhaps what comes to that.
class StatLine final : public Widget {
public:
    void show(const std::string &attribute, const std::string &value); // by the key of its name
    void setNext(const std::string &value, bool isBetter);
    void setBonus(const std::string &words);

    float FightAttribute::*stat = nullptr;
    Ref<Image> Sign, Arrow;
    Ref<Text> Name, Value, Next;
    FIELDS(Sign, Arrow, Name, Value, Next)
};

// What a card or a gem adds: such attributes have their own order, and several may raise the same.
struct StatFact {
    std::string name; // the key
    float value;
    bool isExtra = false; // beside what such a thing always adds
};

// A line for each attribute that is not nothing, or for all of them, always in the same order.
class StatList final : public Widget {
public:
    bool percent = false, plus = false; // "3%", "+18"
    int decimals = -1;                  // as many as there are, two at most, or so many always
    int from = 0, to = 15;              // only these of all kinds: the first 4 grow with levels
    bool nothingToo = false;            // "0.00"
    Ref<StatList> extra;                // shows what is extra; none: this one does

    void show(const FightAttribute &stats) { showChange(stats, stats); }
    void showChange(const FightAttribute &now, const FightAttribute &next); // what gets worse is red
    void showWithGear(const FightAttribute &own, const FightAttribute &gear);
    void showEach(const std::vector<StatFact> &facts); // a line for every one, as they stand

    CellList &lines() const { return *Ref<CellList>(get<CellList>()); }
    FIELDS(percent, plus, decimals, from, to, nothingToo, extra)

private:
    std::string told(float value, bool isPercent = false) const;
    template<class Show> void fill(const FightAttribute &first, const FightAttribute &second, Show show);
};
