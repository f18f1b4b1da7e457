// Writes what the player owns into the save archive and builds it anew from there. The bodies stand beside
// the managers of what they save.
#pragma once
#include "framework/core/single_mono.h"
#include <memory>
#include <string>
#include <vector>

struct AttributeSaveData;
struct CardData;
struct EquipmentData;
struct GiftData;
struct GoodsSaveData;
struct HeroData;
struct ItemData;
struct RoleSaveData;
struct RunesData;
struct SkinPowerGemData;
struct ZectersData;
struct Achievement;

class SaveDatas final : public SingleMono<SaveDatas> {
public:
    template<class T> using List = std::vector<std::shared_ptr<T>>;
    template<class T> using Given = const List<T> *; // what to write; none: the manager's own list

    // Heroes. `setPower` also records the hero's power.
    void SaveRole(HeroData &hero, bool setPower = true, bool send = true);
    void SaveRole(int roleId, bool send);
    void SaveRoleInCache(HeroData &hero, bool setPower = true);
    std::string GetRoleSaveJson(HeroData &hero, bool setPower);
    List<HeroData> ReadRoleList();

    // Skins: which are owned, their levels, and the forms of the hero that has several.
    void SaveSkinList(Given<HeroData> skins = nullptr);
    List<HeroData> ReadSkinList();
    void SaveSkinLeveList(Given<HeroData> skins = nullptr);
    List<HeroData> ReadSkinLevelList();
    void SaveSkinInfo(Given<HeroData> forms = nullptr);
    List<HeroData> ReadSkinInfoList();

    // A piece from its record, a rune with its experience and its lock; none for an empty slot, and for an id
    // that no table has.
    static std::shared_ptr<EquipmentData> ReadEquipment(const GoodsSaveData &record);
    static std::shared_ptr<RunesData> ReadRune(const GoodsSaveData &record);
    static std::shared_ptr<ZectersData> ReadZecter(const GoodsSaveData &record);
    static std::shared_ptr<CardData> ReadCard(const GoodsSaveData &record);

    // The cards that all heroes wear.
    List<CardData> ReadEquipCardList();
    void SaveEquipCardList(Given<CardData> cards = nullptr);
    void ClearHeroCardList();

    // The backpack.
    void SaveEquipmentList(Given<EquipmentData> pieces = nullptr);
    void SaveEquipmentListInCache(Given<EquipmentData> pieces = nullptr);
    List<EquipmentData> ReadEquipmentList();
    void SaveRuneList(Given<RunesData> runes = nullptr);
    List<RunesData> ReadRuneList();
    void SaveZecterList(Given<ZectersData> zecters = nullptr);
    void SaveZecterListInCache(Given<ZectersData> zecters = nullptr);
    List<ZectersData> ReadZecterList();
    void SaveCardList(Given<CardData> cards = nullptr);
    List<CardData> ReadCardList();
    void SavePropList(Given<ItemData> props = nullptr);
    void SavePropListInCache(Given<ItemData> props = nullptr);
    List<ItemData> ReadPropList();
    void SaveDebrisList(Given<ItemData> debris = nullptr);
    void SaveDebrisListInCache(Given<ItemData> debris = nullptr);
    List<ItemData> ReadDebriseList();
    void SaveGiftList(Given<const GiftData> gifts = nullptr);
    List<const GiftData> ReadGiftData();
    void SaveSkinPowerGemList(Given<SkinPowerGemData> gems = nullptr);
    List<SkinPowerGemData> ReadSkinPowerGemList();

    void SaveAchievementList(bool send, Given<Achievement> rows = nullptr);
    const List<Achievement> &ReadAchievementList();

private:
    std::vector<RoleSaveData> savedHeroes();
    void addToOwned(int baseId);

    std::vector<int> ownRoleIdList;
};
