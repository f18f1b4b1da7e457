/*
 * Decides whether a line of the log holds one of the known secrets or one planted by a step. The
 * planted ones stay in a list for the rest of the run, so later checks by others of the program
 * find them too.
 */
#include "app/workshop/monkey/secrets.h"
#include "data/tables/encryption_tool.h"
#include "engine/core/log.h"
#include "engine/core/mistakes.h"
#include "engine/device/device.h"
#include "engine/steps/steps.h"
#include "framework/core/m_debug.h"
#include "sdk/ads/ad_platform.h"
#include "sdk/domestic/game_login.h"
#include "stand_in/publisher/servers.h"

#include <fmt/format.h>

namespace workshop::monkey {

static std::vector<std::string> plantedSecrets;

bool holdsSecret(std::string_view line)
{
    const std::string_view known[] = {typedPassword,
                                      stand_in::Servers::token,
                                      Device::identifier(),
                                      EncryptionTool::tableKey,
                                      VantheonAccountAPI::publicKey,
                                      VantheonAccountAPI::privateKey};
    // An empty secret is skipped because find() reports an empty text at position 0, which would
    // make any line count as a leak.
    const auto isShown = [&](std::string_view secret) {
        return !secret.empty() && line.find(secret) != line.npos;
    };
    return std::ranges::any_of(known, isShown) || std::ranges::any_of(plantedSecrets, isShown);
}

// Those that are not named here are on by themselves.
void openAllLogs()
{
    MDebug::AllowLog = MDebug::AllowLogWarning = LogHelper::openLog = true;
}

static void plantSecret(const StepWords &given)
{
    plantedSecrets.push_back(given[0]);
    openAllLogs();
    MDebug::AllowLogError = true;
    // Being static, the capture is made at the first planting and then lives on; later plantings
    // only add to the list.
    static const Log::Capture reading([](Log::Level, std::string_view line) {
        fmt::print(stderr, "{}\n", line);
        if (holdsSecret(line))
            Mistakes::note("a secret is in the log: " + std::string(line));
    });
}

static const StepWord secretWord("secret", "TEXT", plantSecret, StepWord::Outside);

} // namespace workshop::monkey
