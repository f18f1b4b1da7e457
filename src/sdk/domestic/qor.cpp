#include "sdk/domestic/qor.h"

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
