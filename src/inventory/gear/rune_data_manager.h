#pragma once
#include "data/tables/rows/fight_attribute.h"
#include "data/tables/rows/shared_list.h"
#include "framework/core/single_mono.h"
#include "inventory/gear_bag.h"
#include "inventory/slot_row.h"
#include <string>

struct HeroData;
struct RunesData;

// The runes that lie in no hero's holes, and the blessing that draws new ones. Runes grow by eating others.
class RuneDataManager final : public SingleMono<RuneDataManager> {
    static const GearBag<RunesData>::Rules rules;
    GearBag<RunesData> bag{rules};

public:
    using Rune = std::shared_ptr<RunesData>;
    using Runes = std::vector<Rune>;
    using Row = std::shared_ptr<const RunesData>;

    Runes &runeList = bag.pieces; // the locked ones first, then the best
    Runes &RuneSellList = bag.chosen;
    const Runes &RuneList() const { return runeList; } // spare

    void created() override { Init(); }
    void Init();

    // --- Runes and who carries them: runes.cpp

    static Row getRuneData(int id); // a blank one for an id that no row has
    static Rune CreateRune(int id, int level = 1);
    static std::vector<Row> ScreenRunes(int quality);

    void AddToPackage(const Rune &rune) { bag.add(rune); }
    void SortRuneList() { bag.sort(); } // spare
    bool HasPlaceOrNot() const;         // gifts and rewards find a place in a full backpack, too

    void InlayRune(const HeroData &hero, Rune rune, int hole);
    void TakeOffRune(const HeroData &hero, int hole);
    static SharedList<Rune> &getRoleRuneList(HeroData &hero);

    void LockRune(RunesData &rune);
    void RefreshSellList(const Rune &rune) { bag.choose(rune); }
    void CancelSell() { RuneSellList.clear(); }
    void SellRune();
    static bool isForSale(const Rune &rune); // it is good for nothing else
    void SaleRunesOneKey();                  // all of those

    // The main one of a rune, with its name.
    static std::pair<std::string, float> getRuneAttribute(const RunesData &rune);
    static FightAttribute getRuneAttribute(const HeroData &hero);
    static FightAttribute getAttributeByLevel(const RunesData &rune, int level = 1); // spare

    // --- The blessing. Each draw moves its step up or down, and with it the odds and the price.

    static inline int BlessKey = 0;
    static int getBlessPrice(const std::string &currency); // "Gold" or "Diamond"
    static int finestRuneOf(int step);                     // its quality
    static Rune BlessProduceRune();
    static Rune BlessByDiamond();
    static void setBlessKey();
    static Runes TestCreatRune();

    // --- How runes grow: rune_upgrade.cpp

    void RuneLevelUp(RunesData &rune); // as often as its experience suffices
    bool canMerge() const;
    void CompoundRunesOneKey();       // the best rune eats all others
    bool IsContainSeniorRune() const; // and good ones are among them

    // One rune that is to grow, those that it can eat, those that are never offered, and the ones chosen for
    // it.
    using Chosen = SlotRow<RunesData, 5>;
    Rune upgradeRune;
    bool inBackpack = false; // or else in a hole of a hero
    Runes cloneRuneList, waitChooseRune;
    Chosen consumeRuneArray;

    void SelectUpgradeRune(Rune rune, bool inBackpack);
    void SelectUpgradeRune(); // the same one again, after the bag has changed; none when it is gone
    void SelectConsumeRune(const Rune &rune);
    bool OnKeySelectRune();
    bool SureUpgrade(HeroData *hero = nullptr); // the one that carries the rune
    RunesData previewUpgrade() const;           // what the chosen ones would make of it
    static int expOfNextLevel(const RunesData &rune);
    void CancelUpgrade() { ClearConsumeArray(); }

    const Rune &GetUpgradeRune() const { return upgradeRune; }        // spare
    const Chosen &GetConsumeRune() const { return consumeRuneArray; } // spare
    const Runes &GetCloneRuneList() const { return cloneRuneList; }   // spare
    const Runes &GetWaitChooseRune() const { return waitChooseRune; } // spare

    bool CurrentRuneSelected(const Rune &rune) const { return HaveRuneInConsumeArray(rune); }
    bool HaveRuneInConsumeArray(const Rune &rune) const { return consumeRuneArray.contains(rune); }
    bool AddConsumeRuneArray(const Rune &rune) { return consumeRuneArray.put(rune); }
    void DelConsumeRuneArray(Rune rune);
    void ClearConsumeArray() { consumeRuneArray.clear(); }
    void InitConsumeArray() { consumeRuneArray = {}; }

    void AddRuneInList(const Rune &rune) { cloneRuneList.push_back(rune); } // spare
    void RemoveRuneInList(Rune rune) { std::erase(cloneRuneList, rune); }
    void InitWaitChooseList() { waitChooseRune.clear(); }
    void SelectWaitChooseRune();
    // They have not left the backpack, so that nothing is lost with a choice that is given up.
    void ReturnWaitChooseToRuneList() { waitChooseRune.clear(); }
};
