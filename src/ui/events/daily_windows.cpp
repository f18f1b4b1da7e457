// Three windows for every day: the modes with their tries, the rotary lottery, and the publisher's pages.
#include "engine/device/device.h"
#include "engine/media/web_view.h"
#include "engine/ui/ambience.h"
#include "engine/ui/canvas.h"
#include "engine/ui/input_field.h"
#include "engine/ui/rect_transform.h"
#include "features/events/activity_system.h"
#include "features/events/daily_tasks.h"
#include "features/events/lucky_draw.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "framework/notice/tips_window.h"
#include "inventory/goods_look.h"
#include "inventory/grants/gains.h"
#include "sdk/common/phone_screen_info.h"
#include "sdk/domestic/l_qorvane.h"
#include "ui/daily/jumps.h"
#include "ui/events/daily_ways.h"
#include "ui/events/event_kit.h"
#include "ui/kit/kit.h"
#include "ui/main_menu/main_panel_manager.h"
#include "windows/base_panel.h"

// One of the ways that are worth taking today, large or as a row.
class DailyVisit final : public Component {
public:
    Ref<Image> sign;
    Ref<Text> title, status;
    FIELDS(sign, title, status)

    void show(const char *name, const char *picture, const std::string &words, bool isOpen)
    {
        title->set(text(name));
        sign->setSprite(picture);
        status->set(words);
        status->object().setActive(!words.empty());
        for (const auto &[mark, on] : {std::pair("arrow", isOpen), {"lock", !isOpen}})
            if (const auto found = object().find(mark))
                found->setActive(on);
        mayGo = isOpen;
    }
    bool mayGo = false;
    void show(DailyMode mode)
    {
        const DailyTasks::Row row = DailyTasks::rowOf(mode);
        show(wayTo(mode).name, wayTo(mode).sign, row.mayJoin ? triesOf(row) : whyNotToday(mode), row.mayJoin);
    }

private:
    static std::string triesOf(const DailyTasks::Row &row)
    {
        return row.progress.empty() ? "" : text("events_today", row.progress);
    }
};
COMPONENT(DailyVisit)

class DailyTask_Window final : public BasePanel<DailyTask_Window>, public DailyTasks {
public:
    Ref<DailyVisit> next;
    Ref<CellList> rows;
    FIELDS(next, rows)

    void _OnEnable() override
    {
        whileShown(events::onChange, [this] { refresh(); }); // midnight brings new tries
        refresh();
    }

    void ButtonOfClickJoin(int flag)
    {
        const DailyMode mode = DailyMode(flag);
        if (flag < 0 || flag >= count || !rowOf(mode).mayJoin)
            return refresh();
        MDebug::Log("daily task: " + std::string(toText(wayTo(mode).window)));
        if (mode != DailyMode::Airport)
            return daily::jump(*this, wayTo(mode).window);
        HidePanelSelf();
        MainPanelManager::Instance()->OpenHomeScene();
    }
    void JoinNext() { ButtonOfClickJoin(int(nextMode())); }
    void Visit(int row) { row < count ? ButtonOfClickJoin(row) : InterfaceJump(others[row - count].window); }
    OPERATIONS(ButtonOfClickJoin, JoinNext, Visit)

private:
    // What the list shows below the modes.
    static constexpr DailyWay others[] = {
        {"mission_title", "map", "", PanelName::AirportPanel},
        {"events_title_rotary", "chest", "", PanelName::RotaryLottery_Window},
    };

    // The mode to visit next: one whose tries would be lost by tomorrow, or else the first that is open.
    static DailyMode nextMode()
    {
        const auto first = [](auto isWorthIt) {
            int mode = 0;
            while (mode < count && !isWorthIt(DailyMode(mode)))
                ++mode;
            return mode;
        };
        const auto mayJoin = [](DailyMode mode) { return rowOf(mode).mayJoin; };
        const int due = first([&](DailyMode mode) { return mayJoin(mode) && hasDot(mode); });
        const int open = due < count ? due : first(mayJoin);
        return DailyMode(open < count ? open : 0);
    }

    static std::string triesAt(const DailyWay &way)
    {
        const int draws = RotaryLottery::remainLotteryTimes();
        return way.window == PanelName::RotaryLottery_Window
                   ? text("events_today", toText(draws) + "/" + toText(RotaryLottery::MAX_LOTTERY_NUM))
                   : "";
    }

    // The missions open together with the airport.
    static void showOther(DailyVisit &cell, const DailyWay &way)
    {
        const bool mayGo = way.window != PanelName::AirportPanel || isOpen(DailyMode::Airport);
        cell.show(way.name, way.sign, mayGo ? triesAt(way) : whyNotToday(DailyMode::Airport), mayGo);
    }

    void refresh()
    {
        next->show(nextMode());
        parseField(wayTo(nextMode()).place, next->get<Ambience>()->place);
        rows->fill<DailyVisit>(count + std::size(others), [&](DailyVisit &cell, int row) {
            if (row < count)
                cell.show(DailyMode(row));
            else
                showOther(cell, others[row - count]);
            cell.object().find("shown")->setActive(row == int(nextMode()));
            cell.get<Image>()->setSprite(row == int(nextMode()) ? "accent" : "plate");
            cell.sign->setMaterial(cell.mayGo ? "" : "grey");
            cell.object().find("news")->setActive(row < count && hasDot(DailyMode(row)) &&
                                                  isOpen(DailyMode(row)));
        });
        for (const bool mayGo : {true, false}) // what is closed stands last
            for (int row = 0; row < rows->count(); ++row)
                if (rows->cell<DailyVisit>(row).mayGo == mayGo)
                    rows->cell<Object>(row).toBack();
    }
};
WINDOW(DailyTask_Window, DailyTask_Window)

// The lottery's own box for a prize. Its draws tell theirs in the window that all rewards share.
class GetLotteryAward final : public Component {
public:
    Ref<ItemCell> prize;
    Ref<Text> awardDescrib;
    FIELDS(prize, awardDescrib)

    void OnShow(int itemId, int itemNum, std::function<void()> onClose)
    {
        m_onClose = std::move(onClose);
        object().setActive(true);
        prize->show(itemId, itemNum);
        awardDescrib->set(text("events_rotary_won", GoodsLook::of(itemId).name, itemNum));
    }
    void hidden() override
    {
        if (const auto onClose = std::exchange(m_onClose, nullptr))
            onClose();
    }
    void BtnGet() { object().setActive(false); }
    OPERATIONS(BtnGet)

private:
    std::function<void()> m_onClose;
};
COMPONENT(GetLotteryAward)

// Opened by the window of daily tasks.
class RotaryLotteryPanel final : public BasePanel<RotaryLotteryPanel>, public RotaryLottery {
public:
    Ref<CellList> boxes;
    Ref<Button> spinButton;
    Ref<Cost> price;
    Ref<Text> remainTimesTxt;
    Ref<Countdown> cdShowTxt;
    Ref<GetLotteryAward> getAwardWindow;
    FIELDS(costMoney, boxes, spinButton, price, remainTimesTxt, cdShowTxt, getAwardWindow)

    void _OnEnable() override
    {
        whileShown(events::onChange, [this] { RefreshUI(); }); // midnight brings new draws
        isPlaying = false;
        FillUI();
        RefreshUI();
    }
    void FillUI() // with a new ring
    {
        SelectAward();
        boxes->fill<ItemCell>(lotteryAward, [](ItemCell &cell, const LotteryItemInfo &prize) {
            constexpr int rarest = 4;
            cell.show(prize.itemId, prize.itemNum);
            cell.setTag(prize.itemQuality == rarest ? text("events_rare") : "");
        });
        markPrize(*boxes, lastSelectPos());
    }
    void RefreshUI()
    {
        spinButton->setInteractable(remainLotteryTimes() > 0);
        price->show(Currencies::Diamond, costMoney);
        price->setReady(GetRemianCD() <= 0);
        remainTimesTxt->set(text("events_rotary_left", remainLotteryTimes(), MAX_LOTTERY_NUM));
        cdShowTxt->object().setActive(remainLotteryTimes() > 0 && GetRemianCD() > 0);
        cdShowTxt->runFor(GetRemianCD());
    }
    void BtnNormalDraw()
    {
        if (isPlaying)
            return toast("kqe_318");
        const int from = lastSelectPos();
        if (const auto box = draw())
            start(runTo(from, *box));
    }
    void BtnExit()
    {
        if (isPlaying)
            return toast("kqe_318");
        getAwardWindow->BtnGet();
        HidePanelSelf();
    }
    void ClearRemainCD() { isPlaying ? toast("kqe_318") : confirm("kqe_365"); }
    OPERATIONS(RefreshUI, BtnNormalDraw, BtnExit, ClearRemainCD)

private:
    Routine runTo(int from, int box)
    {
        isPlaying = true;
        for (int move = 1; move <= box - from + 2 * NUM_OF_AWARD; ++move) {
            co_await unscaledSeconds(0.042f + 0.008f * float(move));
            markPrize(*boxes, (from + move) % NUM_OF_AWARD);
        }
        co_await unscaledSeconds(0.1f);
        for (int blink = 0; blink < 4; ++blink) {
            co_await unscaledSeconds(0.5f);
            markPrize(*boxes, blink % 2 ? box : -1);
        }
        const LotteryItemInfo prize = lotteryAward.at(size_t(box));
        GainedGoods::SetGetWindowUI(prize.itemId, prize.itemNum, prize.itemQuality);
        isPlaying = false;
        RefreshUI();
        FillUI();
    }

    bool isPlaying = false;
};
WINDOW(RotaryLotteryPanel, RotaryLottery_Window)

class ActivityCellUIInfo final : public Component {
public:
    Ref<RawImage> BG;
    Ref<Text> title;
    Ref<Object> selectBox, mask;
    FIELDS(BG, title, selectBox, mask)
};
COMPONENT(ActivityCellUIInfo)

// The list of web activities, and the page of one. Opened by the main menu, and by the rules of the list.
class DailyActivityManager final : public BasePanel<DailyActivityManager>, public ActivitySystem {
public:
    Ref<CellList> uiList;
    Ref<WebView> webView;  // its object marks where the page stands
    Ref<InputField> input; // for developers: "top.bottom.left.right.width.height"
    FIELDS(uiList, webView, input)

    void _OnEnable() override
    {
        input->object().setActive(HubState::AllowTestButton);
        whileShown(webView->keyPressed,
                   [this](WebView &, int keyCode) { webView_OnReceivedKeyCode(keyCode); });
        whileShown(webView->loaded, [this](WebView &, bool, const std::string &) { hasPage = true; });
        uiList->fill<ActivityCellUIInfo>(activityList, [](ActivityCellUIInfo &cell,
                                                          const ActivityClass &activity) {
            cell.title->setRich(false);
            cell.title->set(activity.content);
            cell.BG->object().setActive(cell.BG->texture() != nullptr);
            if (!cell.BG->texture())
                GetUrlTexture2D(activity.image, [banner = cell.BG](std::shared_ptr<const Picture> picture) {
                    if (!banner)
                        return;
                    banner->setTexture(std::move(picture));
                    banner->object().setActive(true);
                });
        });
        DelayAction(0.3f, [this] { BtnOfSelectActivityBox(0); }); // when the window has come up
    }
    void _OnDisable() override
    {
        webView->cleanCache();
        webView->hide();
        hasPage = false;
    }
    // The page lies over all that the game draws, so it gives way to lessons, and to windows above this one.
    void frame() override
    {
        const bool isOnTop = UIManagerBase::Instances->JudgeHavePopUpWindow() == &object() &&
                             !TipsWindow::isHaveWindow && !TutorialState::TutorialPlaying;
        if (webView->isVisible() != (hasPage && isOnTop))
            webView->isVisible() ? webView->hide() : webView->show();
    }
    void appPaused(bool paused) override
    {
        if (paused)
            webView->hide();
    }

    void BtnOfSelectActivityBox(int index)
    {
        for (int cell = 0; cell < uiList->count(); ++cell) {
            uiList->cell<ActivityCellUIInfo>(cell).selectBox->setActive(cell == index);
            uiList->cell<ActivityCellUIInfo>(cell).mask->setActive(cell != index);
        }
        if (size_t(index) < activityList.size())
            InitUniView(index);
    }
    void BtnOfOpenActivity()
    {
        MDebug::Log("打开活动");
        LQorvane::Instance()->ShowActivityPage(true);
    }
    OPERATIONS(BtnOfSelectActivityBox, BtnOfOpenActivity)

private:
    void webView_OnReceivedKeyCode(int keyCode)
    {
        if (keyCode == WebView::BackKey && HubState::isCanReturn) // not while a page of the device lies above
            HidePanelSelf();
    }

    struct Geometry {
        int top, bottom, left, right; // pixels to the edges of the screen
        int width, height;

        std::string told() const
        {
            return "top" + toText(top) + ",bottom" + toText(bottom) + ",left" + toText(left) + ",right" +
                   toText(right) + "width" + toText(width) + "height" + toText(height);
        }
    };

    Geometry onScreen() const
    {
        constexpr int leastInset = 10;
        const int screenWidth = Device::screenWidth(), screenHeight = Device::screenHeight();
        const float pixels = float(screenWidth) / Canvas::screenSize().x; // of a unit
        const Rect area = webView->get<RectTransform>()->onCanvas();
        const Vec2 low = Canvas::toScreen({area.x, area.y}) * pixels;
        const Vec2 high = low + Vec2{area.w, area.h} * pixels;
        const int top = std::max(leastInset, screenHeight - int(high.y)),
                  bottom = std::max(leastInset, int(low.y));
        const int left = int(low.x), right = screenWidth - int(high.x);
        return {top,
                bottom,
                left,
                right,
                std::abs(screenWidth - left - right),
                std::abs(screenHeight - top - bottom)};
    }

    // Beside the notch, and with its size in the device's points.
    static Geometry onPhone(Geometry page)
    {
        const LPhoneScreenInfo phone = LQorvane::Instance()->getPhoneScreenInfo();
        (LPhoneScreenInfo::isLandscapeLeft ? page.left : page.right) +=
            std::max(0, phone.width - Device::screenWidth());
        if (phone.density > 0)
            for (int *length : {&page.width, &page.height})
                *length = int(float(*length) / phone.density);
        return page;
    }

    void InitUniView(int index)
    {
        MDebug::Log("原始:" + onScreen().told());
        Geometry page = onPhone(onScreen());
        if (const auto typed = events::numbersOf(input->text(), "."); typed.size() == 6)
            page = {typed[0], typed[1], typed[2], typed[3], typed[4], typed[5]};
        const std::string address = GetWebViewUrl(index, page.width, page.height);
        MDebug::Log("sdk处理： " + page.told());

        webView->setInsets({page.top, page.left, page.bottom, page.right});
        webView->showsWhenLoaded = hasPage = false;
        webView->load(address);
    }

    bool hasPage = false;
};
WINDOW(DailyActivityManager, DailyActivity_Window)
