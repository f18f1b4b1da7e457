#include "inventory/heroes/line_up.h"
#include "data/save/careful_reading.h"
#include "data/save/m_player_prefs.h"
#include "data/tables/rows/heroes.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "inventory/heroes/power_news.h"
#include "inventory/heroes/roster.h"

std::vector<std::shared_ptr<HeroData>> LineUp::ToPlayRole(3);

static constexpr const char *lineUpKey = "playList", *oldLineUpKey = "TeamPanelToPlayList";
static constexpr int lineUpPlaces = 3, nobody = -1;

static std::vector<int> savedLineUp()
{
    std::vector<int> ids;
    for (const std::string &id : split(MPlayerPrefs::GetString(lineUpKey), "_"))
        ids.push_back(toInt(id).value_or(nobody));
    return ids;
}

void LineUp::ReadToPlayList(const std::vector<int> &DemoRoleID)
{
    const bool wasSaved = MPlayerPrefs::HasKey(lineUpKey);
    std::vector<int> &ids = HubState::ToPlayRoleID;
    if (wasSaved)
        ids = savedLineUp();
    else
        ids =
            SaveDataManager::HasKey(oldLineUpKey) ? readOldSave<std::vector<int>>(oldLineUpKey) : DemoRoleID;
    ids.resize(lineUpPlaces, nobody);
    if (!wasSaved)
        SaveToPlayList(ids);

    const HeroRoster &roster = HeroRoster::Instance();
    for (size_t place = 0; place < lineUpPlaces; ++place)
        ToPlayRole[place] = roster.FindRoleInRolelist(ids[place]);
    if (wasSaved && !ToPlayRole[0] && !roster.roleList.empty()) // somebody has to lead
        ToPlayRole[0] = roster.roleList[0];
}

void LineUp::SaveToPlayList(const std::vector<int> &playList)
{
    MPlayerPrefs::SetString(lineUpKey, join(playList, "_"));
}

void LineUp::ChangeToPlayList(int pos, const std::shared_ptr<HeroData> &hero, bool showPower)
{
    if (pos < 0 || pos >= lineUpPlaces)
        return MDebug::LogError("参数错误");
    HubState::ToPlayRoleID[size_t(pos)] = hero ? hero->RoleID : nobody;
    ToPlayRole[size_t(pos)] = hero;
    SaveToPlayList(HubState::ToPlayRoleID);
    MDebug::Log(join(HubState::ToPlayRoleID, ","));
    if (showPower)
        PowerNews::ShowPower();
}

// --- Power

int LineUp::powerOf(const std::vector<std::shared_ptr<HeroData>> &team)
{
    int total = 0;
    for (const auto &hero : team)
        if (hero && hero->RoleID > 0)
            total += hero->CurrentPower();
    return total;
}
