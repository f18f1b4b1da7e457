#include "app/wiring/wiring.h"
#include "framework/battle/game_manager.h"
#include "net/chat/chat_settings.h"
#include "net/chat/filter_sensitive_words.h"
#include "net/chat/requests.h"
#include "net/spare/account_center.h"
#include "shell/hub/ui_game_manager.h"
#include "shell/main_menu/menu_rows.h"
#include "stand_in/islanders/small_talk.h"
#include <filesystem>

static void leaveChat()
{
    WYGame::FmRequest::Send(NetProtocols::C_EXIT_SERVER);
}

static const Wiring chatWiring(WiredFeature::Chat, [] {
    ChatSettings::localGateway = stand_in::SmallTalk::gateway;
    FilterSensitiveWords::Initialize();
    MenuRows::leaveChat = leaveChat;
    UIGameManager::firstRun.listen(ChatSettings::FitSocketServer);
    GameManager::quitting.listen(leaveChat);
    // An older version kept passwords in the clear: reading the list seals them.
    if (std::filesystem::exists(WYKilnPlugin::AccountCenter::LocalAccountFile()))
        WYKilnPlugin::AccountCenter::Instance();
});
