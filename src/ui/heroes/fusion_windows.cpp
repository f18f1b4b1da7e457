// Three power gems become one. The window of a skin's gems leads here.
#include "data/tables/rows/gear.h"
#include "framework/widgets/audio_manager.h"
#include "inventory/gear/gem_fusion.h"
#include "ui/heroes/gem_views.h"
#include "ui/heroes/hero_views.h"
#include "ui/kit/kit.h"
#include "windows/base_panel.h"
#include "windows/lasting.h"

// The new gem, for three seconds.
class GetPowerGemRewardManager final : public BasePanel<GetPowerGemRewardManager> {
public:
    // Whoever opens this window fills both statics first, since _OnEnable draws from them at once
    // and gets no arguments. A null gem is drawn as an empty slot with an empty title.
    static inline GemFusion::Gem Skindata;
    static inline GemFusion::Gems usedGems;

    Ref<ItemCell> gem;
    Ref<CellList> used;
    Ref<Text> info;
    Ref<StatList> attributes;
    FIELDS(gem, used, info, attributes)

    void _OnEnable() override
    {
        Show();
        DelayAction(3, [this] { Close(); });
    }
    void Show()
    {
        showGem(*gem, Skindata);
        used->fill<ItemCell>(usedGems, showGem);
        info->set(Skindata ? gemTitle(*Skindata) : "");
        attributes->showEach(factsOfGem(Skindata));
    }
    void Close() { HidePanelSelf(); }
    OPERATIONS(Close)
};
WINDOW(GetPowerGemRewardManager, GetPowerGemReward_Window)

class FusionPowerGemManager final : public BasePanel<FusionPowerGemManager>, public GemFusion {
public:
    Ref<CellList> stones, powergemInfoList;
    Ref<GemOrder> gemOrder;
    Ref<Text> info, picked;
    Ref<StatList> attributes;
    Ref<Object> words;
    Ref<Cost> price;
    FIELDS(stones, powergemInfoList, gemOrder, info, attributes, words, price, picked)

    void _OnEnable() override;
    // Keeps the picks for the next showing, where _OnEnable copies them back.
    void _OnDisable() override { lastPicks = FusionPowerGemDic; }

    void OnClickPowerGemInfo(int cell);
    void OnClickSlot(int slot);
    void OnClickOneKeySelected();
    void OnClickFusionNewPowerGem();
    void OnClickAttributeDropItem() { refresh(); }
    void OnClickLevelRarityDropItem() { refresh(); }
    void OnClose();
    OPERATIONS(OnClickPowerGemInfo, OnClickSlot, OnClickOneKeySelected, OnClickFusionNewPowerGem,
               OnClickAttributeDropItem, OnClickLevelRarityDropItem, OnClose)

private:
    void refresh();

    // Kept in the order of the cells on screen, because a click reports a cell's index and nothing
    // else.
    Gems SortSkinPowerGemList;
    Gem lookedAt;
    // A reference into storage that goes by this key, so the assignment in _OnDisable is all the
    // saving there is.
    decltype(FusionPowerGemDic) &lastPicks = lasting<decltype(FusionPowerGemDic)>("FusionPowerGem.picks");
};
WINDOW(FusionPowerGemManager, FusionPowerGemPanel_Window)

void FusionPowerGemManager::_OnEnable()
{
    FusionPowerGemDic = lastPicks;
    // The picks come from an earlier showing and the bag may have changed since, so they are
    // checked before refresh draws them.
    dropLostPicks();
    lookedAt = nullptr;
    refresh();
}

void FusionPowerGemManager::refresh()
{
    SortSkinPowerGemList = gemOrder->sortedBag();
    powergemInfoList->fill<ItemCell>(SortSkinPowerGemList, [&](ItemCell &cell, const Gem &gem) {
        showGem(cell, gem);
        cell.setTicked(FusionPowerGemDic.contains(gem));
        cell.setChosen(gem == lookedAt);
    });
    // Empty slots are passed along too, so the index of a stone's cell is the index of its slot,
    // as OnClickSlot expects.
    stones->fill<ItemCell>(Gems(FusionPowerGemDic.begin(), FusionPowerGemDic.end()), showGem);
    showFilled(*picked, FusionPowerGemDic);
    info->set(lookedAt ? gemTitle(*lookedAt) : text("kqe_347"));
    attributes->showEach(factsOfGem(lookedAt));
    attributes->setVisible(lookedAt != nullptr);
    // Hidden just when all slots are filled and no gem is looked at.
    words->setActive(lookedAt || !FusionPowerGemDic.full());
    price->show(Currencies::Gold, fusionPrice());
    price->setReady(FusionPowerGemDic.full());
}

void FusionPowerGemManager::OnClickPowerGemInfo(int cell)
{
    lookedAt = SortSkinPowerGemList.at(size_t(cell));
    togglePick(lookedAt);
    refresh();
}

void FusionPowerGemManager::OnClickSlot(int slot)
{
    // Empties this slot and leaves the others where they are. The gem looked at stays on show.
    FusionPowerGemDic[size_t(slot)].reset();
    refresh();
}

void FusionPowerGemManager::OnClickOneKeySelected()
{
    if (!pickAlike(SortSkinPowerGemList))
        toast("kqe_346");
    refresh();
}

void FusionPowerGemManager::OnClickFusionNewPowerGem()
{
    dropLostPicks();
    if (const char *reason = whyNotFuse())
        return toast(reason);
    // Asked before fuse(), which may change what the player can pay. If no gem comes out, a player
    // who had the gold gets the toast; one who lacked it gets no message from here.
    const bool isAffordable = canPay({{Currencies::Gold, fusionPrice()}});
    const Gems used(FusionPowerGemDic.begin(), FusionPowerGemDic.end());
    const Gem made = fuse();
    if (!made)
        return isAffordable ? toast("gem_no_fusion") : void();
    // The reward window reads these as it opens, so they must be set before ShowPanel.
    lookedAt = GetPowerGemRewardManager::Skindata = made;
    GetPowerGemRewardManager::usedGems = used;
    refresh();
    AudioManager::Instance().PlayButton("treasure");
    ShowPanel(PanelName::GetPowerGemReward_Window);
}

void FusionPowerGemManager::OnClose()
{
    HidePanelSelf();
    ShowPanel(PanelName::StrengthenSkinPanel_Window);
}
