/*
 * Keeps the player's equipment: builds pieces from table rows, moves them between the backpack and
 * the heroes' slots, compares them and saves them. A piece's stats are never restored from the
 * save but built again from its ID, its level and its changed attributes, in makeEquipment and
 * AddAttribute. Putting on and taking off change both the backpack and the hero, so both are
 * saved, and belongTo is kept in step with where the piece is. The sums for heroes use the
 * finished pieces, while the main stats of a part come straight from the table.
 */
#include "data/save/save_key.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "framework/text/text.h"
#include "inventory/gear/equipment_data_manager.h"
#include "inventory/gear/piece_entry.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/inventory_events.h"
#include "inventory/save_datas.h"
#include "inventory/stats.h"

COMPONENT(EquipmentDataManager)

using Piece = EquipmentDataManager::Piece;
using Pieces = EquipmentDataManager::Pieces;

const GearBag<EquipmentData>::Rules EquipmentDataManager::rules = {
    .before =
        [](const EquipmentData &a, const EquipmentData &b) {
            // The minus signs put the highest quality first, then the highest level; the ID goes
            // upwards. Quality 5 at level 1 comes before quality 4 at level 9.
            return std::tuple(-a.Quality, -a.Level, a.ID) < std::tuple(-b.Quality, -b.Level, b.ID);
        },
    .save =
        [](bool send) {
            // The bag says whether to send; if not, the list is only written to the cache.
            SaveDatas &saves = SaveDatas::Instance();
            send ? saves.SaveEquipmentList() : saves.SaveEquipmentListInCache();
        },
    .obtained =
        [](const EquipmentData &piece) {
            InventoryEvents::obtained(InventoryEvents::Gear::Equipment, piece.Quality);
        },
};

void EquipmentDataManager::Init()
{
    equipmentList = SaveDatas::Instance().ReadEquipmentList();
}

// --- Making pieces

EquipmentDataManager::Row EquipmentDataManager::getEquipmentData(int id)
{
    return DataManager::Equipments.find(&EquipmentData::ID, id);
}

// The row holds the stats of level 1, so a piece of level 5 grows by four steps. The attribute
// from the row is added after that and doesn't grow with the level. An unknown id gives a blank
// piece.
static Piece makeEquipment(int id, int level)
{
    const auto row = EquipmentDataManager::getEquipmentData(id);
    const Piece piece = row ? DataManager::Clone(*row) : std::make_shared<EquipmentData>();
    piece->Level = level;
    growStats(*piece, level - 1);
    EquipmentDataManager::AddAttribute(*piece, piece->AttributeId, 1, piece->AttributeValue);
    // A new piece starts without changed attributes; ReadEquipment fills the list from the record.
    piece->changeAttributeID.clear();
    return piece;
}

static Piece countedEquipment(int id, int level, bool isCount, bool send)
{
    // Both ways to create a piece meet here and differ only in send, which goes on to the event.
    // An uncounted piece raises none.
    const Piece piece = makeEquipment(id, level);
    if (isCount)
        InventoryEvents::made(InventoryEvents::Gear::Equipment, piece->Quality, send);
    return piece;
}

Piece EquipmentDataManager::CreateEquipment(int id, int level, bool isCount, int)
{
    return countedEquipment(id, level, isCount, true);
}

Piece EquipmentDataManager::CreateEquipmentInCache(int id, int level, bool isCount)
{
    return countedEquipment(id, level, isCount, false);
}

// Attributes come in four strengths each: the ids 1 to 4 are attack, 5 to 8 health, and so on.
static constexpr float EquipmentData::*statsOfAttributes[] = {
    &EquipmentData::Attack,         &EquipmentData::HP,
    &EquipmentData::PhysicsDefense, &EquipmentData::MagicDefense,
    &EquipmentData::Dodge,          &EquipmentData::CritChance,
    &EquipmentData::IgnoreDefense,  &EquipmentData::ColdDown,
    &EquipmentData::AntiPd,         &EquipmentData::AntiMd,
    &EquipmentData::AntiCri,        &EquipmentData::HitRate,
    &EquipmentData::AntiIgoD,       &EquipmentData::AntiCriDmg,
    &EquipmentData::CritChance,     &EquipmentData::IgnoreDefense,
    &EquipmentData::AntiPd,         &EquipmentData::AntiMd,
    &EquipmentData::HitRate,        &EquipmentData::AntiCri,
    &EquipmentData::AntiIgoD,       &EquipmentData::AntiCriDmg,
    &EquipmentData::PhysicsDefense, &EquipmentData::MagicDefense,
};

// Adds one attribute to the stat that its ID stands for. Four IDs share a stat, so 7 gives (7 - 1)
// / 4 = 1, which is HP, and 57 gives 14, which is CritChance again. A defaultValue other than -1
// is added as it is; with -1 the value comes from the reset table, times add.
void EquipmentDataManager::AddAttribute(EquipmentData &piece, int attributeID, int add, int defaultValue)
{
    // The 24 entries take IDs 1 to 96. Others would read outside the array, so they change
    // nothing.
    if (attributeID < 1 || attributeID > 4 * int(std::size(statsOfAttributes)))
        return;
    float &stat = piece.*statsOfAttributes[(attributeID - 1) / 4];
    if (defaultValue != -1)
        stat += float(defaultValue);
    else if (size_t(attributeID) <= DataManager::equipmentReset.size())
        stat += float(add * DataManager::GetEquipmentChangeAttribute(attributeID).Value);
}

// --- The backpack

void EquipmentDataManager::RemoveFromPackage(const Piece &piece)
{
    bag.take(piece);
    SaveDatas::Instance().SaveEquipmentList();
}

std::optional<Pieces> EquipmentDataManager::ScreenEquipments(AttributeEnum filter, int value) const
{
    if (filter == AttributeEnum::EquipmentPart)
        return bag.where([=](const Piece &piece) { return piece->Part == value; });
    if (filter == AttributeEnum::EquipmentQuality)
        return bag.where([=](const Piece &piece) { return piece->Quality == value; });
    // An unknown filter gives no list at all, which a caller can tell from an empty list, where
    // nothing matched.
    MDebug::LogError("没有这个筛选选项");
    return {};
}

Pieces EquipmentDataManager::ScreenBreakEquip(int part) const
{
    return bag.where([=](const Piece &piece) { return piece->Part == part && piece->Quality == 5; });
}

void EquipmentDataManager::SellEquipment()
{
    bag.sellChosen([](const EquipmentData &piece) { return piece.Price; });
}

// --- Wearing

SharedList<Piece> &EquipmentDataManager::getRoleEquipmentList(HeroData &hero)
{
    return hero.equipments;
}

// A hero that the player does not have wears nothing: saving it would give it to the player.
static bool canWear(const HeroData &hero, int slot)
{
    // slot is tested for being negative before the cast, which would turn -1 into a huge number.
    if (hero.isOwn && slot >= 0 && size_t(slot) < hero.equipments.size())
        return true;
    MDebug::LogError("角色未拥有或者角色不存在");
    return false;
}

void EquipmentDataManager::PutOnEquipment(HeroData &hero, Piece piece, int slot)
{
    if (!piece || !canWear(hero, slot))
        return;
    // The old piece loses its owner and goes back to the backpack. An empty slot gives null, and
    // nothing is put back.
    if (const Piece worn = std::exchange(hero.equipments[size_t(slot)], piece)) {
        worn->belongTo = 0;
        equipmentList.push_back(worn);
    }
    bag.take(piece); // last: it may be the one that was worn
    // Set after worn->belongTo was cleared: when the same piece is put on again, the other order
    // would leave it worn with no owner.
    piece->belongTo = baseIdOf(hero);
    bag.sort();
    SaveDatas::Instance().SaveEquipmentList();
    SaveDatas::Instance().SaveRole(hero);
}

void EquipmentDataManager::TakeOffEquipment(HeroData &hero, int slot)
{
    if (!canWear(hero, slot))
        return;
    const Piece worn = std::exchange(hero.equipments[size_t(slot)], nullptr);
    // Leaves before anything is saved, so an empty slot never puts a null piece into the backpack.
    if (!worn) {
        MDebug::LogError("装备栏为空");
        return;
    }
    worn->belongTo = 0;
    equipmentList.push_back(worn);
    bag.sort();
    SaveDatas::Instance().SaveEquipmentList();
    SaveDatas::Instance().SaveRole(hero);
}

bool EquipmentDataManager::HaveEquipInCurBox(const HeroData &hero, int slot)
{
    return slot >= 0 && size_t(slot) < hero.equipments.size() && hero.equipments[size_t(slot)];
}

// --- What pieces are worth

FightAttribute WornStats::equipment(const HeroData &hero)
{
    return sumOfStats(hero.equipments);
}

FightAttribute EquipmentDataManager::getAttribute(const HeroData &hero)
{
    return WornStats::equipment(hero);
}

// Shows what a piece of this id and level would have, without counting it or adding it to the
// backpack. Columns without a growth are left at zero.
FightAttribute EquipmentDataManager::getAttribute(int id, int level)
{
    const Piece piece = makeEquipment(id, level);
    FightAttribute stats;
    for (const auto &column : statColumns<EquipmentData>)
        if (column.growth)
            stats.*column.stat = (*piece).*column.value;
    return stats;
}

// A stat together with the key of its name in the texts.
struct NamedStat {
    StatColumn<EquipmentData> column;
    const char *name;
};

// Two stats in a row belong to one part: part 1 has Attack and CritChance, part 3 IgnoreDefense
// and ColdDown. The order is the rule by which they are found, so a new part needs two entries at
// the end.
static constexpr NamedStat partStats[] = {
    {GROWING_STAT(EquipmentData, Attack), "kqe_26"},
    {GROWING_STAT(EquipmentData, CritChance), "kqe_29"},
    {GROWING_STAT(EquipmentData, HP), "kqe_25"},
    {GROWING_STAT(EquipmentData, PhysicsDefense), "kqe_28"},
    {GROWING_STAT(EquipmentData, IgnoreDefense), "kqe_180"},
    {GROWING_STAT(EquipmentData, ColdDown), "kqe_181"},
    {GROWING_STAT(EquipmentData, MagicDefense), "kqe_27"},
    {GROWING_STAT(EquipmentData, Dodge), "kqe_30"},
};
static constexpr int parts = int(std::size(partStats)) / 2;

// Computes the two main stats of the part from the row and the level, so attributes that were
// added to the piece don't count. A stat of 100 that grows by 12.5 is 100 + 12.5 * 3 = 137.5 at
// level 4. An unknown ID or part gives two zeros.
std::array<float, 2> EquipmentDataManager::getAttrbuteOfPart(const EquipmentData &piece, int level)
{
    std::array<float, 2> values{};
    const Row row = getEquipmentData(piece.ID);
    if (row && piece.Part >= 1 && piece.Part <= parts)
        for (size_t i = 0; i < values.size(); ++i) {
            const auto &column = partStats[size_t(piece.Part - 1) * 2 + i].column;
            values[i] = (*row).*column.value + (*row).*column.growth * float(level - 1);
        }
    return values;
}

FightAttribute EquipmentDataManager::mainStats(const EquipmentData &piece, int level)
{
    FightAttribute stats;
    // Puts the same two values into the stats that they belong to, without their fraction: 137.5
    // becomes 137.
    if (piece.Part >= 1 && piece.Part <= parts)
        for (size_t i = 0; const float value : getAttrbuteOfPart(piece, level))
            stats.*partStats[size_t(piece.Part - 1) * 2 + i++].column.stat = std::trunc(value);
    return stats;
}

std::string EquipmentDataManager::GetEquipPartAttribute(int index)
{
    // The index counts single stats and not parts, so 2 is HP, the first stat of part 2. Outside
    // the table the text is empty.
    return index >= 0 && index < int(std::size(partStats)) ? text(partStats[index].name) : "";
}

std::vector<std::pair<std::string, float>>
EquipmentDataManager::getEquipmentAttribute(const EquipmentData &piece)
{
    static constexpr NamedStat shown[] = {
        {STAT(EquipmentData, Attack), "rvo_206"},         {STAT(EquipmentData, HP), "rvo_207"},
        {STAT(EquipmentData, PhysicsDefense), "rvo_208"}, {STAT(EquipmentData, MagicDefense), "rvo_209"},
        {STAT(EquipmentData, Dodge), "rvo_210"},          {STAT(EquipmentData, CritChance), "rvo_211"},
        {STAT(EquipmentData, IgnoreDefense), "rvo_212"},  {STAT(EquipmentData, ColdDown), "rvo_213"},
    };
    std::vector<std::pair<std::string, float>> attributes;
    // Stats of zero or less are left out, and the rest keep the order of the table above.
    for (const auto &[column, name] : shown)
        if (piece.*column.value > 0)
            attributes.emplace_back(text(name), piece.*column.value);
    return attributes;
}

// --- Better pieces

void EquipmentDataManager::CheckNewEqu(const Piece &piece, bool &isBetter)
{
    // During the tutorial there is no leader, so no piece is reported as better.
    const auto leader = TutorialState::TutorialPlaying
                            ? nullptr
                            : HeroRoster::Instance().FindRoleInRolelist(HubState::ToPlayRoleID.at(0));
    if (!leader || !piece)
        return;
    for (size_t slot = 0; slot < leader->equipments.size(); ++slot) {
        const Piece &worn = leader->equipments[slot];
        // A worn piece is compared by its own part and by quality alone; a higher level doesn't
        // count. An empty slot wants the part one above its index: slot 2 takes part 3.
        if (worn ? worn->Part == piece->Part && worn->Quality < piece->Quality
                 : piece->Part == int(slot) + 1) {
            betterPieceCame(piece);
            // isBetter is only ever set to true, so the caller has to start it as false.
            isBetter = true;
        }
    }
}

bool EquipmentDataManager::HaveBetterPartEquip(int part, const Piece &worn) const
{
    return std::ranges::any_of(equipmentList, [&](const Piece &piece) {
        // Quality decides and level only breaks a tie: quality 4 at level 1 beats quality 3 at
        // level 9. With nothing worn, any piece of the part will do.
        return piece->Part == part &&
               (!worn || std::pair(piece->Quality, piece->Level) > std::pair(worn->Quality, worn->Level));
    });
}

// --- Saves

static constexpr GoodsEntry equipmentEntry{SaveKey::EquipmentSaving, "EquipmentSaving", "njsjksadf3da234",
                                           oldSample<&GoodsSaveData::ID, &GoodsSaveData::Level>};

void SaveDatas::SaveEquipmentList(Given<EquipmentData> pieces)
{
    // As with the cards, no list means the manager's own; ReadEquipmentList passes the pieces it
    // has read, since Init assigns them only afterwards.
    equipmentEntry.write(ownedRecords(pieces ? *pieces : EquipmentDataManager::Instance().equipmentList));
}

void SaveDatas::SaveEquipmentListInCache(Given<EquipmentData> pieces)
{
    equipmentEntry.write(ownedRecords(pieces ? *pieces : EquipmentDataManager::Instance().equipmentList),
                         true);
}

Piece SaveDatas::ReadEquipment(const GoodsSaveData &record)
{
    // makeEquipment would turn an unknown ID into a blank piece, so such a record is refused
    // first.
    if (!EquipmentDataManager::getEquipmentData(record.ID))
        return nullptr;
    const Piece piece = makeEquipment(record.ID, readLevel(record));
    for (const auto &[attribute, value] : record.Attribute)
        if (attribute >= 1 && size_t(attribute) <= DataManager::equipmentReset.size()) {
            // The ID is noted and its effect added together, so the list on the piece keeps
            // matching its stats. IDs outside the reset table are dropped from both.
            piece->changeAttributeID.push_back(attribute);
            EquipmentDataManager::AddAttribute(*piece, attribute);
        }
    return piece;
}

Pieces SaveDatas::ReadEquipmentList()
{
    MDebug::Log("读取装备列表");
    return equipmentEntry.readPieces<EquipmentData>(
        ReadEquipment, [this](const Pieces &pieces) { SaveEquipmentList(&pieces); });
}
