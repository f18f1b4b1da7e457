#pragma once
#include "data/tables/rows/heroes.h"
#include "shell/hub/displays.h"

// The portrait of a hero whom the player fights: "foe_Pim" for "hero_Pim".
inline Sprite foeFace(const HeroData &hero)
{
    const std::string &icon = hero.RoleIcon;
    return HubDisplays::GetSprite("foe" + icon.substr(std::min(icon.find('_'), icon.size())));
}
