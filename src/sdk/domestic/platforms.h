#pragma once
#include "sdk/domestic/qor.h"
#include <optional>

// The domestic Android platform: every request is a call of the publisher's Android SDK.
class Qor_CN final : public IQor {
public:
    void doInitQor() override;
    JavaValue call(QorOp operation, const Arguments &arguments, const Answer &answer) override;
    void doInit(int logType, const AccountAnswer &callback) override;
    void showLoginUI(const AccountAnswer &callback) override;
    void IsCanDoCharge(const std::string &data) override;

    // Rules "kind_id_value", joined by ",": may the charge go ahead?
    static bool CheckChargeValidate(const std::string &validateStr);

private:
    std::optional<SDKAccount> getAccount() const;

    JavaClass mJavaClass; // from doInitQor() on
};

// The overseas platform: a few requests go to the overseas SDK, the rest is left out.
class Qor_RV final : public IQor {
public:
    void doInitQor() override;
    JavaValue call(QorOp operation, const Arguments &arguments, const Answer &answer) override;
};

// The editor, where no device is: most requests go to the server of a test build, when there is one.
class Qor_Editor final : public IQor {
public:
    void doInitQor() override {}
    JavaValue call(QorOp operation, const Arguments &arguments, const Answer &answer) override;
    void doInit(int logType, const AccountAnswer &callback) override;
};
