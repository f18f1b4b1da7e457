#pragma once
#include "framework/core/single_mono.h"
#include <memory>
#include <optional>
#include <utility>
#include <vector>

struct CardData;
struct EquipmentData;
struct GiftData;
struct HeroData;
struct RunesData;
struct ZectersData;

// The player's gift packs, and what comes out when one is opened. This only draws: granting what was drawn
// and taking the pack away are the matter of whoever opens it.
class GiftDataManager final : public SingleMono<GiftDataManager> {
public:
    using Gift = std::shared_ptr<const GiftData>;
    using Good = std::pair<int, int>; // an item and its count
    using Goods = std::vector<Good>;
    // None for a pack of another kind.
    template<class Piece> using Drawn = std::optional<std::vector<std::shared_ptr<Piece>>>;

    std::vector<Gift> giftLsit; // a pack that the player has twice stands there twice
    const std::vector<Gift> &GiftList() const { return giftLsit; }

    void created() override;

    static Gift getGiftData(int id);
    static Gift CreateGiftData(int id) { return getGiftData(id); }
    void AddToPackage(const Gift &gift);
    void RemoveFromPackage(const Gift &gift);
    void RemoveTamsivarBox();
    void SortGiftList();

    static Drawn<HeroData> CreateRoleGift(int id); // spare
    static Drawn<EquipmentData> CreateEquipmentGift(int id);
    static Drawn<ZectersData> CreateZecterGift(int id);
    static Drawn<CardData> CreateCardGift(int id);
    static Drawn<RunesData> CreateRuneGift(int id);
    static Goods GetTamsivarAward();
    static std::optional<Goods> GetForlanGift(int id);
    static std::optional<Good> GetCapsuleGift(int id);
    static std::optional<Goods> GetLuckyBagGift(int id);
    static std::vector<int> GetPreviewGoods(int id);

    // Summons give ids alone.
    static int GetRoleOfOnceMeridianCall(int id);
    static std::vector<int> GetRoleOfTenMeridianCall(int id);
    static int GetGiftFromLuckBag(int id) { return GetRoleOfOnceMeridianCall(id); }
};
