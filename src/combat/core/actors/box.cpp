/*
 * Counts hits on a crate down to a burst that leaves a drop. Creation keeps the renderers' own
 * materials, puts the crate in the level's list and looks up its drop. A hit then either tints the
 * crate briefly or bursts it, which takes it off the list and out of the hero's target while the
 * object stays another second.
 */
#include "combat/core/actors/box.h"

#include "combat/core/actors/player.h"
#include "combat/core/rules/fight.h"
#include "combat/core/scene/item.h"
#include "combat/core/scene/level_manager.h"
#include "combat/core/scene/player_manager.h"
#include "data/stages/map_data_manager.h"
#include "engine/core/resources.h"
#include "engine/world/wardrobe.h"
#include "framework/battle/template_source.h"
#include "framework/core/state.h"

COMPONENT(Box)

void Box::created()
{
    roleInfo = object().getOrAdd<RoleInfo>();
    roleInfo->roleType = EnumRoleType::Box;
    animator = object().getBelow<Animator>();
    if (mesh.empty())
        for (Solid *part : object().getAllBelow<Solid>())
            mesh.push_back(part);
    // Runs parallel to `mesh`: blink() restores by index, so both need the same order and length.
    for (const Ref<Renderer> &part : mesh)
        normal.push_back(part->material);
    LevelManger::Instance->boxs.push_back(this);
    if (boxId >= 1) {
        radio = MapDataManager::getSceneBoxDroprate(HubState::CurrentLevel, Scene::name(), boxId);
        dropId = MapDataManager::getSceneBox(HubState::CurrentLevel, Scene::name(), boxId);
    }
}

void Box::ReceiveAttack(float)
{
    if (cout < 1) // its splinters lie there for a second
        return;
    // With the default 2, the first hit leaves 1 and flashes, the second leaves 0 and bursts.
    if (--cout >= 1)
        flash();
    else
        burst();
}

Routine Box::blink()
{
    for (const Ref<Renderer> &part : mesh) {
        const Material &flash = roleInfo->flashMaterial;
        part->material.color = towards(part->material.color, flash.color, flash.glow);
        part->material.glow = flash.glow;
    }
    co_await seconds(0.12f);
    for (size_t i = 0; i < mesh.size(); ++i)
        mesh[i]->material = normal[i];
}

void Box::burst()
{
    std::erase(LevelManger::Instance->boxs, this);
    if (animator)
        animator->play("Boom");
    combat::show(gloweffect, false);
    combat::spawn(deadEffect, position());
    if (const Ref<Player> &hero = PlayerManager::curPlayer; hero && hero->Target == this)
        hero->Target = nullptr;
    leaveDrop();
    object().destroyAfter(1);
}

void Box::leaveDrop()
{
    // A positive id that loses the roll, or has no template, ends in the last branch and gives
    // coins, as id 0 does.
    if (dropId > 0 && combat::chance(float(radio)) && effect) {
        Item &find = combat::spawn(effect, position())->getOrAdd<Item>();
        find.type = DropItemType::Box;
        find.dropid = dropId;
    } else if (dropId < 0) {
        combat::scatter(Resources::pattern("cup"), position(), 1);
    } else {
        combat::scatter(TemplateSource::Full.load("Coin"), position(), 6);
    }
}
