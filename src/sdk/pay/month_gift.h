#pragma once
#include "sdk/pay/pay_config.h"
#include <functional>

class Object;
class Text;
template<class T> class Ref;

// Whose card the device holds decides whose month gift it can buy.
enum class MonthGiftTypeEnum { 无 = 0, 电信 = 1, 联通 = 2, 移动 = 3 };
enum class MonthGiftStatusType { 未订购 = 0, 可领取 = 1, 已领取 = 2 };

// For the game's window that offers the month gift before another charge.
struct MonthGiftCallbackParam {
    int chargeId = 0; // the one that was asked for
    bool isGiftCharge = false;
    std::string title, param;
    int monthPriceType = 0;
    int pageId = -1;
    MonthGiftTypeEnum giftType = MonthGiftTypeEnum::无;
    std::function<void(bool buysGift)> OnPlayerCallback;
};

// For the game's question whether to go on with that charge.
struct MonthGiftCallOriChargeParam {
    LChargeItem oriCInfo, monthCInfo;
    MonthGiftTypeEnum giftType;
    std::function<void(bool goesOn)> OnPlayerCallback;
};

// A monthly subscription through the carrier, with a reward to claim each day.
class LMonthGiftManager {
public:
    using Result = std::function<void(bool success, bool purchased)>; // purchased: now, not only claimed

    // Set by the game at its start
    static void Initialize(Result onReward, std::function<void(const MonthGiftCallbackParam &)> onShowUI);
    static void Register_CancelMontyCharge_ConfirmOriCharge_Callback(
        std::function<void(const MonthGiftCallOriChargeParam &)> callback);
    static void SetMonthGiftChargeId(MonthGiftTypeEnum type, int chargeId); // one more price level
    static void SetMonthGiftChargeId(MonthGiftTypeEnum type, std::vector<int> chargeIds);

    static MonthGiftTypeEnum MonthGiftType();
    static MonthGiftStatusType MonthGiftStatus();
    static bool GetHasMonthGift(); // can it be shown?
    static bool GetIsMonthGiftHasBuy() { return MonthGiftStatus() != MonthGiftStatusType::未订购; }
    static int MonthGiftPriceUse();                                     // the price level in use
    static int GetMonthGiftChargeId(MonthGiftTypeEnum type, int index); // -1: none; a negative index: in use
    static bool IsMonthGiftCharge(int chargeId);
    static bool IsNeedShowMonthGiftUI(const LChargeItem &charge);
    static int AlreadyBuyMontyGiftPriceType(); // the price level that was bought; -1: none, or it has ended
    static int VIPStatusFromServer();          // 1 bought, 2 ended, -1 never bought
    static int GetMonthGiftGetTimes();
    static void SetMonthGiftHasGetTimes(MonthGiftTypeEnum type, int times);

    // Buys the gift, or claims today's reward.
    static void OnBuyMonthGiftButtonClick(Result callback = {});

    static void CallGameMonthUI(const MonthGiftCallbackParam &offer);
    static void CallBuyOriChargeConfirm(MonthGiftTypeEnum type, const LChargeItem &oriCInfo,
                                        const LChargeItem &monthCInfo, std::function<void(bool)> callback);

    // Labels and buttons of the game's windows that follow the status.
    static void AddMonthGiftUIText(Ref<Text> btnText);
    static void AddMonthGiftUIButton(Ref<Object> monthGiftBtnObj);
    static void RemoveMonthGiftUIText(Ref<Text> btnText);
    static void RemoveMonthGiftUIButton(Ref<Object> monthGiftBtnObj);
};
