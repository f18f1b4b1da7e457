/*
 * Gathers the .bin files of the private folder into one JSON object, keyed by file name without
 * extension, and spreads such a bundle out into files again. The bundle lies in a subfolder that
 * the flat scan of ReadAllBin does not enter, so it is not packed into itself. Both directions
 * write through SaveData, and their outcome shows only in the log.
 */
#include "data/spare/ios_archive_manager.h"
#include "data/tables/load_datas.h"
#include "engine/store/files.h"
#include "engine/store/places.h"
#include "engine/text/numbers.h"
#include "framework/core/m_debug.h"
#include "sdk/common/lenient_json.h"
#include <filesystem>
#include <nlohmann/json.hpp>

COMPONENT(IOSArchiveManager)

namespace fs = std::filesystem;

std::string IOSArchiveManager::GetIosArchivePath()
{
    const std::string folder = Places::privateFolder() + "/Archive";
    // Does nothing when the folder is already there, so this can run on each call.
    fs::create_directories(folder);
    return folder + "/alldic.bin";
}

bool IOSArchiveManager::SaveData(const std::string &path, const std::string &object)
{
    if (fs::exists(path))
        MDebug::LogError("删除的旧的" + fs::path(path).filename().string());
    return replaceFile(path, object);
}

void IOSArchiveManager::ReadAllBin()
{
    Json all = Json::object(); // by the names of the files
    for (const auto &file : fs::directory_iterator(Places::privateFolder())) {
        const std::string name = file.path().filename(), key = file.path().stem();
        if (!file.is_regular_file() || file.path().extension() != ".bin")
            continue;
        MDebug::LogError(name);
        if (fs::exists(fs::path(LoadDatas::folder) / name)) {
            MDebug::LogError("过滤掉的" + name); // the game ships it
            continue;
        }
        Json object = ParseToJson(readFile(file.path()).value_or(""));
        // A file that parses to null is left out, while the others still go into the bundle.
        if (object.is_null())
            MDebug::LogError("异常的" + name);
        else
            all[key] = std::move(object);
    }
    const std::string bundle = all.dump();
    MDebug::LogError(all.size());
    if (SaveData(GetIosArchivePath(), bundle))
        MDebug::LogError("存档大小" + toText(bundle.size() / 1024) + "kb");
}

// The bundle may come from elsewhere: its names stay within the folder.
static bool isFileName(const std::string &name)
{
    // filename() drops the folders, so "a/b" becomes "b" and no longer equals the name. A zero
    // byte would end the path early in system calls, before the ".bin".
    return !name.empty() && fs::path(name).filename() == name && name.find('\0') == std::string::npos;
}

void IOSArchiveManager::WriteAllBin()
{
    MDebug::LogError("开始写入");
    const Json all = ParseToJson(readFile(GetIosArchivePath()).value_or(""));
    if (!all.is_object())
        return MDebug::LogError("异常的alldic.bin");
    // The first failed write ends the work: files written before it keep their new content, and
    // the closing line of the log is not reached.
    for (const auto &[key, object] : all.items())
        if (isFileName(key) && !SaveData(Places::privateFolder() + "/" + key + ".bin", object.dump()))
            return;
    MDebug::LogError("写入完成");
}
