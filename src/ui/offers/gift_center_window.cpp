#include "ui/offers/gift_center_window.h"
#include "data/save/save_data_manager.h"
#include "engine/core/resources.h"
#include "framework/core/state.h"
#include "ui/kit/kit.h"
#include "ui/offers/offer_card.h"

WINDOW(GiftCenterWindow, GiftCenter_Window)

bool GiftCenterWindow::offers(int giftId) const
{
    return CheckButtonActive(giftId) &&
           Resources::has(giftPanelParent->templates.at(size_t(giftId - firstTab)));
}

// A wish for a tab that is not offered stays for the next showing.
void GiftCenterWindow::_OnEnable()
{
    ShowMore(false);
    showTabs();
    if (offers(nextGiftId))
        SelectGift(std::exchange(nextGiftId, int(GIFT_ENUM::无)));
    else
        SelectGift(offers(lastGiftId) ? lastGiftId : firstTab);
    whileShown(onChange, [this] {
        showTabs();
        if (lastGiftId == int(GIFT_ENUM::买一送一) && !offers(lastGiftId)) // its time is up
            SelectGift(firstTab);
        SetRedPoint();
    });
}

void GiftCenterWindow::showTabs()
{
    for (int tab = 0; tab < tabCount; ++tab)
        giftButton->setOffered(tab, offers(firstTab + tab));
}

void GiftCenterWindow::SetRedPoint()
{
    for (int tab = 0; tab < tabCount; ++tab)
        giftButton->setDot(tab, hasDot(GIFT_ENUM(firstTab + tab)), firstTab + tab == int(GIFT_ENUM::礼包136));
}

void GiftCenterWindow::SelectGift(int buttonId)
{
    lastGiftId = buttonId;
    giftButton->choose(buttonId - firstTab);
    giftPanelParent->show(buttonId - firstTab);
}

void GiftCenterWindow::ShowMore(bool open)
{
    for (const Invitation *invitation : more->getAllBelow<Invitation>(true))
        invitation->object().setActive(invitation->isOpen());
    more->setActive(open);
}

void GiftCenterWindow::BtnOfClearData()
{
    if (!HubState::AllowTestButton)
        return;
    SaveDataManager::DeleteKey(SAVE_GIFT_CENTER_DATA);
    ResetData();
}
