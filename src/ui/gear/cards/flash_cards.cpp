#include "ui/gear/cards/flash_cards.h"
#include "data/tables/rows/heroes.h"
#include "features/daily/seven_days/seven_day_data_manager.h"
#include "framework/core/event_center.h"
#include "framework/widgets/audio_manager.h"
#include "inventory/gear/card_craft.h"
#include "inventory/gear/materials.h"
#include "inventory/heroes/power_news.h"
#include "ui/gear/attribute_item.h"
#include "ui/heroes/hero_views.h"
#include "ui/kit/kit.h"

WINDOW(CardBreak, CardBreak_Window)
WINDOW(CardBreakOverPanel_Window, CardBreakOverPanel_Window)
WINDOW(CardRemould_Window, CardRemould_Window)

// --- The breakthrough

void CardBreak::_OnEnable()
{
    packageCardData = card ? CardDataManager::Instance().GetFiveQualityCard(card) : CardCraft::Cards();
    consumeCardData.clear();
    RefreshBreakUI();
}

void CardBreak::RefreshBreakUI()
{
    const auto flash = card ? std::make_shared<CardData>(*card) : nullptr;
    if (flash)
        flash->Quality = CardCraft::flashQuality;
    mainCard->show(card);
    cardAfterwards->show(flash);
    consumeCard->fill<ItemCell>(CardCraft::breakMaterials,
                                [&](ItemCell &cell, int k) { cell.show(pieceAt(consumeCardData, k)); });
    fanOut(*consumeCard);
    cardPackage->fill<ItemCell>(packageCardData, [&](ItemCell &cell, const CardCraft::Card &candidate) {
        cell.show(candidate);
        cell.setVisible(!isAmong(candidate, consumeCardData)); // it lies above
    });
    showFilled(*picked, consumeCardData.size(), CardCraft::breakMaterials);
    consumeMaterial->showOwned(CardCraft::pyrelle);
    price->show(CardCraft::pyrelle, CardCraft::breakPyrelle);
    price->setReady(consumeCardData.size() == CardCraft::breakMaterials);
}

void CardBreak::BtnOfSelectCard(int position)
{
    const CardCraft::Card candidate = pieceAt(packageCardData, position);
    if (!candidate)
        return toast("rvo_177");
    if (!toggleChoice(consumeCardData, candidate, CardCraft::breakMaterials))
        return toast("rvo_178");
    RefreshBreakUI();
}

void CardBreak::BtnOfCancelSelectCard(int k)
{
    std::erase(consumeCardData, pieceAt(consumeCardData, k));
    RefreshBreakUI();
}

void CardBreak::BtnOfBreakCard()
{
    if (consumeCardData.size() < CardCraft::breakMaterials)
        return toast("forge_break_four");
    if (!CardCraft::breakThrough(card, consumeCardData))
        return;
    if (action)
        action();
    SevenDayDataManager::CompleteEquipTask(EquipTaskType::CardUpgraded, 0, 1);
    EventCenter::Broadcast("Card");
    DelayAction(0.1f, [this] {
        CardBreakOverArgs::OnShow(card);
        HidePanelSelf();
        ShowPanel(PanelName::CardBreakOverPanel_Window);
        PowerNews::ShowPower();
    });
}

void CardBreakOverPanel_Window::_OnEnable()
{
    sheet->show(card);
    if (card && card->cardSkill)
        sheet->cardSkillText->set(text("rvo_185") + ": " + card->cardSkill->LDescribe());
    sheet->cardNature->lines().flyIn();
    AudioManager::Instance().PlayButton("treasure");
}

// --- Remoulding

void CardRemould_Window::_OnEnable()
{
    isRerolled = false;
    RefreshUI();
}

void CardRemould_Window::_OnDisable()
{
    if (action)
        action();
}

void CardRemould_Window::RefreshUI()
{
    cardIcon->show(card);
    cardSkill->set(card && card->cardSkill ? card->cardSkill->LDescribe() : "");
    cardAttribute->fill<EquipmentAttributeItem>(
        card ? card->Attribute.size() : 0, [&](EquipmentAttributeItem &row, size_t i) {
            using enum EquipmentAttributeItem::Mark;
            row.fact->show(card->Attribute[i]->Attribute, generalText(card->Attribute[i]->Value) + "%");
            row.mark(i < CardCraft::ownAttributes ? Kept : isRerolled ? Redrawn : None);
            constexpr int mostStars = 5;
            const float part = luckOf(*card, i);
            const Ref<Stars> luck = row.object().find("luck")->get<Stars>();
            luck->setVisible(i >= CardCraft::ownAttributes);
            luck->show(1 + int(part * (mostStars - 1)), mostStars);
            if (i < CardCraft::ownAttributes) {
                row.fact->setBonus(text("card_line_kept"));
                row.fact->Next->setColor(Theme::DimText);
            } else if (part >= 1) {
                row.fact->setBonus(text("card_line_best"));
            }
        });
    price->show(Currencies::Diamond, CardCraft::rerollDiamonds);
    markNextStep(*price->object().parent(), card);
}

void CardRemould_Window::BtnOfChange()
{
    if (!CardCraft::reroll(card))
        return;
    isRerolled = true;
    for (int i = CardCraft::ownAttributes; i < cardAttribute->count(); ++i)
        cardAttribute->cell<EquipmentAttributeItem>(i).whiteLight->setActive(true);
    DelayAction(0.5f, [this] {
        RefreshUI();
        PowerNews::ShowPower();
    });
}
