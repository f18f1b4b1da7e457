#pragma once
#include "shell/awaited.h"
#include "shell/player_names.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// The player takes a new name, which the server has to agree to. Opened from the player's portrait.
class ReNamePanelManager final : public BasePanel<ReNamePanelManager>, public PlayerNames {
public:
    Ref<InputField> input;
    Ref<Cost> price;
    FIELDS(input, price)

    void _OnEnable() override;
    void BtnOfSure();
    OPERATIONS(BtnOfSure)

private:
    bool JudgeName(const std::string &name); // tells what is wrong with it
    static void callback(bool isTaken, const std::string &name);

    static inline AwaitedAnswer renaming;
};
