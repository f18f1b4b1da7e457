#pragma once
// All heroes of the game, owned or not.
#include "inventory/window_pages.h"
#include "ui/heroes/hero_args.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// Their portraits. Opened by the main menu and the line-up.
class HerosMapPanel final : public BasePanel<HerosMapPanel>, public HerosMapPage {
public:
    using Heroes = std::vector<std::shared_ptr<HeroData>>;
    static constexpr int ownedTab = 0, allTab = 4; // those between are attack types
    static inline Heroes roleList, newList;        // all, and those of the tab

    Ref<Tabs> tabs;
    Ref<CellList> MapHeroInfo;
    Ref<ProgressBar> gathered;
    Ref<ModelStand> foremost; // the newest of those shown
    Ref<Text> foremostName;
    FIELDS(tabs, MapHeroInfo, gathered, foremost, foremostName)

    void _OnEnable() override { Refresh(); }
    void Refresh();

    void BtnSelectPanel(int chosen);
    void BtnOfClickIcon(int index);
    OPERATIONS(BtnSelectPanel, BtnOfClickIcon)

private:
    int tab = allTab;
};

// One of them with all its forms, and the way to it.
class HeroShowManager final : public BasePanel<HeroShowManager>, public HeroShowArgs {
public:
    Ref<ModelStand> ModelInfo;
    Ref<CellList> HeroShowUIList, Skills;
    Ref<Image> Tag;
    Ref<Stars> Star;
    Ref<Text> Name, RoleName, Level, Race, GetDiffcultValue, MaxPower, Describ, SkinQyality, CurSkinIsHave,
        firstSkill;
    Ref<Object> BtnBuySkin;
    FIELDS(ModelInfo, HeroShowUIList, Skills, Tag, Star, Name, RoleName, Level, Race, GetDiffcultValue,
           MaxPower, Describ, SkinQyality, CurSkinIsHave, firstSkill, BtnBuySkin)

    void _OnEnable() override { ClickShowSkin(0); }

    void ClickShowSkin(int index);
    void ClickCangerRole(Object *button);
    void BtnOfShowGetWay();
    void BtnOfShowSKill();
    void BtnOfShowSKillScene();
    OPERATIONS(ClickShowSkin, ClickCangerRole, BtnOfShowGetWay, BtnOfShowSKill, BtnOfShowSKillScene)

private:
    void showForm(const HeroData &form);

    std::shared_ptr<HeroData> CurSkin;
};
