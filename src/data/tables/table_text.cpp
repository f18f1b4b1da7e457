/*
 * Looks up a table's text key among the 林岚的表 texts.
 */
#include "data/tables/table_text.h"
#include "framework/text/language_manager.h"

std::string tableText(const std::string &key)
{
    return LanguageManager::GetText(key, LanguageConfigType::林岚的表);
}
