#pragma once
#include "engine/core/event.h"
#include "sdk/common/latched_event.h"
#include "sdk/overseas/push.h"
#include "sdk/overseas/user.h"
#include <map>
#include <memory>
#include <optional>

class Payment;
struct RV_ChargeItem;
struct SDKCallback;
struct SkuDetails;

// The overseas publisher SDK as the game sees it: purchases, ads, server parameters, logs and the player's
// account. What goes straight to the account platform is listed with User.
class TVXSDK : public User
{
public:
    // Whoever comes first decides how the SDK reaches the game; a second call does nothing.
    static void Init(std::shared_ptr<SDKCallback> callback = nullptr);
    static inline std::shared_ptr<SDKCallback> mInf;
    static inline bool test = false; // charges and checks succeed at once

    // The raw package list, as often as it comes.
    static inline Event<const std::string &> OnGotPackageListDataEvent;
    // Purchases that were paid and not delivered. What comes early waits for the first listener.
    static inline QueuedEvent<std::string> OnTVXMissOrderEvent, OnIOSMissOrderEvent;
    // The player refused to open the storage.
    static inline LatchedEvent<> OnRefuseStoragePermissionEvent;

    // Purchases. The charge index is the pay configuration's charge id; consumePath is the window it came
    // from.
    using Done = std::function<void(bool)>;
    static void DoCharge(int index, bool isBuyItem, int itemIdFor, int consumePath, const Done &callback);
    static void DoCharge(int index, const std::string &ext, bool isBuyItem, int itemIdFor, int consumePath,
                         const Done &callback);
    static void upgardeChargeTo(int newIndex, int oldIndex, int itemIdFor, int consumePath,
                                const Done &callback);
    static void CheckMonthValidate(int index, const Done &callback);
    static void CheckMulMonthValidate(const std::vector<int> &indexes,
                                      const std::function<void(const std::vector<int> *)> &callback);
    static bool canDoCharge(); // some stores sell in some countries only
    static inline bool checkChargeCountryBySDK = false;
    static float TotalPay();
    static float TodayPay();

    // Products
    using Details = std::function<void(const std::map<int, SkuDetails> *)>;
    static void GetChargesDetail(const Details &callback); // of all that are configured
    static void GetChargesDetail(const std::vector<int> &indexes, const Details &callback);
    static void GetChargeDetail(int index, const std::function<void(const SkuDetails *)> &callback);
    static void QueryChargetInfo(int index, bool isSubscription, const std::string &productId,
                                 const std::function<void(const SkuDetails *)> &callback);
    // Without the store's answer: what the configuration tells, unless useDefault is off.
    static std::optional<SkuDetails> getChargeDetailImmediate(int index, bool useDefault = true);
    static std::optional<RV_ChargeItem> getChargeInfo(int index);
    static int GetChargeIndexByProductId(const std::string &productId); // -1 when unknown

    // Server parameters: the remote configuration first, then what came with the package list.
    static bool GetServerParamB(const std::string &name, bool otherwise);
    static int GetServerParamI(const std::string &name, int otherwise);
    static float GetServerParamF(const std::string &name, float otherwise);
    static std::string GetServerParamS(const std::string &name, const std::string &otherwise);
    static inline std::string serverControlData; // the last package list
    static inline std::map<std::string, std::string> serverDynamicData;

    // Ads. `push` answers them; the ad module puts its own here.
    static inline std::shared_ptr<Push> push = std::make_shared<Push>();
    static void ShowAdAndVideo(int position, const Push::Played<int> &callback);
    static void ShowAdAndVideoWithEcpm(int position, const Push::Played<float> &callback);
    static void ShowFloatIcon(int position, int x, int y, const Push::Played<int> &callback);
    static bool checkCanDisplayVideoEnter(int position) { return push->checkCanDisplayVideoEnter(position); }
    static std::vector<int> getVideoDisplayPosInfo();

    // Logs
    static void SendStartGameLog();
    static void SendGameOverLog(bool won, int reviveCount, int gameTime, int coins, float distance,
                                float score);
    static void SendConsumeLog(bool isBuyItem, int diamonds, int cards, int itemId, int consumePath);
    static void SendPageLog(bool flag, const std::string &from, const std::string &to,
                            const std::string &remark);

    static void checkObbStoragePermission(const std::string &testResource, const std::string &tips);
    static bool isFirstOpenDay();
};
