#pragma once
#include "ui/kit/cell_list.h"

// Fills a scrolling CellList of hundreds: cells are made only as the player scrolls towards them.
// `show` is kept for that, so it must capture nothing that ends with its caller.
class LongList final : public Widget {
public:
    // The cell at `reach` is made in any case.
    template<class Cell, class Show> static void fill(CellList &list, size_t count, Show show, int reach = 0)
    {
        list.object().getOrAdd<LongList>().start(
            int(count), reach, [show](Object &cell, int index) { show(*cell.get<Cell>(), index); });
    }
    template<class Cell, class Entry, class Show>
    static void fill(CellList &list, std::vector<Entry> entries, Show show)
    {
        fill<Cell>(list, entries.size(),
                   [entries, show](Cell &cell, int index) { show(cell, entries[size_t(index)]); });
    }

    void lateFrame() override;

private:
    using Shows = std::function<void(Object &cell, int index)>;
    void start(int count, int reach, Shows show);
    void showCells(int from, int to);

    Shows shows;
    int wanted = 0;
};
