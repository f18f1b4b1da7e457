#include "engine/ui/recycling_list.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"
#include <algorithm>
COMPONENT(RecyclingList)

float RecyclingList::step() const
{
    return std::max(1.f, length + spacing);
}

void RecyclingList::start(const Object &row, int count, Shows show)
{
    view = get<ScrollView>();
    if (!view || !view->content)
        return;
    for (const Row &old : rows)
        if (old.object)
            old.object->destroyNow();
    rows.clear();
    if (auto layout = view->content->get<LayoutGroup>())
        layout->setEnabled(false); // the list places its rows itself
    pattern = row;
    shows = std::move(show);
    const auto shape = row.get<RectTransform>();
    const Vec2 size = shape ? shape->size() : Vec2{100, 100};
    length = rowLength > 0 ? rowLength : view->isLevel() ? size.x : size.y;
    setCount(count);
}

void RecyclingList::setCount(int count)
{
    count_ = std::max(0, count);
    if (!view)
        return;
    const float all = std::max(0.f, float(count_) * step() - (spacesLastRow ? 0 : spacing));
    RectTransform &content = *view->content;
    // The content keeps its start where it is.
    const Vec2 grown = view->isLevel() ? Vec2{all - content.size().x, 0} : Vec2{0, all - content.size().y};
    const Vec2 pivot = view->isLevel() ? Vec2{content.pivot().x, 0} : Vec2{0, content.pivot().y - 1};
    content.setSize(content.size() + grown);
    content.object().setLocalPosition(content.object().localPosition() + grown * pivot);
    place(false);
}

int RecyclingList::rowCount() const
{
    return int(std::count_if(rows.begin(), rows.end(), [](const Row &row) { return row.index >= 0; }));
}

float RecyclingList::scrolled() const
{
    const Rect lies = view->content->inParent(), seen = view->rect().rect();
    const Object *parent = view->content->object().parent();
    if (parent == &object())
        return view->isLevel() ? seen.x - lies.x : lies.top() - seen.top();
    const Rect outside = view->content->onCanvas(), window = view->rect().onCanvas();
    return view->isLevel() ? window.x - outside.x : outside.top() - window.top();
}

// Entry i is shown by row i % rows. So when the list scrolls by one entry, only one row changes.
void RecyclingList::place(bool anew)
{
    const Rect seen = view->rect().rect();
    const int needed = int(std::ceil((view->isLevel() ? seen.w : seen.h) / step())) + 1;
    const int room = mostRows > 0 ? mostRows : needed;
    const int most = std::min(room, count_);
    first = std::clamp(int(std::floor(scrolled() / step())), 0, std::max(0, count_ - most));
    while (int(rows.size()) < most) {
        Object &made = pattern->copy(&view->content->object());
        rows.push_back({made, -1});
    }
    const Rect area = view->content->rect();
    const int size = int(rows.size());
    for (int i = 0; i < size; ++i) {
        Row &row = rows[size_t(i)];
        if (!row.object)
            continue;
        const int index = first + (i - first % size + size) % size;
        if (index >= first + most) {
            row.index = -1;
            row.object->setActive(false);
            continue;
        }
        if (row.index == index && !anew)
            continue;
        row.index = index;
        auto &rect = row.object->getOrAdd<RectTransform>();
        const float at = float(index) * step();
        const Vec2 own = rect.size();
        rect.setInParent(view->isLevel()
                             ? Rect{area.x + at, area.center().y - own.y / 2, length, own.y}
                             : Rect{area.center().x - own.x / 2, area.top() - at - length, own.x, length});
        row.object->setActive(true);
        if (shows)
            shows(*row.object, index);
    }
}

void RecyclingList::refresh()
{
    if (view)
        place(true);
}

Object *RecyclingList::row(int index) const
{
    for (const Row &row : rows)
        if (row.index == index && row.object)
            return row.object.get();
    return nullptr;
}

void RecyclingList::reveal(int index)
{
    if (!view)
        return;
    const float by = float(std::clamp(index, 0, std::max(0, count_ - 1))) * step() - scrolled();
    view->scrollBy(view->isLevel() ? Vec2{-by, 0} : Vec2{0, by});
    place(false);
}

void RecyclingList::lateFrame()
{
    if (view && view->content)
        place(false);
}
