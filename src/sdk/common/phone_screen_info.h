#pragma once

struct LPhoneScreenInfo {
    int width = 0, height = 0, densityDpi = 0;
    float density = 0;

    static inline bool isLandscapeLeft = false; // how the phone is held: its notch is at the left then
};
