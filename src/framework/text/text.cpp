/*
 * Breaks lines after the lookup, so breaks written in the translation count.
 */
#include "framework/text/text.h"
#include "framework/text/language_manager.h"

std::string text(const std::string &key)
{
    return withLineBreaks(LanguageManager::GetText(key));
}
