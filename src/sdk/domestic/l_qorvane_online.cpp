// What the servers keep of the player: a copy of the save, mail, matches and ranks.
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/text/dates.h"
#include "engine/text/delimited.h"
#include "sdk/common/lenient_json.h"
#include "sdk/common/service_dates.h"
#include "sdk/domestic/l_qorvane.h"
#include <nlohmann/json.hpp>

void LQorvane::GameArchive(const std::string &data, Outcome callback)
{
    ask(QorOp::GameArchive,
        [callback](const std::string &answer) {
            if (callback)
                callback(statusOf(answer) == 1, answer);
        },
        {data});
}

void LQorvane::getGameArchive(const std::string &archive_type, Answer callback)
{
    ask(QorOp::getGameArchive, std::move(callback), {archive_type});
}

void LQorvane::resetUserArchives(Answer callback)
{
    ask(QorOp::resetUserArchives, std::move(callback));
}

void LQorvane::checkHeart(Answer callback)
{
    ask(QorOp::checkHeart, std::move(callback));
}

// --- Mail

void LQorvane::getMailList(Answer callback)
{
    ask(QorOp::getMailList, [callback](const std::string &answer) {
        Log::info("OnGetMailResult: " + answer);
        if (callback)
            callback(answer);
    });
}

void LQorvane::delMail(const std::vector<std::string> &ids, Answer callback)
{
    if (!ids.empty())
        ask(QorOp::delMail, std::move(callback), {join(ids, "|")});
}

int LQorvane::GetUnReadMailNum()
{
    return number(QorOp::GetUnReadMailNum);
}

void LQorvane::SetMailCountListener(std::function<void(int)> listener)
{
    mMailCountEvent = std::move(listener);
    GetNeverReadMailNum();
}

void LQorvane::GetNeverReadMailNum()
{
    if (mMailCountEvent)
        mMailCountEvent(GetUnReadMailNum());
}

// --- Matches and ranks

static std::string flag(bool value)
{
    return value ? "1" : "0";
}

void LQorvane::addPvpScore(bool is_win, int rival_score, int max_count, int my_score, Answer callback)
{
    ask(QorOp::addPvpScore, std::move(callback),
        {flag(is_win), std::to_string(rival_score), std::to_string(max_count), std::to_string(my_score)});
}

void LQorvane::getPvpUserList(Answer callback)
{
    ask(QorOp::getPvpUserList, std::move(callback));
}

void LQorvane::getPvpRank(int limit, Answer callback)
{
    ask(QorOp::getPvpRank, std::move(callback), {std::to_string(limit)});
}

void LQorvane::getPvpUserData(const std::string &fuid, Answer callback)
{
    ask(QorOp::getPvpUserData, std::move(callback), {fuid});
}

void LQorvane::getPVPWarRewardList(const std::string &type, Answer callback)
{
    ask(QorOp::getPVPWarRewardList, std::move(callback), {type});
}

void LQorvane::save3V3Score(bool is_win, int max_count, Answer callback)
{
    ask(QorOp::save3V3Score, std::move(callback), {flag(is_win), std::to_string(max_count)});
}

void LQorvane::get3V3Rank(int limit, Answer callback)
{
    ask(QorOp::get3V3Rank, std::move(callback), {limit});
}

void LQorvane::get3V3RandomByRange(Answer callback)
{
    ask(QorOp::get3V3RandomByRange, std::move(callback));
}

void LQorvane::get3V3Top10(Answer callback)
{
    ask(QorOp::get3V3Top10, std::move(callback));
}

void LQorvane::getAllRanks(const std::string &type, Answer callback)
{
    ask(QorOp::getAllRanks, std::move(callback), {type});
}

void LQorvane::setAllRanks(const std::string &type, const std::string &value, Answer callback)
{
    ask(QorOp::setAllRanks, std::move(callback), {type, value});
}

void LQorvane::GetGameRank(Answer callBack)
{
    if (IsHaveInternet())
        ask(QorOp::GetGameRank, std::move(callBack), {"0"});
    else
        showTip("网络异常");
}

void LQorvane::submitRankScore(int score)
{
    if (!IsHaveInternet())
        return;
    const std::string time = serviceTime(DateTime::fromUnix(Clock::seconds()));
    const Json data = {{"score", score}, {"startTime", "0"}, {"nickname", NickName()}, {"distance", time}};
    Log::info("uploadScore:" + textOf(data));
    tell(QorOp::submitRankScore, {textOf(data), ""});
}
