/*
 * Starts the overseas SDK and answers the game's questions about server parameters. Init()
 * publishes the parameter reader, settles who speaks for the game, notes the first day and then
 * starts the parts in tryInit(). A parameter is looked up in three layers: the remote value, then
 * the package list's value that SDKCallbackInf keeps in serverDynamicData, then the caller's
 * default.
 */
#include "sdk/overseas/tvxsdk.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/store/preferences.h"
#include "sdk/common/server_params.h"
#include "sdk/common/today.h"
#include "sdk/overseas/receivers.h"

Event<const std::string &> TVXSDK::OnGotPackageListDataEvent;
QueuedEvent<std::string> TVXSDK::OnTVXMissOrderEvent, TVXSDK::OnIOSMissOrderEvent;
QueuedEvent<std::string> &TVXSDK::OnFullPlatsMissOrderEvent = OnTVXMissOrderEvent;
LatchedEvent<> TVXSDK::OnRefuseStoragePermissionEvent;

// What the SDK gets when the game has nothing to say to it.
struct DefaultSDKCallback final : SDKCallback {
    void OnMailCountChanged(int count) override { Log::info("OnMailCountChanged:" + std::to_string(count)); }
    void UseUIMode(int mode) override { Log::info("UseUIMode:" + std::to_string(mode)); }
    void OnGotServerData(const std::string &answer, const std::vector<GRewardItem> &) override
    {
        Log::info("OnGotServerData:" + answer);
    }
    std::string GetUserData() override { return ""; }
    void JumpPage(const std::string &page) override { Log::info("JumpPage:" + page); }
    int GetMaxScore() override { return 1; }
    int GetGameLevel(int) override { return 1; }
    void ShowTips(const std::string &text) override { Log::error("ShowTips:" + text); }
};

bool TVXSDK::isFirstOpenDay()
{
    // The stored day is written once, by the first Init(), so this turns false as soon as the name
    // of the day changes.
    return preferences().getString("first_open_day_") == todaysName();
}

// Lets code that knows only IServerData use the look-ups below. LBaseData keeps a pointer to it,
// so it has to be static.
static const struct : IServerData {
    bool GetBoolParam(const std::string &key, bool otherwise) const override
    {
        return TVXSDK::GetServerParamB(key, otherwise);
    }
    int GetIntParam(const std::string &key, int otherwise) const override
    {
        return TVXSDK::GetServerParamI(key, otherwise);
    }
    float GetFloatParam(const std::string &key, float otherwise) const override
    {
        return TVXSDK::GetServerParamF(key, otherwise);
    }
    std::string GetStringParam(const std::string &key, const std::string &otherwise) const override
    {
        return TVXSDK::GetServerParamS(key, otherwise);
    }
} serverData;

void TVXSDK::Init(std::shared_ptr<SDKCallback> callback)
{
    Log::info("Init TVXSDK");
    LBaseData::overseas = &serverData;
    // A set mInf is also the mark that Init() has run, so a later callback is ignored.
    if (mInf)
        return;
    // The fallback ensures that mInf is not null from here on, which SDKCallbackInf relies on.
    mInf = callback ? std::move(callback) : std::make_shared<DefaultSDKCallback>();
    // Only written while there is none; otherwise each start would count as the first day.
    if (preferences().getString("first_open_day_").empty()) {
        preferences().setString("first_open_day_", todaysName());
        preferences().save();
    }
    if (!test)
        tryInit();
}

void TVXSDK::tryInit()
{
    try {
        SDKLinkUI::Instance(); // first: the store reports lost orders to it, also when its set-up fails
        // A step that throws skips those after it: if this one fails, User::Init() does not run
        // and the calls to Java stay without their object.
        InitPayment();
        User::Init();
        InitLogs();
        Push::Init();
    } catch (const std::exception &error) {
        // The game goes on with what came up so far.
        Log::warning(std::string("Init TVXSDK Fail:") + error.what());
    }
}

// --- Server parameters

static std::string dynamicParam(const std::string &name)
{
    const auto found = TVXSDK::serverDynamicData.find(name);
    return found == TVXSDK::serverDynamicData.end() ? "" : found->second;
}

bool TVXSDK::GetServerParamB(const std::string &name, bool otherwise)
{
    // Worked out from the inside: the package list's value, or else the caller's default, becomes
    // the default of the remote look-up.
    return getRemoteBooleanParam(name, ServerParam::read(dynamicParam(name), otherwise));
}

int TVXSDK::GetServerParamI(const std::string &name, int otherwise)
{
    // The remote value has 64 bits and is narrowed here, so it has to fit into an int.
    return int(getRemoteLongParam(name, ServerParam::read(dynamicParam(name), otherwise)));
}

float TVXSDK::GetServerParamF(const std::string &name, float otherwise)
{
    return float(getRemoteDoubleParam(name, ServerParam::read(dynamicParam(name), otherwise)));
}

std::string TVXSDK::GetServerParamS(const std::string &name, const std::string &otherwise)
{
    // Searches the map itself because dynamicParam() gives "" both for a missing name and for an
    // empty value, and here an empty value must win over the default. With default "a" and "b" in
    // the list, the result is "b" unless a remote text exists.
    const auto found = serverDynamicData.find(name);
    return getRemoteStringParam(name, found == serverDynamicData.end() ? otherwise : found->second);
}

// --- Storage

void TVXSDK::checkObbStoragePermission(const std::string &testResource, const std::string &tips)
{
    // Checked early in the editor, because a misspelt resource would look like closed storage on a
    // device and bring up the tips.
    if (isInEditor() && !Resources::has(testResource))
        Log::error("资源加载失败， 请确认checkObbStoragePermission接口传的testRes资源存在[" + testResource +
                   "]");
    // Nothing is shown yet. The listener runs after this call has returned, so it holds copies of
    // both texts, and it tests the resource anew when the refusal comes.
    OnRefuseStoragePermissionEvent.listen([=] {
        Log::info("OnRefuseStoragePermissionEvent...");
        if (!Resources::has(testResource))
            showTipsDialog(tips);
    });
}
