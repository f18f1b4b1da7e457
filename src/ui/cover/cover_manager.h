#pragma once
#include "shell/awaited.h"
#include "shell/cover/cover_archive.h"
#include "shell/cover/cover_gifts.h"
#include "shell/cover/gift_codes.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// The title screen, over the harbour at nightfall: the way into the game, gift codes, and the publisher's
// pages. The first window of a run; the settings and the main menu lead back to it.
class CoverManager final : public BasePanel<CoverManager>, public CoverArchive, public CoverGifts {
public:
    static inline std::function<void()> OnStart; // each time a new cover has its first frame
    bool showLoading = false;                    // the next start goes the hub's way out of a fight
    DeveloperCodes developerCodes;

    Ref<Text> uid, mailNum, AboutText, HelpText;
    Ref<InputField> inputCDKey;
    Ref<Object> normalBG, vipBG, loadingMask, BtnStartGame, delayShowObject, cdkeyObj, gameArchiveButton;
    Ref<Object> CDKeyWindow, AboutBox, HelpBox, gameRemind, LinkLineGift;
    Ref<Object> drawer, ButtonImage, BtnMoreGame, FaceBook, btnQHLogin, btnMomoLogin;
    FIELDS(showLoading, developerCodes, uid, mailNum, AboutText, HelpText, inputCDKey, normalBG, vipBG,
           loadingMask, BtnStartGame, delayShowObject, cdkeyObj, gameArchiveButton, CDKeyWindow, AboutBox,
           HelpBox, gameRemind, LinkLineGift, drawer, ButtonImage, BtnMoreGame, FaceBook, btnQHLogin,
           btnMomoLogin)

    // --- Its life, and the ways in and out: cover_manager.cpp

    void _Awake() override;
    void _OnEnable() override;
    void firstFrame() override;
    void UpdateUID();

    void BtnOfStartGame();
    void OpenExitSure();
    void ExitGame();
    void OpenButtons();
    void CloseBox();
    void BtnOfCloseGameRemind();
    void OpenMail() { ShowPanel(PanelName::MailShow_Window); }
    void BtnOfChangeLanguage() { ShowPanel(PanelName::SwitchLanguage_Window); }
    void BtnOfOpenArchivePanel() { ShowPanel(PanelName::GameArchive_Window); }
    void BtnTestOpenAirport() { ShowPanel(PanelName::AirportPanel); } // spare
    void ShowVIPRewards() { DelayAction(2, VIPVersionRewards); }      // spare
    void CheckArchiveUseByOther() { CoverArchive::CheckArchiveUseByOther(); }
    void TestRecover() { CoverGifts::TestRecover(); }

    // --- The publisher's services: publisher_buttons.cpp

    void ShowCDKeyWindow(bool Open);
    void GetCDKey();
    void OpenKefu();
    void OpenActivityPage();
    void StartMoreGame();
    void GetAbout();
    void GetHelp();
    void ShareFackBook();
    void LoginGame();
    void SetIsOpenMusic(); // spare
    void InitOperator();
    void SureGetOnlineGift();
    void CancelOnlineGift();

    OPERATIONS(UpdateUID, BtnOfStartGame, OpenExitSure, ExitGame, OpenButtons, CloseBox, BtnOfCloseGameRemind,
               OpenMail, BtnOfChangeLanguage, BtnOfOpenArchivePanel, BtnTestOpenAirport, ShowVIPRewards,
               ShowCDKeyWindow, GetCDKey, OpenKefu, OpenActivityPage, StartMoreGame, GetAbout, GetHelp,
               ShareFackBook, LoginGame, SetIsOpenMusic, InitOperator, SureGetOnlineGift, CancelOnlineGift,
               CheckArchiveUseByOther, TestRecover)

private:
    Routine raiseCurtain();
    void GetMailNum();
    void AnalysisMail(int unread);
    void DelayCheckArchive();
    void EnterGame();
    Routine enterTown(PanelName window);

    static std::string UID();
    void InitBtn();
    void IsShowMoreButton();
    void AnalysisCDKey(bool isSuccess, const std::string &Data);

    bool isOpenButton = true; // the next press spreads the drawer's buttons out
    AwaitedAnswer isSendCDKeyData;
};
