/*
 * Drives a recycling list inside a scroll view, with two page buttons and a callback for the last
 * row. SetScroller() makes the list, called from outside or by firstFrame() when a prefab is
 * already set; with the same prefab again it only changes the count and refreshes. Rows are filled
 * through update(), which hands index and entry to the item's ItemMgr. In each late frame, and
 * after a set-up or jump, follow() brings buttons and indices in line with the list.
 */
#include "framework/spare/super_scroll_view.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/selectable.h"

COMPONENT(ItemMgr)
COMPONENT(SuperScrollView)

void SuperScrollView::SetScroller(const Object *item, int count, IndexChange onChange,
                                  std::function<void()> refresh)
{
    // Must be asked before itemPrefab is replaced, or a new prefab would pass for the old one.
    const bool isNew = !list || (item && itemPrefab != item);
    if (item)
        itemPrefab = item;
    auto view = get<ScrollView>();
    if (!itemPrefab || !view || !view->content)
        return;
    // Set before the rows are filled, because update() hands it to the items.
    refreshAction = std::move(refresh);
    datasNum = count;
    if (isNew) {
        makeItems(view->content->object());
    } else {
        list->setCount(count);
        list->refresh();
    }
    // A view of 500 with a step of 120 gives 5 + 1 = 6 rows. A number set beforehand is kept.
    if (maxItemCount < 1)
        maxItemCount = int(std::ceil(viewLength() / list->step())) + 1;
    lastIndex = std::max(0, list->rowCount() - 1);
    if (onChange) {
        onLastIndexChange = onChange;
        onChange(lastIndex);
    }
    follow();
}

void SuperScrollView::makeItems(const Object &content)
{
    for (Object *sample : content.children())
        sample->setActive(false);
    list = object().getOrAdd<RecyclingList>();
    list->spacing = rowOrLineSpacing;
    list->spacesLastRow = true;
    list->mostRows = maxItemCount;
    list->start(*itemPrefab, datasNum, [this](Object &item, int index) { update(item, index); });
}

void SuperScrollView::update(Object &item, int index)
{
    item.setName(std::to_string(index));
    const Ref<ItemMgr> shows = item.get<ItemMgr>();
    if (!shows)
        return;
    shows->SetRefreshAction(refreshAction);
    shows->UpdateInfo(index);
    // The count may be larger than dataList; such rows get their index alone.
    if (index >= int(dataList.size()))
        return;
    const std::any entry = dataList[size_t(index)]; // a copy: the item may ask for other entries
    shows->UpdateInfo(entry);
    shows->UpdateInfo(entry, index);
}

// --- Where it stands

int SuperScrollView::LastShowIndex() const
{
    return list ? std::max(0, int(std::nearbyint(list->scrolled() / list->step()))) : 0;
}

int SuperScrollView::NextShowIndex() const
{
    // With 20 entries, 6 rows and a first index of 4 this is 4 + 6 - 3 = 7, and at most 19.
    return std::min(datasNum - 1, LastShowIndex() + maxItemCount - 3);
}

float SuperScrollView::viewLength() const
{
    const auto &view = *get<ScrollView>();
    return view.isLevel() ? view.rect().size().x : view.rect().size().y;
}

bool SuperScrollView::CantScrollNext() const
{
    // Leaves out the gap after the last row and allows 1 for rounding: 10 rows with a step of 110,
    // a gap of 10 and a view of 400 count as at the end beyond 689.
    return !list || list->scrolled() + viewLength() > float(datasNum) * list->step() - rowOrLineSpacing - 1;
}

void SuperScrollView::JumpToIndex(int index)
{
    if (!list)
        return;
    // A page turn still running would go on moving the content after the jump.
    flop.kill();
    list->reveal(std::clamp(index, 0, std::max(0, datasNum - maxItemCount + 2)));
    follow();
}

void SuperScrollView::FlopPage(bool isNext)
{
    const auto view = get<ScrollView>();
    if (!list || !view)
        return;
    const float step = list->step(), now = list->scrolled();
    // Aims at a whole row, so that a list left between two lines up again: at 290 with a step of
    // 100, next goes to 400, which makes this 110.
    const float by = (std::nearbyint(now / step) + (isNext ? 1 : -1)) * step - now;
    Object &content = view->content->object();
    flop.kill();
    // Scrolling on lowers x in a level view but raises y in an upright one, hence the opposite
    // signs.
    flop = view->isLevel() ? Tween::moveToX(content, content.localPosition().x - by, 0.1f)
                           : Tween::moveToY(content, content.localPosition().y + by, 0.1f);
}

// --- What follows from it

static void setUsable(const Ref<Button> &button, BtnHideMode mode, bool usable)
{
    if (!button)
        return;
    if (mode == BtnHideMode::Active)
        button->setVisible(usable);
    else
        button->setInteractable(usable);
}

void SuperScrollView::follow()
{
    setUsable(lastBtn, btnHideMode, !CantScrollLast());
    setUsable(nextBtn, btnHideMode, !CantScrollNext());
    firstIndex = list->firstRow();
    // Who listens hears of every entry on the way, and may set the list up anew meanwhile.
    const auto last = [this] { return std::max(0, list->firstRow() + list->rowCount() - 1); };
    // Asks last() anew in each round; going from 5 to 8 tells 6, 7 and 8.
    while (lastIndex != last()) {
        lastIndex += lastIndex < last() ? 1 : -1;
        // A copy, since the callback may replace itself through SetScroller() while it runs.
        if (const IndexChange tell = onLastIndexChange)
            tell(lastIndex);
    }
}

void SuperScrollView::firstFrame()
{
    if (nextBtn)
        nextBtn->clicked.listen(*this, [this] { FlopPage(true); });
    if (lastBtn)
        lastBtn->clicked.listen(*this, [this] { FlopPage(false); });
    if (!list) { // nothing to scroll yet
        setUsable(lastBtn, btnHideMode, false);
        setUsable(nextBtn, btnHideMode, false);
    }
    if (itemPrefab && !list)
        SetScroller(nullptr, datasNum);
}

void SuperScrollView::lateFrame()
{
    if (list)
        follow();
}
