#include "shell/start/player_load.h"
#include "data/save/get_all_archive.h"
#include "data/save/save_data_manager.h"
#include "data/save/save_key.h"
#include "data/save/saved.h"
#include "economy/purchases/orders.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/device/device.h"
#include "engine/store/preferences.h"
#include "engine/text/delimited.h"
#include "engine/ui/text.h"
#include "framework/core/m_debug.h"
#include "framework/text/language_manager.h"
#include "sdk/common/lenient_json.h"
#include "sdk/domestic/game_login.h"
#include "sdk/domestic/l_qorvane.h"
#include "sdk/domestic/sdk_account.h"
#include "shell/start/device_accounts.h"
#include <algorithm>
#include <nlohmann/json.hpp>

COMPONENT(PlayerLoad)

static const std::string loginMarker = SaveKey::GetEnumIntValue(SAVE_KEY_ENUM::基础),
                         archiveNumber = SaveKey::GetEnumIntValue(SAVE_KEY_ENUM::备用9);

// Puts up the mask, and gives the callback for an answer. After a while the player may try again. An answer
// that comes later still counts, since the publisher's page may take its time, but only once, and not after a
// new try.
template<class... Args> auto PlayerLoad::whileWaiting(auto then)
{
    constexpr float patience = 15;
    waittingMask->setActive(true);
    cancelInvoke("Fail");
    invoke("Fail", patience);
    return [self = Ref<PlayerLoad>(this), then, own = ++question](Args... answer) {
        if (!self || self->question != own)
            return;
        ++self->question;
        self->cancelInvoke("Fail");
        self->closeNotices();
        then(answer...);
    };
}

// --- Through the publisher

void PlayerLoad::BtnOfLoad()
{
    if (Device::isEditor())
        return loggedIn();
    LQorvane::Instance()->doInit(
        0, whileWaiting<const SDKAccount *>([this](const SDKAccount *account) {
            if (account && account->loginStatus == 1) // a refusal comes as an account, too
                return loggedIn();
            MDebug::Log("enter game fail");
            giveUp("refused with status " + std::to_string(account ? account->loginStatus : 0));
        }));
}

void PlayerLoad::loggedIn()
{
    MDebug::Log("log success");
    loadButtonTxet->set(LanguageManager::GetText("login_done"));
    const auto markerCame = [this, account = LQorvane::Instance()->UID()](const std::string &reply) {
        MDebug::Log("log success archive=:", reply);
        const Json json = ParseToJson(reply);
        const Json &entries = optJson(json, "data");
        if (!entries.is_object())
            return giveUp("no archive, status " + optString(json, "status", "none"));
        if (optString(entries, loginMarker, "").empty())
            return beginArchive(account);
        const auto ended = whileWaiting<bool>([this, account](bool came) {
            came ? goOnWithArchive(account) : giveUp("its archive can't be read");
        });
        GetAllArchive::DownLoadArchive(
            [ended] { ended(true); }, [ended] { ended(false); },
            [self = Ref(*this), own = question] { return self && self->question == own; });
    };
    GetAllArchive::DownLoadArchive(loginMarker, whileWaiting<const std::string &>(markerCame));
}

// The device's save is that account's from now on.
bool PlayerLoad::turnTo(const std::string &account, bool isKnownToBeIts)
{
    if (!DeviceAccounts::turnTo(account, isKnownToBeIts)) {
        giveUp("the disk doesn't take the save of the account before");
        return false;
    }
    isUserLoad = true;
    waittingMask->setActive(true);
    Orders::logIn(account);
    return true;
}

// Its first login, here or anywhere.
void PlayerLoad::beginArchive(const std::string &account)
{
    if (!turnTo(account, false))
        return;
    SaveDataManager::takeDeviceArchive();
    SavedEntry::forgetAll();
    SaveDataManager::SaveData(archiveNumber, ""); // those sent went to another account
    SaveDataManager::SaveData(loginMarker, "存档上传");
    MDebug::Log("save data");
    invoke("CloseWaitting", 4);
}

// When nobody has played elsewhere since this device sent it, the device's own save goes on: not all of that
// may have been sent.
void PlayerLoad::goOnWithArchive(const std::string &account)
{
    isUserLoad = true; // what came is read from now on
    const std::string number = SaveDataManager::GetGameArchiveDic(archiveNumber);
    const auto wasSentHere = [&] {
        return !number.empty() &&
               std::ranges::count(split(preferences().getString(archiveNumber), "|"), number);
    };
    if (!turnTo(account, wasSentHere()))
        return;
    if (wasSentHere()) {
        SaveDataManager::takeDeviceArchive();
        SavedEntry::forgetAll();
    } else {
        const std::string paidHere = preferences().getString(Orders::saveKey);
        SaveDataManager::keepArchiveOnDevice();
        SavedEntry::forgetAll();
        Orders::bringBack(paidHere);
    }
    CloseWaitting();
}

// --- With the game's account

void PlayerLoad::Login()
{
    VantheonAccountAPI::DoLogin(whileWaiting<const LoginResult &>([this](const LoginResult &result) {
        if (result.Success())
            return CloseWaitting();
        const std::string status = std::to_string(result.StatusCode);
        Log::warning("login: refused with status " + status);
        refuse(" login fail！  msg：" + status);
    }));
}

// --- The end of it

void PlayerLoad::CloseWaitting()
{
    isAwaited = false;
    Scene::load("UIScene");
}

void PlayerLoad::Fail()
{
    giveUp("no answer");
}

// The player may try again.
void PlayerLoad::giveUp(const std::string &why)
{
    Log::warning("login: " + why);
    isUserLoad = false;
    loadButtonTxet->set(LanguageManager::GetText("login_publisher"));
    refuse(LanguageManager::GetText("login_failed"));
}

void PlayerLoad::refuse(const std::string &why)
{
    waittingMask->setActive(false);
    ErrorMsgWindow->setActive(true);
    ErrorMsgText->set(why);
}

// --- Other buttons

void PlayerLoad::BtnOfTourists()
{
    touristsTip->setActive(true);
}

void PlayerLoad::BtnOfCancelTourists()
{
    closeNotices();
    BtnOfLoad();
}

void PlayerLoad::closeNotices()
{
    touristsTip->setActive(false);
    ErrorMsgWindow->setActive(false);
}

void PlayerLoad::Rgeme()
{
    LQorvane::Instance()->RestartGame();
}

void PlayerLoad::Test()
{
    const Json entries = ParseToJson(HubState::AllowTestButton ? jsonData : "");
    for (const auto &[key, value] : entries.items()) {
        MDebug::Log(key); // among the values are the save's key and the device's identifier
        preferences().setString(key, textOf(value));
    }
    preferences().save();
}
