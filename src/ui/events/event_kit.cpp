/*
 * Supplies what event pages share: redrawing on changes, cards with one of four feet, and wheels
 * that are painted and turned. While shown, a page listens to two signals, and either calls its
 * refresh(), which fills cards and wheels anew. A card needs show() first and then a method that
 * chooses its foot through showFoot(). A wheel is filled and arranged before its needle turns or a
 * cell is marked. Cells, marks and sectors are all measured in turns from the top, so they agree.
 */
#include "ui/events/event_kit.h"
#include "engine/draw/scenery.h"
#include "engine/ui/ambience.h"
#include "engine/ui/gold_button.h"
#include "engine/ui/rect_transform.h"
#include "features/events/festival.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "inventory/gifts/gift_odds.h"
#include "inventory/goods_look.h"
#include "inventory/pay.h"
#include "inventory/window_pages.h"
#include "ui/kit/kit.h"
#include "ui/kit/road.h"
#include "windows/ui_manager_base.h"
#include <cmath>
#include <numbers>
#include <ranges>

COMPONENT(EventCard)
COMPONENT(BoxRing)
COMPONENT(PrizeWheel)
COMPONENT(WheelNeedle)
COMPONENT(WheelHub)

// --- Pages

void EventPage::shown()
{
    // Listening ends in hidden(), so a hidden page is not redrawn. The direct refresh() draws the
    // first state without waiting for a signal. An override has to call the base method.
    events::onChange.listen(*this, [this] { refresh(); });
    ItemsManager::onAddItems.listen(*this, [this] { refresh(); });
    refresh();
}

void EventPage::hidden()
{
    events::onChange.forget(*this);
    ItemsManager::onAddItems.forget(*this);
}

void EventPage::countDown(Countdown &countdown, DateTime next, bool isAwaited)
{
    // The comparison is strict: a time that falls exactly on the festival's end is hidden too.
    countdown.object().setActive(isAwaited && next < events::Festivals::endTime);
    countdown.runUntil(next);
}

bool EventPage::mayTest()
{
    return HubState::AllowTestButton;
}

void EventPage::showOdds(int id)
{
    RateShowPage::curId = id;
    UIManagerBase::Instances->OpenPanel(PanelName::RateShow_Window);
}

void EventPage::showProbability(int id)
{
    MDebug::LogError("显示概率");
    showOdds(id);
}

std::vector<int> finestOf(OddsTable bag)
{
    const auto quality = [](const OddsTable::Prize &prize) { return GoodsLook::of(prize.id).quality; };
    // bag is a copy, so the caller's table keeps its order. Equals stay as they were: qualities 3,
    // 5, 4, 5 give the second, fourth and third prize. A table with fewer than three gives them
    // all.
    std::ranges::stable_sort(bag.prizes, std::greater(), quality);
    std::vector<int> ids;
    for (const OddsTable::Prize &prize : bag.prizes | std::views::take(3))
        ids.push_back(prize.id);
    return ids;
}

// --- Cards

void EventCard::show(const std::string &title, const events::Goods &all, const std::string &about)
{
    heading->set(title);
    wares->showGoods(all);
    note->set(about);
    note->object().setActive(!about.empty());
}

void EventCard::showFoot(Foot which, const std::string &words)
{
    // On a brief card the heading gives way to an action and becomes the tag of the first cell;
    // any other foot clears that tag. So show() must have run before, with at least one item.
    if (isBrief) {
        heading->setVisible(which == Done || (which == Waiting && words.empty()));
        wares->cell<ItemCell>(0).setTag(which == Action ? heading->text() : "");
    }
    Road::mark(object(), which == Action ? Road::Due : which == Done ? Road::Past : Road::Ahead);
    // The value of Foot selects the page, so the enum and the pages must keep the same order.
    foot->show(which);
    shine->setActive(which == Action);
}

void EventCard::showClaim(bool isReached, bool isClaimed, const std::string &whileOpen)
{
    // Claimed is tested first, or a prize that is both reached and collected would be offered
    // again.
    isClaimed   ? showDone(text("events_done"))
    : isReached ? showAction(text("kit_collect"))
                : showWaiting(whileOpen);
}

void EventCard::showPrice(int item, int count, bool isBest)
{
    showFoot(Price, "");
    // showFoot() has just turned the shine off for a price, so this must come after it.
    shine->setActive(isBest);
    const auto button = price->object().getAbove<Button>();
    // The best ware keeps its shine when it cannot be paid for, but gets the plain button.
    if (!button->get<GoldButton>()) // which sees to it itself
        button->get<Image>()->setSprite(isBest && canPay({{item, count}}) ? "button-main" : "button");
    price->show(item, count);
}

void EventCard::showSoldOut(const std::string &words)
{
    showFoot(Price, words);
    price->object().getAbove<Button>()->get<Image>()->setSprite("button"); // the best had a golden one
    price->showWords(words);
}

void EventCard::showAction(const std::string &words)
{
    showFoot(Action, words);
    action->object().parent()->get<GoldButton>()->means = GoldButton::Free;
    action->set(words);
}

void EventCard::showWaiting(const std::string &words)
{
    showFoot(Waiting, words);
    waiting->set(words);
}

void EventCard::showDone(const std::string &words)
{
    showFoot(Done, words);
    done->set(words);
}

// --- Draws

void markPrize(CellList &prizes, int cell)
{
    // Every cell is set, which also takes the mark off the previous one.
    for (int i = 0; i < prizes.count(); ++i) {
        prizes.cell<ItemCell>(i).setChosen(i == cell);
        prizes.cell<Object>(i).setLocalScale(i == cell ? Vec3{1.12f, 1.12f, 1} : Vec3{1, 1, 1});
    }
}

void BoxRing::arrange(const Children &children, Vec2 area, std::vector<Rect> &places) const
{
    // A ring of c columns and r rows has 2c + 2r - 4 places; this solves for r and rounds up. 14
    // boxes in 5 columns need 15 / 2 - 5 + 2 = 4 rows.
    const int count = int(children.size()), rows = std::max(2, (count + 1) / 2 - columns + 2);
    const Vec2 step{area.x / float(columns), area.y / float(rows)};
    const int right = columns - 1, bottom = rows - 1; // of the grid on whose edge they stand
    for (int i = 0; i < count; ++i) {
        // Until then the path runs right and down, afterwards left and up. In a ring of 5 by 4,
        // box 4 is the upper right corner, 7 the lower right, 11 the lower left, and 13 ends just
        // below box 0.
        const int around = i - right - bottom; // beyond the lower right corner
        const int column = around < 0 ? std::min(i, right) : std::max(right - around, 0);
        const int row = around < 0 ? std::max(i - right, 0) : std::min(bottom, bottom + right - around);
        const Vec2 size = children[size_t(i)]->size();
        places[size_t(i)] = {(float(column) + 0.5f) * step.x - size.x / 2,
                             (float(row) + 0.5f) * step.y - size.y / 2, size.x, size.y};
    }
}

// --- Wheels

static Vec2 onWheel(float turns, float radius)
{
    // A quarter turn gives {-radius, 0}, on the left, which is also where a needle turned by 90
    // degrees points.
    const float angle = turns * 2 * std::numbers::pi_v<float>;
    return {-std::sin(angle) * radius, std::cos(angle) * radius};
}

void PrizeWheel::arrange()
{
    for (int i = 0; i < cells->count(); ++i)
        cells->cell<RectTransform>(i).setAnchoredPosition(
            onWheel((float(i) + 0.5f) / float(cells->count()), rect().size().x / 2 * reach));
}

void PrizeWheel::mark(int cell)
{
    markPrize(*cells, cell);
    if (cell >= 0)
        needle->setLocalRotation(Quat::euler({0, 0, 360 * (float(cell) + 0.5f) / float(cells->count())}));
}

void PrizeWheel::turnNeedle(float degrees, float seconds, std::function<void()> stopped)
{
    // Starting from zero makes degrees the final angle, and FastBeyond360 keeps the full turns in
    // it.
    needle->setLocalRotation({});
    turning = Tween::rotateTo(*needle, {0, 0, degrees}, seconds, RotateMode::FastBeyond360);
    turning.ease(Ease::OutCubic).realTime().onEnd(std::move(stopped));
}

void PrizeWheel::hidden()
{
    turning.kill();
    Graphic::hidden();
}

// A disc in the light from above.
static void paintKnob(Painter &painter, float radius, const Gradient &fill, Shadow shadow = {})
{
    painter.box({-radius, -radius, 2 * radius, 2 * radius},
                {.radius = radius, .fill = fill, .rim = {}, .shadow = shadow});
}

constexpr Gradient brass{Color::hex(0xFFE9A6), Color::hex(0xB5761F)};
constexpr Color night = Color::hex(0x1B1236);

void PrizeWheel::paint(Painter &painter) const
{
    constexpr Gradient worn{brass.bottom, brass.top};
    const float radius = rect().size().x / 2, face = radius - 17;
    paintKnob(painter, radius, brass, {night.withAlpha(0.7f), 14, {0, -8}});
    paintKnob(painter, face + 3, worn);

    // The sectors are brighter outside, where the prizes lie. What is below them may shine through at their
    // seams.
    const int sectors = cells ? cells->count() : 0;
    const Color accent = Ambience::around(object()).accent;
    const Color bright[] = {Theme::mix(accent, {}, 0.16f), Theme::mix(accent, night, 0.62f)};
    paintKnob(painter, face - 1, {bright[1], bright[1]});
    std::vector<PaintVertex> corners;
    constexpr int steps = 12; // of a sector's edge
    for (int i = 0; i < sectors * steps; ++i) {
        // Twelve narrow triangles make a sector's edge look round: 8 sectors give 96 of 3.75
        // degrees each. The two shades alternate, so with an odd number the first and last sector
        // would match.
        const Color outside = bright[i / steps % 2], inside = Theme::mix(outside, night, 0.5f);
        const float turn = float(i) / float(sectors * steps), next = float(i + 1) / float(sectors * steps);
        corners.insert(
            corners.end(),
            {{{}, {}, inside}, {onWheel(turn, face), {}, outside}, {onWheel(next, face), {}, outside}});
    }
    painter.triangles(corners);

    constexpr int lamps = 24;
    for (int lamp = 0; lamp < lamps; ++lamp) {
        // Centred 8 from the edge with a radius of 5, the lamps stay on the rim, which is 17 wide.
        const Vec2 at = onWheel(float(lamp) / lamps, radius - 8);
        painter.box({at.x - 5, at.y - 5, 10, 10},
                    {.radius = 5, .fill = Color::hex(0xFFF8E0), .rim = {}, .shadow = {brass.top, 5, {}}});
    }
}

void WheelNeedle::paint(Painter &painter) const
{
    // The inner shape is 5 narrower on each side and 12 shorter, which leaves a dark outline. The
    // base lies at y = 0, so the lower half of the rectangle stays empty.
    const Vec2 half = rect().size() / 2, inner = half - Vec2{5, 12};
    painter.polygon(std::array{Vec2{0, half.y}, Vec2{-half.x, 0}, Vec2{half.x, 0}}, Color::hex(0x5A3208));
    // Two slopes, one of them in the light.
    painter.polygon(std::array{Vec2{0, inner.y}, Vec2{-inner.x, 0}, Vec2{}}, Color::hex(0xFFF0A8));
    painter.polygon(std::array{Vec2{0, inner.y}, Vec2{}, Vec2{inner.x, 0}}, Color::hex(0xE0A02E));
}

void WheelHub::paint(Painter &painter) const
{
    const float radius = rect().size().x / 2;
    paintKnob(painter, radius, brass, {night.withAlpha(0.8f), 12, {0, -5}});
    paintKnob(painter, radius - 7, {Theme::mix(night, Ambience::around(object()).accent, 0.35f), night});
}
