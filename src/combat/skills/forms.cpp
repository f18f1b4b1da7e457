#include "combat/skills/forms.h"

#include "combat/core/actors/enemy.h"
#include "combat/core/rules/fight.h"
#include "combat/core/scene/level_manager.h"
#include "combat/core/scene/player_manager.h"
#include "combat/ports/battle_hud.h"
#include "framework/core/m_debug.h"

COMPONENT(TransSkill)
COMPONENT(KavModelSwitch)
COMPONENT(NormalSwitch)

void TransSkill::shown()
{
    if (!begin())
        return;
    RoleInfo &info = *caster->roleInfo;
    info.isTrans = true;
    caster->curEffectPointShow.clear();
    for (int slot = 0; slot < 4; ++slot)
        info.skill(slot).curCDtime = -1;
    for (const auto &skill : info.transSkills) {
        skill->curCDtime = -1;
        if (changeCD)
            skill->skillCD = 1;
    }
    info.restScale = changeScale;
    info.Transtime = transtime;
    caster->transtimeRest();
    if (changeMaterial) {
        caster->transMaterial();
        info.isRestmat = true;
    }
}

void TransSkill::frame()
{
    if (!isCasting() || castTime() <= 1)
        return;
    MDebug::Log("transkill end");
    if (caster->isControlled() && !PlayerManager::Instance->IsTest)
        showButtons();
    endSkill();
}

void TransSkill::showButtons() const
{
    RoleInfo &info = *caster->roleInfo;
    if (closeSkill5)
        hud().CloseSkill5();
    if (!changeSkillICon)
        return;
    for (size_t slot = 0; slot < std::min(info.skills.size(), info.transSkills.size()); ++slot)
        hud().ChangeSkillIcon(int(slot), info.transSkills[slot]->skillId);
    info.resticon = true;
}

// --- Models

void KavModelSwitch::shown()
{
    Kavro = object().getAbove<RoleBase>();
    if (Kavro && animator.empty())
        animator = Kavro->roleInfo->allAnimators;
    if (Kavro && !animator.empty()) {
        Kavro->NoBuffState = true;
        const int model = getRandom();
        const float time = size_t(model) < animatortime.size() ? animatortime[model] : 0;
        Kavro->animator->object().setActive(false);
        Kavro->animator = animator[model];
        Kavro->animator->object().setActive(true);
        Kavro->animator->play(changeAnimaName, time);
        Kavro->roleInfo->curModel = model;
        Kavro->ChangeModel(model, time);
    }
    object().setActive(false);
}

int KavModelSwitch::getRandom()
{
    const RoleInfo &info = *Kavro->roleInfo;
    const bool isTest = LevelManger::Instance->levelType == LevelType::TestMod;
    return anyHiddenModel(isTest ? int(animator.size()) : std::min(info.slv, info.ModelCount));
}

int KavModelSwitch::anyHiddenModel(int among) const
{
    std::vector<int> models;
    for (int model = 0; model < std::min(among, int(animator.size())); ++model)
        if (!animator[model]->object().isActive())
            models.push_back(model);
    return models.empty() ? 0 : combat::drawOne(models);
}
