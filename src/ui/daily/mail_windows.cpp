/*
 * Shows the mail list with one opened letter beside it, and claims what the letters carry. Both
 * parts share detailWindow's mailInfo: the list marks that row, and a null value hides the detail.
 * The buttons change mailInfo or ask MailSystem for something, and onUpdateMail then has InitData
 * rebuild the rows, the detail and the common buttons together.
 */
#include "ui/daily/mail_windows.h"
#include "engine/core/scene.h"
#include "engine/ui/gold_button.h"
#include "features/daily/mail/heart_beat_manager.h"
#include "framework/core/m_debug.h"
#include "framework/text/compent_language_set.h"
#include "sdk/common/sdk_host.h"
#include "ui/kit/kit.h"

COMPONENT(MailUIInfo)
COMPONENT(MailDetailWindow)
WINDOW(MailUI_Window, MailShow_Window)

static void claimMail(const MailInfo &mail, const char *whenOffline, MailSystem::Action success)
{
    if (!SdkHost::isOnline())
        return toast(whenOffline);
    MDebug::Log("领取" + mail.mailValue + "物品");
    MailSystem::GetAward(std::move(success), mail.mailId);
}

void MailUIInfo::show(const MailInfo &mail, bool isOpen)
{
    object().get<Image>()->setSprite(isOpen ? "accent" : "plate");
    mailTitle->set(mail.mailTitle);
    mailDateTime->set(text("kqe_262") + ": " + mail.mailDateTime);
    redPoint->setActive(!mail.isRead);
    getButton->setActive(mail.canClaim());
}

// --- The open mail

void MailDetailWindow::OnShow(const MailSystem::Mail &mail)
{
    // Set before ReadMail, so that a redraw set off by the reading already finds the new letter.
    mailInfo = mail;
    MailSystem::ReadMail(mail->mailId);
}

void MailDetailWindow::RefreshUI()
{
    constexpr size_t slots = 9;
    object().setActive(bool(mailInfo));
    if (!mailInfo)
        return;
    mailTitleTxt->set(mailInfo->mailTitle);
    mailContentTxt->set(mailInfo->mailContent);
    mailDateTimeTxt->set(mailInfo->mailDateTime);
    // A letter with nothing to claim shows no goods. Of 12 kinds the first 9 are shown; this cuts
    // only the display, as the claim goes by mailId.
    daily::Goods award = mailInfo->canClaim() ? MailSystem::goodsOf(*mailInfo) : daily::Goods();
    award.resize(std::min(award.size(), slots));
    mailAward->showGoods(award);
    getAwardButton->setActive(mailInfo->canClaim());
    setMeans(*getAwardButton, GoldButton::Best);
}

void MailDetailWindow::BtnOfGetAward()
{
    // The answer may come after the window is gone or another letter is open. It closes the detail
    // only if the same letter is still there, which is why both are captured.
    if (mailInfo)
        claimMail(*mailInfo, "kqe_286", [self = Ref<MailDetailWindow>(this), mail = mailInfo] {
            if (self && self->mailInfo == mail)
                self->BtnOfExit();
        });
}

void MailDetailWindow::BtnOfExit()
{
    // Cleared before the update, so that the redraw finds no open letter.
    mailInfo = nullptr;
    MailSystem::UpdateMailList();
}

// --- The list

void MailUI_Window::_OnEnable()
{
    // The window opens without a letter, even if one was open when it was last left.
    detailWindow->mailInfo = nullptr;
    whileShown(MailSystem::onUpdateMail, [this] { InitData(); });
    InitData();
    // The first heartbeat, which brings the list, comes a minute after the start.
    if (const auto heartbeat = Scene::find<HeartBeatManager>(); heartbeat && !MailSystem::isAnswered())
        heartbeat->CheckHeart();
}

void MailUI_Window::InitData()
{
    mailList = MailSystem::GetMailList();
    mailCellParent->fill<MailUIInfo>(mailList, [this](MailUIInfo &row, const MailSystem::Mail &mail) {
        // This compares pointers, not ids: the row is marked only while the list holds the very
        // object that is open.
        row.show(*mail, mail == detailWindow->mailInfo);
    });
    // The waiting text appears only while online with no answer yet; offline the list counts as
    // empty.
    none->show(MailSystem::isAnswered() || !SdkHost::isOnline() ? "mail_none" : "kit_wait");
    detailWindow->RefreshUI();
    noDetail->setActive(!detailWindow->mailInfo);
    for (const Ref<Object> &button : {Clear, CollectAll})
        setReady(*button, !mailList.empty());
    const auto gifts = std::ranges::count_if(mailList, &MailInfo::canClaim);
    GoldButton::on(*CollectAll).isNeverGold = gifts == 0; // it would only throw away what nobody has read
    const bool readsGift =
        detailWindow->mailInfo && detailWindow->mailInfo->canClaim(); // whose button is gold
    // One button at a time stands out. Three gifts with no claimable letter open give Best; a
    // single gift, or an open letter with its own gift, gives Enough.
    setMeans(*CollectAll, gifts > 1 && !readsGift ? GoldButton::Best : GoldButton::Enough);
    setLeadsBack(object(), mailList.empty());
    postwoman->setActive(mailList.size() == 1 || mailList.size() == 2); // more letters would hide her face
}

void MailUI_Window::BtnOfOpenDetail(int position)
{
    // The Mail is copied out of the list, because reading it may refill mailList and a reference
    // into it would then dangle.
    detailWindow->OnShow(MailSystem::Mail(mailList.at(size_t(position))));
}

void MailUI_Window::BtnOfGetAward(int position)
{
    claimMail(*MailSystem::Mail(mailList.at(size_t(position))), "mail_offline", nullptr);
}

void MailUI_Window::BtnOfOnkeyGet()
{
    MDebug::Log("一键领取");
    if (!SdkHost::isOnline())
        return toast("kqe_286");
    if (mailList.empty())
        return toast("mail_none");
    // The detail is emptied first, so no claimed letter stays open. The request names no single
    // mailId and needs no callback, as the redraw comes through onUpdateMail.
    detailWindow->mailInfo = nullptr;
    MailSystem::GetAward(nullptr, std::nullopt);
}

void MailUI_Window::BtnOfClearYetRead()
{
    MDebug::Log("清空已读");
    // The open letter is let go first, or the detail could go on showing one that clearRead
    // removes.
    detailWindow->BtnOfExit();
    if (!MailSystem::clearRead())
        toast("mail_all_kept");
}
