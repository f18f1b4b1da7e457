/*
 * One window and one welfare page serve both event dungeons, and the small final classes bind each
 * of them to its event. Window and page keep a reference to that event, so it must outlive them;
 * the window writes to it, the page just reads. RefreshUI fills the level cards and the wares,
 * whose buttons come back with an index into the same lists.
 */
#pragma once
#include "features/legends/dungeons.h"
#include "ui/kit/fwd.h"
#include "windows/panel.h"

class GoldButton;

class DungeonLevelCard final : public Component {
public:
    Ref<ItemCell> boss;
    Ref<Text> levelName, remainTimes;
    Ref<Stars> stars;
    // What this level adds to the finds that all levels share.
    Ref<CellList> finds;
    Ref<GoldButton> enter;
    // Shown on the one card that suits the team's power.
    Ref<Object> fits;
    FIELDS(boss, levelName, remainTimes, stars, finds, enter, fits)
};

class DungeonWare final : public Component {
public:
    Ref<ItemCell> CellSprite;
    Ref<Text> CellName;
    Ref<Cost> CellPrice;
    Ref<GoldButton> buy;
    // Marks the first ware of the shop.
    Ref<Object> Lit;
    FIELDS(CellSprite, CellName, CellPrice, buy, Lit)
};

// A dungeon's three levels, and its shop. Opened from its page in the welfare centre.
class DungeonWindow : public Panel {
public:
    void _OnEnable() override;

    void RefreshUI();
    void ButtonOfEnterBattle(int index);
    // Refreshes after showing, so the prices and the purse are current.
    void ButtonOfShop() { view.VShop->setActive(true), RefreshUI(); }
    void ButtonOfCloseShop() { view.VShop->setActive(false); }
    void ButtonOfBuy(int index);
    void ReturnButton();
    void TestButton();
    OPERATIONS(RefreshUI, ButtonOfEnterBattle, ButtonOfShop, ButtonOfCloseShop, ButtonOfBuy, ReturnButton,
               TestButton)

    struct View {
        Ref<ModelStand> host;
        Ref<Text> about;
        Ref<Countdown> remainTime;
        // Both show the event's coin that the player owns.
        Ref<Cost> goldNum, purse;
        Ref<CellList> levels, common, wares;
        Ref<Object> VShop;
        FIELDS(host, about, remainTime, goldNum, purse, levels, common, wares, VShop)
    } view;
    // The order counts: ButtonOfBuy takes an index into it, and the first entry is the one put
    // forward.
    std::vector<VelloraShopCard> vshopCells;
    FIELDS(view, vshopCells)

protected:
    explicit DungeonWindow(EventDungeon &dungeon) : dungeon(dungeon) {}

private:
    EventDungeon &dungeon;
};

class VelloraLevelChooseManager final : public DungeonWindow {
public:
    VelloraLevelChooseManager() : DungeonWindow(EventDungeon::vellora) {}
};

class QuenadraLevelManager final : public DungeonWindow {
public:
    QuenadraLevelManager() : DungeonWindow(EventDungeon::quenadra) {}
};

// A dungeon's page in the welfare centre.
class DungeonActivity : public Component {
public:
    Ref<Text> remainDay;
    FIELDS(remainDay)

    void created() override;
    // Sets the text at once, so that no old number stands there until the next frame.
    void shown() override { frame(); }
    void frame() override;

protected:
    explicit DungeonActivity(const EventDungeon &dungeon) : dungeon(dungeon) {}

private:
    const EventDungeon &dungeon;
};

class VelloraActivity final : public DungeonActivity {
public:
    VelloraActivity() : DungeonActivity(EventDungeon::vellora) {}
};

class QuenadraActivity final : public DungeonActivity {
public:
    QuenadraActivity() : DungeonActivity(EventDungeon::quenadra) {}
};
