#include "sdk/domestic/l_qorvane.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/text/dates.h"
#include "engine/text/delimited.h"
#include "sdk/common/l_log.h"
#include "sdk/common/lenient_json.h"
#include "sdk/common/phone_screen_info.h"
#include "sdk/common/server_params.h"
#include "sdk/common/voza_inf.h"
#include "sdk/domestic/voza_control.h"
#include "sdk/items/items.h"
#include "sdk/logs/log_sender.h"
#include "sdk/pay/payment.h"
#include "sdk/pay/voza_manager.h"
#include <fmt/format.h>
#include <nlohmann/json.hpp>

COMPONENT(LQorvane)

static const std::string noNetwork = "网络异常";

LQorvane::LQorvane() = default;
LQorvane::~LQorvane() = default;

Ref<LQorvane> LQorvane::Instance()
{
    if (!current())
        if (auto *found = Scene::find<LQorvane>())
            found->becomeCurrent();
    return static_cast<LQorvane *>(current());
}

// Start of the run

void LQorvane::created()
{
    if (current() && current() != this)
        return;
    becomeCurrent();
    object().keepAcrossScenes();
    LBaseData::appId = appId;
    LItemManager::Instance().LoadConfig();
    Log::info(std::string("当前VOZA平台为: ") + VOZA_Version::PLAT);
}

void LQorvane::firstFrame()
{
    initAPI();
    LRank::Read();
    logSender = std::make_unique<LLogSender>();
    logSender->Initialize();
    getPackageListData();
    if (Is307Offline() && !Device::isEditor())
        doInit(0, [](const SDKAccount *account) { LLog::e(account ? "登录成功" : "登录失败"); });
}

void LQorvane::initAPI()
{
    Log::info("initAPI appId: " + std::to_string(appId));
    Log::info("initAPI forceCheckGG: " + toText(forceCheckGG));
    VOZAControl::getQor().doInitQor();
    if (!Device::isEditor())
        chanelId = LChannelID::Current();
    Log::info("Init End");
    OnInit();

    if (const auto manager = VOZAManager::Instance())
        manager->Initialize();
    LBaseData::gameChannel = LChannelID::IsCMMM() ? LGameChannel::移动MM
                             : LChannelID::IsCM() ? LGameChannel::移动
                             : LChannelID::IsCU() ? LGameChannel::联通
                             : LChannelID::IsCT() ? LGameChannel::电信
                                                  : LBaseData::gameChannel;
    LBaseData::isNeedCurrencyConfirm = true;
}

void LQorvane::RegisterSDKInf(std::shared_ptr<VOZAInf> inf)
{
    Log::info("RegisterSDKInf");
    mInf = std::move(inf);
}

bool LQorvane::IsHaveInternet() const
{
    return Device::isEditor() ? testInternetPC : Device::isOnline();
}

bool LQorvane::isLandscape() const
{
    return Device::screenWidth() > Device::screenHeight();
}

// Requests

void LQorvane::answered(QorOp operation, const std::string &answer)
{
    if (const auto found = waiting.find(operation); found != waiting.end() && found->second)
        Answer(found->second)(answer); // a copy: the action may ask again
}

void LQorvane::request(QorOp operation, Answer callback, const Arguments &arguments)
{
    waiting[operation] = std::move(callback);
    ask(
        operation, [this, operation](const std::string &answer) { answered(operation, answer); }, arguments);
}

void LQorvane::ask(QorOp operation, Answer callback, const Arguments &arguments)
{
    VOZAControl::getQor().call(operation, arguments, callback);
}

JavaValue LQorvane::tell(QorOp operation, const Arguments &arguments)
{
    return VOZAControl::getQor().call(operation, arguments);
}

// What a platform leaves out reads as empty, as 0 or as false.
template<class Result> static Result valueIn(const JavaValue &value)
{
    const Result *found = std::get_if<Result>(&value);
    return found ? *found : Result();
}

std::string LQorvane::text(QorOp operation, const Arguments &arguments)
{
    return valueIn<std::string>(tell(operation, arguments));
}

int LQorvane::number(QorOp operation, const Arguments &arguments)
{
    return valueIn<int>(tell(operation, arguments));
}

bool LQorvane::yes(QorOp operation, const Arguments &arguments)
{
    return valueIn<bool>(tell(operation, arguments));
}

void LQorvane::GameArchive(const std::string &data, Outcome callback)
{
    request(QorOp::GameArchive,
            [callback](const std::string &answer) {
                if (callback)
                    callback(optInt(ParseToJson(answer), "status", 0) == 1, answer);
            },
            {data});
}

void LQorvane::getMailList(Answer callback)
{
    request(QorOp::getMailList, [callback](const std::string &answer) {
        Log::info("OnGetMailResult: " + answer);
        if (callback)
            callback(answer);
    });
}

void LQorvane::delMail(const std::vector<std::string> &ids, Answer callback)
{
    if (ids.empty())
        waiting[QorOp::delMail] = std::move(callback);
    else
        request(QorOp::delMail, std::move(callback), {join(ids, "|")});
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

static std::string flag(bool value)
{
    return value ? "1" : "0";
}

void LQorvane::addPvpScore(bool is_win, int rival_score, int max_count, int my_score, Answer callback)
{
    request(QorOp::addPvpScore, std::move(callback),
            {flag(is_win), std::to_string(rival_score), std::to_string(max_count), std::to_string(my_score)});
}

void LQorvane::save3V3Score(bool is_win, int max_count, Answer callback)
{
    request(QorOp::save3V3Score, std::move(callback), {flag(is_win), std::to_string(max_count)});
}

void LQorvane::GetGameRank(Answer callBack)
{
    if (IsHaveInternet())
        request(QorOp::GetGameRank, std::move(callBack), {"0"});
    else
        showTip(noNetwork);
}

void LQorvane::submitRankScore(int score)
{
    if (!IsHaveInternet())
        return;
    const auto now = DateTime::fromUnix(Clock::seconds());
    const std::string time = fmt::format("{:04}-{:02}-{:02} {:02}:{:02}:{:02}", now.year(), now.month(),
                                         now.day(), now.hour(), now.minute(), now.second());
    const Json data = {{"score", score}, {"startTime", "0"}, {"nickname", NickName()}, {"distance", time}};
    Log::info("uploadScore:" + textOf(data));
    tell(QorOp::submitRankScore, {textOf(data), ""});
}

// Pages

void LQorvane::SetParamJson()
{
    Log::info("SetParamJson: ");
    const int level = mInf ? mInf->GetGameLevel(true) : 0;
    const std::string items = mInf ? mInf->getPackageData() : "";
    tell(QorOp::SetParamJson,
         {LRank::highestScore, int(LPayment::TodayPay()), int(LPayment::TotalPay()), level, items});
}

std::string LQorvane::getParamJson(const std::string &linkType)
{
    const Json parameters = {{"distance", LRank::highestDistance},
                             {"score", LRank::highestScore},
                             {"dropCount", mInf ? mInf->getPackageData() : ""},
                             {"dayCharge", asWritten(LPayment::TodayPay())},
                             {"totalPrice", asWritten(LPayment::TotalPay())},
                             {"level", mInf ? mInf->GetGameLevel(true) : 0},
                             {"linkType", linkType}};
    Log::info("getParamJson:" + textOf(parameters));
    return textOf(parameters);
}

void LQorvane::GetAdPage()
{
    SetParamJson();
    tell(QorOp::GetAdPage);
}

void LQorvane::OpenWebPage(const std::string &data, const std::string &linkType)
{
    if (!IsHaveInternet()) {
        showTip(noNetwork);
        return;
    }
    SetParamJson();
    tell(QorOp::OpenWebPage, {data, linkType, getParamJson(linkType)});
}

void LQorvane::ShowMailDialog(const std::string &)
{
    SetParamJson();
    tell(QorOp::ShowMailDialog);
}

bool LQorvane::ShowActivityPage(bool autoAlertTip)
{
    SetParamJson();
    const bool shown = yes(QorOp::ShowActivityPage);
    if (!shown && autoAlertTip)
        showTip(IsHaveInternet() ? "活动暂未开启，敬请期待" : "数据异常，请检查你的网络");
    return shown;
}

void LQorvane::jumpOPPOGameCenter(std::function<void(bool)> callback)
{
    ask(QorOp::jumpOPPOGameCenter, [callback](const std::string &answer) {
        if (callback)
            callback(answer == "1");
    });
}

// The device

LPhoneScreenInfo LQorvane::getPhoneScreenInfo()
{
    const Json json = ParseToJson(text(QorOp::getPhoneScreenInfo));
    const auto width = toInt(optString(json, "width", ""));
    const auto height = toInt(optString(json, "height", ""));
    const auto dpi = toInt(optString(json, "densityDpi", ""));
    const auto density = toFloat(optString(json, "density", ""));
    if (width && height && dpi && density)
        return {*width, *height, *dpi, *density};
    return {Device::screenWidth(), Device::screenHeight(), int(Device::screenDpi()), 1.0f};
}

void LQorvane::checkInvalidWord(const std::string &content, std::function<void(bool)> isAcceptable)
{
    const auto decode = [isAcceptable](const std::string &answer) {
        if (isAcceptable)
            isAcceptable(optInt(ParseToJson(answer), "status", 1) == 0);
    };
    ask(QorOp::checkInvalidWord, decode, {content});
}
