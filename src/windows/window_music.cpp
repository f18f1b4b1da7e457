/*
 * Chooses the background music for a window. One table holds the windows with a rule of their own,
 * and a window without a row gets the main menu's music. The channel in a row decides which call
 * of the audio manager is made, if any. Pop-ups are turned away before the table is read, so a row
 * for one would have no effect.
 */
#include "windows/window_music.h"
#include "framework/widgets/audio_manager.h"

namespace {
// Unchanged is not the same as having no row: it lets the present music play on, while a missing
// row starts the main menu's.
enum class Music { Unchanged, Main, Second };
struct WindowMusic {
    PanelName window;
    Music channel;
    // Rows marked Unchanged leave this out, since their clip is never read.
    AudioName clip = AudioName::None;
};
}

// All others have the main menu's.
static constexpr WindowMusic table[] = {
    {PanelName::FightPanel, Music::Unchanged},
    {PanelName::SuccessPanel, Music::Unchanged},
    {PanelName::MonthCardDemoPanel, Music::Unchanged},
    {PanelName::NormalFailPanel, Music::Unchanged},
    {PanelName::HomeCameraNearPanel, Music::Unchanged},
    {PanelName::HomeBuildingPanel, Music::Unchanged},
    {PanelName::Cover, Music::Main, AudioName::主界面开场},
    {PanelName::HomeDisplayPanel, Music::Main, AudioName::背包卡牌UIBgm},
    {PanelName::ForlanCallPanel, Music::Main, AudioName::弗兰场景},
    {PanelName::ForlanFusePanel, Music::Main, AudioName::弗兰场景},
    {PanelName::ForlanLegendFightPanel, Music::Main, AudioName::弗兰场景},
    {PanelName::ForlanReadyFightPanel, Music::Main, AudioName::弗兰场景},
    {PanelName::ForlanMainPanel, Music::Main, AudioName::弗兰场景},
    {PanelName::WPyrelleTowerPanel, Music::Second, AudioName::战斗准备场景},
    {PanelName::WChangePanel, Music::Second, AudioName::战斗准备场景},
    {PanelName::WPolicePanel, Music::Second, AudioName::战斗准备场景},
    {PanelName::WSetTeamPanel, Music::Second, AudioName::战斗准备场景},
    {PanelName::WPrisonPanel, Music::Second, AudioName::战斗准备场景},
    {PanelName::AirportPanel, Music::Second, AudioName::战斗准备场景},
    {PanelName::WPrisonReadyPanel, Music::Second, AudioName::战斗准备场景},
    {PanelName::WSweepPanel, Music::Second, AudioName::战斗准备场景},
    {PanelName::TollgatePanel, Music::Second, AudioName::战斗准备场景},
    {PanelName::WorldBossReadyPanel, Music::Second, AudioName::战斗准备场景},
    {PanelName::WorldSelectHeroPanel, Music::Second, AudioName::战斗准备场景},
    {PanelName::PVPMainPanel, Music::Second, AudioName::PVP准备界面BGM},
    {PanelName::PVPReadyFightPanel, Music::Second, AudioName::PVP准备界面BGM},
    {PanelName::PvpSelectPanel, Music::Second, AudioName::PVP准备界面BGM},
    {PanelName::MultiPvp, Music::Second, AudioName::PVP准备界面BGM},
    {PanelName::MultiPvpHeroPanel, Music::Second, AudioName::PVP准备界面BGM},
    {PanelName::KavRoMainPanel, Music::Second, AudioName::卡沃界面BGM},
    {PanelName::KavRoCompoundPanel, Music::Second, AudioName::卡沃界面BGM},
    {PanelName::KavRoLevelSelect, Music::Second, AudioName::卡沃界面BGM},
    {PanelName::KavRoEnterLevelPanel, Music::Second, AudioName::卡沃界面BGM},
};

void playMusicOf(PanelName window)
{
    if (isPopUp(window))
        return;
    AudioManager &audio = AudioManager::Instance();
    for (const WindowMusic &row : table) {
        if (row.window != window)
            continue;
        if (row.channel == Music::Main)
            audio.PlayBGM(row.clip);
        if (row.channel == Music::Second)
            audio.PlaySecondBGM(row.clip);
        // Leaving here also for Unchanged keeps the music as it is; going on to the end would
        // start the main menu's. The first row of a window decides, so a second one for it is
        // never reached.
        return;
    }
    audio.PlayMainBGM();
}
