/*
 * Tests two scrolling lists that show a long collection with few objects. One moves a handful of
 * single items along a list of tasks, the other lays out entries in rows of several cells. The
 * fixture provides a view 100 high with its content and an item pattern 25 high; each test adds
 * its own item type to the pattern, because the lists fill their items through that type. The
 * tests scroll, jump or change the data and then read what the items hold.
 */
#include "engine/ui/canvas.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/selectable.h"
#include "framework/spare/cell_rows.h"
#include "framework/spare/super_scroll_view.h"
#include "support/pass.h"
#include <gtest/gtest.h>

namespace {

struct Task {
    std::string title;
};

struct TaskItem final : ItemMgr {
    std::string shows;
    void UpdateInfo(const std::any &task, int index) override
    {
        // The cast yields a reference, so the task is not copied. It throws if the list passes on
        // something other than a Task.
        shows = std::to_string(index) + std::any_cast<const Task &>(task).title;
    }
};

struct HeroCell final : CellView {
    // -1 marks a cell that was cleared and then given nothing, which keeps it apart from the 0
    // that a cell past the end receives.
    int hero = -1;
    void SetData(const std::any &entry) override { hero = std::any_cast<int>(entry); }
    void ClearData() override { hero = -1; }
};

class Lists : public testing::Test {
protected:
    Object &window = Object::make("Window");
    Object &view = Object::make("View", &window);
    Object &pattern = Object::makePattern("Item");

    Lists()
    {
        window.add<Canvas>();
        auto &scroll = view.add<ScrollView>();
        scroll.rect().setSize({100, 100});
        Object &content = Object::make("Content", &view);
        scroll.content = content.add<RectTransform>();
        // Pivot and anchors at the top centre hold the content's upper edge to that of the view,
        // so a longer list grows downwards.
        scroll.content->setPivot({0.5f, 1});
        scroll.content->setAnchors({0.5f, 1}, {0.5f, 1});
        scroll.content->setAnchoredPosition({0, 0});
        pattern.add<RectTransform>().setSize({100, 25});
    }
    ~Lists() override { window.destroyNow(); }

    // What can be read from the top down.
    std::string read() const
    {
        std::map<float, std::string> byHeight;
        // The map sorts by the negated height, which puts the topmost item first. Two items at the
        // same height would overwrite each other and one would be absent from the result.
        for (const TaskItem *item : view.getAllBelow<TaskItem>())
            byHeight[-item->object().position().y] = item->shows;
        std::string all;
        for (const auto &[height, shows] : byHeight)
            all += shows + " ";
        return all;
    }
};

} // namespace

TEST_F(Lists, aFewItemsShowALongList)
{
    pattern.add<TaskItem>();
    auto &list = view.add<SuperScrollView>();
    auto &back = Object::make("Back", &window).add<Button>(),
         &next = Object::make("Next", &window).add<Button>();
    list.lastBtn = back, list.nextBtn = next;
    list.btnHideMode = BtnHideMode::Active;
    std::vector<Task> tasks;
    for (const char title : std::string("abcdefghij"))
        tasks.push_back({std::string(1, title)});
    std::vector<int> lastIndexes;
    list.SetScroller(&pattern, tasks, [&](int last) { lastIndexes.push_back(last); });
    // An item of 25 and a gap of 5 take 30, so a view of 100 touches four items, and a fifth
    // stands ready below.
    EXPECT_EQ(read(), "0a 1b 2c 3d 4e ");
    EXPECT_FALSE(back.object().isActive());
    EXPECT_TRUE(next.object().isActive());

    pass(0.05f);
    next.click();
    // The step to the next item takes some time, so the index is read only after a pass.
    pass(0.2f);
    EXPECT_EQ(list.LastShowIndex(), 1);
    EXPECT_EQ(read(), "1b 2c 3d 4e 5f ");
    EXPECT_TRUE(back.object().isActive());
    EXPECT_EQ(lastIndexes, (std::vector{4, 5}));

    // 100 is far beyond the ten tasks and must end at the last five. The callback still reports 6,
    // 7, 8 and 9 one by one, without a gap.
    list.JumpToIndex(100);
    pass(0.05f);
    EXPECT_TRUE(list.CantScrollNext());
    EXPECT_FALSE(next.object().isActive());
    EXPECT_EQ(read(), "5f 6g 7h 8i 9j ");
    EXPECT_EQ(lastIndexes, (std::vector{4, 5, 6, 7, 8, 9}));
    EXPECT_EQ(view.get<ScrollView>()->content->size().y, 10 * (25 + 5));

    tasks.resize(2); // a player who got the other rewards
    // Without a pattern the list goes on using the earlier one. It stood at the end of ten
    // entries, so it has to return to the start and drop the items that no longer have a task.
    list.SetScroller(nullptr, tasks);
    pass(0.1f);
    EXPECT_EQ(read(), "0a 1b ");
    EXPECT_EQ(list.LastShowIndex(), 0);
}

TEST_F(Lists, rowsOfCellsStartAtTheirFirstEntry)
{
    pattern.add<HeroCell>();
    auto &scroller = view.add<CellScroller>();
    scroller.cellsPerRow = 4;
    std::vector<int> heroes{10, 11, 12, 13, 14, 15, 16, 17, 18, 19};
    scroller.start(pattern, int(heroes.size()), 40, [&](EnhancedScrollerCellView &row) {
        // The row is emptied before it is filled, since it may still hold other entries. The data
        // is captured by reference, so a later change shows up after a refresh without a new
        // start.
        row.ClearData();
        row.SetData(heroes, row.dataIndex);
    });
    // Use this only for cells that exist: the scroller returns null for others, and the result is
    // used unchecked.
    const auto heroOf = [&](int index) { return static_cast<HeroCell *>(scroller.cell(index))->hero; };
    EXPECT_EQ(heroOf(0), 10);
    EXPECT_EQ(heroOf(9), 19);
    EXPECT_EQ(heroOf(10), 0); // past the end
    EXPECT_EQ(scroller.cell(9)->name(), "Cell9");
    // Ten entries at four per row need three rows, which gives cells 0 to 11. Cell 9 is the second
    // in the row that starts at entry 2 * 4 = 8.
    EXPECT_EQ(scroller.cell(12), nullptr);
    heroes[9] = 20;
    scroller.refresh();
    EXPECT_EQ(heroOf(9), 20);
    scroller.rowsPerView = 4;
    // One entry needs one row, but four rows per view are to be filled, so cell 12 exists as the
    // first of the fourth row.
    scroller.setCount(1);
    EXPECT_EQ(heroOf(12), 0); // a row of empty cells
}
