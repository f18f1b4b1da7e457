#include "ui/gear/cards/card_level_up.h"
#include "data/tables/rows/gear.h"
#include "features/daily/achievements/achievement_data_manager.h"
#include "features/daily/seven_days/seven_day_data_manager.h"
#include "framework/core/event_center.h"
#include "framework/core/m_debug.h"
#include "framework/widgets/audio_manager.h"
#include "inventory/gear/card_craft.h"
#include "inventory/gear/materials.h"
#include "inventory/heroes/power_news.h"
#include "inventory/inventory_events.h"
#include "inventory/window_pages.h"
#include "shell/hub/ui_game_manager.h"
#include "ui/heroes/hero_views.h"
#include "ui/kit/kit.h"
#include "ui/kit/long_list.h"

WINDOW(CardLevelUpmanager, CardLevelUpPanel)
WINDOW(LevelUpResultWindowManager, LevelUpResult_Window)
WINDOW(MakeSureLevelUpManager, MakeSureLevelUp_Window)

static auto &levelMaterials()
{
    return CardDataManager::Instance().CardQualityUpList;
}

void CardLevelUpmanager::_OnEnable()
{
    refresh();
    whileShown(ItemsManager::onAddItems, [this] { SetLevelUpActive(); });
    whileShown(InventoryEvents::obtained, [this](auto...) { refresh(); });
}

void CardLevelUpmanager::_OnDisable()
{
    CardDataManager::Instance().setQualityUpListEmpty();
}

CardCraft::Cards CardLevelUpmanager::cardMateaiDataList() const
{
    return card ? CardDataManager::Instance().ScreenCardList(card) : CardCraft::Cards();
}

bool CardLevelUpmanager::hasGold() const
{
    return card && canPay({{Currencies::Gold, CardDataManager::getQualityUpPrice(*card)}});
}

void CardLevelUpmanager::refresh()
{
    LongList::fill<ItemCell>(*cardMateaiList, cardMateaiDataList(),
                             [](ItemCell &cell, const CardCraft::Card &candidate) {
                                 cell.show(candidate);
                                 cell.setTicked(levelMaterials().contains(candidate));
                             });
    levelCardUIList->fill<ItemCell>(CardCraft::levelMaterials,
                                    [](ItemCell &cell, size_t slot) { cell.show(levelMaterials()[slot]); });
    fanOut(*levelCardUIList);
    showFilled(*picked, levelMaterials());
    ShowLevelCard();
    SetLevelUpActive();
}

// What five others make of a card, but for its new attribute, which is drawn.
static std::shared_ptr<CardData> withOneMoreStar(const std::shared_ptr<CardData> &card)
{
    const auto better = card ? std::make_shared<CardData>(*card) : nullptr;
    if (better && better->Quality < CardCraft::breakingQuality)
        ++better->Quality;
    return better;
}

void CardLevelUpmanager::ShowLevelCard()
{
    cardLevelShow->show(card);
    cardAfterwards->show(withOneMoreStar(card));
    cardName->set(card ? card->Lname() : "");
    cardLevelUpPrice->show(Currencies::Gold, card ? CardDataManager::getQualityUpPrice(*card) : 0);
}

void CardLevelUpmanager::SetLevelUpActive()
{
    cardLevelUpPrice->setReady(levelMaterials().full());
    setReady(*Automatic, cardMateaiDataList().size() >= CardCraft::levelMaterials);
    NotGetLevelUpBtn->setActive(!levelMaterials().full() || !hasGold());
}

void CardLevelUpmanager::ChoiceLevelUpCard(int candidate)
{
    if (const auto material = pieceAt(cardMateaiDataList(), candidate))
        CardDataManager::Instance().RefreshQualityUpList(material);
    refresh();
}

void CardLevelUpmanager::TakeOutMaterial(int slot)
{
    levelMaterials()[size_t(slot)].reset();
    refresh();
}

void CardLevelUpmanager::ClickBtnAutomaticChoice()
{
    const CardCraft::Cards candidates = cardMateaiDataList();
    if (candidates.size() < CardCraft::levelMaterials)
        return toast("rvo_162");
    for (const CardCraft::Card &candidate : candidates)
        if (!levelMaterials().contains(candidate))
            levelMaterials().put(candidate);
    refresh();
}

void CardLevelUpmanager::ClickLevelUpBtn()
{
    if (!CardCraft::hasLevelMaterials(card))
        return toast("rvo_160");
    if (!hasGold())
        return confirm("rvo_161", answer([this] {
                           ChargePage::opensOnGold = true;
                           ShowPanel(PanelName::ChargePanel_Window);
                       }));
    if (!CardCraft::levelUp(card)) {
        MDebug::Log("the card is at its highest level");
        return toast("rvo_159");
    }
    refresh();
    CardResultArgs::OnShow(card);
    ShowPanel(PanelName::LevelUpResult_Window);
    EventCenter::Broadcast("Card");
    SevenDayDataManager::CompleteEquipTask(EquipTaskType::CardUpgraded, 0, 1);
    PowerNews::ShowPower();
}

// --- The result

void LevelUpResultWindowManager::_OnEnable()
{
    sheet->show(card);
    if (!card)
        return;
    AchievementDataManager::FinishIntensify(AchievementDataManager::RaiseCard);
    MDebug::Log(card->Attribute.size());
    const CellList &won = sheet->cardNature->extra->lines();
    for (int i = 0; i < won.count(); ++i) { // the last one came with this star
        const auto &line = won.cell<StatLine>(i);
        line.Name->setColor(Theme::Text);
        Image &light = line.object().getOrAdd<Image>();
        light.setSprite("accent");
        light.setEnabled(i + 1 == won.count());
    }
    before->show(card->Quality - 1, card->Quality - 1);
    after->show(card->Quality, card->Quality);
    sheet->cardNature->lines().flyIn();
    AudioManager::Instance().PlayButton("treasure");
}

// The window below waits with the next level, unless there is none.
void LevelUpResultWindowManager::ClickBtnSure()
{
    HidePanelSelf();
    if (card && card->Quality >= CardCraft::breakingQuality)
        UIGameManager::Instance().Return();
}

void MakeSureLevelUpManager::_OnEnable()
{
    materials->fill<CardFace>(CardCraft::levelMaterials,
                              [](CardFace &face, size_t slot) { face.show(levelMaterials()[slot]); });
    raised->show(CardLevelUpArgs::card);
    result->show(withOneMoreStar(CardLevelUpArgs::card));
}

void MakeSureLevelUpManager::ClickBtnSure()
{
    MDebug::Log("the card is to be improved");
    HidePanelSelf();
}
