#pragma once
#include "engine/core/component.h"
#include "engine/core/event.h"
#include "engine/text/ordered_map.h"
#include "windows/panel_name.h"
#include <set>

// Opens, layers and hides all windows by their PanelName. Full windows lie below "NormalRoot" and take each
// other's place; pop-ups lie below "PopUpRoot", each above a mask that dims everything else, and stay when a
// full window opens. The history knows the way of full windows that led here, the back stack how each shown
// window is left.
class UIManagerBase final : public Component {
public:
    static inline Ref<UIManagerBase> Instances;
    using Back = std::function<void()>;

    void OpenPanel(PanelName name, bool Open = true, bool openMask = true);
    // Nobody has asked for it: its prices come up last, after the taps and the enter that were meant for what
    // was there before.
    void greetWith(PanelName offer, bool openMask = true);
    // In the next frame, from a template that the caller has; past the gate, and without hiding another.
    Routine OpenPanelDelay(PanelName name, Ref<Object> pattern, bool Open, bool openMask); // spare
    void HidePanel(PanelName name);
    void hidePopUps();
    void leaveFor(PanelName name); // the way out of pop-ups, which would lie above a full window
    void MyReturn();               // the back key
    void goBack();                 // the same, also without a network
    bool hasPopUpToLeave() const;  // by that key
    void DestroyPanel(PanelName name);
    void DestroyPanel(); // all windows, when a battle scene comes or goes

    // Some windows need the network and the server's time.
    static bool CanOpenPanel(PanelName name);
    static bool JudgeWindow(PanelName name) { return isPopUp(name); } // spare

    static inline Event<PanelName> opening;         // asked for and let in, but not there yet
    static inline Event<PanelName> fullWindowShown; // it has drawn itself

    // What is shown
    Object *JudgeHavePopUpWindow() const; // the topmost pop-up
    Object *JudgeHaveNormalPanel(PanelName except = PanelName::Null) const;
    PanelName GetCurrentOpenPanel() const; // MainPanel when there is none
    PanelName GetPopOpenPanel() const;     // Null when there is none
    bool PanelOpen(PanelName pop) const;
    int GetMaxLayer() const;                     // spare
    void SetNewLayer(PanelName name, int layer); // spare
    Maybe<Object> find(PanelName name) const;    // none before it was opened
    Object &windowOf(PanelName name); // made when it is needed; throws when there is no such window

    // The history, the latest last
    std::vector<PanelName> UIPanel;
    void DeletePanel(PanelName name);
    void RecordUIPanel(); // kept across a battle
    void ResetUIPanel();
    void CleanUIPanel(); // all but the main menu and the cover

    // For the windows themselves
    void remember(PanelName name, Back back);         // it is shown, and this is how it is left
    void forget(PanelName name);                      // it is hidden
    void leave(PanelName name);                       // the usual way back: to the full window before it
    static inline std::set<PanelName> beDestroyPanel; // not reopened after a battle
    static inline bool IsInCoroutine = false;         // a transition runs: the back key waits

    void created() override;

private:
    void refuse() const;
    void show(PanelName name, bool open, bool openMask);
    void present(PanelName name, Object &window, bool open, bool openMask);
    Object &make(PanelName name, const Object &pattern);
    void raiseMask(Object &popUp, bool visible);
    void settleMask();
    void showTopmost();

    Ref<Object> NormalParent, PopUpParent, mask;
    OrderedMap<PanelName, Ref<Object>> Panel;
    std::vector<PanelName> uiPanelCache;
    std::vector<std::pair<PanelName, Back>> action; // the back stack
    static inline int getSeverTimeCounts = 0;
};
