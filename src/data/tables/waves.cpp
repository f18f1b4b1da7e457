/*
 * Turns the rows of the scene table into waves of enemies, grouped under a key of stage, scene and
 * area, and reads texts with commas between their cells. Instance fills SceneInfoData when it
 * finds it empty and otherwise hands it out as it is. LoadSceneInfo first resolves a row to a
 * model name, and a row without one is logged and left out.
 */
#include "data/tables/waves.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/text/delimited.h"
#include <algorithm>
#include <fmt/format.h>

ConfigData &ConfigData::Instance()
{
    static ConfigData instance;
    // A load that yields nothing is tried again on the next call.
    if (instance.SceneInfoData.empty())
        instance.LoadSceneInfo();
    return instance;
}

// Empty when no table has the enemy.
static std::string modelOf(const SceneInfoRow &row)
{
    if (row.Boss > 0) {
        const auto boss = DataManager::Roles.find(row.Boss);
        // A boss also needs a quality above 0, or its row is left out like one with an unknown ID.
        return boss && row.Quality > 0 ? boss->RoleModel : "";
    }
    const auto enemy = DataManager::Enemies.find(&EnemyData::RoleID, row.Enemy);
    return enemy ? enemy->RoleModel : "";
}

void ConfigData::LoadSceneInfo()
{
    SceneInfoData.clear();
    for (const auto &row : DataManager::sceneInfo) {
        const std::string model = modelOf(*row);
        if (model.empty()) {
            Log::warning(fmt::format("sceneInfo: nobody is enemy {} or boss {} of stage {}", row->Enemy,
                                     row->Boss, row->MapID));
            continue;
        }
        // Rows stand wave by wave, so a new number is a new wave and all others join the last one.
        auto &waves = SceneInfoData[row->MapID + ':' + row->Scene + ':' + row->Area];
        // With one wave stored, a row of wave 2 opens the second; the next row of wave 2 finds a
        // size of 2 and joins it. The check for empty keeps back() valid even when the number is
        // 0.
        if (waves.empty() || int(waves.size()) < row->Waves)
            waves.emplace_back();

        const bool isBoss = row->Boss > 0;
        waves.back().waves.push_back({.enemy = model,
                                      .count = row->Count,
                                      .level = row->Level,
                                      .money = row->Money,
                                      .Slv = row->Quality,
                                      .ID = isBoss ? row->Boss : row->Enemy,
                                      .isBoss = isBoss,
                                      .deley = float(row->Deley),
                                      .PointName = row->PointName});
    }
}

std::map<std::string, ConfigData::Line> ConfigData::ReadTxt(const std::string &path)
{
    std::string text = Resources::text(path).value_or("");
    // Spaces go from inside the cells too, so "a b" is read as "ab".
    std::erase_if(text, [](char c) { return c == '\r' || c == ' '; });

    std::map<std::string, Line> lines;
    std::vector<std::string> names;
    for (const std::string &line : split(text, "\n")) {
        // After the names "id,hp" the line "7,50" gives lines["7"]["hp"] = "50". Cells without a
        // name are dropped, and a repeated first cell overwrites the earlier values.
        const auto cells = split(line, ",");
        if (names.empty())
            names = cells;
        else if (!line.empty())
            for (size_t i = 1; i < std::min(cells.size(), names.size()); ++i)
                lines[cells[0]][names[i]] = cells[i];
    }
    return lines;
}
