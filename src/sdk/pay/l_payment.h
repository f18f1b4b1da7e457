#pragma once
#include "engine/core/component.h"
#include "engine/core/event.h"
#include "sdk/common/voza_control.h"
#include "sdk/pay/pay_config.h"
#include "sdk/pay/pay_platform.h"

enum class PayResultCode { 计费成功 = 1, 计费中 = 2, 配置未找到 = 3, 计费失败 = 4 };

struct PayResult {
    PayResultCode code;
    std::string message;
    bool isDeclined = false; // by the player, so nothing was paid
};

// The pay platform as the game's menus use it.
class LPaymentSDK final : public Component {
public:
    bool mIsCUCardPC = false; // in the editor: a unicom card
    FIELDS(mIsCUCardPC)

    int curChargeId() const; // went to the platform last
    void announce(int chargeId);
    // Without an offer before it, and nobody hears the result. The text travels with the purchase.
    void startPayment(int chargeId, const std::string &ext = "");
    void StartLargePayment(int chargeId, const std::string &channel);
    void startSubscribePayment(int chargeId);
    void setPayLogEvent(const std::string &tag, const std::string &value); // never fails
    void initPaymentSDK() { VOZAControl::getPay().doInitPay(); }
    bool HasLargeCharge() { return VOZAControl::getPay().HasLargeCharge(); }
    void InitOperator() { VOZAControl::getPay().InitOperator(); }
    void SetMobileNet(bool isOpen) { VOZAControl::getPay().SetMobileNet(isOpen); }
    void exitGame() { VOZAControl::getPay().exitGame(); }
    bool HaveMoreGame() { return VOZAControl::getPay().HaveMoreGame(); }
    void StartMoreGame() { VOZAControl::getPay().StartMoreGame(); }
    bool IsOpenMusic() { return VOZAControl::getPay().IsOpenMusic(); }
    std::string GetAbout() { return VOZAControl::getPay().GetAbout(); }
    std::string GetHelp() { return VOZAControl::getPay().GetHelp(); }
    bool IsCTCard() { return VOZAControl::getPay().GetIsCTCard(); }
    bool IsCMCard() { return VOZAControl::getPay().GetIsCMCard(); }
    bool IsCUCard();
    std::string GetPhoneCardSymbol() { return VOZAControl::getPay().GetPhoneCardSymbol(); }
    std::string BwcCode() { return VOZAControl::getPay().GetBwcCode(); }
    bool MonthlyStatus() { return VOZAControl::getPay().GetMonthlyStatus(); }

private:
    int _curChargeId = -1;
};

// Hears a pay platform whose results come as messages, and name no charge.
class LJavaInterface final : public Component {
public:
    static inline Ref<LJavaInterface> self;
    Event<int, int, int> OnPayResultHandle; // the result; the charge and the price are always -1

    void created() override;
    void handleResult(std::string result);
    OPERATIONS(handleResult)
};

// The SDK's own road to a purchase: may offer the month gift first, hands the charge to the pay platform,
// counts what was paid and grants the goods. Each charge keeps its own caller and goods until its result
// comes, and takes only one.
class LPayment final : public Component {
public:
    // The third value is always 4.
    using Callback = std::function<void(const PayResult &, int chargeId, int)>;

    static Ref<LPayment> Instance(); // none when the scenes hold none

    Ref<LPaymentSDK> paySDK;                                            // of the same object
    Event<bool, int, float, const std::optional<LogData> &> onPayEvent; // paid?, charge, price
    // A charge goes to the platform (true), or its result is there.
    static Event<bool, int> onPayTriggerEvent;

    // Refused while another charge is only just starting.
    void StartBuyCharge(int chargeId, Callback callback, std::optional<LPayItem> payItem,
                        std::optional<LogData> logData, bool checkMonth);
    void StartLargePayment(int chargeId, Callback onPayResult, std::optional<LogData> logData,
                           const std::string &channel);
    bool HasLargeCharge() { return paySDK->HasLargeCharge(); }
    bool isPaying(); // within three seconds after the start of a charge
    void SetIsPaying(bool isPaying);

    static float TotalPay();
    static float TodayPay();
    static void SetTotalPay(float money);
    static void SetTodayPay(float money);
    static int GetPaySuccessTimes(int chargeId);
    static void SetPaySuccessTimes(int chargeId); // one more

    void OnPayHandleResult(int resultCode); // of the charge that went to the platform last
    void OnCancel(int code) { OnPayHandleResult(code); }

    // The way that a charge has come, for platforms that record it.
    void setPayLogEvent(const std::string &tag, const std::string &value)
    {
        paySDK->setPayLogEvent(tag, value);
    }
    void setReceivePayResult() { setPayLogEvent("receive", "1"); }
    void setGivePayReward() { setPayLogEvent("reward", "1"); }

    void created() override;
    void firstFrame() override;

private:
    friend class LPaymentSDK;
    struct Charge {
        int id;
        Callback callback{};
        std::optional<LPayItem> item{};
        std::optional<LogData> why{};
        std::string ext{};
        bool settled = false;
    };
    using Pending = std::shared_ptr<Charge>;

    // None when another charge is starting: its caller was told.
    Pending begin(int chargeId, Callback callback, std::optional<LPayItem> payItem,
                  std::optional<LogData> logData);
    void announce(const Pending &charge);
    void sendToPlatform(const Pending &charge);
    void sendLargeToPlatform(const Pending &charge, const std::string &channel);
    void ShowMonthGiftUI(const Pending &charge, const LChargeItem &config);
    void confirmCharge(const Pending &charge, const LChargeItem &config);

    void hear(const Pending &charge, int code); // from the platform
    void settle(const Pending &charge, int code);
    void answer(const Charge &charge, int code);

    Pending sent; // to the platform, last
    // When the charge began that is starting, if one is. The player may set the clock meanwhile.
    std::optional<double> lastPayTime;
};
