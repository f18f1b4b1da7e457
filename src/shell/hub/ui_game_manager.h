#pragma once
#include "economy/purchases/lost_orders.h"
#include "framework/core/single_mono.h"
#include "framework/core/state.h"
#include "inventory/grants/gains.h"
#include "inventory/grants/grants.h"
#include "inventory/hero_lists.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/power_news.h"
#include "inventory/heroes/skin_rules.h"
#include "inventory/stages/stage_drops.h"
#include "shell/hub/displays.h"
#include "shell/hub/scene_changes.h"
#include "shell/hub/services.h"

class Camera;

// The hub: starts the game when the scene of the windows opens, has the back key, and takes the player into
// fights and out of them. It is also the desk where windows ask for everything else, which is why it inherits
// so much: each base is a subject, and whoever needs no more
// includes that one alone.
//
// Operations are static: UIGameManager::AddAllData(1, 100). What the scene sets needs Instance().
class UIGameManager final : public SingleMono<UIGameManager>,
                            public HubState,
                            public Grants,
                            public GainedGoods,
                            public LineUp,
                            public PowerNews,
                            public HeroLists,
                            public SkinRules,
                            public StageDrops,
                            public LostOrders,
                            public HubDisplays,
                            public SceneChanges,
                            public HubServices {
public:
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
};
