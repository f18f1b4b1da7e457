#include "features/pvp/pc_tester.h"
#include "engine/core/object.h"
#include "engine/text/numbers.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "sdk/common/lenient_json.h"

COMPONENT(PCTester)

void PCTester::created()
{
    instance = this;
    object().keepAcrossScenes();
}

void PCTester::postAs(Text guid, std::string_view path, const Http::Form &own, Answer callback)
{
    const std::string address = (useHttps || path == DELETEMAIL_URL ? "https://" : "http://") +
                                (path == ACTIVITY_URL ? activityHost : apiHost) + std::string(path);
    MDebug::Log(address);
    Http::Form form = {{"channel_id", channelId}, {"app_id", appId}, {"guid", guid},
                       {"version", version},      {"unlock", "1"},   {"singing", toText(singing)},
                       {"versionCode", "10"}};
    form.insert(form.end(), own.begin(), own.end());
    Http::post(address, form, [callback](const Http::Answer &answer) {
        if (callback)
            callback(answer.body);
    });
}

// --- The archive

PCTester::Answer PCTester::OnGameArchiveResult(Outcome callback)
{
    return [callback](Text reply) {
        if (callback)
            callback(statusOf(reply) == 1, reply);
    };
}

void PCTester::GameArchive(Text data, Outcome callback)
{
    post(SENDGAMEARCHIVE_URL, {{"data", data}}, OnGameArchiveResult(callback));
}

void PCTester::getGameArchive(Text archive_type, Answer callback)
{
    post(GETGAMEARCHIVE_URL, {{"archive_type", archive_type}}, [callback](Text reply) {
        MDebug::Log("data:" + reply);
        if (callback)
            callback(reply);
    });
}

// --- The arenas

static Http::Form scoreForm(bool isWin, int rivalScore, int maxCount, int myScore)
{
    return {{"is_win", toText(isWin)},
            {"rival_score", toText(rivalScore)},
            {"max_count", toText(maxCount)},
            {"my_score", toText(myScore)}};
}

void PCTester::getPvpUserList(Answer callback)
{
    post(GETPVPUSERLIST_URL, {}, callback);
}

void PCTester::getPvpUserData(Text fuid, Answer callback)
{
    post(GETPVPUSERDATA_URL, {{"rival_id", fuid}}, callback);
}

void PCTester::addPvpScore(bool is_win, int rival_score, int max_count, int my_score, Answer callback)
{
    post(ADDPVPSCORE_URL, scoreForm(is_win, rival_score, max_count, my_score), callback);
}

void PCTester::getPvpRank(int limit, Answer callback)
{
    post(GETPVPRANK_URL, {{"limit", toText(limit)}}, callback);
}

void PCTester::get3V3RandomByRange(Answer callback)
{
    post(GET3V3RANDOMBYRANGE_URL, {}, callback);
}

void PCTester::save3V3Score(bool is_win, int max_count, Answer callback)
{
    post(SAVE3V3SCORE_URL, {{"is_win", toText(is_win)}, {"max_count", toText(max_count)}}, callback);
}

void PCTester::get3V3Top10(Answer callback)
{
    post(GET3V3TOP10_URL, {}, callback);
}

void PCTester::get3V3Rank(int limit, Answer callback)
{
    post(GET3V3RANK_URL, {{"limit", toText(limit)}}, callback);
}

// --- Rankings, and the rest

void PCTester::setAllRanks(Text type, Text value, Answer callback)
{
    post(SETALLRANKS_URL, {{"type", type}, {"value", value}}, callback);
}

void PCTester::getAllRanks(Text type, Answer callback)
{
    MDebug::Log(type);
    post(GETALLRANKS_URL, {{"type", type}}, callback);
}

void PCTester::ChceckHeartBeat(Answer callback)
{
    post(HEARTBEAT_URL, {{"androidid", "1"}}, callback);
}

void PCTester::DeleteMail(Text mainId, Answer callback)
{
    post(DELETEMAIL_URL, {{"mail_ids", mainId}, {"androidid", "1"}}, callback);
}

void PCTester::GetGetActivityList(Answer callback)
{
    post(ACTIVITY_URL, {}, callback);
}

void PCTester::GetGameParam(Text json)
{
    post(GetGameParam_URL, {{"data", json}}, nullptr);
}

// --- Made-up players

void PCTester::VirtulGameArchive(Text data, Outcome callback, Text madeUp)
{
    if (HubState::AllowTestButton)
        postAs(madeUp, SENDGAMEARCHIVE_URL, {{"data", data}}, OnGameArchiveResult(callback));
}

void PCTester::virtualAddPvpScore(bool is_win, int rival_score, int max_count, int my_score, Answer callback,
                                  Text madeUp)
{
    if (HubState::AllowTestButton)
        postAs(madeUp, ADDPVPSCORE_URL, scoreForm(is_win, rival_score, max_count, my_score), callback);
}

void PCTester::setVirtualRanks(Text type, Text value, Answer callback, Text madeUp)
{
    if (HubState::AllowTestButton)
        postAs(madeUp, SETALLRANKS_URL, {{"type", type}, {"value", value}}, callback);
}
