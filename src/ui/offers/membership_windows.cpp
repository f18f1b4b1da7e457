#include "ui/offers/membership_windows.h"
#include "data/save/m_player_prefs.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "sdk/bridge/common_api.h"
#include "sdk/domestic/l_qorvane.h"
#include "ui/kit/kit.h"
#include "ui/main_menu/main_panel_manager.h"

WINDOW(MembersGift, MembersGift_Window)
WINDOW(IOSLegendMemberGift, IOSLegendMemberGift_Window)
WINDOW(SubscribeGift_Window, SubscribeGift_Window)
WINDOW(SubscribeGiftBanner_Window, SubscribeGiftBanner_Window)

void IOSLegendMemberGift::_OnEnable()
{
    MembershipWindow::_OnEnable();
    const bool isWelcomed = Offers::of(StoreMembership::legend.payItem).goodsNow().empty();
    card->note(isWelcomed ? "offers_legends_again" : "offers_legends_about");
}

void IOSLegendMemberGift::DeleteKey()
{
    if (!HubState::AllowTestButton)
        return;
    StoreMembership::legend.ClearBuyMonthCard();
    MPlayerPrefs::DeleteKey(StoreMembership::FIRST_BUY_LENGED_GIFT);
    refresh();
}

static void showSubscription(OfferCard &card)
{
    constexpr int linnet = 5053; // whose fragments it brings
    card.show(Offers::of(SubscribeGiftManager::payItem));
    card.showHeroes({linnet});
    card.showGoods(SubscribeGiftManager::daily);
    card.Price->set(text("offers_a_month", Offers::of(SubscribeGiftManager::payItem).price()));
}

void SubscribeGift_Window::_OnEnable()
{
    showSubscription(*card);
    const std::string &channel = LQorvane::Instance()->chanelId;
    IosText->setActive(channel == "8000000" || channel == "5123478" || channel == "8000003");
    whileShown(TimeDataManager::newDay, [this] { RefreshUI(); });
    RefreshUI();
}

void SubscribeGift_Window::_OnDisable()
{
    MainPanelManager::RefreshSubGiftBtn();
}

void SubscribeGift_Window::RefreshUI()
{
    card->setState(OfferCard::Asking);
    const bool isWelcomed = Offers::of(SubscribeGiftManager::payItem).goodsNow().empty();
    card->note(isWelcomed ? "offers_letter_again" : "offers_letter_about");
    SubscribeGiftManager::askWhetherItRuns(answer([this](bool runs) {
        card->setState(OfferCard::ofDailyGift(runs, SubscribeGiftManager::isClaimedToday()));
        if (runs)
            SubscribeGiftManager::welcomeOnce();
    }));
}

void SubscribeGift_Window::BtnofBuy()
{
    const auto askAgain = answer([this](const auto &...) { RefreshUI(); });
    sellOffer(Offers::of(SubscribeGiftManager::payItem), askAgain, askAgain);
}

void SubscribeGift_Window::BtnofReceived()
{
    card->setState(OfferCard::Claimed);
    SubscribeGiftManager::claim();
}

void SubscribeGift_Window::BtnOfProtocol1()
{
    MDebug::Log("1");
    UserJumpAPI::jumpUserServerPage();
}

void SubscribeGift_Window::BtnOfProtocol2()
{
    MDebug::Log("2");
    UserJumpAPI::jumpUserprivacyPage();
}

// --- Its banner

void SubscribeGiftBanner_Window::_OnEnable()
{
    showSubscription(*card);
    monthly->set(card->Price->text());
    card->Price->set(text("offers_have_a_look"));
}

void SubscribeGiftBanner_Window::BtnOfOpenSevenDay()
{
    HidePanelSelf();
    ShowPanel(PanelName::SubscribeGift_Window);
}

void SubscribeGiftBanner_Window::Close()
{
    HidePanelSelf();
    passOn();
}
