#pragma once
#include "framework/core/enums.h"
#include "windows/base_panel.h"

class Image;

// The player chooses the language of all texts. Opened from the cover and from the settings.
class SwitchLanguageWindow final : public BasePanel<SwitchLanguageWindow> {
public:
    std::vector<Ref<Image>> languages; // their marks, in the order of LanguageType
    FIELDS(languages)

    void _OnEnable() override;
    void SetLanguageType(LanguageType language); // counts once it is confirmed
    void BtnOfConfirm();
    OPERATIONS(SetLanguageType, BtnOfConfirm)

private:
    void SelectLanguage(LanguageType language);

    LanguageType selectedType = LanguageType::中文;
};
