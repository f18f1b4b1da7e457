/*
 * Decides whether work on equipment may go ahead, takes the price and hands the work to
 * EquipmentDataManager. Payment is the last condition before the work, so a refusal costs nothing.
 * Merging and breaking look for the rows of the result before they pay, because the manager
 * returns nothing without them. Whether a piece is owned is worked out anew from the bag and the
 * hero's slots, and these slots also tell the manager where a successor belongs.
 */
#include "inventory/gear/forge.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/gear.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/draws.h"
#include "framework/core/m_debug.h"
#include "inventory/gear/materials.h"
#include "inventory/heroes/roster.h"

static bool isSpare(const EquipmentForge::Piece &piece)
{
    return std::ranges::count(EquipmentDataManager::Instance().equipmentList, piece) > 0;
}

// The slots of the hero that wears it.
static SharedList<EquipmentForge::Piece> *slotsWith(const EquipmentForge::Piece &piece)
{
    // belongTo alone is not enough: the hero must be found and have the piece in a slot. The
    // result points to the hero's own list, so replacing a piece through it changes what the hero
    // wears.
    const auto wearer =
        piece->belongTo ? HeroRoster::Instance().FindRoleInRolelist(piece->belongTo) : nullptr;
    return wearer && std::ranges::count(wearer->equipments, piece) ? &wearer->equipments : nullptr;
}

bool EquipmentForge::isOwned(const Piece &piece)
{
    return piece && (isSpare(piece) || slotsWith(piece));
}

// --- Levels

// The best pieces have rows of their own after all others. Their gold stands one row before the rest.
static auto strengtheningOf(const EquipmentData &piece, int shiftOfBest)
{
    // At the best quality and level 5 the gold comes from row 33 and the chance from row 34; for
    // other qualities both come from row 5.
    return DataManager::EquipmentLevelData.find(
        piece.Level + (piece.Quality == EquipmentForge::bestQuality ? shiftOfBest : 0));
}
static auto goldRowOf(const EquipmentData &piece)
{
    return strengtheningOf(piece, 28);
}
static auto chanceRowOf(const EquipmentData &piece)
{
    return strengtheningOf(piece, 29);
}

bool EquipmentForge::canLevel(const Piece &piece)
{
    // Both rows are required, because levelPrice and levelForGold read them without looking again.
    return piece && piece->Level < piece->MaxLevel() && goldRowOf(*piece) && chanceRowOf(*piece);
}

std::vector<ItemAmount> EquipmentForge::levelPrice(const Piece &piece)
{
    // Gold has to stay first: levelForGold takes price[0] to find out whether gold is what is
    // lacking.
    std::vector<ItemAmount> price = {{Currencies::Gold, goldRowOf(*piece)->GoldCount}};
    const auto &items = EquipmentDataManager::materialIDArray;
    const std::vector<int> counts = EquipmentDataManager::getLevelUpMaterial(piece);
    // The counts can be fewer than the items, or none at all; items without a count are left out
    // of the price.
    for (size_t k = 0; k < std::min(counts.size(), std::size(items)); ++k)
        price.push_back({items[k], counts[k]});
    return price;
}

int EquipmentForge::shownChance(const EquipmentData &piece)
{
    const auto row = chanceRowOf(piece);
    // Below the best quality at least 15 is shown, so a Prob of 5 reads as 15. The draw in
    // levelForGold goes by the row itself.
    return std::max(row ? row->Prob : 0, piece.Quality == bestQuality ? 0 : 15);
}

static bool mayLevel(const EquipmentForge::Piece &piece)
{
    if (!EquipmentForge::canLevel(piece))
        MDebug::Log("装备满级");
    return EquipmentForge::canLevel(piece) && EquipmentForge::isOwned(piece);
}

EquipmentForge::Outcome EquipmentForge::levelForGold(const Piece &piece, std::function<void()> onShortOfGold)
{
    if (!mayLevel(piece))
        return Outcome::Refused;
    const std::vector<ItemAmount> price = levelPrice(piece);
    // The callback is passed on only if the gold cannot be paid. With enough gold but too few
    // materials it is not.
    if (!pay(price, PayPurpose::upgrade(piece->ID, piece->Level),
             canPay({price[0]}) ? nullptr : onShortOfGold))
        return Outcome::Refused;
    // The draw runs from 0 to 100, so a Prob of 40 succeeds on 41 of 101 outcomes. The price is
    // gone by now either way.
    if (Draws::upTo(0, 100) > chanceRowOf(*piece)->Prob)
        return Outcome::Failed;
    EquipmentDataManager::Instance().EquipmentLevleUp(*piece);
    return Outcome::Succeeded;
}

bool EquipmentForge::levelForDiamonds(const Piece &piece)
{
    const int diamonds = EquipmentDataManager::getCostDiamond(piece);
    // A price of 0 means that there is no way by diamonds, as for the best quality, and not that
    // it is free.
    if (!mayLevel(piece) || diamonds < 1 ||
        !pay({{Currencies::Diamond, diamonds}}, PayPurpose::upgrade(piece->ID, piece->Level)))
        return false;
    EquipmentDataManager::Instance().EquipmentLevelUpOneKey(*piece);
    return true;
}

// --- New pieces for old

EquipmentForge::Piece EquipmentForge::compound()
{
    constexpr int logId = 100007;
    EquipmentDataManager &manager = EquipmentDataManager::Instance();
    // Empty slots are not spare pieces, so this also refuses fewer than five, and slot 0 can be
    // read below.
    if (!std::ranges::all_of(manager.EquipmentCompoundList, isSpare)) {
        MDebug::Log("装备材料不足");
        return nullptr;
    }
    const int quality = manager.EquipmentCompoundList[0]->Quality + 1;
    // Settled before the gold is taken, since EquipmentCompound makes nothing when no row has the
    // next quality.
    const bool hasResult = std::ranges::any_of(DataManager::Equipments,
                                               [=](const auto &row) { return row->Quality == quality; });
    return hasResult && pay({{Currencies::Gold, meltingGold}}, PayPurpose::buying(logId))
               ? manager.EquipmentCompound()
               : nullptr;
}

bool EquipmentForge::canBreak(const Piece &piece)
{
    return piece && piece->Quality == bestQuality - 1 && piece->Level == lastLevel;
}

EquipmentForge::Pieces EquipmentForge::breakCandidates(const Piece &piece)
{
    Pieces candidates = EquipmentDataManager::Instance().ScreenBreakEquip(piece->Part);
    // The piece cannot be used up as a material for itself.
    std::erase(candidates, piece);
    return candidates;
}

EquipmentForge::Piece EquipmentForge::breakThrough(const Piece &piece, const Pieces &materials)
{
    const auto hasRow = [](int id) {
        return DataManager::Equipments.find(&EquipmentData::ID, id) != nullptr;
    };
    // BreakEquip draws any one of UpId, so each of them needs a row, or the price could be paid
    // for nothing. The materials must be four different candidates: one given twice leaves three
    // and is refused.
    if (!canBreak(piece) || !isOwned(piece) || piece->UpId.empty() ||
        !std::ranges::all_of(piece->UpId, hasRow) ||
        !areAmong(materials, breakMaterials, breakCandidates(piece)) || !pay({{pyrelle, piece->UpPrice}}))
        return nullptr;
    return EquipmentDataManager::Instance().BreakEquip(piece, materials, slotsWith(piece));
}

// --- Extra attributes

bool EquipmentForge::canReroll(const EquipmentData &piece)
{
    // Level 5 is where the first extra attribute is gained.
    return piece.Quality == bestQuality && piece.Level >= 5;
}

bool EquipmentForge::reroll(const Piece &piece, int position)
{
    // A negative position turns into a huge size_t, so this one comparison covers both ends.
    if (!isOwned(piece) || size_t(position) >= piece->changeAttributeID.size() ||
        !pay({{Currencies::Diamond, rerollDiamonds}}, {LPayReason::购买物品, piece->ID, piece->Level}))
        return false;
    EquipmentDataManager::Instance().RemouldAttribute(*piece, position);
    return true;
}
