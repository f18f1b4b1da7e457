#include "ui/settings/setting_window_manager.h"
#include "combat/core/scene/player_manager.h"
#include "data/save/m_player_prefs.h"
#include "engine/store/preferences.h"
#include "framework/battle/game_manager.h"
#include "framework/core/m_debug.h"
#include "framework/notice/notices.h"
#include "framework/widgets/audio_manager.h"
#include "inventory/stages/fight_state.h"
#include "sdk/bridge/common_api.h"
#include "shell/hub/ui_game_manager.h"
#include "ui/battle/hud/fighting_panel_manager.h"
#include "windows/ui_manager_base.h"

WINDOW(SettingWindowManager, Setting_Window)
WINDOW(SelectModelManager, SelectModel_Window)

static constexpr const char *savedQuality = "GameQualityInt";

static void steerBy(bool taps)
{
    PlayerManager::isClickMove = taps;
    if (const Ref<FightingPanelManager> hud = FightingPanelManager::Instance())
        hud->BtnOfChangeControl(taps);
}

void SettingWindowManager::_OnEnable()
{
    SoundControl(AudioManager::SoundControl);
    MusicControl(AudioManager::MusicControl);
}

void SettingWindowManager::_OnDisable()
{
    isShow = false;
}

void SettingWindowManager::refresh()
{
    const bool isInFight = HubState::isInGame;
    BtnChangeControl->setActive(isInFight);
    BtnExitLevel->setActive(isInFight);
    BtnSetQuality->setActive(!isInFight);
    toCover->setActive(!isInFight);
    purchases->setActive(!isInFight);
    languageSet->setActive(!isInFight && isShow);

    BtnSoundON->setActive(AudioManager::SoundControl);
    BtnSoundOFF->setActive(!AudioManager::SoundControl);
    BtnMusicON->setActive(AudioManager::MusicControl);
    BtnMusicOFF->setActive(!AudioManager::MusicControl);
    // Each of the two offers the mode that it is named after.
    BtnJoystickON->setActive(PlayerManager::isClickMove);
    BtnClickON->setActive(!PlayerManager::isClickMove);
    for (size_t tier = 0; tier < imageQuality.size(); ++tier)
        imageQuality[tier]->setActive(int(tier) == preferences().getInt(savedQuality));
}

// --- The switches

void SettingWindowManager::SoundControl(bool isOn)
{
    AudioManager::Instance().SetSound(isOn);
    controlgamesound();
    refresh();
}

void SettingWindowManager::MusicControl(bool isOn)
{
    AudioManager::Instance().SetMusic(isOn);
    refresh();
}

void SettingWindowManager::BtnOfChangeControl(bool beClick)
{
    steerBy(beClick);
    refresh();
}

void SettingWindowManager::BtnOfSetQuality(int quality)
{
    if (quality == preferences().getInt(savedQuality, -1))
        return;
    HubState::isLowDevice = quality == 0;
    preferences().setInt(savedQuality, quality);
    preferences().save();
    GameManager::Instance().QualitySet(quality);
    refresh();
}

// --- The ways on

static void giveUpFight()
{
    SceneChanges::ExitLevel(false);
    ResultState::levelType = RewardMode::Story;
    HubServices::reviveVideoDue();
    MDebug::Log("exitgame");
}

void SettingWindowManager::BtnOfExit()
{
    HidePanelSelf();
    if (HubState::isInGame)
        return giveUpFight();
    MDebug::Log("backcover");
    UIGameManager::Instance().start(SceneChanges::ToCover());
}

void SettingWindowManager::giveWayTo(PanelName window)
{
    HidePanelSelf();
    ShowPanel(window);
}

void SettingWindowManager::BtnOfCodes()
{
    const auto askForCode = [] {
        UIManagerBase::Instances->OpenPanel(PanelName::Cover);
        UIManagerBase::Instances->find(PanelName::Cover)->send("ShowCDKeyWindow", true);
    };
    confirm("settings_codes", [this, askForCode] {
        HidePanelSelf();
        UIGameManager::Instance().start(SceneChanges::ToCover(askForCode));
    });
}

void SettingWindowManager::BtnOfProtocol1()
{
    MDebug::Log("1");
    UserJumpAPI::jumpUserServerPage();
}

void SettingWindowManager::BtnOfProtocol2()
{
    MDebug::Log("2");
    UserJumpAPI::jumpUserprivacyPage();
}

void SettingWindowManager::BtnOfProtocol3()
{
    LCommonAPI::AccountCancellation(
        [](bool cancelled) { MDebug::Log(cancelled ? "注销申请成功" : "取消注销"); });
}

// --- The choice of controls

void SelectModelManager::_OnDisable()
{
    MPlayerPrefs::SetInt("SelectModel", 1);
}

void SelectModelManager::BtnOfChangeControl(bool beClick)
{
    steerBy(beClick);
    HidePanelSelf();
}
