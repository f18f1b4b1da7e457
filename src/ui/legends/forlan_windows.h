/*
 * Declares the windows around one legend hero: a menu, the calling of capsules, their fusion into
 * forms, the map of capsules found and a gift for sale. The menu leads to the others by panel
 * name, and the calling, fusing and map windows also open one another, so none needs a pointer to
 * the next. Each handler of a window is named again in OPERATIONS and each public member in
 * FIELDS, so a new one belongs in both places.
 */
#pragma once
#include "features/legends/forlan.h"
#include "ui/heroes/hero_args.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// Declarations are enough here because the windows hold these types only through Ref; code that
// reaches into them needs the full headers.
class FusionShow;
class GoldButton;
class OfferCard;

// Forlan's menu.
class ForlanMainPanel final : public BasePanel<ForlanMainPanel> {
public:
    static constexpr const char *SAVE_PLAY_TEACH = "pft";

    void _OnEnable() override;

    // All four ways out of the menu pass through leadTo instead of calling ShowPanel, so a
    // condition placed there holds for each of them.
    void BtnOfPlot() { leadTo(PanelName::ForlanLegendFightPanel); }
    void BtnOfFuse() { leadTo(PanelName::ForlanFusePanel); }
    void BtnOfLodge() { leadTo(PanelName::ForlanCallPanel); }
    void BtnOfGift() { leadTo(PanelName::ForlanFinalGiftPanel); }
    OPERATIONS(BtnOfPlot, BtnOfFuse, BtnOfLodge, BtnOfGift)

    Ref<Object> freeCall;
    Ref<GoldButton> Plot;
    FIELDS(freeCall, Plot)

private:
    void refresh();
    void leadTo(PanelName window);
};

// Calls capsules for gems, once a day for nothing.
class ForlanCallManager final : public BasePanel<ForlanCallManager>, public ForlanCalls {
public:
    void _OnEnable() override;

    void BtnOfCallOne();
    void BtnOfCallTen();
    void BtnOfMap() { ShowPanel(PanelName::ForlanCapsuleMapPanel); }
    void BtnOfFuse() { ShowPanel(PanelName::ForlanFusePanel); }
    void BtnOfShowProbability();
    void TestAdd(); // spare
    OPERATIONS(BtnOfCallOne, BtnOfCallTen, BtnOfMap, BtnOfFuse, BtnOfShowProbability, TestAdd)

    Ref<CellList> showcase;
    Ref<Text> remainNumText;
    Ref<Countdown> nextFreeText;
    Ref<Cost> one, ten, purse;
    FIELDS(showcase, remainNumText, nextFreeText, one, ten, purse)

private:
    void RefreshUI();
    void SwapIcon();
    void showWon(const std::vector<GoodsInfo> &won);
};

// Fuses capsules into a form, and raises its stars with more of them.
class ForlanFusePanel final : public BasePanel<ForlanFusePanel>, public ForlanFuseArgs {
public:
    void _OnEnable() override;

    void BtnOfSelectHero(int index);
    void BtnOfFuse();
    void BtnOfUpgrade();
    void BtnOfGet() { ShowPanel(PanelName::ForlanCallPanel); }
    void BtnOfTestAddMaterial(); // spare
    void OnAnimaOver();
    OPERATIONS(BtnOfSelectHero, BtnOfFuse, BtnOfUpgrade, BtnOfGet, BtnOfTestAddMaterial, OnAnimaOver)

    std::vector<int> heroIdArray;
    bool isTest = false; // for developers: one capsule of each kind will do, or none
    Ref<CellList> selectImages, materials;
    Ref<ModelStand> stand;
    Ref<Text> formName;
    Ref<Stars> stars;
    Ref<Object> fuseButton, upgradeButton, moreStars, maxLevelTip;
    Ref<FusionShow> fuseAnima;
    FIELDS(heroIdArray, isTest, selectImages, materials, stand, formName, stars, fuseButton, upgradeButton,
           moreStars, maxLevelTip, fuseAnima)

private:
    void RefershUI();
    // Built anew on each call, so it follows heroId, which this class does not declare itself, and
    // cannot go stale.
    CapsuleForm chosen() const { return {heroId}; }
    void celebrate(bool wasFused);

    // Static, so it outlives the window and is shared by all its instances; it is 0 only until the
    // first change.
    static inline int selectedIndex = 0;
    // OnAnimaOver takes no argument, so the kind of show has to be remembered here until it ends.
    bool fuse = false; // the show is that of a fusion, not of a star
};

// A tile without logic of its own: whoever fills the list has to set all three parts.
class CapsuleEntry final : public Component {
public:
    Ref<ItemCell> icon;
    Ref<Text> caption;
    Ref<Stars> stars;
    FIELDS(icon, caption, stars)
};

// Which capsules the player has ever had.
class ForlanCapsuleMapPanel final : public BasePanel<ForlanCapsuleMapPanel> {
public:
    void _OnEnable() override;

    void BtnOfFuse() { ShowPanel(PanelName::ForlanFusePanel); }
    OPERATIONS(BtnOfFuse)

    Ref<CellList> capsuleList;
    Ref<ProgressBar> found;
    FIELDS(capsuleList, found)
};

// Sells his last form, at six stars, once.
class ForlanFinalGiftPanel final : public BasePanel<ForlanFinalGiftPanel> {
public:
    static constexpr const char *Forlan_Final_Gift = "forlanfinalgift";
    static constexpr int payItem = 90042, finalForm = 5140;

    // Opening does nothing but draw, so RefreshUI has to fill everything the window shows.
    void _OnEnable() override { RefreshUI(); }

    void BtnOfPurchaseGift();
    OPERATIONS(BtnOfPurchaseGift)

    Ref<OfferCard> card;
    Ref<CellList> skills;
    FIELDS(card, skills)

private:
    void RefreshUI();
};
