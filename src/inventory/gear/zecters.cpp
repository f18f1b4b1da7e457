/*
 * Makes zecters, puts them on heroes, grows and sells them, and rebuilds them from save records. A
 * new zecter, one read from a save and one that grows all go through raise(), which adds to the
 * main attribute and appends the gained one; so place 2 belongs to quality 3, and getZecterSkill()
 * looks for the skill there. Wearing moves a piece between zecterList and hero.zecter and sets the
 * hero's skill slot. The choice of materials relies on the order of the list, so it is sorted
 * whenever pieces are added or grow.
 */
#include "data/save/save_key.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "framework/core/m_debug.h"
#include "inventory/gear/attribute_rows.h"
#include "inventory/gear/piece_entry.h"
#include "inventory/gear/zecter_data_manager.h"
#include "inventory/heroes/skill_data_manager.h"
#include "inventory/inventory_events.h"
#include "inventory/odds.h"
#include "inventory/save_datas.h"

COMPONENT(ZecterDataManager)

using Zecter = ZecterDataManager::Zecter;
using Zecters = ZecterDataManager::Zecters;
using Attribute = ZecterDataManager::Attribute;

static constexpr int firstZecter = 6501, highestQuality = 5, qualityOfSkill = 3;
static constexpr int firstSkill = 178, lastSkill = 190;
static constexpr size_t zecterStats = 9, skillRow = 9, skillPlace = 2;

const GearBag<ZectersData>::Rules ZecterDataManager::rules = {
    .before =
        [](const ZectersData &a, const ZectersData &b) {
            // Negated, higher quality and then more experience come first; a lower id breaks ties.
            // Quality 3 with 0 experience stands before quality 2 with 900.
            return std::tuple(-a.Quality, -a.TotalExp, a.ID) < std::tuple(-b.Quality, -b.TotalExp, b.ID);
        },
    .save =
        [](bool send) {
            SaveDatas &saves = SaveDatas::Instance();
            send ? saves.SaveZecterList() : saves.SaveZecterListInCache();
        },
    .obtained =
        [](const ZectersData &zecter) {
            InventoryEvents::obtained(InventoryEvents::Gear::Zecter, zecter.Quality);
        },
};

void ZecterDataManager::created()
{
    zecterList = SaveDatas::Instance().ReadZecterList();
}

// --- Making zecters

std::shared_ptr<const ZectersData> ZecterDataManager::getZecterData(int id)
{
    const auto row = DataManager::Zecters.find(&ZectersData::ID, id);
    return row ? row : std::make_shared<ZectersData>();
}

Attribute ZecterDataManager::CreateZecterAttribute(int id)
{
    // A copy, so that a zecter can raise its value without changing the table. Null for an unknown
    // id.
    const auto row = DataManager::ZecterAttributes.find(&ZecterAttribute::ID, id);
    return row ? DataManager::Clone(*row) : nullptr;
}

Attribute ZecterDataManager::CreateZecterAttribute(bool isSkill)
{
    const auto &rows = DataManager::ZecterAttributes;
    if (isSkill) {
        const Attribute skill = DataManager::Clone(*rows[skillRow]);
        // For the skill row, Value holds no bonus but a skill id, which getZecterSkill() turns
        // back into an int.
        skill->Value = float(Draws::upTo(firstSkill, lastSkill));
        return skill;
    }
    const int draw = Draws::upTo(0, 99);
    // Probability is read as a running upper bound. With bounds of 10, 25 and 40, a draw of 30
    // passes two and stops at the third. The last stat takes whatever is left, whatever its bound.
    size_t place = 0;
    while (place < zecterStats - 1 && draw >= rows[place]->Probability)
        ++place;
    return DataManager::Clone(*rows[place]);
}

// The first stat above zero in the zecter's row becomes its main attribute, with the value of that
// row. Without one the result is blank but not null, so that raise() still has a front entry.
Attribute ZecterDataManager::getInitialAttribute(const ZectersData &row)
{
    for (size_t place = 0; place < zecterStats; ++place)
        if (const float value = statOfRow(row, place); value > 0) {
            const Attribute attribute = DataManager::Clone(*DataManager::ZecterAttributes[place]);
            attribute->Value = value;
            return attribute;
        }
    return std::make_shared<ZecterAttribute>();
}

static Attribute drawnFor(int quality)
{
    return ZecterDataManager::CreateZecterAttribute(quality == qualityOfSkill);
}

static void raise(ZectersData &zecter, int quality, const Attribute &gained)
{
    zecter.Quality = quality;
    // Needs a main attribute at the front. From 10 with an Increase of 5, raising to quality 4
    // takes three steps and gives 25 and four attributes.
    zecter.Attribute.front()->Value += zecter.Increase;
    zecter.Attribute.push_back(gained);
}

// Every step from the second quality on brings its attribute, whatever quality the row has.
static Zecter raisedTo(int quality, const ZectersData &row,
                       const std::function<Attribute(int)> &gainedAt = drawnFor)
{
    const Zecter zecter = DataManager::Clone(row);
    zecter->Attribute = {ZecterDataManager::getInitialAttribute(row)};
    // A quality above 5 stops at 5; one below 2 takes no step and leaves the Quality of the row.
    for (int step = 2; step <= std::min(quality, highestQuality); ++step)
        raise(*zecter, step, gainedAt(step));
    return zecter;
}

// One that is no more becomes the first one.
static std::shared_ptr<const ZectersData> rowFor(int id)
{
    const auto row = DataManager::Zecters.find(&ZectersData::ID, id);
    return row ? row : DataManager::Zecters.find(&ZectersData::ID, firstZecter);
}

Zecter ZecterDataManager::CreateZecterSpecified(int id, int quality, bool isCount)
{
    const auto row = rowFor(id);
    if (!row)
        return nullptr;
    const Zecter zecter = raisedTo(quality, *row);
    if (isCount)
        InventoryEvents::made(InventoryEvents::Gear::Zecter, zecter->Quality, true);
    return zecter;
}

Zecter ZecterDataManager::CreateZecterRandom(int quality)
{
    if (quality > highestQuality) {
        MDebug::LogError("品质过高，无法生成");
        return nullptr;
    }
    const Zecter zecter = raisedTo(quality, *anyOf(DataManager::Zecters.all()));
    InventoryEvents::made(InventoryEvents::Gear::Zecter, zecter->Quality, true);
    return zecter;
}

// --- The backpack

void ZecterDataManager::Add(const Zecter &zecter, bool send)
{
    bag.add(zecter, send);
}

void ZecterDataManager::Remove(const Zecter &zecter)
{
    bag.take(zecter);
    SaveDatas::Instance().SaveZecterList();
}

Zecters ZecterDataManager::ScreenZecter(int quality) const
{
    return bag.where([=](const Zecter &zecter) { return zecter->Quality == quality; });
}

bool ZecterDataManager::HaveBestZector(const Zecter &worn) const
{
    return std::ranges::any_of(zecterList, [&](const Zecter &zecter) {
        return !worn || (zecter->Quality > worn->Quality && zecter->LName() == worn->LName());
    });
}

void ZecterDataManager::Sell()
{
    bag.sellChosen([](const ZectersData &zecter) { return zecter.Price; });
}

// --- Wearing

static void wear(HeroData &hero, const Zecter &zecter, Zecters &backpack)
{
    // The old piece goes to the end of the list, unsorted and unsaved: both callers do that
    // afterwards.
    if (const Zecter worn = std::exchange(hero.zecter, zecter))
        backpack.push_back(worn);
    // Written even when null, or the skill of the former zecter would stay.
    hero.ownSkills.at(SkillSlot::zecter) = zecter ? ZecterDataManager::getZecterSkill(*zecter) : nullptr;
}

// Takes the zecter by value: a reference into zecterList could dangle once wear() appends to it.
void ZecterDataManager::PutOn(HeroData &hero, Zecter zecter)
{
    if (!zecter || !hero.isOwn)
        return;
    wear(hero, zecter, zecterList);
    // After wear(), so that putting on the zecter already worn adds it to the backpack and removes
    // that same entry again.
    bag.take(zecter);
    bag.sort();
    SaveDatas::Instance().SaveZecterList();
    SaveDatas::Instance().SaveRole(hero, true, false);
}

void ZecterDataManager::TakeOff(HeroData &hero)
{
    if (!hero.zecter)
        return;
    wear(hero, nullptr, zecterList);
    bag.sort();
    SaveDatas::Instance().SaveZecterList();
    SaveDatas::Instance().SaveRole(hero, true, false);
}

Zecter ZecterDataManager::getRoleZecter(const HeroData *hero)
{
    return hero ? hero->zecter : nullptr;
}

// --- What zecters add

static std::optional<size_t> rowOf(const std::string &name)
{
    // The place of a name must match the place of its stat in statOfRow(). A name not found here
    // gives none, and setZecterAttribute() skips it.
    static constexpr const char *names[zecterStats] = {
        "C_Cartt_1571", "C_Cartt_1572", "C_Cartt_1573", "C_Cartt_1574", "C_Cartt_1575",
        "C_Cartt_1576", "C_Cartt_1577", "C_Cartt_1578", "C_Cartt_1579",
    };
    if (name == "穿透加成") // as old tables have it
        return rowOf("C_Cartt_1577");
    const auto found = std::ranges::find(names, name);
    return found == std::end(names) ? std::nullopt : std::optional(size_t(found - names));
}

void ZecterDataManager::setZecterAttribute(ZectersData &zecter)
{
    // The values are added up, so without clearing a second call would count them twice. Two
    // attributes of one stat, 5 and 3, give 8.
    clearStats(zecter);
    for (const Attribute &attribute : zecter.Attribute)
        if (const auto row = rowOf(attribute->Attribute))
            statOfRow(zecter, *row) += attribute->Value;
}

FightAttribute ZecterDataManager::getAttribute(ZectersData &zecter)
{
    setZecterAttribute(zecter);
    FightAttribute stats;
    addStats(stats, zecter);
    return stats;
}

FightAttribute WornStats::zecter(const HeroData &hero)
{
    return hero.zecter ? ZecterDataManager::getAttribute(*hero.zecter) : FightAttribute();
}

FightAttribute ZecterDataManager::getAttribute(const HeroData &hero)
{
    return WornStats::zecter(hero);
}

std::shared_ptr<SkillData> ZecterDataManager::getZecterSkill(const ZectersData &zecter)
{
    if (zecter.Quality < qualityOfSkill || zecter.Attribute.size() <= skillPlace)
        return nullptr;
    return SkillDataManager::CreateSkill(int(zecter.Attribute[skillPlace]->Value));
}

// --- Growing

void ZecterDataManager::ChooseMaterial(const Zecter &zecter)
{
    if (!ZecterExpList.contains(zecter))
        ZecterExpList.put(zecter);
}

// The worst ones first, until they suffice.
void ZecterDataManager::ChooseMaterialOneKey(const Zecter &growing)
{
    // The list is sorted best first, so the walk starts at its end. A zecter of the highest
    // quality needs 0 and so gets no material.
    for (auto worst = zecterList.rbegin(); worst != zecterList.rend(); ++worst)
        if (isExpFull(*growing))
            return;
        else if (*worst != growing)
            ChooseMaterial(*worst);
}

int ZecterDataManager::getQualityUpExp(const ZectersData &zecter)
{
    static constexpr int needed[] = {1000, 5000, 25000, 125000};
    return zecter.Quality < highestQuality ? needed[std::max(zecter.Quality, 1) - 1] : 0;
}

int ZecterDataManager::getTotalExp() const
{
    int sum = 0;
    for (const Zecter &zecter : ZecterExpList)
        if (zecter) {
            MDebug::Log(zecter->Exp());
            sum += zecter->Exp();
        }
    return sum;
}

void ZecterDataManager::AddExp(Zecter zecter, HeroData *hero)
{
    if (!zecter || zecter->Quality >= highestQuality)
        return;
    // Only a material that could be taken out of the backpack gives experience, so one that has
    // left it meanwhile counts for nothing.
    for (const Zecter &material : ZecterExpList)
        if (bag.take(material))
            zecter->TotalExp += material->Exp();
    ClearMaterial();
    // One quality at most for each call, and the surplus is dropped: 800 and 400 make 1200, which
    // passes 1000, and quality 2 starts at 0.
    if (zecter->TotalExp >= getQualityUpExp(*zecter)) {
        zecter->TotalExp = 0;
        QualityUp(*zecter, hero);
    }
    if (!hero && !std::ranges::count(zecterList, zecter))
        zecterList.push_back(zecter);
    bag.sort();
    SaveDatas::Instance().SaveZecterList();
    if (hero)
        SaveDatas::Instance().SaveRole(*hero, true, false);
}

void ZecterDataManager::QualityUp(ZectersData &zecter, HeroData *hero)
{
    raise(zecter, zecter.Quality + 1, drawnFor(zecter.Quality + 1));
    // The skill arrives at quality 3 alone. If the zecter is unworn, the hero gets it later, when
    // wear() puts it on.
    if (hero && zecter.Quality == qualityOfSkill)
        hero->ownSkills.at(SkillSlot::zecter) = getZecterSkill(zecter);
    InventoryEvents::raised(InventoryEvents::Gear::Zecter, zecter.Quality, true);
}

// --- Saves

static constexpr GoodsEntry zecterEntry{
    SaveKey::ZecterSaving, "ZecterSaving", "dfs5a4fa1f2ds1a",
    oldSample<&GoodsSaveData::ID, &GoodsSaveData::Quality, &GoodsSaveData::exp>};

void SaveDatas::SaveZecterList(Given<ZectersData> zecters)
{
    // A list is given while the saved one is being read, before created() has stored it in
    // zecterList.
    zecterEntry.write(ownedRecords(zecters ? *zecters : ZecterDataManager::Instance().zecterList));
}

void SaveDatas::SaveZecterListInCache(Given<ZectersData> zecters)
{
    SaveZecterList(zecters);
}

// An attribute has the value of its row, but the skill is the one that was drawn.
static Attribute readAttribute(const GoodsSaveData &record, int quality)
{
    const size_t place = size_t(quality - 1);
    // Step 2 reads place 1 of the record and step 3 place 2. A missing entry or unknown id leaves
    // null, and the attribute is drawn anew below.
    const Attribute attribute = place < record.Attribute.size()
                                    ? ZecterDataManager::CreateZecterAttribute(record.Attribute[place].ID)
                                    : nullptr;
    if (attribute && quality == qualityOfSkill)
        attribute->Value = std::clamp(record.Attribute[place].Value, 0.f, 1e6f); // an id
    return attribute ? attribute : drawnFor(quality);
}

Zecter SaveDatas::ReadZecter(const GoodsSaveData &record)
{
    const auto row = record.ID > 0 ? rowFor(record.ID) : nullptr;
    if (!row)
        return nullptr;
    // Rebuilt from the current row: the main attribute and its growth come from the tables, not
    // from the record.
    const Zecter zecter =
        raisedTo(record.Quality, *row, [&](int step) { return readAttribute(record, step); });
    zecter->TotalExp = readExp(record);
    return zecter;
}

Zecters SaveDatas::ReadZecterList()
{
    return zecterEntry.readPieces<ZectersData>(ReadZecter,
                                               [this](const Zecters &zecters) { SaveZecterList(&zecters); });
}
