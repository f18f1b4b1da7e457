// The hero that each of these windows is opened for. The windows inherit them.
#pragma once
#include "engine/core/event.h"
#include "windows/panel_name.h"

struct HeroData;
struct ItemData;

struct HerosPanelArgs {
    static inline std::shared_ptr<HeroData> role;
    static inline int skinToWear = 0;      // the next time, it opens on this one
    static inline bool wasTooWeak = false; // the team, in the latest fight: gold leads to what strengthens
    static inline Event<> changed;         // a pop-up above the window did something to the hero or its skins
};

struct HerosAdvanceArgs {
    static inline std::shared_ptr<HeroData> role;
};

struct CompleteAdvanceArgs {
    static inline std::shared_ptr<HeroData> CompleteAdvanceRole; // with its new star
    static inline PanelName backPanel = PanelName::HerosPanel;
    static constexpr int worn = -1;
    static inline int skinId = worn;          // of the hero with forms: the place of the one that advanced
    static inline bool IsUseAdvanced = false; // several stars came at once, from this quality on:
    static inline int UnComleteAdvanceRoleQuality = 0;

    static void OnShow(std::shared_ptr<HeroData> hero, PanelName back, int form = worn)
    {
        CompleteAdvanceRole = std::move(hero);
        backPanel = back;
        skinId = form;
    }
};

struct MakeSureUseAdvancedArgs {
    static inline std::shared_ptr<const ItemData> UsedAdvanced; // the volume
    static inline std::shared_ptr<HeroData> MakeSureUseAdvancedRole;
    static inline bool IsFromTeamPanle = false; // opened above the advance windows, which close with it
};

struct HeroBreakArgs {
    static inline std::shared_ptr<HeroData> role;
    static void OnShow(std::shared_ptr<HeroData> hero) { role = std::move(hero); }
};

struct CapsuleUpgradeArgs {
    static inline std::shared_ptr<HeroData> hero;
    static void OnShow(std::shared_ptr<HeroData> fed) { hero = std::move(fed); }
};

struct TiesUpgradeArgs {
    static inline std::shared_ptr<HeroData> role;
    static inline int part = 0;
    static inline std::function<void()> action; // raises the tie, once it is paid for

    static void OnShow(std::shared_ptr<HeroData> hero, int tie, std::function<void()> paid)
    {
        role = std::move(hero);
        part = tie;
        action = std::move(paid);
    }
};

struct HeroShowArgs {
    static inline std::shared_ptr<HeroData> role;
};

struct PlayerHeadArgs {
    static inline Event<> chosen; // the main menu shows the new portrait
};

struct KavRoCompoundArgs {
    static inline int kavroCompoundId = 0; // Kavro's quality, less one
    static void OnShow(int index) { kavroCompoundId = index; }
};

struct CallHeroArgs {
    static inline std::shared_ptr<HeroData> role;
};

struct HerosDebrisArgs {
    static inline std::shared_ptr<HeroData> role;
};

struct ForlanFuseArgs {
    static inline int heroId = 0; // the form that is shown
    static void OnShow(int id) { heroId = id; }
};
