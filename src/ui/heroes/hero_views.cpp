/*
 * Fills the widgets and texts that several windows of heroes share: badge, skin stars, bonus and
 * rarity texts, prices and the figure on its stand. Nothing is kept between calls; each draws from
 * its arguments and the tables.
 */
#include "ui/heroes/hero_views.h"
#include "data/tables/rows/heroes.h"
#include "inventory/goods_look.h"
#include "inventory/heroes/skin_data_manager.h"
#include "inventory/heroes/skin_rules.h"
#include "inventory/heroes/ties_data_manager.h"
#include "shell/hub/displays.h"
#include "ui/kit/kit.h"

COMPONENT(HeroBadge)
COMPONENT(SkinStars)

void HeroBadge::show(const HeroData &hero, int stars)
{
    HeadImage->show({hero.RoleIcon, hero.LRoleName(), GoodsLook::of(hero.RoleID).quality, 0, "",
                     hero.isOwn ? toText(hero.Level) : ""});
    Tag->setSprite(HubDisplays::Tags[hero.AttackType]);
    Race->setSprite(HubDisplays::Races[hero.Species]);
    Star->show(stars, 6);
}

void SkinStars::show(int skinLevel)
{
    // Level 7 at 5 levels a star gives 1.4. The first star takes 1 and is full, the second takes
    // 0.4, and the others get 0 or less, which the clamp turns dark.
    float left = float(skinLevel) / SkinRules::levelsOfStar;
    for (Object *star : object().children()) {
        const float part = clamp(left--, 0, 1);
        Object &lit = *star->find("Lit");
        lit.setActive(part > 0);
        if (part == 0)
            continue;
        const float seen = part < 1 ? 0.2f + 0.6f * part : 1; // it fills from below; its tips are thin
        lit.get<RectTransform>()->setAnchors({0, 0}, {1, seen});
        // The picture is stretched by the inverse, so it keeps the height of a whole star while
        // its frame shrinks: a part of 0.4 is seen as 0.44, and 0.44 times 1 / 0.44 is 1. Dark
        // stars have left the loop, so `seen` is above 0.2 and the division holds.
        lit.child(0)->get<RectTransform>()->setAnchors({0, 0}, {1, 1 / seen});
    }
}

std::string skinBonusText(float bonus)
{
    return fixedText(bonus * 100, 1) + "%";
}

std::string skinRarityText(int skinId)
{
    const int rarity = skinId > 5100 ? SkinDataManager::getSkinRarity(skinId) : 0;
    // Keeps the index into the four colours in range; ids up to 5100 arrive here as 0.
    if (rarity < 1 || rarity > 4)
        return "";
    static constexpr const char *colours[] = {"#8FE8A4", "#9CD2FF", "#E0B4FF",
                                              "#FFC878"}; // light, as their frames
    return formatted("<color={0}>{1}</color>", {colours[rarity - 1], text("gem_rarity_" + toText(rarity))});
}

std::string tieCondition(const HeroData &hero, int tie)
{
    const int stars = TiesDataManager::GetTiesCondition(hero)[size_t(tie)]->Condition;
    return text("kqe_147") + toText(stars) + text("kqe_148");
}

void showNeeds(CellList &cells, const std::vector<ItemAmount> &price)
{
    cells.fill<ItemCell>(price, [](ItemCell &cell, ItemAmount need) {
        cell.showNeed(need.item, need.count);
        // Must follow showNeed, whose count it replaces.
        if (need.item == Currencies::Gold) // what the player has of it stands in the bar above
            cell.count->set(shortCount(need.count));
    });
}

void showFilled(Text &words, size_t filled, size_t slots)
{
    words.set(text("slots_filled", filled, slots));
    words.setColor(filled == slots ? Theme::Good : Theme::Text);
}

void showFigure(ModelStand &stand, const HeroData &hero)
{
    stand.show(HubDisplays::GetRoleModel(hero.RoleModel));
}

void cheer(ModelStand &stand)
{
    stand.play("Show");
}
