/*
 * Fixed lists of ids that rules about heroes, skins and fragments can be checked against with
 * contains(). Several lists mix heroes, up to 5100, with skins above that. Their order has no
 * meaning, since contains() walks through the whole list.
 */
#include "inventory/hero_lists.h"
#include <algorithm>

bool IdList::contains(int id) const
{
    return std::ranges::count(ids, id) > 0;
}

// Each sequence of ids gets an array of its own with static storage, which lives as long as the
// program, so a list may refer to it without a copy.
template<int... ids> static constexpr int these[] = {ids...};

const IdList HeroLists::CANNT_USE_DEBRIS_ROLE{
    these<5006, 5014, 5018, 5025, 5026, 5029, 5030, 5031, 5032, 5033, 5034, 5035, 5036, 5038, 5039, 5040,
          5041, 5042, 5043, 5044, 5045, 5046, 5048, 5050, 5051, 5052, 5053, 5058, 5152, 5056, 5057, 5153,
          5154, 5155, 5156, 5157, 5059, 5060, 5061, 5062>};
// The list above without the six skins 5152 to 5157.
const IdList HeroLists::cannotUseUniversalDebris{
    these<5006, 5014, 5018, 5025, 5026, 5029, 5030, 5031, 5032, 5033, 5034, 5035, 5036, 5038, 5039, 5040,
          5041, 5042, 5043, 5044, 5045, 5046, 5048, 5050, 5051, 5052, 5053, 5058, 5057, 5056, 5059, 5060,
          5061, 5062>};
// Copied from the list above. Objects in one file are initialised from top to bottom, so the
// source has to stay before its copies.
const IdList HeroLists::canntSwap = cannotUseUniversalDebris;
const IdList HeroLists::canntUseZhiShengQuan = cannotUseUniversalDebris;
const IdList HeroLists::canntUseMonthCardAndHeroSelect{
    these<5025, 5036, 5038, 5039, 5040, 5041, 5042, 5043, 5044, 5050, 5052, 5053, 5058, 5057, 5056, 5059,
          5060, 5061, 5062>};
// These are fragment ids, such as 2014, and not hero ids, so a hero's own id is never found here.
const IdList HeroLists::CANNT_CREAT_DEBRIS{
    these<2006, 2014, 2018, 2025, 2035, 2036, 2037, 2038, 2039, 2040, 2041, 2044, 2045, 2046, 2055, 2194>};
const IdList HeroLists::CannotGetExp{these<5036, 5038, 5039, 5040, 5041, 5042, 5043, 5050>};
const IdList HeroLists::CannotGeAD{
    these<5036, 5038, 5039, 5040, 5041, 5042, 5043, 5050, 5025, 5056, 5057, 5059, 5060, 5061, 5062>};
const IdList HeroLists::CantSkinUpdatesIds{
    these<5053, 5152, 5058, 5153, 5154, 5155, 5156, 5057, 5056, 5157, 5059, 5060, 5061, 5062>};
const IdList HeroLists::noSkinBouns{these<5025, 5127, 5128, 5129, 5130, 5131, 5029, 5134>};
const IdList HeroLists::notSellSkin{these<5025, 5127, 5128, 5129, 5130, 5131, 5136, 5137, 5150, 5151, 5152,
                                          5153, 5154, 5155, 5156, 5157, 5056, 5057, 5059, 5060, 5061, 5062>};
const IdList HeroLists::specialSkin{these<5132, 5134, 5136, 5137, 5141, 5150, 5151, 5152, 5153, 5154, 5155,
                                          5156, 5157, 5056, 5057, 5059, 5060, 5061, 5062>};
