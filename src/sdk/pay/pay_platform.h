#pragma once
#include "sdk/common/log_data.h"
#include <functional>
#include <string>

// How a charge ended. All but the first are failures.
enum LPaymentResultCode {
    PAYMENT_SUCCESS = 1,
    PAYMENT_FAILED = 2,
    PAYMENT_OPERATORE_CANCEL = 4,
    PAYMENT_NORESULT = -1,
    PAYMENT_CANCEL = -9,
};

// What charges money. What a platform does not know it leaves out.
class IPay {
public:
    using Result = std::function<void(int code)>; // an LPaymentResultCode

    virtual ~IPay() = default;

    virtual void doInitPay() {}
    // The text, when there is one, travels with the purchase.
    virtual void startPayment(int chargeId, const std::string &ext, const LogData &why,
                              const Result &result) = 0;
    virtual void startSubscribePayment(int /*chargeId*/) {}
    virtual bool HasLargeCharge() { return false; }
    virtual void StartLargePayment(int /*chargeId*/, const std::string & /*channel*/, const Result &) {}
    virtual void setPayLogEvent(const std::string & /*tag*/, const std::string & /*value*/) {}

    // Carrier billing
    virtual void InitOperator() {}
    virtual void SetMobileNet(bool /*isOpen*/) {}
    virtual bool GetIsCTCard() { return false; }
    virtual bool GetIsCMCard() { return false; }
    virtual std::string GetPhoneCardSymbol() { return ""; }
    virtual std::string GetBwcCode() { return "0"; }
    virtual bool GetMonthlyStatus() { return false; }

    // The store's own part of the game's menu
    virtual void exitGame() {}
    virtual bool HaveMoreGame() { return false; }
    virtual void StartMoreGame() {}
    virtual bool IsOpenMusic() { return true; }
    virtual std::string GetAbout() = 0;
    virtual std::string GetHelp() = 0;
};
