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
    get<CellList>()->fill<Object>(size_t(std::min(to, wanted)), [&](Object &cell, int index) {
        if (index >= from)
            shows(cell, index);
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
    const Vec2 last(list.cell<Object>(made - 1).position());
    if (last.y > view.y - view.h / 2 && last.x < view.right() + view.w / 2)
        showCells(made, made + cellsAtOnce);
}
