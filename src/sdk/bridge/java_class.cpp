#include "sdk/bridge/java_class.h"
#include "engine/core/log.h"
#include "engine/device/device.h"
#include "sdk/bridge/java_call.h"

static JavaSide *otherSide = nullptr;

void JavaClass::connect(JavaSide *side)
{
    otherSide = side;
}

JavaClass::JavaClass(std::string wanted)
{
    if (otherSide && otherSide->hasClass(wanted))
        name = std::move(wanted);
}

JavaValue JavaClass::send(const std::string &method, JavaArguments arguments) const
{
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
