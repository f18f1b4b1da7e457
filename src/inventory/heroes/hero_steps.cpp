#include "inventory/heroes/hero_steps.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/items.h"
#include "engine/text/delimited.h"
#include "framework/core/m_debug.h"
#include "inventory/heroes/exp_choice.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/power_news.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skills.h"
#include "inventory/heroes/skin_data_manager.h"
#include "inventory/heroes/skins.h"
#include "inventory/heroes/ties_data_manager.h"
#include "inventory/item_data_manager.h"
#include "inventory/odds.h"

static constexpr int pyrelleItem = 2032, tiesStoneItem = 28, universalFragment = 200;

static bool isAnyOf(int id, std::initializer_list<int> ids)
{
    return std::ranges::count(ids, id) > 0;
}

// --- What a hero is

bool HeroSteps::isSpecial(const HeroData &hero)
{
    return isAnyOf(baseIdOf(hero), {5025, 5036, 5040, 5038, 5039, 5041, 5042, 5043, 5050});
}

bool HeroSteps::takesExperience(const HeroData &hero)
{
    return !isAnyOf(baseIdOf(hero), {5036, 5050});
}

// Three of them take chips while they wear a skin.
bool HeroSteps::takesCapsules(const HeroData &hero)
{
    return isAnyOf(baseIdOf(hero), {5040, 5042, 5043}) || isAnyOf(hero.RoleID, {5038, 5039, 5041});
}

void HeroSteps::followForm(HeroData &hero)
{
    if (const auto form = hasForms(hero) ? HeroSkins::FindSkinInfo(hero.RoleID) : nullptr) {
        hero.Level = form->Level;
        hero.Quality = form->Quality;
        hero.RoleExp = form->RoleExp;
        hero.breakExp = form->breakExp;
    }
    HeroGrowth::showGrowth(hero);
}

int HeroSteps::openSkills(const HeroData &hero)
{
    return hasForms(hero) ? std::max(hero.Quality, 2) : HeroSkills::getOpenSkillNum(hero);
}

FightAttribute HeroSteps::valuesAt(const HeroData &hero, int level, int stars)
{
    FightAttribute values = HeroGrowth::getRoleAttribute(hero, level, stars);
    const float factor = 1 + SkinDataManager::Instance().getSkinFulllAttributeBonus(hero.RoleID);
    for (float *value : {&values.HP, &values.Attack, &values.PhysicsDefense, &values.MagicDefense})
        *value *= factor;
    return values;
}

// --- Levels and stars

bool HeroSteps::canLearn(const HeroData &hero)
{
    if (!takesExperience(hero) || hero.Level >= hero.MaxLevel())
        return false;
    const auto food = takesCapsules(hero) ? ExpChoice::Food::Capsules : ExpChoice::Food::Chips;
    return std::ranges::any_of(ItemDataManager::Instance().propList, [food](const auto &item) {
        return item->ItemType == int(food) && item->Amount > 0;
    });
}

int HeroSteps::levelsForSale(const HeroData &hero)
{
    return std::clamp(hero.MaxLevel() - hero.Level, 0, 10);
}

std::string HeroSteps::levelOrder(const HeroData &hero)
{
    return toText(baseIdOf(hero)) + '_' + toText(levelsForSale(hero));
}

// They are paid for: what the hero has no room for yet waits for him.
std::string HeroSteps::deliverLevels(const std::string &order)
{
    const auto parts = split(order, "_");
    const auto buyer = HeroRoster::Instance().FindRoleInRolelist(toInt(parts.front()).value_or(0));
    const auto hero = buyer ? buyer : LineUp::ToPlayRole.at(0); // older orders name none
    const int levels = parts.size() > 1 ? toInt(parts[1]).value_or(0) : 10;
    if (!hero || !hero->isOwn)
        return order;
    const int taken = std::min(levels, levelsForSale(*hero));
    if (taken > 0) {
        HeroGrowth::AddLevelUp(*hero, taken);
        PowerNews::ShowPower(hero.get());
    }
    return taken < levels ? toText(baseIdOf(*hero)) + '_' + toText(levels - taken) : "";
}

int HeroSteps::fragmentsOfVideo(const HeroData &hero)
{
    return isAnyOf(hero.SkinRarity, {1, 2, 3}) ? 5 : hero.SkinRarity == 4 ? 2 : 1;
}

int HeroSteps::fragmentsToAdvance(const HeroData &hero)
{
    const int next = hero.Quality + hero.isOwn; // others are called with the stars that they have
    return next <= mostStars ? HeroGrowth::getRoleQualityData(next)->Need : 0;
}

HeroSteps::Price HeroSteps::advancePrice(const HeroData &hero)
{
    return {{hero.DebrisID, fragmentsToAdvance(hero)},
            {Currencies::Gold, HeroGrowth::getQualityUpGold(hero)}};
}

bool HeroSteps::advance(HeroData &hero, std::function<void()> onShort)
{
    if (hero.Quality >= mostStars) {
        MDebug::Log("阶级最高，不能进阶");
        return false;
    }
    if (!hero.isOwn || !pay(advancePrice(hero), PayPurpose::upgrade(hero.RoleID, hero.Quality), onShort))
        return false;
    HeroGrowth::QualityUp(hero);
    return true;
}

int HeroSteps::starsByVolume(const HeroData &hero, int volume)
{
    const int promised = volume == 16 ? 5 : volume == 17 ? 6 : hero.Quality + 1;
    return std::max(hero.Quality, std::min(promised, mostStars));
}

bool HeroSteps::useVolume(HeroData &hero, int volume)
{
    const int stars = starsByVolume(hero, volume) - hero.Quality;
    if (stars == 0 || !hero.isOwn || !pay({{volume, 1}}, PayPurpose::upgrade(hero.RoleID, 1)))
        return false;
    for (int star = 0; star < stars; ++star)
        HeroGrowth::QualityUp(hero);
    return true;
}

// --- Breaking through

bool HeroSteps::canBreak(const HeroData &hero)
{
    return hero.isOwn && hero.Level >= firstBreakLevel && hero.Level < highestLevel;
}

HeroSteps::Price HeroSteps::breakPrice(const HeroData &hero)
{
    const HeroBreakClass &row = HeroGrowth::GetBreakData(hero.Level);
    const bool breakUseUniversalDebris = isSpecial(hero) || baseIdOf(hero) == 5060;
    return {{Currencies::Gold, row.Coin},
            {pyrelleItem, row.Pyrelle},
            breakUseUniversalDebris ? ItemAmount{universalFragment, row.Debris * 3}
                                    : ItemAmount{hero.DebrisID, row.Debris}};
}

std::optional<HeroSteps::Break> HeroSteps::breakOnce(const HeroData &hero)
{
    const HeroBreakClass &row = HeroGrowth::GetBreakData(hero.Level);
    if (!canBreak(hero) || row.AddExp.empty() ||
        !pay(breakPrice(hero), PayPurpose::upgrade(hero.RoleID, hero.Level)))
        return {};
    const size_t drawn = size_t(placeInShares(Draws::upTo(0, 100), row.Pro));
    const int exp = row.AddExp[drawn < row.AddExp.size() ? drawn : 0];
    return Break{exp, HeroGrowth::HeroBreak(hero.RoleID, exp)};
}

// --- Ties

int HeroSteps::openTies(const HeroData &hero)
{
    return int(std::ranges::count_if(hero.tiesLevel, [](int level) { return level > 0; }));
}

std::shared_ptr<HeroData> HeroSteps::partnerOf(const HeroData &hero, int tie)
{
    const auto info = TiesDataManager::GetTiesInfo(baseIdOf(hero));
    if (!info || size_t(tie) >= info->TiesID.size())
        return nullptr;
    return HeroRoster::Instance().FindRoleInRolelist(info->TiesID[size_t(tie)]);
}

bool HeroSteps::isPartnerReady(const HeroData &hero, int tie)
{
    const auto partner = partnerOf(hero, tie);
    return partner && partner->Quality >= TiesDataManager::GetTiesCondition(hero)[size_t(tie)]->Condition;
}

HeroSteps::Price HeroSteps::tiePrice(const HeroData &hero, int tie)
{
    const auto row = TiesDataManager::GetTiesConditionByLevel(tie, hero.tiesLevel[size_t(tie)]);
    return {{pyrelleItem, row ? row->Price : 0}, {tiesStoneItem, row ? row->TiesStone : 0}};
}

bool HeroSteps::openTie(HeroData &hero, int tie)
{
    if (tie != openTies(hero) || !isPartnerReady(hero, tie) || !pay(tiePrice(hero, tie)))
        return false;
    TiesDataManager::OpenHeroTies(hero, tie);
    return true;
}

bool HeroSteps::payForTieLevel(const HeroData &hero, int tie)
{
    constexpr int logId = 100020;
    const int level = hero.tiesLevel[size_t(tie)];
    return level > 0 && level < highestTieLevel &&
           pay(tiePrice(hero, tie), PayPurpose::upgrade(logId, level));
}

// --- Skins

bool HeroSteps::promoteSkin(int skinId, Promotion promotion, std::function<void()> onShort)
{
    constexpr int logId = 100030;
    const auto skin = HeroSkins::FindLevelSkin(skinId);
    if (!skin || skin->SkinLevel >= promotion.level ||
        !pay({{promotion.ticket, 1}}, PayPurpose::upgrade(logId, promotion.level), onShort))
        return false;
    HeroSkins::UpgradeSkin(skinId, promotion.level);
    return true;
}
