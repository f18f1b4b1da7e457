#include "engine/ui/input_field.h"
#include "engine/draw/painter.h"
#include "engine/text/utf8.h"
#include "engine/ui/event_system.h"
#include "engine/ui/key_steering.h"
#include "engine/ui/text.h"
#include <algorithm>
COMPONENT(InputField)

// Marks the field that its window is there for: it needs no click, and enter in it presses the window's
// button.
class MainField final : public Component {
public:
    void created() override { get<InputField>()->entered.listen(*this, KeySteering::submit); }
    void shown() override
    {
        EventSystem::select(&object());
        get<InputField>()->startTyping();
    }
};
COMPONENT(MainField)

static size_t charactersBefore(std::string_view text, size_t bytes)
{
    return countCodePoints(text.substr(0, bytes));
}

// Line breaks and other control characters have no place in a line.
static std::string allowed(std::string text, bool digits, size_t most)
{
    std::erase_if(
        text, [&](char c) { return (c >= 0 && c < ' ') || c == 0x7F || (digits && (c < '0' || c > '9')); });
    return countCodePoints(text) > most ? toUtf8(toCodePoints(text).substr(0, most)) : text;
}

void InputField::set(std::string text)
{
    const bool isWithin = typing && caret < text_.size(); // who types at the end stays there
    put(std::move(text), isWithin ? caret : std::string::npos);
}

void InputField::put(std::string text, size_t caretThen)
{
    text = allowed(std::move(text), digits_, limit_ > 0 ? size_t(limit_) : text.npos);
    if (text_ == text)
        return;
    text_ = std::move(text);
    complain("");
    caret = std::min(caretThen, text_.size());
    refresh();
    changed(text_);
}

// Nothing, where the template has no room for it.
void InputField::complain(const std::string &words)
{
    if (!fault)
        return;
    fault->set(words);
    fault->setVisible(!words.empty());
}

std::vector<size_t> InputField::edges() const
{
    std::vector<size_t> edges{0};
    for (size_t at = 0; at < text_.size(); edges.push_back(at))
        if (const size_t whole = wholeAt ? wholeAt(std::string_view(text_).substr(at)) : 0)
            at += whole;
        else
            nextCodePoint(text_, at);
    return edges;
}

void InputField::refresh()
{
    Widget::changed();
    const std::vector<size_t> all = edges();
    caret = *std::ranges::lower_bound(all, caret); // code may have changed the text around it
    if (label)
        showPart();
    if (placeholder)
        placeholder->setVisible(text_.empty());
}

// As much of the line as has room, with the caret in it.
void InputField::showPart()
{
    label->setRich(false);
    label->setWrap(lines_);
    if (lines_) {
        first = 0;
        return label->set(text_);
    }
    const auto visible = [this](size_t from, size_t to) {
        const std::string part = text_.substr(from, to - from);
        return secret_ ? toUtf8(std::u32string(countCodePoints(part), U'\u2022')) : part;
    };
    const TextLayout line(visible(0, text_.size()), {}, label->style());
    const auto pen = [&](size_t at) { return line.characters()[charactersBefore(text_, at)].pen().x; };
    const float room = label->rect().size().x;
    const auto fits = [&](size_t from, size_t to) { return pen(to) - pen(from) <= room; };

    const std::vector<size_t> all = edges();
    auto from = std::ranges::lower_bound(all, std::min(first, caret));
    auto to = std::ranges::lower_bound(all, caret);
    while (from < to && !fits(*from, *to))
        ++from;
    while (from > all.begin() && fits(from[-1], text_.size()))
        --from;
    while (to + 1 < all.end() && fits(*from, to[1]))
        ++to;
    first = *from;
    label->set(visible(first, *to));
}

void InputField::startTyping()
{
    if (std::exchange(typing, true))
        return;
    caret = text_.size();
    refresh();
}

void InputField::endTyping()
{
    if (!std::exchange(typing, false))
        return;
    refresh();
    const Ref<InputField> self = *this;
    const std::string said = text_;
    for (const Call &call : std::vector(onEnded))
        call(object(), said);
    if (self)
        ended(said);
}

void InputField::type(std::string_view characters)
{
    // What finds no room is left out, not what stands there already.
    const size_t room = limit_ > 0 ? size_t(std::max(0, limit_ - int(countCodePoints(text_)))) : text_.npos;
    const std::string added = allowed(std::string(characters), digits_, room);
    std::string next = text_;
    next.insert(caret, added);
    put(std::move(next), caret + added.size());
}

bool InputField::key(Key key)
{
    const std::vector<size_t> all = edges();
    const auto at = std::ranges::lower_bound(all, caret);
    const size_t before = at == all.begin() ? caret : at[-1], behind = at + 1 == all.end() ? caret : at[1];
    const auto erase = [this](size_t from, size_t to) {
        std::string next = text_;
        next.erase(from, to - from);
        put(std::move(next), from);
    };
    switch (key) {
    case Key::Backspace:
        erase(before, caret);
        break;
    case Key::Delete:
        erase(caret, behind);
        break;
    case Key::Left:
        caret = before;
        break;
    case Key::Right:
        caret = behind;
        break;
    case Key::Home:
        caret = 0;
        break;
    case Key::End:
        caret = text_.size();
        break;
    case Key::Enter: {
        const Ref<InputField> self = *this;
        endTyping();
        if (self)
            entered();
        return true;
    }
    case Key::Back: { // with nothing typed to lose, the window may go too
        const bool holdsText = !text_.empty();
        endTyping();
        return holdsText;
    }
    case Key::Space: // comes as a text too
        return true;
    default:
        return false;
    }
    refresh();
    return true;
}

void InputField::created()
{
    caret = text_.size();
    refresh();
}

void InputField::hidden()
{
    Selectable::hidden();
    complain("");
    endTyping();
}

void InputField::pointer(Pointer::Kind kind, const Pointer &pointer)
{
    Selectable::pointer(kind, pointer);
    if (kind == Pointer::Click && answers())
        startTyping();
    if (kind == Pointer::Deselect)
        endTyping();
}

void InputField::paintOver(Painter &painter) const
{
    Selectable::paintOver(painter);
    if (!typing || !label)
        return;
    const TextLayout &layout = label->layout();
    const size_t index = std::min(charactersBefore(text_, caret) - charactersBefore(text_, first),
                                  layout.characters().size() - 1);
    const Vec2 offset = label->rect().inParent().center() - label->rect().rect().center();
    const Vec2 pen = layout.characters()[index].pen() + offset;
    const float height = layout.fontSize();
    painter.line({pen.x, pen.y - height * 0.25f}, {pen.x, pen.y + height * 0.85f}, 2, Theme::Gold);
}
