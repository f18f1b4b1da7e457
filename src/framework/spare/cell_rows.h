// Long lists whose rows hold several cells.
//
//     scroller->start(cell, heroes.size(), 126, [this](EnhancedScrollerCellView &row) {
//         row.SetData(heroes, row.dataIndex);
//     });
#pragma once
#include "engine/ui/recycling_list.h"
#include <any>

// One cell. It shows an entry, or, past the end of the list, an empty one of the same type.
class CellView : public Component {
public:
    virtual void SetData(const std::any &) {}
    virtual void ClearData() {}
};

class EnhancedScrollerCellView final : public Component {
public:
    std::string cellIdentifier;
    int cellIndex = 0;                 // the row's number
    int dataIndex = 0;                 // the entry that its first cell shows
    bool active = false;               // it is in use
    bool isAddEvents = false;          // the window listens to its cells
    std::vector<Ref<CellView>> DataUI; // from left to right

    void SetInit(const Object &cell, int rowNum);
    template<class T> void SetData(const std::vector<T> &data, int startingIndex)
    {
        for (size_t i = 0; i < DataUI.size(); ++i) {
            const size_t index = size_t(startingIndex) + i;
            DataUI[i]->SetData(index < data.size() ? data[index] : T());
        }
    }
    void ClearData();
    CellView *GetCellView(int index) const; // none past the last one
    void SetName(const std::string &Name, int index, int rowNum);

    FIELDS(cellIdentifier, cellIndex, dataIndex, active, isAddEvents, DataUI)
};

// Stands on a scroll view, and uses the rows that were scrolled away again.
class CellScroller final : public Component {
public:
    int cellsPerRow = 1;
    int rowsPerView = 0; // a shorter list is filled up with empty cells

    using RowShown = std::function<void(EnhancedScrollerCellView &row)>;
    // `cellSize` is that along the way in which it scrolls. `shown` is called for a row that comes into view.
    void start(const Object &cell, int count, float cellSize, RowShown shown, std::string cellName = "Cell");
    void setCount(int count);        // keeps its place
    void refresh();                  // the rows that are seen
    CellView *cell(int index) const; // none while it is not seen

    std::string_view needs() const override { return "ScrollView"; }
    FIELDS(cellsPerRow, rowsPerView)

private:
    int rowsFor(int count) const { return std::max(rowsPerView, (count + cellsPerRow - 1) / cellsPerRow); }
    Ref<Object> makeRow(const Object &cell, float cellSize);

    Ref<Object> pattern;
    Ref<RecyclingList> list;
};
