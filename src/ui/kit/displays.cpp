#include "ui/kit/displays.h"
#include "data/clock/time_data_manager.h"
#include "engine/draw/painter.h"
#include "engine/tween/tween.h"
#include "engine/ui/ambience.h"
#include "engine/ui/gold_button.h"
#include "engine/ui/key_steering.h"
#include "engine/ui/layout.h"
#include "engine/world/animator.h"
#include "engine/world/figure.h"
#include "framework/text/times.h"
#include "framework/widgets/entrance.h"
#include "inventory/goods_look.h"
#include "ui/kit/kit.h"
#include "windows/views.h"

COMPONENT(Stars)
COMPONENT(FactLine)
COMPONENT(RollingNumber)
COMPONENT(ProgressBar)
COMPONENT(Cost)
COMPONENT(Countdown)
COMPONENT(OfferBanner)
COMPONENT(ModelStand)

static constexpr float ChangeSeconds = 0.4f; // of numbers and bars

// --- Stars

void Stars::show(int lit, int of)
{
    for (int i = 0; Object * star : object().children()) {
        star->setActive(i < std::max(lit, of));
        star->getOrAdd<LayoutElement>().preferred.x = rect().size().y;
        star->getOrAdd<Image>().setSprite(i++ < lit ? "mark-star" : "mark-no-star");
    }
}

void Stars::flyIn()
{
    for (Object *star : object().children())
        AnimatedEntrance::play(*star, 3, 0.2f * float(star->siblingIndex() + 1));
}

// --- Facts and numbers

void FactLine::show(const std::string &name, const ValueText &value)
{
    Name->set(name);
    set(value);
}

void FactLine::set(const ValueText &value)
{
    set(value, "");
}

void FactLine::set(const ValueText &value, const ValueText &next)
{
    Value->set(value.text);
    Next->set(next.text);
    Next->setVisible(!next.text.empty());
    Arrow->setActive(!next.text.empty());
}

void RollingNumber::set(int64_t number)
{
    count(isFirst ? number : shown_, number);
}

void RollingNumber::count(int64_t from, int64_t to)
{
    const auto stand = [=, this](float part) {
        shown_ = from + int64_t(double(to - from) * part);
        object().getOrAdd<Text>().set(shown_);
    };
    isFirst = false;
    Tween::kill(*this);
    stand(0);
    if (from != to)
        Tween::run(*this, ChangeSeconds, stand).realTime();
}

// --- Bars

void ProgressBar::show(int64_t value, int64_t of)
{
    showPart(of > 0 ? float(value) / float(of) : 0, of > 0 ? shortCount(value) + "/" + shortCount(of) : "");
}

void ProgressBar::showPart(float part, const std::string &words)
{
    numbers->set(words);
    Tween::kill(*fill);
    Tween::fillTo(*fill, clamp(part, 0, 1), ChangeSeconds).realTime();
}

void ProgressBar::placeMarks(const std::vector<int> &thresholds, int of)
{
    numbers->setVisible(thresholds.empty()); // the marks would cover them
    for (int i = 0; i < marks->count(); ++i) {
        auto &mark = marks->cell<RectTransform>(i);
        mark.setAnchor({float(thresholds[size_t(i)]) / float(std::max(of, 1)), 0.5f});
        mark.setAnchoredPosition({});
    }
}

// --- Costs

// The button that a price stands on; none where a pill lies between.
static Ref<Image> buttonBelow(const Cost &cost)
{
    const auto own = cost.get<Image>();
    const auto around = cost.object().getAbove<Button>();
    const auto face = own ? own : around ? around->get<Image>() : nullptr;
    return face && face->isButton() ? face : nullptr;
}

static bool isGold(const Ref<Image> &face)
{
    return face && face->sprite() == Sprite("button-main");
}

// A coin would be lost on a gold button: it lies in a shadow.
void Cost::paint(Painter &painter) const
{
    if (!icon->object().isActive() || !isGold(buttonBelow(*this)))
        return;
    const Rect sign = icon->rect().inParent();
    const float radius = sign.w * 0.3f;
    painter.box(
        {sign.center().x - radius, sign.center().y - radius, 2 * radius, 2 * radius},
        {.radius = radius, .fill = Color{0, 0, 0, 0}, .shadow = {Theme::Ink.withAlpha(0.75f), radius, {}}});
}

// A price that can't be paid is red and greys its button, which still answers: it says what is short.
static void showMeans(const Cost &cost, GoldButton::Means means)
{
    const bool isShort = means == GoldButton::Short;
    const Ref<Image> below = buttonBelow(cost);
    cost.amount->setColor(isShort ? Theme::Bad : isGold(below) ? Theme::Ink : Color{});
    if (below)
        below->setMaterial(isShort ? "grey" : "");
    const auto button = cost.object().getAbove<Button>();
    if (!button)
        return;
    const auto isRed = [](const Cost *each) { return each->amount->color() == Theme::Bad; };
    if (std::ranges::any_of(button->object().getAllBelow<Cost>(), isRed)) // a button may have two prices
        means = GoldButton::Short;
    button->object().getOrAdd<DearButton>().setEnabled(means != GoldButton::Free);
    setMeans(button->object(), means);
}

void Cost::show(int what, int howMany)
{
    item = what;
    count = howMany;
    icon->setSprite(GoodsLook::of(item).icon);
    icon->show();
    refresh();
}

void Cost::setReady(bool isReady) const
{
    ::setReady(object().getAbove<Button>()->object(), isReady);
}

void Cost::showOwned(int what)
{
    show(what, -1);
}

void Cost::showWords(const std::string &words, Sprite sign, bool isShort)
{
    item = 0;
    icon->setSprite(sign);
    icon->setVisible(bool(sign));
    amount->set(words);
    const bool isPrice = words.find_first_of("0123456789") != words.npos;
    showMeans(*this, isShort ? GoldButton::Short : isPrice ? GoldButton::Enough : GoldButton::Free);
}

void Cost::refresh()
{
    if (item == 0)
        return;
    const int owned = ItemsManager::Instances().GetItems(item);
    amount->set(count < 0 ? shortCount(owned) : toText(count));
    showMeans(*this, owned < count ? GoldButton::Short : GoldButton::Enough);
}

void Cost::shown()
{
    ItemsManager::onAddItems.listen(*this, [this] { refresh(); });
    refresh();
}

void Cost::hidden()
{
    ItemsManager::onAddItems.forget(*this);
}

// --- Time

void Countdown::runUntil(DateTime time)
{
    end = time;
    refresh();
}

void Countdown::runFor(int64_t seconds)
{
    runUntil(TimeDataManager::NowTime().addSeconds(seconds));
}

int64_t Countdown::refresh()
{
    const TimeSpan left(std::max<int64_t>(0, (end - TimeDataManager::NowTime()).total));
    const std::string time = timeText(left.total);
    object().getOrAdd<Text>().set(pattern.empty() ? time : text(pattern, time));
    return left.total;
}

void Countdown::frame()
{
    if (!end.isSet() || refresh() > 0)
        return;
    end = {};
    TimeDataManager::Instance().ClearDataOnUpdate(); // what is drawn anew at midnight shows the new day
    for (const Call &call : std::vector(onEnded))
        call(object());
}

// --- Banners and models

void OfferBanner::show(const std::string &title, const std::string &note, Sprite picture)
{
    Title->set(title);
    Note->set(note);
    Picture->setSprite(picture);
    Picture->setVisible(bool(picture));
}

void ModelStand::show(const Object *pattern)
{
    if (pattern)
        SetModel(*holder, pattern);
    else if (model())
        model()->destroyNow();
    for (Animator *animator : holder->getAllBelow<Animator>(true))
        animator->unscaled = true; // many windows stop the game's time
    if (get<Ambience>())           // a foe has a light of his own, and looks as he will in the fight
        for (Figure *figure : holder->getAllBelow<Figure>(true))
            figure->isFoe = true;
}

void ModelStand::play(const std::string &motion) const
{
    if (const Ref<Object> figure = model())
        figure->getOrAdd<Animator>().play(motion);
}

void ModelStand::feel(Mood mood) const
{
    for (Figure *figure : holder->getAllBelow<Figure>(true))
        if (figure->stance)
            figure->stance->mood = mood;
}

bool ModelStand::takes(Pointer::Kind kind) const
{
    return kind == Pointer::BeginDrag || kind == Pointer::Drag || kind == Pointer::EndDrag;
}

void ModelStand::pointer(Pointer::Kind kind, const Pointer &pointer)
{
    if (kind == Pointer::Drag)
        RotateModelParent(*holder, pointer);
}
