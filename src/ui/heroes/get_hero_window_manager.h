#pragma once
#include "ui/heroes/get_hero_args.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// Reveals a hero whom the player has just gained: the crew stands on deck and cheers. Whoever opens it has
// granted the hero already.
class GetHeroWindowManager final : public BasePanel<GetHeroWindowManager>, public GetHeroArgs {
public:
    Ref<Object> scene, HeroNatureParent; // the scene makes room for the details
    std::vector<Ref<Object>> CallEffect;
    Ref<ModelStand> Model;
    std::vector<Ref<ModelStand>> crew;
    Ref<Text> Name, Level, Race, GetDifficulty, BackInfo;
    Ref<Stars> StarManager;
    Ref<Image> Tag;
    Ref<CellList> Skill;
    FIELDS(scene, HeroNatureParent, CallEffect, Model, crew, Name, Level, Race, GetDifficulty, BackInfo,
           StarManager, Tag, Skill)

    void _OnEnable() override;
    void BtnExit();
    OPERATIONS(BtnExit)

private:
    Routine reveal();
    void gatherCrew();
    void refresh();
};
