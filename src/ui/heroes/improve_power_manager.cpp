#include "ui/heroes/improve_power_manager.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"
#include "framework/core/state.h"
#include "framework/widgets/audio_manager.h"
#include "shell/hub/ui_game_manager.h"
#include "ui/kit/kit.h"
#include "windows/ui_manager_base.h"

WINDOW(ImprovePowerManager, ImprovePower_Window)

// The plate on which the shown window tells the same power, or else the place that it keeps free.
static Ref<Object> placeBelow(const UIManagerBase &windows, const char *name)
{
    const Object *window = windows.JudgeHavePopUpWindow() ? nullptr : windows.JudgeHaveNormalPanel();
    if (!window)
        return nullptr;
    for (const RollingNumber *number : window->getAllBelow<RollingNumber>())
        if (number->object().name() == name)
            return number->object().parent();
    for (const RectTransform *place : window->getAllBelow<RectTransform>())
        if (place->object().name() == "PowerNews")
            return place->object();
    return nullptr;
}

// After a fight the result has the floor, a loading page would hide the notice, and a new hero has the stage
// to himself.
static bool hasOtherNews(const UIManagerBase &windows)
{
    const PanelName page = windows.GetCurrentOpenPanel();
    return HubState::isInGame || UIGameManager::Instance().LoadingPanel->isActive() ||
           page == PanelName::Cover || page == PanelName::GetHero;
}

void ImprovePowerManager::tellWhenFree()
{
    const Ref<UIManagerBase> windows = UIManagerBase::Instances;
    if (windows && !hasOtherNews(*windows))
        PowerNews::tell();
}

void ImprovePowerManager::OnShow(const PowerNews::PowerRise &what)
{
    const Ref<UIManagerBase> windows = UIManagerBase::Instances;
    rise = what;
    windows->HidePanel(PanelName::ImprovePower_Window); // a further rise begins anew
    lyingOn = placeBelow(*windows, rise.intoBattle ? "totalPower" : "rolePower");
    // It brings no veil of its own: the player goes on raising the hero meanwhile.
    windows->OpenPanel(PanelName::ImprovePower_Window, true, windows->JudgeHavePopUpWindow() != nullptr);
}

// Where the window tells that power already, it seems to be its own number that grows.
void ImprovePowerManager::takePlace()
{
    if (lyingOn) {
        const Vec2 center = lyingOn->get<RectTransform>()->onCanvas().center();
        Place->setPosition({center.x, center.y, 0});
        return;
    }
    // Elsewhere it lies over the window's title, for below that stands the name of what has just changed. The
    // town has none.
    const Vec2 edge = Canvas::screenSize() / 2;
    const bool isInTown = UIManagerBase::Instances->GetCurrentOpenPanel() == PanelName::MainPanel;
    Place->setPosition(isInTown ? Vec3{0, edge.y - 98, 0} : Vec3{290 - edge.x, edge.y - 36, 0});
}

float ImprovePowerManager::roomAbove() const
{
    return Canvas::screenSize().y / 2 - Place->position().y - 26;
}

void ImprovePowerManager::_OnEnable()
{
    takePlace();
    // Below a hero it rises from his plinth. At the top of the screen it does so in the title's stead.
    Gain->setLocalPosition(roomAbove() > 200 ? Vec3{0, 52, 0} : Vec3{-40, 2, 0});
    Gain->setLocalScale(Vec3{1, 1, 1} * 0.6f);
    Tween::kill(*mainInfo);
    Tween::kill(*addPower);
    Tween::kill(addPower->object());
    mainInfo->setLocalScale({1, 1, 1});
    title->show();
    TotalPower->show();
    addPower->hide();
    addPower->setAlpha(1);
    addPower->object().setLocalPosition({addPower->object().localPosition().x, 0, 0});
    effect_Open->setActive(true);
    effect_Close->setActive(false);
    title->set(text(rise.intoBattle ? "power_of_line_up" : "power_of_hero"));
    stopRoutines();
    start(play());
}

// In real time: purchases and the window of gains stop the game, and raise heroes too.
Routine ImprovePowerManager::play()
{
    const int deltaPower = rise.endPower - rise.beginPower;
    AudioManager::Instance().PlayButton("growth");
    for (int power = rise.beginPower; power < rise.endPower; power += deltaPower < 40 ? 1 : deltaPower / 20) {
        TotalPower->set(power);
        co_await nextFrame();
    }
    TotalPower->set(rise.endPower);

    title->setVisible(roomAbove() > 200);
    addPower->set("+" + toText(deltaPower));
    addPower->show();
    Tween::moveToY(addPower->object(), std::min(100.f, roomAbove() / Gain->localScale().y), 1).realTime();
    Tween::fadeTo(*addPower, 0.2f, 0.7f).delay(0.3f).realTime();
    co_await unscaledSeconds(1);

    for (const Ref<Text> &words : {addPower, title, TotalPower}) // the plate folds, not its letters
        words->hide();
    Tween::scaleTo(*mainInfo, {1, 0.1f, 1}, 0.25f).realTime();
    co_await unscaledSeconds(0.25f);
    effect_Close->setActive(true);
    co_await unscaledSeconds(0.2f);
    HidePanelSelf();
}
