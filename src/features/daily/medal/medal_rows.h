// The tables of the medal pass.
#pragma once
#include "data/tables/table.h"
#include "engine/core/fields.h"
#include "features/daily/common/rewards.h"
#include "windows/panel_name.h"
#include <span>

// Goods that a paid track advertises.
struct MedalPerk {
    GoodsInfo goods;
    bool comesAtOnce; // the others only tell what its rows will bring
};

// A season that the player can choose.
struct Medal {
    int limit = 0; // of the experience that tasks give in a week
    std::string reward0;
    int Type = 0, pay1 = 0, pay2 = 0;
    std::string reward1, reward2; // of the two paid tracks: "id:count:flag,..."
    std::string photo, photo1;    // the second is its picture
    int skin = 0, info = 0;       // the second is the number of its text
    FIELDS(limit, reward0, Type, pay1, pay2, reward1, reward2, photo, photo1, skin, info)

    daily::Goods BonusShowList() const;
    std::vector<MedalPerk> Reward1Array() const;
    std::vector<MedalPerk> Reward2Array() const;
};

// What a level of a season gives.
struct MedalReward {
    int ID = 0, level = 0, Type = 0;
    std::string medal1, medal2; // free and paid: "id:count,..."
    int exp = 0;                // that leads to this level from the one before
    FIELDS(ID, level, Type, medal1, medal2, exp)

    daily::Goods NormalMedalReward() const;
    daily::Goods AdvancedMedalReward() const;
};

// What a task may ask for: a row of medal_rows.cpp.
struct MedalTaskEventKey {
    const char *name;    // whoever does it broadcasts this through the EventCenter
    PanelName way;       // where it is done. Null: pressing the task's button is all that it takes
    const char *picture; // a sign

    static std::span<const MedalTaskEventKey> all();
};

struct MedalTask {
    int id = 0;
    std::string describe;
    int task_type = 0, fight_type = 0, equip_type = 0, week_time = 0, exp = 0;
    std::string mapid;
    FIELDS(id, describe, task_type, fight_type, equip_type, week_time, exp, mapid)

    const MedalTaskEventKey &GetEventKey() const;
    std::vector<int> MapIdList() const; // spare
};

struct MedalTables {
    static Table<const Medal> seasons;
    static Table<const MedalReward> rewards;
    static Table<const MedalTask> tasks;
};
