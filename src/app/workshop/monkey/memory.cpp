#include "app/workshop/monkey/memory.h"
#include "engine/store/files.h"
#include "engine/store/places.h"

#include <filesystem>
#include <nlohmann/json.hpp>

namespace workshop::monkey {

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Memory::Screen, name, taps)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Memory::Control, presses, leadsTo)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Memory, dice, taps, runs, midnights, fights, screens, controls, holdings,
                                   day, sights)

static std::string memoryFile()
{
    return Places::dataFolder() + "/monkey.json";
}

Memory Memory::recall(int seed)
{
    const std::optional<std::string> kept = readFile(memoryFile());
    std::filesystem::remove(memoryFile());
    Memory fresh;
    fresh.dice = uint64_t(seed) * 0x9e3779b97f4a7c15;
    return kept ? nlohmann::json::parse(*kept).get<Memory>() : fresh;
}

void Memory::keep() const
{
    replaceFile(memoryFile(), nlohmann::json(*this).dump());
}

float Memory::unit()
{
    dice = dice * 6364136223846793005 + 1442695040888963407;
    return float(dice >> 44) / (1 << 20);
}

} // namespace workshop::monkey
