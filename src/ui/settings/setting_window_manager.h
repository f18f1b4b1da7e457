#pragma once
#include "ui/shell/shell_args.h"
#include "windows/base_panel.h"

// Sound, music, pictures and controls, and the way out of a fight or back to the cover. The game stands still
// meanwhile. Opened by the top bar, and in a fight by the pause button and the back key.
class SettingWindowManager final : public BasePanel<SettingWindowManager>, public SettingArgs {
public:
    static inline Event<> controlgamesound; // videos follow the sound switch

    Ref<Object> BtnSoundON, BtnSoundOFF, BtnMusicON, BtnMusicOFF;
    Ref<Object> BtnChangeControl, BtnClickON, BtnJoystickON, BtnExitLevel; // in a fight
    Ref<Object> BtnSetQuality, languageSet, toCover, purchases;            // outside
    std::vector<Ref<Object>> imageQuality;                                 // the mark of each tier
    FIELDS(BtnSoundON, BtnSoundOFF, BtnMusicON, BtnMusicOFF, BtnChangeControl, BtnClickON, BtnJoystickON,
           BtnExitLevel, BtnSetQuality, languageSet, toCover, purchases, imageQuality)

    void _OnEnable() override;
    void _OnDisable() override;

    void SoundControl(bool isOn);
    void MusicControl(bool isOn);
    void BtnOfChangeControl(bool beClick);
    void BtnOfSetQuality(int quality);
    void BtnOfExit();
    void BtnOfContinue() { HidePanelSelf(); }
    void BtnOfGameArchive() { giveWayTo(PanelName::GameArchive_Window); }
    void BtnOfSwitchLanuage() { giveWayTo(PanelName::SwitchLanguage_Window); }
    void BtnOfMore() { BaseDebug("更多"); } // spare
    void BtnOfCodes();                      // are entered on the cover
    void BtnOfProtocol1();                  // the user agreement
    void BtnOfProtocol2();                  // privacy
    void BtnOfProtocol3();                  // the account is to be deleted
    OPERATIONS(SoundControl, MusicControl, BtnOfChangeControl, BtnOfSetQuality, BtnOfExit, BtnOfContinue,
               BtnOfGameArchive, BtnOfSwitchLanuage, BtnOfMore, BtnOfCodes, BtnOfProtocol1, BtnOfProtocol2,
               BtnOfProtocol3)

private:
    void refresh();
    void giveWayTo(PanelName window);
};

// The choice between the stick and tapping the ground, in a fight that waits for it.
class SelectModelManager final : public BasePanel<SelectModelManager> {
public:
    void _OnDisable() override;
    void BtnOfChangeControl(bool beClick);
    OPERATIONS(BtnOfChangeControl)
};
