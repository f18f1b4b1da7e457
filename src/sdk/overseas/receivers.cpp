/*
 * Takes in messages that arrive as plain texts and hands them on to events, stored callbacks or
 * the game. SDKLinkUI passes rewards and item removals to SDKCallbackInf, which does the parsing
 * and calls TVXSDK::mInf. TVXSDK::Init() sets mInf before User::Init() makes the SDKCallbackInf
 * object, and most of that class relies on this order without a test.
 */
#include "sdk/overseas/receivers.h"
#include "engine/core/log.h"
#include "engine/core/object.h"
#include "engine/core/scene.h"
#include "engine/text/delimited.h"
#include "engine/text/numbers.h"
#include "sdk/common/l_log.h"
#include "sdk/common/lenient_json.h"
#include "sdk/overseas/sdk_callback.h"
#include "sdk/overseas/tvxsdk.h"
#include <nlohmann/json.hpp>

// Tries the component first, then an object that has the name but not the component, and only then
// makes a new object, so no second object of that name arises here.
SDKLinkUI &SDKLinkUI::Instance()
{
    if (auto there = Scene::find<SDKLinkUI>())
        return *there;
    Object *named = Scene::find(ObjectName);
    return (named ? *named : Object::make(ObjectName)).add<SDKLinkUI>();
}

void SDKLinkUI::created()
{
    // Messages are addressed by object name, as in User::uploadRankScore(), so the name is set
    // whatever object the component was added to.
    object().setName(ObjectName);
    object().keepAcrossScenes();
}

void SDKLinkUI::TVXMissionOrders(std::string orders)
{
    Log::error("TVXMissionOrders>>>>" + orders);
    // The event keeps early orders for its first listener, so an empty text must not get in as if
    // it were an order.
    if (!orders.empty())
        TVXSDK::OnTVXMissOrderEvent(orders);
}

void SDKLinkUI::MissionOrders(std::string orders)
{
    Log::error("MissionOrders>>>>" + orders);
    if (!orders.empty())
        TVXSDK::OnIOSMissOrderEvent(orders);
}

void SDKLinkUI::RefuseStoragePermission()
{
    Log::error("RefuseStoragePermission>>>>");
    TVXSDK::OnRefuseStoragePermissionEvent();
}

void SDKLinkUI::OnUploadRankScoreResultReceiver(std::string answer)
{
    // The callback stays set after the answer: a further answer calls it again, and the next
    // request replaces it. An answer that nobody waits for is dropped.
    if (uploadRankCB)
        uploadRankCB(answer);
}

void SDKLinkUI::OnGetRankDataResultReceiver(std::string answer)
{
    if (getRanksDataCB)
        getRanksDataCB(answer);
}

void SDKLinkUI::giveUserReward(std::string rewards)
{
    // SDKCallbackInf exists only once User::Init() has made it; until then the message has no
    // effect.
    if (auto inf = Scene::find<SDKCallbackInf>())
        inf->giveUserReward(rewards);
}

void SDKLinkUI::reduceUserItems(std::string item)
{
    if (auto inf = Scene::find<SDKCallbackInf>())
        inf->reduceUserItems(item);
}

void SDKLinkUI::getNeverReadMailNum()
{
    // The message carries no count, so the SDK is asked for it. This can arrive before
    // TVXSDK::Init(), hence the test.
    if (TVXSDK::mInf)
        TVXSDK::mInf->OnMailCountChanged(TVXSDK::getNeverReadMailNum());
}

// --- JavaCallback11

static void printLog(const std::string &text)
{
    Log::error("SDKCallbackInf " + text);
}

void SDKCallbackInf::created()
{
    object().keepAcrossScenes();
}

void SDKCallbackInf::onMailCountChanged(std::string count)
{
    printLog("onMailCountChanged:" + count);
    // The text must be a number, since value() throws on an empty result.
    TVXSDK::mInf->OnMailCountChanged(toInt(count).value());
}

void SDKCallbackInf::UseUIMode(std::string mode)
{
    printLog("UseUIMode:" + mode);
    TVXSDK::mInf->UseUIMode(toInt(mode).value());
}

void SDKCallbackInf::jumpPage(std::string page)
{
    printLog("jumpPage : " + page);
    TVXSDK::mInf->JumpPage(page);
}

void SDKCallbackInf::commonMethod(std::string call)
{
    if (const Json json = ParseToJson(call); json.is_object())
        printLog("commonMethod:" + optString(json, "method", "") + "," + optString(json, "param", ""));
}

// Merges the list into the known parameters instead of replacing them: if one list brings a and b
// and the next only b, a keeps its old value. An empty answer leaves the last raw list in place.
void SDKCallbackInf::onGotPackListData(std::string packages)
{
    printLog("onGotPackListData:" + packages);
    if (!packages.empty())
        TVXSDK::serverControlData = packages;
    const Json answer = ParseToJson(packages);
    for (const auto &[name, value] : optJson(answer, "param").items())
        if (!name.empty()) {
            TVXSDK::serverDynamicData[name] = textOf(value);
            LLog::e(name + "=> " + textOf(value));
        }
    if (!TVXSDK::OnGotPackageListDataEvent.empty())
        LLog::e("call event");
    // Comes last, so that listeners already read the new parameters. It is raised for an empty
    // answer too.
    TVXSDK::OnGotPackageListDataEvent(packages);
}

static bool isRefused(const Json &answer)
{
    // Only "0" refuses. An object without a status reads as "" and passes.
    return !answer.is_object() || optString(answer, "status", "") == "0";
}

void SDKCallbackInf::onGotCDKey(std::string answer)
{
    printLog("onGotCDKey:" + answer);
    if (isRefused(ParseToJson(answer)))
        TVXSDK::mInf->ShowTips("Invalid Code");
    else
        giveUserReward(answer);
}

// The game hears of it only if the answer is not refused and "data" is a list. With
// {"status":"1","data":["1_5_10"]} it gets the raw text and one reward: typeId 1, itemId 5, count
// 10.
void SDKCallbackInf::giveUserReward(std::string rewards)
{
    printLog("giveUserReward:" + rewards);
    const Json answer = ParseToJson(rewards);
    if (!rewards.empty() && !answer.is_object())
        Log::error("解析出来的数据 = ");
    const Json &entries = optArray(answer, "data");
    if (!isRefused(answer) && entries.is_array())
        TVXSDK::mInf->OnGotServerData(rewards, readRewards(entries));
}

void SDKCallbackInf::reduceUserItems(std::string item)
{
    printLog("reduceUserItems:" + item);
    if (item.empty())
        return;
    const std::vector<std::string> parts = split(item, "_");
    // The text is "id_count", without the leading type that rewards have: "5_2" takes 2 of item 5.
    // With fewer than two parts at() throws, and value() does for a part that is no number.
    const GRewardItem taken{toInt(parts.at(0)).value(), toInt(parts.at(1)).value(), 0, GRewardType::消耗物品};
    TVXSDK::mInf->OnGotServerData(item, {taken});
}
