#pragma once
#include "framework/core/single_mono.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skills.h"
#include "inventory/heroes/skins.h"

// The player's heroes and all that is done with them, which it inherits: each base is a subject. Whoever
// needs one of them includes that header alone, and says HeroRows::FindRole or HeroRoster::Instance().
class RoleDataManager final : public SingleMono<RoleDataManager>,
                              public HeroRows,
                              public HeroRoster,
                              public HeroGrowth,
                              public HeroSkins,
                              public HeroSkills {
public:
    using Hero = HeroRows::Hero;
    using Heroes = HeroRoster::Heroes;
    using SingleMono::Instance;

    void created() override;
    void Init();
    Routine InitData(); // reads all but the forms anew, a part in each frame

private:
    void beginRoster();
    void readRoster();
    void finishRoster();
    void CorrectForlanArchive();
};
