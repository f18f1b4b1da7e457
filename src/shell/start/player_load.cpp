#include "shell/start/player_load.h"
#include "data/save/get_all_archive.h"
#include "data/save/save_data_manager.h"
#include "data/save/save_key.h"
#include "data/save/saved.h"
#include "economy/purchases/orders.h"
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

// Puts up the mask, and gives the callback for an answer. That counts once. After a while the player may try
// again; a login that succeeds later still counts, since the publisher's page may take its time.
template<class... Args> auto PlayerLoad::whileWaiting(auto then)
{
    constexpr float patience = 15;
    waittingMask->setActive(true);
    cancelInvoke("Fail");
    invoke("Fail", patience);
    return [self = Ref<PlayerLoad>(this), then, isAnswered = std::make_shared<bool>(false)](Args... answer) {
        if (!self || std::exchange(*isAnswered, true) || self->isLoggedIn)
            return;
        self->cancelInvoke("Fail");
        then(answer...);
    };
}

// --- Through the publisher

void PlayerLoad::BtnOfLoad()
{
    if (Device::isEditor())
        return loggedIn();
    LQorvane::Instance()->doInit(0, whileWaiting<const SDKAccount *>([this](const SDKAccount *account) {
                                     if (account &&
                                         account->loginStatus == 1) // a refusal comes as an account, too
                                         return loggedIn();
                                     MDebug::Log("enter game fail");
                                     Fail();
                                 }));
}

// The publisher's answers don't tell what was asked for, and may come late or twice. So all of the archive is
// asked for at once, and never for a second account while a first one's may still come.
void PlayerLoad::loggedIn()
{
    if (isUserLoad) // an earlier press was answered, too
        return;
    MDebug::Log("log success");
    const std::string account = LQorvane::Instance()->UID();
    if (awaitedFor && *awaitedFor != account)
        return Fail();
    awaitedFor = account;
    closeNotices();
    loginCaption = loadButtonTxet->text();
    loadButtonTxet->set(LanguageManager::GetText("login_done"));
    isUserLoad = true;
    const auto ended = whileWaiting<bool>([this](bool came) {
        if (came)
            return archiveCame();
        awaitedFor.reset();
        Fail();
    });
    GetAllArchive::DownLoadArchive([ended] { ended(true); }, [ended] { ended(false); });
}

void PlayerLoad::archiveCame()
{
    isUserLoad = true; // the player may have been told that it does not come
    const std::string number = SaveDataManager::GetGameArchiveDic(archiveNumber);
    const bool isKnown = SaveDataManager::HasGameArchiveKey(loginMarker);
    const auto wasSentHere = [&] {
        return !number.empty() &&
               std::ranges::count(split(preferences().getString(archiveNumber), "|"), number);
    };
    if (!DeviceAccounts::turnTo(*awaitedFor, wasSentHere()))
        return Fail();
    isLoggedIn = true;
    Orders::logIn(*awaitedFor);
    if (isKnown && !wasSentHere()) {
        const std::string paidHere = preferences().getString(Orders::saveKey);
        SaveDataManager::keepArchiveOnDevice();
        SavedEntry::forgetAll();
        Orders::bringBack(paidHere);
        return CloseWaitting();
    }
    SaveDataManager::takeDeviceArchive();
    SavedEntry::forgetAll();
    if (isKnown) // nobody has played elsewhere since, and not all may have been sent
        return CloseWaitting();
    SaveDataManager::SaveData(archiveNumber, ""); // those sent went to another account
    SaveDataManager::SaveData(loginMarker, "存档上传");
    MDebug::Log("save data");
    invoke("CloseWaitting", 4);
}

// --- With the game's account

void PlayerLoad::Login()
{
    VantheonAccountAPI::DoLogin(whileWaiting<const LoginResult &>([this](const LoginResult &result) {
        if (result.Success())
            CloseWaitting();
        else
            refuse(" login fail！  msg：" + std::to_string(result.StatusCode));
    }));
}

// --- The end of it

void PlayerLoad::CloseWaitting()
{
    isLoggedIn = true;
    isAwaited = false;
    Scene::load("UIScene");
}

// The player may try again.
void PlayerLoad::Fail()
{
    if (std::exchange(isUserLoad, false)) {
        SavedEntry::forgetAll();
        loadButtonTxet->set(loginCaption);
    }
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
