#pragma once
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

struct HeroData;
struct RunesData;

// Feeds up to five runes of the bag to another. The rune window tells the RuneDataManager which one.
class RuneUpgradeWindow final : public BasePanel<RuneUpgradeWindow> {
public:
    static inline std::shared_ptr<HeroData> role; // who carries the rune, if anybody does
    static void OnShow(std::shared_ptr<HeroData> hero) { role = std::move(hero); }

    Ref<ItemCell> upgradeRuneUI;
    Ref<Text> runeName, udescrib, describ, picked;
    Ref<FactLine> runeLevel;
    Ref<StatList> uattribute;
    Ref<ProgressBar> experience;
    Ref<CellList> consumeRuneArrayUI, runeListUI;
    Ref<Object> stage, oneKeySelectButton, cancelButton, Feed;
    FIELDS(upgradeRuneUI, runeName, udescrib, describ, runeLevel, uattribute, experience, consumeRuneArrayUI,
           runeListUI, stage, oneKeySelectButton, cancelButton, picked, Feed)

    void _OnEnable() override;

    void BtnOfClickBackpack(int pos);
    void BtnOfShowDescrib(int pos);
    void BtnOfOnkeySelect();
    void BtnOfCancelUpgrade();
    void BtnOfSureUpgrade();
    OPERATIONS(BtnOfClickBackpack, BtnOfShowDescrib, BtnOfOnkeySelect, BtnOfCancelUpgrade, BtnOfSureUpgrade)

private:
    using Rune = std::shared_ptr<RunesData>;

    void RefreshDescrib(const Rune &material); // and all else
    void FillUpgradeRune();
    void FillBackpack();
    void RefreshConsumeRuneUI();
};
