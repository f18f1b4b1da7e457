#include "combat/core/rules/labels.h"
#include "combat/core/rules/fight.h"
#include "combat/ports/hub_port.h"
#include "engine/core/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "engine/world/camera.h"
#include "engine/world/figure.h"
#include "engine/world/shown_list.h"

COMPONENT(DamageNum)

static ShownList<DamageNum> labels;

bool combat::placeOverHead(Object &label, const Object &head)
{
    const Camera *camera = Camera::main();
    if (!camera)
        return false;
    // The camera's picture fills the canvas, whatever the units of each.
    const Vec3 onScreen = camera->toScreen(head.position() + Figure::asideOf(head.getAbove<Figure>()));
    const Vec2 size = Canvas::screenSize();
    label.setPosition(
        Canvas::toCanvas({onScreen.x / Camera::screen.x * size.x, onScreen.y / Camera::screen.y * size.y}));
    return true;
}

void combat::hangOverHead(Object &label, const Object &head)
{
    if (const Camera *canvasCamera = HubPort::UICamera.get())
        label.setParent(&canvasCamera->object(), true);
    label.setLocalScale(Vec3::One);
    label.setLocalRotation({});
    placeOverHead(label, head);
}

void DamageNum::Init(Object &target, int num)
{
    if (NumText)
        NumText->set(num);
    headtarget = target;
    keepClear();
}

void DamageNum::shown()
{
    labels.join(*this);
}

void DamageNum::hidden()
{
    labels.leave(*this);
}

DamageNum::Words DamageNum::words() const
{
    constexpr float usual = 26, letter = 0.6f, popsUp = 1.35f, narrowest = 86, apart = 1.3f;
    const Vec3 place = object().children().empty() ? object().position() : object().child(0)->position();
    const float height = popsUp * (NumText ? NumText->fontSize() : usual);
    const float letters = NumText ? float(NumText->text().size()) : 0;
    return {place, {std::max(narrowest, height * letter * letters), apart * height}};
}

// All rise at the same pace, so one that begins clear of the others stays so.
void DamageNum::keepClear()
{
    constexpr Vec3 steps[] = {{}, {-1, 0, 0}, {1, 0, 0}, {0, -1, 0}, {-1, -1, 0}, {1, -1, 0}};
    aside = {};
    follow();
    const Vec3 start = object().position();
    const Vec2 size = words().size;
    std::vector<Words> taken;
    labels.each([&](DamageNum &other) {
        if (&other == this)
            return;
        other.stayOverHead(); // which may fly off just now
        taken.push_back(other.words());
    });
    const auto shift = [size](Vec3 step) { return Vec3{step.x * size.x, step.y * size.y, 0}; };
    const auto isFree = [&](Vec3 step) {
        return std::ranges::none_of(taken, [&](const Words &other) {
            const Vec3 gap = other.place - start - shift(step);
            return std::abs(gap.x) < (size.x + other.size.x) / 2 &&
                   std::abs(gap.y) < (size.y + other.size.y) / 2;
        });
    };
    if (const Vec3 *step = std::ranges::find_if(steps, isFree); step != std::end(steps))
        aside = shift(*step);
    follow();
}

// The heads of bosses reach up to the bars at the upper edge: their numbers stand beside the face.
void DamageNum::follow()
{
    constexpr float roomToRise = 170, besideFace = 120;
    if (!combat::placeOverHead(object(), *headtarget))
        return;
    Vec3 at = object().position() + aside;
    if (const float highest = Canvas::screenSize().y / 2 - roomToRise; at.y > highest)
        at = {at.x + (at.x > 0 ? -besideFace : besideFace), highest, at.z};
    object().setPosition(at);
}

// Once the fight is won it shrinks away, or it would hang in the air as long as all is slow.
void DamageNum::frame()
{
    constexpr float lasts = 0.3f;
    if (combat::gameState() == GameState::Win)
        object().setLocalScale(Vec3::One *
                               std::max(0.f, object().localScale().x - Time::unscaledDelta / lasts));
    stayOverHead();
}

void DamageNum::stayOverHead()
{
    if (combat::isRunning() && headtarget && headtarget->isShown())
        follow();
}
