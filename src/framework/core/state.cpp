/*
 * Gives the shared lists, the identifier and the language event their one definition.
 */
#include "framework/core/state.h"
#include "engine/build_settings.h"

std::string HubState::applicationId = BuildSettings::applicationId;
std::vector<int> HubState::ToPlayRoleID{-1, -1, -1};
std::map<int, int> HubState::lastPowerDic;
Event<> LanguageSwitch::OnChangeLanguage;
