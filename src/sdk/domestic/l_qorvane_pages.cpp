// The publisher's pages, with what they are told of the player, and the device.
#include "engine/core/log.h"
#include "engine/device/device.h"
#include "engine/text/numbers.h"
#include "sdk/common/lenient_json.h"
#include "sdk/common/phone_screen_info.h"
#include "sdk/common/voza_inf.h"
#include "sdk/domestic/l_qorvane.h"
#include "sdk/items/items.h"
#include "sdk/pay/l_payment.h"
#include <nlohmann/json.hpp>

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
        showTip("网络异常");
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

void LQorvane::GetActivityPageData(Answer callback)
{
    ask(QorOp::GetActivityPageData, std::move(callback));
}

void LQorvane::GetGameParam(const std::string &json, Answer callback)
{
    ask(QorOp::GetGameParam, std::move(callback), {json});
}

std::string LQorvane::getBasicWebParams()
{
    return text(QorOp::getBasicWebParams);
}

std::string LQorvane::get307H5UrlOversea()
{
    return text(QorOp::get307H5UrlOversea);
}

std::string LQorvane::DesEncrypt(const std::string &plain)
{
    return text(QorOp::DesEncrypt, {plain});
}

void LQorvane::OpenKefu()
{
    tell(QorOp::OpenKefu);
}

void LQorvane::jumpUserprivacyPage()
{
    tell(QorOp::jumpUserprivacyPage);
}

void LQorvane::jumpUserServerPage()
{
    tell(QorOp::jumpUserServerPage);
}

void LQorvane::jumpToMarket()
{
    tell(QorOp::jumpToMarket);
}

void LQorvane::submitComments(const std::string &content)
{
    tell(QorOp::submitComments, {content});
}

void LQorvane::launchGameCenter()
{
    tell(QorOp::launchGameCenter);
}

bool LQorvane::isFormGameCenter()
{
    return yes(QorOp::isFormGameCenter);
}

// --- The device

std::string LQorvane::getDeviceId()
{
    return text(QorOp::getDeviceId);
}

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
            isAcceptable(statusOf(answer, 1) == 0);
    };
    ask(QorOp::checkInvalidWord, decode, {content});
}

bool LQorvane::isInstallDY()
{
    return yes(QorOp::isInstallDY);
}

bool LQorvane::isInstallQQ()
{
    return yes(QorOp::isInstallQQ);
}

bool LQorvane::isInstallWX()
{
    return yes(QorOp::isInstallWX);
}

bool LQorvane::IsPackageInstalled(const std::string &pkgName)
{
    return yes(QorOp::IsPackageInstalled, {pkgName});
}

void LQorvane::OpenApp(const std::string &pkgName)
{
    tell(QorOp::OpenApp, {pkgName});
}

void LQorvane::GetClipboardContent(Answer callback)
{
    ask(QorOp::GetClipboardContent, std::move(callback));
}
