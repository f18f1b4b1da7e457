#pragma once
#include "engine/ui/widget.h"

// Shows a cell for each entry. What its template puts into it is the pattern; the copies are called "Cell0",
// "Cell1" and so on, and are used again by the next filling.
//
//     heroes->fill<ItemCell>(roster, [&](ItemCell &cell, const auto &hero) { cell.show(*hero); });
class CellList final : public Widget {
public:
    Ref<Object> content; // holds the cells; none: its own object
    Ref<Object> hint;    // shown when it was filled with none
    std::string cellName = "Cell";

    // `Cell` is a component of the pattern, or Object. `show` gets the cell and its index.
    template<class Cell, class Show> void fill(size_t count, Show show)
    {
        isFilled = true;
        setCount(int(count));
        for (int i = 0; i < int(count); ++i)
            show(cell<Cell>(i), i);
    }
    // `show` gets the cell, its entry and, if it likes, the index.
    template<class Cell, class Entries, class Show>
    requires requires(const Entries &entries) { std::size(entries); }
    void fill(const Entries &entries, Show show)
    {
        auto entry = std::begin(entries);
        fill<Cell>(std::size(entries), [&](Cell &cell, [[maybe_unused]] int index) {
            if constexpr (std::is_invocable_v<Show, Cell &, decltype(*entry), int>)
                show(cell, *entry++, index);
            else
                show(cell, *entry++);
        });
    }

    // Rewards in a list of ItemCells: as tables give them, or as records with Type, Num and Quality.
    void showGoods(const std::vector<int> &ids, const std::vector<int> &counts);
    template<class Goods> void showGoods(const std::vector<Goods> &all)
    {
        fill<Object>(all, [](Object &cell, const Goods &goods) {
            showGoods(cell, int(goods.Type), goods.Num, goods.Quality);
        });
    }

    int count() const { return count_; }
    template<class Cell> Cell &cell(int index) const
    {
        if constexpr (std::is_same_v<Cell, Object>)
            return *cells.at(size_t(index));
        else
            return *Ref<Cell>(cells.at(size_t(index))->template get<Cell>());
    }
    void trim(size_t most); // cells beyond these are not kept for the next filling
    void flyIn();           // one cell after the other
    void reveal(int index); // scrolls until it is seen

    void created() override
    {
        if (!isFilled) // or else it may have cells that their owner has hidden
            setCount(0);
    }
    FIELDS(content, hint, cellName)

private:
    static void showGoods(Object &cell, int id, int count, int quality);
    void setCount(int count);

    std::vector<Ref<Object>> cells;
    int count_ = 0;
    bool isFilled = false;
};
