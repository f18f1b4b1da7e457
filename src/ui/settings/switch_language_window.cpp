#include "ui/settings/switch_language_window.h"
#include "engine/ui/image.h"
#include "framework/core/state.h"
#include "shell/language.h"

WINDOW(SwitchLanguageWindow, SwitchLanguage_Window)

void SwitchLanguageWindow::_OnEnable()
{
    SetLanguageType(HubState::languageType);
}

void SwitchLanguageWindow::SetLanguageType(LanguageType language)
{
    selectedType = language;
    SelectLanguage(language);
}

void SwitchLanguageWindow::SelectLanguage(LanguageType language)
{
    for (size_t i = 0; i < languages.size(); ++i)
        languages[i]->object().setActive(LanguageType(i) == language);
}

void SwitchLanguageWindow::BtnOfConfirm()
{
    HidePanelSelf();
    chooseLanguage(selectedType);
}
