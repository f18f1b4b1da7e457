/*
 * Brings the facade up and carries its requests to the platform. created claims the place of the
 * current instance and loads the item table; on the first frame initSDK starts the platform, then
 * the ranks, the log sender and the package list. After that, requests with a later answer go
 * through ask, and those answered at once go through tell or its typed forms. Relayed requests
 * share one map, in which ask leaves the latest callback and from which hear serves it.
 */
#include "sdk/domestic/l_qorvane.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/device/device.h"
#include "engine/text/numbers.h"
#include "sdk/common/l_log.h"
#include "sdk/common/server_params.h"
#include "sdk/common/voza_control.h"
#include "sdk/items/items.h"
#include "sdk/logs/log_sender.h"
#include "sdk/pay/voza_manager.h"

COMPONENT(LQorvane)

LatchedEvent<> LQorvane::OnGotPackageListData;
Event<const std::string &> LQorvane::OnActivityJumpEvent;
LatchedEvent<std::string> LQorvane::OnGuestPlayTimeLimitEvent;
Event<bool, int> LQorvane::OnSDKDialogShowEvent2;
Event<const std::string &, const std::string &, int> LQorvane::OnRealNameCallbackForVersion;
Event<bool> LQorvane::OnChannelLoginListener;
Event<const SDKAccount *, const SDKAccount *> LQorvane::OnAccountChangedListener;

LQorvane::LQorvane() = default;
LQorvane::~LQorvane() = default;

// Searches the scenes when no instance is current, so a call that comes before created still finds
// the facade.
Ref<LQorvane> LQorvane::Instance()
{
    if (!current())
        if (auto found = Scene::find<LQorvane>())
            found->becomeCurrent();
    return static_cast<LQorvane *>(current());
}

// --- Start of the run

void LQorvane::created()
{
    // A second facade stops here and leaves the first in charge. One that Instance has already
    // made current goes on, or its appId would never reach LBaseData.
    if (current() && current() != this)
        return;
    becomeCurrent();
    object().keepAcrossScenes();
    LBaseData::appId = appId;
    LItemManager::Instance().LoadConfig();
    Log::info(std::string("当前VOZA平台为: ") + VOZA_Version::PLAT);
}

void LQorvane::initSDK()
{
    initAPI();
    LRank::Read();
    logSender = std::make_unique<LLogSender>();
    logSender->Initialize();
    getPackageListData();
    // The offline edition has its login started right away, with type 0 and no listener but the
    // log.
    if (Is307Offline() && !Device::isEditor())
        doInit(0, [](const SDKAccount *account) { LLog::e(account ? "登录成功" : "登录失败"); });
}

void LQorvane::initAPI()
{
    Log::info("initAPI appId: " + std::to_string(appId));
    Log::info("initAPI forceCheckGG: " + toText(forceCheckGG));
    VOZAControl::getQor().doInitQor();
    // The editor keeps the channel id that was set in the scene.
    if (!Device::isEditor())
        chanelId = LChannelID::Current();
    Log::info("Init End");
    OnInit();

    if (const auto manager = VOZAManager::Instance())
        manager->Initialize();
    // The tests run from top to bottom and the first match wins, so their order matters for a
    // channel that passes more than one. Without a match the earlier value stays.
    LBaseData::gameChannel = LChannelID::IsCMMM() ? LGameChannel::移动MM
                             : LChannelID::IsCM() ? LGameChannel::移动
                             : LChannelID::IsCU() ? LGameChannel::联通
                             : LChannelID::IsCT() ? LGameChannel::电信
                                                  : LBaseData::gameChannel;
    LBaseData::isNeedCurrencyConfirm = true;
}

// Until this is called, ParseReward gives nothing and the game hears of no rewards.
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

void LQorvane::RestartGame()
{
    tell(QorOp::RestartGame, {1000});
}

// --- Requests

void LQorvane::ask(QorOp operation, Answer callback, const Arguments &arguments)
{
    // The answer to an unnumbered relay comes as a message that names only the operation. The
    // callback therefore waits in the map, and a second request for the same operation replaces
    // it. Other requests hand their callback straight to the platform.
    if (const QorRelay *relay = relayOf(operation); relay && !relay->isNumbered) {
        relayed[operation] = std::move(callback);
        callback = [this, operation](const std::string &answer) { hear(operation, answer); };
    }
    VOZAControl::getQor().call(operation, arguments, callback);
}

void LQorvane::hear(QorOp relayedRequest, const std::string &answer)
{
    // Works on a copy, because the callback may replace its own entry in the map while it runs. An
    // operation nobody has asked for yields an empty callback and is skipped.
    if (const Answer latest = relayed[relayedRequest]) // which may ask again
        latest(answer);
}

JavaValue LQorvane::tell(QorOp operation, const Arguments &arguments)
{
    return VOZAControl::getQor().call(operation, arguments);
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
