#pragma once
#include "inventory/gear/equipment_data_manager.h"
#include "inventory/pay.h"

// What work on equipment costs and how likely it is to succeed. Each deed looks first whether it can be done,
// then pays, then has the EquipmentDataManager do it.
struct EquipmentForge {
    using Piece = EquipmentDataManager::Piece;
    using Pieces = EquipmentDataManager::Pieces;

    static constexpr int bestQuality = 6, lastLevel = 30;
    static constexpr size_t breakMaterials = 4;
    static constexpr int pyrelle = 2032;
    static constexpr int meltingGold = 8000, rerollDiamonds = 300;

    static bool isOwned(const Piece &piece); // in the backpack, or worn

    static bool canLevel(const Piece &piece);
    static std::vector<ItemAmount> levelPrice(const Piece &piece); // the gold, then the materials
    static int shownChance(const EquipmentData &piece);            // in percent
    enum class Outcome { Refused, Failed, Succeeded };             // a failure is paid for, too
    static Outcome levelForGold(const Piece &piece, std::function<void()> onShortOfGold = {});
    static bool levelForDiamonds(const Piece &piece);

    static Piece compound(); // of the pieces in the EquipmentCompoundList

    static bool canBreak(const Piece &piece);
    static Pieces breakCandidates(const Piece &piece);
    static Piece breakThrough(const Piece &piece, const Pieces &materials);

    static bool canReroll(const EquipmentData &piece);
    static bool reroll(const Piece &piece, int position);
};
