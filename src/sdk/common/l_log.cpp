/*
 * Passes a message on to the engine's log when the switch of its level is on, and drops it
 * otherwise.
 */
#include "sdk/common/l_log.h"
#include "engine/core/log.h"

void LLog::SetPrintLogTypes(int levels)
{
    // Each switch is set anew: 5 is 1 + 4, so it turns debug and errors on and warnings off.
    isShownDebug = levels & PrintLogLevel::Debug;
    isShownWarning = levels & PrintLogLevel::Warining;
    isShowError = levels & PrintLogLevel::Error;
}

void LLog::d(const std::string &message)
{
    if (isShownDebug)
        Log::info(message);
}

void LLog::w(const std::string &message)
{
    if (isShownWarning)
        Log::warning(message);
}

void LLog::e(const std::string &message)
{
    if (isShowError)
        Log::error(message);
}
