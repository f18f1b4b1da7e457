#include "app/wiring/wiring.h"
#include "engine/core/mistakes.h"
#include "engine/core/time.h"
#include "framework/battle/game_manager.h"
#include "framework/core/state.h"
#include "framework/notice/tips_window.h"
#include "framework/widgets/buttons.h"
#include "inventory/gear/equipment_data_manager.h"
#include "inventory/items_manager.h"
#include "inventory/pay.h"
#include "sdk/pay/l_payment.h"
#include "ui/heroes/fragment_ways.h"
#include "ui/tutorials/tutorial_step_analy.h"
#include "windows/ui_manager_base.h"

// The notice of a better piece leads to the equipment, and would take a fight's controls away: it waits for
// the end.
static bool noticeWaits = false;

static void showNewEquipment(const EquipmentDataManager::Piece &piece)
{
    TipsWindow::Instance().OpenEquWindow(true, piece);
    if (HubState::isInGame && !HubState::IsSuccessPanel) {
        TipsWindow::Instance().OpenEquWindow(false);
        // The window of prizes tells of it after a win.
        noticeWaits |= GameManager::Instance().gamestate != GameState::Win;
    }
}

static void holdNoticeInFight(PanelName window)
{
    TipsWindow &notices = TipsWindow::Instance();
    if (window == PanelName::FightPanel) {
        noticeWaits |= notices.EquWindow && notices.EquWindow->isActive();
        notices.OpenEquWindow(false);
    } else if (!HubState::isInGame && std::exchange(noticeWaits, false)) {
        notices.OpenEquWindow(true);
    }
}

// The notice of a better piece would also lead out of a lesson. Afterwards the red dots tell of the piece.
static void closeNoticeInLesson(bool isPlaying)
{
    if (isPlaying)
        TipsWindow::Instance().OpenEquWindow(false);
}

// A player who closes something with a quick tap may tap once more, and must not pay for what has come up
// below the finger.
static void demandDearButton()
{
    const Ref<MButton> pressed = MButton::lastTime == Time::sinceStart ? MButton::last : nullptr;
    if (pressed && !pressed->isDear())
        Mistakes::report(pressed->object().path() +
                         " takes goods or money, and isn't marked as parts/DearButton tells");
}

static void watchButtons()
{
    ItemsManager::spent.listen([](int item, int count) {
        if (count && item != Currencies::Energy) // which a fight costs, and which comes back by itself
            demandDearButton();
    });
    ItemsManager::gained.listen([](OUTPUTTYPE way, int, int) {
        if (way == OUTPUTTYPE::货币兑换) // something was sold
            demandDearButton();
    });
    LPayment::onPayTriggerEvent.listen([](bool begins, int) {
        if (begins)
            demandDearButton();
    });
}

static const Wiring inventoryWiring(WiredFeature::Inventory, [] {
    Wiring::everyDay[DailyReset::Ledger] = ItemsManager::ClearData;
    Wiring::everyWeek[WeeklyReset::Ledger] = ItemsManager::WeeklyClearData;
    Wiring::atStart[StartRead::Ledger] = [] {
        ItemsManager::ReadData();
        FragmentWay::enterSources();
    };
    Wiring::atStart[StartRead::LedgerCounters] = ItemsManager::ResetData;

    if (Mistakes::areWatched())
        watchButtons();
    EquipmentDataManager::betterPieceCame.listen(showNewEquipment);
    UIManagerBase::fullWindowShown.listen(holdNoticeInFight);
    TutorialStepAnaly::playingChanged.listen(closeNoticeInLesson);
});
