#pragma once
#include "windows/panel_name.h"
#include "windows/ui_manager_base.h"
#include <span>
#include <utility>

// The offers that greet the player once in a run, one after another. The main menu inherits it.
struct StartPopUps {
    static void OpenFirstActivity();
    static void OpenNextActivityWindow();

    struct Entry {
        PanelName window;
        bool (*isDue)();
        void (*prepare)() = [] {};
    };
    static inline std::span<const Entry> showActivitiesActions; // those that are still to come
    static inline bool yetOpenActivity = false;
    static inline bool haveCome = false; // who was spared them in this run is spared the later ones, too
};

// A window that inherits this has the next one follow: it calls passOn() when its close button is pressed.
template<PanelName window> struct StartPopUp {
    static inline bool toNext = false; // it was opened by the queue

    static void openAlone() // at the player's wish: nothing follows it
    {
        toNext = false;
        UIManagerBase::Instances->OpenPanel(window);
    }

    static void passOn()
    {
        if (std::exchange(toNext, false))
            StartPopUps::OpenNextActivityWindow();
    }
};
