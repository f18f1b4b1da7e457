#pragma once
#include "engine/ui/widget.h"

class ScrollView;

// A list of any length in a scroll view, with a handful of rows that are used again and again. It stands on
// the scroll view's object; the rows come below the view's content.
class RecyclingList final : public Component {
public:
    // Shows an entry in a row. It is called when the row comes to stand for it, and by refresh().
    using Shows = std::function<void(Object &row, int index)>;

    void start(const Object &row, int count, Shows shows);
    int count() const { return count_; }
    void setCount(int count);              // keeps the place as far as it exists
    void refresh();                        // the rows that are seen
    Object *row(int index) const;          // none while it is not seen
    void reveal(int index);                // scrolls until it is the first one seen, as far as the end allows
    int firstRow() const { return first; } // of those that have a row
    int rowCount() const;
    float step() const;     // from one row to the next
    float scrolled() const; // how far the start of the content lies before the start of the view

    float spacing = 0;
    bool spacesLastRow = false; // the spacing follows it, too
    float rowLength = 0;        // 0: the row's own height, or width when the view scrolls sideways
    int mostRows = 0;           // 0: as many as the view needs

    std::string_view needs() const override { return "ScrollView"; }
    void lateFrame() override;
    FIELDS(spacing, rowLength)

private:
    void place(bool anew);

    Ref<ScrollView> view;
    Ref<Object> pattern;
    Shows shows;
    struct Row {
        Ref<Object> object;
        int index = -1;
    };
    std::vector<Row> rows;
    int count_ = 0, first = 0;
    float length = 0;
};
