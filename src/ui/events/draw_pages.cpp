// The pages with a game of chance. What is won is granted before the wheel begins to turn, so leaving in the
// middle loses nothing.
#include "data/tables/rows/shops.h"
#include "economy/videos/special_ad_data_manager.h"
#include "economy/videos/video_offers.h"
#include "economy/videos/video_play_manager.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/store/preferences.h"
#include "engine/ui/toggle.h"
#include "features/daily/welfare/welfare.h"
#include "features/events/event_odds.h"
#include "features/events/festival_draws.h"
#include "features/events/lucky_draw.h"
#include "framework/core/m_debug.h"
#include "framework/notice/tips_window.h"
#include "inventory/goods_look.h"
#include "inventory/grants/gains.h"
#include "ui/daily/task_row.h"
#include "ui/events/event_kit.h"
#include "ui/events/festival_center.h"
#include "ui/events/ticket_args.h"
#include "ui/kit/kit.h"
#include "ui/kit/road.h"
#include "windows/page_jumps.h"
#include "windows/ui_manager_base.h"

using events::Festivals;

// A page whose wheel has eight sectors and a needle.
class NeedlePage : public EventPage {
public:
    Ref<PrizeWheel> wheel;
    Ref<Cost> price;

    // Leaving in mid-turn kills the tween in PrizeWheel::hidden(), and the callback given to
    // turnNeedle() never runs. So the flags are lowered here as well, and the needle is put where
    // the spin would have ended.
    void hidden() override
    {
        isPlaying = staysOpen = false;
        wheel->needle->setLocalRotation(Quat::euler({0, 0, angle})); // also when it was left turning
        EventPage::hidden();
    }

protected:
    // References, not copies: a write here is seen by FestivalActivity_CenterManager at once. The
    // needle pages share one state, so only one wheel can turn at a time.
    static inline bool &isPlaying = FestivalActivity_CenterManager::isPlaying;
    static inline bool &staysOpen = FestivalActivity_CenterManager::staysOpen;

    // Nothing is drawn anew before the needle rests: it would give the prize away.
    void play(std::optional<WheelSpin> (*spin)(), int turns, float seconds)
    {
        // A page that is not shown returns before the exchange and leaves the flag alone. The flag
        // goes up before spin(), so that a refresh() set off by the spin's own changes returns
        // early.
        if (!isShown() || std::exchange(isPlaying, true))
            return;
        const std::optional<WheelSpin> won = spin();
        // Nothing turns without a prize, so the flag must come down here, or it would block the
        // next spin.
        if (!won) {
            isPlaying = false;
            return;
        }
        // Full turns, then the sector, then its middle. Ten turns to sector 3 give 3600 + 135 + 23
        // = 3758 degrees, which rests at 158, between that sector's edges at 135 and 180. The 45
        // holds only for a list of eight cells.
        angle = float(360 * turns + 45 * won->sector) + firstSector;
        // The prize is copied into the callback, since won is gone when the needle rests. The flag
        // has to fall before refresh(), which would otherwise return without drawing.
        wheel->turnNeedle(angle, seconds, [this, prize = won->prize] {
            isPlaying = staysOpen = false;
            refresh();
            GainedGoods::SetGetWindowUI({prize});
        });
    }

    static void ask(const std::string &question, const char *yes, std::function<void()> sure)
    {
        // While a needle turns, a toast takes the place of the question, so neither a second spin
        // nor a new board can be confirmed.
        if (isPlaying)
            return toast("kqe_318");
        TipsWindow::Instance().CreatPopWindow(question, text(yes), text("events_cancel"), std::move(sure),
                                              nullptr);
    }

private:
    static constexpr float firstSector = 23; // its middle
    float angle = firstSector;               // of the last spin
};

class FestivalActivity_DiamondRotary final : public NeedlePage, public DiamondWheel {
public:
    Ref<FactLine> getText, left;
    Ref<Object> spinButton;
    FIELDS(wheel, price, getText, left, spinButton)

    void BtnOfRotateRotary()
    {
        ask(text("events_wheel_question", nextPrice()), "events_spin", [this] {
            play(spin, 10, 7);
            // play() has returned but the needle still turns, so isPlaying is true here if a spin
            // began and false if it was refused. The callback in play(), or hidden(), lowers
            // staysOpen again.
            staysOpen = isPlaying;
        });
    }
    void TestClear()
    {
        if (mayTest())
            Festivals::SetRotaryCount(0);
    }
    OPERATIONS(BtnOfRotateRotary, TestClear)

private:
    void refresh() override
    {
        if (isPlaying)
            return;
        wheel->cells->fill<ItemCell>(multiples, [](ItemCell &cell, float multiple) {
            ItemCell::Look look{GoodsLook::of(Currencies::Diamond).icon,
                                GoodsLook::of(Currencies::Diamond).name};
            // The bounds are exclusive: a multiple of 5 gets quality 4, 3 gets quality 3 and 1.5
            // gets quality 2.
            look.quality = multiple > 5 ? 5 : multiple > 3 ? 4 : multiple > 1.5f ? 3 : 2;
            look.count = "×" + generalText(multiple);
            cell.show(look);
        });
        wheel->arrange();
        getText->set(mostToWin());
        left->set(spinsLeft());
        spinButton->setActive(spinsLeft() > 0);
        price->show(Currencies::Diamond, nextPrice());
        // With no spins left the button disappears, while the price stays and is marked as not
        // ready.
        price->setReady(spinsLeft() > 0);
    }
};
COMPONENT(FestivalActivity_DiamondRotary)

class FestivalActivity_DailyWish final : public NeedlePage, public DailyWish {
public:
    FIELDS(wheel, price)

    void shown() override
    {
        // hidden() leaves the needle on the last prize, so it is set upright again before the
        // board is drawn.
        wheel->needle->setLocalRotation({});
        EventPage::shown();
    }
    void OnBuyClicked()
    {
        // Once everything is won a spin makes no sense, so a yes leads to OnResetRewards(), which
        // asks a second time before buyBoard runs.
        if (isAllGet())
            return ask(text("vmpr_69"), "kqe_53", [this] { OnResetRewards(); });
        ask(text(board().isFirstDraw ? "vmpr_53" : "vmpr_70"), "events_spin", [this] { play(spin, 11, 5); });
    }
    void OnResetRewards()
    {
        // The second sentence is added only while prizes are still left on the board.
        ask(text("vmpr_71") + (isAllGet() ? "" : text("vmpr_80")), "events_new_board", buyBoard);
    }
    void BtnOfShowProbability() { showProbability(EventOdds::DailyWishBoard); }
    OPERATIONS(OnBuyClicked, OnResetRewards, BtnOfShowProbability)

private:
    void refresh() override
    {
        if (isPlaying)
            return;
        if (Festivals::CheckActivity(EnumFestivalActivity::每日许愿)) // not when the festival has just ended
            ReadData();
        wheel->cells->fill<ItemCell>(board().rewardsID.size(), [](ItemCell &cell, int slot) {
            // The cell's number is the index for prizeAt() and for isGetRewards alike, so both
            // must keep the same order.
            const PrizeWheelData &prize = prizeAt(size_t(slot));
            // An item without a name is logged but still drawn, so the other prizes keep their
            // sectors.
            if (GoodsLook::of(prize.Item).name.empty())
                MDebug::LogError("没有ID为：" + toText(prize.Item) + "的物品");
            cell.show(prize.Item, prize.Num);
            cell.setTicked(board().isGetRewards[size_t(slot)]);
        });
        wheel->arrange();
        board().isFirstDraw ? price->showWords(text("events_free"))
                            : price->show(Currencies::Diamond, spinPrice);
        price->setReady(!isAllGet());
    }
};
COMPONENT(FestivalActivity_DailyWish)

class FestivalActivity_RedPackage final : public EventPage, public RedPackets {
public:
    std::vector<RedContent> numsArea;
    Ref<CellList> packets;
    Ref<Countdown> remainTime;
    FIELDS(numsArea, packets, remainTime)

    void shown() override
    {
        EventPage::shown();
        SendPageJumpManager::SendPageJump("十一红包");
    }
    // The number picks the packet and its entry in numsArea; at() throws if there is no such
    // entry.
    void OpenRed(int buttonID) { open(buttonID, numsArea.at(size_t(buttonID))); }
    OPERATIONS(OpenRed)

private:
    void refresh() override
    {
        // Runs to the start of the next day, and is hidden by countDown() if the festival is over
        // by then.
        countDown(*remainTime, events::now().date().addDays(1));
        packets->fill<EventCard>(numsArea, [](EventCard &card, RedContent amount, int packet) {
            const bool isForVips = packet == vipPacket;
            card.show("", {{items[packet], 0}}, toText(amount.endNum));
            card.object()
                .find("Middle/Packet/Thing")
                ->get<Image>()
                ->setSprite(isForVips ? "events_GoldenPacket" : "red-packet");
            // Opened comes first, whatever else holds. Of the reasons for waiting, a VIP level
            // that is too low is named before the day, as another day would not help.
            if (isOpened(packet))
                card.showDone(text("events_done"));
            else if (mayOpen(packet))
                card.showAction(text("events_open"));
            else
                card.showWaiting(
                    isForVips && VipTowerSys::VipLevel() < vipLevel
                        ? text("events_from_vip", vipLevel)
                        : text(Festivals::daysAhead() > 0 ? "events_tomorrow" : "events_too_late"));
        });
    }
};
COMPONENT(FestivalActivity_RedPackage)

// A page on which tickets open something.
class TicketPage : public EventPage, public TicketPrizes {
public:
    Ref<Cost> CutNumTxt, one, ten;
    Ref<CellList> showcase;
    COMMON_FIELDS(prizes, prizesTen, CutNumTxt, one, ten, showcase)

    void shown() override
    {
        EventPage::shown();
        SendPageJumpManager::SendPageJump(pageName());
    }
    void ButtonOfLottery(int openNum)
    {
        // One ticket pays for one opening. With too few, another window opens and nothing is
        // spent; if spend() fails, nothing is drawn.
        if (events::held(ticket()) < openNum)
            return TicketArgs::open(PanelName::NoEnoughXJD_Window, ticket(), openNum);
        if (!spend(openNum))
            return;
        // The count is read after the payment, handed to LotteryRateControl() and stored before
        // the prizes are shown. It goes through virtual methods because the subclasses keep it in
        // different places.
        int counted = tenTimes();
        const events::Goods won = LotteryRateControl(openNum, counted);
        SetTenTimes(counted);
        GainedGoods::SetGetWindowUI(won);
        SendPageJumpManager::SendButtonLog(pageName(), buttonName() + toText(openNum));
    }
    void BuyButton() { TicketArgs::open(PanelName::BuyXiaoJianDao_Window, ticket(), 1); }
    void ShowRewardsWindowButton()
    {
        // The list is static and outlives the window, so it is emptied first, or the prizes of
        // earlier calls would pile up. It must be full before OpenPanel(), which is not given it.
        FuDaiPreviewArgs::iconId.clear();
        for (const PrizeTest &prize : prizes)
            FuDaiPreviewArgs::iconId.push_back(prize.PrizeID);
        UIManagerBase::Instances->OpenPanel(PanelName::FuDaiPreview_Window);
    }
    void TestButton()
    {
        if (!mayTest())
            return;
        SetTenTimes(0);
        MDebug::Log("清除十次完成");
    }
    COMMON_OPERATIONS(ButtonOfLottery, BuyButton, ShowRewardsWindowButton, TestButton)

protected:
    // A subclass supplies the ticket, the way to spend it and a place for the count. spend()
    // returns false to stop the opening; by then ButtonOfLottery() has checked the number held.
    virtual int ticket() const = 0;
    virtual bool spend(int tickets) = 0;
    virtual int tenTimes() const = 0;
    virtual void SetTenTimes(int times) = 0;
    virtual std::string pageName() const = 0; // in the logs
    virtual std::string buttonName() const = 0;

    void refresh() override
    {
        constexpr int awardsID[] = {26, 24, 4004, 4007, 4010, 17};
        showcase->fill<ItemCell>(awardsID, [this](ItemCell &cell, int id) {
            cell.show(id);
            // The empty text matters too: it clears a label that no longer applies once the count
            // has grown.
            cell.count->set(comesLater(id, tenTimes()) ? text("events_from_opening", firstOpenings + 1) : "");
        });
        CutNumTxt->showOwned(ticket());
        one->show(ticket(), 1);
        ten->show(ticket(), 10);
    }
};

class FestivalActivity_OpenBox final : public TicketPage {
    static constexpr int festivalKey = 32, openingInLogs = 100040;

    int ticket() const override { return festivalKey; }
    bool spend(int keys) override
    {
        // pay() can refuse, and its answer decides whether ButtonOfLottery() goes on to draw.
        return pay({{ticket(), keys}}, {LPayReason::购买物品, openingInLogs, keys});
    }
    int tenTimes() const override { return Festivals::GetTenTimes(); }
    void SetTenTimes(int times) override { Festivals::SetTenTimes(times); }
    std::string pageName() const override { return "节日礼盒"; }
    std::string buttonName() const override { return "打开" + pageName() + "次数"; }
};
COMPONENT(FestivalActivity_OpenBox)

class FuPackageActivity final : public TicketPage {
public:
    int CurStatus = 0; // 0: the New Year's bag, 1: that of the launch
    FIELDS(CurStatus)

private:
    static constexpr const char *TENTIMES = "qianshici";
    static constexpr int CUTID[] = {31, 32};

    // CurStatus 1 gives ticket 32; any other value falls back to 31, just as pageName() falls back
    // to the New Year's bag.
    int ticket() const override { return CUTID[CurStatus == 1]; }
    bool spend(int tickets) override // no purchase, for logs and tasks
    {
        // Adds a negative number and then reports success in any case, so it relies on the check
        // of events::held() in ButtonOfLottery().
        ItemsManager::Instances().AddItems(ticket(), -tickets, OUTPUTTYPE::游戏内活动);
        return true;
    }
    int tenTimes() const override { return preferences().getInt(TENTIMES); }
    void SetTenTimes(int times) override
    {
        // The key does not depend on CurStatus, so both bags continue one count.
        preferences().setInt(TENTIMES, times);
        preferences().save();
    }
    std::string pageName() const override { return CurStatus == 1 ? "首发福袋" : "新年福袋"; }
    std::string buttonName() const override { return "打开福袋按钮次数"; }
};
COMPONENT(FuPackageActivity)

// A page of the welfare centre, and of some festivals.
class LuckyDrawActivity final : public EventPage, public LuckyDrawActivityDataManager {
public:
    Ref<PrizeWheel> wheel;
    Ref<CellList> targetRewardBtns;
    Ref<Cost> keyNumText, one, ten;
    Ref<Toggle> hideAniToggle;
    Ref<Text> luckydrawTimesText;
    Ref<Countdown> remainTimeText;
    FIELDS(wheel, targetRewardBtns, keyNumText, one, ten, hideAniToggle, luckydrawTimesText, remainTimeText)

    void hidden() override
    {
        // Leaving in mid-run still shows the prizes, since ShowLuckyDrawBonus() ends the run and
        // opens their window. If none are waiting it does nothing.
        EventPage::hidden();
        ShowLuckyDrawBonus();
    }
    void LuckyDrawOnceTime() { LuckyDraw(1); }
    void LuckyDrawTenTimes() { LuckyDraw(10); }
    // Ticking the box during a run ends it at once with the prizes; unticking it leaves the run
    // alone.
    void Skip(bool on) { on ? ShowLuckyDrawBonus() : void(); }
    void AddKey() { UIManagerBase::Instances->OpenPanel(PanelName::BuyStarKey_Window); }
    void ShowRate() { showOdds(EventOdds::LuckyDraw); }
    void GetTargetReward(int milestone) { claim(milestone); }
    void JumpToShop() { ShopPage::leaveFor(ShopPage::Stars); }
    void TestClearData() { mayTest() ? (ClearData(), events::onChange()) : void(); }
    // Draws without pay(), but like LuckyDraw() not while prizes wait in bonusData.
    void TestLuckydrawFree(int times) { mayTest() && bonusData.empty() ? drawAndShow(times) : void(); }
    OPERATIONS(LuckyDrawOnceTime, LuckyDrawTenTimes, Skip, AddKey, ShowRate, GetTargetReward, JumpToShop,
               TestClearData, TestLuckydrawFree)

private:
    void refresh() override
    {
        UpdateLuckydrawBonus();
        UpdateRewardBtnsState();
        UpdateKeyNum();
        luckydrawTimesText->set(text("events_drawn", luckyDrawNum()));
        // This calls runUntil() directly, because countDown() would hide a time beyond the
        // festival's end, and the page also stands in the welfare centre.
        remainTimeText->runUntil(cycleEnd());
    }

    void UpdateLuckydrawBonus()
    {
        // The cells must keep the order of DrawDatas, as runTo() compares the drawn rows with cell
        // numbers.
        wheel->cells->fill<ItemCell>(EventTables::DrawDatas, [](ItemCell &cell, const auto &row) {
            cell.show(row->Item, row->ItemNum);
        });
        wheel->arrange();
    }

    void UpdateRewardBtnsState()
    {
        targetRewardBtns->fill<TaskRow>(EventTables::DrawWeekDatas, [](TaskRow &cell, const auto &row) {
            cell.show(text("events_draws", row->Target), "", daily::goodsOf(row->Item, row->ItemNum));
            cell.showState({luckyDrawNum(), row->Target}, isDue(*row), Received(*row), false);
            cell.claim->setVisible(isDue(*row) || Received(*row)); // in place of the bar
            // With a target of 50, the bar is there at 49 draws and gone at 50.
            cell.bar->object().setActive(luckyDrawNum() < row->Target);
        });
    }

    void UpdateKeyNum()
    {
        keyNumText->showOwned(UsedItem);
        one->show(UsedItem, 1);
        ten->show(UsedItem, 10);
    }

    void LuckyDraw(int times)
    {
        const auto isShort = [this] {
            TipsWindow::Instance().CreatPopWindow(GoodsLook::of(UsedItem).name + text("vmpr_83"),
                                                  [this] { AddKey(); });
        };
        // bonusData is the lock: it is filled by the draw and emptied when its window opens. It is
        // tested before pay(), so a press during a run costs no keys.
        if (!bonusData.empty())
            toast("kqe_318");
        else if (pay({{UsedItem, times}}, {}, isShort))
            drawAndShow(times);
    }

    void drawAndShow(int times)
    {
        // The result is settled and kept in bonusData before anything moves; the run only leads
        // the marker to it. A single prize gets 8 passes, each of ten gets 3.
        const std::vector<int> rows = DoLuckydraw(times);
        bonusData = prizesOf(rows);
        if (hideAniToggle->isOn())
            return ShowLuckyDrawBonus();
        start(runTo(rows, times == 1 ? 8 : 3));
    }

    // The marker passes each prize so often, ever more slowly, before it rests there.
    Routine runTo(std::vector<int> rows, int circleMaxTime)
    {
        // The routine goes on after drawAndShow() has returned, so rows is taken by value; a
        // reference would point to a list that is gone.
        const int slots = wheel->cells->count();
        if (rows.size() == 1) // ten go on from where it rests
            curIndex = 0;
        for (const int row : rows) {
            // circleTime grows only when the marker lands on the row, so the loop ends exactly
            // there. With 8 cells, going from cell 0 to row 3, the first pass takes 3 steps and
            // the eighth ends after 3 + 7 * 8 = 59. The wait before that last step is (2 + 7 * 8)
            // * 0.0004 = 0.0232 seconds.
            for (int circleTime = 0; circleTime < circleMaxTime; circleTime += curIndex == row) {
                co_await unscaledSeconds(float(curIndex + circleTime * slots) * 0.0004f);
                wheel->mark(curIndex = (curIndex + 1) % slots);
            }
            co_await unscaledSeconds(0.3f);
        }
        ShowLuckyDrawBonus();
    }

    void ShowLuckyDrawBonus()
    {
        // The end of a run, the toggle and hiding the page all lead here. The first to come takes
        // the goods and the others find none, so a draw is shown once.
        if (bonusData.empty())
            return;
        // A run cut short would otherwise go on marking cells. The -1 takes the highlight away but
        // leaves the needle where it is.
        stopRoutines();
        wheel->mark(-1);
        GainedGoods::SetGetWindowUI(std::exchange(bonusData, {}));
    }

    events::Goods bonusData; // won, and not yet shown
    int curIndex = 0;
};
COMPONENT(LuckyDrawActivity)

// The last tab of the shop.
class DrawShopPanel final : public EventPage, public StarShop {
public:
    Ref<CellList> listParent;
    Ref<Cost> source;
    Ref<Object> Videobtn;
    FIELDS(listParent, source, Videobtn)

    void OnClickItem(int index)
    {
        // A copy, since refresh() may replace shelf; the question itself keeps only the row's ID.
        const Ware ware = shelf.at(size_t(index)); // as it is seen, also after midnight
        if (ware.isSoldOut())
            return toast("vmpr_1");
        TipsWindow::Instance().CreatPopWindow(toText(ware.row->Price) + text("vmpr_11"),
                                              [id = ware.row->ID] { Exchange(id); });
    }
    void BtnOfFreeGold()
    {
        // RefreshVideo() asks the same before it shows the button, but the answer may have changed
        // since then.
        if (VideoPlayManager::closeVideoAdsCD())
            VideoOffer::at(VideoPosEnum::星穹按钮).sell();
    }
    void JumpButtonClick()
    {
        // Set before the window opens, so that it is in place when the window is first shown.
        WelfareCenterPage::nextGiftId = int(WELFARE_ENUM::星穹夺宝);
        UIManagerBase::Instances->OpenPanel(PanelName::WelfareCenter_Window);
    }
    void AddProp() { mayTest() ? events::grant({{currency, 10}}, OUTPUTTYPE::不发送) : void(); }
    void ResetData() { mayTest() ? (ResetShopData(), refresh()) : void(); }
    OPERATIONS(OnClickItem, BtnOfFreeGold, JumpButtonClick, AddProp, ResetData)

private:
    void refresh() override
    {
        RefreshView();
        RefreshVideo();
    }

    void RefreshView()
    {
        // Kept as a member so that the index given to OnClickItem() refers to the cards on the
        // screen.
        shelf = showData();
        constexpr int inSight = 6;
        const auto best = rarestOf(
            shelf, [](const Ware &ware) { return ware.goods.Type; }, inSight);
        listParent->fill<EventCard>(shelf, [=](EventCard &card, const Ware &ware, int place) {
            const int limit = ware.row->Limit;
            // A limit of 5 with 2 bought reads "3 / 5", and with none bought just "5". max() stops
            // at 0 if more were bought than the limit allows. A limit of 0 leaves the whole line
            // out.
            const std::string left =
                (ware.bought > 0 ? toText(std::max(0, limit - ware.bought)) + " / " : "") + toText(limit);
            card.show(GoodsLook::named(ware.goods.Type, ware.goods.Num), {{ware.goods.Type, 0}},
                      limit ? text("vmpr_9") + left : "");
            ware.isSoldOut() ? card.showSoldOut(text("vmpr_3"))
                             : card.showPrice(currency, ware.row->Price, place == best);
        });
        source->showOwned(currency);
    }

    void RefreshVideo()
    {
        const int views = VideoPlayManager::GetPanelRemainVideoTimes(VideoPosEnum::免费光之石,
                                                                     VideoPosEnumAndroid::免费体力);
        // A view that is left is not enough: the level must be exactly 2 and closeVideoAdsCD()
        // must agree.
        Videobtn->setActive(views >= 1 && SpecialAdDataManager::ADLevel() == 2 &&
                            VideoPlayManager::closeVideoAdsCD());
    }

    std::vector<Ware> shelf;
};
COMPONENT(DrawShopPanel)
