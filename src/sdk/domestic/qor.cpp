#include "sdk/domestic/qor.h"
#include <algorithm>

const QorRelay *relayOf(QorOp request)
{
    const auto found = std::ranges::find(QorRelays, request, &QorRelay::request);
    return found == std::end(QorRelays) ? nullptr : found;
}

std::vector<std::string> textsOf(const JavaArguments &numbersAndTexts)
{
    std::vector<std::string> texts;
    for (const JavaValue &value : numbersAndTexts) {
        const int *number = std::get_if<int>(&value);
        texts.push_back(number ? std::to_string(*number) : std::get<std::string>(value));
    }
    return texts;
}

// The few requests that are answered even where a platform has nothing to say.
JavaValue IQor::call(QorOp operation, const Arguments &arguments, const Answer &answer)
{
    switch (operation) {
    case QorOp::doPlatLogin:
    case QorOp::doAutoPlatLogin:
        answer(R"({"status":1})");
        break;
    case QorOp::getResVersion:
    case QorOp::checkInvalidWord:
        answer("");
        break;
    case QorOp::DesEncrypt:
        return arguments.at(0);
    default:
        break;
    }
    return {};
}

bool IQor::getNewServerActivityConfig(const std::string &callbackName, const std::string &methodName)
{
    return valueIn<bool>(call(QorOp::getNewServerActivityConfig, {callbackName, methodName}));
}

bool IQor::uploadNewServerRankResult(const std::string &rankType, int value, const std::string &callbackName,
                                     const std::string &methodName)
{
    return valueIn<bool>(
        call(QorOp::uploadNewServerRankResult, {rankType, std::to_string(value), callbackName, methodName}));
}

bool IQor::getNewServerRanks(const std::string &rankType, const std::string &callbackName,
                             const std::string &methodName)
{
    return valueIn<bool>(call(QorOp::getNewServerRanks, {rankType, callbackName, methodName}));
}
