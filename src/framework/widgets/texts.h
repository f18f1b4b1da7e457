#pragma once
#include "engine/ui/widget.h"

class InputField;

// Limits what the player types. Chinese characters count two.
class InputFieldCharacterLitmit final : public Component {
public:
    Ref<InputField> inputField;
    int MaxLimit = 12;

    void firstFrame() override;
    FIELDS(inputField, MaxLimit)
};
