/*
 * Gives storage to the two HudState members that aren't inline.
 */
#include "inventory/stages/fight_state.h"

std::vector<GoodsInfo> HudState::GetItemInGame;
std::shared_ptr<HeroData> HudState::DisorderlyRole;
