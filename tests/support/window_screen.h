#pragma once

#include "data/clock/time_data_manager.h"
#include "engine/core/scene.h"
#include "engine/ui/canvas.h"
#include "sdk/domestic/l_qorvane.h"
#include "windows/ui_manager_base.h"

// A screen on which windows open. The network is there, and the time can be trusted.
struct WindowScreen {
    Ref<UIManagerBase> windows;

    WindowScreen()
    {
        Object &canvas = Object::make("Canvas");
        canvas.add<Canvas>();
        Object::make("NormalRoot", &canvas);
        Object::make("mask", &Object::make("PopUpRoot", &canvas)).add<Canvas>();
        windows = canvas.add<UIManagerBase>();
        if (!LQorvane::Instance()) // else the game counts as offline
            Object::make(SdkHost::ObjectName).add<LQorvane>();
        TimeDataManager::isServerTime = true;
    }
};
