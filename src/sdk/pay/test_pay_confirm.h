#pragma once
#include <functional>
#include <string>

// Asks in the editor, where no store is, whether a large charge succeeds.
struct LTestPayConfirm {
    static void Show(const std::string &text, std::function<void(bool confirmed)> onCallback);
};
