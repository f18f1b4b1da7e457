#pragma once
#include "engine/core/component.h"

class Text;

// Asks in the editor, where no store is, whether a large charge succeeds.
class LTestPayConfirm final : public Component {
public:
    static void Show(const std::string &text, std::function<void(bool confirmed)> onCallback);

    Ref<Text> title;
    void Confirm() { answer(true); }
    void Cancel() { answer(false); }

    FIELDS(title)
    OPERATIONS(Confirm, Cancel)

private:
    void answer(bool confirmed);

    std::function<void(bool)> onCallback;
};
