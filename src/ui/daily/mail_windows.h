#pragma once
#include "features/daily/mail/mail_system.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

class CompentLanguageSet;

// A mail in the list.
class MailUIInfo final : public Component {
public:
    Ref<Text> mailTitle, mailDateTime;
    Ref<Object> redPoint, getButton;
    FIELDS(mailTitle, mailDateTime, redPoint, getButton)

    void show(const MailInfo &mail, bool isOpen);
};

// The open mail, beside the list.
class MailDetailWindow final : public Component {
public:
    Ref<Text> mailTitleTxt, mailContentTxt, mailDateTimeTxt;
    Ref<CellList> mailAward;
    Ref<Object> getAwardButton;
    FIELDS(mailTitleTxt, mailContentTxt, mailDateTimeTxt, mailAward, getAwardButton)

    MailSystem::Mail mailInfo; // none while it is closed

    void OnShow(const MailSystem::Mail &mail); // and so it is read
    void RefreshUI();
    void BtnOfGetAward();
    void BtnOfExit();
    OPERATIONS(BtnOfGetAward, BtnOfExit)
};

// Letters and their gifts. Opened by the top bar and by the cover.
class MailUI_Window final : public BasePanel<MailUI_Window> {
public:
    Ref<CellList> mailCellParent;
    Ref<CompentLanguageSet> none; // in the place of the list
    Ref<MailDetailWindow> detailWindow;
    Ref<Object> noDetail, postwoman, Clear, CollectAll;
    FIELDS(mailCellParent, none, detailWindow, noDetail, postwoman, Clear, CollectAll)

    void _OnEnable() override;

    void BtnOfOpenDetail(int position);
    void BtnOfGetAward(int position); // without opening it
    void BtnOfOnkeyGet();
    void BtnOfClearYetRead();
    OPERATIONS(BtnOfOpenDetail, BtnOfGetAward, BtnOfOnkeyGet, BtnOfClearYetRead)

private:
    void InitData();
    std::vector<MailSystem::Mail> mailList;
};
