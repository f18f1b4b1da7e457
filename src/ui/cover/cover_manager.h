#pragma once
#include "windows/base_panel.h"

class Text;

// The title screen, over the harbour at nightfall.
class CoverManager final : public BasePanel<CoverManager> {
public:
    Ref<Text> uid;
    FIELDS(uid)

    void _Awake() override;
    void _OnEnable() override;
    void BtnOfChangeLanguage() { ShowPanel(PanelName::SwitchLanguage_Window); }
    void BtnOfOpenArchivePanel() { ShowPanel(PanelName::GameArchive_Window); }
    void OpenExitSure();
    void BtnStart();
    OPERATIONS(BtnStart, BtnOfChangeLanguage, BtnOfOpenArchivePanel, OpenExitSure)
};
