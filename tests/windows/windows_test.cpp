/*
 * Drives the window manager through opening, closing and going back, and checks the history, the
 * sorting layers and what is left on the screen. Windows made from one class template write what
 * happens to them into a shared string, and a fixture puts up the screen and gives them bare
 * templates. Later tests turn to what windows rely on: server time, gift odds, waiting, grids,
 * models and layers. Several tests change global state, such as the time scale or the tutorial
 * flag, on which the windows' behaviour depends.
 */
#include "data/save/profile.h"
#include "data/tables/data_manager.h"
#include "data/tables/load_datas.h"
#include "data/tables/rows/gear.h"
#include "data/tables/rows/maps.h"
#include "engine/core/draws.h"
#include "engine/core/loop.h"
#include "engine/core/resources.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/store/places.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"
#include "engine/web/http.h"
#include "engine/world/renderer.h"
#include "framework/core/state.h"
#include "framework/notice/tips_window.h"
#include "support/lay_over.h"
#include "support/window_screen.h"
#include "windows/base_panel.h"
#include "windows/kept_windows.h"
#include "windows/layer_marks.h"
#include "windows/new_equipment.h"
#include "windows/spare/gift_offer.h"
#include "windows/views.h"
#include "windows/waitting_window.h"
#include <fstream>
#include <gtest/gtest.h>

namespace {

// Collects the events of the test windows in the order in which they happen. said() takes them
// out.
std::string heard;
std::function<void()> whenHidden; // once

// The number makes each window a type of its own, so that each has its own Instance().
template<int number> class TestWindow : public BasePanel<TestWindow<number>> {
public:
    void _Awake() override { heard += std::string(this->name()) + " awake; "; }
    void _OnEnable() override { heard += std::string(this->name()) + " shown; "; }
    void _OnDisable() override
    {
        heard += std::string(this->name()) + " hidden; ";
        // The hook is emptied before it is called. It may open or hide windows itself, and would
        // otherwise run again from within.
        if (const auto then = std::exchange(whenHidden, nullptr))
            then();
    }
};
using Heroes = TestWindow<1>;
using Team = TestWindow<2>;
using Prison = TestWindow<3>;
using Settings = TestWindow<4>;
using Rename = TestWindow<5>;
using Gift = TestWindow<6>;
using Tea = TestWindow<7>;
WINDOW(Heroes, HerosPanel)
WINDOW(Team, TeamPanel)
WINDOW(Prison, WPrisonPanel)
WINDOW(Settings, Setting_Window)
WINDOW(Rename, ReName_Window)
WINDOW(Gift, FirstChargeGift_Window)
WINDOW(Tea, Tea_Window)

// The game's assets with bare templates for the classes above, and without that of one other window.
void replaceTheirTemplates()
{
    const fs::path assets = Places::dataFolder() + "/assets", over = Places::dataFolder() + "/over";
    fs::create_directories(over / "windows");
    for (const std::string name : {"HerosPanel", "TeamPanel", "WPrisonPanel", "Setting_Window",
                                   "ReName_Window", "FirstChargeGift_Window", "Tea_Window"})
        std::ofstream(over / "windows" / (name + ".xml"))
            << "<object><RectTransform/><" << name << "/></object>";
    layOver(over, Resources::folder, assets);
    // Leaves one window that cannot be built, for the test of a failed opening.
    fs::remove(assets / "windows/BlessPanel.xml");
    Resources::folder = assets;
}

class Windows : public testing::Test {
protected:
    // Members are built before this body runs, so the screen already stands when the templates are
    // replaced. The new ones count for windows opened after that.
    Windows() { replaceTheirTemplates(); }

    std::string said() { return std::exchange(heard, {}); }
    // A window that was never opened counts as not shown.
    bool isShown(PanelName name) { return manager->find(name) && manager->find(name)->isShown(); }
    // The window has to exist, as find() is not checked here.
    int layer(PanelName name) { return manager->find(name)->get<Canvas>()->sortingOrder(); }

    const WindowScreen screen;
    // Is taken from screen and must be declared after it.
    const Ref<UIManagerBase> manager = screen.windows;
};

} // namespace

TEST_F(Windows, aFullWindowTakesThePlaceOfTheOneBefore)
{
    manager->OpenPanel(PanelName::HerosPanel);
    EXPECT_EQ(said(), "HerosPanel awake; HerosPanel shown; ");
    // The old window is hidden before the new one wakes.
    Heroes::Instance()->ShowPanel(PanelName::TeamPanel);
    EXPECT_EQ(said(), "HerosPanel hidden; TeamPanel awake; TeamPanel shown; ");
    EXPECT_EQ(manager->UIPanel, (std::vector{PanelName::HerosPanel, PanelName::TeamPanel}));
    // Going back takes the last entry off the history and shows the one before it. HerosPanel was
    // kept, so it does not wake a second time.
    manager->MyReturn();
    EXPECT_EQ(said(), "TeamPanel hidden; HerosPanel shown; ");
    EXPECT_EQ(manager->UIPanel, std::vector{PanelName::HerosPanel});
}

TEST_F(Windows, oneWithoutANumberIsOpenedByItsName)
{
    manager->OpenPanel(PanelName::HerosPanel);
    Heroes::Instance()->ShowPanel("Tea_Window");
    EXPECT_TRUE(Tea::Instance()->object().isShown());
    EXPECT_TRUE(isShown(PanelName::HerosPanel)); // below the pop-up
    // A name without a template is an error, not a window that silently stays away.
    EXPECT_THROW(Heroes::Instance()->ShowPanel("Coffee_Window"), std::runtime_error);
}

TEST_F(Windows, onlyTheLatestClosedOnesAreKept)
{
    // A window of 200 objects, the root and 199 children, so that a dozen of them weigh something.
    Object &pattern = Object::makePattern("");
    for (int child = 1; child < 200; ++child)
        Object::makePattern("", &pattern);
    const auto open = [&](PanelName name, bool isLeftOpen) {
        // The opening runs as a routine over several frames, so the manager has to start it and
        // frames have to pass before the window counts as opened.
        manager->start(manager->OpenPanelDelay(name, pattern, isLeftOpen, false));
        Loop::frame(0.02f), Loop::frame(0.02f);
        keepLatestWindows(name);
    };
    open(PanelName::Setting_Window, true);
    for (int number = 100; number < 112; ++number)
        open(PanelName(number), false);
    // Opened again, window 100 becomes the latest of the twelve, and 101 and 102 are now the
    // oldest.
    open(PanelName(100), false);
    open(PanelName::MainPanel, true);
    Loop::frame(0.02f);
    for (int number = 100; number < 112; ++number)
        EXPECT_EQ(bool(manager->find(PanelName(number))), number != 101 && number != 102) << number;
    // It is the oldest of them, but it is still open and therefore not dropped.
    EXPECT_TRUE(isShown(PanelName::Setting_Window));
}

TEST_F(Windows, popUpsLieAboveTheMaskAndEachOther)
{
    manager->OpenPanel(PanelName::HerosPanel);
    manager->OpenPanel(PanelName::Setting_Window);
    manager->OpenPanel(PanelName::ReName_Window);
    const Object *mask = Scene::find("PopUpRoot/mask");
    // The layers rise by a hundred with each pop-up: the first lies at 101, the second at 201. The
    // mask lies one below the upper pop-up, here at 200, and so covers the lower one.
    EXPECT_EQ(layer(PanelName::Setting_Window), 101);
    EXPECT_EQ(layer(PanelName::ReName_Window), 201);
    EXPECT_EQ(mask->get<Canvas>()->sortingOrder(), 200);
    const auto alpha = [&] { return manager->find(PanelName::Setting_Window)->get<CanvasGroup>()->alpha(); };
    EXPECT_EQ(alpha(), 0); // only the upper one is seen
    // Closing the upper pop-up takes the mask down to 100 and makes the lower one visible again.
    manager->MyReturn();
    EXPECT_EQ(alpha(), 1);
    EXPECT_EQ(mask->get<Canvas>()->sortingOrder(), 100);
    EXPECT_TRUE(isShown(PanelName::Setting_Window));
    // With the last pop-up the mask goes as well, and the full window beneath was never hidden.
    manager->MyReturn();
    EXPECT_FALSE(mask->isShown());
    EXPECT_EQ(manager->UIPanel, std::vector{PanelName::HerosPanel});
    EXPECT_TRUE(isShown(PanelName::HerosPanel));
}

// The mask would cover the lower one, and nothing could be pressed any more.
TEST_F(Windows, aPopUpThatIsOpenedTwiceIsClosedOnce)
{
    for (const PanelName name :
         {PanelName::Setting_Window, PanelName::ReName_Window, PanelName::ReName_Window})
        manager->OpenPanel(name);
    // One closing is enough for both openings, and the mask falls back below Setting_Window.
    manager->HidePanel(PanelName::ReName_Window);
    EXPECT_EQ(Scene::find("PopUpRoot/mask")->get<Canvas>()->sortingOrder(),
              layer(PanelName::Setting_Window) - 1);
}

// The next reward in the same window, or the next offer in another.
TEST_F(Windows, aPopUpMayBeFollowedByAnother)
{
    const Object *mask = Scene::find("PopUpRoot/mask");
    manager->OpenPanel(PanelName::ReName_Window);
    for (const PanelName next : {PanelName::ReName_Window, PanelName::Setting_Window}) {
        // Opens the next window from within _OnDisable(), while the manager is still busy closing
        // the old one. The mask has to end up beneath the new window and not be put away with the
        // old.
        whenHidden = [&] { manager->OpenPanel(next); };
        manager->HidePanel(PanelName::ReName_Window);
        EXPECT_TRUE(isShown(next));
        EXPECT_EQ(layer(next), mask->get<Canvas>()->sortingOrder() + 1);
    }
    // Setting_Window is still open from the loop. Hiding it opens another pop-up in the middle of
    // the clearing, and even so no mask may remain.
    whenHidden = [&] { manager->OpenPanel(PanelName::ReName_Window); };
    manager->DestroyPanel();
    EXPECT_FALSE(mask->isShown());
}

TEST_F(Windows, aBarBesideTheFullWindowsIsNone)
{
    // The bar lies where full windows lie, but has no window's name. The manager must neither
    // report it as the current window nor trip over it.
    Object::make("Bar", Scene::find("NormalRoot"));
    EXPECT_EQ(manager->GetCurrentOpenPanel(), PanelName::MainPanel);
    manager->OpenPanel(PanelName::HerosPanel);
    manager->OpenPanel(PanelName::TeamPanel);
    EXPECT_FALSE(isShown(PanelName::HerosPanel));
    EXPECT_EQ(manager->GetCurrentOpenPanel(), PanelName::TeamPanel);
}

TEST_F(Windows, whatIsMissingDoesNotCostTheWindowThatIsThere)
{
    manager->OpenPanel(PanelName::HerosPanel);
    // The opening has to fail before the current window is given up, or the player would be left
    // with an empty screen.
    EXPECT_THROW(Heroes::Instance()->ShowPanel(PanelName::BlessPanel), std::runtime_error);
    EXPECT_TRUE(isShown(PanelName::HerosPanel));
}

TEST_F(Windows, aWindowMayComeFromATemplateOfItsCaller)
{
    manager->OpenPanel(PanelName::HerosPanel);
    Object &pattern = Object::makePattern("Drawn elsewhere");
    // This pattern does not come from a file, so it needs the window's class added by hand.
    pattern.add<Settings>();
    manager->start(manager->OpenPanelDelay(PanelName::Setting_Window, pattern, true, true));
    // The window appears only after a frame has passed.
    EXPECT_FALSE(isShown(PanelName::Setting_Window));
    Loop::frame(0.1f);
    EXPECT_TRUE(isShown(PanelName::Setting_Window));
    EXPECT_EQ(layer(PanelName::Setting_Window), 101);
}

// A pop-up that was left open lies between two full windows in the history.
TEST_F(Windows, backNeverLeavesAnEmptyScreen)
{
    manager->OpenPanel(PanelName::WPrisonPanel);
    manager->OpenPanel(PanelName::Setting_Window);
    manager->OpenPanel(PanelName::TeamPanel);
    TimeDataManager::isServerTime = false;      // the prison would not open anew
    // The history still holds the prison with the pop-up above it.
    manager->DeletePanel(PanelName::TeamPanel); // windows take themselves out of the history
    manager->MyReturn();                        // the pop-up lies on top
    EXPECT_FALSE(isShown(PanelName::Setting_Window));
    // The prison has to be shown as it is, since opening it needs the server's time.
    manager->MyReturn();
    EXPECT_TRUE(isShown(PanelName::WPrisonPanel));
}

TEST_F(Windows, aWindowMayHaveItsOwnWayBack)
{
    manager->OpenPanel(PanelName::HerosPanel);
    manager->OpenPanel(PanelName::Setting_Window);
    // Each entry names an object, a method and its argument. When a window has such a list,
    // MyReturn() calls it in place of closing the window.
    Settings::Instance()->function = {{manager->find(PanelName::HerosPanel), "HidePanelSelf", ""}};
    manager->MyReturn();
    EXPECT_FALSE(isShown(PanelName::HerosPanel));
    EXPECT_TRUE(isShown(PanelName::Setting_Window)); // it has to close itself
}

TEST_F(Windows, theServersTimeIsAskedForAFewTimes)
{
    int pages = 0;
    // The page answers, but with an empty text, so the time stays unknown.
    Http::standIn = [&](const std::string &, const Http::Form &) { return ++pages, Http::Answer{200, ""}; };
    TimeDataManager::isServerTime = false;
    TimeDataManager::Instance().INTERNET_TIME_URL2 = "page";
    std::string said;
    for (int i = 0; i < 5; ++i) {
        // The first attempt is made offline. It gets a message of its own and does not use up one
        // of the tries.
        Device::online = i > 0;
        manager->OpenPanel(PanelName::WPrisonPanel);
        // The latest message is the last child of the tips window.
        const Object *toast = TipsWindow::Instance().object().children().back();
        said += toast->find("tip")->get<Text>()->text() + " ";
    }
    // Three online attempts are answered with kqe_275. The first of them asks the publisher and
    // the other two the page, which makes two pages. The fifth opening asks nobody and says
    // kqe_274.
    EXPECT_EQ(said, "kqe_273 kqe_275 kqe_275 kqe_275 kqe_274 ");
    EXPECT_EQ(pages, 2); // the first time the publisher is asked
    EXPECT_FALSE(isShown(PanelName::WPrisonPanel));
    // During a tutorial the window opens although the time is still unknown.
    TutorialState::TutorialPlaying = true;
    manager->OpenPanel(PanelName::WPrisonPanel);
    EXPECT_TRUE(isShown(PanelName::WPrisonPanel));
}

TEST_F(Windows, gatesTellWhyTheyAreClosed)
{
    manager->OpenPanel(PanelName::HerosPanel);
    Panel &window = *Heroes::Instance();
    PlayerDataManager::Instance().Player.Scene = 5;
    // Null means that the gate is closed. Somewhere between scene 5 and scene 12 it opens.
    EXPECT_EQ(window.CheckCondition(PanelName::WPrisonPanel), PanelName::Null);
    PlayerDataManager::Instance().Player.Scene = 12;
    EXPECT_EQ(window.CheckCondition(PanelName::WPrisonPanel), PanelName::WPrisonPanel);
    // A -1 is a place without a hero, and one such place closes the gate with a message.
    HubState::ToPlayRoleID = {3, -1, 7};
    EXPECT_EQ(window.CheckCondition(PanelName::PvpSelectPanel), PanelName::Null);
    EXPECT_TRUE(TipsWindow::isHaveWindow);
    HubState::ToPlayRoleID = {3, 1, 7};
    EXPECT_EQ(window.CheckCondition(PanelName::PvpSelectPanel), PanelName::PvpSelectPanel);

    // The jump passes the same gate, which scene 12 above has opened.
    window.call("InterfaceJump", std::string("WPrisonPanel")); // as a template's button does
    EXPECT_EQ(UIManagerBase::Instances->GetCurrentOpenPanel(), PanelName::WPrisonPanel);
}

TEST_F(Windows, giftsAreOfferedByTheirOddsAndSoManyTimes)
{
    // The two arguments of JudgeOpenGift() make up this key, 14 and 1. It is held by reference, so
    // the counts that the function lowers can be read here.
    ChargingData &point = **DataManager::Chargings().find("14_1");
    point.ChargingID = {182, 182, 185};
    point.Probability = {50, 30, 30};
    point.Num = {0, 2, 1};
    PlayerDataManager::Instance().Player.vipLevel = 2; // has outgrown the last of them
    EXPECT_FALSE(JudgeOpenGift(14, 9));
    // A roll is measured against the odds of the gifts that are left, added up in order. The first
    // gift has none left, so its 50 does not count: 29 falls to the second (below 30), 30 to the
    // third (below 60) and 60 to none. The third is used up without being shown, because the
    // player has outgrown it. After that 30 falls to none, and 0 takes the last of the second.
    const struct {
        float roll;
        bool isShown;
        std::vector<int> left;
    } cases[] = {{60, false, {0, 2, 1}}, {29, true, {0, 1, 1}}, {30, false, {0, 1, 0}},
                 {30, false, {0, 1, 0}}, {0, true, {0, 0, 0}},  {0, false, {0, 0, 0}}};
    for (const auto &[roll, isShown, left] : cases) {
        // Fixes the next draw, so each case needs to be scripted just before its call.
        Draws::script({roll});
        EXPECT_EQ(JudgeOpenGift(14, 1), isShown) << roll;
        EXPECT_EQ(point.Num, left) << roll;
    }
}

TEST_F(Windows, aBattleKeepsTheHistoryAndDropsTheWindows)
{
    for (const PanelName name : {PanelName::HerosPanel, PanelName::TeamPanel, PanelName::Setting_Window})
        manager->OpenPanel(name);
    // Windows named here do not come back into the history after the battle.
    UIManagerBase::beDestroyPanel = {PanelName::Setting_Window};
    // The history has to be recorded before the windows are destroyed.
    manager->RecordUIPanel();
    manager->DestroyPanel();
    EXPECT_FALSE(manager->find(PanelName::TeamPanel));
    EXPECT_FALSE(Team::Instance());
    manager->ResetUIPanel();
    EXPECT_EQ(manager->UIPanel, (std::vector{PanelName::HerosPanel, PanelName::TeamPanel}));
    // The list is static and would otherwise reach into the tests that follow.
    UIManagerBase::beDestroyPanel.clear();
}

TEST_F(Windows, whatEndsWithTheShowing)
{
    manager->OpenPanel(PanelName::HerosPanel);
    Event<> paid;
    int told = 0, late = 0;
    // Listening twice to the same event from one showing must count once, so told is 1 and not 2
    // after the payment.
    for (int i = 0; i < 2; ++i) // _OnEnable() may run again to refresh the window
        Heroes::Instance()->whileShown(paid, [&] { ++told; });
    Heroes::Instance()->DelayAction(1, [&] { ++late; });
    paid();
    manager->HidePanel(PanelName::HerosPanel);
    // The window is hidden now, so this listener is never called.
    Heroes::Instance()->whileShown(paid, [&] { ++told; });
    paid();
    // Two seconds are more than the delay of one, but hiding the window has already cancelled the
    // action.
    Loop::frame(2);
    EXPECT_EQ(told, 1);
    EXPECT_EQ(late, 0);
}

TEST_F(Windows, nobodyWaitsForEver)
{
    // The waiting has to end by real time, since a stopped game would otherwise never get out of
    // it.
    Time::scale = 0;
    manager->OpenPanel(PanelName::HerosPanel);
    manager->OpenPanel(PanelName::TeamPanel);
    const Image &veil = Scene::find("PopUpRoot/mask")->add<Image>();
    manager->OpenPanel(PanelName::Waitting_Window);
    EXPECT_LT(veil.alpha(), 1);
    // After exactly 15 seconds the window still waits; the tenth of a second after that closes it.
    Loop::frame(15);
    EXPECT_TRUE(isShown(PanelName::Waitting_Window));
    EXPECT_FALSE(HubState::isCanReturn);
    Loop::frame(0.1f);
    EXPECT_FALSE(isShown(PanelName::Waitting_Window));
    // Giving up also goes back one window, from TeamPanel to HerosPanel.
    EXPECT_TRUE(isShown(PanelName::HerosPanel));
    EXPECT_TRUE(HubState::isCanReturn);

    int gaveUp = 0;
    // With a callback and a limit of 2 seconds, the callback runs once and the window below stays.
    WaittingWindow::OnShow([&] { ++gaveUp; }, 2);
    manager->OpenPanel(PanelName::Waitting_Window);
    Loop::frame(3);
    EXPECT_EQ(gaveUp, 1);
    EXPECT_TRUE(isShown(PanelName::HerosPanel));
}

TEST_F(Windows, aNewPieceShowsItsQuality)
{
    TipsWindow &tips = TipsWindow::Instance();
    const auto piece = std::make_shared<EquipmentData>();
    piece->Quality = 4;
    // The tips window merely reports the piece, and this listener draws it. It has to be there
    // before the window is opened.
    TipsWindow::equipmentShown.listen(drawNewEquipment);
    tips.OpenEquWindow(true, piece);
    EXPECT_TRUE(tips.EquWindow->isShown());
    EXPECT_EQ(tips.EquWindow->find("EquQualityIcon")->get<Image>()->sprite(), SpriteOfQuality(4));
    tips.OpenEquWindow(false, nullptr);
    EXPECT_FALSE(tips.EquWindow->isShown());
}

TEST_F(Windows, gridsHaveWholeRows)
{
    struct Case {
        int begin, count, row, cells;
    };
    // Ten cells in rows of 4 are filled up to 12. Four already make a whole row, and a row of 0
    // leaves the count at 3.
    for (const Case &each : {Case{0, 10, 4, 12}, {4, 4, 4, 4}, {0, 3, 0, 3}}) {
        Object &cell = Object::make("cell"), &grid = Object::make("grid");
        grid.add<GridLayout>();
        CreatBackpackCell(cell, grid, each.begin, each.count, each.row, {}, "item");
        EXPECT_EQ(grid.childCount(), each.cells);
        // The names count on from begin, so the second grid starts with "item4".
        EXPECT_EQ(grid.child(0)->name(), "item" + std::to_string(each.begin));
        EXPECT_GT(grid.get<RectTransform>()->size().x, 0);
    }
}

TEST_F(Windows, aGridThatNeedsLessKeepsAFewRows)
{
    Object &grid = Object::make("grid");
    std::vector<int> records(20);
    for (int i = 0; i < 20; ++i)
        Object::make("cell", &grid);
    // Nine cells in rows of 4 need 3 rows. At least 4 rows make 16 cells, while at least 2 leave
    // the 3 that are needed, which makes 12. The records are cut to the same length.
    for (const auto &[rows, cells] : {std::pair(4, 16), {2, 12}}) {
        CheckCellnum(grid, 9, 4, rows, records);
        EXPECT_EQ(grid.childCount(), cells);
        EXPECT_EQ(records.size(), size_t(cells));
    }
}

// Also when it is asked for twice in a frame, as by a window that refreshes itself.
TEST_F(Windows, aStandShowsOneModel)
{
    Object &stand = Object::make("stand");
    const Object &knight = Object::makePattern("knight"), &mage = Object::makePattern("mage");
    SetModel(stand, &knight);
    const Ref<Object> shown = stand.child(0);
    // The same pattern again must leave the model in place and not build another.
    SetModel(stand, &knight);
    EXPECT_EQ(shown, stand.child(0));
    SetModelNotImmediate(stand, &mage);
    // The second request comes before the first is carried out, and still a single mage may stand
    // there afterwards.
    SetModelNotImmediate(stand, &mage);
    Loop::frame(0.1f);
    ASSERT_EQ(stand.childCount(), 1);
    EXPECT_EQ(stand.child(0)->name(), "mage");
}

TEST_F(Windows, whatLiesAboveAPopUpMovesWithIt)
{
    Object &popUp = Object::make("PopUp", Scene::find("PopUpRoot"));
    Object &badge = Object::make("badge", &popUp), &model = Object::make("model", &popUp);
    Object &page = Object::make("page", &popUp);
    badge.add<ResetPanelChilrenLayer>().ThisLayer = 2;
    model.add<ResetPanelChilrenLayer>().ThisLayer = 5;
    // A model has no canvas, so its layer is set on the renderer.
    const auto &solid = model.add<Solid>();
    page.add<ResetPanelChilrenLayerForSpeacial>();
    auto &base = popUp.add<ResetPanelLayer>();
    // ThisLayer is added to the layer of the pop-up anew each time. The badge lies at 103 and then
    // at 203, and does not pile up to more.
    for (const int layer : {101, 201}) {
        base.Layer = layer;
        base.SetLayer();
        EXPECT_EQ(badge.get<Canvas>()->sortingOrder(), layer + 2);
        EXPECT_EQ(solid.sortingOrder, layer + 5);
        EXPECT_FALSE(page.get<Canvas>());
    }
}
