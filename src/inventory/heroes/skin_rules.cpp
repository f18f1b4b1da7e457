/*
 * Decides how a skin can be had, takes the payment and changes what a hero wears. saleOf sorts a
 * skin into one kind of offer, and the buying functions ask it again themselves instead of relying
 * on the window. They go from offer to payment to handOver and stop at the first step that fails,
 * so a refused skin costs nothing. wearSkin can put another record in the hero's place in the
 * roster, so callers should go on with the pointer it returns.
 */
#include "inventory/heroes/skin_rules.h"
#include "data/save/m_player_prefs.h"
#include "data/tables/rows/heroes.h"
#include "framework/text/my_extend_script.h"
#include "inventory/hero_lists.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/power_news.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skins.h"
#include "inventory/pay.h"

int SkinRules::GetSkinMoney(const HeroData &Skin)
{
    if (!HeroLists::IsSpecialADSkin(Skin.RoleID))
        return -1;
    // Zero, for a hero with no second look, also means that it is not for sale: saleOf treats it
    // like -1. Rarity 2 costs 500, rarity 3 costs 750 and any other 1000.
    if (Skin.skins.size() < 2)
        return 0;
    return Skin.SkinRarity == 2 ? 500 : Skin.SkinRarity == 3 ? 750 : 1000;
}

std::vector<int> SkinRules::GetRoleSkinList(const HeroData *hero)
{
    return hero ? hero->skins : std::vector<int>();
}

std::vector<int> SkinRules::GetRoleSkinList(int roleId)
{
    // The row pointer lives until the end of this statement, which is enough because the list is
    // returned by value.
    return GetRoleSkinList(HeroRows::FindRoleNotClone(roleId).get());
}

int SkinRules::fragmentOf(const HeroData &hero)
{
    const auto row = HeroRows::FindRoleNotClone(baseIdOf(hero));
    // Skins and forms share the fragments of their base hero; the record's own id serves only when
    // the base has no row.
    return row ? row->DebrisID : hero.DebrisID;
}

int SkinRules::FindSkinPos(const HeroData *hero, int curRoleSkinID)
{
    return hero ? MyExtendScript::IndexOf(hero->skins, curRoleSkinID) : -1;
}

std::vector<int> SkinRules::GetSkinDiffentSkill(const std::vector<int> &roleSkillBox,
                                                const std::vector<int> &skinSkillBox)
{
    std::vector<int> different;
    // Only the places that both boxes have are compared: {1, 2, 3} against {1, 5, 3, 9} gives {5}.
    for (size_t i = 0; i < std::min(roleSkillBox.size(), skinSkillBox.size()); ++i)
        if (skinSkillBox[i] != roleSkillBox[i])
            different.push_back(skinSkillBox[i]);
    return different;
}

// --- Buying and wearing

static constexpr const char *videoPointsKey = "adjifen";

static SkinRules::SkinOffer saleOf(const HeroData &skin)
{
    using enum SkinRules::SkinOffer;
    const int id = skin.RoleID;
    // Ownership is tested first, so an owned skin is reported as such even if it could not be
    // bought.
    if (skin.isOwn)
        return Owned;
    if (skin.skins.empty() || baseIdOf(skin) == 5025 || hasForms(skin)) // won in their own modes
        return NotForSale;
    // These ids are settled before the price is looked at, so they are never offered for diamonds.
    if (id == 5132 || id == 5141 || (id >= 5150 && id <= 5157))
        return ForFragments;
    const bool isWithheld = id == 5134 || id == 5056 || id == 5057;
    return isWithheld || SkinRules::GetSkinMoney(skin) <= 0 ? NotForSale : ForDiamonds;
}

SkinRules::SkinOffer SkinRules::offerOf(const HeroData &skin, const HeroData &hero)
{
    // Tested before saleOf, which would call a worn skin that is owned just Owned.
    return skin.RoleID == hero.RoleID ? SkinOffer::Worn : saleOf(skin);
}

int SkinRules::videoPoints()
{
    return MPlayerPrefs::GetInt(videoPointsKey);
}

void SkinRules::earnVideoPoint()
{
    MPlayerPrefs::SetInt(videoPointsKey, videoPoints() + 1);
}

int SkinRules::priceInVideoPoints(const HeroData &skin)
{
    // 500 diamonds make 10 points, 750 make 15 and 1000 make 20. Prices of 0 and -1 both come out
    // as 0, so the offer has to be checked before this number is used.
    return GetSkinMoney(skin) / 50;
}

static bool handOver(const HeroData &skin)
{
    // BuySkin with an index gives a record in every case, so the result is used without a null
    // test. The skin is looked up in its own list of skins, which must contain its id.
    return HeroSkins::BuySkin(skin, SkinRules::FindSkinPos(&skin, skin.RoleID))->isOwn;
}

bool SkinRules::buyForDiamonds(const HeroData &skin, std::function<void()> onShort)
{
    return saleOf(skin) == SkinOffer::ForDiamonds &&
           pay({{Currencies::Diamond, GetSkinMoney(skin)}}, PayPurpose::buying(skin.RoleID), onShort) &&
           handOver(skin);
}

bool SkinRules::buyForVideoPoints(const HeroData &skin)
{
    if (saleOf(skin) != SkinOffer::ForDiamonds || videoPoints() < priceInVideoPoints(skin))
        return false;
    MPlayerPrefs::SetInt(videoPointsKey, videoPoints() - priceInVideoPoints(skin));
    return handOver(skin);
}

bool SkinRules::buyForFragments(const HeroData &skin, int logId)
{
    // Paid with the skin's own SkinDebris, not with the fragments that fragmentOf names for
    // calling the hero.
    return saleOf(skin) == SkinOffer::ForFragments &&
           pay({{skin.SkinDebris, fragmentsOfSkin}}, PayPurpose::buying(logId)) && handOver(skin);
}

std::shared_ptr<HeroData> SkinRules::wearSkin(const HeroData &skin)
{
    HeroRoster &roster = HeroRoster::Instance();
    const auto before = roster.FindRoleInRolelist(skin);
    if (!before)
        return nullptr;
    HeroSkins::ChangeSkin(*before, FindSkinPos(before.get(), skin.RoleID));
    const auto now = roster.FindRoleInRolelist(skin);
    // The line-up is searched for the record from before the change and given the current one;
    // otherwise it would keep fielding the record that the roster has let go.
    if (const int place = MyExtendScript::IndexOf(LineUp::ToPlayRole, before); place >= 0)
        LineUp::ChangeToPlayList(place, now);
    PowerNews::ShowPower(now.get());
    return now;
}
