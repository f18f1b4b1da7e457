// Written by CreatEnum: the names in the tables of assets/dev.
#pragma once

// One constant for each row of the table aExampleExcel, named by the row's key. The value repeats
// the name, so a misspelt key fails when compiling instead of when looking it up.
struct ItemOfaExampleExcel {
    static constexpr const char *战士 = "战士";
    static constexpr const char *法师 = "法师";
};

// The columns of the same table, taken from its first row only: a field that appears first in a
// later row gets no constant.
struct AttributeOfaExampleExcel {
    static constexpr const char *ID = "ID";
    static constexpr const char *Name = "Name";
    static constexpr const char *AssetName = "AssetName";
    static constexpr const char *HP = "HP";
    static constexpr const char *Attack = "Attack";
    static constexpr const char *Defence = "Defence";
    static constexpr const char *ActPoints = "ActPoints";
    static constexpr const char *ActSpeed = "ActSpeed";
    static constexpr const char *Hit = "Hit";
    static constexpr const char *Dodge = "Dodge";
    static constexpr const char *Critical = "Critical";
};

// The table's name is dsfd; the f before it belongs to the prefix ItemOf.
struct ItemOfdsfd {
    static constexpr const char *鞋子 = "鞋子";
    static constexpr const char *衣服 = "衣服";
    static constexpr const char *武器 = "武器";
    static constexpr const char *帽子 = "帽子";
};

// Columns keep the order that they have in the first row, as the JSON is read into an ordered
// object.
struct AttributeOfdsfd {
    static constexpr const char *ID = "ID";
    static constexpr const char *Name = "Name";
    static constexpr const char *addHP = "addHP";
    static constexpr const char *addAttack = "addAttack";
    static constexpr const char *addDefence = "addDefence";
    static constexpr const char *ActSpeed = "ActSpeed";
    static constexpr const char *Hit = "Hit";
};

// Repeats the names of the struct for dsfd without a clash, because each table has a struct of its
// own.
struct ItemOfequip {
    static constexpr const char *鞋子 = "鞋子";
    static constexpr const char *衣服 = "衣服";
    static constexpr const char *武器 = "武器";
    static constexpr const char *帽子 = "帽子";
};

struct AttributeOfequip {
    static constexpr const char *ID = "ID";
    static constexpr const char *Name = "Name";
    static constexpr const char *addHP = "addHP";
    static constexpr const char *addAttack = "addAttack";
    static constexpr const char *addDefence = "addDefence";
    static constexpr const char *ActSpeed = "ActSpeed";
    static constexpr const char *Hit = "Hit";
};

// The table equip1 is a file beside equip, not a part of it; its rows happen to have the same
// keys.
struct ItemOfequip1 {
    static constexpr const char *鞋子 = "鞋子";
    static constexpr const char *衣服 = "衣服";
    static constexpr const char *武器 = "武器";
    static constexpr const char *帽子 = "帽子";
};

struct AttributeOfequip1 {
    static constexpr const char *ID = "ID";
    static constexpr const char *Name = "Name";
    static constexpr const char *addHP = "addHP";
    static constexpr const char *addAttack = "addAttack";
    static constexpr const char *addDefence = "addDefence";
    static constexpr const char *ActSpeed = "ActSpeed";
    static constexpr const char *Hit = "Hit";
};

// The tables themselves: names of the JSON files without their ending, sorted. The same names
// follow ItemOf and AttributeOf above, so they have to be fit for C++ identifiers.
struct NameOfJson {
    static constexpr const char *aExampleExcel = "aExampleExcel";
    static constexpr const char *dsfd = "dsfd";
    static constexpr const char *equip = "equip";
    static constexpr const char *equip1 = "equip1";
};
