#include "data/tables/table_text.h"
#include "framework/text/language_manager.h"

std::string tableText(const std::string &key)
{
    return LanguageManager::GetText(key, LanguageConfigType::林岚的表);
}

std::string uiText(const std::string &key)
{
    return LanguageManager::GetText(key, LanguageConfigType::UI显示的文字);
}
