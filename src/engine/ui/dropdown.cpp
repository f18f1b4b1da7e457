#include "engine/ui/dropdown.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"
#include <algorithm>
COMPONENT(Dropdown)

static constexpr float RowHeight = 46, MostRows = 6, Gap = 6, Edge = 12;

int Dropdown::existing(int value) const
{
    return std::clamp(value, 0, std::max(0, int(options_.size()) - 1));
}

void Dropdown::setOptions(std::vector<std::string> options)
{
    close();
    options_ = std::move(options);
    value_ = existing(value_);
    refresh();
}

void Dropdown::set(int value)
{
    value = existing(value);
    if (value == value_)
        return;
    value_ = value;
    refresh();
    const Ref<Dropdown> self = *this;
    for (const Call &call : std::vector(onChanged))
        call(object(), value);
    if (self)
        changed(value);
}

void Dropdown::refresh()
{
    Widget::changed();
    if (label)
        label->set(options_.empty() ? "" : options_[size_t(value_)]);
}

void Dropdown::created()
{
    value_ = existing(value_);
    refresh();
}

void Dropdown::hidden()
{
    Selectable::hidden();
    close();
}

void Dropdown::pointer(Pointer::Kind kind, const Pointer &pointer)
{
    Selectable::pointer(kind, pointer);
    if (kind == Pointer::Click && answers())
        submit();
}

static Ref<Dropdown> opened;

bool Dropdown::closeOpen()
{
    if (!opened || !opened->isOpen())
        return false;
    opened->close();
    return true;
}

void Dropdown::close()
{
    if (list)
        list->destroy();
    list = nullptr;
}

// A veil over everything takes the tap that closes the list; the list hangs below the control, or above it
// when there is no room.
void Dropdown::open()
{
    const auto canvas = object().getAbove<Canvas>();
    if (list || options_.empty() || !canvas)
        return;
    const Canvas *outermost = canvas;
    while (!outermost->isOutermost())
        outermost = outermost->object().parent()->getAbove<Canvas>();
    Object &veil = Object::make("Dropdown List", &outermost->object());
    list = veil;
    opened = *this;
    veil.add<RectTransform>().stretch();
    veil.add<Canvas>().setSortingOrder(canvas->sortingOrder() + 1000);
    veil.add<PointerEvents>().click.listen(*this, [this](const Pointer &) { close(); });

    const Rect own = rect().onCanvas(), room = veil.get<RectTransform>()->onCanvas();
    const float rowsSeen = std::min(float(options_.size()), MostRows);
    const float height = rowsSeen * (RowHeight + Gap) - Gap + 2 * Edge;
    const bool below = own.y - height > room.y;
    Object &box = Object::make("List", &veil), &inside = Object::make("View", &box);
    auto &frame = box.add<RectTransform>();
    frame.setInParent({own.x, below ? own.y - height - 4 : own.top() + 4, own.w, height});
    box.add<Image>().setSprite("window");
    const Rect seen{frame.rect().x + Edge, frame.rect().y + Edge, own.w - 2 * Edge, height - 2 * Edge};
    inside.add<RectTransform>().setInParent(seen);
    auto &view = inside.add<ScrollView>();
    Object &content = Object::make("Content", &inside);
    auto &rows = content.add<RectTransform>();
    rows.setPivot({0.5f, 1});
    rows.setInParent({-seen.w / 2, seen.h / 2 - 1, seen.w, 1});
    view.content = rows;
    auto &column = content.add<VerticalLayout>();
    column.spacing = {Gap, Gap};
    column.fitHeight = column.expandWidth = true;
    for (int i = 0; i < int(options_.size()); ++i) {
        Object &row = Object::make(std::to_string(i), &content);
        row.add<LayoutElement>().preferred = {0, RowHeight};
        row.add<RectTransform>().setSize({seen.w, RowHeight});
        row.add<Image>().setSprite(i == value_ ? "button-main" : "button");
        row.add<Button>().clicked.listen(*this, [this, i] {
            close();
            set(i);
        });
        Object &words = Object::make("Text", &row);
        words.add<RectTransform>().stretch();
        auto &text = words.add<Text>();
        text.setAlign(TextAlign::MiddleCenter);
        text.set(options_[size_t(i)]);
        const auto kind = i == value_ ? Theme::ButtonKind::Main : Theme::ButtonKind::Plain;
        text.setColor(Theme::buttonText(Theme::ButtonState::Idle, kind));
    }
    column.layOut();
    view.reveal(*content.child(value_)->get<RectTransform>());
}
