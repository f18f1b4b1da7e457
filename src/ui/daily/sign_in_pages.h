// The two sign-ins are pages, both of the sign-in window and of the welfare centre.
#pragma once
#include "features/daily/welfare/sign_in.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// A day and its reward.
class SignInItem final : public Component {
public:
    Ref<Text> title, info;
    Ref<ItemCell> goods;
    Ref<Object> glow;
    FIELDS(title, info, goods, glow)

    // `claimed` days lie behind the player. The next one shines while it can be claimed.
    void show(int index, const GoodsInfo &reward, int claimed, bool isOpen);
};

class SignInSevenDay final : public Component, public WeekSignIn {
public:
    Ref<CellList> DayInfo;
    Ref<Button> GetButton;
    Ref<Text> headline, btnGetTxt;
    Ref<Object> redDot;
    FIELDS(DayInfo, GetButton, headline, btnGetTxt, redDot)

    void shown() override;
    void hidden() override;
    void BtnGet();
    OPERATIONS(BtnGet)

private:
    void refresh();
};

class SignInTwentyOneDay final : public Component, public MonthSignIn {
public:
    Ref<CellList> signItemList;
    Ref<Button> GetButton, DoubleButton;
    Ref<Text> btnText, btnDoubleText, todayTitle;
    Ref<Object> WatchAdBtn, signMax, redDot;
    Ref<ItemCell> today; // or the next, once it was claimed
    FIELDS(signItemList, GetButton, DoubleButton, btnText, btnDoubleText, todayTitle, WatchAdBtn, signMax,
           redDot, today)

    void shown() override;
    void hidden() override;
    void BtnOfGetAward() { claim(); }
    void BtnOfWatchAd();
    void GetDouble();
    OPERATIONS(BtnOfGetAward, BtnOfWatchAd, GetDouble)

private:
    void refresh();
};

// Both pages in a window of their own, which the main menu opens.
class SignInAwardManager final : public BasePanel<SignInAwardManager> {
public:
    Ref<Tabs> tabs;
    FIELDS(tabs)

    void _OnEnable() override;
    void SetRedPoint() override;
    void BtnOfSwapPanel(int id); // 0: the month, 1: the seven days
    OPERATIONS(BtnOfSwapPanel)
};

// The seven days as older versions had them, with a count of their own on the device. Nothing in the game
// opens this window, or the gifts would come twice.
class SignInSevenDayManager final : public BasePanel<SignInSevenDayManager> {
public:
    Ref<CellList> DayInfo;
    Ref<Text> headline;
    Ref<Object> GetButton;
    FIELDS(DayInfo, headline, GetButton)

    void _OnEnable() override;
    void BtnGet();
    OPERATIONS(BtnGet)

private:
    static int claimedDays();
    static bool isOpen();
};
