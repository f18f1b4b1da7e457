// What all templates of fighters have to say.
#include "combat/core/actors/role_info.h"
#include "combat/records/skills.h"
#include "combat/skills/warning.h"
#include "engine/core/resources.h"

#include <gtest/gtest.h>

namespace {

std::vector<const Object *> templatesIn(const std::vector<std::string> &folders)
{
    std::vector<const Object *> found;
    for (const std::string &folder : folders)
        for (const std::string &name : Resources::in(folder))
            if (Resources::has(folder + '/' + name + ".xml"))
                found.push_back(Resources::pattern(folder + '/' + name).get());
    return found;
}

} // namespace

// A foe's skill that can't be seen coming is no fair one.
TEST(Content, marksTheGroundForEachSkillOfAFoe)
{
    const auto warns = [](const combat::Points &part) {
        return std::ranges::any_of(part.effectPoints, [](const EffectPoint &point) {
            return std::ranges::any_of(point.effectShow, [](const Ref<Object> &shown) {
                return shown && shown->getBelow<SkillWarning>(true);
            });
        });
    };
    for (const Object *actor : templatesIn({"Roles", "Enemy"}))
        for (const auto &skill : actor->get<RoleInfo>()->skills)
            EXPECT_TRUE(warns(*skill) || std::ranges::any_of(skill->SkillAniamtions, warns))
                << actor->name() << ' ' << skill->skillId;
}
