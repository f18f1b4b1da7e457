#pragma once
#include "windows/ui_manager_base.h"

// Opens the first window of a scene once everything in it is there.
class OpenAtStart final : public Component {
public:
    std::string window;
    static constexpr int order = 20; // after the hub
    void firstFrame() override { UIManagerBase::Instances->OpenPanel(parsePanelName(window)); }
    FIELDS(window)
};
