// What the game gives for nothing. As a person does, the player mostly follows the red dots.
#include "app/workshop/playthrough/errands.h"
#include "app/workshop/playthrough/hands.h"
#include "data/tables/rows/events.h"
#include "data/tables/rows/items.h"
#include "economy/backpack/backpack.h"
#include "economy/stamina/potions.h"
#include "features/daily/achievements/achievement_data_manager.h"
#include "features/daily/welfare/sign_in.h"
#include "features/stages/story.h"
#include "inventory/item_data_manager.h"
#include "shell/hub/services.h"

namespace playthrough {
namespace {

constexpr int lightStone = 22;

// Whether there is anything to claim is asked by the errand table, which looks for the dot on this
// button. Nothing here checks it again.
void claimJourney()
{
    press("MainPanel/BtnJoureny");
    pressWhileShown("HerosJourney_Window/CompleteHint");
}

// The lesson is offered only while its button is on the main menu, a hero has been selected (an id
// of 0 counts as none) and the current step is an unfinished lesson. The step is tested before it
// is read, since there may be none.
bool hasLesson()
{
    const auto step = AchievementDataManager::getCurrentHeroJourney();
    return sees("MainPanel/BtnJoureny") && AchievementDataManager::GetSelectHeroId() && step &&
           step->MissionType == AchievementDataManager::Lesson && !step->isReached;
}

void takeLesson()
{
    take({"press MainPanel/BtnJoureny", "press HerosJourney_Window/BtnStart", "wait 1"});
    settle();
}

void signIn()
{
    take({"press MainPanel/SignIn", "press SignInAward_Window/SignInTwentyOneDay/GetButton"});
    // The weekly page is opened only if it has an award, and it is reached from the window that
    // the first presses opened, so the twenty-one days have to come first.
    if (WeekSignIn::CheckCanGetAward())
        take({"press SignInAward_Window/Week", "press SignInAward_Window/SignInSevenDay/GetButton"});
}

void readMail()
{
    take({"press ConsumeAndSettingPanel/Mail", "wait 1", "press MailShow_Window/CollectAll", "wait 2"});
}

void claimAchievements()
{
    press("MainPanel/Achievements");
    for (const char *tab : {"Daily", "Crew", "Gear", "Finds"}) {
        press("AchievementPanel/{}", tab);
        pressWhileShown("AchievementPanel/AchLabels/Collect");
    }
}

void claimSevenDays()
{
    press("MainPanel/sevenDayBtn");
    pressWhileShown("SevenDayPanel/TasksScroll/Collect");
}

// Windows with a page for each gift. Whatever is ready on one is taken.
struct GiftWindow {
    const char *mark, *button, *window;
    std::vector<const char *> pages;
};

// A window without pages, such as the last, is emptied once, as it opens. For the others the pages
// are the names of the tabs, whose own dots are looked for.
const GiftWindow giftWindows[] = {
    {"MainPanel/Welfare/Dot",
     "MainPanel/Welfare",
     "WelfareCenter_Window",
     {"Online", "Meals", "Medal", "LuckyDraw"}},
    {"MainPanel/FestivalButton/Dot",
     "MainPanel/FestivalButton",
     "FestivalCenter_Window",
     {"Tab0", "Tab1", "Tab2", "Tab3", "Tab4", "Tab5", "Tab6"}},
    {"MainPanel/Vip/Dot", "MainPanel/Vip", "VipPrivilegeShow_Window", {}},
};

void takeWhatIsReady(const std::string &window)
{
    // The windows differ in what they call their buttons, so each name is tried under whichever
    // window is open.
    for (const char *button : {"Collect", "Take", "receiveBtn", "freeAwardButton"})
        pressWhileShown(window + "/" + button);
}

void openGiftWindows()
{
    // All marks sit on the main menu, so each window is left through goHome before the next mark
    // is looked for.
    for (const GiftWindow &gifts : giftWindows) {
        if (!sees(gifts.mark))
            continue;
        press("{}", gifts.button);
        // The page that the window opens with is emptied before its tabs are looked at. After
        // that, a tab is pressed only if it still has a dot.
        takeWhatIsReady(gifts.window);
        for (const char *page : gifts.pages)
            if (const std::string tab = std::string(gifts.window) + "/" + page; sees(tab + "/Dot")) {
                take("press " + tab);
                takeWhatIsReady(gifts.window);
            }
        goHome();
    }
}

bool hasGiftWindow()
{
    return std::ranges::any_of(giftWindows, [](const GiftWindow &gifts) { return sees(gifts.mark); });
}

// Tutorials spend the first stones.
bool maySummon()
{
    // Progress must be beyond a whole chapter: if a chapter had 10 stages, 10 would be too early
    // and 11 enough. Then either a free turn or a single stone will do.
    return Story::progress() > Story::stagesOfChapter && (HubServices::IsFreeBuy() || owned(lightStone) > 0);
}

void summon()
{
    take({"press MainPanel/Shop", "press WShopPanel/Light/one", "wait 2"});
}

// --- The backpack

void useFromBackpack(const char *tab, size_t entry)
{
    constexpr size_t row = 5;
    press("MainPanel/Backpack");
    press("BackpackPanel/{}", tab);
    // Cells are counted from zero in rows of five, so entry 7 is Row1/Cell2 and entry 0 is
    // Row0/Cell0.
    press("BackpackPanel/Row{}/Cell{}", entry / row, entry % row);
    press("BackpackPanel/managerButton");
}

// The result is a position in the list of props, which useFromBackpack takes as a position in the
// Props tab. The two must therefore keep the same order.
std::optional<size_t> placeOfPotion()
{
    const auto props = ItemDataManager::Instance().GetProps();
    const auto potion = std::ranges::find(props, int(Backpack::Potion), &ItemData::ItemType);
    return potion == props.end() ? std::nullopt : std::optional(size_t(potion - props.begin()));
}

// A potion is due only when energy is short, when some of the allowed uses remain and when the bag
// holds one. The last condition is what lets drinkPotion read the place without a test.
bool isThirsty()
{
    return !hasEnergyForStage() && StaminaPotions::RemainTimes() > 0 && placeOfPotion();
}

void drinkPotion()
{
    useFromBackpack("Props", *placeOfPotion());
    press("UseEnergyPower_Window/Drink");
}

// Errands are asked and run from top to bottom, so each sees what those above it have changed. The
// mail and the seven days wait until energy is short. The potion comes last, and is drunk only if
// energy is still short after them.
constexpr Errand gifts[] = {
    {"the journey", [] { return sees("MainPanel/BtnJoureny/Dot"); }, claimJourney},
    {"a lesson", hasLesson, takeLesson},
    {"signing in", [] { return sees("MainPanel/SignIn/Dot"); }, signIn},
    {"the mail", [] { return sees("ConsumeAndSettingPanel/Mail/Dot") && !hasEnergyForStage(); }, readMail},
    {"achievements", [] { return sees("MainPanel/Achievements/Dot"); }, claimAchievements},
    {"the seven days", [] { return sees("MainPanel/sevenDayBtn/Dot") && !hasEnergyForStage(); },
     claimSevenDays},
    {"the gifts' windows", hasGiftWindow, openGiftWindows},
    {"summoning", maySummon, summon},
    {"a gift bag", Backpack::CanShowRedPoint, [] { useFromBackpack("Gifts", 0); }},
    {"a potion", isThirsty, drinkPotion},
};

} // namespace

std::span<const Errand> collecting()
{
    return gifts;
}

} // namespace playthrough
