// The pages on which a festival gives or sells something for certain. Only their templates name them.
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/items.h"
#include "features/events/event_offers.h"
#include "features/events/festival_gifts.h"
#include "framework/notice/tips_window.h"
#include "inventory/gifts/gift_odds.h"
#include "inventory/goods_look.h"
#include "shell/hub/displays.h"
#include "ui/daily/task_row.h"
#include "ui/events/event_kit.h"
#include "ui/events/festival_center.h"
#include "ui/kit/kit.h"
#include "ui/kit/road.h"
#include "ui/offers/offer_card.h"
#include "windows/page_jumps.h"

using events::Festivals;

// Shows one card for each rebate tier. The rebate base supplies the totals and the claiming, this
// class only draws; a card's position is the tier number that BtnOfGetAward hands to claim.
class FestivalActivity_Charge final : public EventPage, public FestivalRebate {
public:
    Ref<CellList> cards;
    Ref<Text> slider;
    Ref<Image> sign; // of the festival
    FIELDS(cards, slider, sign)

    void BtnOfGetAward(int id) { claim(id); }
    OPERATIONS(BtnOfGetAward)

    void shown() override
    {
        EventPage::shown();
        // Set on showing and not in refresh, since it depends on the festival and not on what has
        // been paid.
        sign->setSprite(events::festivalLook().sign);
        SendPageJumpManager::SendPageJump(festivalCNName);
    }

private:
    void refresh() override
    {
        cards->fill<EventCard>(size_t(tierCount()), [this](EventCard &card, int tier) {
            const ActivityInvest &row = *EventTables::ActivityInvestDatas[size_t(tier)];
            card.show(text("plcq_5") + toText(row.Taget), daily::goodsOf(row.Award, row.Number));
            // The progress text puts the total before the target: 30 paid towards a tier of 100
            // reads "30 / 100".
            card.showClaim(isDue(tier), isGotAward(tier), toText(TotalPay()) + " / " + toText(row.Taget));
        });
        slider->set(text("events_points", TotalPay()));
        // The road measures the same total against the targets of all tiers, so it moves together
        // with the cards.
        cards->get<Road>()->reach(
            partOfSteps(EventTables::ActivityInvestDatas, &ActivityInvest::Taget, TotalPay()));
    }
};
COMPONENT(FestivalActivity_Charge)

class FestivalActivity_ConCharge final : public EventPage, public PayingDays {
public:
    Ref<CellList> conRechargeRewardItems;
    Ref<Text> rechargedTimeTip;
    FIELDS(conRechargeRewardItems, rechargedTimeTip)

    void BtnOfGetAward(int id) { claim(id); }
    OPERATIONS(BtnOfGetAward)

    void shown() override
    {
        EventPage::shown();
        SendPageJumpManager::SendPageJump("连续充值");
    }

private:
    void refresh() override
    {
        rechargedTimeTip->set(text("plcq_15") + toText(days()));
        conRechargeRewardItems->fill<EventCard>(size_t(tierCount()), [](EventCard &card, int tier) {
            const ActivityContinu &row = *EventTables::ActivityContinuDatas[size_t(tier)];
            card.show(text("events_day", row.Taget), {{row.Award, row.Number}});
            // A tier that can no longer be reached gets a waiting card with the reason instead of
            // a claim. Otherwise it is due from its own day count on: after 3 days, a tier of 3
            // can be claimed and one of 4 cannot yet.
            isInReach(tier) ? card.showClaim(days() >= row.Taget, isGetAward(tier), "")
                            : card.showWaiting(text("events_too_late"));
        });
        conRechargeRewardItems->get<Road>()->reach(
            partOfSteps(EventTables::ActivityContinuDatas, &ActivityContinu::Taget, days()));
    }
};
COMPONENT(FestivalActivity_ConCharge)

class SevenDayLoginPanel final : public EventPage, public SevenDayLoginManager {
public:
    Ref<CellList> normal, high;
    Ref<Cost> BuyButton;
    Ref<Text> note, promise;
    Ref<Object> offer;
    FIELDS(normal, high, BuyButton, note, promise, offer)

    void OnNomaleBtnClick(int index)
    {
        // Cells count from 0 and days from 1, so the first cell asks for day 1. The track decides
        // which of the two rows of that day is meant.
        ReceiveInitData(*GetFestivalSevenData(index + 1, SevenDayType::普通签到));
    }
    void OnhighBtnClick(int index)
    {
        ReceiveInitData(*GetFestivalSevenData(index + 1, SevenDayType::高级签到));
    }
    void OnBuyClick() { BuyHigh(); }
    // Both arms of the conditional must have the same type, hence the empty void() when testing is
    // not allowed.
    void TestClearButton() { mayTest() ? ClearData() : void(); }
    void AddDay() { mayTest() ? Addday() : void(); }
    OPERATIONS(OnNomaleBtnClick, OnhighBtnClick, OnBuyClick, TestClearButton, AddDay)

private:
    void refresh() override
    {
        showTrack(*normal, SevenDayType::普通签到);
        showTrack(*high, SevenDayType::高级签到);
        // The offer disappears once the higher track is bought; its cards stay and are drawn by
        // showTrack like the others.
        offer->setActive(!IsBuyHighLogin());
        BuyButton->showWords(EventOffers::secondRow().price());
        // Compares the last day the player can still get to with the full length. If that is day 5
        // of 7, both texts take the shorter wording and name 5.
        const bool isWhole = lastDayInReach() == days();
        note->set(isWhole ? text("events_about_seven") : text("events_seven_part", lastDayInReach()));
        promise->set(isWhole ? text("events_second_row") : text("events_second_row_part", lastDayInReach()));
    }

    // Draws either track, so the two differ only in the row looked up for each day. The index
    // passed on must match the one in the click handlers, which also add 1.
    static void showTrack(CellList &cards, SevenDayType track)
    {
        cards.fill<EventCard>(size_t(days()), [&](EventCard &card, int index) {
            const FestivalSevenData &row = *GetFestivalSevenData(index + 1, track);
            card.show(text("events_day", row.Day), {{row.Item, row.Number}});
            card.showClaim(IsCanReveive(row), IsReceive(row), "");
        });
    }
};
COMPONENT(SevenDayLoginPanel)

class FestivalActivity_Login final : public EventPage, public LoginGifts {
public:
    Ref<CellList> dayLogins;
    FIELDS(dayLogins)

    void OnClick(int index) { ReceivedDay(*DataManager::AnniversaryChecks[size_t(index)]); }
    OPERATIONS(OnClick)

private:
    void refresh() override
    {
        // Cards follow the order of AnniversaryChecks, the same list that OnClick indexes, so a
        // click finds its row without a search.
        dayLogins->fill<EventCard>(DataManager::AnniversaryChecks, [](EventCard &card, const auto &row) {
            // Here Item is a list that holds the item first and its number second; at() throws if
            // a row is shorter than that.
            card.show(text("events_day", row->Day), {{row->Item.at(0), row->Item.at(1)}});
            isInReach(*row) ? card.showClaim(IsCanReceived(*row), IsReceived(*row), "")
                            : card.showWaiting(text("events_too_late"));
        });
    }
};
COMPONENT(FestivalActivity_Login)

class FestivalActivity_Cake final : public EventPage, public FestivalCake {
public:
    Ref<CellList> cakeBoxReceiveds;
    Ref<Text> eaten;
    Ref<Image> cake;
    FIELDS(cakeBoxReceiveds, eaten, cake)

    void OnClick(int step) { OnReceivedCakes(*DataManager::AnniversaryCakes[size_t(step)]); }
    void TestButtonClick() { mayTest() ? Festivals::CheckPower(100) : void(); }
    OPERATIONS(OnClick, TestButtonClick)

private:
    void refresh() override
    {
        // Read once, so that cards, road, picture and size all rest on the same amount.
        const int spent = Festivals::ReadData().CakeNumber;
        std::vector<int> steps;
        cakeBoxReceiveds->fill<EventCard>(
            DataManager::AnniversaryCakes, [&](EventCard &card, const auto &step) {
                card.show(text("events_stamina", step->Target), daily::goodsOf(step->Item, step->Num));
                // The rest still to be spent goes on the card: a target of 200 with 150 spent
                // leaves 50.
                card.showClaim(IsCanReceived(*step), IsReceivd(*step),
                               text("events_to_go", step->Target - spent));
                // Collected while the cards are filled and used right after, so fill has to run
                // its callback before it returns.
                steps.push_back(step->Target);
            });
        eaten->set(text("events_eaten", spent));
        const float grown = partOfSteps(steps, spent);
        cakeBoxReceiveds->get<Road>()->reach(grown);
        constexpr const char *tiers[] = {"small-cake", "cake", "high-cake", "great-cake"};
        // Counts the steps already reached, a step that is met exactly included. The count picks
        // the picture: none gives the small cake, two the high one, and three or more the great
        // one, because the index is capped at the last entry.
        const auto baked = std::ranges::count_if(steps, [=](int step) { return step <= spent; });
        cake->setSprite(tiers[std::min<size_t>(size_t(baked), std::size(tiers) - 1)]);
        // The cake grows smoothly between its pictures as well: a share of 0 gives scale 0.75, a
        // half gives 0.9 and a full road 1.05.
        cake->object().setLocalScale({0.75f + 0.3f * grown, 0.75f + 0.3f * grown, 1});
    }
};
COMPONENT(FestivalActivity_Cake)

// Begins with the three tiers. Each leads to its own three wishes.
class FestivalActivity_Wish final : public EventPage, public FestivalWishes {
public:
    Ref<CellList> wishReceiveds; // the tiers, until one is opened
    Ref<Cost> Needzuanshi;
    Ref<Object> RestBtn, BackBtn;
    Ref<Countdown> TimeText;
    FIELDS(wishReceiveds, Needzuanshi, RestBtn, BackBtn, TimeText)

    void shown() override
    {
        // Cleared before the base call, so that whatever it draws starts at the tiers and not at
        // the tier opened last time.
        wishType = WishType::None;
        EventPage::shown();
    }

    void WishOnClick(int tier)
    {
        // WishType is counted from 1 here, as None stands for no open tier. A tier that may not be
        // opened leaves the page as it was.
        if (!mayOpen(WishType(tier)))
            return toast("vmpr_217");
        // The assignment inside the call makes this tier the open one, so the refresh below draws
        // its wishes.
        RandomWish(wishType = WishType(tier), true);
        refresh();
    }

    void BackClick()
    {
        wishType = WishType::None;
        refresh();
    }

    void ResetClcik() { ResetWish(wishType); }

    // One handler serves both lists, since tiers and wishes share the same cells. With no tier
    // open, place 0 means tier 1; otherwise the place is that of a wish in the open tier.
    void Choose(int place)
    {
        if (wishType == WishType::None)
            return WishOnClick(place + 1);
        const Wish wish = offered(wishType).at(size_t(place));
        // Once a wish has been chosen, a click is an attempt to collect and needs no question.
        if (chosen())
            return OnWishReceived(*wish);
        // The callback holds the wish itself and not its place, so the answer applies to the wish
        // that was named even if the offered list has changed meanwhile.
        TipsWindow::Instance().CreatPopWindow(text("events_wish_for", GoodsLook::of(wish->Item).name),
                                              [wish] { OnWishSelect(*wish); });
    }
    OPERATIONS(WishOnClick, BackClick, ResetClcik, Choose)

private:
    void refresh() override
    {
        wishType == WishType::None ? showTiers() : showWishes();
        BackBtn->setActive(wishType != WishType::None);
        const bool isFree = Festivals::ReadData().WishRest == 0;
        // Reshuffling is offered only inside a tier and only before a wish is chosen. It also has
        // to be free, which it is while WishRest is 0, or the player has to be allowed to pay.
        RestBtn->setActive(wishType != WishType::None && !chosen() && (isFree || mayPay()));
        isFree ? Needzuanshi->showWords(text("events_free"))
               : Needzuanshi->show(Currencies::Diamond, reshufflePrice);
        // Runs towards the next day, and is wanted only while a chosen wish has not come true yet.
        countDown(*TimeText, events::now().date().addDays(1), chosen() && !ShowWishRedPoint());
    }

    void showTiers()
    {
        // The order must follow WishType from 1 on, because the tier is worked out from the place
        // in this list.
        constexpr const char *names[] = {"events_bronze", "events_silver", "events_gold"};
        wishReceiveds->fill<EventCard>(names, [](EventCard &card, const char *name, int place) {
            const WishType tier = WishType(place + 1);
            const Wish taste = tasteOf(tier);
            card.show(text(name), {{taste->Item, taste->Num}});
            // Has to come after show, which puts in the item that cell 0 refers to.
            card.wares->cell<ItemCell>(0).setLocked(!mayOpen(tier));
            const bool holdsChosen = chosen() && chosen()->Type == int(tier);
            card.shine->setActive(holdsChosen);
            // Leaves early, so a locked tier names the level it needs and gets no action button.
            if (!mayOpen(tier))
                return card.showWaiting(text("events_from_vip", GetAnniversaryWish(tier)->Vip));
            // Only the tier that holds the chosen wish can announce that it came true; the others
            // keep the plain invitation to look.
            const bool hasComeTrue = holdsChosen && ShowWishRedPoint();
            card.showAction(text(hasComeTrue ? "events_came_true" : "events_see_wishes"));
            setMeans(*card.action->object().parent(), hasComeTrue ? GoldButton::Free : GoldButton::Enough);
        });
    }

    void showWishes()
    {
        // Before the choice, every card offers to wish. After it, the other cards merely wait, and
        // the chosen one either collects or says that it is wished for.
        wishReceiveds->fill<EventCard>(offered(wishType), [](EventCard &card, const Wish &wish) {
            card.show(GoodsLook::of(wish->Item).name, {{wish->Item, wish->Num}});
            if (!chosen())
                card.showAction(text("events_wish"));
            else if (wish != chosen())
                card.showWaiting("");
            else {
                ShowWishRedPoint() ? card.showAction(text("kit_collect"))
                                   : card.showDone(text("events_wished"));
                card.shine->setActive(true);
            }
        });
    }

    WishType wishType = WishType::None;
};
COMPONENT(FestivalActivity_Wish)

class FestivalActivity_Gift final : public EventPage, public FestivalPacks {
public:
    Ref<CellList> boxs;
    FIELDS(boxs)

    void BuyClick(int pack) { buy(pack); }
    OPERATIONS(BuyClick)

private:
    void refresh() override
    {
        boxs->fill<OfferCard>(DataManager::AnniversaryPacks, [](OfferCard &card, const auto &row, int pack) {
            constexpr const char *pictures[] = {"shopping-bag", "gift", "crown"};
            card.show(EventOffers::pack(pack));
            // The pictures repeat when there are more packs than pictures: pack 3 gets the
            // shopping bag again.
            card.Picture->setSprite(pictures[size_t(pack) % std::size(pictures)]);
            card.Title->set(text("events_pack_" + toText(pack)));
            card.object()
                .find("More/Today")
                ->get<Text>()
                ->set(text("vmpr_193") + "(" + toText(buyTime(pack)) + " / " + toText(row->Times) + ")");
            // The pack number is the position in AnniversaryPacks, and the same number serves the
            // offer, the title, the purchase count and BuyClick.
            card.setSold(isSoldOut(pack));
        });
    }
};
COMPONENT(FestivalActivity_Gift)

// The bundle below the packs.
class FestivalEquip final : public EventPage {
public:
    Ref<ModelStand> Star; // whose fragments it has
    Ref<ItemCell> Pieces; // and how many
    Ref<CellList> bundle;
    Ref<Text> bundlePrice;
    FIELDS(Star, Pieces, bundle, bundlePrice)

    void BuyButtonClick() { EventOffers::sell(EventOffers::bundle()); }
    OPERATIONS(BuyButtonClick)

private:
    void refresh() override
    {
        // Works on a copy, since the first entry is taken out below. That entry must be the
        // fragments, and the bundle must not be empty, because front() needs an element.
        std::vector<GoodsInfo> others = EventOffers::bundle().goods;
        const GoodsInfo pieces = others.front();
        others.erase(others.begin());
        bundle->showGoods(others);
        Pieces->show(pieces.Type, pieces.Num);
        const auto fragment = DataManager::Items.find(pieces.Type);
        // Goes from the fragment to its hero and on to the model. An unknown fragment is looked up
        // as role 0, and if no hero is found the stand is given no model.
        const auto hero = DataManager::Roles.find(fragment ? fragment->ForRoleID : 0);
        Star->show(hero ? HubDisplays::GetRoleModel(hero->RoleModel) : nullptr);
        bundlePrice->set(EventOffers::bundle().price());
    }
};
COMPONENT(FestivalEquip)

class TamsivarBox final : public EventPage, public HeroBoxSale {
public:
    Ref<OfferCard> card;
    Ref<CellList> finest; // that may be in it
    FIELDS(card, finest)

    void BtnOfBuyBox() { buy(); }
    void BtnOfShowProbability() { showProbability(6); }
    void TestRepeatBuy() { mayTest() ? grantAnew() : void(); }
    OPERATIONS(BtnOfBuyBox, BtnOfShowProbability, TestRepeatBuy)

private:
    void refresh() override
    {
        constexpr int tamsivar = 5036;
        // The first of the offer's goods is the gift bag, and its type leads to the odds from
        // which the finest prizes are picked. A box without goods would break this.
        const Offer box = EventOffers::heroBox();
        card->show(box);
        finest->fill<ItemCell>(finestOf(OddsTable::of(*DataManager::GiftBags.at(box.goods.front().Type))),
                               [](ItemCell &cell, int prize) { cell.show(prize); });
        card->showHeroes({tamsivar});
        card->setSold(yetBuy());
    }
};
COMPONENT(TamsivarBox)
