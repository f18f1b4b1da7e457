#pragma once
#include "sdk/common/log_data.h"
#include <functional>
#include <string>

// What charges money. What a platform does not know it leaves out.
class IPay {
public:
    // 1 when the player has paid; anything else is a failure.
    using Result = std::function<void(int code)>;

    static IPay &ofThisRun();
    virtual ~IPay() = default;

    virtual void doInitPay() {}
    virtual void startPayment(int chargeId, const LogData &why, const Result &result) = 0;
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
