#pragma once
#include "data/tables/rows/fight_attribute.h"
#include "framework/core/single_mono.h"
#include "inventory/gear_bag.h"
#include "inventory/slot_row.h"

struct HeroData;
struct SkillData;
struct ZecterAttribute;
struct ZectersData;

// The zecters that no hero wears. A zecter grows by absorbing others: its main attribute rises with each
// quality, and it gains one more by chance; the third quality brings a skill for its hero.
class ZecterDataManager final : public SingleMono<ZecterDataManager> {
    static const GearBag<ZectersData>::Rules rules;
    GearBag<ZectersData> bag{rules};

public:
    using Zecter = std::shared_ptr<ZectersData>;
    using Zecters = std::vector<Zecter>;
    using Attribute = std::shared_ptr<ZecterAttribute>;

    Zecters &zecterList = bag.pieces; // the best ones first
    Zecters &ZecterSellList = bag.chosen;
    SlotRow<ZectersData, 5> ZecterExpList;                   // what the zecter that grows will absorb
    const Zecters &ZecterList() const { return zecterList; } // spare

    void created() override;

    static std::shared_ptr<const ZectersData> getZecterData(int id); // a blank one for an unknown id
    static Zecter CreateZecterSpecified(int id, int quality = 1, bool isCount = true);
    static Zecter CreateZecterRandom(int quality);
    static Attribute CreateZecterAttribute(int id);
    static Attribute CreateZecterAttribute(bool isSkill); // by chance
    static Attribute getInitialAttribute(const ZectersData &row);

    void Add(const Zecter &zecter, bool send = true);
    void Remove(const Zecter &zecter);
    void SortZecterList() { bag.sort(); }    // spare
    Zecters ScreenZecter(int quality) const; // spare
    bool HaveBestZector(const Zecter &worn) const;

    void PutOn(HeroData &hero, Zecter zecter);
    void TakeOff(HeroData &hero);
    static Zecter getRoleZecter(const HeroData *hero);

    // In percent.
    static void setZecterAttribute(ZectersData &zecter);
    static FightAttribute getAttribute(const HeroData &hero);
    static FightAttribute getAttribute(ZectersData &zecter);
    static std::shared_ptr<SkillData> getZecterSkill(const ZectersData &zecter);

    bool RefreshSellList(const Zecter &zecter, bool isAdded) { return bag.choose(zecter, isAdded); }
    void Sell();
    void CancelSell() { ZecterSellList.clear(); }

    void ChooseMaterial(const Zecter &zecter);
    void ChooseMaterialOneKey(const Zecter &growing);
    void CancelChooseMaterial(const Zecter &zecter) { ZecterExpList.remove(zecter); }
    void ClearMaterial() { ZecterExpList.clear(); }
    static int getQualityUpExp(const ZectersData &zecter);
    int getTotalExp() const;
    bool isExpFull(const ZectersData &zecter) const { return getTotalExp() >= getQualityUpExp(zecter); }
    // `hero` is the one that wears the zecter, if one does.
    void AddExp(Zecter zecter, HeroData *hero);
    static void QualityUp(ZectersData &zecter, HeroData *hero);
};
