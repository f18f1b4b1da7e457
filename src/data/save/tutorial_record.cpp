/*
 * Keeps one number per tutorial key in a single save entry and takes over values that still lie in
 * the device's preferences. Both getters look in the preferences first, store a find through
 * SetTutorial and only then erase it there. Each change writes the whole entry to the cache again.
 */
#include "data/save/tutorial_record.h"
#include "data/save/careful_reading.h"
#include "data/save/save_key.h"
#include "data/save/saved.h"

namespace {
// "FirstCG_2,teach22_1"
struct Tutorials {
    OrderedMap<std::string, int> stages;

    static std::optional<Tutorials> Parse(const std::string &text)
    {
        Tutorials read;
        for (const std::string &pair : split(text, ",")) {
            const auto parts = split(pair, "_");
            // A pair without a number, such as "FirstCG" alone, is skipped while the other pairs
            // are kept; putAside gets the entire text, not just the pair.
            if (const auto stage = parts.size() > 1 ? toInt(parts[1]) : std::nullopt)
                read.stages[parts[0]] = *stage;
            else
                SaveDataManager::putAside(SaveKey::SAVE_TEACH_DATA, text);
        }
        return read;
    }
    std::string ToString() const
    {
        std::vector<std::string> pairs;
        for (const auto &[key, stage] : stages)
            pairs.push_back(key + '_' + toText(stage));
        return join(pairs, ",");
    }
};
}

static Saved<Tutorials> tutorialData(SaveKey::SAVE_TEACH_DATA);

static void saveTutorials()
{
    SaveDataManager::SaveDataInCache(SaveKey::SAVE_TEACH_DATA, tutorialData->ToString());
}

int TutorialRecord::GetTutorial(const std::string &key)
{
    if (preferences().has(key)) { // saved at once: the device no longer has it
        SetTutorial(key, preferences().getInt(key));
        preferences().erase(key);
    }
    return tutorialData->stages[key];
}

void TutorialRecord::SetTutorial(const std::string &key, int value)
{
    tutorialData->stages[key] = value;
    saveTutorials();
}

bool TutorialRecord::IsCompleteTutorial(const std::string &key)
{
    if (preferences().has(key)) {
        // The value from the device is replaced by 1, since only the presence of the key counts
        // here.
        SetTutorial(key, 1);
        preferences().erase(key);
    }
    return tutorialData->stages.contains(key);
}

void TutorialRecord::ReadTeachOldData()
{
    for (const char *key : {"FirstCG", "teach22", "Teach18", "Teach20", "Teach12", "Teach11", "autoGet"})
        GetTutorial(key);
    // GetTutorial saves only when it moves a value, so this also stores the zeros it left.
    saveTutorials();
}
