#pragma once
#include "engine/core/event.h"
#include "framework/core/single_mono.h"
#include <functional>
#include <optional>
#include <vector>

struct HeroData;
struct ItemData;

// The backpack of items: all that is no currency. Most of them lie on a stack for each kind, some each for
// itself.
class ItemDataManager final : public SingleMono<ItemDataManager> {
public:
    using Item = std::shared_ptr<ItemData>; // a copy of its row, with the amount held
    using Row = std::shared_ptr<const ItemData>;
    using Items = std::vector<Item>;

    Items propList;                                    // in the order of the backpack window
    Items debrisList;                                  // the fragments of heroes
    Items ItemSellList;                                // taken out of the props to be sold; saved with them
    const Items &PropList() const { return propList; } // spare
    const Items &DebrisList() const { return debrisList; } // spare

    static Row getItemInfo(int id);
    static Item CreateItem(int id);
    Item getItemFormPackage(int id) const;
    int getItemAmount(int id) const;

    void AddToPackage(const Row &item, int num = 1);
    void RemoveFromPackage(const Item &item, int num = 1);
    static int getItemPrice(const ItemData &item, int num = 1);
    void SellItem(const ItemData &item, int num = 1);
    void RefreshSellList(Item item);
    void SortPropList();
    void SortDebrisList();
    // Fragments came or went: more or fewer heroes can be called.
    static inline Event<const ItemData &, bool /*came*/> fragmentsChanged;

    // Lists for the windows. The first two give none while the player has no props.
    std::optional<Items> ScreenItemList(int type) const;
    std::optional<Items> ScreenPropByQuality(int quality) const; // what raises a hero of this quality
    Items GetProps() const;
    Items GetUseUpgradeCapsule() const; // spare
    bool HaveExpDebris() const;
    static int GetSkinDebrisQuality(int id);
    static Item RandomCreateDebrise();

    // The capsules that the player was ever given.
    static std::vector<Row> GetCapsuleList();
    const std::vector<int> &GetHadCapsuleList();
    void RecordHadCapsule(const ItemData &item);
    void ReadHadCapsule();
    void SaveHadCapsule() const;

    // Written beside the heroes.
    std::shared_ptr<HeroData> getRoleOfDebris(const ItemData &debris) const;
    // Spare.
    int getExpCardNumber(const HeroData &hero, const ItemData &chip) const; // that the hero can still use

    void created() override { Init(); }
    void Init();

private:
    template<class Wanted> Items props(const Wanted &isWanted) const;

    std::optional<std::vector<int>> hadCapsuleId;
};
