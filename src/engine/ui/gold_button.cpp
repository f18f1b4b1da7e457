#include "engine/ui/gold_button.h"
#include "engine/ui/ambience.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"

COMPONENT(GoldButton)

bool GoldButton::takesPart() const
{
    return isPlain || get<Image>()->sprite() == Sprite("button-main");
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

void GoldButton::lateFrame()
{
    if (!takesPart())
        return;
    const auto rank = [](const GoldButton &button) {
        const Vec2 place = button.get<RectTransform>()->onCanvas().center();
        return std::tuple(Ref<Button>(button.get<Button>())->answers(), button.means, -std::round(place.y),
                          std::round(place.x));
    };
    const GoldButton *best = nullptr;
    const Object *own = window();
    for (const GoldButton *other : all)
        if (other->takesPart() && other->window() == own && (!best || rank(*other) >= rank(*best)))
            best = other;
    dress(best == this && means != Short && Ref<Button>(get<Button>())->answers());
}

void GoldButton::dress(bool gold)
{
    if (isPlain != gold)
        return;
    isPlain = !gold;
    get<Image>()->setSprite(gold ? "button-main" : "button");
    if (const auto caption = object().find("Caption"))
        if (const auto words = caption->get<Text>()) {
            words->setColor(Theme::buttonText(Theme::ButtonState::Idle,
                                              gold ? Theme::ButtonKind::Main : Theme::ButtonKind::Plain));
        }
}
