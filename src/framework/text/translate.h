// A row of the translation tables: a key and its text in each language.
#pragma once

#include "engine/core/fields.h"

#include <string>

struct Translate {
    int ID = 0;
    std::string Info; // the key
    std::string Chinese;
    std::string Chinese2; // traditional
    std::string English;
    std::string Thai;
    std::string MalayLanguage;
    std::string Korean;
    std::string Indonesian;
    std::string Arabic;
    std::string Vietnamese;

    FIELDS(ID, Info, Chinese, Chinese2, English, Thai, MalayLanguage, Korean, Indonesian, Arabic, Vietnamese)
};
