#include "combat/core/rules/buff_area.h"
#include "combat/core/actors/player.h"
#include "combat/core/rules/fight.h"
#include "combat/core/rules/targets.h"
#include "combat/core/scene/player_manager.h"
#include "combat/core/scene/pvp_manager.h"
#include "engine/core/enum_names.h"
#include "engine/core/time.h"

using namespace combat;

COMPONENT(BuffArea)
COMPONENT(BuffCreate)

static constexpr std::string_view buffAreaNames[] = {"Hp", "Damage", "AddBuff"};
ENUM_FIELD(BuffAreaType, buffAreaNames)

void BuffArea::castBy(RoleBase &caster, float rate)
{
    parent = caster;
    hpAdd = caster.roleInfo->areaAmount(rate);
}

void BuffArea::frame()
{
    if (!isRunning() || !parent || (type == BuffAreaType::AddBuff && buffID < 1))
        return;
    if (t <= 1) {
        t += Time::delta;
        return;
    }
    t = 0;
    if (type == BuffAreaType::Hp)
        heal();
    else if (type == BuffAreaType::Damage)
        hurt();
    else
        giveBuff();
}

void BuffArea::heal() const
{
    for (RoleBase &ally : Targets(friendsOf(*parent), object().position(), Radius))
        ally.addHp(PvPManager::paced(float(hpAdd)));
}

// The dead refuse it by themselves.
void BuffArea::hurt() const
{
    for (RoleBase &foe : Targets(foesOf(*parent), object().position(), Radius)) {
        const float defence = float(std::max(1, foe.roleInfo->invalidmagic));
        foe.addHp(-(1 - defence / (defence + 400)) * PvPManager::paced(float(hpAdd)));
    }
}

void BuffArea::giveBuff() const
{
    const bool forHeroes = parent->isHero();
    const Buff buff(buffID, forHeroes ? 1 : 0.98f);
    const Vec3 centre = object().position();
    for (RoleBase &ally : Targets(friendsOf(*parent), centre, Radius))
        ally.addBuffToList(buff);
    Player *guest =
        forHeroes && PlayerManager::Instance ? PlayerManager::Instance->curRadomRole.get() : nullptr;
    if (guest && distance(guest->position(), centre) < Radius)
        guest->addBuffToList(buff);
}

void BuffCreate::shown()
{
    if (!isRunning())
        return;
    parent = object().getAbove<RoleBase>();
    const Object *area = dyedBy(object(), spawn(effect, object().position(), object().rotation()));
    buffarea = area ? area->get<BuffArea>() : nullptr;
    if (buffarea && parent)
        buffarea->castBy(*parent, parent->currentSkill().HurtRateAdd);
    object().setActive(false);
}
