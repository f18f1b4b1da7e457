/*
 * Shows how far a hero has come with the equipment sets made for it. The marker keeps the hero and
 * draws the one set that is further along; while its button is held, it passes that hero and its
 * first one or two sets to the panel, which fills a SuitInfo for each. Marker and SuitInfo judge a
 * piece by the same helper, so they agree on what is worn. RefreshShowSuit has to come before the
 * button, which reads the hero stored there.
 */
#include "ui/heroes/suit_panel.h"
#include "data/tables/rows/heroes.h"
#include "inventory/gear/equipment_data_manager.h"
#include "inventory/heroes/skill_data_manager.h"
#include "inventory/heroes/skills.h"
#include "ui/kit/kit.h"

COMPONENT(SuitInfo)
COMPONENT(SuitDataManager)
COMPONENT(SuitMarker)

static constexpr size_t piecesOfSet = 4;

// A piece counts only in its own slot, since part indexes both the hero's equipment and the set.
// An empty slot is null and counts as not worn.
static bool wearsPiece(const HeroData &hero, const EquipmentsCombination &set, size_t part)
{
    return hero.equipments[part] && hero.equipments[part]->ID == set.Equipments.at(part);
}

static size_t wornPieces(const HeroData &hero, const EquipmentsCombination &set)
{
    size_t worn = 0;
    // Each true adds 1: pieces of the set in slots 0 and 2 alone make 2.
    for (size_t part = 0; part < piecesOfSet; ++part)
        worn += wearsPiece(hero, set, part);
    return worn;
}

void SuitInfo::show(const HeroData &hero, const EquipmentsCombination &set)
{
    const auto skill = SkillDataManager::GetSkillBaseInfo(set.Skill);
    SkillName->set(skill->LName());
    info->set(skill->LDescribe());
    // The 4 is part of the text and has to follow piecesOfSet if that changes.
    SuitProgress->set(formatted("<color=#33E790>{0}</color>/4", {wornPieces(hero, set)}));
    SuitPointTexts->fill<Text>(piecesOfSet, [&](Text &line, size_t part) {
        line.set(formatted(wearsPiece(hero, set, part) ? "<color=#E1FF77>{0}</color>"
                                                       : "<color=#7D7D7D>{0}</color>",
                           {EquipmentDataManager::getEquipmentData(set.Equipments[part])->LName()}));
    });
}

void SuitDataManager::Show(const HeroData &hero, const EquipmentsCombination &set1,
                           const EquipmentsCombination *set2)
{
    Name->set(hero.LRoleName() + text("vmpr_255"));
    // set2 may be null: the count is then 1, index stays 0 and set2 isn't dereferenced.
    sets->fill<SuitInfo>(set2 ? 2 : 1,
                         [&](SuitInfo &set, int index) { set.show(hero, index ? *set2 : set1); });
}

void SuitMarker::RefreshShowSuit(std::shared_ptr<HeroData> wearer)
{
    hero = std::move(wearer);
    const auto &sets = HeroSkills::getEquipmentsCOmbination(hero.get());
    setVisible(!sets.empty());
    if (sets.empty())
        return;
    // A tie goes to the second set: with 2 pieces worn of each, 2 >= 2 holds and the bool picks
    // sets[1].
    const bool isSecondAhead = sets.size() > 1 && wornPieces(*hero, *sets[1]) >= wornPieces(*hero, *sets[0]);
    const EquipmentsCombination &set = *sets[isSecondAhead];
    setName->set(SkillDataManager::GetSkillBaseInfo(set.Skill)->LName());
    SuitPoint->fill<Image>(piecesOfSet, [&](Image &point, size_t part) {
        const bool isWorn = wearsPiece(*hero, set, part);
        point.setSprite(EquipmentDataManager::getEquipmentData(set.Equipments[part])->Icon);
        point.setMaterial(isWorn ? "" : "grey");
        point.setAlpha(isWorn ? 1 : 0.6f);
    });
    AllSuit->setActive(wornPieces(*hero, set) == piecesOfSet);
}

void SuitMarker::OnSuitButtonDown()
{
    const auto sets = HeroSkills::getEquipmentsCOmbination(hero.get());
    if (sets.empty())
        return;
    panel->show();
    // The local list keeps both sets alive while the panel reads them through a reference and a
    // plain pointer.
    panel->Show(*hero, *sets[0], sets.size() > 1 ? sets[1].get() : nullptr);
}
