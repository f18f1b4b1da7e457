// The pages that are named after a holiday, and those of the welfare centre that reward time.
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/shops.h"
#include "engine/text/amounts.h"
#include "features/events/event_odds.h"
#include "features/events/event_offers.h"
#include "features/events/holidays.h"
#include "features/events/timed_gifts.h"
#include "framework/core/m_debug.h"
#include "framework/text/times.h"
#include "inventory/goods_look.h"
#include "inventory/heroes/skins.h"
#include "inventory/pay.h"
#include "shell/hub/displays.h"
#include "ui/events/event_kit.h"
#include "ui/kit/kit.h"
#include "ui/kit/road.h"
#include "windows/page_jumps.h"
#include <array>

// The exchange of wish tokens.
class TokenPage : public EventPage, public WishTokens {
public:
    Ref<CellList> cards;
    Ref<Cost> totalCoins;
    Ref<Object> wishButton;
    Ref<Countdown> remainTtimeText;
    COMMON_FIELDS(awardId, awardNum, consumeNum, cards, totalCoins, wishButton, remainTtimeText)

    void RefreshUI() { events::onChange(); }
    COMMON_OPERATIONS(RefreshUI)

protected:
    void showWish(DateTime next, bool isOpen = true)
    {
        wishButton->setActive(isOpen && events::now() >= next);
        countDown(*remainTtimeText, next, isOpen && events::now() < next);
    }
    void refresh() override
    {
        totalCoins->showOwned(token);
        int best = -1; // the dearest that the player can pay, once there is no wish to make
        for (size_t row = 0; row < consumeNum.size() && !wishButton->isActive(); ++row)
            if (canPay({{token, consumeNum[row]}}))
                best = int(row);
        cards->fill<EventCard>(awardId, [this, best](EventCard &card, int id, int row) {
            card.show(GoodsLook::of(id).name, {{id, awardNum.at(size_t(row))}});
            card.showPrice(token, consumeNum.at(size_t(row)), row == best);
        });
    }
};

class NewYearWishManager final : public TokenPage {
public:
    void shown() override
    {
        EventPage::shown();
        SendPageJumpManager::SendPageJump(pageName);
    }
    void BtnOfWish()
    {
        if (wish())
            SendPageJumpManager::SendButtonLog(pageName, "许愿按钮");
    }
    void BtnOfExchange(int row)
    {
        if (exchange(row))
            SendPageJumpManager::SendButtonLog(pageName, "领取许愿奖励按钮" + toText(row + 1));
    }
    void BtnOfAddSock()
    {
        if (!mayTest())
            return;
        events::grant({{token, 10}}, OUTPUTTYPE::不发送);
        MDebug::Log("成功！");
    }
    void TestOpenWish() { mayTest() ? setLastWish(events::now() - pause) : void(); }
    OPERATIONS(BtnOfWish, BtnOfExchange, BtnOfAddSock, TestOpenWish)

private:
    static constexpr const char *pageName = "节日许愿";

    void refresh() override
    {
        showWish(nextWish());
        TokenPage::refresh();
    }
};
COMPONENT(NewYearWishManager)

// Once its time for wishing is over, it only takes the tokens that are left.
class ChristmasActivity final : public TokenPage {
public:
    Ref<Text> exchangeTip;
    FIELDS(exchangeTip)

    void BtnOfWish() { ChristmasWish::wish(); }
    void BtnOfExchange(int row) { exchange(row); }
    OPERATIONS(BtnOfWish, BtnOfExchange)

private:
    void refresh() override
    {
        showWish(ChristmasWish::nextWish(), ChristmasWish::isOpen());
        TokenPage::refresh();
        const DateTime last = ChristmasWish::closeTime;
        exchangeTip->set(ChristmasWish::isOpen()
                             ? text("events_about_tokens")
                             : text("events_about_last", last.month(), last.day(), dayText(last)));
    }
};
COMPONENT(ChristmasActivity)

class NewYearDiamondReturnManager final : public EventPage, public DiamondReturn {
public:
    Ref<CellList> cards;
    Ref<Text> RewardTxt, ReciveStatusTxt;
    Ref<Object> Claim, Spend, Others;
    FIELDS(cards, RewardTxt, ReciveStatusTxt, Claim, Spend, Others)

    void BtnOfGetReward() { claim(); }
    OPERATIONS(BtnOfGetReward)

private:
    void refresh() override
    {
        cards->fill<EventCard>(ReadData(), [this](EventCard &card, int spent, int day) {
            card.show(text("events_day", day + 1), {{Currencies::Diamond, 0}});
            card.showWaiting("");
            card.heading->setColor(day + 1 == loginDays() ? Theme::Gold : Theme::Text);
            ItemCell &share = card.wares->cell<ItemCell>(0);
            if (day >= loginDays()) // still to come
                return share.showEmpty(GoodsLook::of(Currencies::Diamond).icon);
            share.count->set(toText(shareOf(spent))); // 0 is shown, too
        });
        cards->get<Road>()->reach(float(loginDays()) / float(days));
        MDebug::Log("LoginDay:" + toText(loginDays()));
        const bool isMissed = !isDue() && !isInReach();
        RewardTxt->set(text("events_comes_back", amountText(total())));
        RewardTxt->setFontSize(total() ? 40 : 26);
        const bool isWaiting = isDue() && !isClaimed();
        Claim->setActive(isWaiting);
        Spend->setActive(!isDue() && isInReach());
        Others->setActive(isMissed);
        ReciveStatusTxt->object().setActive(!isWaiting);
        ReciveStatusTxt->set(isDue()       ? text("events_claimed")
                             : isInReach() ? text("events_back_on", days + 1)
                                           : text("events_back_missed", days + 1));
    }
};
COMPONENT(NewYearDiamondReturnManager)

class NewYearLuckyBagManager final : public EventPage, public LuckyBags {
public:
    Ref<Cost> CurrentTxt, tokenPrice;
    Ref<EventCard> normalBag, specialBag;
    FIELDS(CurrentTxt, tokenPrice, normalBag, specialBag)

    void BtnOfNormalOpen() { open(normal); }
    void BtnOfSpecialOpen() { open(special); }
    void BtnGetExtralBless() { sellOffer(EventOffers::blessTokens()); }
    void BtnOfShowProbability() { showProbability(EventOdds::Bags); }
    void BtnOfAddBless() { mayTest() ? events::grant({{token, 100}}, OUTPUTTYPE::不发送) : void(); }
    void BtnOfClearData() { mayTest() ? (MPlayerPrefs::DeleteKey(First_Open_Special), ClearData()) : void(); }
    OPERATIONS(BtnOfNormalOpen, BtnOfSpecialOpen, BtnGetExtralBless, BtnOfShowProbability, BtnOfAddBless,
               BtnOfClearData)

private:
    void refresh() override
    {
        showBag(*normalBag, normal);
        showBag(*specialBag, special);
        CurrentTxt->showOwned(token);
        tokenPrice->showWords(EventOffers::blessTokens().price());
    }
    static void showBag(EventCard &card, const Kind &kind)
    {
        const GiftData &bag = *DataManager::GiftBags.at(kind.gift);
        card.show(GoodsLook::of(kind.gift).name, {{kind.gift, 0}},
                  text("vmpr_164") + toText(leftToday(kind)));
        card.showPrice(token, kind.price);
        // Whatever comes out, it is as many as the first pool names.
        card.object()
            .find("Middle/finest")
            ->get<CellList>()
            ->fill<ItemCell>(finestOf(OddsTable::of(bag)),
                             [&](ItemCell &cell, int prize) { cell.show(prize, bag.GoodLv_1.at(0)); });
    }
};
COMPONENT(NewYearLuckyBagManager)

// One of the skins is seen on its hero: a tap on another shows that.
class SummerActivity_HalfSkinPurchase final : public EventPage, public HalfPriceSkins {
public:
    Ref<CellList> SkinUI;
    Ref<ModelStand> Host;
    Ref<Text> wearer;
    FIELDS(SkinUI, Host, wearer)

    void shown() override
    {
        EventPage::shown();
        SendPageJumpManager::SendPageJump("皮肤半价");
    }
    void BuySkin(int place) { buy(place); }
    void TryOn(Object *pressed) // its own number is that within its card
    {
        for (int place = 0; place < SkinUI->count(); ++place)
            if (pressed->isBelow(SkinUI->cell<Object>(place)))
                worn = place;
        refresh();
    }
    void ClearData()
    {
        if (!mayTest())
            return;
        events::Festivals::summerSkins() = {};
        events::Festivals::SaveData();
    }
    OPERATIONS(BuySkin, TryOn, ClearData)

private:
    int worn = 1;

    void refresh() override
    {
        const auto seen = HeroSkins::FindSkin(DiscountSkinID[worn]);
        Host->show(HubDisplays::GetRoleModel(seen->RoleModel));
        wearer->set(seen->LRoleName());
        SkinUI->fill<EventCard>(DiscountSkinID, [this](EventCard &card, int skin, int place) {
            card.show(HeroSkins::FindSkin(skin)->LBackIcon(), {{skin, 0}});
            card.wares->cell<ItemCell>(0).setChosen(place == worn);
            card.object().find("Middle/Before")->get<Text>()->set(toText(SkinPrice[place] * 2));
            if (HasSkinIsBuy(skin) || isOwned(skin))
                card.showDone(text(HasSkinIsBuy(skin) ? "offers_bought" : "events_owned"));
            else
                card.showPrice(Currencies::Diamond, SkinPrice[place], place == worn);
        });
    }
};
COMPONENT(SummerActivity_HalfSkinPurchase)

class NewYearActivity final : public EventPage, public SpendingReturn {
public:
    Ref<EventCard> refund;
    FIELDS(refund)

    void BtnOfGet() { claim(); }
    OPERATIONS(BtnOfGet)

private:
    void refresh() override
    {
        const std::string total = toText(ConsumeDiamond());
        refund->show(std::string(5 - std::min<size_t>(total.size(), 5), '0') + total,
                     {{Currencies::Diamond, 0}},
                     text("events_opens_on", endTime.month(), endTime.day(), dayText(endTime)));
        refund->showClaim(events::now() > endTime, IsGet(), text("events_too_early"));
    }
};
COMPONENT(NewYearActivity)

// --- In the welfare centre

class NewOnlineAwardManager final : public EventPage, public OnlineAward {
public:
    Ref<CellList> AllAward;
    Ref<Object> OverTip;
    FIELDS(GoodsID, GoodsNum, AllAward, OverTip)

    void shown() override
    {
        EventPage::shown();
        SendPageJumpManager::SendPageJump("在线有礼");
    }
    void frame() override
    {
        if (const int left = CanShowRedpoint() ? -1 : int(secondsLeft());
            std::exchange(shownLeft, left) != left)
            left < 0 ? events::onChange() : refresh();
    }
    void BtnOfGetAward(int ID) { claim(ID); }
    OPERATIONS(BtnOfGetAward)

private:
    static std::string CountDown(int time) { return TimeDataManager::CountDown(time).substr(3); } // "10:00"

    void refresh() override
    {
        int ahead = std::max(0, int(secondsLeft())); // of the one after
        AllAward->fill<EventCard>(GoodsTime, [&](EventCard &card, int minutes, int tier) {
            ahead += tier > nextTier() ? minutes * 60 : 0;
            card.show(text("events_minutes", minutes), {giftOf(tier)});
            card.showClaim(tier == nextTier() && CanShowRedpoint(), tier < nextTier(),
                           tier == nextTier() ? CountDown(std::max(0, int(secondsLeft())))
                                              : text("qy_welfare_19", (ahead + 59) / 60));
            card.waiting->setColor(tier == nextTier() ? Theme::Gold : Theme::Text);
        });
        if (nextTier() < tiers) {
            const float waited = 1 - std::max(0.f, float(secondsLeft())) / float(GoodsTime[nextTier()] * 60);
            AllAward->get<Road>()->reach((float(nextTier()) + waited) / float(tiers));
        }
        OverTip->setActive(nextTier() == tiers);
    }

    int shownLeft = 0;
};
COMPONENT(NewOnlineAwardManager)

class DayWelfareManager final : public EventPage, public DayWelfare {
public:
    Ref<EventCard> noonCard, nightCard;
    FIELDS(noonCard, nightCard)

    void shown() override
    {
        EventPage::shown();
        SendPageJumpManager::SendPageJump("每日福利");
    }
    void frame() override // the hour may strike while the player waits for it
    {
        // A sleep may lead from one meal to the other, which leaves the dot as it was.
        const std::array now = {int(CanShowRedpoint()), int(IsRightTime(true)), int(IsRightTime(false))};
        if (std::exchange(seen, now) != now)
            events::onChange();
    }
    void BtnOfGetWelfare(bool noon) { claim(noon); }
    OPERATIONS(BtnOfGetWelfare)

private:
    void refresh() override
    {
        for (const bool noon : {true, false}) {
            EventCard &card = noon ? *noonCard : *nightCard;
            const Meal meal = mealOf(noon);
            card.show(toText(meal.from) + ":00 – " + toText(meal.until) + ":00", {meal.gift});
            if (isClaimed(noon))
                card.showDone(text("qy_welfare_28"));
            else if (isDue(noon))
                card.showAction(text("qy_welfare_25"));
            else
                card.showWaiting(text(IsRightTime(noon) == 活动已结束 ? "qy_welfare_26" : "qy_welfare_27"));
        }
    }

    std::array<int, 3> seen{};
};
COMPONENT(DayWelfareManager)
