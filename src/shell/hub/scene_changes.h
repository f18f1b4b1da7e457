#pragma once
#include "engine/core/routine.h"
#include "framework/core/enums.h"
#include "windows/panel_name.h"
#include <functional>
#include <memory>

struct HeroData;

// The ways between cover, menu and fights, and the window with which a fight ends. One that is asked for
// during another is dropped. The hub inherits it.
struct SceneChanges {
    using Action = std::function<void()>;
    using Heroes = std::vector<std::shared_ptr<HeroData>>;

    // Without a name it is the last battle scene again. `recordPanel`: the way back leads to these windows.
    static void EnterLevel(const std::string &LevelName, GameType type = GameType::Normal,
                           bool recordPanel = true);
    // With the player's own records of these heroes; without any, with those who fought last.
    static void EnterSpecialLevel(int Level, const Heroes &roleList, GameType type = GameType::Normal);
    static void EnterChallengeTowerLevel(int Level, const Heroes &roleList, GameType type = GameType::Normal);
    static void EnterSkillShow(const HeroData &hero, int pn = 0);
    static void EnterSceondScene(const std::string &LevelName); // within a stage
    // To the main menu, else to `JumpToPanel`, else to where the player came from. Then `sth` runs.
    static void ExitLevel(bool ToMianPanel, Action sth = nullptr, PanelName JumpToPanel = PanelName::Null);
    static void OpenSuccessPanel(int type = 0);
    static void OpenFailPanel(int type = 0);
    // Opens the cover, or runs the action instead. A window that is hidden on the way must have the hub start
    // this routine, since its own end with it.
    static Routine ToCover(Action action = nullptr);
    static void SetCover_MainMask(bool active); // the loading page, over a scene change of the caller's own
    static void LoadPrePanel();
    static void ClearPrePanel();

    static inline int saveCurrentLevel = -1; // comes back when a special level is left
};
