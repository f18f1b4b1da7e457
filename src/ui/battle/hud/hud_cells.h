// What the HUD has several of.
#pragma once
#include "engine/core/object.h"
#include "ui/kit/fwd.h"

struct HeroData;
struct SkillData;

// The portrait of a hero, the player's or an opponent's.
struct _HeroInfo {
    Ref<Image> Icon, Blood;
    Ref<Text> Level;
    Ref<Stars> Star;
    Ref<Image> SwapHeroCDMask; // takes the presses while the hero may not come in
    Ref<Text> SwapHeroCD;
    Ref<Object> EnemyDeadMask;
    FIELDS(Icon, Blood, Level, Star, SwapHeroCDMask, SwapHeroCD, EnemyDeadMask)

    void show(const HeroData &hero, const HeroData &grown) const; // `grown` has the level and the stars
    void showHead(const std::string &head) const;
    void showHealth(float current, float maximum) const;
    bool isBarred() const;
    void bar(float seconds) const; // for ever, when the hero has fallen
    void unbar() const;
};

void showUsable(Image &face, bool usable); // what can't be used now is dark, so that the eye finds the rest

struct _SkillInfo {
    Ref<Object> Self, CDMask, SilenceMask;
    Ref<Image> Icon, ColdDownImage;
    Ref<Image> ColdBlueImage; // the time that is left for the next step of a series
    Ref<Text> CDTime;
    float CurrentRoleCD = 0; // the whole of the cool-down that runs
    FIELDS(Self, CDMask, SilenceMask, Icon, ColdDownImage, ColdBlueImage, CDTime)

    void show(const SkillData &skill) const;
    void setUsable(bool usable) const;
};

struct BossBar {
    Ref<Object> Self;
    Ref<Image> BossHead, BossBlood, BossTag;
    Ref<Image> lost; // follows the health a little later, so that a blow is seen
    Ref<Text> BossName;
    FIELDS(Self, BossHead, BossBlood, BossTag, lost, BossName)

    void show(const HeroData &boss) const;
    void showHealth(float part) const;
};

// The icon of a buff, known by its id, or of a passive skill, known by its icon's name.
struct _BuffInfo {
    int id = 0;
    std::string iconName;
    Ref<Object> Self;
    Ref<Image> buffMask; // the time that has run
    Ref<Text> CD;
};
