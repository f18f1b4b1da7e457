/*
 * Passes calls to whichever Java side is connected and turns a failed call into a log line or an
 * empty answer. The side is held as a plain pointer and not owned.
 */
#include "sdk/bridge/java_class.h"
#include "engine/core/log.h"
#include "engine/core/messages.h"
#include "engine/device/device.h"
#include "sdk/bridge/java_call.h"
#include "sdk/bridge/result_receiver.h"

static JavaSide *otherSide = nullptr;

void JavaClass::connect(JavaSide *side)
{
    otherSide = side;
}

JavaClass::JavaClass(std::string wanted)
{
    // The name is kept only if the class exists now; a side connected later doesn't fill it in.
    if (otherSide && otherSide->hasClass(wanted))
        name = std::move(wanted);
}

JavaValue JavaClass::send(const std::string &method, JavaArguments arguments) const
{
    // Checks the side again, since it may have been disconnected after the lookup.
    if (name.empty() || !otherSide)
        return {};
    return otherSide->call(name, method, std::move(arguments));
}

bool isInEditor()
{
    return Device::isEditor();
}

void logFailedCall(const char *method, const JavaError &error)
{
    Log::error(std::string(method) + ": " + error.what());
}

bool isSent(const JavaClass &java, const char *method, const JavaArguments &arguments)
{
    try {
        java.send(method, arguments);
        return true;
    } catch (const JavaError &error) {
        logFailedCall(method, error);
        return false;
    }
}

void askJava(const JavaClass &java, const char *method, const std::string &receiver,
             const JavaArguments &arguments)
{
    if (!isSent(java, method, arguments))
        Messages::send(receiver, ResultReceiver::METHOD, "");
}
