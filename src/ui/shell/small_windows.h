#pragma once
#include "inventory/window_pages.h"
#include "shell/awaited.h"
#include "ui/kit/fwd.h"
#include "ui/shell/shell_args.h"
#include "windows/base_panel.h"

// Shows a feature that is still closed, and when it opens. Opened by whatever leads to that feature.
class CueNotOFuntionManager final : public BasePanel<CueNotOFuntionManager>, public CueNotOpenPage {
public:
    std::vector<std::string> Conditions; // keys of texts
    Ref<Pages> site;                     // the building of each
    Ref<Text> ConditionText;
    Ref<ProgressBar> way;
    FIELDS(Conditions, site, ConditionText, way)

    void _OnEnable() override;
    void PlayOn(); // to the stages, one of which opens it
    OPERATIONS(PlayOn)
};

// Tells how to get a gift code by signing in at the store, and takes it. Opened by the main menu, on that
// store's channels.
class SignPebbleWindow final : public BasePanel<SignPebbleWindow> {
public:
    Ref<InputField> inputField;
    Ref<Object> redeem;
    std::vector<Ref<Object>> slides; // one is shown
    FIELDS(inputField, redeem, slides)

    void _OnEnable() override;
    void BtnOfSlider(bool right);
    void BtnOfUseCdKey();
    void BtnOfExit() { HidePanelSelf(); }
    OPERATIONS(BtnOfSlider, BtnOfUseCdKey, BtnOfExit)

private:
    void AnalysisCDKey(bool isSuccess, const std::string &Data);
    void showSlide(int index);

    int slide = 0;
    AwaitedAnswer isSendCDKeyData;
};

// Asks for a rating in the store. Opened by the main menu, and a few times after a win.
class FiveStar final : public BasePanel<FiveStar>, public RatingRecord {
public:
    Ref<Object> messagePanel; // for who has a wish
    FIELDS(messagePanel)

    void _OnEnable() override;
    void OnButtonClickFiveStar();
    void OnButtonClickAdvance() { messagePanel->setActive(true); }
    void OnButtonClickClose() { HidePanelSelf(); }
    void _OnDisable() override { messagePanel->setActive(false); }
    OPERATIONS(OnButtonClickFiveStar, OnButtonClickAdvance, OnButtonClickClose)
};
