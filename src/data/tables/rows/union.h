// The union: titles, messages, red packets, tasks, shop.
#pragma once
#include "data/tables/table_text.h"
#include "engine/core/fields.h"
#include <string>
#include <vector>

// A title and the contribution that it needs.
struct GroupPrefixsData {
    int contribution = 0;
    std::string prefix;
    int level = 0, id = 0;
    FIELDS(contribution, prefix, level, id)
};

// The lines of a help text, separated by semicolons.
struct GroupMsgData {
    int id = 0;
    std::string describe;
    FIELDS(id, describe)

    std::string LDescribe() const { return tableText(describe); }
};

// A red packet that a charge puts into the union.
struct GroupRedPacketData {
    int id = 0, chargemin = 0, chargemax = 0;
    std::string name;
    int diamond = 0, number = 0;
    FIELDS(id, chargemin, chargemax, name, diamond, number)
};

// A daily task of the union.
struct GroupTaskData {
    int id = 0, task = 0;
    std::string name, describe;
    int task_type = 0, damage = 0, pass_time = 0, day_time = 0, diamond = 0, gold = 0, contribution = 0,
        money = 0;
    FIELDS(id, task, name, describe, task_type, damage, pass_time, day_time, diamond, gold, contribution,
           money)

    std::string LName() const { return tableText(name); }
    std::string LDescribe() const { return tableText(describe); }
};

// What a degree of finished union tasks gives.
struct GrouptaskRewardData {
    int id = 0, degree = 0, item = 0, number = 0;
    FIELDS(id, degree, item, number)
};

// An offer of the union shop.
struct GroupShop {
    int id = 0, type = 0, itemid = 0, number = 0, limit = 0, cost_type = 0, cost = 0;
    FIELDS(id, type, itemid, number, limit, cost_type, cost)

    std::string ToString() const;
    static GroupShop Parse(const std::string &text);
};
