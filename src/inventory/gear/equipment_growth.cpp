/*
 * Grows equipment, spare or worn: raises levels, adds and swaps extra attributes, merges five
 * pieces into one and turns a piece into another. No price is taken here, and whatever could end
 * without a result is looked up before pieces are taken out of the bag. Merging works on
 * EquipmentCompoundList, which has to be filled beforehand and whose pieces must still lie in the
 * bag. SetEquipNewAttribute does not save by itself; the levelling that calls it does so
 * afterwards.
 */
#include "data/tables/data_manager.h"
#include "framework/core/m_debug.h"
#include "inventory/gear/equipment_data_manager.h"
#include "inventory/inventory_events.h"
#include "inventory/odds.h"
#include "inventory/save_datas.h"
#include "inventory/stats.h"

using Piece = EquipmentDataManager::Piece;

// Ordinary pieces read the material rows 1 to 29, and the same 29 is the shift to the rows of the
// best ones: their level 1 reads row 30, their level 29 row 58.
static constexpr int bestQuality = 6, bestMerged = 4, bestColour = 4, lastPricedLevel = 29;

// A worn piece lies in the record of its hero.
static void saveGrown(const EquipmentData &piece)
{
    SaveDatas::Instance().SaveEquipmentList();
    if (piece.belongTo)
        SaveDatas::Instance().SaveRole(piece.belongTo, true);
}

// --- Levels

static void raiseLevel(EquipmentData &piece, int levels)
{
    // growStats gets the piece while Level still holds the old value; the other way round it would
    // see the raised one.
    growStats(piece, levels);
    piece.Level += levels;
}

static void tellLevels(const EquipmentData &piece, int gained)
{
    saveGrown(piece);
    InventoryEvents::levelled(InventoryEvents::Gear::Equipment, piece.Level, gained);
}

void EquipmentDataManager::EquipmentLevleUp(EquipmentData &piece, bool breakMaxLevel)
{
    if (!breakMaxLevel && piece.Level >= piece.MaxLevel()) {
        MDebug::LogError("装备达到最大等级");
        return;
    }
    raiseLevel(piece, 1);
    // Level is the new one here, so the step from 4 to 5 brings an extra attribute. This comes
    // before tellLevels, which saves the piece.
    if (piece.Quality == bestQuality && piece.Level % 5 == 0)
        SetEquipNewAttribute(piece);
    tellLevels(piece, 1);
}

void EquipmentDataManager::EquipmentLevelUpOneKey(EquipmentData &piece)
{
    // Extra attributes are not given on this way. Pieces of the best quality have a diamond price
    // of 0, so levelForDiamonds turns them down before it gets here.
    const int levels = piece.MaxLevel() - piece.Level;
    if (levels <= 0)
        return;
    raiseLevel(piece, levels);
    tellLevels(piece, levels);
}

std::vector<int> EquipmentDataManager::getLevelUpMaterial(const Piece &piece)
{
    // Without this limit an ordinary piece of level 30 would read row 30, which belongs to level 1
    // of the best quality.
    if (!piece || piece->Level > lastPricedLevel)
        return {};
    // The best pieces have prices of their own, after all others.
    const auto row = DataManager::EquipmentLevelData.find(
        piece->Level + (piece->Quality == bestQuality ? lastPricedLevel : 0));
    return row ? row->Material1 : std::vector<int>();
}

int EquipmentDataManager::getCostDiamond(const Piece &piece)
{
    if (!piece || piece->Quality == bestQuality || piece->MaxLevel() < 2)
        return 0;
    const int last = piece->MaxLevel() - 1;
    const bool isPriced = piece->Level >= 1 && piece->Level <= lastPricedLevel;
    int cost = 0;
    // Each step is priced by the level it starts from: from level 3 to a highest level of 6, the
    // rows 3, 4 and 5 are added up. A missing row adds nothing.
    for (int level = isPriced ? piece->Level : last; level <= last; ++level)
        if (const auto row = DataManager::EquipmentLevelData.find(level))
            cost += row->TotalDiamond;
    return cost;
}

// --- Extra attributes

std::vector<int> EquipmentDataManager::SelectPart(int part, bool selectBest)
{
    std::vector<int> attributes;
    // Rows of colour 4 need selectBest. Attributes gained by levels are drawn without them;
    // remoulding and the list of ranges include them.
    for (const auto &row : DataManager::equipmentReset)
        if (row->Type == part && (row->Color != bestColour || selectBest))
            attributes.push_back(row->ID);
    return attributes;
}

int EquipmentDataManager::SelectAttribute(int part, bool selectBset)
{
    const std::vector<int> attributes = SelectPart(part, selectBset);
    const auto weightOf = [](int id) { return DataManager::GetEquipmentChangeAttribute(id).Probability; };
    // With weights 3 and 2 the sum is 5 and the draw has six outcomes, 0 to 5: four go to the
    // first attribute and two to the second.
    int sum = 0;
    for (const int id : attributes)
        sum += weightOf(id);
    // From 0 up to the sum: the first attribute has one chance more than its weight.
    const int place = placeInShares(Draws::upTo(0, sum) - 1, attributes, weightOf);
    return place == -1 ? 0 : attributes[size_t(place)];
}

void EquipmentDataManager::SetEquipNewAttribute(EquipmentData &piece)
{
    const int attribute = SelectAttribute(piece.Part, false);
    if (!attribute)
        return;
    // The ID is kept because RemouldAttribute needs it to take the same value off again. One
    // attribute may be gained more than once.
    piece.changeAttributeID.push_back(attribute);
    AddAttribute(piece, attribute);
}

void EquipmentDataManager::RemouldAttribute(EquipmentData &piece, int position)
{
    if (position < 0 || size_t(position) >= piece.changeAttributeID.size())
        return;
    // Drawn before anything changes, so a part without attributes leaves the piece as it was. The
    // old attribute may come up again; then taking off and adding cancel out.
    const int attribute = SelectAttribute(piece.Part);
    if (!attribute)
        return;
    const int old = std::exchange(piece.changeAttributeID[size_t(position)], attribute);
    AddAttribute(piece, old, -1);
    AddAttribute(piece, attribute);
    saveGrown(piece);
}

std::vector<EquipmentDataManager::AttributeShow> EquipmentDataManager::GetAttributeShowList(int part)
{
    std::vector<AttributeShow> ranges;
    std::string name = " ";
    for (const int id : SelectPart(part)) {
        const auto &row = DataManager::GetEquipmentChangeAttribute(id);
        // Neighbouring rows of one name become one range under the ID of the first: values 3, 5
        // and 4 give 3 to 5. Rows of that name further down, after another name, start a new
        // range.
        if (const std::string next = row.LAttribute(); next != name) {
            ranges.push_back({id, row.Value, row.Value});
            name = next;
        } else if (!ranges.empty()) {
            ranges.back().minValue = std::min(ranges.back().minValue, row.Value);
            ranges.back().maxValue = std::max(ranges.back().maxValue, row.Value);
        }
    }
    return ranges;
}

// --- Five pieces become a better one

int EquipmentDataManager::PutInCompoundList(const Piece &piece)
{
    if (piece->Quality > bestMerged) {
        MDebug::LogError("装备品质过高，无法合成");
        return -1;
    }
    // A piece that already lies in a slot is refused, so it cannot count twice towards the five.
    if (EquipmentCompoundList.contains(piece) || !EquipmentCompoundList.put(piece))
        return -1;
    return int(std::ranges::find(EquipmentCompoundList, piece) - EquipmentCompoundList.begin());
}

bool EquipmentDataManager::hasFiveAlike() const
{
    for (int quality = 1; quality <= bestMerged; ++quality)
        if (std::ranges::count(equipmentList, quality, &EquipmentData::Quality) >= 5)
            return true;
    return false;
}

bool EquipmentDataManager::PutInCompoundListOneKey()
{
    auto &slots = EquipmentCompoundList;
    // Tops up the slots with spare pieces of one quality. If they do not get full, all are
    // emptied, the player's own choices included, so that the next try starts afresh.
    const auto fill = [&](int quality) {
        for (const Piece &piece : equipmentList)
            if (piece->Quality == quality && !slots.contains(piece))
                slots.put(piece);
        if (slots.full())
            return true;
        slots.clear();
        return false;
    };
    // The first chosen piece settles the quality, and no other one is tried then.
    for (const Piece &chosen : slots)
        if (chosen)
            return fill(chosen->Quality);
    for (int quality = 1; quality <= bestMerged; ++quality)
        if (fill(quality))
            return true;
    return false;
}

Piece EquipmentDataManager::EquipmentCompound()
{
    // A piece may have been sold or put on since it was chosen.
    if (!std::ranges::all_of(EquipmentCompoundList, [&](const Piece &piece) {
            // An empty slot is not found in the bag either, so fewer than five pieces end here and
            // slot 4 can be read below.
            return std::ranges::count(equipmentList, piece) > 0;
        }))
        return nullptr;
    const int quality = EquipmentCompoundList[4]->Quality + 1;
    std::vector<int> better;
    for (const auto &row : DataManager::Equipments)
        if (row->Quality == quality)
            better.push_back(row->ID);
    if (better.empty())
        return nullptr;

    // The new piece gets the highest level of the five: 3, 7, 1, 1 and 2 make one of level 7.
    int level = 0;
    for (const Piece &piece : EquipmentCompoundList) {
        level = std::max(level, piece->Level);
        bag.take(piece);
    }
    EquipmentCompoundList.clear();
    const Piece piece = CreateEquipment(anyOf(better), level, false);
    equipmentList.push_back(piece);
    bag.sort();
    SaveDatas::Instance().SaveEquipmentList();
    InventoryEvents::raised(InventoryEvents::Gear::Equipment, piece->Quality, true);
    return piece;
}

// --- A piece becomes another one

Piece EquipmentDataManager::BreakEquip(Piece piece, const Pieces &materials, SharedList<Piece> *worn)
{
    // One successor is drawn from UpId. An ID without a row ends the work before any material is
    // taken.
    const int id = piece->UpId.empty() ? 0 : anyOf(piece->UpId);
    if (!getEquipmentData(id))
        return nullptr;
    for (const Piece &material : materials)
        bag.take(material);
    const Piece next = CreateEquipment(id, 1, false);
    if (worn) {
        // Has to be set before saveGrown, which saves the hero's record only for a piece with
        // belongTo.
        next->belongTo = piece->belongTo;
        // The new piece takes over the very slot of the old one and does not pass through the bag.
        // The parameter is a copy of the pointer; a reference to that slot would change during
        // this call.
        std::ranges::replace(*worn, piece, next);
        saveGrown(*next);
    } else {
        bag.take(piece);
        AddToPackage(next);
    }
    return next;
}
