/*
 * Walks the windows one after another, writes down what their shown objects look like, and
 * compares two such records made before and after a restart. A round opens a window from the main
 * menu, looks at it page by page, and closes it again before the next. Since some things change
 * without a restart, sightsNow() makes several rounds and marks what differed between them, and
 * expectSights() then ignores the marked places. A place is a path of object names under the
 * window, so it must come out the same in each run.
 */
#include "app/workshop/monkey/sights.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/resources.h"
#include "engine/core/scene.h"
#include "engine/steps/steps.h"
#include "engine/ui/gold_button.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "features/daily/seven_days/seven_day_data_manager.h"
#include "framework/notice/tips_window.h"
#include "inventory/heroes/roster.h"
#include "ui/kit/displays.h"
#include "ui/kit/tabs.h"
#include "windows/kept_windows.h"
#include "windows/lasting.h"
#include "windows/ui_manager_base.h"

#include <fmt/format.h>
#include <regex>

namespace workshop::monkey {

// --- One look

// "00:01:23", "2d 3h", "5 min"
static std::string withoutTimes(const std::string &text)
{
    // "00:01:23" becomes "*" and "2d 3h" becomes "* *". The \b keeps a unit from matching the
    // start of a longer word, so "5 minions" stays as it is.
    static const std::regex times(R"(\d+(:\d\d)+|\d+ ?((d|h|m|s|min|days)\b|天|小时|小時|分钟|分鐘|分|秒))");
    return std::regex_replace(text, times, "*");
}

// Which button is gold depends on what the player has done in this run, so its plain face counts.
static Sprite faceOf(const Image &image)
{
    const auto button = image.get<GoldButton>();
    return button && button->isGold() ? button->face(false) : image.sprite();
}

// Gives one line such as: shown "Lv 5" icon 0.50 off. It begins with "shown" in any case, so it
// can equal neither of the marks "*" and "not shown". The text of a Countdown is left out
// altogether.
static std::string stateOf(const Object &object)
{
    std::string state = "shown";
    if (const auto text = object.get<Text>(); text && !object.get<Countdown>())
        state += " \"" + withoutTimes(text->text()) + '"';
    // Two decimals hide tiny differences of a bar: 0.499 and 0.501 both give 0.50.
    if (const auto image = object.get<Image>(); image && image->sprite())
        state += fmt::format(" {} {:.2f}", faceOf(*image).name(), image->fillAmount());
    if (const auto control = object.get<Selectable>(); control && !control->answers())
        state += " off";
    return state;
}

// The prison's two hours may end between the looks, and a gift for the time online may become ready.
static bool changesByItself(const std::string &place)
{
    // The welfare window is matched by its beginning, because lookAtPages() puts the bar and the
    // number of the tab behind the window's name.
    return place == "WPrisonPanel" || (place.starts_with("WelfareCenter_Window") &&
                                       (place.ends_with("/Online") || place.ends_with("/OnlineAward")));
}

// Each day has wares, rivals and videos of its own, and lets a harvest ripen.
static bool changesByDay(const std::string &place)
{
    // These are beginnings of places. A bare window name covers its pages as well, while one with
    // "-" and a bar's name covers just the pages reached through that bar.
    static constexpr std::string_view windows[] = {
        "HomeCameraNearPanel",      "HomeDisplayPanel", "RankManagerPanel_Window", "SHeroAidADGift_Window",
        "SkinShopPanel-selectBox3", "UnionShop_Window", "WPyrelleTowerPanel",      "WShopPanel-allShops"};
    return std::ranges::any_of(windows, [&](std::string_view each) { return place.starts_with(each); });
}

// Goes down the tree depth first and records the shown children, not the object it starts from. A
// hidden child is skipped with everything below it, and so is a place that changes by itself.
static void look(const Object &object, const std::string &place, Sights &sights)
{
    if (changesByItself(place))
        return;
    std::map<std::string, int> namesakes;
    for (const Object *child : object.children()) {
        // Siblings of one name are told apart by number: "Item", then "Item[2]". Hidden ones are
        // counted too, so the second stays "Item[2]" when the first is hidden, and a change of one
        // does not rename the others.
        const int number = ++namesakes[child->name()];
        if (!child->isShown())
            continue;
        const std::string its = place + '/' + child->name() + (number > 1 ? fmt::format("[{}]", number) : "");
        sights[its] = stateOf(*child);
        look(*child, its, sights);
    }
}

// --- The round

static bool isLeftOut(PanelName name)
{
    using enum PanelName;
    static constexpr PanelName windows[] = {
        // They lead out of the menu.
        Cover, MainPanel,
        // Others speak and fight there, or each run draws anew what they show.
        AdsMain_Window, Chat_Window, ForlanCallPanel, DailyActivity_Window, MultiPvp,
        MultiPVPPlayerInfo_Window, PVPPlayerInfo_Window, RankPlayerInfo_Window, RotaryLottery_Window,
        SearchGameUnionPanel, LightVariation_Window,
        // They show what was chosen elsewhere in this run. What the player owns of it is compared by itself.
        AdsEgySup_Window, AdsLucky_Window, AdsSkin_Window, AdsUseChip_Window, AirportMissionComplete_Window,
        BackpackSelectSell_Window, BlessPanel, BlessUpgradePanel, BuyLigthStone_Window, BuyXiaoJianDao_Window,
        CallHero_Window, CapsuleLevel_Window, CardBreak_Window, CardBreakOverPanel_Window, CardEffect_Window,
        CardInfoPanel_Window, CardLevelUpPanel, CardRemould_Window, ChatInfo_Window, ChoiceleveLUpChip_Window,
        CompleteAdvance, CueNotOpen_Window, EquipmentBreak_Window, EquipmentPanel, EquipmentRemould_Window,
        EquipUpgradeResult_Window, FightPanel, ForlanFusePanel, ForlanReadyFightPanel, FuDaiPreview_Window,
        GetHero, GetHeroFragment_Window, GetPowerGemReward_Window, GrabRedEnvelopes_Window, HeroBreakPanel,
        HerosAdvance_Window, HerosDebris_Window, HeroShowPanel, HerosPanel, HomeAdvance_Window,
        HomeBuildingPanel, HomeReward_Window, HomeSelected_Window, HomeSpeedUp_Window, HomeTaskFail_Window,
        ImprovePower_Window, KavRoCompoundPanel, KavRoEnterLevelPanel, LevelUpResult_Window,
        LevelUpSkill_Window, MackSureBuyGod_Window, MailShow_Window, MakeSureBuyHorner_Window,
        MakeSureGetFragment_Window, MakeSureLevelUp_Window, MakeSureUseAdvanced_Window,
        ModifyUnionIcon_Window, ModifyUnionLevel_Window, MonthCardDemoPanel, MultiPvpHeroPanel,
        NoEnoughStone_Window, NoEnoughXJD_Window, NormalFailPanel, ParticularUpgradeSkin_Window,
        PellanReadyFightPanel, PoliceSuccessPanel, Preview_Window, PurchaseConfirm_Window, PVPEndPanel,
        RateShow_Window, ReceiveReward_Window, ReplaceCard_Window, SignInAward_Window, SkinMallPanel,
        SparkReadyPanel, SpecialEquipmentPanel, StrengthenSkinPanel_Window, SuccessPanel, SwapDebris_Window,
        SweepResults_Window, TestSkinEnd_Window, TiesUpgrade_Window, TollgatePanel, UnionIntroduction_Window,
        UniversalDebris_Window, UniverseChaseOrdersHeroPanel, UpgradeSkinFailPanel_Window,
        UpgradeSkinPanel_Window, UseAdvanced_Window, UseEnergyPower_Window, WarningSweep_Window,
        WatchADForReward_Window, WChangePanel, WorldSelectHeroPanel, WPrisonReadyPanel, WSetTeamPanel,
        WSweepPanel};
    if (name == SevenDayPanel && !SevenDayDataManager::ActivityInTime())
        return true; // nothing leads there any more
    return std::ranges::count(windows, name) > 0;
}

// Brings the game back to the main menu: first the open prompts are answered with false, then the
// pop-ups are hidden, then the main panel is opened unless it is the current one already.
static void closeAll()
{
    UIManagerBase &windows = *UIManagerBase::Instances;
    // Answering one prompt may bring up another, so the number of tries is limited and the loop
    // cannot run forever.
    for (int asked = 0; asked < 3 && TipsWindow::isHaveWindow; ++asked)
        TipsWindow::Instance().BtnSure(false);
    windows.hidePopUps();
    if (windows.GetCurrentOpenPanel() != PanelName::MainPanel)
        windows.OpenPanel(PanelName::MainPanel);
    Steps::runFrames(2);
}

static void lookAtPages(Object &window, const std::string &name, Sights &sights)
{
    // The bars are gathered before any tab is pressed, since pressing changes what is in the
    // scene. They are held as Ref, which the loop below tests again before each tab.
    std::vector<Ref<Tabs>> bars; // a page may go with its own
    for (Tabs *tabs : Scene::findAll<Tabs>())
        if (tabs->object().isBelow(window) && tabs->isShown())
            bars.emplace_back(*tabs);
    if (bars.empty()) // else it opens where the player was last
        look(window, name, sights);
    // The bars are gone through one after another, not in combination: two bars with 3 and 2 shown
    // tabs give 5 looks, not 6. During the second bar the first stays on the tab pressed last.
    for (const Ref<Tabs> &tabs : bars)
        for (size_t i = 0; tabs && tabs->isShown() && i < tabs->object().children().size(); ++i) {
            Object &tab = tabs->tab(int(i));
            if (!tab.isShown())
                continue;
            tabs->PressTab(&tab);
            Steps::runFrames(20);
            // The third tab of the bar "allShops" in WShopPanel gives the name
            // "WShopPanel-allShops2", as the tabs count from 0. A hidden tab keeps its number, so
            // those after it are not renamed.
            look(window, fmt::format("{}-{}{}", name, tabs->name(), i), sights);
        }
}

Sights goRound()
{
    Sights sights;
    dropClosedWindows(); // or they would still show what was chosen last
    LastingValues::beginAnew();
    for (const PanelName name : allPanelNames()) {
        const std::string path(toText(name));
        // A name without a resource under "windows/" has nothing to open and is passed over.
        if (isLeftOut(name) || !Resources::has("windows/" + path))
            continue;
        Steps::leaveTrail("looks at " + path);
        UIManagerBase::Instances->OpenPanel(name);
        Steps::runFrames(60);
        // The window is looked up again after the 60 frames, as it may not have opened or may have
        // closed itself by then. In that case nothing is recorded, but closeAll() still clears up
        // before the next one.
        const Ref<Object> window = UIManagerBase::Instances->find(name);
        if (window && window->isShown())
            lookAtPages(*window, path, sights);
        closeAll();
    }
    return sights;
}

// What differs between rounds has nothing to do with the restart.
static const std::string byChance = "*", absent = "not shown";

// A missing place reads as "not shown", so appearing and vanishing count as changes like any
// other. The result refers into the map and holds as long as that entry does.
static const std::string &at(const Sights &sights, const std::string &place)
{
    const auto found = sights.find(place);
    return found == sights.end() ? absent : found->second;
}

Sights sightsNow()
{
    constexpr int rounds = 3;
    HeroRoster &roster = HeroRoster::Instance();
    // The loop walks a copy, so that it stays valid even if SetHeroNew() rearranges roleList.
    for (const auto &hero : std::vector(roster.roleList)) // new ones come first until they were looked at
        if (hero->IsNewRole)
            roster.SetHeroNew(*hero, false);
    Sights sights = goRound();
    for (int round = 1; round < rounds; ++round) {
        const Sights again = goRound();
        // Two passes are needed. This one finds places that are new or changed in the later round,
        // the next one those that have vanished from it. A mark stays once it is set: "*" equals
        // no state, so a further round can only write "*" again.
        for (const auto &[place, state] : again)
            if (at(sights, place) != state)
                sights[place] = byChance;
        for (auto &[place, state] : sights)
            if (at(again, place) != state)
                state = byChance;
    }
    return sights;
}

void expectSights(const Sights &before, bool isAnotherDay)
{
    const Sights now = sightsNow();
    Sights all = before;
    // Only the keys of this union matter. It lets the loop below visit places that exist on just
    // one side; the states are read from the two records themselves.
    all.insert(now.begin(), now.end());
    std::string changes;
    // A place marked "*" on either side is passed over. The other differences are collected first,
    // so that one failure lists them together instead of stopping at the first.
    for (const auto &[place, state] : all)
        if (const std::string &was = at(before, place), &is = at(now, place);
            was != is && was != byChance && is != byChance && !(isAnotherDay && changesByDay(place)))
            changes += fmt::format("\n    {}: was {}, is {}", place, was, is);
    if (!changes.empty())
        throw StepFailed("a restart has changed what the windows show:" + changes);
}

} // namespace workshop::monkey
