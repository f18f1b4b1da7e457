/*
 * Keeps the place where its object was created, and tells from the device's name whether the phone
 * is on a fixed list of models.
 */
#include "ui/spare/adapt_notch_screen.h"
#include "engine/core/object.h"
#include "engine/device/device.h"

COMPONENT(AdaptNotchScreen)

void AdaptNotchScreen::created()
{
    InitPos = object().localPosition();
}

bool AdaptNotchScreen::isIOSNotchScreen()
{
    static constexpr const char *notched[] = {"10,3", "10,6", "11,1", "11,8", "11,2", "11,3", "11,4", "11,5",
                                              "11,6", "12,1", "12,3", "12,5", "13,1", "13,2", "13,3", "13,4"};
    return std::ranges::any_of(notched, [](const std::string &model) {
        // The entries lack their common prefix: "11,8" is looked for as "iPhone11,8", anywhere
        // within the name.
        return Device::name().find("iPhone" + model) != std::string::npos;
    });
}
