#pragma once
#include "inventory/items_manager.h"
#include <algorithm>
#include <memory>
#include <vector>

// The player's loose pieces of one kind, kept in order and saved with each change. Some of them can be chosen
// for sale; they stay in the bag until they are sold. Windows name a piece by its place in a list, which the
// piece may leave meanwhile: so whoever goes on with it takes it by value.
template<class T> class GearBag {
public:
    using Piece = std::shared_ptr<T>;
    using List = std::vector<Piece>;
    struct Rules {
        bool (*before)(const T &, const T &); // the order in which windows show them
        void (*save)(bool send);
        void (*obtained)(const T &) = nullptr; // tells those who count it
    };

    explicit GearBag(const Rules &rules) : rules(rules) {}

    List pieces, chosen;

    void sort()
    {
        std::ranges::stable_sort(pieces,
                                 [&](const Piece &a, const Piece &b) { return rules.before(*a, *b); });
    }
    void add(Piece piece, bool send = true)
    {
        if (!piece)
            return;
        pieces.push_back(piece);
        sort();
        rules.save(send);
        if (rules.obtained)
            rules.obtained(*piece);
    }
    // One of them: the same piece may be there several times. False when there is none.
    bool take(const Piece &piece)
    {
        const auto place = std::ranges::find(pieces, piece);
        if (place == pieces.end())
            return false;
        pieces.erase(place);
        return true;
    }

    template<class Wanted> List where(const Wanted &isWanted) const
    {
        List found;
        std::ranges::copy_if(pieces, std::back_inserter(found), isWanted);
        return found;
    }

    // Chooses a piece for sale, or no longer; tells whether it is chosen now.
    bool choose(Piece piece, bool isChosen)
    {
        std::erase(chosen, piece);
        if (isChosen)
            chosen.push_back(piece);
        return isChosen;
    }
    bool choose(const Piece &piece) { return choose(piece, !std::ranges::count(chosen, piece)); }
    template<class PriceOf> void sellChosen(const PriceOf &priceOf)
    {
        sell(std::exchange(chosen, {}), priceOf);
    }
    template<class PriceOf> void sell(const List &sold, const PriceOf &priceOf)
    {
        for (const Piece &piece : sold)
            if (take(piece))
                ItemsManager::Instances().AddItems(AllItems::金币, priceOf(*piece), OUTPUTTYPE::货币兑换);
        rules.save(true);
    }

private:
    const Rules rules;
};
