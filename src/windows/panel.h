#pragma once
#include "engine/core/component.h"
#include "engine/ui/pointer.h"
#include "windows/panel_name.h"

// The base of every window. Showing one notes it in the history and puts its way back on the back stack;
// hiding it takes that away again. A window draws in _OnEnable(), which may also be called while it is
// hidden.
class Panel : public Component {
public:
    bool NotNeedReturn = false;       // stays out of the history and the back stack
    bool NotNeedConsumeLable = false; // hides the bar with the currencies
    bool dontSaveOnLoad = false;      // not reopened after a battle
    bool isWindow = false;
    std::vector<Call> function; // its own way back, in place of the usual one
    COMMON_FIELDS(NotNeedReturn, NotNeedConsumeLable, dontSaveOnLoad, isWindow, function)
    std::span<const Operation> commonOperations() const override;

    bool wantsWholeTemplate() const override { return true; }

    PanelName CurrentPanelName = PanelName::Null;

    virtual void _Awake() {}
    virtual void _OnEnable() {}
    virtual void _OnDisable() {}
    virtual void SetRedPoint() {}
    virtual void askedAgain() {} // a way leads here while it is shown: for who has more than one page

    // The window that opens when `name` is asked for: another one, or Null after telling the player why not.
    virtual PanelName CheckCondition(PanelName name);
    virtual void DoThingsWhenJump(PanelName) {}

    void BaseReturn(); // one step back
    void InterfaceJump(PanelName name);
    void InterfaceJump(std::string_view name); // the name that a button or a building bears
    void InterfaceJump(const Object &named) { InterfaceJump(named.name()); }
    void ShowPanel(PanelName name, bool openMask = true); // a full window takes this one's place
    void ShowPanel(std::string_view name);
    void HidePanel(PanelName name);
    void HidePanelSelf() { HidePanel(CurrentPanelName); }

    int GetPanelLayer();           // spare
    void SetPanelLayer(int layer); // spare
    static void BaseDebug(const std::string &str);

    // After so much game time, unless the window was hidden meanwhile.
    void DelayAction(float delayTime, std::function<void()> after);
    // One handler for each event, until the window is hidden: _OnEnable() may run again to refresh it.
    template<class... Args, class Handler> void whileShown(Event<Args...> &event, Handler handler)
    {
        if (!showing)
            return;
        event.forget(*showing);
        event.listen(*showing, std::move(handler));
    }

    // What a service is to call with its answer. `settle` changes the player's data, and always runs; `show`
    // only while the window is still in the showing that asked. A second answer is dropped.
    template<class Settle, class Show> auto answer(Settle settle, Show show)
    {
        return [settle, show, asker = AnyRef(showing.get()),
                isOpen = std::make_shared<bool>(true)](const auto &...reply) {
            if (!std::exchange(*isOpen, false))
                return;
            settle(reply...);
            if (asker.target())
                show(reply...);
        };
    }
    template<class Show> auto answer(Show show)
    {
        return answer([](const auto &...) {}, show);
    }

    void created() override;
    void shown() override;
    void hidden() override;

private:
    struct Showing final : Referable {};

    void goBack();
    std::unique_ptr<Showing> showing;
};
