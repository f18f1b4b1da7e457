#include "data/save/profile.h"
#include "data/save/careful_reading.h"
#include "data/save/record_reader.h"
#include "data/save/save_key.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/gear.h"
#include "data/tables/rows/maps.h"
#include "engine/core/draws.h"
#include "engine/store/preferences.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"

COMPONENT(PlayerDataManager)

static const char *const firstIcon = "name_corvex";

static std::string randomName()
{
    return std::to_string(Draws::below(8'000'000, 8'999'999));
}

int EquipmentData::MaxLevel() const
{
    return PlayerDataManager::Instance().Player.Level;
}

// --- The record

std::string PlayerData::ToString() const
{
    const auto text = [](const std::string &typed) { return plain(typed, "+"); };
    return join(std::vector<std::string>{text(PlayerName), text(icon), toText(Exp), toText(Scene),
                                         toText(EliteScene), toText(Level), toText(vipLevel),
                                         toText(totalPay), toText(todayPay), "0"},
                "+");
}

std::optional<PlayerData> PlayerData::Parse(const std::string &text)
{
    RecordReader pieces(text, "+");
    PlayerData data;
    data.PlayerName = pieces.text();
    data.icon = pieces.text();
    for (int *field : {&data.Exp, &data.Scene, &data.EliteScene, &data.Level, &data.vipLevel, &data.totalPay,
                       &data.todayPay})
        *field = pieces.number();
    if (!pieces.sound())
        return {};
    for (int *field : {&data.Scene, &data.EliteScene, &data.Level})
        *field = std::max(*field, 1); // no stage and no level lies below, and no table has a row for it
    data.totalPower = toInt(pieces.text()).value_or(0); // older records lack it
    return data;
}

// --- Reading

void PlayerDataManager::created()
{
    if (preferences().has("PlayerName"))
        readOldProfile();
    else
        readProfile();
    readStars(TOLLGATE_MODE::普通);
    readStars(TOLLGATE_MODE::精英);
}

// What can still be read of a damaged record; the rest is a new player's.
static PlayerData soundPartOf(const std::string &text)
{
    const std::vector<std::string> saved = split(text, "+");
    std::vector<std::string> pieces = split(PlayerData().ToString(), "+");
    if (saved.size() > 2 && saved.size() <= pieces.size()) // else nothing is sure to stand in its place
        for (size_t i = 0; i < saved.size(); ++i)
            if (i < 2 || toInt(saved[i]))
                pieces[i] = saved[i];
    return PlayerData::Parse(join(pieces, "+")).value();
}

void PlayerDataManager::readProfile()
{
    const std::string text = SaveDataManager::GetGameArchiveDic(SaveKey::SAVE_PLAYER_DATA);
    if (const auto known = PlayerData::Parse(text)) {
        Player = *known;
        return;
    }
    if (!text.empty())
        SaveDataManager::putAside(SaveKey::SAVE_PLAYER_DATA, text);
    Player = soundPartOf(text);
    if (Player.icon.empty())
        Player.icon = firstIcon;
    if (Player.PlayerName.empty())
        Player.PlayerName = randomName();
    SavePlayerData();
}

void PlayerDataManager::readOldProfile()
{
    const Preferences &old = preferences();
    Player.Scene = old.getInt(BasicData::CurrentScene, 1);
    Player.EliteScene = old.getInt(BasicData::ELITE_SCENE, 1);
    Player.Level = old.getInt(BasicData::PlayerLevle, 1);
    Player.Exp = old.getInt(BasicData::PlayerExp);
    Player.icon = old.getString("PlayerHeadPic", firstIcon);
    Player.PlayerName = old.getString("PlayerName");
    if (Player.PlayerName.empty())
        Player.PlayerName = randomName();
    Player.vipLevel = SaveDataManager::ReadData<int>("saveVipTowerLevel");
    Player.totalPay = old.getInt("ads6g53ghj125df55f12s453e5sd1f");
    SavePlayerData();
    preferences().erase("PlayerName"); // from now on the record counts
    preferences().save();
}

// --- Changes

void PlayerDataManager::SavePlayerData()
{
    SaveDataManager::SaveData(SaveKey::SAVE_PLAYER_DATA, Player.ToString());
}

void PlayerDataManager::SavePlayerDataInCache()
{
    SaveDataManager::SaveDataInCache(SaveKey::SAVE_PLAYER_DATA, Player.ToString());
}

int PlayerDataManager::GetLevelUpExp(const PlayerData &player)
{
    return player.Level >= player.MaxLevel ? 0 : DataManager::PlayerLevelUpExp.at(player.Level);
}

void PlayerDataManager::LevelUp(PlayerData &player)
{
    player.Exp -= GetLevelUpExp(player);
    ++player.Level;
}

void PlayerDataManager::AddExp(int amount, bool send)
{
    AddExp(Player, std::min(amount, INT32_MAX - std::max(Player.Exp, 0))); // a code may give any amount
    save(send);
}

void PlayerDataManager::LevelUp(bool send)
{
    LevelUp(Player);
    save(send);
}

bool PlayerDataManager::raiseStage(int value, std::optional<TOLLGATE_MODE> mode)
{
    const bool isElite = mode.value_or(HubState::tollgateMode) == TOLLGATE_MODE::精英;
    int &reached = isElite ? Player.EliteScene : Player.Scene;
    const int target = std::min(value, Player.MaxScene);
    if (reached >= target)
        return false;
    reached = target;
    return true;
}

void PlayerDataManager::setCurrentMaxLevel(int value, std::optional<TOLLGATE_MODE> mode)
{
    if (raiseStage(value, mode))
        SavePlayerData();
}

void PlayerDataManager::setCurrentMaxLevelInCache(int value, std::optional<TOLLGATE_MODE> mode)
{
    if (raiseStage(value, mode))
        SavePlayerDataInCache();
}

void PlayerDataManager::SavePlayerName(const std::string &name)
{
    Player.PlayerName = name;
    SavePlayerData();
}

void PlayerDataManager::SaveHeadImage(const std::string &icon)
{
    Player.icon = icon;
    SavePlayerData();
}

void PlayerDataManager::SaveVipLevel(int level, bool send)
{
    Player.vipLevel = level;
    save(send);
}

void PlayerDataManager::SaveTotalPay(int amount, bool send)
{
    Player.totalPay = amount;
    save(send);
}

// --- Stars

struct StarEntry {
    const char *key, *oldKey;
};

static StarEntry starEntry(TOLLGATE_MODE mode)
{
    return mode == TOLLGATE_MODE::精英
               ? StarEntry{SaveKey::SAVE_ELITE_LEVEL_STAR, "2641s2f12ds1a3fd12sa3f45af"}
               : StarEntry{SaveKey::SAVE_LEVELSTAR, "LevelStar"};
}

StageNumbers &PlayerDataManager::starsOf(TOLLGATE_MODE mode)
{
    return mode == TOLLGATE_MODE::精英 ? EliteLevelStars : LevelStars;
}

// Stars can be earned in stages whose number is below that of all stages: elite stages, which have rows of
// their own, go by the number of the normal one.
void PlayerDataManager::readStars(TOLLGATE_MODE mode)
{
    const auto [key, oldKey] = starEntry(mode);
    StageNumbers &stars = starsOf(mode);
    for (int stage = 0; stage < int(DataManager::MapDatas.size()); ++stage)
        if (DataManager::MapDatas.contains(stage))
            stars[std::to_string(stage)] = 0;
    readStageNumbers(key, stars);
    if (SaveDataManager::HasKey(oldKey)) {
        for (const auto &[stage, earned] : readOldSave<std::map<std::string, int>>(oldKey))
            stars[stage] = earned;
        SaveLevelStars(mode);
        SaveDataManager::DeleteKey(oldKey);
    }
    MDebug::Log(stars.size());
}

void PlayerDataManager::setLevelStar(const std::string &level, int stars, TOLLGATE_MODE mode)
{
    int *best = starsOf(mode).find(level);
    if (!best)
        return;
    *best = std::max(*best, stars);
    MDebug::Log(level);
    SaveLevelStars(mode);
}

void PlayerDataManager::SaveLevelStars(TOLLGATE_MODE mode)
{
    StageNumbers earned;
    for (const auto &[stage, stars] : starsOf(mode))
        if (stars)
            earned[stage] = stars;
    SaveDataManager::SaveDataInCache(starEntry(mode).key, stageNumbersText(earned));
}
