// What the player has achieved lies on the rows of the achievement table; only rows with progress are saved.
#include "data/save/careful_reading.h"
#include "data/save/records.h"
#include "data/save/save_key.h"
#include "data/tables/data_manager.h"
#include "data/tables/encryption_tool.h"
#include "data/tables/rows/events.h"
#include "engine/text/delimited.h"
#include "framework/core/m_debug.h"
#include "inventory/save_datas.h"

static constexpr const char *oldName = "AchievementSaving";

static bool hasProgress(const Achievement &row)
{
    return row.isReached || row.isAwardGet || row.isTeachFinish || row.isShow || row.passedTimes > 0 ||
           row.intensifyTimes > 0;
}

static AchievementSaveData recordOf(const Achievement &row)
{
    return {row.ID,     row.isReached,   row.isAwardGet,    row.isTeachFinish,
            row.isShow, row.passedTimes, row.intensifyTimes};
}

static void takeProgress(Achievement &row, const AchievementSaveData &record)
{
    row.isReached = record.isReached;
    row.isAwardGet = record.isAwardGet;
    row.isTeachFinish = record.isTeachFinish;
    row.isShow = record.isShow;
    row.passedTimes = record.passedTimes;
    row.intensifyTimes = record.intensifyTimes;
}

void SaveDatas::SaveAchievementList(bool, Given<Achievement> rows)
{
    std::vector<std::string> records;
    for (const auto &row : rows ? *rows : DataManager::Achievements.all())
        if (hasProgress(*row))
            records.push_back(recordOf(*row).ToString());
    SaveDataManager::SaveData(SaveKey::AchievementSaving, join(records, ";"));
}

using Records = std::map<std::string, AchievementSaveData>; // by the achievement's id

static Records savedRecords(const std::string &text)
{
    Records progress;
    bool isSound = true;
    for (const std::string &piece : split(text, ";"))
        if (const auto record = AchievementSaveData::Parse(piece))
            progress.emplace(std::to_string(record->ID), *record);
        else
            isSound = false;
    if (isSound)
        return progress;
    MDebug::Log("catch");
    SaveDataManager::putAside(SaveKey::AchievementSaving, text);
    return SaveDataManager::HasKey(oldName) ? readOldSave<Records>(oldName) : progress;
}

static std::string deciphered(const std::string &text)
{
    try {
        return EncryptionTool::Decrypt(text);
    } catch (const std::exception &) {
        return text; // damaged: it will not read as records
    }
}

const SaveDatas::List<Achievement> &SaveDatas::ReadAchievementList()
{
    std::string text = SaveDataManager::GetGameArchiveDic(SaveKey::AchievementSaving);
    if (!text.empty())
        SaveDataManager::SetGameArchiveDic(SaveKey::AchievementSaving, text);
    else if (const auto old = SaveDataManager::ReadData<std::string>(oldName); !old.empty())
        text = deciphered(old);
    if (text.empty())
        return DataManager::Achievements.all();

    const Records progress = savedRecords(text);
    for (const auto &row : DataManager::Achievements)
        if (const auto saved = progress.find(std::to_string(row->ID)); saved != progress.end())
            takeProgress(*row, saved->second);
    if (SaveDataManager::HasKey(oldName)) {
        SaveAchievementList(true);
        SaveDataManager::DeleteKey(oldName);
    }
    return DataManager::Achievements.all();
}
