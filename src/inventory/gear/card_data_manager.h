#pragma once
#include "data/tables/rows/fight_attribute.h"
#include "framework/core/single_mono.h"
#include "inventory/gear_bag.h"
#include "inventory/slot_row.h"

struct CardAttribute;
struct CardData;
struct SkillData;

// The player's cards. Five of them are worn by all heroes at once. A card has two attributes of its own and
// gains one by chance with each quality; the highest quality also gives a skill.
class CardDataManager final : public SingleMono<CardDataManager> {
    static const GearBag<CardData>::Rules rules;
    GearBag<CardData> bag{rules};

public:
    using Card = std::shared_ptr<CardData>;
    using Cards = std::vector<Card>;
    using Skills = std::vector<std::shared_ptr<SkillData>>;

    Cards &cardList = bag.pieces; // the lowest quality first
    Cards &CardSellList = bag.chosen;
    Cards cardEquipList;                    // the slots of worn cards; some may be empty
    SlotRow<CardData, 5> CardQualityUpList; // what raising a card uses up
    static constexpr int CardPrice[] = {50, 500, 2000, 10000, 20000};
    static constexpr int QualityUpPrice[] = {8000, 13000, 22000, 37000};
    const Cards &CardList() const { return cardList; }
    const Cards &CardEquipList() const { return cardEquipList; }

    void created() override;

    static Card getCardData(int id); // a blank one for an id that no row has
    static Card CreateCard(int id, int quality, bool isCount);
    static std::shared_ptr<CardAttribute> CreateCardAttribute(int id);

    void AddCardToPackage(const Card &card) { bag.add(card); }
    void RemoveFromPackage(const Card &card, bool isSave);
    void SortCardList() { bag.sort(); }               // spare
    Cards ScreenCardList(const Card &card) const;     // others of the same quality
    Cards GetFiveQualityCard(const Card &card) const; // the same card once more, ready to be broken
    void DeleteAllCard();

    static int getCardSellPrice(const CardData &card);
    void SellCard(const Card &card);
    void SellCardList(const std::vector<int> &positions);
    bool RefreshSellList(const Card &card) { return bag.choose(card); }
    void SellChooseCard();

    void InlayCard(Card card, int slot);
    void DemountCard(int slot);

    // In percent.
    static void setCardAttribute(CardData &card);
    FightAttribute getCardAttribute() const;
    static FightAttribute getCardAttributeInCardList(const Cards &cards); // spare
    static FightAttribute getCardAttribute(CardData &card);

    // The player has paid before.
    void setQualityUpListEmpty() { CardQualityUpList.clear(); }
    bool RefreshQualityUpList(const Card &card);
    bool HasEmpty() const { return !CardQualityUpList.full(); } // spare
    static int getQualityUpPrice(const CardData &card);
    void CardQualityUp(CardData &card);
    void CardBreak(CardData &card, Cards &materials);
    static void CreatFlashCrad(CardData &card);
    static constexpr int leastDrawn = 175, mostDrawn = 250; // hundredths of a percent
    void ChangeCardAttribute(CardData &card);

    // The skills of the worn cards.
    Skills GetCardSkill() const;
    Skills GetCradSkillData() const { return GetCardSkill(); }
    std::vector<int> GetEquipSkillID() const;                     // spare
    static Skills GetEnemySkillData(const std::vector<int> &ids); // spare

private:
    void saveWorn() const;
};
