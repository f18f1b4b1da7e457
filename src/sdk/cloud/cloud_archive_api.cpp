#include "sdk/cloud/cloud_archive_api.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/messages.h"
#include "engine/device/device.h"
#include "engine/store/files.h"
#include "engine/store/preferences.h"
#include "engine/text/encodings.h"
#include "sdk/bridge/java_call.h"
#include "sdk/bridge/result_receiver.h"
#include "sdk/cloud/lzma_text.h"
#include "sdk/cloud/save_container.h"
#include "sdk/cloud/travelling_preferences.h"
#include "sdk/common/lenient_json.h"
#include <filesystem>
#include <nlohmann/json.hpp>

static const char *const gameFile = "games_bin", *const preferenceFile = "game_archive",
                         *const boundKey = "__account_bind_record__";

static const JavaClass &platform()
{
    static const JavaClass java("dad.ozeza.va.zero.cloudArchive.CloudArchiveAPI"), none;
    if (!Device::isEditor())
        return java;
    Log::info("云存档需要在手机上可用！");
    return none;
}

// Calls the platform with the given arguments and whoever hears the answer. The player waits for it, so long
// silence is an empty answer; only binding the account takes as long as the player likes.
template<class... Arguments> static void
ask(const char *method, const char *tag, V307CloudArchiveAPI::Answer callback, const Arguments &...arguments)
{
    const JavaClass &java = platform();
    if (!java)
        return callback("");
    const std::string receiver =
        ResultReceiver::createCallback(std::string("LCloudArchiveAPI_") + tag, std::move(callback));
    askJava(java, method, receiver, {arguments..., receiver, ResultReceiver::METHOD});
    constexpr double patience = 60; // seconds
    if (std::string_view(method) != "bindAccount")
        Loop::postAfter(patience, [receiver] { Messages::send(receiver, ResultReceiver::METHOD, ""); });
}

// --- The account

bool V307CloudArchiveAPI::hasAccountBindRecord()
{
    return preferences().getInt(boundKey) == 1;
}

static void rememberBound(bool isBound)
{
    preferences().setInt(boundKey, isBound);
    preferences().save();
}

void V307CloudArchiveAPI::showLogin(std::function<void(int, const std::string &)> callback)
{
    if (!platform())
        return callback(0, "");
    ask("bindAccount", "login", [callback](const std::string &answer) {
        const int status = statusOf(answer, -1);
        rememberBound(status == 1);
        callback(status, answer);
    });
}

void V307CloudArchiveAPI::getArchiveStatus(int type, Answer callback)
{
    const auto note = [callback](const std::string &answer) {
        if (statusOf(answer) == -400) // the account is not bound any more
            rememberBound(false);
        callback(answer);
    };
    ask("getStatus", "getStatus", note, type);
}

// --- Upload

// Where this device keeps the files of the save, by their keys.
static OrderedMap<std::string, std::string> getGameArchives()
{
    OrderedMap<std::string, std::string> paths;
    const Json named = ParseToJson(JavaCall<std::string()>(platform(), "getGameArchivePathWithSDK")());
    for (const auto &[key, path] : named.items())
        paths[key] = textOf(path);
    return paths;
}

// The file for the platform to send; none when a file of the save is missing or half written.
static std::string getUploadArchivePath(const std::string &binFilePath)
{
    const auto refuse = [](const std::string &why) {
        Log::warning("archive: " + why);
        return "";
    };
    if (!preferences().flush())
        return refuse("the disk doesn't take the save");
    SavedFiles files;
    const auto paths = getGameArchives();
    for (const auto &[key, path] : paths) {
        if (files.empty())
            Log::info("[" + key + "]getUploadArchivePath > path > " + path);
        const auto content = readFile(path);
        if (!content || !checkIsXmlFile(*content))
            return refuse(path + " is missing or half written");
        Log::info("getUploadArchivePath checkArchiveValidate finish");
        files[key] = key == preferenceFile ? rmInvalidKeys(*content) : *content;
    }
    if (files.empty())
        return refuse("the device names no file to copy");
    if (const auto content = binFilePath.empty() ? std::nullopt : readFile(binFilePath))
        files[gameFile] = *content;
    const std::string folder = std::filesystem::path(paths.begin()->second).parent_path();
    const std::string packed = folder + "/b64_target_compress";
    const std::string container = zipFile(files);
    if (container.size() > Outside::save)
        return refuse("the save is too large to be read back");
    return replaceFile(packed, toBase64(CompressFileLZMA(container)))
               ? packed
               : refuse("the disk doesn't take the copy");
}

// The platform may be about to write one of the files, so a few tries are made.
static void packAndSend(int vipLevel, const std::string &binFilePath, V307CloudArchiveAPI::Answer callback,
                        int triesLeft)
{
    const std::string packed = getUploadArchivePath(binFilePath);
    Log::info("tmpPath=" + packed);
    if (!packed.empty()) {
        const auto finish = [callback, packed](const std::string &answer) {
            callback(answer);
            if (!answer.empty()) // else the platform may still be reading it
                std::filesystem::remove(packed);
        };
        return ask("upload", "upload", finish, vipLevel, packed);
    }
    Loop::postAfter(0.1, [=] {
        if (triesLeft > 0)
            return packAndSend(vipLevel, binFilePath, callback, triesLeft - 1);
        Log::error("tmpPath empty");
        callback("");
    });
}

void V307CloudArchiveAPI::upload(int vipLevel, const std::string &binFilePath, Answer callback)
{
    if (!platform())
        return callback("");
    packAndSend(vipLevel, binFilePath, std::move(callback), 2);
}

// --- Download

// Where a restore ended, as the answer's "sdk_code" tells.
enum RestoreCode {
    Restored = 1,
    NoPath = -100,
    NoKey = -101,
    NotPacked = -102,
    NoXml = -103,
    NoFiles = -104,
    NoAnswer = -105,
    Failed = -106,
    NotNoted = -107,
    NotWritten = -109,
};

// All or none of them. The preferences come last, since the running game holds them too.
static bool writeSave(const SavedFiles &files, const OrderedMap<std::string, std::string> &paths)
{
    std::vector<std::pair<std::string, bool>> written; // and whether there was such a file before
    const auto write = [&](const SavedFiles::Entry &file) {
        const std::string *path = file.first == preferenceFile ? nullptr : paths.find(file.first);
        if (!path)
            return true;
        Log::info("rewrite " + file.first + " => " + *path);
        const bool wasThere = std::filesystem::exists(*path);
        if (!replaceFile(*path, file.second))
            return false;
        written.emplace_back(*path, wasThere);
        return true;
    };
    if (std::all_of(files.begin(), files.end(), write) && rewriteArchiveAnd(files.at(preferenceFile)))
        return true;
    for (const auto &[path, wasThere] : written)
        wasThere ? undoReplace(path) : std::filesystem::remove(path);
    return false;
}

// Everything is looked at before the first file is written, so that a damaged copy changes nothing.
static RestoreCode restore(const SavedFiles &files, const std::string &gameBinPath)
{
    auto paths = getGameArchives();
    if (!gameBinPath.empty())
        paths[gameFile] = gameBinPath;
    for (const auto &[key, content] : files)
        if (paths.contains(key) && key != gameFile && !checkIsXmlFile(content))
            return NoXml;
    return writeSave(files, paths) ? Restored : NotWritten;
}

// Older copies have the game's own file under another key with "bin" in it.
static bool findGameFile(SavedFiles &files)
{
    std::optional<std::string> found;
    for (const auto &[key, content] : files)
        if (key.find("bin") != key.npos)
            found = content;
    if (found && !files.contains(gameFile))
        files[gameFile] = *found;
    return found.has_value();
}

static RestoreCode restoreFrom(const Json &answer, const std::string &gameBinPath)
{
    if (!answer.is_object())
        return NoAnswer;
    const std::string path = optString(answer, "path", "");
    if (path.empty())
        return NoPath;
    if (optString(answer, "key", "").empty())
        return NoKey;
    const std::string fetched = readFile(path).value_or("");
    const std::string content = DecompressFileLZMA(fromBase64(fetched).value_or(fetched));
    if (content.empty())
        return NotPacked;
    if (checkIsXmlFile(content)) // older copies are the preferences alone
        return restore({{preferenceFile, content}}, "");
    Log::info("unZipFile True, " + path);
    auto files = unZipFile(content);
    if (!files || !files->contains(preferenceFile))
        return NoFiles;
    return gameBinPath.empty() || findGameFile(*files) ? restore(*files, gameBinPath) : NoFiles;
}

static RestoreCode tryToRestoreFrom(const Json &answer, const std::string &gameBinPath)
{
    try {
        return restoreFrom(answer, gameBinPath);
    } catch (const std::exception &error) {
        Log::error(std::string("the cloud's copy cannot be used: ") + error.what());
        return Failed;
    }
}

static std::string withCode(Json answer, RestoreCode code)
{
    if (!answer.is_object())
        answer = Json::object();
    answer["sdk_code"] = int(code);
    return textOf(answer);
}

void V307CloudArchiveAPI::NotifyArchiveToServer(const std::string &, std::function<void(bool)> callback)
{
    ask("notifyDownloadResult", "notify",
        [callback](const std::string &answer) { callback(statusOf(answer) == 1); });
}

void V307CloudArchiveAPI::download(const std::string &, const std::string &gameBinPath,
                                   std::function<void(bool, const std::string &)> callback)
{
    if (!platform())
        return callback(false, "");
    ask("download", "download", [=](const std::string &text) {
        if (text.empty()) // nothing came, so nothing went wrong with it
            return callback(false, withCode({}, Restored));
        const Json answer = ParseToJson(text);
        const RestoreCode code = tryToRestoreFrom(answer, gameBinPath);
        if (code != Restored)
            return callback(false, withCode(answer, code));
        // Whatever comes of this, the save is the other one now.
        preferences().handOver();
        NotifyArchiveToServer(optString(answer, "key", ""), [=](bool isNoted) {
            callback(true, withCode(answer, isNoted ? Restored : NotNoted));
        });
    });
}
