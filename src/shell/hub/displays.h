#pragma once
#include "engine/core/ref.h"
#include "engine/ui/sprite.h"
#include "inventory/item_id.h"
#include <functional>
#include <span>
#include <vector>

class Image;
class Object;
class Text;
struct ZectersData;

// Sprites by a number of the tables. A number outside the row gives none.
struct SpriteRow {
    std::span<const char *const> names;
    Sprite operator[](int number) const
    {
        return size_t(number) < names.size() ? names[size_t(number)] : Sprite();
    }
};

// One family of icons. All of them are found as HubDisplays::GetSprite finds them.
struct ResoucesLoadSprite {
    Sprite operator[](const std::string &key) const;
};

// What windows borrow from the hub, which inherits this: sprites, models, and small rules of display.
struct HubDisplays {
    // An atlas is a folder below "sprites". The texts in "File" tell which keys it holds: "atlas:key:key".
    // Every other key is the name of a sprite itself. A key that names nothing gives a placeholder.
    static void ReaFiles();
    static std::string GetSpriteAlatsName(const std::string &name); // empty when it is in none
    static Sprite GetSprite(const std::string &key);
    static Sprite GetSprite(ItemId ID, bool remove = false); // `remove`: "icon" for "icon_2"
    static std::string GetItemsIcon(ItemId itemId);
    static std::string GetItmeName(ItemId itemId);

    static constexpr ResoucesLoadSprite RoleIcon{}, EquipmentsIcon{}, BlessIcon{}, ZecterIcon{}, CardIcon{},
        ItemIcon{};
    static const SpriteRow Tags, Races;         // of heroes, by attack type and by species
    static const SpriteRow SpriteOfAttackType;  // of skills
    static const SpriteRow SpriteOfBackpackBox; // 0 usual, 1 chosen, 2 of a hero, 3 empty, 5 marked
    static const SpriteRow _ConsumablesIcon;    // diamond, gold, honour, stamina, experience
    static const SpriteRow _StarIcon;           // lit, unlit
    static const SpriteRow _CardQualityIcon;    // by stars, from one
    static constexpr const char *GreyMaterial = "grey";

    static Sprite RankLineBg(int intKey) { return numbered("rankline", intKey); }
    static Sprite headBoxSprite(int intKey) { return numbered("kuang", intKey); }
    static Sprite MultiRankSign(int intKey) { return numbered("cgz", intKey); }
    static Sprite RankSign(int intKey) { return numbered("ranksign", intKey); }
    static Sprite RankBox(int intKey) { return numbered("rankbox", intKey); }

    // A hero has one figure, which stands in windows, speaks and poses. None when there is no such model.
    static const Object *GetRoleModel(const std::string &ModelName);
    static const Object *GetMKRoleModel(const std::string &ModelName) { return GetRoleModel(ModelName); }
    static const Object *GetSRoleModel(const std::string &ModelName) { return GetRoleModel(ModelName); }
    static const Object *GetDRoleModel(const std::string &ModelName); // also of those who only speak
    static const Object *GetCardEffect(const std::string &cardIcon);
    static void SetCardEffect(Object &parent, const std::string &cardIcon); // in place of the one there

    // `Num` cells and as many more as fill the last row of `RowNum`.
    using CreatBackpackCellSuccessEvent = std::function<void(Object &cell)>;
    static void CreatBackpackCell(const Object &Cell, Object &ParentNode, int Begin, int Num, int RowNum,
                                  const CreatBackpackCellSuccessEvent &events = nullptr,
                                  const std::string &CellName = "Cell");

    static void SetCardQuailty(Image &cardQuity, int cardStart); // spare
    static void SetZecNameColor(const ZectersData &zec, Text &zecName);
    static void ShowPrisonStar(const std::vector<Ref<Image>> &yellowStarUI, int yellowStar); // spare
    static std::string GetRoleQuality(int Rarity);
    static std::string ShowSkillType(int skillType);
    static std::string RankDescrib(int grade); // the name of an arena grade, 0 to 4

private:
    static Sprite numbered(const char *key, int number);
};
