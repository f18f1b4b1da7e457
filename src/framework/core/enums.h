// The small enumerations that every floor of the game shares. Their numbers are stored in
// saves and preferences, so they never change.
#pragma once

// The languages of the translation tables.
enum class LanguageType {
    中文 = 0,
    英文 = 1,
    中文繁体 = 2,
    泰语 = 3,
    马来西亚 = 4,
    韩语 = 5,
    印度尼西亚 = 6,
    阿拉伯语 = 7,
    越南语 = 8,
};

// Which mode a battle scene runs in; it picks the controls and the result windows.
enum class GameType {
    UI = 0,
    Tutorial = 1,
    SkillShow = 2,
    Normal = 3,
    PVP = 4,
    Guard = 5,
    Other = 6,
    MultiPvp = 7,
    DoubleBoss = 8,
    Narvok = 9,
    渊魔兽挑战 = 10,
    GameWorldBoss = 11,
};

// The two story modes: normal and elite.
enum class TOLLGATE_MODE { 普通 = 0, 精英 = 1 };

// The state of the current fight.
enum class GameState { Logic = 0, ChooseRole, Pause, GameRun, Loading, Win, Fail, Show };

// The device's quality tier.
enum class GameQuilty { Low = 0, Middle = 1, High = 2 };
