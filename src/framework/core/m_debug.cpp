/*
 * Joins values into one entry for the engine's log; the switches are tested before info(),
 * warning() or error() is reached.
 */
#include "framework/core/m_debug.h"

#include "engine/core/log.h"
#include "engine/core/object.h"

void MDebug::Log(std::nullptr_t)
{
    if (AllowLog)
        info("没有参数, 仅做标记！");
}

std::string MDebug::LogMessage(std::initializer_list<ValueText> messages)
{
    std::string lines;
    for (const ValueText &message : messages)
        lines += message.text + '\n';
    // When the text holds nothing but newlines, npos + 1 wraps to 0 and everything is erased.
    lines.erase(lines.find_last_not_of('\n') + 1);
    return lines;
}

std::string MDebug::about(const Object &context)
{
    return context.name() + ": ";
}

// MDebug::Log hides the engine's Log in here.
void MDebug::info(const std::string &text)
{
    ::Log::info(text);
}
void MDebug::warning(const std::string &text)
{
    ::Log::warning(text);
}
void MDebug::error(const std::string &text)
{
    ::Log::error(text);
}
