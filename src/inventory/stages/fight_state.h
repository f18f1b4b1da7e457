// What the windows before, in and after a fight tell each other, and the modes that start one. Each window
// inherits its part: SuccessManager::levelType is ResultState::levelType.
#pragma once
#include "inventory/goods_info.h"
#include <memory>

struct HeroData;

// Which mode rewards a fight.
enum class RewardMode {
    Story = 0,
    Prison,
    Tower,
    Kavro,
    Narvok,
    Vellora,
    Chase,
    WorldBoss,
    Quenadra,
    Forlan,
    Pellan,
    Spark,
};

// Stage select's, TollgatePanelManager's.
struct StageSelectState {
    static inline int CurrentGateID = -1; // the chapter that it shows, from 0; -1: that of the current stage
    static inline bool needPlayBack = false; // the player comes back from the stage entry window
};

// Where the stage entry window leads.
enum class EntryMode { Story = 1, Vellora, Narvok, Quenadra, PellanBoss };

// The stage entry window's, WSweepManager's.
struct EntryState {
    static inline EntryMode tollType = EntryMode::Story;
};

// That of the window with the results of sweeps, SweepResultsManager.
struct SweepState {
    static inline bool IsSweepIng = false;
};

// The battle HUD's, FightingPanelManager's.
struct HudState {
    static std::vector<GoodsInfo> GetItemInGame; // picked up in this fight
    static inline float GameTime = 0;            // real time since start at which it began
    static inline int ReviveNum = 0;
    static inline bool IsNormalModel = false; // a story stage was entered; the HUD clears it as it begins
    static std::shared_ptr<HeroData> DisorderlyRole; // the hero who breaks in, if one does
};

// The result window's, SuccessManager's.
struct ResultState {
    static inline RewardMode levelType = RewardMode::Story; // set by who starts the fight, until it is left
};

// That of the arena's result window, PVPEndPanelManager.
struct ArenaResultState {
    static inline bool isWin = false;
};
