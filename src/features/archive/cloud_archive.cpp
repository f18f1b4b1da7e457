#include "features/archive/cloud_archive.h"
#include "data/clock/daily.h"
#include "data/save/profile.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "sdk/cloud/cloud_archive_api.h"
#include "sdk/common/lenient_json.h"
#include <nlohmann/json.hpp>

// Packing the save holds up a frame, and binding opens another app: the player sees first what is going on.
static constexpr double untilDrawn = 0.1;

static void wait()
{
    CloudArchive::isWaiting = true;
    CloudArchive::changed();
}

void CloudArchive::turnTo(Page next)
{
    page = next;
    isWaiting = false;
    changed();
}

// Without the rest of the answer, which may hold the key of the copy.
static void logFailure(const std::string &what, const std::string &answer)
{
    std::string told;
    for (const char *part : {"status", "sdk_code", "msg"})
        if (const std::string value = optString(ParseToJson(answer), part, ""); !value.empty())
            told += std::string(" ") + part + ' ' + value;
    Log::warning("archive: " + what + " failed:" + (told.empty() ? " no answer" : told));
}

static void LoginCallback(int status, const std::string &answer)
{
    Log::info(status == 1 ? "登录成功" : "登录失败");
    if (status != 1)
        logFailure("binding the account", answer);
    const CloudArchive::Page page = CloudArchive::page;
    if (page == CloudArchive::Login || page == CloudArchive::LoginFailed) // an earlier answer has led on
        CloudArchive::turnTo(status == 1 ? CloudArchive::Main : CloudArchive::LoginFailed);
}

void CloudArchive::bindAccount()
{
    Loop::postAfter(untilDrawn, [] { V307CloudArchiveAPI::showLogin(LoginCallback); });
}

// --- Uploads of a day

static constexpr DailyCounter usedCount("gau");

static void SetUsedUploadCount(int addNum)
{
    usedCount.set(std::max(0, usedCount.today() + addNum)); // midnight may have begun it anew
}

int CloudArchive::vipLevel()
{
    return PlayerDataManager::Instance().Player.vipLevel;
}

int CloudArchive::remainUploadCount()
{
    static constexpr int allowed[] = {0, 1, 2, 3, 3, 3, 4, 4, 4, 4, 5, 5, 5}; // by VIP level
    const size_t level = size_t(vipLevel());
    return (level < std::size(allowed) ? allowed[level] : 0) - usedCount.today();
}

void CloudArchive::ClearData()
{
    usedCount.reset();
    changed();
}

static void UploadCallBack(const std::string &answer)
{
    const Json reply = ParseToJson(answer);
    const bool isStored = optString(reply, "status", "") == "1";
    if (isStored) {
        CloudArchive::uploadTime = optString(reply, "upload_time", "");
    } else {
        SetUsedUploadCount(-1);
        logFailure("upload", answer);
    }
    CloudArchive::turnTo(isStored ? CloudArchive::Uploaded : CloudArchive::UploadFailed);
}

void CloudArchive::upload()
{
    SetUsedUploadCount(1); // before it is packed, so that the copy knows of it
    Log::info("存储的次数" + std::to_string(usedCount.today()));
    wait();
    Loop::postAfter(untilDrawn, [] { V307CloudArchiveAPI::upload(vipLevel(), "", UploadCallBack); });
}

void CloudArchive::begin()
{
    if (returnUpdate)
        return changed();
    turnTo(V307CloudArchiveAPI::hasAccountBindRecord() ? Main : Login);
}

// --- Downloads

static void DownloadCount(const std::string &answer)
{
    const Json reply = ParseToJson(answer);
    const std::string status = optString(reply, "status", ""), time = optString(reply, "upload_time", "0");
    CloudArchive::uploadTime = status == "1" && time != "0" ? time : "";
    CloudArchive::turnTo(CloudArchive::Download);
    if (status != "1")
        logFailure("looking for the copy", answer);
    if (status == "-5")
        CloudArchive::denied();
}

void CloudArchive::findCopy()
{
    wait();
    V307CloudArchiveAPI::getArchiveStatus(1, DownloadCount);
}

static void downloadFailed(const std::string &status, const std::string &answer)
{
    logFailure("download", answer);
    CloudArchive::returnUpdate = false;
    CloudArchive::failure = status;
    CloudArchive::turnTo(CloudArchive::DownloadFailed);
}

static void DownloadCallBack(bool success, const std::string &answer)
{
    Log::info("下载完成的回调");
    if (!success)
        return downloadFailed(optString(ParseToJson(answer), "status", "0"), answer);
    CloudArchive::turnTo(CloudArchive::Downloaded);
}

static void AnalyDownLoadCode(const std::string &answer)
{
    const Json reply = ParseToJson(answer);
    const std::string status = optString(reply, "status", "");
    const std::string key = optString(optJson(reply, "data"), "secret_key", "");
    Log::info("检测是否有存档==" + status); // the rest holds the key
    if (status != "1" || key.empty())
        return downloadFailed(status == "-3" ? status : "-404", answer);
    Log::info("有存档开始下载");
    V307CloudArchiveAPI::download(key, "", DownloadCallBack);
}

void CloudArchive::download()
{
    returnUpdate = true;
    wait();
    V307CloudArchiveAPI::getArchiveStatus(0, AnalyDownLoadCode);
}
