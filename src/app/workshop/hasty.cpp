// A player for steps files who taps on, each 0.3 seconds, on whatever is gold or pointed at, but passes by
// what is sold for money.
#include "engine/steps/finding.h"
#include "engine/steps/steps.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_routes.h"
#include "engine/ui/event_system.h"
#include "engine/ui/gold_button.h"
#include "engine/ui/image.h"
#include "engine/ui/key_steering.h"
#include "engine/ui/text.h"
#include "windows/panel.h"
#include "windows/ui_manager_base.h"

#include <cstdio>

namespace workshop {
namespace {

const Object *goldButton()
{
    const Object *found = nullptr;
    Canvas::eachFromTop([&](Object &object) {
        const auto button = object.get<GoldButton>();
        if (!button || !button->isGold())
            return false;
        const Object *reached = EventRoutes::objectAt(object.get<RectTransform>()->onCanvas().center());
        found = reached && reached->isBelow(object) ? &object : nullptr;
        return found != nullptr;
    });
    return found;
}

// Nobody in a hurry wants to pay with money: he looks for the way out of such an offer.
const Object *pastOffers(const Object *gold)
{
    const auto isMoney = [](const Text *words) { return words->text().find("USD") != std::string::npos; };
    if (!gold || std::ranges::none_of(gold->getAllBelow<Text>(), isMoney))
        return gold;
    const auto out = gold->getAbove<Panel>()->object().getBelow<WayBack>();
    return out ? &out->object() : nullptr;
}

// The first that is shown catches the eye. Where a finger drags a hero, the player presses "Add".
const Object *lure()
{
    const char *const guides[] = {"TutorialStepAnaly/DialogueBox",
                                  "TutorialStepAnaly/GreenBox",
                                  "DialogueSystem/BG",
                                  "TeamPanel/Finger",
                                  "HerosPanel/Finger",
                                  "EquipmentPanel/Finger"};
    const UIManagerBase *windows = UIManagerBase::Instances.get();
    const bool isPageCovered = windows && windows->GetPopOpenPanel() != PanelName::Null;
    for (const std::string place : guides)
        if (Steps::isShown(place) && !(isPageCovered && place.ends_with("/Finger")))
            return &Steps::find(place == "TeamPanel/Finger" ? "TeamPanel/Join" : place);
    const Object *gold = pastOffers(goldButton());
    return gold || !Steps::isShown("FightPanel/AttackButton") ? gold
                                                              : &Steps::find("FightPanel/AttackButton");
}

void tap(Vec2 spot)
{
    using enum InputEvent::Kind;
    EventSystem::handle({.kind = PointerDown, .position = spot});
    Steps::runFrames(2);
    EventSystem::handle({.kind = PointerUp, .position = spot});
}

// The eye is ahead of the finger, so what comes up meanwhile is tapped unseen. Where nothing shines for some
// seconds, the player goes back. What was tapped is printed.
void hurry(const StepWords &given)
{
    constexpr int mostTaps = 1000, patience = 12;
    const std::string shows[] = {"FightPanel", "LoadingPanel", "SuccessPanel"}; // he knows that they go on
    Vec2 spot = Canvas::toScreen({});
    std::string last;
    for (int taps = 0, dull = 0; !Steps::isShown(given[0]); ++taps) {
        if (taps == mostTaps)
            throw StepFailed("it never came");
        Steps::runFrames(3);
        const Object *seen = lure();
        if (seen)
            spot = Canvas::toScreen(seen->get<RectTransform>()->onCanvas().center());
        dull = seen || std::ranges::any_of(shows, Steps::isShown) ? 0 : dull + 1;
        Steps::wait(0.22f);
        const Object *tapped = EventRoutes::objectAt(Canvas::toCanvas(spot));
        const std::string path = dull == patience ? "the back key" : tapped ? tapped->path() : "nothing";
        if (path != std::exchange(last, path))
            std::printf("%4d taps: %s\n", taps, path.c_str());
        if (dull == patience)
            Steps::play("key Back");
        else
            tap(spot);
        dull %= patience;
    }
}

const StepWord hurryWord("hurry", "PLACE", hurry);

} // namespace
} // namespace workshop
