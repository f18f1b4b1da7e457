#pragma once
#include "economy/purchases/lost_orders.h"
#include "framework/core/single_mono.h"
#include "framework/core/state.h"
#include "inventory/grants/gains.h"
#include "inventory/grants/grants.h"
#include "inventory/hero_lists.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/skin_rules.h"
#include "inventory/stages/stage_drops.h"
#include "shell/hub/displays.h"
#include "windows/panel_name.h"

class Camera;
struct SkillData;

// The hub: starts the game when the scene of the windows opens, has the back key, and takes the player into
// fights and out of them. It is also the desk where windows ask for everything else, which is why it inherits
// so much: each base is a subject, and lower floors use those without it.
//
// Operations are static: UIGameManager::AddAllData(1, 100). What the scene sets needs Instance().
class UIGameManager final : public SingleMono<UIGameManager>,
                            public HubState,
                            public Grants,
                            public GainedGoods,
                            public LineUp,
                            public HeroLists,
                            public SkinRules,
                            public StageDrops,
                            public LostOrders,
                            public HubDisplays {
public:
    using Action = std::function<void()>;
    using Heroes = std::vector<std::shared_ptr<HeroData>>;

    // --- Set in the scene

    bool isVIPVersion = false; // the cover has no scene behind it
    bool AllowLog = true, AllowLogWarning = true, AllowLogError = true;
    bool developerMode = false;        // AllowTestButton
    std::string testChannel;           // on which that is always on
    bool SkipTorialStep = false;       // no tutorial starts
    bool OpenBuy = true;               // the top bar's buttons lead to the store
    bool forceOpenFestivalBtn = false; // also while none runs
    bool SupportLargePay = false;
    bool IsInfinite = false; // the guard has the same mission on all days
    std::vector<int> DemoRoleID, CanUseHeroList;
    std::vector<std::string> Teach; // the tutorials by their number

    Ref<Object> UIScene, Canvas0, Canvas1, eventSystem, uiPool, TutorialParent, dialogueParent;
    Ref<Camera> UICamera, UICamera_Popup;
    Ref<Object> LoadingPanel, SceneLoadingPanel, ReturnButton, MoveEnergy, FinalMask;
    Ref<Object> topBar, waitingOverlay; // ConsumeAndSetting and SweepLoad

    // --- Start, back key and pause: set_up.cpp, back_key.cpp

    static Event<> firstRun; // the line-up is read, and no window is open yet
    void Return();

    // --- Scene changes: scene_changes.cpp. One that is asked for during another is dropped.

    // Without a name it is the last battle scene again. `recordPanel`: the way back leads to these windows.
    static void EnterLevel(const std::string &LevelName, GameType type = GameType::Normal,
                           bool recordPanel = true);
    // With the player's own records of these heroes; without any, with those who fought last.
    static void EnterSpecialLevel(int Level, const Heroes &roleList, GameType type = GameType::Normal);
    static void EnterChallengeTowerLevel(int Level, const Heroes &roleList, GameType type = GameType::Normal);
    static void EnterSkillShow(const HeroData &role, int pn = 0);
    static void EnterSceondScene(const std::string &LevelName); // within a stage
    // To the main menu, else to `JumpToPanel`, else to where the player came from. Then `sth` runs.
    static void ExitLevel(bool ToMianPanel, Action sth = nullptr, PanelName JumpToPanel = PanelName::Null);
    static void OpenSuccessPanel(int type = 0);
    static void OpenFailPanel(int type = 0);
    // The action takes the place of opening the cover. Who is hidden on the way lets the hub start it.
    static Routine ToCover(Action action = nullptr);
    static void SetCover_MainMask(bool active); // the loading page, over a scene change of the caller's own
    static void LoadPrePanel();
    static void ClearPrePanel();

    static inline int saveCurrentLevel = -1; // comes back when a special level is left

    // --- Small services: services.cpp

    static inline bool CanClick = true;          // the line-up's switch for details
    static inline bool showSkinDiscount = false; // after the advert for a skin
    static constexpr const char *attributeColor[] = {"", "#7FFF00", "#FF00FF", "#FFD700", "#FF4500"};

    // Of places that may be empty. A list without places is both.
    static bool IsListEmpty(const auto &list) { return countFilled(list) == 0; }
    static bool IsListFull(const auto &list) { return countFilled(list) == std::size(list); }

    static bool IsAndroid();
    static bool IsiOS();
    static bool IsEditor();
    static bool isSpecialChannel(); // a carrier's
    static int LoadingParams();     // 1: the festive loading page
    static void ShowAdGiftWindow() { loadingParmas = 1; }
    static bool IsMonthCardDemo() { return CurrentLevel == 4 || CurrentLevel == 6 || CurrentLevel == 8; }
    static void OpenFinalMask(bool Open);
    static void SetReturnButton(bool value);
    static void CreatTips(const std::string &Tips);
    static void OpenPopWindow(const std::string &content, Action Sure, Action Cancel = nullptr);
    static void SendDeathLog(int Pass, int coins = -1); // -1: those picked up in this fight
    static void InitUTestDll();
    static std::vector<std::shared_ptr<SkillData>> GetWorldBossHelpSkill(); // none in any other fight

    // The pop-up of the day's activities, once in a run for each page whose rule the player meets.
    static void IsOpenActivityWindow(int pageId);
    static std::vector<std::string> activitySites; // of the activity list: "page_kind_threshold,..."

    // For features that lie above, or beside.
    static void ToPlayTutorial(int id);
    static Event<const std::string &> tutorialWanted; // the tutorial player begins the one of this name
    static void CheckAchievement();
    static Event<> achievementsDue;
    static Event<> reviveVideoDue; // a fight is left: a revive may still owe its video
    static bool IsFreeBuy() { return hasFreeSummon && hasFreeSummon(); }
    static inline bool (*hasFreeSummon)() = nullptr;

    static constexpr int order = 10; // after the window manager, and after the saves were read
    void created() override;
    void firstFrame() override;
    void frame() override;
    void appPaused(bool paused) override;
    const FieldTable &fields() const override;
    std::span<const Operation> operations() const override;

private:
    void listenToSdk();
    void listenToFights();
    static size_t countFilled(const auto &list)
    {
        size_t filled = 0;
        for (const auto &place : list)
            filled += bool(place);
        return filled;
    }

    static inline int loadingParmas = 0;
};
