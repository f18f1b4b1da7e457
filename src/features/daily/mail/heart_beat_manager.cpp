/*
 * Asks the server for a heartbeat at an interval and acts on the answer: mail, a notice of
 * replacement, a new interval and the server's date. frame drives the checks by adding up time,
 * and the answer comes back through a callback into OnCheckHeartCallBack.
 */
#include "features/daily/mail/heart_beat_manager.h"
#include "data/clock/clock_rules.h"
#include "data/clock/time_data_manager.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/stage/stage.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "framework/notice/notices.h"
#include "sdk/common/lenient_json.h"
#include "sdk/domestic/l_qorvane.h"
#include <nlohmann/json.hpp>

COMPONENT(HeartBeatManager)

void HeartBeatManager::frame()
{
    // Gaining or losing focus fills the timer, so the check runs in this same frame.
    if (std::exchange(hadFocus, Stage::hasFocus) != Stage::hasFocus)
        temp = float(timing);
    if (temp < float(timing)) {
        temp += Time::delta;
    } else {
        temp = 0;
        CheckHeart();
    }
}

void HeartBeatManager::CheckHeart()
{
    if (const Ref<LQorvane> sdk = LQorvane::Instance())
        sdk->checkHeart([self = Ref<HeartBeatManager>(this)](const std::string &answer) {
            // The component may be gone by the time the answer comes.
            if (self)
                self->OnCheckHeartCallBack(answer);
        });
}

void HeartBeatManager::ResetHeartBeat()
{
    // Without the cancel, a second repetition would run beside the first.
    cancelInvoke("CheckHeart");
    invokeEvery("CheckHeart", float(timing), float(timing));
}

bool HeartBeatManager::CorrectTime()
{
    const Ref<LQorvane> sdk = LQorvane::Instance();
    const std::string channel = sdk ? sdk->getChannelID() : "";
    const bool isTestChannel = channel == "5123478" || channel == "7316258";
    // False only on the two listed channels while the state holds 1; without an SDK the channel is
    // empty and the result is true.
    return !isTestChannel || HubState::CorrectTime != 1;
}

void HeartBeatManager::ShowReplacement()
{
    toast("kqe_293");
}

static void takeTime(const std::string &date)
{
    Log::info("日期:" + date);
    const auto time = DateTime::parse(date);
    // A date that cannot be read is dropped. The call below takes a DateTime, so it is another
    // overload and not a recursion.
    if (time && !HubState::AllowTestButton && HeartBeatManager::CorrectTime())
        takeTime(*time);
}

void HeartBeatManager::OnCheckHeartCallBack(const std::string &backStr)
{
    const Json answer = ParseToJson(backStr);
    const std::string status = optString(answer, "status", "0");
    Log::info("获得心跳信息" + status); // the rest holds the player's token
    // The content may lie under "data" or be the answer itself. A missing status reads as "0" and
    // ends the handling.
    const Json &content = answer.contains("data") ? optJson(answer, "data") : answer;
    if (status == "0" || !content.is_object())
        return;
    gotMail(textOf(content));
    if (optString(content, "is_replacement", "") == "1")
        ShowReplacement();
    // A missing or smaller value keeps the old interval; 0 would send a check every frame.
    if (const int period = optInt(content, "time", 0); period >= 1)
        timing = period;
    if (content.contains("date"))
        takeTime(optString(content, "date", ""));
    MDebug::LogError(content.contains("token_code") ? "token==True" : "token==False");
}
