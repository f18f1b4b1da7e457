#pragma once
#include "data/save/tutorial_record.h"
#include "engine/ui/sprite.h"
#include "shell/main_menu/start_pop_ups.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

class Town;

// The main menu: who the player is, and a button for everything that the town behind it has no building for.
// The cover opens it, and every way back ends here. What it shows of a feature it asks MenuRows.
//
// What other windows call is static, and does nothing while there is no menu.
class MainPanelManager final : public BasePanel<MainPanelManager>, public TutorialRecord, public StartPopUps {
    using enum PanelName;

public:
    static inline bool IsExistence = false; // it is shown
    bool isTest = false;                    // every gate lets the player through

    // --- Shown and hidden: main_panel_manager.cpp

    void _OnEnable() override;
    void _OnDisable() override;
    void frame() override;
    void ThisReturn(); // to the cover

    static void RefreshUIText(); // portrait, name, level and experience
    static void SetPlayerName() { RefreshUIText(); }
    static void RefreshVipLevel() { RefreshUIText(); }
    static void OpenAllTrigger(bool open);

    bool OpenMianAds();
    void AutoPopUpDaySign();
    void ShowActivityButton() { slideBanners(150); }
    void ShowActivityButton2() { slideBanners(-150); }

    // --- Red points, and buttons that come and go: marks.cpp

    static void UpdateRedPoint();                               // all of them anew
    static void UpdateFirstChargeButton() { UpdateRedPoint(); } // spare
    static void UpdateDailyTaskButton() { UpdateRedPoint(); }   // spare
    static void UpdateBackpackDot() { UpdateRedPoint(); }       // spare
    static void ShowShopHint() { UpdateRedPoint(); }            // spare
    static void ShowAchHint() { UpdateRedPoint(); }             // spare
    static void ShowNewUnionTip() { UpdateRedPoint(); }         // spare
    static void UpdateAxTaskPoint() { UpdateRedPoint(); }       // spare
    static void UpdateIlvaneButton() {}                         // spare
    static void RefreshSubGiftBtn();
    static void ShowJourenyHint();
    void SetRedPoint() override;
    void ShowPebbleButton();
    void ShowMembersGiftButton();
    void ShowNewSKinTip();

    // --- Where the buttons lead: entrances.cpp

    PanelName CheckCondition(PanelName name) override;
    void open(PanelName window, bool openMask = true);

    void ClickChioceHeadImg() { open(PlayerHeadPanel_Window); }
    void BtnOfOpenKavRoMain() { open(LegendMissionSelect); }
    void BtnOfOpenInfinityChallenge() { open(UniverseChaseOrdersPanel); }
    void BtnOfOpenWelfareCenter() { open(WelfareCenter_Window); }
    void BtnOfOpenGiftCenter() { open(GiftCenter_Window); }
    void BtnOfDayCharging() { openGiftCenter(12); }  // spare
    void BtnToChargingGift() { openGiftCenter(12); } // spare
    void BtnOf136Charging() { openGiftCenter(13); }  // spare
    void BtnToChargingDouble() { openGiftCenter(14); }
    void BtnOfOpenDailyTask() { open(DailyTask_Window); }
    void BtnOfShowActivity() { open(DailyActivity_Window); }
    void BtnOpenIlvaneGift() { open(IlvaneGift_Window, false); }
    void BtnOfFirstCharge() { open(XendrelGift_Window, false); }
    void BtnOpenHeroTarget() { open(HeroActivityPanel, false); }
    void BtnToFestivalActivityCenter() { open(FestivalCenter_Window); }
    void BtnOfToMembersGift() { open(MembersGift_Window); }
    void BtnOfToIOSLengendGift() { open(IOSLegendMemberGift_Window); }
    void BtnOfToPebble() { open(SignPebble_Window); }
    void BtnOfEnterMeridianAdGift() { open(AstralonMeridianAdGift_Window); }
    void BtnOfEnterDailyADGift() { open(SHeroAidADGift_Window); }
    void ShowAdGiftWindow() { open(SHeroAidADGift_Window); }
    void ShowADgoodsWindow() { open(ADGood_Window); }
    void FoldOffers() { MoreOffers->setActive(!MoreOffers->isActive()); } // in or out
    void ShowFiveStar() { open(FiveStar_Window); }
    void OpenSubScriber() { open(SubscribeGift_Window); }
    void GotoPVP() { open(PvpSelectPanel); } // spare
    void GotoPlot() { open(TollgatePanel); }

    void BtnGoHeroMapPanel();
    void BtnGoShopPanel();
    void BtnOfDayWelfare(); // spare
    void OpneHerosHeroTourism();
    void BtnOfOpenSevenDay();
    void BtnOfShowRankList();
    void BtnOfToOppo();
    void OnButtonClickFaceBookGroup();
    void BtnOfFreeGold();
    void BtnOfFreeDiamond();
    void BtnForJiangsheng(int mapID); // spare
    void EnterPVPModle();
    void ShowChatwindow();
    void CloseChatwindow(); // spare

    void BtnOfOpenUnionScene();
    void BtnOfOpenSearchUnion();
    void BtnOfHomeEnter() { OpenHomeScene(); } // spare
    void OpenHomeScene();

    void teach22();
    void Teach_gonghui1(); // spare
    void StartHomeTeach();
    void ToPlayTutorial(Object *teach);

    // Spare: these have nothing to do any more.
    void BtnOfShowDock() {}
    void EnterPlotModle() {}
    void SaveNewSkinTip() {}

    // For developers, and only while the hub allows their buttons.
    void Test();
    void BtnAddExp();     // spare
    void EnterTutorial(); // spare
    void DeleteKey();

    Ref<Town> town;
    Ref<Image> HeadImage, headBoxBG, FestivalImg;
    Ref<Text> Name, Level, vipLevel, cdText1, cdText2;
    Ref<ProgressBar> EXP;
    Ref<Button> headButton;
    Ref<Object> ActivityScroll, pointKavro, pointInfinityChallenge;
    Ref<Object> rankPanelButton, FestivalButton, HerotargetBtn, sevenDayBtn, activityIcon, tournament,
        firstChargeObject, ilvaneOffer, dailyTaskButton, dailyADUI, chargeRebates, BtnJoureny, subGiftBtn,
        facebookBtn, androidOnly, androidOnly2, iosOnly, signPebbleButton, signOppoButton, membersGiftButton;
    Ref<Object> giftCenterDot, welfareCenterDot, dailyTaskRedDot, teamPanelRedDot, backpackRedDot,
        festivalRedPoint, MeridianDot, vipRedPoint, ShopHint, AchHint, HerotargetRedpoint, JourenyHint,
        subgiftRedPoint, offersDot, signInDot, rankingsDot, sevenDaysDot, newUnionTip, newSkinTip;
    Ref<Object> More, MoreOffers;    // the button, and what it folds out
    Ref<Text> chatOpens, unionOpens; // after which stage
    std::vector<Ref<Object>> TutorialUITrigger;
    Sprite DuanWuSp, SummerSp, NationalDaySp, newYearSp, springFestivalSp, MayDaySp;

    const FieldTable &fields() const override;
    std::span<const Operation> operations() const override;

private:
    void greet();
    void slideBanners(float x);
    void showButtons();
    void showFold();
    void showChannelButtons();
    const std::string &FaceBookUrl();
    void openGiftCenter(int page);
    void GetUnionIDInfo(const std::string &reply);
    Routine moveTo(std::string scene, PanelName window);
    Routine OpenUnionScene();

    int ShowCount = 0;        // of the opening video's window
    bool IsMainPanel = false; // the journey may still open by itself in this showing
    bool isSendData = true;   // the profile was not yet saved for the union
    bool wasCovered = false;  // by a pop-up, in the last frame
    bool newsWait = false;    // a new feature is told once nothing covers the town
    double lastWayBack = 0;   // when a window last gave way to the town, or the back key was pressed in it
    int markedAt = -1;        // the minute in which the red points were last looked at
    std::string faceBookUrl;
    RunningRoutine move; // to the union or the hometown
};
