// The hero that each of these windows is opened for. The windows inherit them.
#pragma once
#include <memory>

struct HeroData;

struct HerosPanelArgs {
    static inline std::shared_ptr<HeroData> role;
};

struct HerosAdvanceArgs {
    static inline std::shared_ptr<HeroData> role;
    static inline bool IsPlayerTeah = false; // the lesson of advancing goes on there
};

struct CallHeroArgs {
    static inline std::shared_ptr<HeroData> role;
};

struct HerosDebrisArgs {
    static inline std::shared_ptr<HeroData> role;
};

struct ForlanFuseArgs {
    static inline int form = 0; // its base id
    static void OnShow(int id) { form = id; }
};
