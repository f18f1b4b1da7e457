// What the cover offers of the publisher's services.
#include "data/save/m_player_prefs.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/ui/input_field.h"
#include "framework/core/m_debug.h"
#include "framework/widgets/audio_manager.h"
#include "inventory/grants/gains.h"
#include "inventory/grants/grants.h"
#include "sdk/common/server_params.h"
#include "sdk/common/voza_control.h"
#include "sdk/domestic/l_qorvane.h"
#include "sdk/overseas/tvxsdk.h"
#include "sdk/pay/l_payment.h"
#include "sdk/pay/voza_manager.h"
#include "shell/hub/services.h"
#include "ui/cover/cover_manager.h"
#include "ui/kit/kit.h"

// The platform is asked for afresh on each call and not kept here, so the methods below use
// whatever VOZAControl holds at that moment.
static IPay &payPlatform()
{
    return VOZAControl::getPay();
}

// --- The account

std::string CoverManager::UID()
{
    const std::string id = TVXSDK::getUid();
    MDebug::Log("UID >>> :" + id);
    return id;
}

// The two login buttons may be missing from the layout and are checked first; cdkeyObj and
// BtnMoreGame are used unchecked and have to be bound.
void CoverManager::InitBtn()
{
    cdkeyObj->setActive(true);
    if (btnQHLogin)
        btnQHLogin->setActive(LBaseData::gameChannel == LGameChannel::奇虎360);
    if (btnMomoLogin)
        btnMomoLogin->setActive(LBaseData::gameChannel == LGameChannel::陌陌包);
    IsShowMoreButton();
}

void CoverManager::IsShowMoreButton()
{
    BtnMoreGame->setActive(payPlatform().HaveMoreGame());
}

void CoverManager::LoginGame()
{
    VOZAManager::Instance()->sdkInstance->Login();
    if (LBaseData::gameChannel == LGameChannel::奇虎360 && btnQHLogin)
        LQorvane::OnChannelLoginListener.listen(*this, [this](bool) { btnQHLogin->setActive(false); });
}

// --- Gift codes

void CoverManager::ShowCDKeyWindow(bool Open)
{
    CDKeyWindow->setActive(Open);
}

// One code is under way at a time: isSendCDKeyData turns further presses away until AnalysisCDKey
// ends the wait. Developer codes are dealt with before that flag is raised, because no answer
// would come to lower it.
void CoverManager::GetCDKey()
{
    if (isSendCDKeyData)
        return;
    const std::string CDkey = inputCDKey->text();
    LQorvane &sdk = *LQorvane::Instance();
    if (developerCodes.takes(CDkey, sdk.getChannelID(), sdk.UID()))
        return developerCodes.UsePrivateCDKey(CDkey);
    isSendCDKeyData.begin();
    const auto isTold = std::make_shared<bool>(false);
    // Both the server's answer and the timer below end here, and they share isTold through the
    // pointer because each holds its own copy of the lambda. If the timer comes first, it reports
    // a failure with empty Data; an answer with Data that follows is still shown, while an empty
    // one is dropped. The Ref is tested because the cover may be gone by then.
    const auto tell = [isTold, self = Ref(*this)](bool isSuccess, const std::string &Data) {
        const bool isLate = std::exchange(*isTold, true);
        if (self && !(isLate && Data.empty())) // that it got lost has been said
            self->AnalysisCDKey(isSuccess, Data);
    };
    sdk.GetCDKeyData(CDkey, tell);
    Loop::postAfter(AwaitedAnswer::patience, [=] {
        if (*isTold)
            return;
        Log::warning("gift codes: the server keeps silent");
        tell(false, ""); // a late answer still brings the goods, and tells of them
    });
}

// Empty Data means that no answer came (kqe_308), and a failure with Data is a refusal (kqe_309).
// In both cases the window and the typed code stay, so the player can correct it or try again;
// only success clears the field and closes the window.
void CoverManager::AnalysisCDKey(bool isSuccess, const std::string &Data)
{
    isSendCDKeyData.end();
    MDebug::Log(Data);
    if (!isSuccess) {
        const char *why = Data.empty() ? "kqe_308" : "kqe_309";
        inputCDKey->complain(text(why));
        return toast(why);
    }
    HubServices::CreatTips(GiftCodes::summary(Data, GiftCodes::Desk::Cover));
    inputCDKey->set("");
    ShowCDKeyWindow(false);
}

// --- Pages

void CoverManager::OpenKefu()
{
    LQorvane::Instance()->OpenKefu();
}

void CoverManager::OpenActivityPage()
{
    // The page reports only that it did not open, so the network state picks the message.
    if (!LQorvane::Instance()->ShowActivityPage(false))
        toast(SdkHost::isOnline() ? "kqe_310" : "kqe_311");
}

void CoverManager::StartMoreGame()
{
    payPlatform().StartMoreGame();
}

void CoverManager::GetAbout()
{
    AboutText->set(payPlatform().GetAbout());
    AboutBox->setActive(true);
}

void CoverManager::GetHelp()
{
    HelpText->set(payPlatform().GetHelp());
    HelpBox->setActive(true);
}

void CoverManager::ShareFackBook()
{
    // The button is captured by itself instead of the cover, since the answer may come after the
    // window is gone. A failed share stores nothing and leaves the button for another try.
    const auto shared = [button = FaceBook](bool isShared) {
        if (!isShared)
            return toast("kqe_312");
        MPlayerPrefs::SetInt("FaceBookShare", 1);
        if (button)
            button->setActive(false);
    };
    if (HubServices::IsEditor())
        shared(true);
    TVXSDK::ShareFacebookDynmic(shared);
}

// --- The carriers' billing

void CoverManager::SetIsOpenMusic()
{
    const bool isOn = payPlatform().IsOpenMusic();
    AudioManager::Instance().SetMusic(isOn);
    AudioManager::Instance().SetSound(isOn);
}

// Without a network it is put off, but only once.
void CoverManager::InitOperator()
{
    // Both flags are static, so they outlast a cover and hold for the whole run. Offline, the
    // first call sets isOpen, hides the gift and returns; the second finds isOpen true and
    // initialises anyway. Online, the exchange is not reached, and the first call goes straight
    // through.
    static bool initOperator = false, isOpen = false;
    if (initOperator)
        return;
    if (!SdkHost::isOnline() && !std::exchange(isOpen, true))
        return LinkLineGift->setActive(false);
    payPlatform().InitOperator();
    MDebug::Log("运营商初始化成功");
    initOperator = true;
}

void CoverManager::SureGetOnlineGift()
{
    constexpr int gold = 100;
    // Hiding the offer before the grant makes it count once: a second press finds it inactive and
    // adds no further 100 gold.
    if (!LinkLineGift->isActive())
        return;
    LinkLineGift->setActive(false);
    Grants::AddAllData(Currencies::Gold, gold);
    GainedGoods::SetGetWindowUI(Currencies::Gold, gold);
    payPlatform().SetMobileNet(true);
    // The method is named by a string, so renaming InitOperator means changing this text and the
    // OPERATIONS list too.
    invoke("InitOperator", 3);
}

void CoverManager::CancelOnlineGift()
{
    LinkLineGift->setActive(false);
    // Goes to the platform directly, past the flags of the cover's own InitOperator, so it is not
    // put off when offline.
    payPlatform().InitOperator();
}
