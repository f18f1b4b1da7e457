/*
 * Lists the keys of the archive as decimal texts, built from ranges of the enum.
 */
#include "data/save/save_key.h"

std::vector<std::string> SaveKey::all()
{
    // Both ends count: 50 + 99 + 1 gives 150 keys.
    constexpr struct {
        SAVE_KEY_ENUM first, last;
    } ranges[] = {
        {SAVE_KEY_ENUM::玩家, SAVE_KEY_ENUM::备用15},
        {SAVE_KEY_ENUM::星辉侠1, SAVE_KEY_ENUM::星辉侠99},
        {SAVE_KEY_ENUM::基础, SAVE_KEY_ENUM::基础},
    };
    std::vector<std::string> keys;
    for (const auto &[first, last] : ranges)
        for (int key = int(first); key <= int(last); ++key)
            keys.push_back(std::to_string(key));
    return keys;
}
