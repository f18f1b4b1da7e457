#include "engine/core/log.h"
#include "engine/core/template_reader.h"
#include "engine/core/time.h"
#include "engine/ui/gold_button.h"
#include "engine/world/animator.h"
#include "framework/text/times.h"
#include "support/game_tables.h"
#include "support/pass.h"
#include "support/window_screen.h"
#include "ui/kit/kit.h"
#include "ui/kit/road.h"
#include "windows/base_panel.h"
#include <gtest/gtest.h>

namespace kit_test {

struct Booth final : BasePanel<Booth> {
    Ref<CellList> list;
    Ref<Tabs> tabs;
    Ref<Pages> pages;
    Ref<AmountPicker> amount;
    Ref<Cost> price;
    Ref<Countdown> left;
    Ref<ModelStand> stand;
    Ref<StatList> stats;
    std::string heard;

    void Hear(int number) { heard += toText(number) + ' '; }
    FIELDS(list, tabs, pages, amount, price, left, stand, stats)
    OPERATIONS(Hear)
};
COMPONENT(Booth)

struct Kit : testing::Test, WindowScreen {
    Ref<Booth> booth;

    void SetUp() override
    {
        readGameTables();
        const Log::Capture log;
        const Object *pattern = readTemplate("booth", R"(<fullWindow name="BlessPanel"><Booth/>
            <header><rulesButton rules="kit_empty"/></header>
            <tabs name="tabs" pages="/pages" onChanged="Hear"><tab name="A"/><tab name="B"/></tabs>
            <pages name="pages" templates="parts/Line"><object name="Second"/></pages>
            <list name="list"><goods onClick="Hear"/></list>
            <amount name="amount" sure="/price" onChanged="Hear"/><priceButton name="price"/><countdown name="left" onEnded="Hear 99"/>
            <stand name="stand"/><stats name="stats"/></fullWindow>)");
        ASSERT_EQ(log.text, "");
        booth = pattern->copy(Scene::find("NormalRoot")).get<Booth>();
    }
    void press(const char *path) { booth->object().find(path)->get<Button>()->click(); }
};

TEST_F(Kit, AListEndsOnAWholeRowOrOnHalfAOne)
{
    booth->list->showGoods(std::vector(30, 1), std::vector(30, 1));
    for (const float height : {400.f, 430.f, 460.f, 490.f, 520.f}) {
        booth->list->rect().setHeight(height);
        pass(0.1f);
        const float end = booth->list->rect().onCanvas().y;
        for (int i = 0; i < 30; ++i) {
            const Rect cell = booth->list->cell<Widget>(i).rect().onCanvas();
            const bool isCut = cell.y < end - 1 && cell.top() > end + 1;
            EXPECT_NEAR(isCut ? (cell.top() - end) / cell.h : 0.5f, 0.5f, 0.1f) << "in a view of " << height;
        }
    }
}

TEST_F(Kit, AListUsesItsCellsAgainAndSaysWhenItIsEmpty)
{
    booth->list->showGoods({1, 2, 3}, {5, 123456, 1});
    ItemCell &second = booth->list->cell<ItemCell>(1);
    EXPECT_EQ(second.count->text(), "123K");
    press("Body/list/Content/Cell2");
    EXPECT_EQ(booth->heard, "2 ");
    second.setLocked(true);

    booth->list->showGoods({}, {});
    EXPECT_TRUE(booth->list->hint->isShown());
    EXPECT_FALSE(second.isShown());
    booth->list->showGoods({1, 1}, {7, 8});
    EXPECT_FALSE(booth->list->hint->isShown());
    EXPECT_EQ(second.count->text(), "8");
    EXPECT_FALSE(second.lock->isShown());
}

TEST_F(Kit, AttributesThatAreNothingAreLeftOutAndWorseOnesAreRed)
{
    booth->stats->showChange({.HP = 100, .Attack = 20}, {.HP = 100, .Attack = 15});
    ASSERT_EQ(booth->stats->lines().count(), 2);
    EXPECT_FALSE(booth->stats->lines().cell<StatLine>(0).Next->isShown());
    const StatLine &attack = booth->stats->lines().cell<StatLine>(1);
    EXPECT_EQ(attack.Next->text(), "15");
    EXPECT_TRUE(attack.Next->color() == Theme::Bad);
}

TEST_F(Kit, ACellThatItsOwnerHidesStaysHiddenWhenTheListFirstComes)
{
    Object &unseen = booth->list->object().copyPattern();
    const Ref<CellList> list = unseen.get<CellList>();
    list->showGoods({1, 2}, {1, 1});
    list->cell<Object>(0).setActive(false);
    unseen.setParent(&booth->object());
    EXPECT_FALSE(list->cell<Object>(0).isShown());
    EXPECT_TRUE(list->cell<Object>(1).isShown());
}

TEST_F(Kit, WhatIsOwnedAndNeededFitsIntoACell)
{
    booth->list->showGoods({2}, {1});
    ItemCell &cell = booth->list->cell<ItemCell>(0);
    const std::tuple<int, int, const char *> cases[] = {
        {3, 5, "3/5"},
        {42520, 200, "<color=#A9B0C4>42K/</color>200"}, // plenty steps back behind the price
        {42520, 60000, "42K/60K"},
        {42520, 42600, "42520/42600"}};
    for (const auto &[owned, needed, shown] : cases) {
        ItemsManager::Instances().SetItems(2, owned);
        cell.showNeed(2, needed);
        EXPECT_EQ(cell.count->text(), shown);
    }
}

TEST_F(Kit, AmountsAndTimesAreWrittenInOneWay)
{
    const std::pair<const char *, const char *> amounts[] = {{"9500", "9500"},
                                                             {"1382400", "1,382,400"},
                                                             {"+20000 / 100000", "+20,000 / 100,000"},
                                                             {"0.12345", "0.12345"},
                                                             {"12:30:45", "12:30:45"},
                                                             {"<color=#123456>50000</color>", "50,000"},
                                                             {"Captain 84315", "Captain 84315"}};
    Text &text = booth->object().add<Text>();
    for (const auto &[given, wanted] : amounts) {
        text.set(given);
        std::string shown;
        for (const TextCharacter &character : text.layout().characters())
            if (character.advance > 0)
                shown += char(character.code);
        EXPECT_EQ(shown, wanted);
    }
    EXPECT_EQ(timeText(12 * TimeSpan::day + 3), "kit_days");
    EXPECT_EQ(timeText(3725), "01:02:05");
    EXPECT_EQ(timeText(1199), "19:59");
}

TEST_F(Kit, AWindowHasOneGoldButton)
{
    const Object *pattern =
        readTemplate("choice", R"(<popup><mainButton name="Upper"/><mainButton name="Lower"/>
        <footer><button name="Other"/></footer></popup>)");
    const Ref<Object> window = pattern->copy(Scene::find("NormalRoot"));
    const auto faceOf = [&](const char *name) {
        pass(0.05f);
        return window->find(std::string("Box/Body/") + name)->get<Image>()->sprite().name();
    };
    EXPECT_EQ(faceOf("Upper"), "button");
    EXPECT_EQ(faceOf("Lower"), "button-main");
    window->find("Box/Body/Lower")->get<Button>()->setInteractable(false);
    EXPECT_EQ(faceOf("Upper"), "button-main");
    EXPECT_EQ(faceOf("Lower"), "button");
}

TEST_F(Kit, OfAListTheFirstPrizeIsGold)
{
    const Object *pattern =
        readTemplate("prizes", R"(<popup><goodButton name="First"/><goodButton name="Second"/>
        <mainButton name="All"/></popup>)");
    const Ref<Object> window = pattern->copy(Scene::find("NormalRoot"));
    const auto golden = [&] {
        pass(0.05f);
        std::string names;
        for (const Object *button : window->find("Box/Body")->children())
            if (button->isActive() && button->get<Image>()->sprite().name() == "button-main")
                names += button->name();
        return names;
    };
    EXPECT_EQ(golden(), "All");
    window->find("Box/Body/All")->setActive(false);
    EXPECT_EQ(golden(), "First");
}

TEST_F(Kit, GoldLeadsOnToTheTabOnWhichSomethingFreeWaits)
{
    const Object *pattern = readTemplate("pages", R"(<popup>
        <tabs name="Tabs"><tab name="Open"/><tab name="Sale"/><tab name="Gift"/></tabs>
        <mainButton name="Claim"/></popup>)");
    const Ref<Object> window = pattern->copy(Scene::find("NormalRoot"));
    const Ref<Tabs> tabs = window->getBelow<Tabs>();
    const auto golden = [&] {
        pass(0.05f);
        std::string names;
        for (const GoldButton *button : window->getAllBelow<GoldButton>())
            if (button->isGold())
                names += button->object().name();
        return names;
    };
    tabs->setDot(1, true, true);
    tabs->setDot(2, true);
    EXPECT_EQ(golden(), "Claim");
    window->find("Box/Body/Claim")->setActive(false);
    EXPECT_EQ(golden(), "Gift");
    tabs->choose(2);
    EXPECT_EQ(golden(), "");
}

TEST_F(Kit, WithAnAmountOfNothingItsButtonIsNotReady)
{
    const auto button = booth->price->object().getAbove<GoldButton>();
    booth->amount->setRange(0, 5);
    booth->amount->set(3);
    EXPECT_EQ(booth->amount->value(), 3);
    EXPECT_FALSE(button->isIdle);
    booth->amount->set(0);
    EXPECT_EQ(booth->amount->value(), 0);
    EXPECT_TRUE(button->isIdle);
}

TEST_F(Kit, AtARoadThePrizeWhoseTurnItIsStandsOut)
{
    const Object *pattern = readTemplate("way", R"(<road name="Way" size="900,300"><milestone/></road>)");
    const Ref<CellList> way = pattern->copy(Scene::find("NormalRoot")).getBelow<CellList>();
    using enum ClaimState;
    way->fill<Milestone>(std::array{Claimed, Ready, Open, Open},
                         [](Milestone &stop, ClaimState state) { stop.show("", 1, 10, state); });
    pass(0.05f);
    const auto sizeOf = [&](int i) { return way->cell<Object>(i).localScale().x; };
    EXPECT_GT(sizeOf(1), sizeOf(0));
    EXPECT_EQ(sizeOf(2), sizeOf(3));
    EXPECT_TRUE(way->cell<Milestone>(0).goods->tick->isShown());
    EXPECT_TRUE(way->cell<Milestone>(1).Collect->isShown());
}

TEST_F(Kit, ControlsTellOfThePlayersChoicesOnly)
{
    press("Body/tabs/B");
    EXPECT_TRUE(booth->pages->page(1)->isShown());
    EXPECT_FALSE(booth->pages->page(0)->isShown());
    booth->tabs->choose(0);
    booth->amount->setRange(1, 4);
    for (const char *button : {"Less", "More", "Most", "More"})
        press((std::string("Body/amount/") + button).c_str());
    booth->left->runFor(0);
    pass(1);
    EXPECT_EQ(booth->heard, "1 2 4 99 ");
}

TEST_F(Kit, APriceIsRedUntilItCanBePaid)
{
    ItemsManager::Instances().SetItems(Currencies::Gold, 9);
    booth->price->show(Currencies::Gold, 10);
    EXPECT_EQ(booth->price->amount->color(), Theme::Bad);
    EXPECT_FALSE(pay({{Currencies::Gold, 5}, {Currencies::Gold, 5}}, {}, [] {}));
    ItemsManager::Instances().AddItems(Currencies::Gold, 1);
    EXPECT_NE(booth->price->amount->color(), Theme::Bad);
    EXPECT_TRUE(pay({{Currencies::Gold, 10}}));
    EXPECT_EQ(booth->price->amount->color(), Theme::Bad);
}

TEST_F(Kit, AnAnswerSettlesOnceAndShowsOnlyToWhoAsked)
{
    std::string done;
    const auto ask = [&]() -> std::function<void(int)> {
        return booth->answer([&](int reply) { done += "settle" + toText(reply) + ' '; },
                             [&](int) { done += "show "; });
    };
    const auto inTime = ask(), late = ask();
    inTime(1);
    inTime(1);
    booth->object().setActive(false);
    booth->object().setActive(true);
    late(2);
    EXPECT_EQ(done, "settle1 show settle2 ");
}

TEST_F(Kit, AFigureGoesOnWhileTheGameStands)
{
    booth->stand->show(readTemplate("figure", "<object><Animator/></object>"));
    const auto animator = booth->stand->model()->get<Animator>();
    animator->play("Idle");
    Time::scale = 0;
    pass(0.5f);
    Time::scale = 1;
    EXPECT_GT(animator->current().time, 0);
}

TEST_F(Kit, TheBackKeyClosesTheRulesFirst)
{
    press("Header/RulesButton");
    EXPECT_TRUE(Scene::find("RulesPopup"));
    windows->MyReturn();
    EXPECT_FALSE(Scene::find("RulesPopup"));
    EXPECT_EQ(windows->UIPanel, std::vector{PanelName::BlessPanel});
}

}
