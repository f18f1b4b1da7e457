#pragma once
#include "engine/core/component.h"

// The device's back key, which is Escape on a desktop.
class BackKey final : public Component {
public:
    void Return();
    void frame() override;
    OPERATIONS(Return)
};
