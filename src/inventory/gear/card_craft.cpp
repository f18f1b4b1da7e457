/*
 * Decides whether a card may be worn, raised, broken through or rerolled, and takes the price. The
 * lists it checks belong to the CardDataManager, which also makes the change once the checks and
 * the payment have passed. A deed that returns false has not reached that change.
 */
#include "inventory/gear/card_craft.h"
#include "data/tables/rows/gear.h"
#include "data/tables/rows/heroes.h"
#include "inventory/gear/materials.h"
#include "inventory/heroes/line_up.h"
#include "inventory/pay.h"

bool CardCraft::isSpare(const Card &card)
{
    return isAmong(card, CardDataManager::Instance().cardList);
}

bool CardCraft::isOwned(const Card &card)
{
    return card && (isSpare(card) || isAmong(card, CardDataManager::Instance().cardEquipList));
}

bool CardCraft::HaveSameCard(const std::string &name)
{
    return std::ranges::any_of(CardDataManager::Instance().cardEquipList,
                               [&](const Card &worn) { return worn && worn->name == name; });
}

bool CardCraft::fits(const CardData &card, int slot)
{
    const Card worn = pieceAt(CardDataManager::Instance().cardEquipList, slot);
    // A name already worn is allowed only in the slot that holds it, where the new card replaces
    // it.
    return !HaveSameCard(card.name) || (worn && worn->name == card.name);
}

int CardCraft::teamPowerWith(const Card &card, const Card &worn)
{
    Cards cards = CardDataManager::Instance().cardEquipList;
    std::ranges::replace(cards, worn, card);
    int power = 0;
    for (const auto &hero : LineUp::ToPlayRole)
        if (hero) {
            // A copy tries the cards on, so the hero in the line-up keeps its own.
            HeroData wearer = *hero;
            wearer.cards = cards;
            power += wearer.CalculatePower();
        }
    return power;
}

bool CardCraft::hasLevelMaterials(const Card &card)
{
    const CardDataManager &manager = CardDataManager::Instance();
    return isOwned(card) && areAmong(manager.CardQualityUpList, levelMaterials, manager.ScreenCardList(card));
}

bool CardCraft::levelUp(const Card &card)
{
    constexpr int logId = 100004;
    // pay stands last, so a failed check costs nothing. Quality 5 must be refused here, since the
    // price table ends at 4 and would give 0. The log gets the quality before the raise.
    if (!hasLevelMaterials(card) || card->Quality >= breakingQuality ||
        !pay({{Currencies::Gold, CardDataManager::getQualityUpPrice(*card)}},
             PayPurpose::upgrade(logId, card->Quality)))
        return false;
    CardDataManager::Instance().CardQualityUp(*card);
    return true;
}

bool CardCraft::breakThrough(const Card &card, Cards materials)
{
    CardDataManager &manager = CardDataManager::Instance();
    // The materials must come from GetFiveQualityCard, which leaves out the card itself, so it
    // can't be used up for its own breakthrough.
    if (!isOwned(card) || card->Quality != breakingQuality ||
        !areAmong(materials, breakMaterials, manager.GetFiveQualityCard(card)) ||
        !pay({{pyrelle, breakPyrelle}}))
        return false;
    // CardBreak empties the list that it gets; this one is a copy, so the caller's stays as it
    // was.
    manager.CardBreak(*card, materials);
    return true;
}

bool CardCraft::reroll(const Card &card)
{
    if (!isOwned(card) || card->Quality != flashQuality || !pay({{Currencies::Diamond, rerollDiamonds}}))
        return false;
    CardDataManager::Instance().ChangeCardAttribute(*card);
    return true;
}
