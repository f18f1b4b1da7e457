#include "combat/core/scene/placing.h"

#include "combat/core/actors/role_info.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "framework/battle/resource_pool.h"
#include "framework/battle/template_source.h"

#include <algorithm>
#include <fmt/format.h>

// The slots from `first` on. A skill's row names its record, "Lunge" or "Lunge/boss", and the file of that
// also has the state in which it plays.
static std::string slotsOf(const HeroData &hero, size_t first)
{
    std::string records, states;
    const size_t slots = std::min<size_t>(hero.SkillBox.size(), RoleInfo::skillsPerModel);
    for (size_t slot = first; slot < slots; ++slot) {
        const auto row = DataManager::Skills.find(hero.SkillBox[slot]);
        const std::string record = row ? row->Record : "", file = record.substr(0, record.find('/'));
        records += fmt::format(R"(<skills skillId="{}" template="skills/{}" as="{}"/>)", hero.SkillBox[slot],
                               file, record == file ? "skills" : record.substr(file.size() + 1));
        states += fmt::format(R"(<states name="Skill{}" template="skills/{}"/>)", slot, file);
    }
    return fmt::format(R"(<RoleInfo>{}</RoleInfo><object name="Model"><Animator>{}</Animator></object>)",
                       records, states);
}

// Who casts what stands in the table of heroes alone. A template lists a skill only where its hero casts it
// in a way of his own.
static Ref<Object> withSkills(const std::string &model, const Ref<Object> &actor)
{
    const RoleInfo *info = actor ? actor->get<RoleInfo>() : nullptr;
    const auto isIts = [&](const auto &row) { return row.second->RoleModel == model; };
    const auto row = std::ranges::find_if(DataManager::Roles, isIts);
    if (!info || info->skills.size() >= RoleInfo::skillsPerModel || row == DataManager::Roles.end())
        return actor;
    const std::string path = "casters/" + model;
    Resources::write(path, fmt::format(R"(<object template="Roles/{}">{}</object>)", model,
                                       slotsOf(*row->second, info->skills.size())));
    return Resources::pattern(path).get();
}

Ref<Object> actorTemplate(const std::string &model)
{
    Ref<Object> &known = ResourcePool::Instance().Roles[model];
    if (!known)
        known = withSkills(model, TemplateSource::Role.load(model));
    if (known && known->get<RoleInfo>())
        return known;
    Log::error("there is no actor of the model \"" + model + '"');
    return nullptr;
}

RoleInfo &placeActor(const Object &pattern, Vec3 position, Quat rotation)
{
    Object &copy = pattern.copyPattern();
    copy.setPosition(position);
    copy.setRotation(rotation);
    copy.setActive(true);
    copy.setParent(nullptr);
    return *copy.get<RoleInfo>();
}
