// Choices by chance. The caller makes the draw, so that its range, and with it the true odds, stand beside
// the table that they belong to: a draw from 0 to 100 is not one from 0 to 99.
#pragma once
#include "engine/core/draws.h"
#include <iterator>

// Shares lie one after another from 0 up: the place of the one that holds the draw, -1 when it lies beyond
// them all.
template<class Shares, class ShareOf>
int placeInShares(int draw, const Shares &shares, const ShareOf &shareOf)
{
    int place = 0, end = 0;
    for (const auto &share : shares) {
        end += shareOf(share);
        if (draw < end)
            return place;
        ++place;
    }
    return -1;
}
template<class Shares> int placeInShares(int draw, const Shares &shares)
{
    return placeInShares(draw, shares, [](int share) { return share; });
}

// Any element with the same chance. There has to be one.
template<class List> const auto &anyOf(const List &list)
{
    return list.at(size_t(Draws::below(0, int(std::size(list)))));
}
