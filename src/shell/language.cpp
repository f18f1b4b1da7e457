#include "shell/language.h"
#include "engine/device/device.h"
#include "engine/draw/glyphs.h"
#include "engine/steps/steps.h"
#include "engine/store/preferences.h"
#include "engine/text/numbers.h"
#include "framework/core/m_debug.h"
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
    if (TVXSDK::getLanguage() == "MY")
        return LanguageType::马来西亚;
    const std::string &country = Device::country();
    if (Device::language() == "zh" && (country == "TW" || country == "HK" || country == "MO"))
        return LanguageType::中文繁体;
    for (const auto &[code, language] : known)
        if (Device::language() == code)
            return language;
    return LanguageType::英文;
}

// A language that the tables do not speak would leave every label empty, or with its key.
static bool hasTexts()
{
    const std::string key = "kqe_53", text = LanguageManager::GetText(key);
    return !text.empty() && text != key;
}

static std::string nameOf(LanguageType language)
{
    static constexpr const char *names[] = {"中文", "英文",       "中文繁体", "泰语",  "马来西亚",
                                            "韩语", "印度尼西亚", "阿拉伯语", "越南语"};
    return size_t(language) < std::size(names) ? names[size_t(language)] : std::to_string(int(language));
}

static void speak(LanguageType language)
{
    HubState::languageType = language;
    drawAsInTaiwan(language == LanguageType::中文繁体);
}

static void save()
{
    preferences().setString(LANGUAGESAVEDATA, std::to_string(int(HubState::languageType)));
    preferences().save();
}

void InitLanguage(bool isDefaultEnglish)
{
    const bool wasChosen = preferences().has(LANGUAGESAVEDATA);
    if (wasChosen)
        speak(LanguageType(toInt(preferences().asText(LANGUAGESAVEDATA)).value_or(1)));
    else
        speak(isDefaultEnglish ? LanguageType::英文 : languageOfDevice());
    if (!wasChosen) { // the device's language, for a version that has its texts
        MDebug::LogError("没有设置语言存档");
        save();
    }
    if (!hasTexts())
        speak(LanguageType::英文);
    MDebug::LogError("当前语言：" + nameOf(HubState::languageType));
}

void chooseLanguage(LanguageType language)
{
    speak(language);
    save();
    LanguageSwitch::OnChangeLanguage();
}

// For steps files, by the names that the files of texts use.
static void chooseByName(const StepWords &given)
{
    static const std::map<std::string, LanguageType> languages = {
        {"en", LanguageType::英文}, {"zh", LanguageType::中文}, {"tw", LanguageType::中文繁体}};
    if (!languages.contains(given[0]))
        throw StepFailed("the languages are en, zh and tw");
    chooseLanguage(languages.at(given[0]));
}
static const StepWord languageWord("language", "NAME", chooseByName, StepWord::Before);
