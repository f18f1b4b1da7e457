#include "combat/core/scene/placing.h"

#include "combat/core/actors/role_info.h"
#include "engine/core/log.h"
#include "framework/battle/resource_pool.h"
#include "framework/battle/template_source.h"

Ref<Object> actorTemplate(const std::string &model)
{
    Ref<Object> &known = ResourcePool::Instance().Roles[model];
    if (!known)
        known = TemplateSource::Role.load(model);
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
