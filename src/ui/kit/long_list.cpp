#include "ui/kit/long_list.h"
#include "engine/ui/layout.h"

#include <algorithm>

COMPONENT(LongList)

static constexpr int cellsAtOnce = 48; // more than a view holds, in whole rows of six or eight

void LongList::start(int count, int reach, Shows show)
{
    wanted = count;
    shows = std::move(show);
    // Those that are there stay, and with them the place to which the player has scrolled.
    showCells(0, std::max(get<CellList>()->count(), (reach / cellsAtOnce + 1) * cellsAtOnce));
}

void LongList::showCells(int from, int to)
{
    const Ref<CellList> list = get<CellList>();
    std::vector<bool> isSeen; // what its owner has taken out stays out
    for (int i = 0; i < from; ++i)
        isSeen.push_back(list->cell<Object>(i).isActive());
    list->fill<Object>(size_t(std::min(to, wanted)), [&](Object &cell, int index) {
        index >= from ? shows(cell, index) : cell.setActive(isSeen[size_t(index)]);
    });
}

void LongList::lateFrame()
{
    const CellList &list = *get<CellList>();
    const int made = list.count();
    if (made >= wanted)
        return;
    LayoutGroup::layOutAll(); // new cells have no place yet
    const Rect view = rect().onCanvas();
    if (list.cell<Object>(made - 1).position().y > view.y - view.h / 2)
        showCells(made, made + cellsAtOnce);
}
