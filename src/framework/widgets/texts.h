#pragma once
#include "engine/ui/text.h"

class InputField;

// Sets the line beside it on an arch, as on a signboard.
class TextArch final : public TextEffect {
public:
    float rise = 30; // of its middle above its ends

    void change(TextMesh &triangles) override;
    FIELDS(rise)
};

// Limits what the player types. Chinese characters count two.
class InputFieldCharacterLitmit final : public Component {
public:
    Ref<InputField> inputField;
    int MaxLimit = 12;

    void firstFrame() override;
    FIELDS(inputField, MaxLimit)
};
