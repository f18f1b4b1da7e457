// What the card windows show alike.
#pragma once
#include "engine/core/component.h"
#include "ui/kit/stat_list.h"

class Panel;
struct CardData;

// A card with the shine of the highest quality.
class CardFace final : public Component {
public:
    Ref<Object> effectParent;
    FIELDS(effectParent)

    ItemCell &show(const std::shared_ptr<CardData> &card);
    void shine(bool isSeen);

private:
    bool isFlash = false;
};

// A card with its name, what it adds and its skill.
class CardSheet final : public Component {
public:
    Ref<CardFace> face;
    Ref<Text> cardName, cardSkillText;
    Ref<StatList> cardNature;
    FIELDS(face, cardName, cardSkillText, cardNature)

    void show(const std::shared_ptr<CardData> &card);
};

std::vector<StatFact> factsOfCard(const std::shared_ptr<CardData> &card); // in percent

// The next step of a card depends on its quality: a level, the breakthrough, or remoulding.
std::string nameOfNextStep(const std::shared_ptr<CardData> &card);
// How well the dice fell for an attribute that a reroll draws: 0 to 1.
float luckOf(const CardData &card, size_t attribute);
// Lays them out as a hand of cards.
void fanOut(const CellList &cards);
// Keeps the button of the next step plain where a reroll could spoil a good card.
void markNextStep(Object &button, const std::shared_ptr<CardData> &card);
void openNextStep(Panel &from, const std::shared_ptr<CardData> &card, std::function<void()> afterwards);
