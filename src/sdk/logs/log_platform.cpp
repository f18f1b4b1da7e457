/*
 * Sends the game's log records by the way that fits the platform. ILog::send is the common path:
 * InitLog opens a record, set adds its fields one by one, and SendLog closes it. Log_CN maps these
 * steps to calls of a Java class, and Log_Editor collects them in a JSON object and prints it.
 * Log_RV overrides the single events instead and hands their values straight to TVXSDK.
 */
#include "sdk/logs/log_platform.h"
#include "engine/core/log.h"
#include "sdk/common/l_log.h"
#include "sdk/common/lenient_json.h"
#include "sdk/common/platform.h"
#include "sdk/common/voza_control.h"
#include "sdk/items/items.h"
#include "sdk/overseas/tvxsdk.h"
#include <nlohmann/json.hpp>

namespace VOZA_LOG {

class Log_CN final : public ILog {
    // Bound in doInitLog, which has to run before the first record.
    JavaClass java;

    void doInitLog() override
    {
        java = JavaClass(std::string(Constants::PKG_PATH) + "gamecenter.sdk.offline.api.LogAPI");
        LLog::d(std::string("mLogJavaCls:") + (java ? "bound" : "missing"));
    }

    void InitLog(LLogType type) override { attempt("initLogT", {int(type)}); }
    // The field's name is the name of the Java method that takes its value.
    void set(const Field &field) override { attempt(field.method, {field.value}); }
    void SendLog(LLogType type) override { attempt("sendLogT", {int(type), "OnSendLogResult"}); }

    void attempt(const char *method, std::vector<JavaValue> arguments)
    {
        // Copied first, because the vector is moved into the call and the message below still
        // needs the value's type. This also means that attempt must get at least one argument.
        const JavaValue value = arguments[0];
        try {
            java.send(method, std::move(arguments));
        } catch (const JavaError &) {
            const char *type = std::holds_alternative<int>(value)     ? "(int)"
                               : std::holds_alternative<float>(value) ? "(float)"
                                                                      : "(string)";
            Log::error(std::string("调用日志方法") + type + " :: " + method + " 发生了错误。");
        }
    }
};

// Has calls of its own, and none for payments and gains.
class Log_RV final : public ILog {
    void played(const Played &log) override
    {
        // -100 marks the start of a game. Any other code is an end, won when it is above 0, so 0
        // counts as lost.
        if (log.code == -100)
            TVXSDK::SendStartGameLog();
        else
            TVXSDK::SendGameOverLog(log.code > 0, log.reviveCount, log.gameTimeSeconds, log.coins,
                                    log.distance, log.score);
    }
    void consumed(const Consumed &log) override
    {
        TVXSDK::SendConsumeLog(log.isBuyItem, log.count, log.costItemId, log.itemFor, log.page);
    }
    void pageChanged(bool isPage, const std::string &from, const std::string &to,
                     const std::string &mark) override
    {
        TVXSDK::SendPageLog(isPage, from, to, mark);
    }
};

// Shows what would be sent.
class Log_Editor final : public ILog {
    Json record;

    // Starts a fresh object, so no field of the last record stays. Until the first InitLog the
    // record is null, which SendLog recognises.
    void InitLog(LLogType) override { record = Json::object(); }
    void set(const Field &field) override
    {
        if (const auto *number = std::get_if<int>(&field.value))
            record[field.method] = *number;
        else if (const auto *price = std::get_if<float>(&field.value))
            record[field.method] = asWritten(*price);
        else if (const auto *text = std::get_if<std::string>(&field.value))
            record[field.method] = *text;
    }
    void SendLog(LLogType) override
    {
        LLog::d(record.is_object() ? "sendLog : " + textOf(record) : "日志信息为空?");
    }
};

void ILog::send(LLogType type, const std::vector<Field> &fields)
{
    InitLog(type);
    // Fields go in the order of the list, between opening and sending.
    for (const Field &field : fields)
        set(field);
    SendLog(type);
}

}

VOZA_LOG::ILog &VOZAControl::getLog()
{
    using namespace VOZA_LOG;
    return ofThisPlatform<ILog, Log_Editor, Log_CN, Log_RV>();
}
