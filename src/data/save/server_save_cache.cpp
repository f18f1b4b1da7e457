/*
 * Replaces an entry's waiting text with its newest one, until isSend stops the recording.
 */
#include "data/save/server_save_cache.h"
#include "engine/core/log.h"

void ServerSaveCache::RecordSeverDataInCache(const std::string &serverKey, const std::string &serverData)
{
    if (isSend)
        return;
    SendDataCache[serverKey] = serverData;
    Log::info("save in cache");
}
