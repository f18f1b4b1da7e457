// The skins in the save archive: which the player owns, their levels, and how far each form of the hero with
// several forms has come.
#include "data/save/careful_reading.h"
#include "data/save/record_reader.h"
#include "data/save/save_key.h"
#include "data/tables/rows/heroes.h"
#include "framework/core/m_debug.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/save_datas.h"

using Hero = HeroRows::Hero;
using Heroes = HeroRoster::Heroes;

// Three lists go to and from the save archive as joined text: the ids of owned skins, pairs of id
// and level, and five numbers for each form. A Save method writes the list it is given, or the
// roster's own when it gets none, and replaces the whole entry. Owned skins and levels are read by
// building a record for each known id and laying the saved values over it; entries under older
// keys are written back in the present format before the old key is deleted. ReadSkinInfoList
// looks up the worn hero in the roster, so the hero list must be filled before it.
static const std::string SkinLevelSaving = SaveKey::GetEnumIntValue(SAVE_KEY_ENUM::皮肤等级),
                         SkinRoleSaving = SaveKey::GetEnumIntValue(SAVE_KEY_ENUM::SkinRoleSaving);

// Every hero and skin that there is, as the hero that would wear it.
static Heroes allSkins(Hero (*make)(int id))
{
    Heroes skins;
    // Ids may have gaps: one for which make gives null is left out, so the result holds no nulls
    // and runs in ascending order of id.
    for (int id = HeroRows::firstHero; id <= HeroRows::lastSkin; ++id)
        if (const Hero skin = make(id))
            skins.push_back(skin);
    return skins;
}

void SaveDatas::SaveSkinList(Given<HeroData> skins)
{
    std::vector<int> owned;
    for (const Hero &skin : skins ? *skins : HeroRoster::Instance().skinList)
        if (skin->isOwn)
            owned.push_back(skin->RoleID);
    SaveDataManager::SaveData(SaveKey::SkinSaving, join(owned, "_"));
}

Heroes SaveDatas::ReadSkinList()
{
    // These keys are tried in this order, and only while no owned id has been found, so a list
    // under the present key wins over both.
    static constexpr const char *oldest = "46f52a1h21k2s", *old = "SkinSaving";
    std::vector<int> owned = readRecords(SaveKey::SkinSaving, "_", toInt);
    for (const char *name : {oldest, old})
        if (owned.empty())
            for (const auto &[id, isOwned] : readOldSave<std::map<std::string, bool>>(name))
                owned.push_back(toInt(id).value_or(0));

    Heroes skins = allSkins(HeroRows::CreateRole);
    for (const Hero &skin : skins) // heroes own their first look
        skin->isOwn = skin->RoleID <= HeroRows::lastHero || std::ranges::count(owned, skin->RoleID);
    // The list just read is handed over, since without it SaveSkinList would write what the roster
    // holds. Deleting comes last, so the ids are stored anew before the old entry goes.
    if (SaveDataManager::HasKey(old)) {
        SaveSkinList(&skins);
        SaveDataManager::DeleteKey(old);
    }
    return skins;
}

// --- Levels

void SaveDatas::SaveSkinLeveList(Given<HeroData> skins)
{
    // Skin 5136 at level 3 and 5137 at level 1 become "5136_3;5137_1".
    std::vector<std::string> levels;
    for (const Hero &skin : skins ? *skins : HeroRoster::Instance().skinLevelList)
        levels.push_back(join(std::array{skin->RoleID, skin->SkinLevel}, "_"));
    SaveDataManager::SaveData(SkinLevelSaving, join(levels, ";"));
}

static std::optional<std::pair<std::string, int>> readLevel(const std::string &record)
{
    RecordReader pieces(record, "_");
    // Braces evaluate from left to right, so the id is taken before the level. It stays text
    // because the older save has text keys as well.
    const std::pair<std::string, int> level{pieces.text(), pieces.number()};
    return pieces.sound() ? std::optional(level) : std::nullopt;
}

Heroes SaveDatas::ReadSkinLevelList()
{
    static constexpr const char *old = "b2g4r8j9dfwe4";
    const bool isOld = SaveDataManager::HasKey(old);
    // The older map goes first; the present key is read only if that map is empty.
    auto levels = readOldSave<std::map<std::string, int>>(old);
    if (levels.empty())
        for (const auto &level : readRecords(SkinLevelSaving, ";", readLevel))
            levels.insert(level); // the first of an id holds

    Heroes skins = allSkins(HeroRows::FindRole); // nobody asks for their skills here
    // A skin without a saved level keeps the one its record came with.
    for (const Hero &skin : skins)
        if (const auto level = levels.find(std::to_string(skin->RoleID)); level != levels.end())
            skin->SkinLevel = level->second;
    // Also written when the archive has no levels yet, so that an entry exists after the first
    // read.
    if (isOld || SaveDataManager::GetGameArchiveDic(SkinLevelSaving).empty())
        SaveSkinLeveList(&skins);
    if (isOld)
        SaveDataManager::DeleteKey(old);
    return skins;
}

// --- Forms

static Hero formOf(int id, const HeroData &progress = {})
{
    // Only these five fields are filled. A form is a record of progress, not a complete hero with
    // stats and skills; without progress it gets the defaults of HeroData.
    const Hero form = std::make_shared<HeroData>();
    form->RoleID = id;
    form->Level = progress.Level;
    form->breakExp = progress.breakExp;
    form->RoleExp = progress.RoleExp;
    form->Quality = progress.Quality;
    return form;
}

void SaveDatas::SaveSkinInfo(Given<HeroData> forms)
{
    // readForm takes the numbers back in this same order, so a change here needs one there. Form
    // 5136 at level 10 with 0, 250 and quality 2 gives "5136_10_0_250_2".
    std::vector<std::string> records;
    for (const Hero &form : forms ? *forms : HeroRoster::Instance().SkinInfoLsit)
        records.push_back(
            join(std::array{form->RoleID, form->Level, form->breakExp, form->RoleExp, form->Quality}, "_"));
    SaveDataManager::SaveData(SkinRoleSaving, join(records, ";"));
}

static std::optional<Hero> readForm(const std::string &record)
{
    RecordReader pieces(record, "_");
    const Hero form = formOf(pieces.number());
    for (int HeroData::*value :
         {&HeroData::Level, &HeroData::breakExp, &HeroData::RoleExp, &HeroData::Quality})
        (*form).*value = pieces.number();
    // Soundness can be judged only after all five numbers have been taken.
    return pieces.sound() ? std::optional(form) : std::nullopt;
}

Heroes SaveDatas::ReadSkinInfoList()
{
    static constexpr int skineInfoIds[] = {5040, 5136, 5137, 5138, 5139, 5140};
    MDebug::Log(SaveDataManager::GetGameArchiveDic(SkinRoleSaving));
    Heroes forms = readRecords(SkinRoleSaving, ";", readForm);
    // The form that the hero wears has come as far as the hero.
    const Hero worn = HeroRoster::Instance().FindRoleInRolelist(skineInfoIds[0]);
    // Saved forms stay as they are; only absent ones are added. If 5137 is absent and the hero
    // wears it, it starts from the hero's progress, while an absent 5138 starts from the defaults.
    for (const int id : skineInfoIds)
        if (std::ranges::find(forms, id, &HeroData::RoleID) == forms.end())
            forms.push_back(worn && worn->RoleID == id ? formOf(id, *worn) : formOf(id));
    return forms;
}
