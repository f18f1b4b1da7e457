#pragma once
#include "framework/core/enums.h"

// The player's language: the one that was chosen, or on the first start the device's.
void InitLanguage(bool isDefaultEnglish = false);
void chooseLanguage(LanguageType language); // and tells every text
