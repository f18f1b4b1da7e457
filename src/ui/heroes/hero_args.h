// The hero that each of these windows is opened for. The windows inherit them.
#pragma once
#include <memory>

struct HeroData;

struct HerosPanelArgs {
    static inline std::shared_ptr<HeroData> role;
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
