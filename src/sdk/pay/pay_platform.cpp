/*
 * Supplies the payment backend of the running platform: the overseas store on devices, and in the
 * editor a substitute that charges nothing. Both answer through the same callback with a number,
 * so callers need not know which one they got.
 */
#include "sdk/pay/pay_platform.h"
#include "engine/core/log.h"
#include "sdk/common/platform.h"
#include "sdk/common/voza_control.h"
#include "sdk/overseas/tvxsdk.h"
#include "sdk/pay/test_pay_confirm.h"

namespace {

// Every device pays through the overseas store.
class PAY_RV final : public IPay {
    void startPayment(int chargeId, const std::string &ext, const LogData &why, const Result &result) override
    {
        const bool isBuyItem = why.type == int(LPayReason::购买物品);
        // The callback keeps copies of the charge id and the result function, so it can run after
        // startPayment has returned.
        TVXSDK::DoCharge(chargeId, ext, isBuyItem, why.forItemId, why.pageName, [=](PayEnd end) {
            if (!end) // the result is only a number
                Log::warning("purchases: charge " + std::to_string(chargeId) + ": " + end.reason);
            // A declined purchase becomes -9; any other failure becomes 0, its reason being found
            // only in the log.
            result(end ? PAYMENT_SUCCESS : end.how == PayEnd::Declined ? PAYMENT_CANCEL : 0);
        });
    }
    void exitGame() override { TVXSDK::ExitGame(); }
    void StartMoreGame() override { TVXSDK::startMoreGame(); }
    std::string GetAbout() override { return TVXSDK::getAbout(); }
    std::string GetHelp() override { return TVXSDK::getHelp(); }
};

class PAY_Editor final : public IPay {
    void startPayment(int, const std::string &, const LogData &, const Result &result) override
    {
        // The answer comes before startPayment returns, so a caller must be ready for it
        // beforehand.
        result(PAYMENT_SUCCESS);
    }
    bool HasLargeCharge() override { return true; }
    void StartLargePayment(int chargeId, const std::string &, const Result &result) override
    {
        LTestPayConfirm::Show("是否确认购买大额计费点:" + std::to_string(chargeId), [result](bool confirmed) {
            result(confirmed ? PAYMENT_SUCCESS : PAYMENT_OPERATORE_CANCEL);
        });
    }
    std::string GetAbout() override { return "about-pc"; }
    std::string GetHelp() override { return "help-pc"; }
};

} // namespace

IPay &VOZAControl::getPay()
{
    return ofThisPlatform<IPay, PAY_Editor, PAY_RV, PAY_RV>();
}
