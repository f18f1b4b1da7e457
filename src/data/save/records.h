// The player's heroes, goods and achievements as texts of the save archive. A text that does not fit gives
// none.
#pragma once
#include "data/tables/rows/gear.h"
#include <optional>

struct SeparatorString {
    // Between the sections of a hero, and between the records of a section.
    static constexpr const char *roleSaveData[] = {";", ",", ":"};
    // Between a goods record and its attributes, and between those.
    static constexpr const char *goodSaveData[] = {":", "="};
    // Between the goods records of one entry.
    static constexpr const char *otherSaveData[] = {"?"};
};

// One item, piece of gear, card, rune or zecter: "6001_1_5_3_0_0:12_0.05=14_30". Without an id it is an empty
// slot.
struct GoodsSaveData {
    int ID = -1, Num = 0, Level = 0, Quality = 0, exp = 0;
    bool BoolValue = false; // what it says depends on the kind of goods
    std::vector<AttributeSaveData> Attribute;
    FIELDS(ID, Num, Level, Quality, exp, BoolValue, Attribute)

    void addTo(std::string &text) const;
    std::string ToString() const;
    static std::optional<GoodsSaveData> Parse(const std::string &text);
    bool operator==(const GoodsSaveData &) const = default;
};

struct RoleSaveData {
    int ID = 0, useSkinId = 0, Level = 0, Quality = 0, Exp = 0, breakExp = 0;
    bool isOwn = false, isNew = false;
    int SkinLevel = 0;
    std::vector<GoodsSaveData> Equipments, Runes;
    GoodsSaveData Zecter;
    std::vector<GoodsSaveData> Cards;
    std::vector<AttributeSaveData> Skills; // id and level
    std::vector<int> tiesLevel{0, 0, 0};
    int curSkineleve = 1;
    FIELDS(ID, useSkinId, Level, Quality, Exp, breakExp, isOwn, isNew, SkinLevel, Equipments, Runes, Zecter,
           Cards, Skills, tiesLevel, curSkineleve)

    std::string ToString() const;
    // Cards are read only from texts without the last ";": the equipped cards have an entry of their own.
    static std::optional<RoleSaveData> Parse(const std::string &text);
};

struct AchievementSaveData {
    int ID = 0;
    bool isReached = false, isAwardGet = false, isTeachFinish = false, isShow = false;
    int passedTimes = 0, intensifyTimes = 0;
    FIELDS(ID, isReached, isAwardGet, isTeachFinish, isShow, passedTimes, intensifyTimes)

    std::string ToString() const; // "12_True_False_False_True_3_0"
    static std::optional<AchievementSaveData> Parse(const std::string &text);
};

// How older versions kept an item: its fields joined by "_", and its attributes joined by ";".
struct GoodsSaveSampleData {
    std::string bD, aS;
    FIELDS(bD, aS)
};
