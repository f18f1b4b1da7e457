#pragma once
#include "ui/heroes/get_hero_args.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// Reveals a hero whom the player has just gained. Whoever opens it has granted the hero already.
class GetHeroWindowManager final : public BasePanel<GetHeroWindowManager>, public GetHeroArgs {
public:
    Ref<Object> scene, HeroNatureParent; // the scene makes room for the details
    std::vector<Ref<Object>> CallEffect;
    Ref<ModelStand> Model;
    Ref<Text> Name, Level, Race, GetDifficulty, BackInfo;
    Ref<Stars> StarManager;
    Ref<Image> Tag;
    Ref<CellList> Skill;
    FIELDS(scene, HeroNatureParent, CallEffect, Model, Name, Level, Race, GetDifficulty, BackInfo,
           StarManager, Tag, Skill)

    void _OnEnable() override;
    void BtnExit();
    OPERATIONS(BtnExit)

private:
    Routine reveal();
    void refresh();
};
