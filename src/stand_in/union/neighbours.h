#pragma once
#include "sdk/common/lenient_json.h"
#include "stand_in/islanders/islanders.h"

namespace stand_in {

// The unions of the islands around. Each is no more than its line in the list until somebody looks closer.
struct Neighbours {
    static constexpr int count = 40, firstId = 2001;

    static Json described(int id);                // as in the list of all unions
    static int idOf(const std::string &name);     // 0: of none
    static std::string member(int id, int place); // the president first
    static int members(int id);

    // Their people are drawn from the islanders, under other names.
    static const Islander *find(const std::string &uid);
};

} // namespace stand_in
