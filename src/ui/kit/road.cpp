/*
 * Lays stations out in a row, enlarges the one whose turn it is, and paints the way behind them
 * with light up to where the player has come. Milestone::show() reports each state through
 * Road::mark(), which keeps it by the station's place among its siblings. From these stages
 * inTurn() picks the station that arrange() enlarges and at which lightEnd() stops, unless reach()
 * has given a closer measure.
 */
#include "ui/kit/road.h"
#include "engine/draw/painter.h"
#include "engine/draw/theme.h"
#include "ui/kit/kit.h"
#include <cmath>

COMPONENT(Road)
COMPONENT(Milestone)

// --- Its stations

void Road::mark(Object &station, Stage stage)
{
    const Ref<Road> road = station.getAbove<Road>();
    if (!road)
        return;
    const auto index = size_t(station.siblingIndex());
    // Stations may be marked in any order. If the fifth comes first, the four before it count as
    // Ahead until they are marked.
    if (road->stages.size() <= index)
        road->stages.resize(index + 1, Ahead);
    road->stages[index] = stage;
    for (ItemCell *prize : station.getAllBelow<ItemCell>(true)) // its page may only be coming up
        prize->setTicked(stage == Past);
    road->changed();
}

Road::Stage Road::stageOf(const Object &station) const
{
    const auto index = size_t(station.siblingIndex());
    return index < stages.size() ? stages[index] : Ahead;
}

const Object *Road::inTurn() const
{
    const Children all = children();
    // Two passes, so a station that is Due wins over one Ahead that stands before it. When all are
    // Past there is none: nothing is enlarged and the light fills the way.
    for (const Stage wanted : {Due, Ahead})
        for (const RectTransform *station : all)
            if (stageOf(station->object()) == wanted)
                return &station->object();
    return nullptr;
}

void Road::reach(float part)
{
    reached = clamp(part, 0, 1);
    changed();
}

float Road::measureWidth() const
{
    return -1;
}

float Road::measureHeight(float width) const
{
    float highest = 0;
    for (const RectTransform *child : children())
        highest = std::max(highest, wishedHeight(*child, width));
    // Leaves room for the tallest station at its enlarged size, whichever is in turn, so the
    // height stays when the turn passes on.
    return highest * lead + padding.top + padding.bottom;
}

void Road::arrange(const Children &children, Vec2 area, std::vector<Rect> &places) const
{
    const Object *large = inTurn();
    // The enlarged station counts as `lead` shares. Five stations in 570 with spacing 10 and lead
    // 1.3 share 530 among 5.3, which is 100 each and 130 for the large one.
    const float shares = float(children.size()) + (large ? lead - 1 : 0);
    const float share = (area.x - spacing.x * float(children.size() - 1)) / std::max(shares, 1.f);
    const float high = area.y / lead;
    float x = 0;
    for (size_t i = 0; i < children.size(); ++i) {
        const float scale = &children[i]->object() == large ? lead : 1;
        children[i]->object().setLocalScale({scale, scale, 1});
        // The station is placed unscaled and grows about its middle, so it moves in by half of the
        // growth: with share 100 and scale 1.3 it starts at 15 and then covers 0 to 130.
        places[i] = {x + share * (scale - 1) / 2, (area.y - high) / 2, share, high}; // before it grows
        x += share * scale + spacing.x;
    }
}

// --- The way itself

float Road::lightEnd(float width) const
{
    const Children all = children();
    const auto middle = [this](const RectTransform &station) {
        return station.inParent().center().x - rect().rect().x;
    };
    if (!reached) {
        const Object *end = inTurn();
        return end ? middle(*end->get<RectTransform>()) : width;
    }
    // Each station is an equal step, however wide it is. With four stations, 0.5 ends at the
    // middle of the second, and 0.625 halfway from there to the third. The first step starts at
    // the left edge.
    const float steps = *reached * float(all.size());
    const auto behind = size_t(steps);
    return behind >= all.size() ? width
                                : std::lerp(behind ? middle(*all[behind - 1]) : 0, middle(*all[behind]),
                                            steps - float(behind));
}

// From edge to edge, full of light as far as the player has come.
void Road::paint(Painter &painter) const
{
    constexpr float thick = 18;
    const Rect area = rect().rect();
    const Rect groove{area.x, area.center().y + rise - thick / 2, area.w, thick};
    painter.box(groove, {.radius = thick / 2,
                         .fill = Color::hex(0x4A2E16).withAlpha(0.6f),
                         .border = 1.5f,
                         .rim = Theme::Gold.withAlpha(0.5f)});
    if (const float come = lightEnd(groove.w); come > thick)
        painter.box({groove.x + 2, groove.y + 2, come - 4, thick - 4}, Theme::Bar);
}

void Milestone::show(const std::string &words, int id, int count, ClaimState state)
{
    need->set(words);
    goods->show(id, count);
    need->setVisible(state != ClaimState::Ready); // its place is the button's then
    // After goods->show(), which clears the tag; likewise Road::mark() comes last, because it
    // ticks the prize and show() would take the tick away.
    goods->setTag(state == ClaimState::Ready ? words : "");
    Collect->setActive(state == ClaimState::Ready);
    Road::mark(object(), state == ClaimState::Claimed ? Road::Past
                         : state == ClaimState::Ready ? Road::Due
                                                      : Road::Ahead);
}
