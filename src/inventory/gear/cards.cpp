/*
 * Keeps the player's cards: makes them from table rows, moves them between the backpack and the
 * worn slots, raises them, adds up their stats and saves them. The backpack and the slots are
 * separate lists, so wearing a card takes it out of one and puts it into the other. What a card
 * adds is kept as attributes; the stat fields are worked out from them again when a sum is needed.
 * Changes to worn cards end in saveWorn, which also renews the copies that the heroes hold.
 */
#include "data/save/save_key.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/draws.h"
#include "framework/core/m_debug.h"
#include "inventory/gear/attribute_rows.h"
#include "inventory/gear/card_data_manager.h"
#include "inventory/gear/piece_entry.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/skill_data_manager.h"
#include "inventory/inventory_events.h"
#include "inventory/save_datas.h"

COMPONENT(CardDataManager)

using Card = CardDataManager::Card;
using Cards = CardDataManager::Cards;
using Skills = CardDataManager::Skills;

static constexpr int flashQuality = 6;
// Two of its own and one for each step from quality 1 to 5 make six; the step to 6 adds none.
static constexpr size_t wornCards = 5, ownAttributes = 2, mostAttributes = 6;

// The bag sorts by quality first and by id among equals. Saving ignores the flag, as cards have
// one way to be written.
const GearBag<CardData>::Rules CardDataManager::rules = {
    .before = [](const CardData &a,
                 const CardData &b) { return std::pair(a.Quality, a.id) < std::pair(b.Quality, b.id); },
    .save = [](bool) { SaveDatas::Instance().SaveCardList(); },
    .obtained =
        [](const CardData &card) { InventoryEvents::obtained(InventoryEvents::Gear::Card, card.Quality); },
};

void CardDataManager::created()
{
    cardList = SaveDatas::Instance().ReadCardList();
    MDebug::Log("cardlist:" + std::to_string(cardList.size()));
    cardEquipList = SaveDatas::Instance().ReadEquipCardList();
    MDebug::Log("CardEquipList:" + std::to_string(cardEquipList.size()));
}

// --- Making cards

Card CardDataManager::getCardData(int id)
{
    // A clone, because quality, attributes and stats are changed on the card and must not reach
    // the table.
    const auto row = DataManager::Cards.find(&CardData::id, id);
    return row ? DataManager::Clone(*row) : std::make_shared<CardData>();
}

std::shared_ptr<CardAttribute> CardDataManager::CreateCardAttribute(int id)
{
    const auto row = DataManager::CardAttributes.find(&CardAttribute::ID, id);
    return row ? DataManager::Clone(*row) : nullptr;
}

// Two groups of cards draw from different rows. Each row holds the draws from the one before it up to its own
// number, the last one all that are left.
static void addRandomAttribute(CardData &card)
{
    // Ids up to 3014 draw from places 0 to 8, the others from 9 to 14. If the first two rows had
    // the numbers 10 and 25, a draw of 10 would pass the first and stop at the second. The same
    // row can come twice; setCardAttribute adds both up.
    constexpr int lastOfFirstGroup = 3014;
    const bool isFirst = card.id <= lastOfFirstGroup;
    size_t place = isFirst ? 0 : 9;
    const size_t last = isFirst ? 8 : 14;
    const int draw = Draws::upTo(0, 99);
    while (place < last && draw >= DataManager::CardAttributes[place]->Probability)
        ++place;
    card.Attribute.push_back(DataManager::Clone(*DataManager::CardAttributes[place]));
}

Card CardDataManager::CreateCard(int id, int quality, bool isCount)
{
    const Card card = getCardData(id);
    // The stats above zero in the card's row become its first attributes. They must come before
    // the random ones, because breaking and rerolling tell a card's own attributes by their place
    // in the list.
    for (size_t place = 0; place < std::size(statsOfRows); ++place)
        if (const float value = statOfRow(*card, place); value > 0) {
            card->Attribute.push_back(DataManager::Clone(*DataManager::CardAttributes[place]));
            card->Attribute.back()->Value = value;
        }
    // Quality 1 gains none, quality 4 three. Quality 6 counts as 5 here and gains four.
    for (int gained = 1; gained < std::min(quality, flashQuality - 1); ++gained)
        addRandomAttribute(*card);
    if (quality == flashQuality) // that step brings the skill, and no attribute more
        card->cardSkill = SkillDataManager::CreateSkill(card->Skill);
    card->Quality = quality;
    if (isCount)
        InventoryEvents::made(InventoryEvents::Gear::Card, quality, true);
    return card;
}

// --- The backpack

void CardDataManager::RemoveFromPackage(const Card &card, bool isSave)
{
    bag.take(card);
    if (isSave)
        SaveDatas::Instance().SaveCardList();
}

Cards CardDataManager::ScreenCardList(const Card &card) const
{
    return bag.where([&](const Card &other) { return other != card && other->Quality == card->Quality; });
}

Cards CardDataManager::GetFiveQualityCard(const Card &card) const
{
    // Only spare cards are looked through, so a worn card is never offered as material.
    return bag.where([&](const Card &other) {
        return other != card && other->Quality == flashQuality - 1 && other->id == card->id;
    });
}

void CardDataManager::DeleteAllCard()
{
    cardList.clear();
    SaveDatas::Instance().SaveCardList();
}

static int priceOf(const CardData &card, std::span<const int> prices)
{
    // Prices start at quality 1: raising a card of quality 2 costs 13000. A quality outside the
    // table gives 0 and never reads past its end.
    return card.Quality >= 1 && size_t(card.Quality) <= prices.size() ? prices[size_t(card.Quality - 1)] : 0;
}

int CardDataManager::getCardSellPrice(const CardData &card)
{
    return priceOf(card, CardPrice);
}

void CardDataManager::SellCard(const Card &card)
{
    bag.sell({card}, getCardSellPrice);
}

void CardDataManager::SellCardList(const std::vector<int> &positions)
{
    // All cards are collected before the first is sold, since the positions are those of the
    // unchanged list. A position outside it throws.
    Cards sold;
    for (const int position : positions)
        sold.push_back(cardList.at(size_t(position)));
    bag.sell(sold, getCardSellPrice);
}

void CardDataManager::SellChooseCard()
{
    bag.sellChosen(getCardSellPrice);
    SaveDatas::Instance().SaveEquipCardList();
}

// --- Wearing

// The heroes have copies of the worn cards.
void CardDataManager::saveWorn() const
{
    // The order matters: ClearHeroCardList reads the worn cards back from the save, so they must
    // be written before it runs, or the heroes would get the old ones.
    SaveDatas::Instance().SaveCardList();
    SaveDatas::Instance().SaveEquipCardList();
    SaveDatas::Instance().ClearHeroCardList();
}

void CardDataManager::InlayCard(Card card, int slot)
{
    Card &place = cardEquipList.at(size_t(slot));
    // The worn card goes into the backpack before the new one is taken out. If both are the same
    // card, it is put in and taken out again and stays only in the slot; the other way round it
    // would end up in both.
    if (const Card worn = std::exchange(place, card)) {
        cardList.push_back(worn);
        bag.sort();
    }
    bag.take(card);
    saveWorn();
}

void CardDataManager::DemountCard(int slot)
{
    Card &place = cardEquipList.at(size_t(slot));
    if (!place)
        return;
    // The slot is left empty and not erased, so the other cards keep their places.
    cardList.push_back(std::exchange(place, nullptr));
    bag.sort();
    saveWorn();
}

// --- What cards add

void CardDataManager::setCardAttribute(CardData &card)
{
    // The fields have to start from zero, since attributes are added to them; without this, a
    // second call would double them. Two attributes of one ID add up: 1.5 and 2 give 3.5. An ID of
    // 1 belongs to place 0, and IDs outside the rows are passed over.
    clearStats(card);
    for (const auto &attribute : card.Attribute)
        if (attribute->ID >= 1 && size_t(attribute->ID) <= std::size(statsOfRows))
            statOfRow(card, size_t(attribute->ID - 1)) += attribute->Value;
}

FightAttribute WornStats::cards(const Cards &cards)
{
    // Works the fields of each card out again before they are summed, so the sum follows
    // attributes that were changed by a raise or a reroll. Empty slots are skipped.
    for (const Card &card : cards)
        if (card)
            CardDataManager::setCardAttribute(*card);
    return sumOfStats(cards);
}

FightAttribute WornStats::equippedCards()
{
    return cards(CardDataManager::Instance().cardEquipList);
}

FightAttribute CardDataManager::getCardAttribute() const
{
    return WornStats::cards(cardEquipList);
}

FightAttribute CardDataManager::getCardAttributeInCardList(const Cards &cards)
{
    return WornStats::cards(cards);
}

FightAttribute CardDataManager::getCardAttribute(CardData &card)
{
    setCardAttribute(card);
    FightAttribute stats;
    addStats(stats, card);
    return stats;
}

// --- Growing

bool CardDataManager::RefreshQualityUpList(const Card &card)
{
    // Works as a switch: a card that is already in the list is taken out, and the answer is false.
    // Otherwise the answer is whether put took it.
    return !CardQualityUpList.remove(card) && CardQualityUpList.put(card);
}

int CardDataManager::getQualityUpPrice(const CardData &card)
{
    return priceOf(card, QualityUpPrice);
}

void CardDataManager::CardQualityUp(CardData &card)
{
    if (card.Quality >= flashQuality - 1)
        return;
    // The quality goes up before the sort, which orders by it. The materials leave the backpack
    // before their list is cleared, as that list is what names them.
    ++card.Quality;
    for (const Card &material : CardQualityUpList)
        bag.take(material);
    CardQualityUpList.clear();
    bag.sort();
    addRandomAttribute(card);
    saveWorn();
    InventoryEvents::raised(InventoryEvents::Gear::Card, card.Quality, true);
}

void CardDataManager::CardBreak(CardData &card, Cards &materials)
{
    // Takes the list over, so the caller's is empty afterwards and can't offer used cards again.
    for (const Card &material : std::exchange(materials, {}))
        bag.take(material);
    CreatFlashCrad(card);
    bag.sort();
    saveWorn();
}

void CardDataManager::CreatFlashCrad(CardData &card)
{
    card.Quality = flashQuality;
    for (size_t place = ownAttributes; place < card.Attribute.size(); ++place) {
        CardAttribute &attribute = *card.Attribute[place];
        // Each gained attribute moves to somewhere between its value and its ValueMax, then is cut
        // to two decimals: 1.238 becomes 1.23. The card's own two are left alone by starting
        // behind them.
        attribute.Value = std::trunc(Draws::between(attribute.Value, attribute.ValueMax) * 100) / 100;
    }
    card.cardSkill = SkillDataManager::CreateSkill(card.Skill);
}

void CardDataManager::ChangeCardAttribute(CardData &card)
{
    // Draws in whole hundredths, so a draw of 213 becomes 2.13. The new value replaces the old one
    // and doesn't depend on it, so a reroll can also lower an attribute.
    for (size_t place = ownAttributes; place < card.Attribute.size(); ++place)
        card.Attribute[place]->Value = float(Draws::upTo(leastDrawn, mostDrawn)) / 100;
    saveWorn();
}

// --- Skills

Skills CardDataManager::GetCardSkill() const
{
    Skills skills;
    for (const Card &card : cardEquipList)
        if (card && card->cardSkill)
            skills.push_back(card->cardSkill);
    return skills;
}

std::vector<int> CardDataManager::GetEquipSkillID() const
{
    std::vector<int> ids;
    for (const auto &skill : GetCardSkill())
        ids.push_back(skill->ID);
    return ids;
}

Skills CardDataManager::GetEnemySkillData(const std::vector<int> &ids)
{
    Skills skills;
    // An id for which no skill is made is left out, so the result can be shorter than the ids.
    for (const int id : ids)
        if (auto skill = SkillDataManager::CreateSkill(id))
            skills.push_back(std::move(skill));
    return skills;
}

// --- Saves

static constexpr GoodsEntry cardEntry{
    SaveKey::CardSaving, "CardSaving", "fas8f23af1a",
    oldSample<&GoodsSaveData::ID, &GoodsSaveData::Num, &GoodsSaveData::Level, &GoodsSaveData::Quality,
              &GoodsSaveData::exp>},
    wornEntry{SaveKey::EquipCardSaving, "EquipCardSaving", "23ds5f6a121f", nullptr, true};

void SaveDatas::SaveCardList(Given<CardData> cards)
{
    // Without a list, the manager's own is written. ReadCardList passes the one it is reading,
    // because the manager's is assigned only after the read returns.
    cardEntry.write(ownedRecords(cards ? *cards : CardDataManager::Instance().cardList));
}

void SaveDatas::SaveEquipCardList(Given<CardData> cards)
{
    wornEntry.write(recordsOf(cards ? *cards : CardDataManager::Instance().cardEquipList));
}

Card SaveDatas::ReadCard(const GoodsSaveData &record)
{
    // Tested first, because getCardData would answer an unknown ID with a blank card.
    if (!DataManager::Cards.find(&CardData::id, record.ID))
        return nullptr;
    const Card card = CardDataManager::getCardData(record.ID);
    card->Quality = std::clamp(record.Quality, 1, flashQuality);
    // The table gives the attribute and the record its value. Attributes without a row, and those
    // after the sixth, are dropped.
    for (const auto &[id, value] : record.Attribute)
        if (const auto attribute = CardDataManager::CreateCardAttribute(id);
            attribute && card->Attribute.size() < mostAttributes) {
            attribute->Value = value;
            card->Attribute.push_back(attribute);
        }
    if (record.Quality == flashQuality)
        card->cardSkill = SkillDataManager::CreateSkill(card->Skill);
    return card;
}

Cards SaveDatas::ReadCardList()
{
    return cardEntry.readPieces<CardData>(ReadCard, [this](const Cards &cards) { SaveCardList(&cards); });
}

Cards SaveDatas::ReadEquipCardList()
{
    Cards cards =
        wornEntry.readPieces<CardData>(ReadCard, [this](const Cards &cards) { SaveEquipCardList(&cards); });
    // There are at least five slots even when nothing was saved, so InlayCard and DemountCard can
    // reach slots 0 to 4. A longer list isn't cut.
    cards.resize(std::max(cards.size(), wornCards));
    return cards;
}

void SaveDatas::ClearHeroCardList()
{
    // Reads the save anew for each hero, so changes that were not written yet don't show up here.
    for (const auto &hero : HeroRoster::Instance().roleList)
        hero->cards = ReadEquipCardList();
}
