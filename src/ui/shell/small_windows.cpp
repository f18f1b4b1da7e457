#include "ui/shell/small_windows.h"
#include "engine/store/preferences.h"
#include "engine/ui/input_field.h"
#include "framework/notice/tips_window.h"
#include "sdk/domestic/l_qorvane.h"
#include "sdk/overseas/tvxsdk.h"
#include "shell/cover/gift_codes.h"
#include "shell/main_menu/menu_gates.h"
#include "ui/kit/kit.h"

WINDOW(CueNotOFuntionManager, CueNotOpen_Window)
WINDOW(SignPebbleWindow, SignPebble_Window)
WINDOW(FiveStar, FiveStar_Window)

void CueNotOFuntionManager::_OnEnable()
{
    site->show(ShowID);
    ConditionText->set(text(Conditions.at(size_t(ShowID))));
    static constexpr int opening[] = {opensAbove::tower, opensAbove::airport, opensAbove::prison,
                                      opensAbove::guard, opensAbove::science, opensAbove::arena};
    const int needed = opening[ShowID], won = std::min(MenuGates::progress() - 1, needed);
    way->showPart(float(won) / float(needed), text("closed_way", needed - won));
}

void CueNotOFuntionManager::PlayOn()
{
    HidePanelSelf();
    MenuGates::jump(PanelName::TollgatePanel);
}

// --- Signing in at the store

void SignPebbleWindow::_OnEnable()
{
    const auto judge = [this](const std::string &code) {
        setReady(*redeem, !code.empty());
        if (!code.empty()) // who types one has come to the last step
            showSlide(int(slides.size()) - 1);
    };
    whileShown(inputField->changed, judge);
    judge(inputField->text());
}

void SignPebbleWindow::BtnOfSlider(bool right)
{
    const int count = int(slides.size());
    showSlide((slide + (right ? 1 : count - 1)) % count);
}

void SignPebbleWindow::showSlide(int index)
{
    slides[size_t(slide)]->setActive(false);
    slide = index;
    slides[size_t(slide)]->setActive(true);
}

void SignPebbleWindow::BtnOfUseCdKey()
{
    if (isSendCDKeyData)
        return;
    isSendCDKeyData.begin();
    LQorvane::Instance()->GetCDKeyData(inputField->text(),
                                       [self = Ref(*this)](bool isSuccess, const std::string &Data) {
                                           if (self)
                                               self->AnalysisCDKey(isSuccess, Data);
                                       });
}

void SignPebbleWindow::AnalysisCDKey(bool isSuccess, const std::string &Data)
{
    isSendCDKeyData.end();
    TipsWindow::Instance().CreatTips(isSuccess ? GiftCodes::summary(Data, GiftCodes::Desk::SignIn)
                                               : text("kqe_266"));
    if (!isSuccess)
        inputField->complain(text("kqe_266"));
}

// --- The rating

static constexpr const char *timesAskedToRate = "FaceBookGroupShareNum";
static constexpr int mostTimesAsked = 3;

bool RatingRecord::mayAskAgain()
{
    return preferences().getInt(timesAskedToRate) < mostTimesAsked;
}

void FiveStar::_OnEnable()
{
    preferences().setInt(timesAskedToRate, preferences().getInt(timesAskedToRate) + 1);
}

void FiveStar::OnButtonClickFiveStar()
{
    TVXSDK::jumpToRV();
    preferences().setInt(timesAskedToRate, mostTimesAsked);
}
