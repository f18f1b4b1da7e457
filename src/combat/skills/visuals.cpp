#include "combat/skills/visuals.h"

#include "combat/core/actors/role_base.h"
#include "combat/core/rules/fight.h"
#include "combat/core/scene/camera_manager.h"
#include "engine/core/time.h"
#include "framework/core/m_debug.h"

COMPONENT(SkillChangeSkimesh)
COMPONENT(CorvexMaterail)
COMPONENT(OpenBlur)
COMPONENT(BladeEffect)
COMPONENT(BladeControll)
COMPONENT(BaseSkill)
COMPONENT(ForLanWeapon)
COMPONENT(ForlanweaponContrl)

void SkillChangeSkimesh::shown()
{
    if (!combat::isRunning())
        return;
    combat::setActive(shows, false);
    combat::setActive(disapears, true);
}

void SkillChangeSkimesh::hidden()
{
    combat::setActive(shows, true);
    combat::setActive(disapears, false);
}

void CorvexMaterail::wear(Material MeshChangeMate::*which) const
{
    const auto info = object().getAbove<RoleInfo>();
    if (info && info->isTrans)
        return; // the other form has a look of its own
    for (const MeshChangeMate &model : models)
        if (model.render)
            model.render->material = model.*which;
}

void OpenBlur::shown()
{
    MDebug::Log("open blur");
    if (CameraManager *camera = CameraManager::getInstance())
        camera->MotionBlurOpen();
}

void OpenBlur::hidden()
{
    MDebug::Log("close blur");
    if (CameraManager *camera = CameraManager::getInstance())
        camera->MotionBlurClose();
}

// --- Afterimages

void BladeEffect::firstFrame()
{
    for (Renderer *part : object().getAllBelow<Renderer>(true))
        if (part->className() == "Figure" || part->className() == "Solid")
            bodies.push_back(part);
}

void BladeEffect::frame()
{
    if (!combat::runsOrLeaves(object()) || Time::frame % std::max(Frame, 1) != 0 ||
        GameManager::Instance().Quilty == GameQuilty::Low)
        return;
    for (const Ref<Renderer> &body : bodies)
        if (body && body->isShown())
            leaveGhost(*body);
}

void BladeEffect::leaveGhost(const Renderer &of)
{
    Object &ghost = of.still();
    ghost.destroyAfter(0.2f);
    meshRenderer = ghost.get<Renderer>();
    Material &material = meshRenderer->material;
    material.shader = "ShurikenMagic/TransparentRim";
    material.color = material.color.withAlpha(0.35f); // what the picture knows of that shader
    material.glow = 0.6f;
}

Routine BladeEffect::flicker()
{
    for (const Material &texture : textures) {
        if (meshRenderer)
            meshRenderer->material = texture;
        co_await seconds(0.04f);
    }
}

void BladeControll::hidden()
{
    if (blade)
        blade->setEnabled(false);
}

// --- A weapon for a time

void ForLanWeapon::frame()
{
    if (tempTime > 0)
        tempTime -= Time::delta;
    else
        object().setActive(false);
}

void ForlanweaponContrl::shown()
{
    weapon->Rest();
    if (RoleBase *parent = object().getAbove<RoleBase>())
        parent->baseskills.push_back(weapon.get());
}
