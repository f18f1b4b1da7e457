// Three windows for every day: the modes with their tries, the rotary lottery, and the publisher's pages.
#include "engine/device/device.h"
#include "engine/media/web_view.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect_transform.h"
#include "features/events/activity_system.h"
#include "features/events/daily_tasks.h"
#include "features/events/lucky_draw.h"
#include "framework/core/m_debug.h"
#include "inventory/grants/gains.h"
#include "sdk/common/phone_screen_info.h"
#include "sdk/domestic/l_qorvane.h"
#include "ui/daily/jumps.h"
#include "ui/events/event_kit.h"
#include "ui/kit/kit.h"
#include "ui/main_menu/main_panel_manager.h"
#include "windows/base_panel.h"

class DailyTask_Window final : public BasePanel<DailyTask_Window>, public DailyTasks {
public:
    Ref<CellList> rows;
    FIELDS(rows)

    void _OnEnable() override
    {
        rows->fill<EventCard>(ways, [](EventCard &card, const Way &way, int row) {
            const DailyMode mode = DailyMode(row);
            const bool counts = isOpen(mode) && hasTries(mode);
            card.show(text(way.name), {},
                      counts ? toText(modes.at(mode).left()) + "/" + toText(modes.at(mode).allowance()) : "");
            card.object().find("Middle/Sign")->get<Image>()->setSprite(way.sign);
            card.object().find("Middle/Sign")->get<Image>()->setMaterial(isOpen(mode) ? "" : "grey");
            card.object().find("Middle/News")->setActive(isOpen(mode) && hasDot(mode));
            mayJoin(mode) ? card.showAction(text("kit_go")) : card.showWaiting(whyNot(mode));
        });
    }

    void ButtonOfClickJoin(int flag)
    {
        if (size_t(flag) >= std::size(ways) || !mayJoin(DailyMode(flag)))
            return _OnEnable();
        MDebug::Log("daily task: " + std::string(toText(ways[flag].window)));
        if (DailyMode(flag) != DailyMode::Airport)
            return daily::jump(*this, ways[flag].window);
        HidePanelSelf();
        MainPanelManager::Instance()->OpenHomeScene();
    }
    OPERATIONS(ButtonOfClickJoin)

private:
    struct Way {
        const char *name, *sign;
        PanelName window;
    };
    static constexpr Way ways[count] = {
        {"events_mode_prison", "⛓", PanelName::WPrisonPanel},
        {"events_mode_tower", "🗼", PanelName::WPyrelleTowerPanel},
        {"events_mode_guard", "🛡", PanelName::WPolicePanel},
        {"events_mode_airport", "🎈", PanelName::AirportPanel},
        {"events_mode_trial", "⚔", PanelName::KavRoLevelSelect},
        {"events_mode_chase", "🌠", PanelName::UniverseChaseOrdersPanel},
    };

    static std::string whyNot(DailyMode mode)
    {
        constexpr int stagesOfChapter = 9;
        if (isOpen(mode) || mode == DailyMode::HeroTrial)
            return text(isOpen(mode) ? "events_tomorrow" : "events_needs_kavro");
        const int before = firstStage(mode) - 2; // the stage that opens it, from 0
        return text("events_opens_after", before / stagesOfChapter + 1, before % stagesOfChapter + 1);
    }
};
WINDOW(DailyTask_Window, DailyTask_Window)

// Opened by the window of daily tasks.
class RotaryLotteryPanel final : public BasePanel<RotaryLotteryPanel>, public RotaryLottery {
public:
    Ref<PrizeWheel> wheel;
    Ref<Cost> price;
    Ref<Text> remainTimesTxt;
    Ref<Countdown> cdShowTxt;
    FIELDS(costMoney, wheel, price, remainTimesTxt, cdShowTxt)

    void _OnEnable() override
    {
        isPlaying = false;
        SelectAward();
        wheel->cells->fill<ItemCell>(lotteryAward, [](ItemCell &cell, const LotteryItemInfo &prize) {
            cell.show(prize.itemId, prize.itemNum);
        });
        wheel->arrange();
        wheel->mark(lastSelectPos());
        RefreshUI();
    }
    void RefreshUI()
    {
        price->show(Currencies::Diamond, costMoney);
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
    void BtnExit() { isPlaying ? toast("kqe_318") : HidePanelSelf(); }
    void ClearRemainCD() { isPlaying ? toast("kqe_318") : confirm("kqe_365"); }
    OPERATIONS(RefreshUI, BtnNormalDraw, BtnExit, ClearRemainCD)

private:
    Routine runTo(int from, int box)
    {
        isPlaying = true;
        for (int move = 1; move <= box - from + 2 * NUM_OF_AWARD; ++move) {
            co_await unscaledSeconds(0.042f + 0.008f * float(move));
            wheel->mark((from + move) % NUM_OF_AWARD);
        }
        for (int blink = 0; blink < 4; ++blink) {
            co_await unscaledSeconds(0.5f);
            wheel->mark(blink % 2 ? box : -1);
        }
        const LotteryItemInfo prize = lotteryAward.at(size_t(box));
        Gains::SetGetWindowUI(prize.itemId, prize.itemNum, prize.itemQuality);
        _OnEnable();
    }

    bool isPlaying = false;
};
WINDOW(RotaryLotteryPanel, RotaryLottery_Window)

class ActivityCellUIInfo final : public Component {
public:
    Ref<RawImage> BG;
    Ref<Text> title;
    Ref<Object> selectBox;
    FIELDS(BG, title, selectBox)
};
COMPONENT(ActivityCellUIInfo)

// The list of web activities, and the page of one. Opened by the main menu, and by the rules of the list.
class DailyActivityManager final : public BasePanel<DailyActivityManager>, public ActivitySystem {
public:
    Ref<CellList> uiList;
    Ref<WebView> webView; // its object marks where the page stands
    FIELDS(uiList, webView)

    void _OnEnable() override
    {
        whileShown(webView->keyPressed,
                   [this](WebView &, int keyCode) { webView_OnReceivedKeyCode(keyCode); });
        whileShown(webView->loaded, [](WebView &view, bool, const std::string &) { view.show(); });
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
    }
    void appPaused(bool paused) override
    {
        if (std::exchange(isNeedResume, paused && webView->isVisible()))
            webView->show();
        if (paused)
            webView->hide();
    }

    void BtnOfSelectActivityBox(int index)
    {
        for (int cell = 0; cell < uiList->count(); ++cell)
            uiList->cell<ActivityCellUIInfo>(cell).selectBox->setActive(cell == index);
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
    void webView_OnReceivedKeyCode(int keyCode) { keyCode == WebView::BackKey ? HidePanelSelf() : void(); }

    void InitUniView(int index)
    {
        constexpr int leastInset = 10;
        const int screenWidth = Device::screenWidth(), screenHeight = Device::screenHeight();
        const float pixels = float(screenWidth) / Canvas::screenSize().x; // of a unit
        const Rect area = webView->get<RectTransform>()->onCanvas();
        const Vec2 low = Canvas::toScreen({area.x, area.y}) * pixels;
        const Vec2 high = low + Vec2{area.w, area.h} * pixels;
        WebView::Insets insets{std::max(leastInset, screenHeight - int(high.y)), int(low.x),
                               std::max(leastInset, int(low.y)), screenWidth - int(high.x)};

        const LPhoneScreenInfo phone = LQorvane::Instance()->getPhoneScreenInfo();
        const auto inPoints = [&](int length) {
            return int(float(length) / (phone.density > 0 ? phone.density : 1));
        };
        const std::string address = GetWebViewUrl(index, inPoints(screenWidth - insets.left - insets.right),
                                                  inPoints(screenHeight - insets.top - insets.bottom));
        insets.right += std::max(0, phone.width - screenWidth); // the notch

        webView->setInsets(insets);
        webView->showsWhenLoaded = false;
        webView->notice = activityList[size_t(index)].content + "\n\n" + text("events_no_browser");
        webView->load(address);
    }

    bool isNeedResume = false;
};
WINDOW(DailyActivityManager, DailyActivity_Window)
