// What the card windows show alike.
#pragma once
#include "engine/core/component.h"
#include "ui/kit/fwd.h"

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

// A card with its name, its attributes and its skill.
class CardSheet final : public Component {
public:
    Ref<CardFace> face;
    Ref<Text> cardName, cardSkillText;
    Ref<CellList> cardNature;
    int decimals = -1;     // as many as there are
    bool marksOwn = false; // the two attributes that it had from the start
    FIELDS(face, cardName, cardSkillText, cardNature, decimals, marksOwn)

    void show(const std::shared_ptr<CardData> &card);
};

std::string percentText(float value, int decimals = -1);
// What the worn cards add together, in a list of Facts: those of the first `kinds` stats that they raise.
void showCardTotals(CellList &facts, size_t kinds, int decimals = -1);

// The next step of a card depends on its quality: a level, the breakthrough, or remoulding.
std::string nameOfNextStep(const std::shared_ptr<CardData> &card);
void openNextStep(Panel &from, const std::shared_ptr<CardData> &card, std::function<void()> afterwards);
