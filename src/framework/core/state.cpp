#include "framework/core/state.h"

std::string HubState::applicationId = "com.vantheon.astralongames";
std::vector<int> HubState::ToPlayRoleID{-1, -1, -1};
std::map<int, int> HubState::lastPowerDic;
Event<> LanguageSwitch::OnChangeLanguage;
