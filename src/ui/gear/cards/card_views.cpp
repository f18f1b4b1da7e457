#include "ui/gear/cards/card_views.h"
#include "data/tables/data_manager.h"
#include "framework/core/m_debug.h"
#include "inventory/gear/attribute_rows.h"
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

std::string percentText(float value, int decimals)
{
    return (decimals < 0 ? generalText(value) : fixedText(value, decimals)) + "%";
}

void CardSheet::show(const std::shared_ptr<CardData> &card)
{
    face->show(card);
    cardName->set(card ? card->Lname() : "");
    cardNature->fill<FactLine>(card ? card->Attribute.size() : 0, [&](FactLine &row, size_t i) {
        row.show(card->Attribute[i]->LAttribute(), percentText(card->Attribute[i]->Value, decimals));
        if (marksOwn && i < CardCraft::ownAttributes)
            for (const Ref<Text> &words : {row.Name, row.Value})
                words->setColor(Color::hex(0xFFEB04));
    });
    const auto skill = card ? card->cardSkill : nullptr;
    cardSkillText->setVisible(skill != nullptr);
    if (skill)
        cardSkillText->set(skill->LName() + ": " + skill->LDescribe());
}

void showCardTotals(CellList &facts, size_t kinds, int decimals)
{
    const FightAttribute totals = CardDataManager::Instance().getCardAttribute();
    std::vector<size_t> raised;
    for (size_t row = 0; row < kinds; ++row)
        if (totals.*statsOfRows[row] != 0)
            raised.push_back(row);
    facts.fill<FactLine>(raised, [&](FactLine &fact, size_t row) {
        fact.show(DataManager::CardAttributes[row]->LAttribute(),
                  percentText(totals.*statsOfRows[row], decimals));
    });
}

std::string nameOfNextStep(const std::shared_ptr<CardData> &card)
{
    const int quality = card ? card->Quality : 0;
    return text(quality == CardCraft::flashQuality      ? "rvo_114"
                : quality == CardCraft::breakingQuality ? "rvo_113"
                                                        : "rvo_108");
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
