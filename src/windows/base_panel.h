#pragma once
#include "engine/core/scene.h"
#include "windows/panel.h"

// Gives a window class its one instance: class ShopWindow final : public BasePanel<ShopWindow>.
template<class T> class BasePanel : public Panel {
public:
    // None before the window was opened for the first time. A hidden window is found, too.
    static Ref<T> Instance()
    {
        if (!Self)
            Self = Scene::find<T>();
        return Self;
    }

    void created() override
    {
        Self = static_cast<T *>(this);
        Panel::created();
    }

protected:
    static inline Ref<T> Self;
};

// In the .cpp of a window: makes it known, under the name of its template.
#define WINDOW(Class, panel)                                                                                 \
    COMPONENT(Class)                                                                                         \
    static const bool opens##Class = (ClassInfo::add(classInfo<Class>(), toText(addPanelName(#panel))), true);
