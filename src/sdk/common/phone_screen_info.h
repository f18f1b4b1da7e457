#pragma once

struct LPhoneScreenInfo {
    int width = 0, height = 0, densityDpi = 0;
    float density = 0;
};
