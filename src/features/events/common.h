// What all events have in common.
#pragma once
#include "engine/core/event.h"
#include "features/daily/common/rewards.h"
#include "inventory/odds.h"

namespace events {

using daily::Goods;

inline Event<> onChange; // after each claim, purchase and draw: pages and red dots

// When an event runs, as a server parameter tells: "begin/end".
struct Period {
    std::string TimeString;
    DateTime BeginTime, EndTime; // both unset unless both are dates, and in their order

    static Period parse(const std::string &text);
    void GetServerParam(const std::string &name); // an empty one leaves it as it was
    bool holdsNow() const;                        // without its ends
};

DateTime now();
DateTime dateOf(const std::string &text);                                   // unset when it is none
std::vector<int> numbersOf(const std::string &text, const char *separator); // 0 for what is none

// Grants the goods and shows them.
void reward(const Goods &goods, OUTPUTTYPE source = OUTPUTTYPE::游戏内活动);
void grant(const Goods &goods,
           OUTPUTTYPE source = OUTPUTTYPE::游戏内活动); // for a wheel that shows them later
int held(int item);

inline bool holds(const std::vector<int> &ids, int id)
{
    for (const int each : ids)
        if (each == id)
            return true;
    return false;
}

template<class Rows, class WeightOf> int totalWeight(const Rows &rows, const WeightOf &weightOf)
{
    int total = 0;
    for (const auto &row : rows)
        total += weightOf(row);
    return total;
}

// The place of a row, each as likely as it weighs; -1 when none weighs anything.
template<class Rows, class WeightOf> int pickByWeight(const Rows &rows, const WeightOf &weightOf)
{
    return placeInShares(Draws::below(0, totalWeight(rows, weightOf)), rows, weightOf);
}

// The first row with which the weights add up to the draw. So a draw of 0 is the first row's, whatever it
// weighs.
template<class Rows, class WeightOf> int firstReaching(int draw, const Rows &rows, const WeightOf &weightOf)
{
    return placeInShares(draw - 1, rows, weightOf);
}

}
