#include "ui/gear/cards/card_views.h"
#include "data/tables/rows/gear.h"
#include "data/tables/rows/skills.h"
#include "engine/ui/gold_button.h"
#include "framework/core/m_debug.h"
#include "inventory/gear/card_craft.h"
#include "shell/hub/displays.h"
#include "ui/gear/cards/card_args.h"
#include "ui/kit/kit.h"
#include "windows/panel.h"

COMPONENT(CardFace)
COMPONENT(CardSheet)

ItemCell &CardFace::show(const std::shared_ptr<CardData> &card)
{
    isFlash = card && card->Quality == CardCraft::flashQuality;
    if (isFlash)
        HubDisplays::SetCardEffect(*effectParent, card->icon);
    shine(true);
    const Ref<ItemCell> cell = get<ItemCell>();
    cell->show(card);
    return *cell;
}

void CardFace::shine(bool isSeen)
{
    effectParent->setActive(isSeen && isFlash);
}

std::vector<StatFact> factsOfCard(const std::shared_ptr<CardData> &card)
{
    std::vector<StatFact> facts;
    if (card)
        for (const auto &attribute : card->Attribute)
            facts.push_back(
                {attribute->Attribute, attribute->Value, facts.size() >= CardCraft::ownAttributes});
    return facts;
}

void CardSheet::show(const std::shared_ptr<CardData> &card)
{
    face->show(card);
    cardName->set(card ? card->Lname() : "");
    cardNature->showEach(factsOfCard(card));
    const auto skill = card ? card->cardSkill : nullptr;
    cardSkillText->setVisible(skill != nullptr);
    if (skill)
        cardSkillText->set(skill->LName() + ": " + skill->LDescribe());
}

std::string nameOfNextStep(const std::shared_ptr<CardData> &card)
{
    const int quality = card ? card->Quality : 0;
    return text(quality == CardCraft::flashQuality      ? "rvo_114"
                : quality == CardCraft::breakingQuality ? "rvo_113"
                                                        : "rvo_108");
}

float luckOf(const CardData &card, size_t attribute)
{
    constexpr float least = CardDataManager::leastDrawn / 100.f, most = CardDataManager::mostDrawn / 100.f;
    return (float(card.Attribute[attribute]->Value) - least) / (most - least);
}

void fanOut(const CellList &cards)
{
    constexpr float step = 3;
    const float middle = float(cards.count() - 1) / 2;
    for (int i = 0; i < cards.count(); ++i)
        cards.cell<Object>(i).setLocalRotation(Quat::euler({0, 0, (middle - float(i)) * step}));
}

void markNextStep(Object &button, const std::shared_ptr<CardData> &card)
{
    float luck = 0;
    size_t drawn = 0;
    if (card && card->Quality == CardCraft::flashQuality)
        for (size_t i = CardCraft::ownAttributes; i < card->Attribute.size(); ++i, ++drawn)
            luck += luckOf(*card, i);
    const bool isLucky = drawn > 0 && luck > float(drawn) / 2;
    button.get<GoldButton>()->isNeverGold = isLucky;
}

void openNextStep(Panel &from, const std::shared_ptr<CardData> &card, std::function<void()> afterwards)
{
    if (card->Quality == CardCraft::flashQuality) {
        CardRemouldArgs::OnShow(card, std::move(afterwards));
        from.ShowPanel(PanelName::CardRemould_Window);
    } else if (card->Quality == CardCraft::breakingQuality) {
        CardBreakArgs::OnShow(card, std::move(afterwards));
        from.ShowPanel(PanelName::CardBreak_Window);
    } else {
        MDebug::Log("card to improve:", card->id);
        CardLevelUpArgs::OnShow(card);
        from.ShowPanel(PanelName::CardLevelUpPanel);
    }
}
