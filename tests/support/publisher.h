#pragma once

#include "engine/core/loop.h"
#include "engine/core/scene.h"
#include "engine/store/places.h"
#include "sdk/domestic/l_qorvane.h"
#include "stand_in/device/android.h"

// A device with the publisher's SDK on it, and the servers behind it.
struct Publisher {
    stand_in::Android android{Places::dataFolder() + "/servers.json"};

    Publisher()
    {
        Object &host = Object::make(SdkHost::ObjectName);
        host.setActive(false);
        host.add<LQorvane>().appId = 100100;
        host.setActive(true);
        Loop::frame(0.1f);
    }
};
