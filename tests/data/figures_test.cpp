#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/draw/picture.h"
#include "engine/ui/sprite.h"
#include "engine/world/animator.h"
#include "engine/world/figure.h"
#include "engine/world/portrait.h"
#include <gtest/gtest.h>
#include <set>

namespace {

void expectWholeFigure(const std::string &model)
{
    SCOPED_TRACE(model);
    const Object *pattern = Resources::pattern("figures/" + model);
    ASSERT_TRUE(pattern && pattern->get<Figure>() && pattern->get<Animator>() && pattern->find("head"));
    for (const char *state : {"Idle", "Show", "Run", "NormalHurt", "Dead", "Attack2", "Skill4"})
        EXPECT_TRUE(pattern->get<Animator>()->has(state)) << state;
}

TEST(Figures, EverybodyInTheTablesHasAFigureAndAPortraitOfTheirOwn)
{
    DataManager::Roles.read();
    DataManager::Enemies.read();
    DataManager::Dialogues.read();
    std::map<std::string, std::string> models; // by icon; who fights in two ways looks the same: "bosses/Pim"
    const auto figure = [](const std::string &model) { return model.substr(model.rfind('/') + 1); };
    for (const auto &[id, hero] : DataManager::Roles)
        models[hero->RoleIcon] = figure(hero->RoleModel);
    for (const auto &enemy : DataManager::Enemies)
        models[enemy->RoleIcon] = figure(enemy->RoleModel);
    ASSERT_FALSE(models.empty());

    const Log::Capture log;
    std::set<std::vector<uint32_t>> faces;
    for (const auto &[icon, model] : models) {
        expectWholeFigure(model);
        const Portrait *portrait = Sprite(icon).portrait();
        ASSERT_TRUE(portrait) << icon;
        const Picture &face = portrait->picture(32);
        EXPECT_TRUE(faces.emplace(face.row(0), face.row(face.height())).second)
            << icon << " looks like another";
    }
    for (const auto &[id, line] : DataManager::Dialogues)
        if (line->Model != "null")
            expectWholeFigure("speakers/" + line->Model);
    EXPECT_EQ(log.text, "");
}

} // namespace
