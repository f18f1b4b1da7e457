#pragma once
#include "engine/text/ordered_map.h"
#include <string>

// The newest value of each save entry written in this run, ready to be sent to the server. ServerSaveManager,
// which sends it, inherits it.
struct ServerSaveCache {
    static inline OrderedMap<std::string, std::string> SendDataCache; // by archive key
    static inline bool isSend = false;                                // it was sent; nothing more is recorded
    static inline bool isBlack = false;                               // the server has banned the player

    static void RecordSeverDataInCache(const std::string &serverKey, const std::string &serverData);
};
