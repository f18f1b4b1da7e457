#include "engine/ui/gold_button.h"
#include "engine/ui/ambience.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/key_steering.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"

COMPONENT(GoldButton)

Sprite GoldButton::face(bool gold) const
{
    static const Sprite golden("button-main"), edged("button-next"), tab("tab-next"), plain("button");
    if (gold)
        return get<OpenTab>() ? tab : onlyLeadsOn() ? edged : golden;
    return otherwise ? otherwise : plain;
}

GoldButton &GoldButton::on(Object &button)
{
    if (const auto known = button.get<GoldButton>())
        return *known;
    GoldButton &made = button.add<GoldButton>();
    made.otherwise = button.get<Image>()->sprite();
    return made;
}

void GoldButton::hidden()
{
    std::erase(all, this);
}

bool GoldButton::onlyLeadsOn() const
{
    return get<WayBack>() || get<OpenTab>();
}

bool GoldButton::isGold() const
{
    return get<Image>()->sprite() == face(true);
}

bool GoldButton::takesPart() const
{
    return isGold() || ((isPlain || otherwise) && get<Image>()->sprite() == face(false));
}

const Object *GoldButton::window() const
{
    for (const Object *above = &object(); above; above = above->parent()) {
        const auto ambience = above->get<Ambience>();
        const auto canvas = above->get<Canvas>();
        if ((ambience && !ambience->isPart) || (canvas && canvas->hasOrder()))
            return above;
    }
    return nullptr;
}

bool GoldButton::comesBefore(const GoldButton &other) const
{
    const auto rank = [](const GoldButton &button) {
        const Vec2 place = button.get<RectTransform>()->onCanvas().center();
        const float later = button.isListed ? -1 : 1;
        // What does something comes before a tab that waits, and that before the way out.
        const int leadsOn = button.get<WayBack>() ? 0 : button.get<OpenTab>() ? 1 : 2;
        return std::tuple(Ref<Button>(button.get<Button>())->answers(), !button.isIdle && !button.isNeverGold,
                          button.means != Short, leadsOn, button.means, !button.isListed,
                          -later * std::round(place.y), later * std::round(place.x));
    };
    return rank(*this) >= rank(other);
}

// The first shown button chooses the gold one of each window, and paints all of them.
void GoldButton::lateFrame()
{
    if (all.front() != this)
        return;
    struct Best {
        const Object *window;
        const GoldButton *button;
    };
    static std::vector<Best> best; // static only to keep its memory from frame to frame
    best.clear();
    for (const GoldButton *button : all) {
        if (!button->takesPart())
            continue;
        const auto known = std::ranges::find(best, button->window(), &Best::window);
        if (known == best.end())
            best.push_back({button->window(), button});
        else if (button->comesBefore(*known->button))
            known->button = button;
    }
    for (GoldButton *button : all)
        if (button->takesPart())
            button->dress(std::ranges::count(best, button, &Best::button) && button->means != Short &&
                          !button->isIdle && !button->isNeverGold &&
                          Ref<Button>(button->get<Button>())->answers());
}

void GoldButton::dress(bool gold)
{
    isPlain = !gold;
    if (get<Image>()->sprite() == face(gold)) // the image knows: its window may have changed it
        return;
    get<Image>()->setSprite(face(gold));
    for (Text *words : object().getAllBelow<Text>(true))
        if (words->color() != Theme::Bad &&                                // red: the player can't pay
            words->object().getAbove<Image>().get() == get<Image>().get()) // not on a coloured label
            words->setColor(Theme::buttonText(Theme::ButtonState::Idle, gold && !onlyLeadsOn()
                                                                            ? Theme::ButtonKind::Main
                                                                            : Theme::ButtonKind::Plain));
}
