// Pieces that the player chooses from a list, to be used up.
#pragma once
#include <algorithm>
#include <iterator>
#include <vector>

// Chooses it, or no longer. False when as many as `most` are chosen already.
template<class Piece> bool toggleChoice(std::vector<Piece> &chosen, Piece piece, size_t most = size_t(-1))
{
    if (std::erase(chosen, piece) > 0)
        return true;
    if (chosen.size() >= most)
        return false;
    chosen.push_back(std::move(piece));
    return true;
}

template<class List, class Piece> bool isAmong(const Piece &piece, const List &list)
{
    return std::ranges::find(list, piece) != std::end(list);
}

// Whether so many different ones are chosen, and none was sold, worn or spent since.
template<class Chosen, class List> bool areAmong(const Chosen &chosen, size_t count, const List &candidates)
{
    return size_t(std::ranges::distance(chosen)) == count &&
           size_t(std::ranges::count_if(candidates, [&](const auto &one) { return isAmong(one, chosen); })) ==
               count;
}

// None beyond the ends of the list.
template<class List> auto pieceAt(const List &list, int place)
{
    using Piece = std::remove_cvref_t<decltype(list[0])>;
    return place >= 0 && place < std::ranges::distance(list) ? list[size_t(place)] : Piece();
}
