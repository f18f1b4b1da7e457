// The heroes in the save archive: an entry for each owned hero under its base id, and one that lists those
// ids.
#include "data/save/careful_reading.h"
#include "data/save/m_player_prefs.h"
#include "data/save/record_reader.h"
#include "data/save/records.h"
#include "data/save/save_key.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "framework/core/m_debug.h"
#include "inventory/goods_entry.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skill_data_manager.h"
#include "inventory/heroes/skills.h"
#include "inventory/heroes/skin_data_manager.h"
#include "inventory/save_datas.h"
#include "inventory/stats.h"

COMPONENT(SaveDatas)

using Hero = HeroRows::Hero;
using Heroes = HeroRoster::Heroes;

// Under this key lie the base ids of the owned heroes, joined as in "5001_5006". Without it
// savedHeroes cannot tell which entries to read.
static constexpr const char *SAVE_OWN_ROLE = "own";

// --- The gems in the skins

// All gems of all skins, one record each: "5101,0,9012_1_3_2:1_0.05". They lie beside the heroes, whose own
// records have no place for them.
static const std::string gemKey = SaveKey::GetEnumIntValue(SAVE_KEY_ENUM::备用8);

static void takeGems(HeroData &hero)
{
    // A record names the skin by id, but the hero keeps gems by the skin's place among its skins:
    // with skins 5001 and 5101, a record of 5101 goes to place 1. Records of other heroes' skins
    // find no place and are passed over.
    for (const std::string &record : split(SaveDataManager::GetGameArchiveDic(gemKey), ";")) {
        RecordReader pieces(record, ",");
        const int skin = pieces.number(), slot = pieces.number();
        const std::string gem = pieces.text();
        const auto place = std::ranges::find(hero.skins, skin);
        if (pieces.sound() && place != hero.skins.end())
            hero.skinEquipmentDic[int(place - hero.skins.begin())][slot] =
                std::make_shared<SkinPowerGemData>(SkinPowerGemData::Parse(gem));
    }
}

static void saveGems(const HeroData &hero)
{
    // All heroes share this one text, so the records of the others must be carried over and only
    // this hero's are made anew. A gem that was taken out vanishes because its old record is not
    // copied.
    const std::string before = SaveDataManager::GetGameArchiveDic(gemKey);
    std::vector<std::string> records;
    // A record that does not begin with a number is dropped, as is the empty piece of an empty
    // text.
    for (const std::string &record : split(before, ";"))
        if (const auto skin = toInt(split(record, ",")[0]); skin && !std::ranges::count(hero.skins, *skin))
            records.push_back(record); // another hero's
    for (const auto &[place, slots] : hero.skinEquipmentDic)
        for (const auto &[slot, gem] : slots)
            if (gem && size_t(place) < hero.skins.size())
                records.push_back(toText(hero.skins[size_t(place)]) + ',' + toText(slot) + ',' +
                                  gem->ToString());
    // Without a change of gems nothing is written, though this runs with each SaveRole.
    if (const std::string now = join(records, ";"); now != before)
        SaveDataManager::SaveData(gemKey, now);
}

// --- Writing

// What is saved is the hero of the roster: whoever asks may hold him in a skin that he has taken off since.
// None for a hero who is only borrowed, and leaves nothing behind.
static HeroData *ownRecordOf(HeroData &hero)
{
    // A hero that the roster does not know is saved as he is. ReadRoleList relies on this when it
    // carries over old saves before the roster has its heroes.
    const Hero own = HeroRoster::Instance().FindRoleInRolelist(hero);
    if (!own || own.get() == &hero)
        return &hero;
    return own->isOwn ? own.get() : nullptr;
}

// What others fight against is this record: it tells all that makes the hero strong.
static RoleSaveData recordOf(const HeroData &hero)
{
    RoleSaveData record;
    // The base id names the entry and stays the same in every skin; the worn skin is kept beside
    // it, and heroOf builds the hero from that one first.
    record.ID = baseIdOf(hero);
    record.useSkinId = hero.RoleID;
    record.Level = hero.Level;
    record.Quality = hero.Quality;
    record.Exp = hero.RoleExp;
    record.breakExp = hero.breakExp;
    record.isOwn = hero.isOwn;
    record.isNew = hero.IsNewRole;
    record.Equipments = recordsOf(hero.equipments);
    record.Runes = recordsOf(hero.rune);
    record.Zecter = recordOf(hero.zecter);
    // An empty slot gets a record too, because heroOf assigns skills by their position.
    for (const auto &skill : hero.ownSkills)
        record.Skills.push_back(skill ? AttributeSaveData{skill->ID, float(skill->Level)}
                                      : AttributeSaveData());
    record.tiesLevel = hero.tiesLevel;
    // The level of the worn skin is asked of SkinDataManager, not read from the hero's own
    // SkinLevel field.
    record.SkinLevel = SkinDataManager::Instance().getSkinLevel(hero.RoleID);
    record.Cards = recordsOf(hero.cards);
    return record;
}

void SaveDatas::SaveRole(HeroData &hero, bool setPower, bool)
{
    HeroData *own = ownRecordOf(hero);
    if (!own)
        return;
    // Made from the roster's entry, which may be another object than the hero passed in.
    const RoleSaveData record = recordOf(*own);
    SaveDataManager::SaveData(std::to_string(record.ID), record.ToString());
    saveGems(*own);
    addToOwned(record.ID);
    // From now on a rise is measured from this power.
    if (setPower)
        own->SetLastPower();
}

void SaveDatas::SaveRole(int roleId, bool)
{
    if (const Hero hero = HeroRoster::Instance().FindRoleInRolelist(roleId))
        SaveRole(*hero);
}

void SaveDatas::SaveRoleInCache(HeroData &hero, bool setPower)
{
    // For a borrowed hero whose roster entry is not owned nothing is put into the cache.
    if (HeroData *own = ownRecordOf(hero))
        SaveDataManager::SaveDataInCache(std::to_string(baseIdOf(*own)), GetRoleSaveJson(*own, setPower));
}

std::string SaveDatas::GetRoleSaveJson(HeroData &hero, bool setPower)
{
    const RoleSaveData record = recordOf(hero);
    // More than a conversion to text: the hero also joins the list of owned ids, and with setPower
    // his last power moves on.
    addToOwned(record.ID);
    if (setPower)
        hero.SetLastPower();
    return record.ToString();
}

void SaveDatas::addToOwned(int baseId)
{
    // The stored list is rewritten only when a new id comes, so repeated saves of a hero do not
    // touch it.
    if (std::ranges::count(ownRoleIdList, baseId))
        return;
    ownRoleIdList.push_back(baseId);
    MPlayerPrefs::SetString(SAVE_OWN_ROLE, join(ownRoleIdList, "_"), true);
}

// --- Building heroes

// What the hero has learnt stays, though a newer game gives him another skill in its place.
static void takeOwnSkills(HeroData &hero)
{
    for (size_t slot = 0; slot < SkillSlot::shown; ++slot) {
        auto &saved = hero.ownSkills[slot];
        const auto own = SkillDataManager::CreateSkill(HeroSkills::skillOfSlot(hero, slot));
        // Slots that are empty, have no skill by the row, or already hold the right one stay as
        // they are.
        if (!saved || !own || saved->ID == own->ID)
            continue;
        // Only the level passes over: a saved skill of level 7 becomes the row's skill at level 7.
        own->Level = saved->Level;
        saved = own;
    }
}

// What has no slot or no row is left out.
static Hero heroOf(const RoleSaveData &record)
{
    // The worn skin comes first, since its row also decides the stats.
    Hero hero = HeroRows::FindRole(record.useSkinId);
    if (!hero) // a skin that is no more
        hero = HeroRows::FindRole(record.ID);
    if (!hero)
        return nullptr;
    // Stars outside 1 to 6 are pulled to the nearer end, so 0 becomes 1 and 9 becomes 6. The level
    // has only a lower bound here.
    hero->Quality = std::clamp(record.Quality, 1, 6);
    hero->Level = std::max(record.Level, 1);
    hero->IsNewRole = record.isNew;
    hero->RoleExp = record.Exp;
    hero->breakExp = record.breakExp;
    // Record and hero may differ in length; parts beyond the shorter one keep what the row gave.
    for (size_t part = 0; part < std::min(record.tiesLevel.size(), hero->tiesLevel.size()); ++part)
        hero->tiesLevel[part] = record.tiesLevel[part];

    // Must come before the loop below, which overwrites the slots that the record has. With two
    // skills saved for four slots, the last two keep what is given here.
    if (record.Skills.size() < hero->ownSkills.size()) { // an older record
        HeroSkills::setInitialSkills(*hero);
        HeroSkills::addSkill(*hero);
    }
    for (size_t slot = 0; slot < std::min(record.Skills.size(), hero->ownSkills.size()); ++slot) {
        const auto &[id, skillLevel] = record.Skills[slot];
        auto &skill = hero->ownSkills[slot];
        // The id -1 marks an empty slot, which also clears a skill that was set above.
        skill = id == -1 ? nullptr : SkillDataManager::CreateSkill(id);
        // The level is saved as a float and is clamped before the cast, since a float too large
        // for an int has no defined result.
        if (skill)
            skill->Level = int(std::clamp(skillLevel, 0.f, 10000.f));
    }
    // Needs the saved levels, so it follows the loop that reads them.
    takeOwnSkills(*hero);
    // A piece that cannot be read leaves its slot empty. The owner is noted by base id, so it
    // still holds when the hero changes skins.
    for (size_t slot = 0; slot < std::min(record.Equipments.size(), hero->equipments.size()); ++slot)
        if ((hero->equipments[slot] = SaveDatas::ReadEquipment(record.Equipments[slot])))
            hero->equipments[slot]->belongTo = baseIdOf(*hero);
    for (size_t slot = 0; slot < std::min(record.Runes.size(), hero->rune.size()); ++slot)
        hero->rune[slot] = SaveDatas::ReadRune(record.Runes[slot]);
    hero->zecter = SaveDatas::ReadZecter(record.Zecter);
    return hero;
}

// Opponents' records come from outside: they keep no more than a player can reach.
static RoleSaveData withinLimits(RoleSaveData record)
{
    for (AttributeSaveData &skill : record.Skills)
        skill.Value = std::min(skill.Value, 100.f);
    for (GoodsSaveData &piece : record.Equipments) {
        // A table of 99 steps allows level 100, as each step leads to the next level.
        piece.Level = std::clamp(piece.Level, 1, int(DataManager::PlayerLevelUpExp.size()) + 1);
        // One attribute for each five levels: a piece of level 23 keeps at most 4. The level must
        // be clamped first, and a shorter list is not lengthened.
        piece.Attribute.resize(std::min(piece.Attribute.size(), size_t(piece.Level / 5)));
    }
    for (GoodsSaveData &rune : record.Runes)
        if (const auto row = DataManager::Runes.find(&RunesData::ID, rune.ID))
            rune.Level = std::min(rune.Level, row->MaxLevel);
    return record;
}

Hero HeroRows::CreatRoleFromRoleSave(const RoleSaveData &record)
{
    constexpr size_t cardSlots = 5;
    // The limits are applied to a copy before building, so skills, equipment and stats all come
    // from the bounded values.
    const Hero hero = heroOf(withinLimits(record));
    if (!hero)
        return nullptr;
    hero->isOwn = record.isOwn;
    // Another player's skin level is known from his record alone.
    hero->SkinLevel = record.SkinLevel;
    setMainStats(*hero, grownStats(*hero, hero->Level, hero->Quality));
    // Cards past the fifth are left out.
    for (const GoodsSaveData &card : record.Cards)
        if (hero->cards.size() < cardSlots)
            hero->cards.push_back(SaveDatas::ReadCard(card));
    return hero;
}

std::shared_ptr<HeroData> HeroData::Parse(const RoleData &role)
{
    return HeroRows::CreateRole(role.RoleID, role.Quality, role.Level);
}

// --- Reading

static std::optional<RoleSaveData> savedHero(int id)
{
    const std::string key = std::to_string(id), text = SaveDataManager::GetGameArchiveDic(key);
    // An id that is listed but has no entry is skipped. Text that is there but cannot be parsed is
    // handed to putAside with its key before it is given up.
    if (text.empty()) {
        MDebug::Log("saveDataString is null");
        return {};
    }
    auto record = RoleSaveData::Parse(text);
    if (!record)
        SaveDataManager::putAside(key, text);
    return record;
}

// The first versions kept each hero under a number.
static constexpr const char *firstCount = "f2d1h45f2d", *secondList = "RoleSaving";

static std::vector<RoleSaveData> heroesOfFirstVersions()
{
    MDebug::Log("is old apk");
    std::vector<RoleSaveData> records;
    for (int i = 0, count = SaveDataManager::ReadData<int>(firstCount); i < count; ++i) {
        const std::string name = firstCount + std::to_string(i) + "fg56d";
        // Gaps in the numbering are passed over, so one missing entry does not end the reading.
        if (!SaveDataManager::HasKey(name))
            continue;
        records.push_back(readOldSave<RoleSaveData>(name));
        // heroOf builds from useSkinId, so the hero's own id is put there.
        records.back().useSkinId = records.back().ID;
        MDebug::Log(records.back().Level);
    }
    return records;
}

std::vector<RoleSaveData> SaveDatas::savedHeroes()
{
    const std::string owned = MPlayerPrefs::GetString(SAVE_OWN_ROLE);
    MDebug::Log("readrolelist:" + owned);
    std::vector<RoleSaveData> records;
    // The list of ids takes precedence; the older forms are read only when it is empty, the very
    // first one before the second.
    if (!owned.empty()) {
        ownRoleIdList.clear();
        for (const std::string &piece : split(owned, "_"))
            if (const auto id = toInt(piece); id && !std::ranges::count(ownRoleIdList, *id)) {
                // The id stays in the list even if its entry cannot be read. Repeated ids count
                // once: "5001_5006_5001" gives two heroes.
                ownRoleIdList.push_back(*id);
                if (auto record = savedHero(*id))
                    records.push_back(std::move(*record));
            }
    } else if (SaveDataManager::HasKey(firstCount)) {
        records = heroesOfFirstVersions();
    } else if (SaveDataManager::HasKey(secondList)) {
        records = readOldSave<std::vector<RoleSaveData>>(secondList);
    }
    return records;
}

static bool wearsAll(const HeroData &hero, const RoleSaveData &saved)
{
    const auto areWhole = [](const std::vector<GoodsSaveData> &records, std::vector<GoodsSaveData> built) {
        // What was built is turned back into records and compared with the saved ones. Filling up
        // to equal length sets an empty record against each saved piece for which the hero had no
        // slot.
        built.resize(records.size());
        return std::ranges::equal(records, built, isWhole);
    };
    return areWhole(saved.Equipments, recordsOf(hero.equipments)) &&
           areWhole(saved.Runes, recordsOf(hero.rune)) && isWhole(saved.Zecter, recordOf(hero.zecter));
}

SaveDatas::List<HeroData> SaveDatas::ReadRoleList()
{
    Heroes heroes;
    for (const RoleSaveData &record : savedHeroes()) {
        const Hero hero = heroOf(record);
        // A hero who lost a piece in the building is still used, but his full record is put aside
        // first, as the next save would overwrite it with the smaller one.
        if (!hero || !wearsAll(*hero, record))
            SaveDataManager::putAside(std::to_string(record.ID), record.ToString());
        if (!hero)
            continue;
        // Being in the save is what makes a hero owned, whatever the flag in his record says.
        hero->isOwn = true;
        takeGems(*hero);
        // The skin's bonus goes in as a factor: 0.1 multiplies the main stats by 1.1. The skin
        // levels must be read before, as beginRoster does.
        setMainStats(*hero,
                     grownStats(*hero, hero->Level, hero->Quality), // by the row of the skin that it wears
                     1 + SkinDataManager::Instance().getSkinFulllAttributeBonus(hero->RoleID));
        heroes.push_back(hero);
    }
    for (const char *old : {secondList, firstCount})
        if (SaveDataManager::HasKey(old)) {
            for (const Hero &hero : heroes) {
                // The last power is not set here: gems are counted through the roster, which does
                // not have these heroes yet. finishRoster sets it once the list is in place.
                SaveRole(*hero, false);
                if (old == firstCount)
                    MDebug::LogError("rolejson:" + recordOf(*hero).ToString());
            }
            // The old form goes only after each hero has been saved in the new one, so a break in
            // between does not lose them.
            SaveDataManager::DeleteKey(old);
        }
    // Fills the roster with the heroes not owned yet, as the table has them. The base id is
    // compared, so a hero who wears another skin is not added a second time.
    for (int id = HeroRows::firstHero; id <= HeroRows::lastHero; ++id)
        if (std::ranges::none_of(heroes, [=](const Hero &hero) { return baseIdOf(*hero) == id; }))
            if (const Hero hero = HeroRows::FindRole(id))
                heroes.push_back(hero);
    return heroes;
}
