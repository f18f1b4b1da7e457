#include "combat/core/scene/item.h"

#include "combat/core/actors/player.h"
#include "combat/core/rules/effect_audio_manager.h"
#include "combat/core/rules/fight.h"
#include "combat/core/scene/player_manager.h"
#include "combat/ports/battle_hud.h"
#include "combat/records/const_data.h"
#include "engine/core/draws.h"
#include "engine/core/enum_names.h"
#include "engine/core/time.h"
#include "engine/world/collider.h"

COMPONENT(Item)

static constexpr std::string_view dropTypeNames[] = {"Adhp", "Coin", "Box"};
ENUM_FIELD(DropItemType, dropTypeNames)

void Item::shown()
{
    combat::setLayer(object(), object().layer); // which a boss's introduction leaves out
    control = get<CharacterController>();
    curSpeedY = float(Draws::upTo(59, 63));
    curSpeedZ = float(Draws::upTo(12, 15));
    isOnGround = abSorb = false;
    falldown = true;
}

void Item::frame()
{
    if (falldown) {
        fall();
        slide();
    } else if (PlayerManager::curPlayer && combat::gameState() != GameState::Win) { // it is settled by then
        flyTo(*PlayerManager::curPlayer);
    }
}

void Item::fall()
{
    if (!isOnGround || curSpeedY >= 0) {
        const float next =
            clamp(curSpeedY - Gravity * Time::delta, -ConstData::RoleMaxSpeeY, ConstData::RoleMaxSpeeY);
        control->move(Vec3::Up * (Time::delta * (curSpeedY + next) / 2));
        curSpeedY = next;
        isOnGround = control->isGrounded();
    } else if (curSpeedY < -10) {
        curSpeedY = -10 - curSpeedY * dumpY;
    } else {
        falldown = false;
    }
}

void Item::slide()
{
    const float next = curSpeedZ - dumZ * Time::delta;
    if (next <= 0)
        return;
    control->move(object().forward() * (curSpeedZ * Time::delta));
    curSpeedZ = next;
}

void Item::flyTo(Player &hero)
{
    const Vec3 here = object().position();
    const float away = distance(here, hero.position());
    abSorb |= away < absorbRadius;
    if (!abSorb)
        return;
    object().setPosition(here + normalized(hero.bodyCenter().position() - here) * (speed * Time::delta));
    if (away < 8)
        take(hero);
}

void Item::bringNear()
{
    if (const Ref<Player> hero = PlayerManager::curPlayer)
        for (Item *item : Scene::findAll<Item>())
            if (item->abSorb || distance(item->object().position(), hero->position()) < item->absorbRadius)
                item->take(*hero);
}

void Item::take(Player &hero)
{
    giveTo(hero);
    EffectAudioManager::play(sound, 0.5f, object());
    object().destroy();
}

void Item::giveTo(Player &hero) const
{
    switch (type) {
    case DropItemType::Adhp:
        return hero.addHp(hero.roleInfo->HP * 0.3f);
    case DropItemType::Coin:
        ++PlayerManager::coins;
        return;
    case DropItemType::Box:
        hud().ShowGetItem(dropid, 0);
        return PlayerManager::dropitems.push_back(dropid);
    }
}
