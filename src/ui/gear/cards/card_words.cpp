#include "engine/steps/steps.h"
#include "inventory/gear/card_data_manager.h"
#include "ui/gear/cards/card_args.h"
#include "windows/ui_manager_base.h"

// Nothing in the game hands a card to this window.
static const StepWord soldCard("sell-card", "PLACE", [](const StepWords &words) {
    CardSellArgs::OnShow(CardDataManager::Instance().CardList().at(size_t(Steps::number(words[0]))));
    UIManagerBase::Instances->OpenPanel(PanelName::CardSell_Window);
});
