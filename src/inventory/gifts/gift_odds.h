// What the player is told of the chances of a draw. It is worked out from the tables that the draw reads.
#pragma once
#include <map>
#include <vector>

struct GiftData;

struct OddsTable {
    struct Prize {
        int id = 0, quality = 0;
        double share = 0; // of all that is drawn
    };
    int gift = 0; // the pack or ticket that stands for it
    int draws = 1;
    std::vector<Prize> prizes{};

    void add(int id, double share, int quality = 0); // the shares of equal prizes add up

    static OddsTable of(const GiftData &gift);
    // A number is that of a page with draws, or else the tag of gift bags.
    static std::vector<OddsTable> numbered(int id);
    // Draws that are not of the gift table enter theirs here.
    static inline std::map<int, std::vector<OddsTable> (*)()> owners;
};
