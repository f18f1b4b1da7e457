#pragma once
#include "data/tables/rows/fight_attribute.h"
#include "data/tables/rows/shared_list.h"
#include "engine/core/event.h"
#include "framework/core/single_mono.h"
#include "inventory/gear_bag.h"
#include "inventory/slot_row.h"
#include <array>
#include <optional>
#include <string>

enum class AttributeEnum;
struct EquipmentData;
struct HeroData;

// The equipment that no hero wears, and the only place where pieces are made. Who levels, merges, breaks or
// remoulds them has paid before.
class EquipmentDataManager final : public SingleMono<EquipmentDataManager> {
    static const GearBag<EquipmentData>::Rules rules;
    GearBag<EquipmentData> bag{rules};

public:
    using Piece = std::shared_ptr<EquipmentData>;
    using Pieces = std::vector<Piece>;
    using Row = std::shared_ptr<const EquipmentData>;

    Pieces &equipmentList = bag.pieces; // the best ones first
    Pieces &EquipmentSellList = bag.chosen;
    SlotRow<EquipmentData, 5> EquipmentCompoundList; // pieces of one quality, to be merged
    static constexpr int materialIDArray[] = {18, 19, 2032};
    const Pieces &EquipmentList() const { return equipmentList; } // spare

    void created() override { Init(); }
    void Init();

    // --- Pieces and who wears them: equipment.cpp

    static Row getEquipmentData(int id);
    // A blank piece, which is never saved, for an id that no row has.
    // The quality is always that of the row.
    static Piece CreateEquipment(int id, int level = 1, bool isCount = true, int quality = 1);
    static Piece CreateEquipmentInCache(int id, int level = 1, bool isCount = true);
    // Adds the value, or for -1 the one of the attribute's row, as often as `add` says: -1 takes it off.
    static void AddAttribute(EquipmentData &piece, int attributeID, int add = 1, int defaultValue = -1);

    void AddToPackage(const Piece &piece, bool send = true) { bag.add(piece, send); }
    void RemoveFromPackage(const Piece &piece);
    void SortEquipmentList() { bag.sort(); } // spare
    std::optional<Pieces> ScreenEquipments(AttributeEnum filter, int value) const;
    Pieces ScreenBreakEquip(int part) const;

    bool RefeshSellList(const Piece &piece, bool key) { return bag.choose(piece, key); }
    void ClearSellList() { EquipmentSellList.clear(); }
    void SellEquipment();

    static SharedList<Piece> &getRoleEquipmentList(HeroData &hero); // spare
    void PutOnEquipment(HeroData &hero, Piece piece, int slot);
    void TakeOffEquipment(HeroData &hero, int slot);
    static bool HaveEquipInCurBox(const HeroData &hero, int slot);

    static FightAttribute getAttribute(const HeroData &hero);
    static FightAttribute getAttribute(int id, int level);
    // Each part has two main stats.
    static std::array<float, 2> getAttrbuteOfPart(const EquipmentData &piece, int level);
    static FightAttribute mainStats(const EquipmentData &piece, int level); // these two, as they are shown
    static std::string GetEquipPartAttribute(int index);                    // spare
    // Spare.
    static std::vector<std::pair<std::string, float>> getEquipmentAttribute(const EquipmentData &piece);

    // Whether a new piece is better than what the leader of the line-up wears. The player is told then.
    static void CheckNewEqu(const Piece &piece, bool &isBetter);
    static inline Event<const Piece &> betterPieceCame;
    bool HaveBetterPartEquip(int part, const Piece &worn) const;

    // --- How pieces grow: equipment_growth.cpp

    void EquipmentLevleUp(EquipmentData &piece, bool breakMaxLevel = false);
    void EquipmentLevelUpOneKey(EquipmentData &piece);              // as high as it can go
    static std::vector<int> getLevelUpMaterial(const Piece &piece); // how many of each in `materialIDArray`
    static int getCostDiamond(const Piece &piece);                  // for the highest level at once

    int PutInCompoundList(const Piece &piece); // the slot, or -1
    void RemoveFromCompoundList(int slot) { EquipmentCompoundList[size_t(slot)].reset(); }
    bool isCompoundListEmpty() const { return EquipmentCompoundList.empty(); } // spare
    bool hasEmpty() const { return !EquipmentCompoundList.full(); }            // spare
    bool hasFiveAlike() const;
    bool PutInCompoundListOneKey();
    Piece EquipmentCompound();
    // `worn` are the slots of the hero that wears the piece, if one does. None, and nothing is used up, when
    // the piece can become nothing else.
    Piece BreakEquip(Piece piece, const Pieces &materials, SharedList<Piece> *worn = nullptr);

    // Extra attributes, which pieces of the highest quality gain with every fifth level.
    static void SetEquipNewAttribute(EquipmentData &piece);
    void RemouldAttribute(EquipmentData &piece, int position);
    static int SelectAttribute(int part, bool selectBset = true); // 0 when the part can have none
    static std::vector<int> SelectPart(int part, bool selectBest = true);
    struct AttributeShow {
        int attributeID, minValue, maxValue;
    };
    static std::vector<AttributeShow> GetAttributeShowList(int part);
};
