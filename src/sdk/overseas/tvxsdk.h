#pragma once
#include "engine/core/event.h"
#include "sdk/common/latched_event.h"
#include "sdk/overseas/ads.h"
#include "sdk/overseas/overseas_logs.h"
#include "sdk/overseas/payment.h"
#include "sdk/overseas/sdk_callback.h"
#include "sdk/overseas/user.h"

enum class UPlatType { RV, IOS, CN, HARMONYOS };

// The overseas SDK as it introduces itself.
struct TVXSDK_Version {
    static constexpr int version = 93;
    static constexpr const char *channel = "RV";
};

// The overseas publisher SDK as the game sees it. Each base is a list of operations: TVXSDK::DoCharge(...),
// TVXSDK::ShowAdAndVideo(...), TVXSDK::getLanguage().
class TVXSDK : public User, public Payment, public OverseasAds, public OverseasLogs {
public:
    static constexpr UPlatType SDKPlat = UPlatType::RV; // the edition of this game

    // Whoever comes first decides how the SDK reaches the game; a second call does nothing.
    static void Init(std::shared_ptr<SDKCallback> callback = nullptr);
    static inline std::shared_ptr<SDKCallback> mInf;

    // The raw package list, as often as it comes.
    static Event<const std::string &> OnGotPackageListDataEvent;
    // Purchases that were paid and not delivered. What comes early waits for the first listener.
    static QueuedEvent<std::string> OnTVXMissOrderEvent, OnIOSMissOrderEvent;
    static QueuedEvent<std::string> &OnFullPlatsMissOrderEvent; // the first of them
    // The player does not let the game into the storage.
    static LatchedEvent<> OnRefuseStoragePermissionEvent;

    // Server parameters: those changed from afar go before those of the package list.
    static bool hasRemoteConfig(const std::string &name) { return hasRemoteParam(name); }
    static bool GetServerParamB(const std::string &name, bool otherwise);
    static int GetServerParamI(const std::string &name, int otherwise);
    static float GetServerParamF(const std::string &name, float otherwise);
    static std::string GetServerParamS(const std::string &name, const std::string &otherwise);
    static inline std::string serverControlData; // the last package list
    static inline std::map<std::string, std::string> serverDynamicData;

    // When the storage is closed to the game and the resource cannot be read, the player sees `tips`.
    static void checkObbStoragePermission(const std::string &testResource, const std::string &tips);
    static void ShareFacebook(const std::function<void(bool)> &callback, const std::string &imagePath)
    {
        shareFackbook(callback, imagePath);
    }
    static void ShareFacebookDynmic(const std::function<void(bool)> &callback)
    {
        shareFackbook(callback, "dynmic");
    }
    static std::string getCountryCode() { return getCountry(); }
    static bool isFirstOpenDay(); // of the game on this device

private:
    static void tryInit();
};
