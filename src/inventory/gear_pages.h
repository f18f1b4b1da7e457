// What the windows of skins and advance volumes are opened for. They inherit it.
#pragma once
#include "engine/core/event.h"
#include <functional>
#include <memory>

struct HeroData;

struct SkinMallPage {
    static inline std::shared_ptr<HeroData> ShowSkinRole; // as HeroSkins::PreviewSkin gives it
    static inline int CurSkin = -1;                       // its place among the hero's skins
    static inline bool IsFromHeroPanel = false, IsFromHeroShowPanel = false; // neither: shows the worn skin
};

struct UpgradeSkinPage {
    static inline int CurrentSkinID = 0;
    static inline std::function<void()> onUpgradeAction;
    static inline Event<> promoted; // a window above has raised the skin

    static void OnShow(int skinId, std::function<void()> onUpgrade)
    {
        CurrentSkinID = skinId;
        onUpgradeAction = std::move(onUpgrade);
    }
};

struct SkinPromotionPage {
    static inline int currentSkinID = 0;
    static inline std::function<void()> onUpgradeAction; // runs each time that the window is hidden

    static void OnShow(int skinId, std::function<void()> onUpgrade)
    {
        currentSkinID = skinId;
        onUpgradeAction = std::move(onUpgrade);
    }
};

struct StrengthenSkinPage {
    static inline int CurrentSkinID = 0;
    static inline Event<> closed; // tells the hero window to draw its skins anew
};

struct UseAdvancedPage {
    static inline std::shared_ptr<HeroData> UseAdvancedRole;
};
