#include "ui/kit/cell_list.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"
#include "framework/text/ui_tools.h"
#include "framework/widgets/entrance.h"
#include "ui/kit/item_cell.h"

COMPONENT(CellList)

void CellList::setCount(int count)
{
    Object &holder = content ? *content : object();
    const Ref<Object> pattern = holder.child(0);
    if (pattern)
        pattern->setActive(false);
    while (int(cells.size()) < count) {
        Object &made = UITools::hiddenCopy(*pattern, holder);
        made.setName(cellName + std::to_string(cells.size()));
        cells.push_back(made);
    }
    count_ = count;
    for (size_t i = 0; i < cells.size(); ++i)
        cells[i]->setActive(int(i) < count);
    if (hint)
        hint->setActive(isFilled && count == 0);
}

void CellList::trim(size_t most)
{
    for (size_t i = most; i < cells.size(); ++i)
        cells[i]->destroy();
    cells.resize(std::min(most, cells.size()));
    count_ = std::min(count_, int(cells.size()));
}

void CellList::showGoods(Object &cell, int id, int count, int quality)
{
    Ref<ItemCell>(cell.getBelow<ItemCell>(true))->show(id, count, quality);
}

void CellList::showGoods(const std::vector<int> &ids, const std::vector<int> &counts)
{
    fill<Object>(std::min(ids.size(), counts.size()),
                 [&](Object &cell, size_t i) { showGoods(cell, ids[i], counts[i], 0); });
}

void CellList::flyIn()
{
    const float step = std::min(0.08f, 0.6f / float(count_ + 1));
    for (int i = 0; i < count_; ++i)
        AnimatedEntrance::play(cell<Object>(i), 1.8f, 0.1f + step * float(i));
}

void CellList::reveal(int index)
{
    const Ref<ScrollView> view = get<ScrollView>();
    if (!view || index < 0 || index >= count_)
        return;
    LayoutGroup::layOutAll();
    view->reveal(cell<Object>(index).getOrAdd<RectTransform>());
}
