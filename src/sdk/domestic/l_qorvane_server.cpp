// What the servers set: the package list, its parameters, and the features that they switch on.
#include "engine/core/log.h"
#include "engine/device/device.h"
#include "engine/store/preferences.h"
#include "engine/text/delimited.h"
#include "sdk/common/lenient_json.h"
#include "sdk/common/player_utils.h"
#include "sdk/common/server_params.h"
#include "sdk/domestic/l_qorvane.h"
#include "sdk/domestic/res_model.h"
#include <nlohmann/json.hpp>

bool LQorvane::OpenLog()
{
    return Device::isEditor() || LChannelID::IsTest();
}

static void printLog(const std::string &line)
{
    if (LQorvane::OpenLog())
        Log::info(line);
}

// Two kinds of parameters are orders to write or to delete a preference of the device.
static void applyToPreferences(const std::string &key, const std::string &value)
{
    const auto parts = split(key, "_");
    if (key == "FixLocalArchivesUpload" || key == "FixLocalArchivesDownload") {
        if (const auto number = toInt(value))
            preferences().setInt(key, *number);
    } else if (key.starts_with("addLocal") && parts.size() >= 3) {
        if (parts[1] == "1") {
            if (const auto number = toInt(value))
                preferences().setInt(parts[2], *number);
        } else if (parts[1] == "2") {
            if (const auto number = toFloat(value))
                preferences().setFloat(parts[2], *number);
        } else {
            preferences().setString(parts[2], value);
        }
    } else if (key.starts_with("delLocal") && parts.size() >= 2) {
        preferences().erase(parts[1]);
    }
}

static void ParseParam(const Json &parameters)
{
    for (const auto &[key, json] : parameters.items()) {
        if (key.empty())
            continue;
        if (key == "mobileCnf") {
            Log::info("initAPI mobileCnf");
            continue;
        }
        const std::string value = textOf(json);
        applyToPreferences(key, value);
        ServerParamManager::RegisterServerParam(key, value);
        printLog(key + " ==> " + value);
    }
    preferences().save();
}

void LQorvane::readPackageList(const std::string &data)
{
    const Json answer = ParseToJson(data);
    if (optInt(answer, "status", 0) < 1)
        return;
    LBaseData::serverControlData = data;
    if (!answer.contains("param"))
        return;
    Json parameters = optJson(answer, "param");
    ParseParam(parameters);
    if (Device::isEditor() && !testParamKey.empty())
        parameters[testParamKey] = testParamValue;

    if (parameters.contains("isShowCostConfirm"))
        LBaseData::isNeedCurrencyConfirm = toInt(textOf(parameters["isShowCostConfirm"])).value() > 0;
    if (parameters.contains("appLog"))
        LPlayerUtils::Save("appLog", optInt(parameters, "appLog", 0));
    if (const auto icon = toInt(optString(parameters, "channelIcon", "")))
        LBaseData::isOpenChannelIcon = *icon > 0;
}

void LQorvane::getPackageListData()
{
    ask(QorOp::getPackageListData, [this](const std::string &answer) { onGotPackageListData(answer); });
}

void LQorvane::onGotPackageListData(const std::string &data)
{
    printLog("onGotPackageListData Start:" + data);
    try {
        readPackageList(data);
    } catch (const std::exception &error) {
        printLog(std::string("onGotPackageListData Err:") + error.what());
    }
    // Whoever waits for the servers hears of every answer, the bad ones too.
    printLog("onGotPackageData Finally:");
    OnGotPackageListData();
}

// --- Switches

bool LQorvane::IsForceValidateUIChannel() const
{
    return LChannelID::IsOppo() || LChannelID::IsPebble() || LChannelID::IsHuawei() || LChannelID::IsVIVO();
}

bool LQorvane::UseValidateUI() const
{
    return IsForceValidateUIChannel() || LBaseData::GetServerParamB("ShowBtUI", true);
}

bool LQorvane::IsShowLottery() const
{
    return LBaseData::GetServerParamB("ShowCjGifts", false);
}

void LQorvane::initLogFlag(Answer callback)
{
    ask(QorOp::initLogFlag, std::move(callback));
}

void LQorvane::getResVersion(const std::string &name, const std::string &resVersion,
                             std::function<void(const LResModel *)> callback)
{
    const auto decode = [callback](const std::string &answer) {
        const auto versions = LResModel::parse(answer);
        callback(versions ? &*versions : nullptr);
    };
    ask(QorOp::getResVersion, decode, {name, resVersion});
}
