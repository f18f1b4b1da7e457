// Values that a class high up owns and lower code reads. The owner inherits its struct, so
// UIGameManager::CurrentLevel and HubState::CurrentLevel are the same variable. Values only:
// whatever acts on them lives with the owner. Many files include this, so lists and texts get their values in
// the .cpp, or each of those files would compile them.
#pragma once

#include "engine/core/event.h"
#include "framework/core/enums.h"

#include <map>
#include <string>
#include <vector>

class Object;

// The game hub's, UIGameManager's.
struct HubState {
    static inline LanguageType languageType = LanguageType::中文;
    static inline bool closeLangueSet = false; // texts show their keys
    // Developer build: test buttons show, and the device's clock is trusted.
    static inline bool AllowTestButton = false;
    static inline int gameVersion = 1;
    // The application's identifier. The edition of the Samsung store has one of its own.
    static std::string applicationId;
    static bool IsSamsungPlatform() { return applicationId == "com.vantheon.astralongames.meridian"; }

    static inline bool isLowDevice = false; // keeps no windows in memory across a battle
    static inline bool isCanReturn = true;  // the back key acts

    static inline bool isInGame = false; // a battle scene is loaded
    static inline GameType gameType = GameType::Normal;
    static inline TOLLGATE_MODE tollgateMode = TOLLGATE_MODE::普通;
    static inline int CurrentLevel = 0;
    static inline bool isTry = false; // a borrowed hero fights, who leaves nothing in the save
    static inline bool IsSweep = false;
    static inline bool IsSuccessPanel = false;
    static inline bool getVip = false; // something was paid for in this run

    static inline int CorrectTime = 0;      // the server's "IsCorrectionTime"
    static std::vector<int> ToPlayRoleID;   // the line-up, -1 for an empty place
    static std::map<int, int> lastPowerDic; // by the hero's base id

    static inline Ref<Object> SDK;               // carries the publisher's SDK
    static inline Ref<Object> ConsumeAndSetting; // the bar with the currencies, which some windows hide
    static inline Ref<Object> SweepLoad;         // covers the screen during a sweep or a purchase
};

// The tutorial player's, TutorialStepAnaly's.
struct TutorialState {
    static inline bool TutorialPlaying = false;
};

// The login scene's, PlayerLoad's.
struct LoginState {
    static inline bool isUserLoad = false; // saves are read from the account's archive
    static inline bool isAwaited = false;  // the device still holds the save of whoever played last
};

// The cloud archive window's, GameArchiveManager's.
struct ArchiveState {
    static inline bool returnUpdate = false; // a downloaded archive waits for the restart
    static inline bool toDownload = false;
};

// The language window's, SwitchLanguageWindow's.
struct LanguageSwitch {
    static Event<> OnChangeLanguage;
};
