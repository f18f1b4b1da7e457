#include "windows/panel.h"
#include "engine/core/object.h"
#include "engine/ui/canvas.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "framework/notice/notices.h"
#include "framework/notice/tips_window.h"
#include "windows/progress_gates.h"
#include "windows/ui_manager_base.h"

static UIManagerBase &manager()
{
    return *UIManagerBase::Instances;
}

// Written out, since InterfaceJump has several forms: onClick="InterfaceJump HerosPanel".
std::span<const Operation> Panel::commonOperations() const
{
    static const Operation all[] = {
        operation<Panel, &Panel::BaseReturn>("BaseReturn"),
        operation<Panel, &Panel::HidePanelSelf>("HidePanelSelf"),
        {"InterfaceJump", std::string(),
         [](Component &window, const Argument &name) {
             static_cast<Panel &>(window).InterfaceJump(std::get<std::string>(name));
         }},
    };
    return all;
}

// --- Shown and hidden

void Panel::created()
{
    CurrentPanelName = parsePanelName(name());
    if (CurrentPanelName == PanelName::Null)
        throw std::runtime_error("no window has this name");
    if (dontSaveOnLoad)
        UIManagerBase::beDestroyPanel.insert(CurrentPanelName);
    _Awake();
}

static void showCurrencies(bool shown)
{
    if (HubState::ConsumeAndSetting)
        HubState::ConsumeAndSetting->setActive(shown);
}

void Panel::shown()
{
    showing = std::make_unique<Showing>();
    if (!NotNeedReturn)
        manager().remember(CurrentPanelName, [this] { goBack(); });
    if (NotNeedConsumeLable)
        showCurrencies(false);
    _OnEnable();
    if (!isPopUp(CurrentPanelName))
        UIManagerBase::fullWindowShown(CurrentPanelName);
    SetRedPoint();
}

void Panel::hidden()
{
    showing.reset();
    if (!NotNeedReturn)
        manager().forget(CurrentPanelName);
    if (NotNeedConsumeLable)
        showCurrencies(true);
    _OnDisable();
}

void Panel::DelayAction(float delayTime, std::function<void()> after)
{
    static constexpr auto wait = [](float time, std::function<void()> action) -> Routine {
        co_await seconds(time);
        if (action)
            action();
    };
    start(wait(delayTime, std::move(after)));
}

void Panel::BaseDebug(const std::string &str)
{
    MDebug::Log(str);
}

// --- Back

void Panel::BaseReturn()
{
    manager().MyReturn();
}

void Panel::goBack()
{
    if (!function.empty()) {
        for (const Call &call : std::vector(function))
            call(object());
        return;
    }
    manager().leave(CurrentPanelName);
    TipsWindow::Instance().BtnSure(false);
}

// --- On to other windows

PanelName Panel::CheckCondition(PanelName name)
{
    MDebug::Log("CheckCondition!");
    const bool isArena = name == PanelName::PvpSelectPanel;
    if (isArena && TutorialState::TutorialPlaying)
        return name;
    const ProgressGate *gate = ProgressGate::of(name, ProgressGate::FromOtherWindows);
    if (gate && !gate->isOpen()) {
        toast("vmpr_95");
        return PanelName::Null;
    }
    return isArena && !mayChooseArena() ? PanelName::Null : name;
}

void Panel::InterfaceJump(PanelName name)
{
    MDebug::Log("InterfaceJump!");
    const PanelName allowed = CheckCondition(name);
    if (allowed == PanelName::Null)
        return;
    DoThingsWhenJump(allowed);
    ShowPanel(allowed);
}

static PanelName named(std::string_view name)
{
    const PanelName window = parsePanelName(name);
    if (window == PanelName::Null)
        throw std::runtime_error("no window " + std::string(name));
    return window;
}

void Panel::InterfaceJump(std::string_view name)
{
    InterfaceJump(named(name));
}

void Panel::ShowPanel(PanelName name, bool openMask)
{
    if (!isPopUp(name) && UIManagerBase::CanOpenPanel(name)) {
        manager().windowOf(name); // when there is none, this one stays
        HidePanelSelf();
    }
    manager().OpenPanel(name, true, openMask);
}

void Panel::ShowPanel(std::string_view name)
{
    ShowPanel(named(name));
}

void Panel::HidePanel(PanelName name)
{
    manager().HidePanel(name);
}

// --- Layers

static Canvas &canvasOf(Object &object)
{
    auto &canvas = object.getOrAdd<Canvas>();
    if (!canvas.hasOrder())
        canvas.setSortingOrder(0);
    return canvas;
}

int Panel::GetPanelLayer()
{
    return canvasOf(object()).sortingOrder();
}
void Panel::SetPanelLayer(int layer)
{
    canvasOf(object()).setSortingOrder(layer);
}
