#pragma once
#include <memory>
#include <vector>

struct HeroData;

// The skins of the heroes. An entry of the skin list is a whole hero: when a hero changes into a skin, that
// entry takes its place in the roster, with all that the hero has and wears.
struct HeroSkins {
    using Hero = std::shared_ptr<HeroData>;

    static Hero FindSkin(int id); // a blank one when there is none
    static Hero FindLevelSkin(int id);
    static Hero FindSkinInfo(int id);
    static std::vector<Hero> GetSkinByType(int rarity); // spare
    static std::vector<int> GetNoBuySkinList(const HeroData &hero);
    static bool IsSpecialSkin(int skinId); // given or sold by other means than the hero's own window

    static Hero BuySkin(const HeroData &hero, int index);
    static Hero BuySkin(int id);
    static void UpgradeSkin(int id, int level = -1);
    static void SkinQualityUp(HeroData &hero, int index);
    static void addSkinSkill(HeroData &hero, int index);

    static Hero PreviewSkin(const HeroData &hero, int index);
    static void changeAttribute(HeroData &skin, const HeroData &hero, int index);
    static void ChangeSkin(const HeroData &hero, int index);
    static void keepForm(const HeroData &hero); // how far it has come in the form that it wears
};
