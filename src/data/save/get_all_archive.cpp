#include "data/save/get_all_archive.h"
#include "data/save/save_data_manager.h"
#include "data/save/save_key.h"
#include "data/save/saved.h"
#include "data/save/server_save_cache.h"
#include "engine/core/log.h"
#include "engine/text/delimited.h"
#include "sdk/common/lenient_json.h"
#include "sdk/domestic/l_qorvane.h"
#include <nlohmann/json.hpp>

void GetAllArchive::DownLoadArchive(const std::string &key, std::function<void(const std::string &)> onLoad)
{
    LQorvane::Instance()->getGameArchive(key, std::move(onLoad));
}

// False when the reply holds no entries.
static bool DealArchive(const std::string &reply)
{
    const Json json = ParseToJson(reply);
    const Json &entries = optJson(json, "data");
    if (!entries.is_object())
        return false;
    Log::info("获取的存档" + toText(entries.size()));
    SaveDataManager::clearGameArchiveDic();
    for (const auto &[key, value] : entries.items())
        if (const std::string text = textOf(value); !text.empty())
            SaveDataManager::SetGameArchiveDic(key, text);
    SavedEntry::forgetAll();
    return true;
}

void GetAllArchive::DownLoadArchive(std::function<void()> act, std::function<void()> fail,
                                    std::function<bool()> isAwaited)
{
    std::vector<std::string> keys = SaveKey::all();
    std::erase_if(keys, [](const std::string &key) { return key == "2" || key == "3"; }); // for rivals only
    DownLoadArchive(join(keys, "|"), [=](const std::string &reply) {
        if (isAwaited && !isAwaited())
            return;
        if (const auto &next = DealArchive(reply) ? act : fail)
            next();
    });
}

void GetAllArchive::SetAllArchive()
{
    for (const std::string &key : SaveKey::all())
        if (const std::string entry = SaveDataManager::GetGameArchiveDic(key); !entry.empty())
            ServerSaveCache::SendDataCache[key] = entry;
    Log::info("SetAll");
}
