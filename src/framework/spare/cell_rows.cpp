/*
 * Builds lists whose recycled rows each hold several cells. start makes a hidden pattern row with
 * copies of the cell and hands it to a RecyclingList, whose callback numbers and names a row
 * before the caller fills it. Entry numbers and rows are converted through cellsPerRow, which must
 * therefore stay as it was when the pattern was made. setCount and refresh need an earlier start.
 */
#include "framework/spare/cell_rows.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"

COMPONENT(CellView)
COMPONENT(EnhancedScrollerCellView)
COMPONENT(CellScroller)

// --- A row

void EnhancedScrollerCellView::SetInit(const Object &cell, int rowNum)
{
    isAddEvents = false;
    for (int i = 0; i < rowNum; ++i) {
        Object &copy = cell.copy(&object());
        copy.setLocalPosition({});
        copy.setLocalRotation({});
        copy.setActive(true);
        DataUI.emplace_back(copy.get<CellView>());
    }
}

void EnhancedScrollerCellView::ClearData()
{
    for (const Ref<CellView> &cell : DataUI)
        cell->ClearData();
}

CellView *EnhancedScrollerCellView::GetCellView(int index) const
{
    return index >= 0 && index < int(DataUI.size()) ? DataUI[size_t(index)].get() : nullptr;
}

void EnhancedScrollerCellView::SetName(const std::string &Name, int index, int rowNum)
{
    // Cells are numbered through the whole list: row 2 with 3 cells per row gets the numbers 6, 7
    // and 8.
    for (size_t i = 0; i < DataUI.size(); ++i)
        DataUI[i]->object().setName(Name + std::to_string(index * rowNum + int(i)));
}

// --- The list

// A hidden row, from which the list makes its own.
Ref<Object> CellScroller::makeRow(const Object &cell, float cellSize)
{
    const Ref<ScrollView> view = get<ScrollView>();
    const Vec2 size = view->rect().size();
    Object &row = Object::makePattern("Row");
    row.setActive(false);
    row.setParent(&object());
    row.add<RectTransform>().setSize(view->isLevel() ? Vec2{cellSize, size.y} : Vec2{size.x, cellSize});
    // Cells are lined up across the scrolling direction: one above the other if the view scrolls
    // sideways, otherwise side by side.
    LineLayout &layout =
        view->isLevel() ? static_cast<LineLayout &>(row.add<VerticalLayout>()) : row.add<HorizontalLayout>();
    layout.controlWidth = layout.controlHeight = false;
    layout.align = TextAlign::MiddleCenter;
    row.add<EnhancedScrollerCellView>().SetInit(cell, cellsPerRow);
    return row;
}

void CellScroller::start(const Object &cell, int count, float cellSize, RowShown shown, std::string cellName)
{
    if (pattern)
        pattern->destroy();
    // rowsFor and cell divide by this number, so it must be at least 1.
    cellsPerRow = std::max(1, cellsPerRow);
    pattern = makeRow(cell, cellSize);
    list = object().getOrAdd<RecyclingList>();
    list->rowLength = cellSize;
    list->start(*pattern, rowsFor(count), [this, shown, cellName](Object &object, int index) {
        auto &row = *object.get<EnhancedScrollerCellView>();
        row.cellIndex = index;
        row.dataIndex = index * cellsPerRow;
        row.active = true;
        row.SetName(cellName, index, cellsPerRow);
        shown(row);
    });
}

void CellScroller::setCount(int count)
{
    list->setCount(rowsFor(count));
}

void CellScroller::refresh()
{
    list->refresh();
}

CellView *CellScroller::cell(int index) const
{
    // With 3 cells per row, entry 7 is cell 1 of row 2, both counted from 0.
    const Object *row = list ? list->row(index / cellsPerRow) : nullptr;
    return row ? row->get<EnhancedScrollerCellView>()->GetCellView(index % cellsPerRow) : nullptr;
}
