/*
 * Drives the window that pages through the VIP levels, the small windows that sell the diamonds
 * for a level, and the prompt before a reward. In the privilege window a page change goes through
 * turnTo, which fixes the level and lets RefreshUI redraw the page, ending with RefreshButton.
 * Taking or buying a pack passes mayTake first and ends in showTaken, which redraws just the
 * buttons. The member vipLevel is the page on view; the player's own level is asked of VipTowerSys
 * each time it is needed.
 */
#include "ui/offers/vip_windows.h"
#include "data/tables/table_text.h"
#include "economy/offers/offers.h"
#include "economy/purchases/pay_manager.h"
#include "engine/core/time.h"
#include "engine/text/amounts.h"
#include "engine/text/delimited.h"
#include "engine/ui/gold_button.h"
#include "engine/ui/layout.h"
#include "framework/battle/game_manager.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "framework/notice/tips_window.h"
#include "inventory/goods_look.h"
#include "inventory/grants/gains.h"
#include "ui/kit/kit.h"
#include "ui/main_menu/main_panel_manager.h"
#include "ui/offers/offer_card.h"

COMPONENT(VipProgress)
WINDOW(VipPrivilegeShow, VipPrivilegeShow_Window)
WINDOW(VipTowPanel, VipTwo_Window)
WINDOW(VipThreePanel, VipThree_Window)
WINDOW(VIP2TipWindow, VIP2Tip_Window)

void VipProgress::showWayTo(int level)
{
    const VipInfo &now = VipTowerSys::GetCurrentVipInfo();
    const int own = VipTowerSys::VipLevel(), paid = VipTowerSys::TotalPay();
    currLevelTxt->set(own == 0 ? "VIP0" : now.vipName);
    upgradeTipTxt->setVisible(level <= VipTowerSys::MAX_VIP_LEVEL);
    // A level already reached, or a player at the top, gets a full bar and leaves here. Below this
    // point the goal lies above the player's own level, so the divisor of the bar is positive as
    // long as the totals rise with the level.
    if (level <= own || own == VipTowerSys::MAX_VIP_LEVEL) {
        upgradeTipTxt->set(text("pvp_114"));
        return vipExpSlider->showPart(1);
    }
    const VipInfo &goal = VipTowerSys::GetVipInfo(level);
    upgradeTipTxt->set(
        formatted("{2}<color=#FBF961>{0}</color>{4}{3}<color=#FBF961>{1}</color>",
                  {goal.totalMoney - paid, goal.vipName, text("pvp_108"), text("pvp_109"), text("pvp_300")}));
    // The bar starts at the total of the player's present level, not at zero. With 100 for that
    // level, 300 for the goal and 150 paid, the text asks for 150 more and the bar stands at 50 /
    // 200, a quarter.
    vipExpSlider->showPart(float(paid - now.totalMoney) / float(goal.totalMoney - now.totalMoney));
}

// --- Privileges

void VipPrivilegeShow::_OnEnable()
{
    // A wanted page counts for one opening: reading it puts -1 back, and the next opening falls to
    // the player's own level.
    const int wanted = std::exchange(defaultLevel, -1);
    turnTo(wanted != -1 ? wanted : VipTowerSys::VipLevel());
    whileShown(PayManager::delivered, [this] { RefreshUI(); }); // the store may answer late
}

void VipPrivilegeShow::turnTo(int level)
{
    // There is no page 0, so a player without VIP lands on page 1. The arrow buttons add or
    // subtract one without a check of their own and rely on this clamp.
    vipLevel = std::clamp(level, 1, VipTowerSys::MAX_VIP_LEVEL);
    RefreshUI();
}

// By a word of its key.
static const char *pictureOf(std::string_view perk)
{
    // The word may stand anywhere in the key, and the first match in this order wins: a key with
    // both "arena" and "tower" in it gets the swords. A key with none of the words gets the star.
    static constexpr std::pair<std::string_view, const char *> pictures[] = {
        {"stamina", "bolt"},  {"growth", "book"},   {"exchange", "coins"},   {"tea", "teapot"},
        {"redraw", "spool"},  {"arena", "swords"},  {"tower", "lighthouse"}, {"chase", "airship"},
        {"watch", "lantern"}, {"4283", "joystick"}, {"4284", "broom"}};
    const auto found = std::ranges::find_if(
        pictures, [=](const auto &picture) { return perk.find(picture.first) != perk.npos; });
    return found == std::end(pictures) ? "mark-star" : found->second;
}

// The keys come as one string, a key to a line. The picture is chosen by the key itself, the words
// by looking the key up.
static void showPerks(CellList &lines, const std::string &keys)
{
    std::vector<std::string> perks = split(keys, "\n");
    // Blank entries, such as one after a trailing line break, would take a cell and count towards
    // the rows.
    std::erase(perks, "");
    // Two stand side by side, and fill the page.
    const size_t rows = std::max<size_t>(1, (perks.size() + 1) / 2);
    // Cells shrink as rows are added, within limits: 5 perks make 3 rows and 240 / 3 - 8 = 72,
    // held to 70; 8 perks make 4 rows of 52; 10 perks make 5 rows, where 40 is raised to 46.
    lines.object().getBelow<GridLayout>(true)->cellSize.y = std::clamp(240.f / float(rows) - 8, 46.f, 70.f);
    lines.fill<Object>(perks, [](Object &line, const std::string &key) {
        line.find("Sign")->get<Image>()->setSprite(pictureOf(key));
        line.find("Perk")->get<Text>()->set(tableText(key));
    });
}

// Struck through, by a mark behind each character: the player pays less.
static std::string struck(const std::string &words)
{
    constexpr const char *stroke = "\u0336";
    std::string struck;
    for (const char byte : words) {
        // In UTF-8 the bytes after the first of a character have the form 10xxxxxx. A stroke
        // between them would tear the character apart.
        const bool beginsCharacter = (byte & 0xC0) != 0x80;
        // The stroke is added when the next character begins, so it lands behind the one before;
        // the return adds the stroke for the last. "5é" becomes 5, stroke, both bytes of é,
        // stroke.
        if (beginsCharacter && !struck.empty())
            struck += stroke;
        struck += byte;
    }
    return struck + stroke;
}

static std::string worthOfPack(int diamonds)
{
    return struck(text("pvp_117") + " " + toText(diamonds) + " " + text("home_71"));
}

// A finer one every three levels.
static const char *crownOf(int level)
{
    constexpr const char *crowns[] = {"vip_Copper", "vip_Silver", "crown", "vip_Ruby"};
    // Levels 1 to 3 give index 0, 4 to 6 give 1, 10 to 12 give 3. The remainder keeps higher
    // levels inside the array: 13 starts again with copper.
    return crowns[size_t(level - 1) / 3 % std::size(crowns)];
}

void VipPrivilegeShow::RefreshUI()
{
    const VipInfo &page = VipTowerSys::GetVipInfo(vipLevel);
    progress->showWayTo(vipLevel);
    crown->setSprite(crownOf(vipLevel));
    crownLevel->set(toText(vipLevel));
    privilegeNameTxt->set(page.vipName + text("pvp_115"));
    showPerks(*newPrivilegeTxt, page.describNew);
    showPerks(*oldPrivilegeTxt, page.describOld);
    // The second tab is offered only if the level has such perks. Choosing the first afterwards
    // keeps a page turn from staying on a tab that the new page lacks.
    perkTabs->setOffered(1, !page.describOld.empty());
    perkTabs->choose(0);

    freeAwardNameTxt->set(page.vipName + text("pvp_116"));
    freeAwardValueTxt->set(worthOfPack(page.awardValue));
    freeAward->showGoods(IsGotFreeAward(vipLevel) ? goodsOf(page.freeAwardList)
                                                  : goodsToCome(page.freeAwardList));

    privilegeGiftNameTxt->set(page.vipName + text("pvp_118"));
    privilegeGiftVlaueTxt->set(worthOfPack(page.giftValue));
    // The table holds tenths: 8 is shown as 80%. Text that is no number is shown as 0%.
    privilegeDiscountTxt->set(
        formatted("{0}: {1}%", {text("pvp_119"), toFloat(page.giftDiscount).value_or(0) * 10}));
    privilegeGift->showGoods(goodsOf(page.vipGiftList));
    if (VipTowerSys::VipLevel() >= vipLevel)
        privilegeGiftPriceTxt->show(Currencies::Diamond, page.giftPrice);
    else // enough diamonds would make the locked button look ready
        privilegeGiftPriceTxt->showWords(toText(page.giftPrice), GoodsLook::of(Currencies::Diamond).icon);
    RefreshButton();
}

void VipPrivilegeShow::RefreshButton()
{
    const bool isReached = VipTowerSys::VipLevel() >= vipLevel;
    freeAwardButton->setActive(!IsGotFreeAward(vipLevel));
    yetGotFreeAward->setActive(IsGotFreeAward(vipLevel));
    freeGetRedPoint->setActive(isReached);
    buyGiftButton->setActive(!IsBuyPrivilegeGift(vipLevel));
    yetBuyGift->setActive(IsBuyPrivilegeGift(vipLevel));
    const std::string &level = VipTowerSys::GetVipInfo(vipLevel).vipName;
    freeAwardButton->find("Caption")->get<Text>()->set(isReached ? text("kit_collect")
                                                                 : text("offers_reach_vip", level));
    for (const Ref<Object> &button : {freeAwardButton, buyGiftButton})
        button->find("Lock")->setActive(!isReached);
    setMeans(*freeAwardButton, GoldButton::Free);
    setReady(*freeAwardButton, isReached);
    setReady(*buyGiftButton, isReached);
    toLastLevelButton->setActive(vipLevel > 1);
    toNextLevelButton->setActive(vipLevel < VipTowerSys::MAX_VIP_LEVEL);
    // One purchase can bring several levels, each with its gift.
    toLastLevelButton->find("Dot")->setActive(freePackWaits(1, vipLevel - 1));
    // Each dot speaks for the whole range on its side, not just the neighbouring page. At either
    // end the range is empty, as 1 to 0 on the first page, and the arrow is hidden anyway.
    toNextLevelButton->find("Dot")->setActive(freePackWaits(vipLevel + 1, VipTowerSys::MAX_VIP_LEVEL));
}

// Asked before a pack is given or sold. A refusal tells the player the reason, with other words
// for someone who has no VIP level yet.
bool VipPrivilegeShow::mayTake() const
{
    const int own = VipTowerSys::VipLevel();
    if (own < vipLevel)
        TipsWindow::Instance().CreatTips(own < 1 ? text("pvp_113") : text("offers_needs_vip", vipLevel));
    return own >= vipLevel;
}

void VipPrivilegeShow::BtnOfFreeGet()
{
    if (mayTake())
        showTaken(takeFreePack(vipLevel));
}

void VipPrivilegeShow::BtnOfBuyGift()
{
    if (!mayTake())
        return;
    const VipInfo &page = VipTowerSys::GetVipInfo(vipLevel);
    const std::string question =
        formatted("{2}{0} {3}{4}{1}{5}", {page.giftPrice, page.vipName, text("pvp_120"), text("home_71"),
                                          text("pvp_121"), text("pvp_122")});
    // The level is copied when the question is asked, so the answer buys the pack that was named
    // in it, whatever page is on view by then.
    TipsWindow::Instance().CreatPopWindow(question,
                                          answer([this, level = vipLevel] { showTaken(buyPack(level)); }));
}

void VipPrivilegeShow::showTaken(const std::optional<Taken> &taken)
{
    // Nothing was taken, so neither buttons nor red points have changed.
    if (!taken)
        return;
    RefreshButton();
    MainPanelManager::UpdateRedPoint();
    // The heroes are copied, because the result passed in is a temporary that is gone when this
    // callback runs. Of several heroes the first is presented, after this window has closed.
    GainedGoods::SetGetWindowUI(taken->goods, answer([this, heroes = taken->heroes] {
                                    if (heroes.empty())
                                        return;
                                    HidePanelSelf();
                                    presentHeroes({heroes.front()}, PanelName::KavRoMainPanel);
                                }));
}

void VipPrivilegeShow::BtnOfCharge()
{
    MDebug::Log("充值按钮");
    HidePanelSelf();
    ShowPanel(PanelName::ChargePanel_Window);
}

void VipPrivilegeShow::BtnOfTestVip()
{
    if (HubState::AllowTestButton)
        VipTowerSys::VipUpgrade(-1);
}

// --- Offers

void VipUnlockOffer::show(OfferCard &card, const Terms &terms)
{
    // The offer is found by its number of diamonds, here and in sell, so the count in the terms
    // has to match an offer on sale.
    const Offer &offer = Offers::of(Currencies::Diamond, terms.buyDiamondCount);
    card.show(offer);
    // What is paid for is written, and the gift that the level brings lies below.
    const auto words = card.object().find("Words");
    words->find("Bought")->setActive(true);
    words->find("Bought/Diamonds")
        ->get<Text>()
        ->set(amountText(terms.buyDiamondCount) + " " + GoodsLook::of(Currencies::Diamond).name);
    const auto gift = VipPacks::goodsToCome(VipTowerSys::GetVipInfo(terms.vipLevel).freeAwardList);
    card.showGoods(gift);
    words->find("Gifts/Extra")->setActive(!gift.empty());
    words->find("Gifts/Extra")->get<Text>()->set(text("offers_level_gift", terms.vipLevel));
    // Judged by the level reached and not by a record of this purchase: a player who got there by
    // other payments sees the card as sold too.
    card.setSold(VipTowerSys::VipLevel() >= terms.vipLevel);
}

void VipUnlockOffer::sell(Panel &window, const Terms &terms)
{
    // The thanks are copied into the first callback, which needs neither the window nor the terms;
    // the second one does use the window.
    sellOffer(Offers::of(Currencies::Diamond, terms.buyDiamondCount),
              window.answer([thanks = terms.thanks](const OfferReceipt &) { toast(thanks); },
                            [&window](const OfferReceipt &) { window.HidePanelSelf(); }));
}

void VIP2TipWindow::_OnEnable()
{
    gift->showGoods(VipPacks::goodsToCome(VipTowerSys::GetVipInfo(2).freeAwardList));
}

void VIP2TipWindow::BtnOfGet()
{
    HidePanelSelf();
    // The action is emptied before it runs, so it runs once, and one that calls OnShow again does
    // not have its successor wiped out. With no action set, the window just closes.
    if (const auto get = std::exchange(action, nullptr))
        get();
}

// The stored action is not run on this way; it stays for a later BtnOfGet unless OnShow replaces
// it.
void VIP2TipWindow::BtnOfToVIP()
{
    HidePanelSelf();
    ShowPanel(PanelName::VipPrivilegeShow_Window);
}
