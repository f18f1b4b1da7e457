#include "shell/language.h"
#include "engine/device/device.h"
#include "engine/store/preferences.h"
#include "engine/text/numbers.h"
#include "framework/core/state.h"
#include "framework/text/language_manager.h"
#include "sdk/overseas/tvxsdk.h"

static constexpr const char *LANGUAGESAVEDATA = "LGSAVEDT";

static LanguageType languageOfDevice()
{
    static const std::pair<std::string_view, LanguageType> known[] = {
        {"zh", LanguageType::中文}, {"id", LanguageType::印度尼西亚}, {"ko", LanguageType::韩语},
        {"th", LanguageType::泰语}, {"vi", LanguageType::越南语},
    };
    const std::string &country = Device::country();
    if (Device::language() == "zh" && (country == "TW" || country == "HK" || country == "MO"))
        return LanguageType::中文繁体;
    for (const auto &[code, language] : known)
        if (Device::language() == code)
            return language;
    return LanguageType::英文;
}

// A language that the tables do not speak would leave every label empty.
static bool hasTexts()
{
    return !LanguageManager::GetText("kqe_53").empty();
}

static void save()
{
    preferences().setString(LANGUAGESAVEDATA, std::to_string(int(HubState::languageType)));
    preferences().save();
}

void InitLanguage(bool isDefaultEnglish)
{
    if (preferences().has(LANGUAGESAVEDATA)) {
        const int chosen = toInt(preferences().getString(LANGUAGESAVEDATA)).value_or(1);
        HubState::languageType = chosen >= 0 && chosen <= 8 ? LanguageType(chosen) : LanguageType::英文;
        return;
    }
    HubState::languageType = TVXSDK::getLanguage() == "MY" ? LanguageType::马来西亚 : languageOfDevice();
    if (isDefaultEnglish || !hasTexts())
        HubState::languageType = LanguageType::英文;
    save();
}

void chooseLanguage(LanguageType language)
{
    HubState::languageType = language;
    save();
    LanguageSwitch::OnChangeLanguage();
}
